/*
 * Steps a 64-bit state by a fixed odd constant and scrambles a copy of it for each number, so a
 * sequence depends only on the seed and the order of calls.
 */
#pragma once

#include <cstdint>

namespace workshop {

/// The same numbers for the same seed, on every machine.
class Random {
public:
    explicit Random(std::uint64_t seed) : state_(seed * 0x9E3779B97F4A7C15ull + 0x1234567) {}

    std::uint64_t bits() {
        std::uint64_t z = state_ += 0x9E3779B97F4A7C15ull;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9ull;
        z = (z ^ z >> 27) * 0x94D049BB133111EBull;
        return z ^ z >> 31;
    }
    // The upper 53 bits fit a double exactly, so 1 is never reached.
    double unit() { return static_cast<double>(bits() >> 11) * 0x1p-53; }
    double between(double low, double high) { return low + (high - low) * unit(); }
    double about(double middle, double spread) { return between(middle - spread, middle + spread); }
    int below(int count) { return static_cast<int>(unit() * count); }

private:
    std::uint64_t state_;
};

}  // namespace workshop

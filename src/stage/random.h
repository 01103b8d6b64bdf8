#pragma once

#include <cstdint>

namespace stage {

/// A real number from 0 (included) to 1 (excluded), equally likely.
double random();
void seedRandom(std::uint64_t seed);
/// Gives this value from now on, for tests; a negative one ends it.
void fixRandom(double value);

}  // namespace stage

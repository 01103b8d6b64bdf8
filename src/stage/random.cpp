#include "stage/random.h"

#include <random>

namespace stage {

static std::mt19937_64 engine{std::random_device{}()};
static double fixed = -1;

double random() {
    // 53 bits: every value is exact, and 1 is never reached.
    return fixed >= 0 ? fixed : static_cast<double>(engine() >> 11) * 0x1p-53;
}

void seedRandom(std::uint64_t seed) {
    engine.seed(seed);
}

void fixRandom(double value) {
    fixed = value;
}

}  // namespace stage

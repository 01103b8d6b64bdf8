/*
 * Defines three lists of things and leaves each one empty.
 */
#include "workshop/kit/cut.h"
namespace workshop::kit {
const std::vector<Thing> builtThings, machineThings, signThings;
}

/*
 * Every 21 to 31 ticks picks a random sound and starts it unless it still plays; the list mustn't
 * be empty.
 */
#include "game/ambient/creaks.h"

#include "engine/util.h"

static constexpr int leastPause = 21, mostPause = 31;  // ticks

stage::Story creak(std::vector<SingleSound*> creaks) {
    while (true) {
        co_await stage::ticks(Util::randomRangeInt(leastPause, mostPause));
        auto* sound = Util::rendomElement(creaks);
        if (!sound->playing()) sound->play();
    }
}

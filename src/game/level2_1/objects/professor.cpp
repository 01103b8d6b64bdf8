/*
 * Gives an actor a walking and a standing animation, which the moving and waiting hooks switch
 * between, while the start of a move turns him towards its target.
 */
#include "game/level2_1/objects/professor.h"

static constexpr int footShift = 78;

Professor::Professor(stage::Container* layer) : Actor(layer, footShift) {
    for (const auto& [key, gafName] : {std::pair("walk", "gaf_professor_walk"), {"stay", "gaf_professor_stay"}}) {
        auto* mc = addAnim(key, gafName);
        mc->centrePivot();
        mc->scaleX = -1;  // he's drawn facing left
    }
    move.signals.addSignalListener("move_start", [this](const MoveData& data) { turnTo(data.x); });
}

void Professor::onWait() {
    switchContent(stayContentKey);
    play();
}

void Professor::onMove() {
    switchContent(walkContentKey);
    play();
}

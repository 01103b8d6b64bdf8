/*
 * Starts an endless story that waits for the two ways in turn, opening first, and plays their
 * frames; isOpen() is false from the start of either movement.
 */
#include "game/level4_2/objects/udoor.h"

#include "game/core/level.h"

UDoor::UDoor(stage::Clip* door, Way opening, Way closing) : door_(door) {
    level().owner.play(serve(std::move(opening), std::move(closing)));
}

// Takes the ways by value, as the story outlives the constructor's arguments.
stage::Story UDoor::serve(Way opening, Way closing) {
    while (true) {
        for (const Way* way : {&opening, &closing}) {
            co_await stage::until(way->when);
            isOpen_ = false;
            if (!way->sound.empty()) playSceneSound(way->sound);
            co_await played(door_, way->from, way->to);
            isOpen_ = way == &opening;
        }
    }
}

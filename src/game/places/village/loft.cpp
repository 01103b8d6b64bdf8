/*
 * Lets the hero climb between the farmer's room and the loft and look at the album there. Both
 * climbs and the album scene are stretches of one clip, and heroIn_ decides which climb plays and
 * which areas respond.
 */
#include "game/places/village/loft.h"

#include "game/core/actors/hero.h"
#include "game/places/village/album.h"
#include "game/places/village/villagethings.h"

using stage::Story;

// Frames of the clip.
static constexpr int climbsUp = 2, isUp = 182, opensAlbum = 183, albumOpen = 197, closedAlbum = 208, climbsDown = 209,
                     isDown = 375;

// The conditions keep a reference to farmersHouse and a pointer to this loft, so both must outlive
// the areas.
void Loft::addActions(const House& farmersHouse) {
    const auto climb = [this] { return useLadder(); };
    const auto above = [this] { return heroIn_; };
    const auto inHouse = [&farmersHouse] { return farmersHouse.heroIn(); };
    village_.addWayAround("ladder", village::loftsWalls, climb, above);
    village_.addWay("ladder", village::insideLoft, climb, [=] { return inHouse() && !above(); })->unmark();
    village_.addEntry("ladder", village::ladder, climb, inHouse);
    village_.addAction(
        village::album, [this] { return lookAtAlbum(); }, above);
}

Story Loft::useLadder() {
    Hero* hero = game_.hero;
    if (!heroIn_) {
        co_await hero->walk(village::heroAtLadder, {.speed = game_.heroSpeed});
        co_await village_.perform("loft", "fermer_photoalbum_tobrin_up", {.from = climbsUp, .to = isUp, .rest = 1});
        hero->setPosition(village::heroInLoft);
    } else {
        co_await village_.perform("loft", "fermer_photoalbum_tobrin_down",
                                  {.from = climbsDown, .to = isDown, .rest = 1});
        // He is set down where the next climb up begins; heroIn_ changes only after that.
        hero->setPosition(village::heroAtLadder);
    }
    hero->turnRight();
    heroIn_ = !heroIn_;
}

Story Loft::lookAtAlbum() {
    game_.hero->turnRight();
    game_.hero->hide();
    auto* clip = village_.clip("loft");
    co_await played(clip, opensAlbum, albumOpen);
    co_await game_.album->used();
    // Goes on at 198, right after the frame at which the clip waited for the album, then returns
    // to frame 1, where both climbs rest too.
    co_await played(clip, albumOpen + 1, closedAlbum);
    clip->stopAt(1);
    game_.hero->show();
}

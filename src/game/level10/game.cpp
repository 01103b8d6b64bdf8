/*
 * Sets up the level with its two places and keeps what the hero has in his hands. Fish and pumpkin
 * are items that he is given, while a bucket lives in bucket_, and carry(), putDown() and
 * carries() hide that difference from the places. inHands() picks the one load that is seen, and
 * showLoad() turns it into the hero's walking and standing clips.
 */
#include "game/level10/game.h"

#include "game/core/actors/hero.h"
#include "game/core/gui/notebooksheets.h"
#include "game/level10/coast.h"
#include "game/level10/village.h"
#include "game/places/village/album.h"

static constexpr stage::Point carried{275, 201};  // pivot of the clips in which the hero carries something

static const NotebookSheets::Sheet favours{"bg1/help_notebook_10_bg1",
                                           {{-119, -229, "bg1/pic1"},
                                            {159, -229, "bg1/pic2"},
                                            {-116, 15, "bg1/pic3"},
                                            {161, 17, "bg1/pic4"},
                                            {-119, 265, "bg1/pic5"},
                                            {159, 265, "bg1/pic6"}}};
static const NotebookSheets::Sheet soup{"bg2/help_notebook_10_bg2",
                                        {{-157, -235, "bg2/pic1"},
                                         {118, -235, "bg2/pic2"},
                                         {-154, 18, "bg2/pic3"},
                                         {122, 19, "bg2/pic4"},
                                         {-18, 270, "bg2/pic5"}}};

Game::Game()
    : LakesideLevel("level10", {.music = {"level10_background_1", "obelisk_cutscene_music"},
                                .locationSounds = {"coast_sounds", "village_sounds"},
                                .gafBundles = {"gaf_main", "gaf_scene_coast", "gaf_scene_village"},
                                .atlases = {"texture_atlas", "texture_atlas_coast", "texture_atlas_village",
                                            "texture_atlas_notebook", "photoalbum"}}) {}

void Game::init() {
    LakesideLevel::init();
    // The names are those of nameOf(), and the keys must match what showLoad() puts together, such
    // as walk_with_fish and stay_with_fish.
    for (const char* load : {"bucket_empty", "bucket_water", "fish", "pumpkin"}) {
        const std::string walk = std::string("walk_with_") + load, stay = std::string("stay_with_") + load;
        hero->addWalkStayAnims("gaf_tobrin_" + walk, walk, "gaf_tobrin_" + stay, stay, carried, carried);
    }
    showLoad();
    notebook = make<NotebookSheets>(favours, soup, NotebookSheets::Second::beside);
    coast = make<Coast>(*this);
    village = make<Village>(*this);
    album = make<Album>();

    // Both places must exist by now, since the coast's way out leads to *village.
    coast->enter();
    act(coast->arrive());
}

// What the hero has in his hands.

static const char* nameOf(Game::Load load) {
    // There is no default, so a compiler that warns about unhandled enumerators can point at a
    // load added later without a name.
    switch (load) {
        case Game::Load::emptyBucket:
            return "bucket_empty";
        case Game::Load::fullBucket:
            return "bucket_water";
        case Game::Load::fish:
            return "fish";
        case Game::Load::pumpkin:
            return "pumpkin";
        case Game::Load::nothing:
            break;
    }
    return "";
}

static bool isBucket(Game::Load load) {
    return load == Game::Load::emptyBucket || load == Game::Load::fullBucket;
}

// A bucket replaces the one before: carrying fullBucket turns emptyBucket into it without
// putDown(). showLoad() has to follow a change, as it is what picks the hero's clips.
void Game::carry(Load load) {
    if (isBucket(load))
        bucket_ = load;
    else
        give(nameOf(load));
    showLoad();
}

// Either bucket empties bucket_, whichever of the two it holds.
void Game::putDown(Load load) {
    if (isBucket(load))
        bucket_ = Load::nothing;
    else
        takeAway(nameOf(load));
    showLoad();
}

bool Game::carries(Load load) const {
    return isBucket(load) ? bucket_ == load : has(nameOf(load));
}

bool Game::handsFree() const {
    return inHands() == Load::nothing;
}

Game::Load Game::inHands() const {
    // The order decides what is seen: a fish goes before a bucket, and the bucket comes back into
    // view once the fish is put down.
    return has("pumpkin") ? Load::pumpkin : has("fish") ? Load::fish : bucket_;
}

void Game::showLoad() {
    const std::string load = nameOf(inHands());
    hero->setWalkContentKey(load.empty() ? "walk" : "walk_with_" + load);
    hero->setStayContentKey(load.empty() ? "stay" : "stay_with_" + load);
}

void Game::cheat(int key) {
    switch (key) {
        case 'Q':
            return coast->letDigWorms();
        case 'W':
            // The comma runs both calls in turn, so the empty bank is swapped for the full one in
            // a single return statement.
            return takeAway("wormsbank_empty"), give("wormsbank_full");
        case 'E':
            return carry(Load::fish);
        case 'R':
            return carry(Load::pumpkin);
        case 'Y':
            return give("flask_full");
        case 'A':
            return album->setShown(true);
        case 'S':
            return coast->showPaper();
        case 'D':
            return village->letOpenChiefsHouse();
        default:
            return;
    }
}

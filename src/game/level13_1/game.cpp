/*
 * Sets the level up in a fixed order: the shared lakeside setup, the notebook, the coast, the
 * village and the album. Both places get this Game and reach each other through its pointers. The
 * village is entered first, and then its arrival plays as an act of the level.
 */
#include "game/level13_1/game.h"

#include "game/core/actors/hero.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/gui/levelsecret.h"
#include "game/level13_1/coast.h"
#include "game/level13_1/village.h"
#include "game/places/village/album.h"

static constexpr double secretSize = 80;
static constexpr stage::Point secretPlace{324, 626};

Game::Game()
    : LakesideLevel("level13_1", {.locationSounds = {"coast_sounds", "village_sounds"},
                                  .atlases = {"texture_atlas", "texture_atlas_coast", "texture_atlas_village",
                                              "texture_atlas_notebook", "photoalbum"}}) {}

void Game::init() {
    LakesideLevel::init();
    notebook = make<HelpNotebook>("help_notebook_13_1", std::vector<EraseAreaInfo>{{7, -67, "light"}});
    coast = make<Coast>(*this);
    village = make<Village>(*this);
    album = make<Album>();

    village->enter();
    act(village->arrive());
}

/// The flask lies in the herbalist's house, and is seen only there.
void Game::createSecret(const std::string& secretName) {
    if (secretName != "flask") return;
    auto* secret = village->layer("level_areas")->add(make<LevelSecret>(secretName, secretSize, secretSize));
    secret->setPosition(secretPlace);
    secret->showClip("gaf_bonus");
    // Being in the house is not enough: while he is busy with something else, the flask can't be
    // taken either.
    secret->setCheckEnableFunction([this] { return village->herbalistsHouse->heroIn() && heroFree(); });
    village->herbalistsHouse->addToRoom(secret);
}

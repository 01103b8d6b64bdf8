#pragma once

#include "game/core/gui/closeup.h"
#include "game/core/words.h"
#include "game/level9_1/objects/herbs.h"
#include "game/util/taps.h"
#include "stage/clip.h"

#include <vector>

/// The teapot and the open bundle on the forest man's table. Up to three herbs go into the pot.
class TeaTable : public CloseUp {
public:
    explicit TeaTable(Herbs& herbs);

    /// What the player sends the hero for when it closes.
    enum class Wish { none, water, fire };
    Wish wish() const { return wish_; }

    bool hasWater = false;
    const std::vector<Herb>& inPot() const { return inPot_; }
    void emptyPot();

private:
    void addButton(const char* clip, stage::Point at, double from, Wish wish);
    void come();
    void addHerb(Herb herb);
    stage::Story herbsFall();
    stage::Story close(Wish wish);
    /// The frames of a herb that settles in the pot.
    ClipPart floats(Herb herb) const;

    struct Button {
        stage::Clip* icon;
        stage::DisplayObject* area;
        stage::Point at;
        double shift;  ///< from where it slides in
        Wish wish;
    };
    stage::Story comes(Button& button);

    Herbs& herbs_;
    std::vector<Button> buttons_;
    stage::Container* pot_;
    stage::Clip* inside_;
    std::vector<stage::Clip*> floating_;  ///< one for each herb in the pot
    std::vector<stage::Clip*> falls_;
    std::vector<Herb> inPot_;
    std::size_t fallen_ = 0;  ///< of them; the others come after one another
    Taps herbTaps_;
    Wish wish_ = Wish::none;
};

/*
 * Draws the small flasks on the bench and changes the colours of their liquids.
 */
#include "game/level6/objects/labmini.h"

#include "game/core/gui/parts.h"

static constexpr double firstX = -39, pitch = 34, flaskY = -17, flaskScale = 0.12;

LabMini::LabMini(stage::Container* layer, stage::Point at) {
    const auto addPicture = [this](const char* key) { return put(this, getImage(key, "texture_atlas")); };
    // The flasks stand at x -39, -5, 29. As liquid is a reference, the loop fills liquids_ itself.
    for (double x = firstX; auto*& liquid : liquids_) {
        liquid = addPicture("mini_game/flask_water");
        for (auto* part : {liquid, addPicture("mini_game/flask_water_over")}) {
            part->setPosition(x, flaskY);
            part->setScale(flaskScale);
        }
        x += pitch;
    }
    addPicture("mini_game/lab_over");
    layer->add(this);
    setPosition(at);
}

void LabMini::tweenColors(const std::array<std::uint32_t, 3>& colours, double seconds) {
    for (std::size_t i = 0; i < liquids_.size(); ++i) {
        // A tween still running would go on pulling towards the colour before.
        tweens_[i].stop();
        tweens_[i] = tweenColor(liquids_[i], seconds, colours[i]);
    }
}

/*
 * Hides objects or clips together and restores the state each had just before. Repeated calls are
 * ignored, since a second hide would save the hidden state as the object's own.
 */
#include "game/core/managers/locationsmanager.h"

#include <utility>

void LocationGroup::hide() {
    if (!std::exchange(shown_, false)) return;
    for (Entry& entry : objects_) entry.visible = std::exchange(entry.object->visible, false);
}

void LocationGroup::show() {
    if (std::exchange(shown_, true)) return;
    for (const Entry& entry : objects_) entry.object->visible = entry.visible;
}

void MovieClipLocationsManager::setVisible(bool visible) {
    if (std::exchange(visible_, visible) == visible) return;
    for (Entry& entry : clips_) {
        if (!visible) {
            // Saved before stopping and hiding, which would overwrite both.
            entry.visible = entry.clip->visible;
            entry.playing = entry.clip->playing();
            entry.clip->stop();
        } else if (entry.playing) {
            entry.clip->play();
        }
        entry.clip->visible = visible && entry.visible;
    }
}

#pragma once

#include "game/core/gui/popup.h"
#include "stage/clip.h"

class Area;

/// The console of the gate. It looks at whoever stands before it and lets nobody in who has no card: at every second
/// refusal it raises the alarm. Its bus tells "scan" {bool: accepted} when it begins to look.
class DoorConsole : public PopUp {
public:
    /// The player leaves it by a tap on the area.
    DoorConsole(stage::Container* layer, Area* beside);

    enum class Answer { none, alarm, open };
    /// Shows the panel until the player leaves it or it has an answer.
    stage::Story used();
    Answer answer = Answer::none;  ///< of the last visit

    bool isWary() const { return refusals_ > 0; }  ///< one more refusal raises the alarm

    void insertCard() { card_ = Card::inserted; }

private:
    stage::Clip* addClip(const std::string& key, stage::Point pivot, stage::Point at = {});
    stage::Story slideCardIn();
    stage::Story scan();
    stage::Story countRefusal();
    stage::Story showWrong();

    Area *beside_, *button_;
    stage::Image *cardPicture_, *wrong_;
    stage::Clip *face_, *buttonClip_, *progress_, *cardIcon_, *saveIcon_;
    enum class Card { none, inserted, shown } card_ = Card::none;
    int refusals_ = 0;  ///< since the last alarm
};

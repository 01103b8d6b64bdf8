#pragma once

#include "app/core/gui/basepanel.h"

#include <span>
#include <string>
#include <string_view>

namespace menu {

struct Translation {
    std::string_view language;
    const char* text;
};
/// The one for the system's language; the first one also serves all other languages.
std::string translated(std::span<const Translation> texts);

inline constexpr const char* messagesAtlas = "messages";

/// What may have to be said in words.
enum class Message {
    toBeContinued,
    levelDamaged,
    gameDamaged,
    pictureDamaged,
    progressDamaged,
    runsAlready,
    diskFull,
    notAllowed,
    diskFails
};

/// A paper card with a picture, what has happened, and how to go on.
class MessageCard : public SlidingPanel {
public:
    explicit MessageCard(Message message);
};

}  // namespace menu

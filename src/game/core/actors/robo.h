#pragma once

#include "game/core/actors/actor.h"

#include <map>
#include <string>

class RelativeSound;

/// The robot that follows the hero. Each of its contents for moving and waiting hums in its own way; the sounds come
/// from where it is and are silent while it's hidden.
class Robo : public Actor {
public:
    explicit Robo(stage::Container* layer = nullptr);
    static Robo* create(stage::Container* layer, double x, double y);

    /// Another content for moving or waiting; the sound may be null.
    void addWalkContent(const std::string& key, stage::Clip* mc, RelativeSound* sound, bool isSet = false);
    void addStayContent(const std::string& key, stage::Clip* mc, RelativeSound* sound, bool isSet = false);
    void hide() override;
    /// Nothing happens for an unknown key.
    void setWalkContentKey(const std::string& key) override;
    void setStayContentKey(const std::string& key) override;

protected:
    void update() override;
    void onWait() override;
    void onMove() override;
    void onShow() override;

private:
    void addOwn(const std::string& key, const std::string& gafName, const std::string& soundKey);
    void addSound(const std::string& key, stage::Clip* mc, RelativeSound* sound);
    void placeSound();
    /// Shows a content from its first frame, or from where it stopped, and lets only its sound be heard.
    void start(const std::string& key, bool fromFirst);

    std::map<std::string, RelativeSound*> sounds_;
    RelativeSound* sound_ = nullptr;  ///< of the present content
};

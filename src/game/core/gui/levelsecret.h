#pragma once

#include "connect/signals.h"
#include "stage/clip.h"

#include <functional>

/// A secret of the level, found by a press on what the level shows there.
class LevelSecret : public stage::Container {
public:
    /// Without touch only activate() collects it.
    explicit LevelSecret(const std::string& name, double width = 100, double height = 100, bool withoutTouch = false);

    /// "unlock"
    SignalsManager signals;
    /// Else it vanishes at once when it's found.
    bool isShowActivateSplash = true;

    /// Adds to what the player sees of it.
    template <class T>
    T* addContentChild(T* child) {
        return layerContent_->add(child);
    }
    /// Shows a clip there, around the secret's place, until it's found.
    void showClip(const std::string& key);

    void setEnable(bool enable);
    bool enable() const { return isEnable_; }
    /// Enables the secret in each frame by what f says.
    void setCheckEnableFunction(std::function<bool()> f);

    /// Collects the secret, once.
    void activate();
    bool isActivate() const { return isActivate_; }

private:
    void check();

    stage::Container* layerContent_;
    stage::DisplayObject* activateArea_ = nullptr;
    stage::Clip* mcActivateSplash_;
    std::function<bool()> checkEnableFunction_;
    bool isEnable_ = true;
    bool isActivate_ = false;
};

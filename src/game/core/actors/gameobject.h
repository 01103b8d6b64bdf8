#pragma once

#include "connect/signals.h"
#include "stage/clip.h"

#include <deque>
#include <functional>
#include <map>
#include <string>

class GameObject;

/// A piece of behaviour that a game object updates each frame.
class BasicComponent {
public:
    virtual ~BasicComponent() = default;

    virtual void init(const std::string& key, GameObject& object);
    virtual void update() {}
    virtual void destroy();

    GameObject* getObject() const { return object_; }

    SignalsManager signals;
    std::string key;

private:
    GameObject* object_ = nullptr;
};

/// Something in the scene that shows one of its contents (clips or images) at a time. It can be released during
/// play once nobody refers to it.
class GameObject : public stage::Container {
public:
    explicit GameObject(stage::Container* layer = nullptr);
    static GameObject* createWithGafMc(stage::Container* layer, const std::string& key, const std::string& gafName);
    static GameObject* createWithImage(stage::Container* layer, const std::string& key, const std::string& imageName,
                                       const std::string& atlasName);

    void addContent(const std::string& key, stage::DisplayObject* content, bool isSet = false);
    stage::DisplayObject* getContent(const std::string& key) const;
    /// Hides the present content and shows another, which stands where it last stood; none for an unknown key.
    void switchContent(const std::string& key);
    const std::string& getContentKey() const { return contentKey_; }

    // For the present content, if it's a clip.
    void play();
    void stop();
    void gotoAndPlay(int frame);
    void gotoAndStop(int frame);
    /// Calls f whenever the content comes to show the frame, or just the first time.
    void addOnFrameListener(const std::string& key, int frame, std::function<void()> f, bool removeOnComplete = true);

    /// The first component keeps a key until it's removed.
    void addComponent(const std::string& key, BasicComponent& component);
    void removeComponent(const std::string& key, bool isDestroyComponent = true);

    SignalsManager signals;

protected:
    virtual void update();

private:
    const std::shared_ptr<const bool> alive_ = std::make_shared<bool>(true);

    struct FrameListener {
        std::string key;
        int frame;
        std::function<void()> f;
        bool once;
        bool ended = false;
    };

    void runFrameListeners(int frame);

    std::map<std::string, BasicComponent*> components_;  ///< null: the key is free
    std::map<std::string, stage::DisplayObject*> contents_;
    std::string contentKey_;
    stage::DisplayObject* content_ = nullptr;
    stage::Clip* clip_ = nullptr;  ///< the same, if it's one
    std::deque<FrameListener> frameListeners_;
    int lastFrame_ = 0;
};

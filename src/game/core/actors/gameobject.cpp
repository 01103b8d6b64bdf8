/*
 * Holds a scene object's contents by key, shows one at a time, and runs its components and frame
 * listeners. The level calls update() each frame, which updates the components first and then
 * reports a change of the shown clip's frame. Objects and components refer to each other, and
 * either side can end the link.
 */
#include "game/core/actors/gameobject.h"

#include "game/core/level.h"

void BasicComponent::init(const std::string& newKey, GameObject& object) {
    key = newKey;
    object_ = &object;
    object.addComponent(key, *this);
}

void BasicComponent::destroy() {
    // The link is cleared first, so a second call does nothing. Passing false keeps the object
    // from calling destroy() again.
    if (GameObject* object = std::exchange(object_, nullptr)) object->removeComponent(std::exchange(key, ""), false);
}

GameObject::GameObject(stage::Container* layer) {
    if (layer) layer->add(this);
    level().addForUpdate([this] { update(); }, alive_);
}

GameObject* GameObject::createWithGafMc(stage::Container* layer, const std::string& key, const std::string& gafName) {
    auto* object = make<GameObject>(layer);
    object->addContent(key, getGafMovieClip(gafName), true);
    return object;
}

GameObject* GameObject::createWithImage(stage::Container* layer, const std::string& key, const std::string& imageName,
                                        const std::string& atlasName) {
    auto* object = make<GameObject>(layer);
    object->addContent(key, getImage(imageName, atlasName), true);
    return object;
}

void GameObject::addContent(const std::string& key, stage::DisplayObject* content, bool isSet) {
    contents_[key] = add(content);
    content->visible = false;
    if (isSet) switchContent(key);
}

stage::DisplayObject* GameObject::getContent(const std::string& key) const {
    const auto content = contents_.find(key);
    return content == contents_.end() ? nullptr : content->second;
}

void GameObject::switchContent(const std::string& key) {
    // Stopping doesn't rewind, so the old clip keeps its frame. The -1 makes the next update
    // report the new clip's frame even if its number is the same. Switching to the present key
    // also stops the clip, so play it afterwards.
    if (content_) {
        stop();
        content_->visible = false;
        lastFrame_ = -1;
    }
    content_ = getContent(key);
    clip_ = dynamic_cast<stage::Clip*>(content_);
    contentKey_ = content_ ? key : "";
    if (content_) content_->visible = true;
}

void GameObject::play() {
    if (clip_) clip_->play();
}

void GameObject::stop() {
    if (clip_) clip_->stop();
}

void GameObject::gotoAndPlay(int frame) {
    if (clip_) clip_->playFrom(frame);
}

void GameObject::gotoAndStop(int frame) {
    if (clip_) clip_->stopAt(frame);
}

void GameObject::addOnFrameListener(const std::string& key, int frame, std::function<void()> f, bool removeOnComplete) {
    frameListeners_.push_back({key, frame, std::move(f), removeOnComplete});
}

void GameObject::addComponent(const std::string& key, BasicComponent& component) {
    BasicComponent*& place = components_[key];
    // A component whose key is taken isn't stored and gets no updates from here.
    if (!place) place = &component;
}

void GameObject::removeComponent(const std::string& key, bool isDestroyComponent) {
    const auto place = components_.find(key);
    if (place == components_.end() || !place->second) return;
    // The entry stays with a null, so a component may remove itself or another during the loop in
    // update(). It is emptied before destroy(), whose own call back then finds nothing.
    BasicComponent* component = std::exchange(place->second, nullptr);
    if (isDestroyComponent) component->destroy();
}

void GameObject::update() {
    for (const auto& [key, component] : components_)
        if (component) component->update();
    // lastFrame_ is set before the listeners run, so the -1 from a switchContent() in one of them
    // survives. A frame that passes between two updates isn't reported.
    if (clip_ && clip_->currentFrame() != lastFrame_) runFrameListeners(lastFrame_ = clip_->currentFrame());
}

void GameObject::runFrameListeners(int frame) {
    const std::string key = contentKey_;  // a listener may switch it
    // A listener may add others, which also run now if they fit. Ended ones are erased after the
    // loop, so that the indices hold.
    for (std::size_t i = 0; i < frameListeners_.size(); ++i) {
        FrameListener& listener = frameListeners_[i];
        if (listener.frame != frame || listener.key != key) continue;
        listener.ended = listener.once;
        listener.f();
    }
    std::erase_if(frameListeners_, [](const FrameListener& listener) { return listener.ended; });
}

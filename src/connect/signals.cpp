/*
 * Keeps separate lists of listeners for signals, for changes of a state and for single values of
 * it, and calls them directly from the sending call. All of these calls go through walk(), during
 * which listeners may add others, end, or send again. Ended listeners are therefore only marked at
 * first, and freed when the outermost walk is over. Conditions are plain lists of strings, and
 * changing them calls no one.
 */
#include "connect/signals.h"

#include "stage/log.h"

#include <algorithm>
#include <utility>

// Reached when the payload's type differs from the listener's parameter. That listener is passed
// over but stays in the list.
void SignalsManager::reportPayload(const std::string& name) {
    stage::report("signal", "a listener of \"" + name + "\" expects another payload");
}

void SignalsManager::add(Listeners& list, Listener listener) {
    list.push_back(std::make_shared<Listener>(std::move(listener)));
}

void SignalsManager::walk(Listeners& list, const std::string& name, const std::function<bool(Listener&)>& call) {
    ++walks_;
    const int clearings = clearings_;
    // An index and a fresh size are used because a listener may add others, which can move the
    // vector's elements. A clearing ends the walk, so listeners added after it aren't called by
    // this one.
    for (std::size_t i = 0; i < list.size() && clearings == clearings_; ++i) {
        const auto listener = list[i];
        if (listener->ended || listener->name != name) continue;
        if (call(*listener)) listener->ended = true;
    }
    // A signal sent from a listener makes an inner walk. Erasing there would shift the elements
    // under the outer walk's index.
    if (--walks_ > 0) return;
    for (Listeners* all : {&signalListeners_, &changeListeners_, &valueListeners_})
        std::erase_if(*all, [](const auto& listener) { return listener->ended; });
}

void SignalsManager::send(const std::string& name, const std::any& payload) {
    walk(signalListeners_, name, [&payload](Listener& listener) {
        if (listener.isOnce) listener.ended = true;  // also when it sends the same signal again
        return listener.onSignal(payload);
    });
}

// Marking reaches the walks under way; the list itself is emptied here only if there are none, and
// otherwise by the last walk to end.
void SignalsManager::removeAllSignalListeners() {
    ++clearings_;
    for (const auto& listener : signalListeners_) listener->ended = true;
    if (walks_ == 0) signalListeners_.clear();
}

void SignalsManager::setState(const std::string& key, const std::string& value) {
    // The value may be a reference from getState(), even to this very state, so it is copied
    // before the state is overwritten.
    const std::string now = value;
    const std::string old = std::exchange(states_[key], now);
    if (old == now) return;
    const auto changed = [&](Listener& listener) {
        if (listener.isOnce) listener.ended = true;
        listener.onChange(now, old);
        return false;
    };
    // From "a" to "b", the change listeners come first, with both values; then those for taking
    // "b" or leaving "a", in the order of adding.
    walk(changeListeners_, key, changed);
    // A listener for another value stops at the comparison, so one meant to run once isn't used up
    // by it.
    walk(valueListeners_, key,
         [&](Listener& listener) { return listener.value == (listener.onLeaving ? old : now) && changed(listener); });
}

const std::string& SignalsManager::getState(const std::string& key) const {
    // Lives on after the call, so that a reference can be returned for a state never set.
    static const std::string unset;
    const auto state = states_.find(key);
    return state == states_.end() ? unset : state->second;
}

// Every type other than "unset" counts as "set".
void SignalsManager::addStateListener(const std::string& key, const std::string& value, std::function<void()> f,
                                      std::string_view type, bool isOnce) {
    add(valueListeners_,
        {key, value, {}, [f = std::move(f)](const auto&, const auto&) { f(); }, isOnce, type == "unset"});
}

void SignalsManager::addStateChangeListener(const std::string& key,
                                            std::function<void(const std::string&, const std::string&)> f,
                                            bool isOnce) {
    add(changeListeners_, {key, {}, {}, std::move(f), isOnce});
}

void SignalsManager::setConditions(const std::string& key, std::vector<std::string> conditions) {
    conditions_[key] = std::move(conditions);
}

void SignalsManager::addCondition(const std::string& key, const std::string& condition) {
    conditions_[key].push_back(condition);
}

// Takes away one occurrence; a condition added twice still holds afterwards.
void SignalsManager::removeCondition(const std::string& key, const std::string& condition) {
    auto& list = conditions_[key];
    if (const auto place = std::find(list.begin(), list.end(), condition); place != list.end()) list.erase(place);
}

// Nothing is added when the old condition is missing. The new one goes to the end of the list,
// which checkConditions() doesn't mind.
void SignalsManager::replaceCondition(const std::string& key, const std::string& from, const std::string& to) {
    auto& list = conditions_[key];
    if (std::find(list.begin(), list.end(), from) == list.end()) return;
    removeCondition(key, from);
    list.push_back(to);
}

// For an unknown key no condition holds, so the check passes only if nothing is required.
bool SignalsManager::checkConditions(const std::string& key, const std::vector<std::string>& including,
                                     const std::vector<std::string>& excluding) const {
    const auto found = conditions_.find(key);
    const auto holds = [&](const std::string& condition) {
        return found != conditions_.end() &&
               std::find(found->second.begin(), found->second.end(), condition) != found->second.end();
    };
    return std::all_of(including.begin(), including.end(), holds) &&
           std::none_of(excluding.begin(), excluding.end(), holds);
}

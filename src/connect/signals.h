#pragma once

#include <any>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

/// The bus over which the game's objects tell each other what happens: signals with at most one payload, named states,
/// and lists of conditions. Listeners run inside the call, in the order of adding; those added meanwhile run too.
class SignalsManager {
public:
    SignalsManager() = default;
    SignalsManager(const SignalsManager&) = delete;

    void dispatchSignal(const std::string& name) { send(name, {}); }
    template <class Payload>
    void dispatchSignal(const std::string& name, const Payload& payload) {
        send(name, packed(payload));
    }

    /// `f` takes nothing or the payload (any number as double, text as std::string). It stays until it returns true, or
    /// is called once.
    template <class F>
    void addSignalListener(const std::string& name, F f, bool isOnce = false) {
        add(signalListeners_, {name, {}, taking(name, std::function(std::move(f))), {}, isOnce});
    }
    /// Ends all signal listeners; states and their listeners stay.
    void removeAllSignalListeners();

    /// Nothing happens when the state has the value already; a state that was never set is "".
    void setState(const std::string& key, const std::string& value);
    const std::string& getState(const std::string& key) const;
    /// Called whenever the state takes ("set") or leaves ("unset") the value.
    void addStateListener(const std::string& key, const std::string& value, std::function<void()> f,
                          std::string_view type = "set", bool isOnce = false);
    void addStateChangeListener(const std::string& key, std::function<void(const std::string&, const std::string&)> f,
                                bool isOnce = false);

    void setConditions(const std::string& key, std::vector<std::string> conditions);
    void addCondition(const std::string& key, const std::string& condition);
    void removeCondition(const std::string& key, const std::string& condition);
    void replaceCondition(const std::string& key, const std::string& from, const std::string& to);
    bool checkConditions(const std::string& key, const std::vector<std::string>& including,
                         const std::vector<std::string>& excluding = {}) const;

private:
    struct Listener {
        std::string name;
        std::string value;
        std::function<bool(const std::any&)> onSignal;
        std::function<void(const std::string&, const std::string&)> onChange;
        bool isOnce;
        bool onLeaving = false;  ///< of the value
        bool ended = false;
    };
    using Listeners = std::vector<std::shared_ptr<Listener>>;

    template <class Payload>
    static std::any packed(const Payload& payload) {
        if constexpr (std::is_arithmetic_v<Payload> && !std::is_same_v<Payload, bool>)
            return static_cast<double>(payload);
        else if constexpr (std::is_convertible_v<Payload, std::string>)
            return std::string(payload);
        else
            return payload;
    }

    template <class Result, class... Arguments>
    static std::function<bool(const std::any&)> taking(const std::string& name, std::function<Result(Arguments...)> f) {
        static_assert(sizeof...(Arguments) <= 1, "a signal has at most one payload");
        return [name, f = std::move(f)](const std::any& payload) {
            const auto call = [&](const auto&... arguments) {
                if constexpr (std::is_same_v<Result, bool>)
                    return f(arguments...);
                else
                    return f(arguments...), false;
            };
            if constexpr (sizeof...(Arguments) == 0)
                return call();
            else {
                using Payload = std::decay_t<std::tuple_element_t<0, std::tuple<Arguments...>>>;
                if (const auto* value = std::any_cast<Payload>(&payload)) return call(*value);
                reportPayload(name);
                return false;
            }
        };
    }

    static void reportPayload(const std::string& name);
    void add(Listeners& list, Listener listener);
    void send(const std::string& name, const std::any& payload);
    /// Calls those with this name, and frees the ended ones when no walk is under way.
    void walk(Listeners& list, const std::string& name, const std::function<bool(Listener&)>& call);

    Listeners signalListeners_, changeListeners_, valueListeners_;
    std::map<std::string, std::string> states_;
    std::map<std::string, std::vector<std::string>> conditions_;
    int walks_ = 0;
    int clearings_ = 0;  ///< of the signal listeners
};

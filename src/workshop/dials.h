#pragma once

#include <nlohmann/json.hpp>

#include <algorithm>
#include <string>
#include <vector>

namespace workshop {

using Json = nlohmann::json;

/// The settings of one object of a source. Whoever asks for one says what it means where it's missing. It remembers
/// what was asked for: a misspelt key is found, and the manual writes itself.
class Dials {
public:
    struct Asked {
        std::string name, fallback, about;
        std::vector<std::string> choices;
    };
    explicit Dials(const Json& object);

    bool has(const std::string& key);
    double number(const std::string& key, double fallback, const char* about = "");
    double number(const std::string& key, double fallback, double low, double high);
    double amount(const std::string& key, double fallback) { return number(key, fallback, 0, 1); }
    int count(const std::string& key, int fallback, const char* about = "") {
        return static_cast<int>(number(key, fallback, about));
    }
    bool flag(const std::string& key, bool fallback = false, const char* about = "");
    std::string text(const std::string& key, const std::string& fallback, const char* about = "");
    /// One of the choices; the first one where the key is missing.
    std::string word(const std::string& key, const std::vector<std::string>& choices, const char* about = "");
    /// The same for things that have a name.
    template <class Named>
    const Named& oneOf(const std::string& key, const std::vector<Named>& things, const char* about = "") {
        std::vector<std::string> names;
        for (const Named& thing : things) names.emplace_back(thing.name);
        const std::string name = word(key, names, about);
        return things[static_cast<size_t>(std::ranges::find(names, name) - names.begin())];
    }
    const Json& list(const std::string& key);    ///< an empty one where the key is missing
    const Json& object(const std::string& key);  ///< likewise

    /// Complains about keys that nobody asked for.
    void close() const;
    const std::vector<Asked>& asked() const { return asked_; }

private:
    const Json* find(const std::string& key, const std::string& fallback = "", const char* about = "");

    const Json& object_;
    std::vector<Asked> asked_;
};

std::string joined(const std::vector<std::string>& words);

}  // namespace workshop

#pragma once

#include <nlohmann/json.hpp>

#include <set>
#include <string>
#include <vector>

namespace workshop::sound {

using Json = nlohmann::json;

/// The settings of one object of a sheet. It remembers which keys were asked for, so that a misspelt one is found.
class Dials {
public:
    explicit Dials(const Json& object);

    bool has(const std::string& key);
    double number(const std::string& key, double fallback, double low, double high);
    double amount(const std::string& key, double fallback) { return number(key, fallback, 0, 1); }
    bool flag(const std::string& key);
    std::string text(const std::string& key, const std::string& fallback);
    /// One of the choices; the first one where the key is missing.
    std::string word(const std::string& key, const std::vector<std::string>& choices);
    const Json& list(const std::string& key);    ///< an empty one where the key is missing
    const Json& object(const std::string& key);  ///< likewise

    /// Complains about keys that nobody asked for.
    void close() const;

private:
    const Json* find(const std::string& key);

    const Json& object_;
    std::set<std::string> known_;
};

std::string joined(const std::vector<std::string>& words);

}  // namespace workshop::sound

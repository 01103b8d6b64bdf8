/*
 * Checks the game's configuration against tables of keys and the kind of value each may hold.
 * checkSysConfig descends from the top to "sys" and to each level, check goes through one record,
 * and expect throws at the first value that doesn't fit. Keys that no table lists are let through.
 */
#include "engine/sysconfig.h"

#include <stdexcept>
#include <string>

using nlohmann::json;

namespace {

struct Kind {
    const char* name;
    bool (*fits)(const json&);
};
constexpr Kind object{"object", [](const json& value) { return value.is_object(); }};
constexpr Kind yesOrNo{"truth value", [](const json& value) { return value.is_boolean(); }};
constexpr Kind text{"text", [](const json& value) { return value.is_string(); }};
// is_number has to come first: the JSON library ranks text above numbers, so the comparison alone
// would accept it.
constexpr Kind amount{"number above 0", [](const json& value) { return value.is_number() && value > 0; }};

struct Key {
    const char* name;
    const Kind& kind;
};
constexpr Key topKeys[] = {{"sys", object}, {"levels", object}};
constexpr Key sysKeys[] = {{"heroSpeed", amount},           {"magnifierWorkTime", amount},
                           {"magnifierChargeTime", amount}, {"isMagnifierChargetAtStart", yesOrNo},
                           {"distortionEnable", yesOrNo},   {"isPreloaderLevels", yesOrNo},
                           {"isAssetsSysEncrypt", yesOrNo}, {"cheatsAvaiable", yesOrNo},
                           {"cheatsActivate", yesOrNo},     {"isGlobalCheatsAvaiable", yesOrNo},
                           {"isAllLevelsOpen", yesOrNo},    {"isAllSecretsOpen", yesOrNo}};
constexpr Key levelKeys[] = {{"swfEnable", yesOrNo}, {"assetsMode", text}, {"isAssetsEncrypt", yesOrNo}};

void expect(const json& value, const std::string& name, const Kind& kind) {
    if (!kind.fits(value)) throw std::runtime_error(name + " is no " + kind.name);
}

// The record itself is tested first, because find on anything but an object just finds nothing and
// the keys would seem to be missing. With "heroSpeed" at 0 the message reads "heroSpeed is no
// number above 0".
template <std::size_t count>
void check(const json& record, const std::string& name, const Key (&keys)[count]) {
    expect(record, name, object);
    for (const Key& key : keys)
        if (const auto value = record.find(key.name); value != record.end()) expect(*value, key.name, key.kind);
}

}  // namespace

void checkSysConfig(const json& config) {
    // Makes sure that "sys" and "levels" are objects where present, so that items() below yields
    // the names of levels.
    check(config, "the configuration", topKeys);
    if (const auto sys = config.find("sys"); sys != config.end()) check(*sys, "sys", sysKeys);
    if (const auto levels = config.find("levels"); levels != config.end())
        for (const auto& [name, level] : levels->items()) check(level, name, levelKeys);
}

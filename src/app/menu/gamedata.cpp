#include "app/menu/gamedata.h"

#include "connect/level.h"
#include "stage/loader.h"
#include "stage/log.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <nlohmann/json.hpp>

namespace fs = std::filesystem;
using nlohmann::json;

namespace menu {

static constexpr const char* fileName = "TobrinVRXSave.json";
static constexpr const char* previous = ".previous";
static constexpr const char* damaged = ".damaged";
static constexpr const char* unfinished = ".new";

static bool isLevel(const std::string& name) {
    return std::ranges::count(levelsList, name) > 0;
}

static bool isSecret(const std::string& name) {
    return std::ranges::count(secretsList, name, &Secret::name) > 0;
}

static bool contains(const std::vector<std::string>& list, std::string_view name) {
    return std::ranges::count(list, name) > 0;
}

static std::string content(const std::string& path) {
    const auto bytes = stage::readFile(path);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "";
}

GameData::GameData(std::string folder) : path_((fs::path(folder) / fileName).string()) {
    std::error_code error;
    fs::create_directories(folder, error);
    reset();
    const std::string text = content(path_);
    if (fs::exists(path_, error) && !read(text)) {
        stage::report("save", path_ + " was damaged; what was sound is kept");
        fs::rename(path_, path_ + damaged, error);
        if (!json::accept(text)) read(content(path_ + previous));
    }
    save();
}

bool GameData::read(const std::string& text) {
    const json record = json::parse(text, nullptr, false);
    if (!record.is_object()) return false;
    bool sound = true;
    const auto take = [&](const char* key, const auto& taken) {
        const auto value = record.find(key);
        if (value == record.end() || !taken(*value)) sound = false;
    };
    const auto names = [](std::vector<std::string>& list, bool (*known)(const std::string&)) {
        return [&list, known](const json& value) {
            bool allKnown = value.is_array();
            list.clear();
            for (const json& name : value.is_array() ? value : json::array())
                if (name.is_string() && known(name.get<std::string>()) && !contains(list, name.get<std::string>()))
                    list.push_back(name);
                else
                    allKnown = false;
            return allKnown;
        };
    };
    take("globalVolume", [this](const json& value) {
        const bool fits = value.is_number() && value >= 0 && value <= 1;
        if (fits) globalVolume = value;
        return fits;
    });
    take("fullscreen", [this](const json& value) {
        if (value.is_boolean()) fullscreen = value;
        return value.is_boolean();
    });
    take("currentLevel", [this](const json& value) {
        const bool fits = value.is_string() && isLevel(value);
        if (fits) currentLevel = value;
        return fits;
    });
    take("levelsCompleted", names(levelsCompleted, isLevel));
    take("secretsUnlocked", names(secretsUnlocked, isSecret));
    return sound;
}

std::string GameData::written() const {
    return json{{"globalVolume", globalVolume},
                {"fullscreen", fullscreen},
                {"currentLevel", currentLevel},
                {"levelsCompleted", levelsCompleted},
                {"secretsUnlocked", secretsUnlocked}}
        .dump(1);
}

/// True when the text is safely on the disk.
static bool writeWhole(const std::string& path, const std::string& text) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (file < 0) return false;
    const bool whole = write(file, text.data(), text.size()) == static_cast<ssize_t>(text.size()) && !fsync(file);
    return !close(file) && whole;
}

void GameData::save() {
    const std::string text = written();
    if (text == saved_) return;
    std::error_code error;
    if (fs::exists(path_, error)) fs::copy_file(path_, path_ + previous, fs::copy_options::overwrite_existing, error);
    if (writeWhole(path_ + unfinished, text))
        fs::rename(path_ + unfinished, path_, error);
    else
        error = std::make_error_code(std::errc::io_error);
    if (error)
        stage::report("save", path_ + " can't be written: " + error.message());
    else
        saved_ = text;
}

void GameData::reset() {
    globalVolume = 1;
    fullscreen = true;
    currentLevel = levelsList.front();
    levelsCompleted.clear();
    secretsUnlocked.clear();
}

void GameData::setCurrentLevel(const std::string& level) {
    currentLevel = level;
    save();
}

void GameData::setFullscreen(bool value) {
    fullscreen = value;
    save();
}

void GameData::setLevelComplete(const std::string& level) {
    if (isLevel(level) && !contains(levelsCompleted, level)) levelsCompleted.push_back(level);
    save();
}

void GameData::setSecretUnlock(const std::string& secret) {
    if (isSecret(secret) && !isSecretUnlocked(secret)) secretsUnlocked.push_back(secret);
    save();
}

void GameData::openAllLevels() {
    for (const std::string_view level : levelsList)
        if (!contains(levelsCompleted, level)) levelsCompleted.emplace_back(level);
    save();
}

void GameData::openAllSecrets() {
    for (const Secret& secret : secretsList)
        if (!isSecretUnlocked(secret.name)) secretsUnlocked.emplace_back(secret.name);
    save();
}

bool GameData::isSecretUnlocked(std::string_view secret) const {
    return contains(secretsUnlocked, secret);
}

std::vector<std::string> GameData::secretsToFind(std::string_view level) const {
    std::vector<std::string> names;
    for (const Secret& secret : secretsList)
        if (secret.level == level && !isSecretUnlocked(secret.name)) names.emplace_back(secret.name);
    return names;
}

}  // namespace menu

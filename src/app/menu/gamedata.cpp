/*
 * Keeps the player's progress in memory and as one JSON record on the disk. Each setter changes
 * the memory and calls save(), which runs write(): lock the folder, read the file, join() it if it
 * isn't what this game wrote last, and put the new text in place through replace(). An error
 * number from write() ends as an Unsaved reason, while the memory keeps the change for the next
 * save. damaged_ and lost_, set in join(), decide under which name the old file is kept.
 */
#include "app/menu/gamedata.h"

#include "stage/log.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <utility>

namespace fs = std::filesystem;
using nlohmann::json;

namespace menu {

static constexpr const char* fileName = "TobrinVRXSave.json";
static constexpr const char* previous = ".previous";
static constexpr const char* damaged = ".damaged";
static constexpr const char* unfinished = ".new";
// That is 4,194,304 bytes; readWhole() takes a longer file for an empty record instead of loading
// it.
static constexpr off_t longestRecord = 4 << 20;
static constexpr const char* textKey = "str";  // the file's only one; its value is the record as a text

static bool isLevel(const std::string& name) {
    return std::ranges::count(levelsList, name) > 0;
}

static bool isSecret(const std::string& name) {
    return std::ranges::count(secretsList, name, &Secret::name) > 0;
}

static bool contains(const std::vector<std::string>& list, std::string_view name) {
    return std::ranges::count(list, name) > 0;
}

/// Adds what is missing. Nobody knows when it came, so the levels then follow the story: the last one counts as the
/// furthest.
static void addMissing(std::vector<std::string>& list, const std::vector<std::string>& others) {
    const std::size_t before = list.size();
    for (const std::string& name : others)
        if (!contains(list, name)) list.push_back(name);
    // Sorted only if something was added, so a list in its true order stays as it is. Names that
    // levelsList lacks all get its end as their key, and the stable sort leaves them in the order
    // they came.
    if (list.size() > before)
        std::ranges::stable_sort(list, {}, [](const std::string& name) { return std::ranges::find(levelsList, name); });
}

/// 0 when the text is all that the file holds, or none since there's no file; else the error's number. What can't be a
/// record counts as an empty one.
static int readWhole(const std::string& path, std::optional<std::string>& text) {
    text.reset();
    struct stat kind;
    if (stat(path.c_str(), &kind)) return errno == ENOENT ? 0 : errno;
    // A folder or an oversized file becomes an empty text, which read() refuses, so it's moved
    // aside like a damaged record instead of failing every save.
    if (!S_ISREG(kind.st_mode) || kind.st_size > longestRecord) {
        text = "";
        return 0;
    }
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return errno;
    text.emplace();
    char part[4096];
    ssize_t length;
    while ((length = ::read(file, part, sizeof part)) > 0) text->append(part, static_cast<std::size_t>(length));
    const int error = length < 0 ? errno : 0;
    close(file);
    return error;
}

GameData::GameData(const std::string& folder) : path_((fs::path(folder) / fileName).string()) {
    // reset() has to come first, as it fills found_. The save() after it also does the loading:
    // saved_ is still none, so a record that lies there goes through join().
    reset();
    save();
}

GameData::~GameData() {
    // Closing the descriptor also gives up the lock, so another running game can take the folder
    // with its next save.
    close(folder_);
}

int GameData::take() {
    const fs::path folder = fs::path(path_).parent_path();
    std::error_code error;
    fs::create_directories(folder, error);
    if (error) return error.value();
    struct stat there, held;
    if (stat(folder.c_str(), &there)) return errno;
    // Device and inode tell whether the folder held is still the one under this path; a lock on
    // one that has been replaced would guard nothing. At the first call folder_ is -1, so fstat()
    // fails and the folder is opened.
    if (fstat(folder_, &held) || there.st_dev != held.st_dev || there.st_ino != held.st_ino) {
        close(folder_);
        folder_ = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        if (folder_ < 0) return errno;
    }
    // Some file systems know no locks; there the game does without.
    return flock(folder_, LOCK_EX | LOCK_NB) && errno == EWOULDBLOCK ? EWOULDBLOCK : 0;
}

int GameData::join(const std::optional<std::string>& record) {
    std::optional<std::string> before;
    const int error = readWhole(path_ + previous, before);
    if (!record && !before) return error;
    const Progress here = *this;
    // A damaged record is read twice. The first read shows that it isn't sound, the whole one
    // before it then overwrites everything, and the second read lays the sound parts of the
    // damaged one over that. If its volume of 0.4 is fine and its list of levels is missing, 0.4
    // stays and the list comes from the one before.
    const bool sound = record && read(*record);
    const bool whole = sound || (before && read(*before));
    if (record && !sound) read(*record);

    // Still set if an earlier write failed after its join; the same damage is then reported only
    // once.
    const bool known = damaged_;
    damaged_ = !error && (record ? !sound : !whole);
    lost_ = damaged_ && !whole;
    if (damaged_ && !known)
        stage::report("save", path_ + (whole ? " is damaged; the one before it fills the gaps"
                                             : " is damaged, and no whole one lies before it; what is sound is kept"));

    // What this game has set stays.
    const auto settle = [&](auto Progress::*setting) {
        // A setting equal to the one in found_ counts as untouched, so the disk's value wins and
        // is remembered in found_. With 1 in found_ and 0.4 on the disk, an untouched 1 becomes
        // 0.4, while a 0.7 set in this game stays.
        if (found_ && here.*setting == (*found_).*setting)
            (*found_).*setting = this->*setting;
        else
            this->*setting = here.*setting;
    };
    settle(&Progress::globalVolume);
    settle(&Progress::fullscreen);
    settle(&Progress::currentLevel);
    addMissing(levelsCompleted, here.levelsCompleted);
    addMissing(secretsUnlocked, here.secretsUnlocked);
    return sound ? 0 : error;
}

bool GameData::read(const std::string& text) {
    const json record = json::parse(text, nullptr, false);
    if (!record.is_object()) return false;
    if (const auto inner = record.find(textKey); inner != record.end() && inner->is_string())
        return read(inner->get<std::string>());
    bool sound = true;
    // A missing or unfit value only marks the record as not sound; the keys after it are still
    // read, so join() gets every part that can be used.
    const auto take = [&](const char* key, const auto& taken) {
        const auto value = record.find(key);
        if (value == record.end() || !taken(*value)) sound = false;
    };
    const auto names = [](std::vector<std::string>& list, bool (*known)(const std::string&)) {
        return [&list, known](const json& value) {
            if (!value.is_array()) return false;
            std::vector<std::string> sound;
            for (const json& name : value)
                if (name.is_string() && known(name) && !contains(sound, name.get<std::string>())) sound.push_back(name);
            // Unknown and repeated names were left out above. The rest then only adds to the list,
            // which may already hold what was lost: "duck" given twice yields one name of two, so
            // it's added and the record counts as damaged.
            if (sound.size() < value.size()) {
                addMissing(list, sound);
                return false;
            }
            list = std::move(sound);
            return true;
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

    // Older records lack these.
    for (auto [key, field] : {std::pair("buildType", &buildType), {"runType", &runType}})
        if (record.contains(key) && record[key].is_string()) *field = record[key];
    for (auto [key, field] : {std::pair("cheatsAvaiable", &cheatsAvaiable), {"cheatsActivate", &cheatsActivate}})
        if (record.contains(key) && record[key].is_boolean()) *field = record[key];
    return sound;
}

// read() never looks at levelsInfo and secretsInfo; they're derived here from the two lists. The
// same state has to give the same text, because write() compares texts to see whether anything
// changed.
std::string GameData::written() const {
    json levels = json::array(), secrets = json::array();
    for (const std::string_view level : levelsList) {
        json hidden = json::array();
        for (const Secret& secret : secretsList)
            if (secret.level == level) hidden.push_back(secret.name);
        levels.push_back({{"name", level}, {"complete", contains(levelsCompleted, level)}, {"secretsInfo", hidden}});
    }
    for (const Secret& secret : secretsList)
        secrets.push_back({{"name", secret.name}, {"unlock", isSecretUnlocked(secret.name)}});
    const json record{{"globalVolume", globalVolume},
                      {"fullscreen", fullscreen},
                      {"currentLevel", currentLevel},
                      {"levelsInfo", levels},
                      {"secretsInfo", secrets},
                      {"levelsCompleted", levelsCompleted},
                      {"secretsUnlocked", secretsUnlocked},
                      {"buildType", buildType},
                      {"runType", runType},
                      {"cheatsAvaiable", cheatsAvaiable},
                      {"cheatsActivate", cheatsActivate}};
    return json{{textKey, record.dump()}}.dump();
}

/// 0 when the text is safely on the disk, else the error's number.
static int writeWhole(const std::string& path, std::string_view text) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC | O_NONBLOCK, 0644);
    if (file < 0) return errno;
    int error = 0;
    while (!error && !text.empty()) {
        const ssize_t written = write(file, text.data(), text.size());
        if (written >= 0)
            text.remove_prefix(static_cast<std::size_t>(written));
        else if (errno != EINTR)
            error = errno;
    }
    // The content has to reach the disk before replace() renames the file, or a power cut could
    // leave the record's name on an incomplete one.
    if (!error && fsync(file)) error = errno;
    if (close(file) && !error) error = errno;
    return error;
}

/// The same for a file that takes the place of another, which is kept. At every moment a whole one lies under one of
/// the names.
static int replace(const std::string& path, const std::string& text, const std::string& kept) {
    const std::string next = path + unfinished;
    if (const int error = writeWhole(next, text)) {
        unlink(next.c_str());
        return error;
    }
    // At the first save there's nothing to keep, hence ENOENT is fine, and with kept equal to path
    // this does nothing. Otherwise no file has the record's name until the next rename; write()
    // mends that if the game is killed in between.
    if (rename(path.c_str(), kept.c_str()) && errno != ENOENT) return errno;
    if (!rename(next.c_str(), path.c_str())) return 0;
    const int error = errno;
    rename(kept.c_str(), path.c_str());
    return error;
}

/// Where what can't be read may stay.
static std::string placeForDamaged(const std::string& path) {
    std::string place = path + damaged;
    std::error_code error;
    // Goes on to .damaged2, .damaged3 and so on until a name is free, so that nothing set aside
    // earlier is overwritten.
    for (int i = 2; fs::exists(place, error); ++i) place = path + damaged + std::to_string(i);
    return place;
}

/// Of a game that was killed while it wrote its very first record.
static void dropTornFirst(const std::string& path) {
    std::optional<std::string> before, next;
    if (readWhole(path + previous, before) || before || readWhole(path + unfinished, next)) return;
    // A record cut short lacks its closing brace and so isn't valid JSON; a complete one stays for
    // write() to put in place.
    if (next && !json::accept(*next)) unlink((path + unfinished).c_str());
}

static GameData::Unsaved reason(int error) {
    using enum GameData::Unsaved;
    switch (error) {
        case 0:
            return no;
        case EWOULDBLOCK:
            return runsAlready;
        case ENOSPC:
        case EDQUOT:
            return diskFull;
        case EACCES:
        case EPERM:
        case EROFS:
            return notAllowed;
        default:
            return diskFails;
    }
}

int GameData::write() {
    const int taken = take();
    // If another game holds the folder, reading and joining go on, so its progress shows here too,
    // but the function returns before it writes anything.
    if (taken && taken != EWOULDBLOCK) return taken;
    std::optional<std::string> record;
    int error = readWhole(path_, record);
    if (!error && !record && !taken) {
        dropTornFirst(path_);
        // A game was killed just before the new file took the old one's place.
        if (!rename((path_ + unfinished).c_str(), path_.c_str())) error = readWhole(path_, record);
    }
    // A record equal to saved_ holds nothing new. Skipping the join is also what lets a reset()
    // last: joined, the old levels would come back.
    if (!error && (!record || record != saved_)) error = join(record);
    if (error || taken) return error ? error : taken;

    const std::string text = written();
    if (text == record && text == saved_) return 0;
    // At the start the same text is written back, which shows whether it can be; the one before it stays.
    error = replace(path_, text, text == record ? path_ : damaged_ ? placeForDamaged(path_) : path_ + previous);
    if (error) return error;
    // The older record wasn't whole either, so it's set aside too before a later save can
    // overwrite it. The damaged one has just taken a free name, and this one gets the next.
    if (damaged_ && lost_) rename((path_ + previous).c_str(), placeForDamaged(path_).c_str());
    // Syncs the renames; writeWhole() has synced only the content of the file.
    fsync(folder_);
    // Once a record from elsewhere has been joined and written, this game's settings win. As long
    // as none was there, found_ stays, and one that turns up later can still fill in untouched
    // settings.
    if (record && record != saved_) found_.reset();
    saved_ = text;
    damaged_ = false;
    return 0;
}

void GameData::save() {
    const int error = write();
    const Unsaved before = std::exchange(unsaved_, reason(error));
    // Reported only when the reason changes, so a disk that stays full isn't logged at every save.
    if (error && unsaved_ != before && unsaved_ != Unsaved::runsAlready)
        stage::report("save", path_ + " can't be kept: " + std::generic_category().message(error));
}

void GameData::reset() {
    static_cast<Progress&>(*this) = {};
    found_ = *this;
}

void GameData::setCurrentLevel(const std::string& level) {
    currentLevel = level;
    // Makes the level differ from found_ even if it's the default one, so join() takes it as
    // chosen and keeps it.
    if (found_) found_->currentLevel.clear();
    save();
}

void GameData::setFullscreen(bool value) {
    fullscreen = value;
    save();
}

void GameData::setLevelComplete(const std::string& level) {
    // An unknown or repeated name adds nothing, but save() still runs and so retries a write that
    // failed before.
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

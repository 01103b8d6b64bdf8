#pragma once

#include "connect/level.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace menu {

struct Secret {
    std::string_view name;
    std::string_view level;  ///< where it's hidden
};
inline constexpr std::array<Secret, 9> secretsList{{{"med_bot", "level1"},
                                                    {"robo_hand", "level2_1"},
                                                    {"duck", "level4_2"},
                                                    {"strange_thing", "level5"},
                                                    {"robots_note", "level7"},
                                                    {"flower", "level9"},
                                                    {"travnica_bag", "level13"},
                                                    {"flask", "level13_1"},
                                                    {"shell", "level14_1"}}};

/// The player's progress and settings.
struct Progress {
    double globalVolume = 1;
    bool fullscreen = true;
    std::string currentLevel{levelsList.front()};  ///< the one last started
    std::vector<std::string> levelsCompleted;      ///< in the order of completion
    std::vector<std::string> secretsUnlocked;      ///< in the order of finding
};

/// The record of it. Every change is written at once, as a whole new file that takes the old one's place; the old one
/// is kept beside it. What else has come to the disk meanwhile is joined before, never replaced. What can't be read
/// makes room, but stays there too.
class GameData : public Progress {
public:
    /// Reads the record of the folder, which is made if it's missing. What a damaged record lacks comes from the one
    /// before it. The folder belongs to one running game at a time;
    /// another one takes it over once the first has ended.
    explicit GameData(const std::string& folder);
    ~GameData();
    GameData(const GameData&) = delete;

    // For the levels.
    std::string buildType = "debug", runType = "app";
    bool cheatsAvaiable = true, cheatsActivate = true;

    void setCurrentLevel(const std::string& level);
    void setLevelComplete(const std::string& level);
    void setSecretUnlock(const std::string& secret);
    void setFullscreen(bool value);
    void openAllLevels();
    void openAllSecrets();
    /// All as on the first day. A record that isn't this game's yet comes back with the next save.
    void reset();
    /// Joins what has come to the disk, and writes the record if it differs.
    void save();
    /// Why the last change isn't kept.
    enum class Unsaved { no, runsAlready, diskFull, notAllowed, diskFails };
    Unsaved unsaved() const { return unsaved_; }
    /// The record was damaged, and the one before it couldn't fill the gaps.
    bool lost() const { return lost_; }

    bool isSecretUnlocked(std::string_view secret) const;
    /// The level's secrets that the player hasn't found yet.
    std::vector<std::string> secretsToFind(std::string_view level) const;

private:
    // These return 0 or the error's number.
    /// Opens and locks the folder that lies there now: a disk may come and go. EWOULDBLOCK: another game has it.
    int take();
    int write();
    int join(const std::optional<std::string>& record);

    /// Takes what is sound; false if anything wasn't.
    bool read(const std::string& text);
    std::string written() const;

    std::string path_;
    int folder_ = -1;
    std::optional<Progress> found_;     ///< settings that a record may still change; none once this game has kept one
    std::optional<std::string> saved_;  ///< what this game wrote last
    bool damaged_ = false;              ///< what lies on the disk
    bool lost_ = false;
    Unsaved unsaved_ = Unsaved::no;
};

}  // namespace menu

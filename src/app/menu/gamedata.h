#pragma once

#include <array>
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
    std::string currentLevel;                  ///< the one last started
    std::vector<std::string> levelsCompleted;  ///< in the order of completion
    std::vector<std::string> secretsUnlocked;  ///< in the order of finding
};

/// The record of it. Every change is written at once, as a whole new file that takes the old one's place; the old one
/// is kept beside it.
class GameData : public Progress {
public:
    /// Reads the record of the folder, which is made if it's missing. What a damaged record lacks comes from the one
    /// before it, and the damaged text stays beside the new one. The folder belongs to one running game at a time;
    /// another one takes it over, with all that was kept meanwhile, once the first has ended.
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
    /// All as on the first day.
    void reset();
    /// Writes the record if it isn't what was written last, and if the folder is free.
    void save();
    /// Why the last change isn't kept.
    enum class Unsaved { no, runsAlready, diskFull, notAllowed, diskFails };
    Unsaved unsaved() const { return unsaved_; }

    bool isSecretUnlocked(std::string_view secret) const;
    /// The level's secrets that the player hasn't found yet.
    std::vector<std::string> secretsToFind(std::string_view level) const;

private:
    bool lock();
    /// Reads the record, or what can be had of it.
    void load();
    /// Joins what another game has kept since `found_` with what was done here.
    void join();
    /// Takes what is sound; false if anything wasn't.
    bool read(const std::string& text);
    std::string written() const;

    std::string path_;
    int folder_;            ///< open as long as this lives, and locked if it's this one's
    Progress found_;        ///< what was there at the start
    bool damaged_ = false;  ///< the file on the disk
    std::string saved_;
    Unsaved unsaved_ = Unsaved::no;
};

}  // namespace menu

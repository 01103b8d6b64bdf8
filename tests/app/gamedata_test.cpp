#include "app/menu/gamedata.h"
#include "../engine/files.h"

namespace {

constexpr const char* record = "data/TobrinVRXSave.json";

std::string fileText(const std::string& path) {
    const auto bytes = stage::readFile(path);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "none";
}

TEST(GameData, KeepsEveryChange) {
    const TestFiles files;
    {
        menu::GameData data(files.path("data"));
        EXPECT_EQ(data.currentLevel, "level1");
        data.setLevelComplete("level2");
        data.setLevelComplete("level1");
        data.setLevelComplete("level2");
        data.setSecretUnlock("duck");
    }
    const menu::GameData data(files.path("data"));
    EXPECT_EQ(data.levelsCompleted, (std::vector<std::string>{"level2", "level1"}));
    EXPECT_EQ(data.secretsToFind("level4_2").size(), 0u);
    EXPECT_EQ(data.secretsToFind("level5"), std::vector<std::string>{"strange_thing"});
}

TEST(GameData, TakesWhatIsSoundOfADamagedRecord) {
    struct Case {
        const char* text;
        double volume;
        std::string level;
        std::size_t completed, secrets;
        bool damaged;
    };
    const std::string whole = R"({"globalVolume": 0.3, "fullscreen": false, "currentLevel": "level4",
        "levelsCompleted": ["level1", "level2"], "secretsUnlocked": ["duck"]})";
    const Case cases[] = {
        {whole.c_str(), 0.3, "level4", 2, 1, false},
        {R"({"globalVolume": 0.5, "levelsCompleted": ["level1"]})", 0.5, "level1", 1, 0, true},
        {R"({"globalVolume": 7, "fullscreen": 1, "currentLevel": "../evil", "secretsUnlocked": ["duck", "duck", 5],
             "levelsCompleted": {"level1": true}})",
         1, "level1", 0, 1, true},
        {"[]", 1, "level1", 0, 0, true},
        // Of these nothing can be read: the record before serves.
        {"", 0.8, "level7", 0, 0, true},
        {R"({"globalVolume": 0.3, "fullscr)", 0.8, "level7", 0, 0, true},
    };
    for (const auto& [text, volume, level, completed, secrets, damaged] : cases) {
        SCOPED_TRACE(text);
        const TestFiles files;
        files.write(record, TestFiles::bytes(text));
        files.write(record + std::string(".previous"),
                    TestFiles::bytes(R"({"globalVolume": 0.8, "currentLevel": "level7"})"));
        const menu::GameData data(files.path("data"));
        EXPECT_EQ(data.globalVolume, volume);
        EXPECT_EQ(data.currentLevel, level);
        EXPECT_EQ(data.levelsCompleted.size(), completed);
        EXPECT_EQ(data.secretsUnlocked.size(), secrets);
        EXPECT_EQ(fileText(files.path(record) + ".damaged"), damaged ? text : "none");
        EXPECT_EQ(menu::GameData(files.path("data")).currentLevel, level);
    }
}

}  // namespace

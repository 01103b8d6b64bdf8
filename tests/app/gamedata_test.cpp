/*
 * Checks how the game's record survives damage, kills, full disks, missing rights, late disks and
 * a second running game. Most tests prepare files in a folder of their own, open a GameData on it,
 * change something, and then read the files or open another GameData to see what was kept. How
 * long an object lives matters: while one holds the record, another can read it but not save, so
 * blocks, temporaries and reset() decide who may write. Beside the record lie ".previous", the one
 * before it, ".new", the one being written, and ".damaged" copies of what couldn't be read.
 */
#include "app/menu/gamedata.h"
#include "../engine/files.h"

#include <signal.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <nlohmann/json.hpp>

using nlohmann::json;

namespace {

// Relative to the folder of TestFiles; GameData itself is given only the "data" part.
constexpr const char* record = "data/TobrinVRXSave.json";

// A missing file gives "none" instead of a failure, so that a test can compare it like any text.
std::string fileText(const std::string& path) {
    const auto bytes = stage::readFile(path);
    return bytes ? std::string(bytes->begin(), bytes->end()) : "none";
}

// The first object ends with its block, so the second has only the file to go by. level2 is
// completed twice but listed once, at its first place.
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
    // The duck was the only secret of level4_2, while level5 still has one to find.
    EXPECT_EQ(data.secretsToFind("level4_2").size(), 0u);
    EXPECT_EQ(data.secretsToFind("level5"), std::vector<std::string>{"strange_thing"});
}

TEST(GameData, TheRecordHasAllKeysAndOldOnesStillLoad) {
    const TestFiles files;
    files.write(record, TestFiles::bytes(R"({"globalVolume": 0.3, "fullscreen": false, "currentLevel": "level4",
        "levelsCompleted": ["level2", "level1"], "secretsUnlocked": ["duck"]})"));
    // The temporary lives for this one statement; loading and ending are enough to write the old,
    // flat record in the new form.
    menu::GameData(files.path("data"));
    // The record is JSON within JSON: the outer object holds the whole text under "str", so it is
    // parsed twice.
    const json written = json::parse(json::parse(fileText(files.path(record))).at("str").get<std::string>());
    EXPECT_EQ(written.size(), 11u);
    EXPECT_EQ(written.at("currentLevel"), "level4");
    EXPECT_EQ(written.at("levelsCompleted"), json({"level2", "level1"}));
    EXPECT_EQ(written.at("levelsInfo").size(), 22u);
    EXPECT_EQ(written.at("levelsInfo")[6],
              json({{"name", "level4_2"}, {"complete", false}, {"secretsInfo", json::array({"duck"})}}));
    EXPECT_EQ(written.at("levelsInfo")[1].at("complete"), true);
    EXPECT_EQ(written.at("secretsInfo")[2], json({{"name", "duck"}, {"unlock", true}}));
    EXPECT_EQ(written.at("runType"), "app");

    const menu::GameData again(files.path("data"));
    EXPECT_EQ(again.globalVolume, 0.3);
    EXPECT_EQ(again.levelsCompleted.size(), 2u);
    // An old form is no damage, so no copy may be put aside.
    EXPECT_FALSE(std::filesystem::exists(files.path(record) + ".damaged"));
}

TEST(GameData, TheOneBeforeFillsTheGapsOfADamagedRecord) {
    // What is expected when the record holds `text` and the one before it holds volume 0.8,
    // level7, two levels and the duck. Each value is judged alone: in the first case 0.5 and the
    // list with one level stand, while the missing level and secrets come from before. In the
    // second, 7 is out of range, "../evil" is no level and the levels are no list, so all three
    // come from before; of the secrets only the 5 is dropped, which leaves two.
    struct Case {
        const char* text;  // null: no file
        double volume;
        std::string level;
        std::size_t completed, secrets;
    };
    const Case cases[] = {
        {R"({"globalVolume": 0.5, "levelsCompleted": ["level1"]})", 0.5, "level7", 1, 1},
        {R"({"globalVolume": 7, "fullscreen": 1, "currentLevel": "../evil", "secretsUnlocked": ["duck", "shell", 5],
             "levelsCompleted": {"level1": true}})",
         0.8, "level7", 2, 2},
        {R"({"str": "{\"currentLevel\": \"level9\"}"})", 0.8, "level9", 2, 1},
        {R"({"hello": [1]})", 0.8, "level7", 2, 1},
        {"[]", 0.8, "level7", 2, 1},
        {"", 0.8, "level7", 2, 1},
        {R"({"globalVolume": 0.3, "fullscr)", 0.8, "level7", 2, 1},
        {nullptr, 0.8, "level7", 2, 1},
    };
    for (const auto& [text, volume, level, completed, secrets] : cases) {
        SCOPED_TRACE(text ? text : "no file");
        const TestFiles files;
        if (text) files.write(record, TestFiles::bytes(text));
        files.write(record + std::string(".previous"), TestFiles::bytes(R"({"globalVolume": 0.8, "fullscreen": true,
            "currentLevel": "level7", "levelsCompleted": ["level1", "level2"], "secretsUnlocked": ["duck"]})"));
        {
            const menu::GameData data(files.path("data"));
            EXPECT_EQ(data.globalVolume, volume);
            EXPECT_EQ(data.currentLevel, level);
            EXPECT_EQ(data.levelsCompleted.size(), completed);
            EXPECT_EQ(data.secretsUnlocked.size(), secrets);
            EXPECT_FALSE(data.lost());
        }
        // The unreadable text stays letter for letter beside the new record; without a file there
        // is nothing to put aside.
        EXPECT_EQ(fileText(files.path(record) + ".damaged"), text ? text : "none");
        // Opened once the first object is gone, to see that the mended record was written and not
        // only held in memory.
        EXPECT_EQ(menu::GameData(files.path("data")).currentLevel, level);
    }
}

// The bad name is third in neither list but second in both views: the one before it has level2
// between level1 and level2_1, so it returns there. level3, which only the newer record knows,
// stays at the end.
TEST(GameData, ADamagedNameComesBackInItsPlace) {
    const TestFiles files;
    files.write(record, TestFiles::bytes(R"({"globalVolume": 1, "fullscreen": true, "currentLevel": "level4",
        "levelsCompleted": ["level1", "le#el2", "level2_1", "level3"], "secretsUnlocked": []})"));
    files.write(record + std::string(".previous"), TestFiles::bytes(R"({"globalVolume": 1, "fullscreen": true,
        "currentLevel": "level3", "levelsCompleted": ["level1", "level2", "level2_1"], "secretsUnlocked": []})"));
    const menu::GameData data(files.path("data"));
    EXPECT_EQ(data.levelsCompleted, (std::vector<std::string>{"level1", "level2", "level2_1", "level3"}));
    EXPECT_FALSE(data.lost());
}

TEST(GameData, WhatCantBeReadStaysBesideTheNewRecord) {
    const TestFiles files;
    const std::string place = record;
    files.write(place, TestFiles::bytes(R"({"levelsCompleted": ["level1"], "currentLevel")"));
    files.write(place + ".previous", TestFiles::bytes(R"({"levelsCompleted": ["level1"]})"));
    files.write(place + ".damaged", TestFiles::bytes("an older one"));
    menu::GameData data(files.path("data"));
    // The one before has levels but none of the other values, so something is lost although level1
    // is saved.
    EXPECT_TRUE(data.lost());
    EXPECT_EQ(data.levelsCompleted, std::vector<std::string>{"level1"});
    data.setLevelComplete("level2");
    data.setLevelComplete("level3");
    // A name that is taken is left alone and a number is added: the record goes to ".damaged2" and
    // the one before it to ".damaged3". The two saves above must not touch them any more.
    EXPECT_EQ(fileText(files.path(place + ".damaged")), "an older one");
    EXPECT_EQ(fileText(files.path(place + ".damaged2")), R"({"levelsCompleted": ["level1"], "currentLevel")");
    EXPECT_EQ(fileText(files.path(place + ".damaged3")), R"({"levelsCompleted": ["level1"]})");
}

TEST(GameData, WhatIsNoPlainSmallFileIsNoRecord) {
    const TestFiles files;
    const std::string file = files.path(record), before = file + ".previous";
    menu::GameData(files.path("data")).setLevelComplete("level1");
    std::filesystem::rename(file, before);
    // Opening a pipe that nobody writes to would normally block for good, so the game must see
    // what it is before reading. The progress now lies only in the one before.
    ASSERT_EQ(mkfifo(file.c_str(), 0600), 0);
    EXPECT_EQ(menu::GameData(files.path("data")).levelsCompleted, std::vector<std::string>{"level1"});
    EXPECT_TRUE(std::filesystem::is_fifo(file + ".damaged"));

    // The file claims 1 << 40 bytes, one TiB, nearly all of it a hole. Reading it whole would
    // exhaust the memory.
    std::filesystem::resize_file(file, std::uintmax_t{1} << 40);
    // A pipe in the place of the new file must not stop the saving either.
    ASSERT_EQ(mkfifo((file + ".new").c_str(), 0600), 0);
    menu::GameData data(files.path("data"));
    data.save();
    EXPECT_EQ(data.levelsCompleted, std::vector<std::string>{"level1"});
    EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::no);
    // The first pipe already has ".damaged", so this goes to ".damaged2", at its full length.
    EXPECT_EQ(std::filesystem::file_size(file + ".damaged2"), std::uintmax_t{1} << 40);
}

TEST(GameData, NoMomentIsBadForBeingKilled) {
    const TestFiles files;
    const std::string folder = files.path("data");
    for (int round = 0; round < 30; ++round) {
        SCOPED_TRACE(round);
        {
            menu::GameData data(folder);
            data.setLevelComplete("level1");
            data.setCurrentLevel(round % 2 ? "level2" : "level3");
        }
        // The rounds take turns: 0, 3, 6 start with a foreign record, 1, 4, 7 with one cut to 40
        // bytes, and 2, 5, 8 with a whole one.
        if (round % 3 == 0) files.write(record, TestFiles::bytes(R"({"hello": [1]})"));
        if (round % 3 == 1) std::filesystem::resize_file(files.path(record), 40);
        const pid_t game = fork();
        if (game == 0) {
            menu::GameData data(folder);
            // The child saves without end and never leaves the loop, so it can't run on into the
            // rest of the tests.
            for (int i = 0;; ++i) data.setCurrentLevel(i % 2 ? "level4" : "level5");
        }
        // From 0 to 29 * 50 = 1450 microseconds, so that the kill hits other moments of starting
        // and saving in each round.
        usleep(static_cast<useconds_t>(round * 50));
        kill(game, SIGKILL);
        // Waits until the child is really gone, as it could still hold the record that the next
        // line opens.
        waitpid(game, nullptr, 0);
        ASSERT_EQ(menu::GameData(folder).levelsCompleted, std::vector<std::string>{"level1"});
    }
}

TEST(GameData, AKillDuringTheVeryFirstSaveLosesNothing) {
    const TestFiles files;
    menu::GameData(files.path("data")).setLevelComplete("level1");
    const std::string text = fileText(files.path(record));
    // The only file is a ".new" that is empty, half written or whole. Just the whole one can be
    // used and gives one level; the others give an empty start, which is no loss, as nothing had
    // been saved before.
    for (const std::size_t length : {std::size_t{0}, text.size() / 2, text.size()}) {
        SCOPED_TRACE(length);
        std::filesystem::remove_all(files.path("data"));
        files.write(record + std::string(".new"), TestFiles::bytes(text.substr(0, length)));
        const menu::GameData data(files.path("data"));
        EXPECT_FALSE(data.lost());
        EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::no);
        EXPECT_EQ(data.levelsCompleted.size(), length == text.size() ? 1u : 0u);
        EXPECT_FALSE(std::filesystem::exists(files.path(record) + ".damaged"));
    }
}

TEST(GameData, AFullDiskLeavesTheRecordAsItWas) {
    const TestFiles files;
    menu::GameData data(files.path("data"));
    data.setLevelComplete("level1");
    const std::string now = fileText(files.path(record)), before = fileText(files.path(record) + ".previous");
    // The new text is written to ".new" first, and /dev/full refuses it, so the record and the one
    // before it must stay untouched.
    std::filesystem::create_symlink("/dev/full", files.path(record) + ".new");
    data.setLevelComplete("level2");
    EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::diskFull);
    EXPECT_EQ(fileText(files.path(record)), now);
    EXPECT_EQ(fileText(files.path(record) + ".previous"), before);
    // The test doesn't take the link away, so the game has to get rid of it for this save to work.
    data.save();  // there is room again
    EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::no);
    EXPECT_NE(fileText(files.path(record)), now);
}

TEST(GameData, ASecondGameKeepsItsHandsOffTheRecord) {
    const TestFiles files;
    menu::GameData first(files.path("data"));
    first.setLevelComplete("level1");
    {
        menu::GameData second(files.path("data"));
        EXPECT_EQ(second.levelsCompleted.size(), 1u);
        second.openAllLevels();
        // The second game may read the progress but not write its own.
        EXPECT_EQ(second.unsaved(), menu::GameData::Unsaved::runsAlready);
    }
    // The end of the second game must not have taken the record from the first.
    first.setLevelComplete("level2");
    EXPECT_EQ(first.unsaved(), menu::GameData::Unsaved::no);
}

TEST(GameData, ASecondGameGoesOnWhereTheFirstHasEnded) {
    const TestFiles files;
    auto first = std::make_unique<menu::GameData>(files.path("data"));
    menu::GameData second(files.path("data"));
    first->setLevelComplete("level1");
    first->setSecretUnlock("duck");
    first->setCurrentLevel("level2");
    // Can't be saved yet, as the first game holds the record; it has to be remembered until then.
    second.setLevelComplete("level9");
    first.reset();
    second.save();
    EXPECT_EQ(second.unsaved(), menu::GameData::Unsaved::no);
    // The second game had not chosen a level itself, so it takes the one the first ended with. The
    // levels of both are joined below, to level1 and level9.
    EXPECT_EQ(second.currentLevel, "level2");
    second.setCurrentLevel("level10");
    const json kept = json::parse(json::parse(fileText(files.path(record))).at("str").get<std::string>());
    EXPECT_EQ(kept.at("levelsCompleted"), json({"level1", "level9"}));
    EXPECT_EQ(kept.at("secretsUnlocked"), json({"duck"}));
    EXPECT_EQ(kept.at("currentLevel"), "level10");
}

TEST(GameData, ARecordThatComesLateIsJoinedBeforeAnythingIsWritten) {
    const TestFiles files;
    files.write("disk/TobrinVRXSave.json", TestFiles::bytes(R"({"globalVolume": 0.3, "fullscreen": true,
        "currentLevel": "level7", "levelsCompleted": ["level5", "level6"], "secretsUnlocked": ["duck"]})"));
    const std::string empty = files.path("empty"), disk = files.path("disk"), folder = files.path("data");
    // Plays the mounting of a disk by turning a link to another folder; remove() takes away only
    // the link, not what it leads to.
    const auto mount = [&](const std::string& what) {
        std::filesystem::remove(folder);
        std::filesystem::create_directory_symlink(what, folder);
    };
    // First the link leads nowhere and nothing can be saved, then it leads to an empty folder
    // where saving works. The disk's record must be joined in both cases.
    for (const bool placeIsThere : {false, true}) {
        SCOPED_TRACE(placeIsThere);
        if (placeIsThere) std::filesystem::create_directory(empty);
        mount(empty);
        menu::GameData data(folder);
        EXPECT_EQ(data.unsaved() == menu::GameData::Unsaved::no, placeIsThere);
        // Starting over before the disk is there must not delete the progress that lies on it.
        data.reset();
        data.setLevelComplete("level1");
        mount(disk);
        {
            const menu::GameData other(folder);  // has it first
            // While the other game holds the disk's record, this one keeps its level1 in memory
            // only.
            data.save();
            EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::runsAlready);
        }
        data.save();
        EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::no);
        // Volume and level come from the disk, as this game has set neither; the completed levels
        // of both are joined.
        EXPECT_EQ(data.globalVolume, 0.3);
        EXPECT_EQ(data.currentLevel, "level7");
        const menu::GameData kept(folder);
        EXPECT_EQ(kept.levelsCompleted, (std::vector<std::string>{"level1", "level5", "level6"}));
        EXPECT_EQ(kept.secretsUnlocked, std::vector<std::string>{"duck"});
        EXPECT_EQ(kept.currentLevel, "level7");
    }
}

TEST(GameData, ADiskThatLeavesAndReturnsLosesNothing) {
    const TestFiles files;
    const std::string folder = files.path("data"), away = files.path("away");
    menu::GameData data(folder);
    data.setLevelComplete("level1");
    std::filesystem::copy(folder, away);
    std::filesystem::remove_all(folder);
    menu::GameData(away).setLevelComplete("level9");  // played on another computer
    data.setLevelComplete("level2");
    data.setCurrentLevel("level2_1");
    // The running game may have made the folder anew, and a rename onto a folder with files in it
    // fails.
    std::filesystem::remove_all(folder);
    std::filesystem::rename(away, folder);
    data.save();
    const menu::GameData kept(folder);
    // Three sources come together: level1 from before the parting, level2 from the running game
    // and level9 from the other computer. The current level is the one chosen here.
    EXPECT_EQ(kept.levelsCompleted, (std::vector<std::string>{"level1", "level2", "level9"}));
    EXPECT_EQ(kept.currentLevel, "level2_1");
}

TEST(GameData, AnOlderRecordUnderARunningGameSetsNothingBack) {
    const TestFiles files;
    const std::string folder = files.path("data"), older = files.path("older");
    {
        menu::GameData data(older);
        data.globalVolume = 0.2;
        data.setLevelComplete("level1");
        data.setCurrentLevel("level2");
    }
    {
        menu::GameData data(folder);
        data.globalVolume = 0.7;
        data.setCurrentLevel("level9");
    }
    menu::GameData data(folder);
    std::filesystem::rename(folder, files.path("away"));
    std::filesystem::rename(older, folder);
    // The folder now holds the older record. Volume 0.7 and level9 were loaded by this game and
    // stay, while level1, completed only in the older record, is added: progress is joined, not
    // replaced.
    data.save();
    EXPECT_EQ(data.globalVolume, 0.7);
    const menu::GameData kept(folder);
    EXPECT_EQ(kept.currentLevel, "level9");
    EXPECT_EQ(kept.levelsCompleted, std::vector<std::string>{"level1"});
}

TEST(GameData, AStartedLevelStaysTheCurrentOneWhenARecordComesLate) {
    const TestFiles files;
    auto first = std::make_unique<menu::GameData>(files.path("data"));
    menu::GameData second(files.path("data"));
    // level1 is the default as well, but here it is chosen, and that has to count. So the first
    // game's level2 doesn't replace it, while its volume, which the second never touched, is taken
    // over.
    second.setCurrentLevel("level1");
    first->globalVolume = 0.5;
    first->setCurrentLevel("level2");
    // This try fails, as the first game still holds the record, and must not make the second
    // forget its choice.
    second.save();
    first.reset();
    second.save();
    EXPECT_EQ(second.currentLevel, "level1");
    EXPECT_EQ(second.globalVolume, 0.5);
}

TEST(GameData, WhatMayNotBeReadIsNeverReplaced) {
    const TestFiles files;
    menu::GameData(files.path("data")).setLevelComplete("level1");
    namespace fs = std::filesystem;
    // The user the test changes to must be able to make and rename files here; only reading the
    // record is to be refused.
    fs::permissions(files.path("data"), fs::perms::all);
    // Root may read everything, so the game plays as nobody; anyone else stays who he is.
    const auto become = [root = geteuid() == 0](uid_t user) { return !root || seteuid(user) == 0; };
    ASSERT_TRUE(become(65534));
    // Without the record, the one before it holds the progress.
    for (const std::string name : {"", ".previous"}) {
        SCOPED_TRACE(name);
        const std::string file = files.path(record) + name;
        // Only the owner or root may change the rights, so the test turns back for a moment.
        const auto allow = [&](fs::perms perms) {
            EXPECT_TRUE(become(0));
            fs::permissions(file, perms);
            EXPECT_TRUE(become(65534));
        };
        // The second round leaves no record at all, and the one before it can't be read. That must
        // not be taken for a first start.
        if (!name.empty()) fs::rename(files.path(record), file);
        allow(fs::perms::none);
        menu::GameData data(files.path("data"));
        data.setLevelComplete("level2");
        // Two saves in a row, as the second could push out what the first had left alone.
        data.setLevelComplete("level3");
        EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::notAllowed);
        allow(fs::perms::all);
        data.save();
        EXPECT_EQ(data.unsaved(), menu::GameData::Unsaved::no);
        // Once reading is allowed, level1 from the file and the levels completed meanwhile are
        // joined.
        EXPECT_EQ(data.levelsCompleted, (std::vector<std::string>{"level1", "level2", "level3"}));
    }
    // Being unreadable for lack of rights isn't damage, so nothing was put aside.
    EXPECT_FALSE(fs::exists(files.path(record) + ".damaged"));
    EXPECT_TRUE(become(0));
}

// If a start moved the record to ".previous", two starts without any change would leave the same
// state in both files, and the older one would be gone.
TEST(GameData, AStartLeavesTheOneBeforeAsItWas) {
    const TestFiles files;
    menu::GameData(files.path("data")).setLevelComplete("level1");
    const std::string before = fileText(files.path(record) + ".previous");
    menu::GameData(files.path("data"));
    EXPECT_EQ(fileText(files.path(record) + ".previous"), before);
    EXPECT_NE(fileText(files.path(record)), before);
}

}  // namespace

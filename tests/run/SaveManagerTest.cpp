/*
 * Saves and loads records and plain numbers through SaveManager and checks both the results and
 * the raw files beneath them: slots, account folders, timed backups, old or damaged text, full
 * disks and killed processes. The fixture starts the manager afresh for each test, and its helpers
 * turn a failed load into -1, so most checks are one comparison of numbers. The record and the
 * currency number go the same way but have different text, which matters where a file is cut.
 * Tests that damage a file and its .temp copy by hand call TwinFile::Finish first.
 */
#include "run/SaveManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <random>
#include <thread>

#include "../TestMain.h"
#include "engine/content/Preferences.h"
#include "engine/content/TwinFile.h"
#include "net/BOPlayerDetailData.h"
#include "net/PlayerService.h"
#include "run/SaveText.h"

namespace {
// The number in runs identifies a save. The notes are padding whose length sets how large the file
// gets, so that a limit or a kill can hit the middle of it.
struct Progress : Object {
    int runs = 0;
    std::string notes;
};
CLASS(Progress, Object, runs, notes);

// The names are spelled out here instead of being asked of SaveManager, so a change in how files
// are named fails the tests. Both belong to slot A, where a fresh start begins.
const std::string kStats = "SlotA_20240524.save", kCurrency = "MetaCurrencyOverrideA_20240524.txt";

class SaveManagerTest : public testing::Test {
protected:
    // The flag is static and outlives a test. Unless it is cleared, Init would take the manager
    // for ready and keep the slot that an earlier test had chosen.
    SaveManagerTest() {
        SaveManager::s_hasBeenInitialized = false;
        SaveManager::Init();
    }

    // The minutes are the time played, which decides whether a backup is made. Most tests leave
    // them at 0 and so get none.
    static bool Save(int runs, int minutes = 0, int noteLength = 50) {
        Ref<Progress> progress = New<Progress>();
        progress->runs = runs;
        progress->notes = std::string(noteLength, 'n');
        return SaveManager::Save(*progress, SaveManager::GameSave_Single, minutes);
    }
    // -1 when nothing could be read.
    static int Load() {
        Ref<Progress> progress;
        return SaveManager::Load(SaveManager::GameSave_Single, progress) ? progress->runs : -1;
    }
    static float LoadCurrency() {
        float amount = 0;
        return SaveManager::Load(SaveManager::MetaCurrencyOverride, amount) ? amount : -1;
    }
    // An unreadable file marks the test as failed but doesn't end it, so the caller goes on with
    // whatever text there is.
    static std::string TextOf(const std::string& file) {
        std::string text;
        EXPECT_TRUE(Files::Read(file, text)) << file;
        return text;
    }
};
}  // namespace

// Slot A keeps its 7 runs through everything done in slot C, and the last line reads them again.
TEST_F(SaveManagerTest, KeepsRecordsAndNumbersInTheirFiles) {
    EXPECT_EQ(Load(), -1);
    ASSERT_TRUE(Save(7));
    EXPECT_EQ(Load(), 7);
    EXPECT_THAT(TextOf(kStats), testing::StartsWith("version: 0\n{\n    \"runs\": 7,\n"));
    // The last argument ends up in the version line: 3 gives "version: 3", while a save without it
    // gives "version: 0".
    ASSERT_TRUE(SaveManager::Save(120, SaveManager::MetaCurrencyOverride, 0, 3));
    EXPECT_EQ(TextOf(kCurrency), "version: 3\n120");
    EXPECT_EQ(LoadCurrency(), 120);

    SaveManager::ChangeSlot(SaveManager::SaveSlot::C);
    EXPECT_EQ(Load(), -1);
    ASSERT_TRUE(Save(8));
    EXPECT_TRUE(Files::Exists("SlotC_20240524.save"));
    SaveManager::DeleteData(SaveManager::GameSave_Single);
    EXPECT_EQ(Load(), -1);
    // A second start stands for the next launch of the game: the slot must come back from the
    // preferences, not from memory.
    SaveManager::s_hasBeenInitialized = false;
    SaveManager::Init();
    EXPECT_EQ(SaveManager::CurrentSaveSlot, SaveManager::SaveSlot::C);
    // 7 is no slot. Init has to fall back to slot A, which the 7 runs found at the end prove.
    Preferences::SetInt("saveslot", 7);
    SaveManager::s_hasBeenInitialized = false;
    ExpectError("Tried to load data before SaveManager was initialized! Slot{0}_20240524.save");
    EXPECT_EQ(Load(), -1);
    SaveManager::Init();
    EXPECT_EQ(Load(), 7);
}

// The player's ObjectId names a folder of its own, and without a player the files lie directly in
// the persistent folder. An id that leads out of that folder makes the save fail.
TEST_F(SaveManagerTest, EachAccountHasItsFolder) {
    ASSERT_TRUE(Save(1));
    auto player = PlayerService::m_SelfDetailData = New<BOPlayerDetailData>();
    player->ObjectId = "5f2a";
    EXPECT_EQ(Load(), -1);
    ASSERT_TRUE(Save(2));
    EXPECT_EQ(Load(), 2);
    EXPECT_TRUE(Files::Exists("5f2a/" + kStats));
    player->ObjectId = "../elsewhere";
    EXPECT_FALSE(Save(3));
    // Signing out finds the first save as it was: neither the account's save nor the refused one
    // has touched it.
    PlayerService::m_SelfDetailData = nullptr;
    EXPECT_EQ(Load(), 1);
}

TEST_F(SaveManagerTest, BacksUpByTheTimePlayed) {
    // Gives what follows the prefix in each matching name, for example "0h45m". The order is that
    // of the folder, so the comparison ignores it.
    auto backups = [] {
        std::vector<std::string> times;
        std::string start = "SlotA_20240524.backup.";
        for (const std::string& name : Files::Names(""))
            if (name.starts_with(start)) times.push_back(name.substr(start.size()));
        return times;
    };
    // A backup is due 45 minutes after the newest one, and three are kept. 89 is 44 minutes after
    // 45 and adds nothing; 725 is 12 * 60 + 5 and gives 12h5m; 770 is exactly 45 later and gives
    // 12h50m; 900 gives 15h0m and pushes out 0h45m, the oldest by time.
    struct {
        int minutes;
        std::vector<std::string> times;
    } cases[] = {{44, {}},
                 {45, {"0h45m"}},
                 {89, {"0h45m"}},
                 {725, {"0h45m", "12h5m"}},
                 {770, {"0h45m", "12h50m", "12h5m"}},
                 {900, {"12h50m", "12h5m", "15h0m"}}};
    // Two names that look like backups but hold no usable time: one has no number, the other has
    // hours too large for an int. They must neither count towards the three nor be deleted.
    Files::Write("SlotA_20240524.backup.xh1m", "");  // nobody's
    Files::Write("SlotA_20240524.backup.99999999999h1m", "");
    for (auto& [minutes, times] : cases) {
        ASSERT_TRUE(Save(minutes, minutes));
        times.insert(times.end(), {"99999999999h1m", "xh1m"});
        EXPECT_THAT(backups(), testing::UnorderedElementsAreArray(times)) << minutes;
    }
    // A backup of the same name already lies in the target folder, and moving must not overwrite
    // it. The other two join it, which makes three; the two foreign names stay behind.
    Files::Write("other/SlotA_20240524.backup.12h5m", "older");
    SaveManager::SafeMoveBackups(SaveManager::GameSave_Single, Files::PersistentFolder(), "other");
    EXPECT_EQ(TextOf("other/SlotA_20240524.backup.12h5m"), "older");
    EXPECT_EQ(Files::Names("other").size(), 3u);
    SaveManager::SafeMoveBackups(SaveManager::GameSave_Single, "other", Files::PersistentFolder());
    // Without the file and its copy, the newest backup is all there is.
    TwinFile::Finish();
    Files::Write(kStats, "damaged");
    Files::Write(kStats + ".temp", "damaged");
    // The newest is 15h0m, saved with 900 runs. The backup named 12h5m now holds the text "older",
    // so choosing it would fail.
    EXPECT_EQ(Load(), 900);
    SaveManager::DeleteAllBackups(SaveManager::GameSave_Single);
    EXPECT_EQ(backups().size(), 2u);
    EXPECT_EQ(Load(), -1);
}

TEST_F(SaveManagerTest, ReadsOldFilesAndRefusesForeignOnes) {
    // The scrambling undoes itself: Decrypt run over plain text gives the scrambled form, and Load
    // turns that back into 4 runs.
    std::string scrambled = SaveText::Decrypt(R"({"runs": 4, "notes": "存档 🎲"})");
    EXPECT_NE(scrambled.front(), '{');
    // Two kinds of failure are told apart. A version line that can't be understood is refused and
    // left alone, while contents that are empty, cut or of the wrong type are also copied to a
    // .corrupt file.
    struct {
        std::string text;
        int runs;
        bool isKept;  // beside the file
    } cases[] = {
        {"version: 0\n{\"runs\": 3}", 3, false},
        {"{\"runs\": 3}", 3, false},
        {"\xEF\xBB\xBFversion: 0\n{\"runs\": 3}", 3, false},  // from the cloud
        {"version:  12 \r\n" + scrambled, 4, false},
        {scrambled, 4, false},
        {"version: new\n{\"runs\": 3}", -1, false},
        {"version: -1\n{\"runs\": 3}", -1, false},
        {"version: ", -1, false},
        {"", -1, true},
        {"version: 0\n", -1, true},
        {"version: 0\nnull", -1, true},
        {"version: 0\n7", -1, true},
        {"version: 0\n{\"runs\": \"many\"}", -1, true},
        {"version: 0\n{\"runs\": 3} {", -1, true},
        {scrambled.substr(0, 9), -1, true},
        {"{\"runs\":" + std::string(100000, '['), -1, true},
        {std::string("\xff\0\n", 3), -1, true},
    };
    for (const auto& [text, runs, isKept] : cases) {
        // What the case before left must go first, or its .corrupt copy or its save would answer
        // for this one.
        Files::Delete(kStats + ".corrupt");
        SaveManager::DeleteData(SaveManager::GameSave_Single);
        Files::Write(kStats, text);
        EXPECT_EQ(Load(), runs) << text.substr(0, 50);
        EXPECT_EQ(Files::Exists(kStats + ".corrupt"), isKept) << text.substr(0, 50);
        // A failed load must leave the file itself byte for byte as it was.
        EXPECT_EQ(TextOf(kStats), text);
    }
    Files::Write(kCurrency, "version: 0\nmany");
    EXPECT_EQ(LoadCurrency(), -1);
}

// Either file of a pair may be cut at any length as long as the other is whole. The number is the
// harder case: "12345" cut to "1234" still reads as a number, so the cut has to be noticed by
// other means.
TEST_F(SaveManagerTest, NothingIsLostWhenAFileIsCut) {
    ASSERT_TRUE(Save(1));
    ASSERT_TRUE(Save(2));
    ASSERT_TRUE(SaveManager::Save(12345, SaveManager::MetaCurrencyOverride, 0));
    TwinFile::Finish();
    for (const std::string& file : {kStats, kStats + ".temp", kCurrency, kCurrency + ".temp"}) {
        std::string whole = TextOf(file);
        for (size_t size = 0; size < whole.size(); ++size) {
            Files::Write(file, whole.substr(0, size));
            ASSERT_EQ(Load(), 2) << file << " of " << size << " bytes";
            ASSERT_EQ(LoadCurrency(), 12345) << file << " of " << size << " bytes";
        }
        // Put back before the next file is cut, so that one of the pair is whole at any time.
        Files::Write(file, whole);
    }
}

TEST_F(SaveManagerTest, AFullDiskKeepsTheOldSave) {
    // Writing past the limit raises this signal, which would end the test program. Once ignored,
    // the write fails with an error instead, much as on a full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit old;
    getrlimit(RLIMIT_FSIZE, &old);
    int saved = 0;
    // The limit grows from 0 to 198 bytes in steps of 3, which makes 67 tries. The first are too
    // small for the file and the last are large enough, so saved ends between the two bounds
    // checked below.
    for (rlim_t size = 0; size < 200; size += 3) {
        rlimit limit{size, old.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
        bool isSaved = Save(saved + 1, 45);
        ASSERT_EQ(Load(), saved + 1) << "until the game ends";
        // Finish comes while the limit still holds, so a text that found no room can't slip onto
        // the disk afterwards. The next Load then shows what was really written.
        TwinFile::Finish();
        setrlimit(RLIMIT_FSIZE, &old);
        if (isSaved) ++saved;
        ASSERT_EQ(Load(), saved > 0 ? saved : -1);
    }
    EXPECT_GT(saved, 0);
    EXPECT_LT(saved, 50);
    for (const bool isDeleted : {false, true}) {
        rlimit none{0, old.rlim_max};
        setrlimit(RLIMIT_FSIZE, &none);
        EXPECT_FALSE(Save(++saved));
        // Deleting must also drop the text still owed, or WriteOwed would bring the deleted save
        // back once there is room.
        if (isDeleted) SaveManager::DeleteData(SaveManager::GameSave_Single);
        setrlimit(RLIMIT_FSIZE, &old);
        TwinFile::WriteOwed();
        EXPECT_FALSE(TwinFile::Owed(Files::PersistentFolder() + "/" + kStats));
        EXPECT_EQ(Load(), isDeleted ? -1 : saved) << "there is room again, though nobody has saved since";
    }
}

#if __has_feature(address_sanitizer)
constexpr int kKilledGames = 200;  // starting one takes ten times as long
#else
constexpr int kKilledGames = 1000;
#endif

// Kills games that save without a pause, and looks what the next one finds.
TEST_F(SaveManagerTest, NothingIsLostWhenTheGameIsKilled) {
    // The number of the last save that was started and of the last that was finished. While a game
    // runs, begun is equal to saved or one ahead.
    struct Counts {
        std::atomic<int> begun, saved;
    };
    // Shared memory lets the counts outlive the killed process that raised them. Fresh anonymous
    // pages are zero, which matches the save numbered 0 made below.
    auto* counts =
        static_cast<Counts*>(mmap(nullptr, sizeof(Counts), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    // Each amount could be what is left of the one before it.
    auto amountOf = [](int save) { return std::array{12345, 1234, 123, 12, 1}[save % 5]; };
    // 20000 letters of notes keep each write busy long enough for a kill to land inside it.
    auto saveAll = [&](int save) {
        return Save(save, 0, 20000) && SaveManager::Save(amountOf(save), SaveManager::MetaCurrencyOverride, 0);
    };
    std::mt19937 random(7);
    ASSERT_TRUE(saveAll(0));
    for (int end = 0; end < kKilledGames; ++end) {
        int saved = counts->saved;
        // A forked process gets only the thread that called fork, so writing must be finished
        // before the copy is made.
        TwinFile::Finish();
        pid_t game = fork();
        // The loop below has no end of its own. If the test program dies, this takes the game with
        // it.
        if (game == 0) prctl(PR_SET_PDEATHSIG, SIGKILL);
        while (game == 0) {
            saveAll(++counts->begun);
            counts->saved = counts->begun.load();
        }
        // Each tenth game is killed after it has finished a save, the others once they have begun
        // one, up to two milliseconds later. So kills fall early and late in a save.
        const std::atomic<int>& step = end % 10 == 0 ? counts->saved : counts->begun;
        while (step == saved) std::this_thread::yield();
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 2000));
        kill(game, SIGKILL);
        // The counts and files hold still only once the process is gone.
        waitpid(game, nullptr, 0);
        saved = counts->saved;
        int begun = counts->begun;
        ASSERT_THAT(Load(), testing::AnyOf(saved, begun));
        ASSERT_THAT(LoadCurrency(), testing::AnyOf(amountOf(saved), amountOf(begun)));
        // Had the device lost its power, the newest text might not be on the disk yet.
        std::string text = TextOf(kStats);
        // Zeros of the same length stand for a file whose size reached the disk but whose contents
        // didn't. The copy beside it may be one save older, hence saved - 1.
        Files::WriteQuickly(kStats, std::string(text.size(), '\0'));
        ASSERT_GE(Load(), saved - 1);
        Files::WriteQuickly(kStats, text);
        // A save that was begun but not finished gives its number back, so the next game starts
        // again at saved + 1.
        counts->begun = saved;
    }
    // Each tenth game was awaited until it had finished a save, so at least this many came
    // through.
    EXPECT_GE(counts->saved, kKilledGames / 10);
    munmap(counts, sizeof(Counts));
}

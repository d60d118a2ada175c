/*
 * Checks reading and writing within the allowed folders, where the system wants a program's data,
 * who owns written files, how preferences are saved and recovered, and that one program at a time
 * claims the folder. The tests work on the real file system under Files::PersistentFolder. Some
 * change state of the whole process, such as the environment.
 */
#include "engine/content/Files.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/content/FolderClaim.h"
#include "engine/content/Preferences.h"
#include "engine/content/TwinFile.h"
#include "engine/core/SystemFolders.h"

TEST(FilesTest, StaysInItsFolders) {
    std::string text;
    std::string folder = Files::PersistentFolder();
    ASSERT_TRUE(Files::MakeFolder(folder));
    // These climb out of the folder, are absolute paths elsewhere or mean the folder itself. None
    // may be written, deleted or read.
    for (const char* outside : {"../x", "/etc/passwd", "a/../../x", "..", "", "."}) {
        EXPECT_FALSE(Files::Write(outside, "text")) << outside;
        EXPECT_FALSE(Files::Delete(outside)) << outside;
        EXPECT_FALSE(Files::Read(outside, text)) << outside;
    }
    // The path begins with the same letters as the folder but lies beside it, so comparing the
    // beginnings of the texts is not enough.
    EXPECT_FALSE(Files::Write(folder + "-other/x", "text"));
    // The shipped folder can be read but not written.
    EXPECT_FALSE(Files::Write(Files::ShippedFolder() + "/ids.json", "text"));
    EXPECT_TRUE(Files::Read(Files::ShippedFolder() + "/ids.json", text));
    // The path climbs but ends inside, so it is allowed. Exists then finds the file by its
    // relative name, which counts from the persistent folder.
    EXPECT_TRUE(Files::Write(folder + "/a/../inside", "text"));
    EXPECT_TRUE(Files::Exists("inside"));
}

TEST(FilesTest, ProgramsKeepTheirDataWhereTheSystemSays) {
    struct Case {
        std::string data, home, expected;
    };
    const std::string folder = Files::PersistentFolder();
    // XDG_DATA_HOME wins if it can be used, with or without a slash at its end. A folder that
    // cannot be made, as under /proc, or a relative path falls back to .local/share in HOME.
    const Case cases[] = {{folder + "/data/", folder, folder + "/data/tombrel"},
                          {"", folder + "/home", folder + "/home/.local/share/tombrel"},
                          {"/proc/nobody", folder + "/home", folder + "/home/.local/share/tombrel"},
                          {"here", folder + "/home", folder + "/home/.local/share/tombrel"}};
    // Copied into a string, because setenv may change or free what getenv points to.
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    for (const Case& one : cases) {
        setenv("XDG_DATA_HOME", one.data.c_str(), true);
        setenv("HOME", one.home.c_str(), true);
        EXPECT_EQ(SystemFolders::ForData(), one.expected);
        // The folder is for its owner alone, mode 0700.
        EXPECT_EQ(std::filesystem::status(one.expected).permissions(), std::filesystem::perms::owner_all);
    }
    unsetenv("XDG_DATA_HOME");
    // As the system knows it, and never where the program was started.
    const std::filesystem::path homeOfUser = getpwuid(getuid())->pw_dir;
    for (const char* useless : {"/proc/nobody", "here", ""}) {
        setenv("HOME", useless, true);
        EXPECT_EQ(SystemFolders::ForData(), homeOfUser / ".local/share/tombrel");
    }
    // The environment belongs to the whole process, so later tests would otherwise see the last
    // useless HOME.
    setenv("HOME", home.c_str(), true);
}

TEST(FilesTest, APlayerCanReadWhatRootHasWrittenInHisHome) {
    constexpr uid_t kPlayer = 65534;
    if (geteuid() != 0) GTEST_SKIP() << "only root can give files away";
    const std::string home = Files::PersistentFolder() + "/home";
    ASSERT_TRUE(Files::MakeFolder(home));
    // The home now belongs to the player while the test still runs as root.
    ASSERT_EQ(chown(home.c_str(), kPlayer, kPlayer), 0);
    ASSERT_TRUE(Files::Write("home/account/slot", "text"));
    // Write makes both the folder and the file. Each must go to the owner of the home, or the
    // player could not use them later.
    for (const char* path : {"/account", "/account/slot"}) {
        struct stat status;
        ASSERT_EQ(stat((home + path).c_str(), &status), 0);
        EXPECT_EQ(status.st_uid, kPlayer) << path;
    }
}

TEST(FilesTest, WritesCopiesAndMoves) {
    std::string text;
    // The length is given because the text would otherwise end at its leading zero byte. The other
    // bytes would show any change of line ends or encoding.
    std::string bytes("\0\n\r\xff", 4);
    ASSERT_TRUE(Files::Write("account/slot", bytes));
    ASSERT_TRUE(Files::Copy("account/slot", "account/copy"));
    // Written after the copy, to show that the copy does not follow the original.
    ASSERT_TRUE(Files::Write("account/slot", "new"));
    ASSERT_TRUE(Files::Move("account/copy", "account/moved"));
    ASSERT_TRUE(Files::Read("account/moved", text));
    EXPECT_EQ(text, bytes);
    // The limit is inclusive: 4 bytes pass with a limit of 4 and fail with 3.
    EXPECT_TRUE(Files::Read("account/moved", text, bytes.size()));
    EXPECT_FALSE(Files::Read("account/moved", text, bytes.size() - 1));
    // The names come sorted, and "copy" is gone since it was moved.
    EXPECT_EQ(Files::Names("account"), (std::vector<std::string>{"moved", "slot"}));
    ASSERT_TRUE(Files::Delete("account/slot"));
    // Deleting what is no longer there counts as success.
    ASSERT_TRUE(Files::Delete("account/slot"));
    EXPECT_EQ(Files::Read("account/slot", text).Reason(), "No such file or directory");
    EXPECT_FALSE(Files::Read("account", text));
    // A failed write must leave the folder and its content as they were, which the names below
    // confirm.
    EXPECT_FALSE(Files::Write("account", "a folder is there"));
    EXPECT_EQ(Files::Names("account"), std::vector<std::string>{"moved"});
    EXPECT_TRUE(Files::Names("nowhere").empty());
}

TEST(FilesTest, PreferencesOutlastTheProgram) {
    Preferences::SetInt("int", -7);
    Preferences::SetFloat("float", 0.1f);
    // A whole number may lose its fraction when written as text, and must still come back as a
    // float.
    Preferences::SetFloat("whole", 3);
    Preferences::SetText("text", "存档");
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    Preferences::Save();
    // Set after Save and dropped by Forget, so the -7 read below must come from the file.
    Preferences::SetInt("int", 8);
    Preferences::Forget();
    EXPECT_EQ(Preferences::GetInt("int"), -7);
    EXPECT_EQ(Preferences::GetFloat("float"), 0.1f);
    EXPECT_EQ(Preferences::GetFloat("whole"), 3);
    EXPECT_EQ(Preferences::GetText("text"), "存档");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetInt("gone"), 0);
    EXPECT_EQ(Preferences::GetText("gone"), "");
    // The key holds a text, so asking for a number gives the fallback.
    EXPECT_EQ(Preferences::GetInt("text", 5), 5);
    Preferences::DeleteAll();
    EXPECT_FALSE(Preferences::Has("int"));
}

TEST(FilesTest, DamagedPreferencesAreKeptAside) {
    std::string text;
    // The closing brace is missing, as after a write that was cut short. The file counts as empty,
    // but its bytes must survive the next Save under another name.
    ASSERT_TRUE(Files::Write("preferences.json", "{\"a\": 1"));
    EXPECT_EQ(Preferences::GetInt("a"), 0);
    Preferences::SetInt("a", 2);
    Preferences::Save();
    Preferences::Forget();
    EXPECT_EQ(Preferences::GetInt("a"), 2);
    ASSERT_TRUE(Files::Read("preferences.json.damaged", text));
    EXPECT_EQ(text, "{\"a\": 1");
    // The file is damaged again after this, yet a is still 2, so the value has to come from a
    // second copy.
    TwinFile::Finish();
    ASSERT_TRUE(Files::Write("preferences.json", "{"));
    Preferences::Forget();
    EXPECT_EQ(Preferences::GetInt("a"), 2);
}

// The system tells by the opened file, so that one program can stand for two.
TEST(FilesTest, OneProgramHasTheFolder) {
    // O_CREAT makes the lock file but not the folder it lies in.
    std::filesystem::create_directories(Files::PersistentFolder());
    const int other = open((Files::PersistentFolder() + "/lock").c_str(), O_RDWR | O_CREAT, 0644);
    ASSERT_EQ(flock(other, LOCK_EX), 0);
    // Without a time to wait, Take gives up at once while the lock is held.
    EXPECT_FALSE(FolderClaim::Take());
    std::thread end([other] {
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        // Closing the only descriptor of this opening releases its lock.
        close(other);
    });
    // Waits instead of failing, and succeeds once the thread has let go.
    EXPECT_TRUE(FolderClaim::Take(60));
    end.join();
    // A second claim fails even in the program that already holds the folder.
    EXPECT_FALSE(FolderClaim::Take());
}

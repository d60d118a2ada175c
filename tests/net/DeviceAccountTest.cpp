#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "../TestMain.h"
#include "engine/content/TwinFile.h"
#include "engine/platform/SystemInfo.h"
#include "net/PlayerService.h"
#include "online/ServiceLogins.h"

namespace fs = std::filesystem;

namespace {
const std::string kFile = "device-id", kCopy = TwinFile::CopyOf(kFile);

// The folder in which a program saves that starts now.
std::string Start() {
    TwinFile::Finish();
    FrameLoop::Reset();
    Time::UseFixedSteps(false);
    return PlayerService::DeviceAccount();
}

std::string FirstStart() {
    const std::string account = Start();
    EXPECT_TRUE(Files::Write(account + "/SlotA.save", "much"));
    TwinFile::Finish();
    return account;
}
}  // namespace

TEST(DeviceAccountTest, OutlastsAnythingThatHappensToItsFile) {
    const std::string zeros(32, '\0');
    struct Case {
        const char* name;
        std::optional<std::string> file, copy;  // nothing where it is gone
    };
    const Case cases[] = {{"emptied", "", {}},
                          {"full of zeros", zeros, zeros},
                          {"both gone", {}, {}},
                          {"cut off", "12", "123"},
                          {"only the copy", {}, "12"}};
    const std::string account = FirstStart();
    EXPECT_EQ(Start(), account);
    std::string id;
    ASSERT_TRUE(Files::Read(kCopy, id));
    ASSERT_TRUE(Files::Write(kFile, zeros));
    EXPECT_EQ(Start(), account) << "the copy is whole";
    EXPECT_EQ(SystemInfo::DeviceId(), id);
    for (const auto& [name, file, copy] : cases) {
        TwinFile::Delete(kFile);
        if (file) Files::Write(kFile, *file);
        if (copy) Files::Write(kCopy, *copy);
        EXPECT_EQ(Start(), account) << name;
        EXPECT_EQ(Start(), account) << name << ", and then once more";
        EXPECT_EQ(SystemInfo::DeviceId().size(), id.size());
    }
}

TEST(DeviceAccountTest, GoesOnWithWhatWasPlayedLast) {
    const std::string before = FirstStart();
    TwinFile::Delete(kFile);
    fs::rename(Files::PersistentFolder() + "/" + before, Files::PersistentFolder() + "/before");
    const std::string latest = FirstStart();
    EXPECT_NE(latest, before);
    fs::rename(Files::PersistentFolder() + "/before", Files::PersistentFolder() + "/" + before);
    fs::last_write_time(Files::PersistentFolder() + "/" + before,
                        fs::file_time_type::clock::now() - std::chrono::hours(1));
    Files::MakeFolder("Device1");  // nothing was saved there
    Files::Write("Device2 (copy)/SlotA.save", "much");
    Files::Write("12345/SlotA.save", "of somebody with an account");
    TwinFile::Delete(kFile);
    EXPECT_EQ(Start(), latest);
}

TEST(DeviceAccountTest, IsOneForAProgramThatCantWrite) {
    const std::array files{kFile, std::string("logins.json")};
    for (const std::string& file : files) ASSERT_TRUE(Files::MakeFolder(file + ".new"));  // in its way
    const std::string account = Start(), guest = ServiceLogins::GuestKey();
    EXPECT_EQ(PlayerService::DeviceAccount(), account);
    EXPECT_EQ(ServiceLogins::GuestKey(), guest);
    for (const std::string& file : files) {
        EXPECT_FALSE(Files::Exists(file));
        fs::remove(Files::PersistentFolder() + "/" + file + ".new");
    }
    TwinFile::WriteOwed();
    EXPECT_EQ(Start(), account);
    EXPECT_EQ(ServiceLogins::GuestKey(), guest);
}

/*
 * Checks which downloaded files may replace a local save and how version names compare. A loopback
 * server hands out the remote text, the service judges it with the check for the save's type, and
 * the local file must then match the service's answer.
 */
#include "online/GameSaveService.h"

#include <gtest/gtest.h>

#include "../LoopbackServer.h"
#include "../TestMain.h"
#include "engine/content/TwinFile.h"
#include "run/GameStatsManager.h"
#include "run/SaveManager.h"

namespace {
// What becomes of the local file when the cloud has this one.
template <class T>
std::string Replace(const std::string& local, const std::string& remote) {
    const std::string kFile = "SlotA_20240524.save";
    Files::Write(kFile, local);
    LoopbackServer cloud(Answer("200 OK", remote));
    // Empty until the callback has run, which tells "no answer yet" from a refusal.
    std::optional<bool> isReplaced;
    GameSaveService::Instnace()->ReplaceLocalGameSaveFile(cloud.Address(), kFile, SaveManager::IsSaveOf<T>,
                                                          [&](bool result) { isReplaced = result; });
    while (!isReplaced) RunFrames();
    std::string text;
    Files::Read(kFile, text);
    EXPECT_EQ(text, *isReplaced ? remote : local);
    return text;
}
}  // namespace

TEST(GameSaveServiceTest, TakesOnlySavesFromTheCloud) {
    const std::string local = "version: 0\n{\"diamond\": 1}";
    // Neither the version line nor a UTF-8 byte order mark decides: both of these are taken.
    for (const char* remote : {"version: 0\n{\"diamond\": 2}", "\xEF\xBB\xBF{}"})
        EXPECT_EQ(Replace<Ref<GameStatsManager>>(local, remote), remote);
    // An empty file, a web page, JSON that breaks off, a text in place of a number, and null are
    // refused.
    for (const char* remote : {"", "<html>", "version: 0\n{\"diamond\": ", "{\"diamond\": \"many\"}", "null"})
        EXPECT_EQ(Replace<Ref<GameStatsManager>>(local, remote), local) << remote;
    EXPECT_EQ(Replace<int>("version: 0\n5", "version: 0\n12"), "version: 0\n12");
    // This number is too large for a 32-bit int.
    EXPECT_EQ(Replace<int>("version: 0\n5", "99999999999"), "version: 0\n5");
}

TEST(GameSaveServiceTest, ComparesVersions) {
    // Numbers count by value, so 9 is less than 10 and 003 equals 3. If either side isn't a
    // capital V with a number, the result is 1.
    struct {
        const char *local, *remote;
        int result;
    } cases[] = {{"V9", "V10", -1}, {"V3", "V003", 0}, {"V4", "V3", 1},
                 {"", "V3", 1},     {"v1", "V3", 1},   {"V1", "Vx", 1}};
    for (const auto& [local, remote, result] : cases)
        EXPECT_EQ(GameSaveService::CompareVersion(local, remote), result) << local << " " << remote;
}

/*
 * Runs the game as a separate process twice over one save folder. The first run starts in a past
 * and must be ended by a signal; the second is told only to continue and must end normally in the
 * same place. What each printed is read back from a shared log.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <filesystem>

#include "engine/content/Files.h"

// The program itself, which the system may end at any moment.
TEST(KilledProgramTest, GoesOnInThePastInWhichItWas) {
    const std::string game = std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "game";
    std::string log;
    Files::Write("log", "");
    auto play = [&](const char* order) {
        // With exec the shell becomes the game, so std::system reports the signal itself. A shell
        // left in between would turn it into an ordinary exit code, and WIFSIGNALED would be
        // false. The > empties the log at each start.
        const int status = std::system(Format("exec {0} --no-draw --seed 2 --data {1}/saves --playtest 'untimed {2}' "
                                              ">{1}/log 2>&1",
                                              game, Files::PersistentFolder(), order)
                                           .c_str());
        Files::Read("log", log);
        return status;
    };
    const int status = play("from=fs_pilot hero=PlayerRogue killed=25");
    EXPECT_TRUE(WIFSIGNALED(status)) << log;
    EXPECT_THAT(log, testing::HasSubstr("on fs_pilot"));

    EXPECT_EQ(play("continued seconds=15"), 0) << log;
    EXPECT_THAT(log, testing::HasSubstr("on fs_pilot"));
    EXPECT_THAT(log, testing::Not(testing::HasSubstr("on tt_foyer")));
}

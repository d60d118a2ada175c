/*
 * Follows log lines to their destinations. While a file is open, messages and warnings go there
 * and stay off the terminal, errors go to both, and after Close a message is back on stdout.
 */
#include "engine/core/LogFile.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "../TestMain.h"
#include "engine/content/Files.h"

TEST(LogFileTest, TakesEverythingAndLeavesErrorsToTheTerminal) {
    const std::string path = Files::PersistentFolder() + "/log.txt";
    auto read = [](const std::string& file) {
        std::stringstream text;
        text << std::ifstream(file).rdbuf();
        return text.str();
    };
    ExpectError("broken");
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    ASSERT_TRUE(LogFile::Open(path));
    Log::Message("one");
    Log::Warning("two");
    Log::Error("broken");
    EXPECT_EQ(read(path), "one\nWARNING: two\nERROR: broken\n");  // at once, so that a crash loses nothing
    // Opening the same path again moves the earlier lines to log.txt.old and begins an empty file,
    // hence the empty text read from path below.
    ASSERT_TRUE(LogFile::Open(path));
    LogFile::Close();
    Log::Message("three");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "three\n");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "ERROR: broken\n");
    EXPECT_EQ(read(path), "");
    EXPECT_EQ(read(path + ".old"), "one\nWARNING: two\nERROR: broken\n");
    EXPECT_FALSE(LogFile::Open("/proc/no/such/log.txt"));
}

#include "engine/platform/SystemNotice.h"

#include <gtest/gtest.h>

#include <cstdlib>

// SDL then opens windows all the same, which nobody could close.
TEST(SystemNoticeTest, WithoutAScreenNobodyIsWaitedFor) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    SystemNotice{.english = "Gone", .chinese = "没有", .level = LogLevel::Message}.Show(true);
    unsetenv("SDL_VIDEODRIVER");
}

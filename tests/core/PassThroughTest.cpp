/*
 * Sends a value through an event's handlers in the order they were added: 5 is doubled to 10, then
 * becomes 11, where the other order would give 12. Without handlers the value comes back
 * unchanged.
 */
#include "core/PassThrough.h"

#include <gtest/gtest.h>

namespace {
int Double(const char*, int value) { return 2 * value; }
int AddOne(const char*, int value) { return value + 1; }
}  // namespace

TEST(PassThroughTest, EachHandlerGetsWhatTheOneBeforeItAnswered) {
    Event<int(const char* source, int value)> event;
    EXPECT_EQ(PassThrough(event, "shot", 5), 5);
    event.Add<&Double>();
    event.Add<&AddOne>();
    EXPECT_EQ(PassThrough(event, "shot", 5), 11);
}

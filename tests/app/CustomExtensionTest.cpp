/*
 * Checks that cleared children leave their parent immediately, and that actions given to the
 * engine's scheduler from the main thread run before the call returns.
 */
#include "app/CustomExtension.h"

#include <gtest/gtest.h>

#include "../TestMain.h"

TEST(CustomExtensionTest, ClearedChildrenAreGoneAtOnce) {
    Transform* parent = GameObject::Create("Parent")->transform();
    for (const char* name : {"A", "B", "C"}) GameObject::Create(name, parent);
    Ref<GameObject> child = parent->Child(1)->gameObject();
    ClearChildren(parent);
    EXPECT_EQ(parent->ChildCount(), 0);
    // Detached but not destroyed yet: that takes until the next frame.
    EXPECT_TRUE(child);
    RunFrames();
    EXPECT_FALSE(child);
    ClearChildren(nullptr);
}

TEST(CustomExtensionTest, ActionsRunAtOnceOnTheMainThread) {
    bool hasRun = false;
    SyncContextUtil::RunOnEngineScheduler([&] { hasRun = true; });
    EXPECT_TRUE(hasRun);
}

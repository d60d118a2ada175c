/*
 * Checks a flag that named or object sources can hold away from its base value: it changes with
 * the first hold and returns when the last one goes, by release, by time or by the holder's
 * destruction. The last test steps a three-state value instead.
 */
#include "core/OverridableBool.h"

#include <gtest/gtest.h>

#include "core/Tribool.h"

TEST(OverridableBoolTest, StaysChangedUntilTheLastSourceLetsGo) {
    OverridableBool isHidden(false);
    isHidden.SetOverride("A", true);
    isHidden.SetOverride("B", true);
    isHidden.SetOverride("A", false);
    EXPECT_TRUE(isHidden.Value());
    EXPECT_FALSE(isHidden.HasOverride("A"));
    // B was the last holder. Setting the base value releases it at once, even though a time is
    // given.
    isHidden.SetOverride("B", false, 3.0f);
    EXPECT_FALSE(isHidden.Value());
}

TEST(OverridableBoolTest, TimedOverridesKeepTheLongerTimeAndEnd) {
    OverridableBool flag(true);
    flag.AddOverride("A", 1.0f);
    flag.AddOverride("A", 0.5f);
    // Of A's second 0.4 are left, as the shorter 0.5 did not replace it. The next 0.6 ends the
    // hold, and UpdateTimers then returns true.
    EXPECT_FALSE(flag.UpdateTimers(0.6f));
    EXPECT_FALSE(flag.Value());
    EXPECT_TRUE(flag.UpdateTimers(0.6f));
    EXPECT_TRUE(flag.Value());

    flag.AddOverride("A", 2.0f);
    // A hold without a time outlasts a timed one, and the later 1.0 does not put a limit on it
    // again.
    flag.AddOverride("A");
    flag.AddOverride("A", 1.0f);
    EXPECT_FALSE(flag.UpdateTimers(100));
    EXPECT_FALSE(flag.Value());
}

TEST(OverridableBoolTest, WhoeverIsDestroyedHoldsNothing) {
    OverridableBool isLocked(false);
    Ref<GameObject> gun = GameObject::Create(), shield = GameObject::Create();
    isLocked.Hold(gun);
    // Holds are not counted: after two of them one LetGo frees the gun, or the flag would stay
    // true once the shield is destroyed.
    isLocked.Hold(gun);
    isLocked.Hold(shield);
    isLocked.LetGo(gun);
    EXPECT_TRUE(isLocked.Value());
    shield->DestroyNow();
    EXPECT_FALSE(isLocked.Value());
}

TEST(OverridableBoolTest, TriboolStepsUpToComplete) {
    Tribool state;
    EXPECT_TRUE(!state && !static_cast<bool>(state));
    EXPECT_TRUE(static_cast<bool>(++state));
    EXPECT_FALSE(!state);
    ++state;
    // After two steps neither question is answered with yes, so a false result does not mean that
    // the negation is true.
    EXPECT_FALSE(static_cast<bool>(state) || !state);
    EXPECT_EQ(++state, Tribool::Complete());
}

/*
 * Runs tweens frame by frame and compares the values they have reached. The numbers rest on 60
 * frames a second, so 0.1 s are 6 frames. The fixture supplies an object with an image to move,
 * and CountEnd() counts in s_ended how often a tween reports its end.
 */
#include "engine/anim/Tween.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Image.h"

namespace {
int s_ended = 0;
void CountEnd(Operation*) { ++s_ended; }

class TweenTest : public testing::Test {
protected:
    TweenTest() {
        s_ended = 0;
        // The members are initialised before this body runs, so the frame already includes the
        // object and its image.
        RunFrames();
    }
    float X() const { return object->transform()->LocalPosition().x; }

    GameObject* object = GameObject::Create("Thing");
    Image* image = object->AddComponent<Image>();
};

FreeRoutine FadeAndHide(Ref<CanvasGroup> group) {
    co_await Tween::FadeTo(group, 0, 0.1f);
    group->gameObject()->SetActive(false);
}
}  // namespace

TEST_F(TweenTest, ChangesAllKindsOfValues) {
    auto* group = object->AddComponent<CanvasGroup>();
    Tween::FadeTo(group, 0, 0.2f);
    Tween::MoveTo(image, {40, 8}, 0.2f)->SetEase(Ease::InQuad);
    Tween::ScaleTo(object->transform(), {3, 3, 3}, 0.2f)->SetEase(Ease::OutQuad);
    // The start is read when the tween begins, not when it is made. Halfway, InQuad has covered
    // 0.5 * 0.5 = 0.25 of the way from 20 to 40, which is 25; OutQuad has covered 0.75 of the way
    // from 1 to 3, which is 2.5.
    image->SetAnchoredPosition({20, 8});  // before they begin
    RunFrames(6);
    EXPECT_NEAR(group->alpha, 0.5f, 1e-4f);
    EXPECT_NEAR(X(), 25, 1e-3f);
    EXPECT_NEAR(object->transform()->LocalScale().y, 2.5f, 1e-4f);
    RunFrames(6);
    EXPECT_EQ(group->alpha, 0);
    EXPECT_EQ(image->AnchoredPosition(), Vector2(40, 8));
    EXPECT_EQ(object->transform()->LocalScale(), Vector3(3, 3, 3));
}

TEST_F(TweenTest, RunsInTurnWithoutLosingTime) {
    // Each part takes 7.5 frames. The half frame left over by the first must go to the second, or
    // the whole would take 16 frames instead of 15.
    Tween* whole = Tween::InTurn({Tween::MoveTo(image, {10, 0}, 0.125f), Tween::MoveTo(image, {0, 0}, 0.125f)});
    whole->OnCompleted.Add<&CountEnd>();
    float highest = 0;
    int frames = 0;
    for (; s_ended == 0 && frames < 100; ++frames) {
        RunFrames();
        highest = std::max(highest, X());
    }
    EXPECT_EQ(frames, 15);
    EXPECT_GT(highest, 9);
    EXPECT_EQ(X(), 0);
}

TEST_F(TweenTest, StopsWhereItIsOrAtItsEnd) {
    struct Case {
        const char* name;
        std::function<void(Tween*, GameObject* owner)> stop;
        float x;
    };
    const Case cases[] = {
        {"stop", [](Tween* tween, GameObject*) { tween->Stop(); }, 5},
        {"complete", [](Tween* tween, GameObject*) { tween->Stop(true); }, 30},
        {"stop all", [](Tween*, GameObject* owner) { Tween::StopAllOf(owner); }, 5},
        {"complete all", [](Tween*, GameObject* owner) { Tween::StopAllOf(owner, true); }, 30},
        {"owner destroyed", [](Tween*, GameObject* owner) { owner->DestroyNow(); }, 5},
    };
    for (const Case& one : cases) {
        s_ended = 0;
        image->SetAnchoredPosition({0, 0});
        // The owner is not the object that moves, so the image is still there to be measured after
        // the owner is destroyed.
        GameObject* owner = GameObject::Create("Owner");
        Ref<Tween> tween = Tween::InTurn({Tween::MoveTo(image, {10, 0}, 0.2f), Tween::MoveTo(image, {30, 0}, 0.2f)});
        tween->SetOwner(owner)->OnCompleted.Add<&CountEnd>();
        RunFrames(6);
        one.stop(tween, owner);
        // Long enough for the remaining 18 frames of the tween, so one that had not really stopped
        // would show in X().
        RunFrames(30);
        EXPECT_NEAR(X(), one.x, 1e-3f) << one.name;
        EXPECT_TRUE(tween->IsDone()) << one.name;
        EXPECT_EQ(s_ended, 1) << one.name;
    }
}

TEST_F(TweenTest, RoutinesWaitForItWhileTheGameStandsStill) {
    auto* group = object->AddComponent<CanvasGroup>();
    Time::SetTimeScale(0);
    image->StartRoutine(FadeAndHide(group));
    RunFrames(20);
    EXPECT_EQ(group->alpha, 1);
    // Unscaled time goes on at a time scale of 0, so this one finishes while the fade still waits.
    Tween::MoveTo(image, {10, 0}, 0.1f)->SetUnscaled();
    RunFrames(8);
    EXPECT_EQ(X(), 10);
    Time::SetTimeScale(1);
    RunFrames(8);
    EXPECT_FALSE(object->IsActive());
}

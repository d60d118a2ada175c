/*
 * Runs tweens against a sprite and watches both the member they lead and the events they tell. A
 * tween finds its member by name and reaches the methods of a component on the target's object, so
 * Diary subscribes to nothing. Groups and event bindings are then tried as two further ways to
 * start tweens. Times are checked by counting frames, 60 to the second.
 */
#include <gtest/gtest.h>

#include "TestGui.h"
#include "engine/scene/Members.h"
#include "guikit/qvSprite.h"
#include "guikit/qvTweenEventBinding.h"
#include "guikit/qvTweenGroup.h"
#include "guikit/qvTweens.h"

namespace {
class Diary : public Component {
public:
    void TweenStarted(qvTweenPlayableBase*) { text += "started "; }
    void TweenStopped(qvTweenPlayableBase*) { text += "stopped "; }
    void TweenCompleted(qvTweenPlayableBase*) { text += "completed "; }
    void TweenReset(qvTweenPlayableBase*) { text += "reset "; }
    std::string text;
};

struct Fading : TestGui {
    // Must come before diary, since members are initialized in this order and the diary is put on
    // the sprite's object.
    qvSprite* sprite = Add<qvSprite>("Sprite", {0, 0}, {10, 10});
    Diary* diary = sprite->gameObject()->AddComponent<Diary>();
    qvTweenFloat* Make(float from, float to, float seconds, qvEasingType ease = qvEasingType::Linear) {
        return qvTweenFloat::Create(sprite, "fillAmount", from, to, seconds, ease);
    }
};
}  // namespace
CLASS(Diary, Component);
METHODS(Diary, TweenStarted, TweenStopped, TweenCompleted, TweenReset);

TEST(qvTweenTest, EasesFromStartToEnd) {
    for (int type = 0; type <= static_cast<int>(qvEasingType::Spring); ++type) {
        const auto ease = qvEasingFunctions::GetFunction(static_cast<qvEasingType>(type));
        EXPECT_NEAR(ease(2, 4, 0), 2, 0.01f) << type;
        EXPECT_NEAR(ease(2, 4, 1), 4, 0.01f) << type;
    }
    auto at = [](qvEasingType type, float time) { return qvEasingFunctions::GetFunction(type)(0, 1, time); };
    EXPECT_FLOAT_EQ(at(qvEasingType::CubicEaseIn, 0.5f), 0.125f);
    EXPECT_FLOAT_EQ(at(qvEasingType::QuadEaseOut, 0.5f), 0.75f);
    // The Back curves leave the range between start and end, so whoever uses them must bear values
    // outside it.
    EXPECT_LT(at(qvEasingType::BackEaseIn, 0.3f), 0);
    EXPECT_GT(at(qvEasingType::BackEaseOut, 0.7f), 1);
    EXPECT_THROW(qvEasingFunctions::GetFunction(static_cast<qvEasingType>(27)), std::invalid_argument);
    // The short way from 350 to 10 degrees leads over 0, not back over 180.
    const Quaternion halfway = qvTweenRotation::evaluate(Quaternion::AroundZ(350), Quaternion::AroundZ(10), 0.5f);
    EXPECT_LT(Quaternion::Angle(halfway, Quaternion::Identity()), 0.1f);
    // A time of 2 goes on past the end: green would be 400 and is held at 255 rather than wrapping
    // round.
    EXPECT_EQ(qvTweenColor32::evaluate({0, 0, 0, 255}, {100, 200, 0, 255}, 2), Color32(200, 255, 0, 255));
}

TEST(qvTweenTest, LeadsAMemberAndTellsOfIt) {
    Fading gui;
    qvTweenFloat* tween = gui.Make(0.2f, 0.8f, 0.5f);
    tween->Play();
    EXPECT_FLOAT_EQ(gui.sprite->fillAmount, 0.2f);
    // About 0.25 of 0.5 seconds, thus the middle between 0.2 and 0.8.
    RunFrames(16);
    EXPECT_NEAR(gui.sprite->fillAmount, 0.5f, 0.03f);
    tween->SetEndValue(1);  // begins anew
    EXPECT_FLOAT_EQ(gui.sprite->fillAmount, 0.2f);
    RunFrames(40);
    EXPECT_EQ(gui.sprite->fillAmount, 1);
    // The restart by SetEndValue tells of a stop and a start; a tween that ends tells of its stop
    // before its completion.
    EXPECT_EQ(gui.diary->text, "started stopped started stopped completed ");

    // The start is now taken from the member, which is 1. Reset therefore returns to 1 and not to
    // the 0.2 given at first.
    tween->syncStartWhenRun = true;
    tween->endValue = 0;
    tween->loopType = qvTweenLoopType::PingPong;
    tween->Play();
    RunFrames(30 + 16);
    EXPECT_NEAR(gui.sprite->fillAmount, 0.5f, 0.06f);  // on the way back
    tween->Reset();
    EXPECT_EQ(gui.sprite->fillAmount, 1);

    // Its target may go before it.
    tween->target.Component = gui.Add<qvSprite>("Other", {0, 0}, {10, 10});
    tween->Play();
    tween->target.Component->gameObject()->DestroyNow();
    RunFrames(3);
    tween->SetTarget({});
    EXPECT_THROW(tween->Play(), std::logic_error);
}

TEST(qvTweenTest, GroupsPlayTogetherOrInTurn) {
    for (bool isInTurn : {false, true}) {
        Fading gui;
        qvTweenFloat* first = gui.Make(0, 1, 0.2f);
        auto* second = qvTweenVector2::Create(gui.sprite, "size", {10, 10}, {20, 20}, 0.2f);
        auto* group = gui.manager->gameObject()->AddComponent<qvTweenGroup>();
        group->Tweens = {first, nullptr, second};
        group->Mode = isInTurn ? qvTweenGroup::TweenGroupMode::Sequence : qvTweenGroup::TweenGroupMode::Concurrent;
        group->delayBeforeStarting = 0.1f;
        group->Play();
        EXPECT_TRUE(group->IsPlaying());
        // 6 frames of delay and 8 of the 12 that a tween takes. In sequence the second one begins
        // only after about 18, and all is done by about 30, well within the 44 run in all.
        RunFrames(6 + 8);
        EXPECT_TRUE(first->IsPlaying());
        EXPECT_EQ(second->IsPlaying(), !isInTurn);
        RunFrames(30);
        EXPECT_FALSE(group->IsPlaying());
        EXPECT_EQ(gui.sprite->size, Vector2(20, 20));

        group->Play();
        group->gameObject()->SetActive(false);  // before it has begun
        EXPECT_FALSE(group->IsPlaying());
        group->gameObject()->SetActive(true);
    }
}

TEST(qvTweenTest, EventsPlayThem) {
    Fading gui;
    qvTweenFloat* tween = gui.Make(0, 1, 1);
    auto* binding = gui.manager->gameObject()->AddComponent<qvTweenEventBinding>();
    binding->Tween = tween;
    binding->EventSource = gui.sprite;
    binding->StartEvent = "SpriteNameChanged";
    binding->ResetEvent = "Nothing";
    EXPECT_FALSE(binding->IsValid());
    binding->ResetEvent = "";
    binding->Bind();
    gui.sprite->SetSpriteName("plain");
    EXPECT_TRUE(tween->IsPlaying());
    // The tween is stopped after this, so that only a binding that still listens could start it
    // again. The sprite gets another name than before, so there is a change to tell of.
    binding->SetEnabled(false);
    tween->Stop();
    gui.sprite->SetSpriteName("sliced");
    EXPECT_FALSE(tween->IsPlaying());
}

#pragma once
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "engine/input/Input.h"

class AIActor;
class PlayerController;
class RoomHandler;

// A boss in its room, as players meet it.
class BossFight : public testing::Test {
protected:
    // The scene leads straight to it.
    void Begin(const char* scene);
    void WalkIn();
    void SkipIntro();
    void LoseBossInIntro(int frames);

    template <class Condition>
    void RunUntil(Condition condition) {
        for (int i = 0; i < 2000 && !condition(); ++i) RunFrames();
        ASSERT_TRUE(condition());
    }

    // Presses on through what is said.
    template <class Condition>
    static void HearStoryUntil(Condition isOver) {
        for (int i = 0; i < 6000 && !isOver(); ++i) {
            InputFeed::Key(KeyCode::Space, i % 20 < 10);
            RunFrames();
        }
        InputFeed::Key(KeyCode::Space, false);
        ASSERT_TRUE(isOver());
    }

    // From now on the boss has only this one.
    void LeaveAttack(const std::string& nickName);
    // Whoever can't be hurt at all is no target.
    void BecomeTarget() const;
    // The most at once.
    int CountShots(int frames);

    static void Hit(AIActor* enemy, float damage);
    static void Wound(AIActor* enemy);
    static void Kill(AIActor* enemy);

    Ref<AIActor> boss;
    Ref<RoomHandler> room;
    Ref<PlayerController> player;
};

// With the challenge that the boss has for those who asked for one.
class BossChallenge : public BossFight {
protected:
    void Begin(const char* scene);
    static void ExpectChallenge(const std::string& name);
};

/*
 * Plays the boxing match between the player and the rat with fighters built in code. What a
 * fighter does is a state object: a test sets a punch, a dodge or a phase change with SetState(),
 * lets frames pass and reads the health, stars or state that follow. The fighters know each other
 * as Opponent, and the controller holds both along with the timer. The rat starts in its intro, so
 * tests that need both fighters idle call BeginFight() first. The last test leaves the match aside
 * and checks where dropped items land.
 */
#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../render/SpriteKit.h"
#include "actors/AIAnimator.h"
#include "core/TimeInvariantBehaviour.h"
#include "modes/PunchoutAIActor.h"
#include "modes/PunchoutAIActorAttacks.h"
#include "modes/PunchoutAIActorReactions.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutDroppedItem.h"
#include "modes/PunchoutPlayerController.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"

// A ring without pictures: every animation has 30 frames, 10 a second. The rat does nothing by itself.
class PunchoutTest : public testing::Test {
protected:
    PunchoutTest() {
        GameManager::EnsureExistence();
        GameStatsManager::Load(1);
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_BOXING_GLOVE, true);
        boxer = MakeFighter<PunchoutPlayerController>();
        rat = MakeFighter<PunchoutAIActor>();
        // All links are made before the first frame runs, so no component is updated without its
        // opponent.
        boxer->Opponent = rat;
        rat->Opponent = boxer;
        match = GameObject::Create("Match")->AddComponent<PunchoutController>();
        match->Player = boxer;
        match->Opponent = rat;
        // With no lucky rewards, the key dropped in TheFirstPunchBeginsTheFight is one that the
        // first punch is sure to bring.
        match->NormalHitRewardChance = 0;
        RunFrames(10);
    }
    template <class T>
    T* MakeFighter() {
        // A fighter is a chain of three animators, body, child and grandchild, each on its own
        // object with the full set of clips.
        auto* body = MakePart();
        body->ChildAnimator = MakePart();
        body->ChildAnimator->ChildAnimator = MakePart();
        return body->gameObject()->AddComponent<T>();
    }
    AIAnimator* MakePart() {
        auto* clips = AddSprite(collection)->gameObject()->AddComponent<spkSpriteAnimator>();
        clips->library = New<spkSpriteAnimation>();
        for (const char* name : {"punch",
                                 "punch_miss",
                                 "punch_miss_far",
                                 "super",
                                 "exhaust",
                                 "hit",
                                 "die",
                                 "block",
                                 "duck",
                                 "dodge",
                                 "block_hit",
                                 "intro",
                                 "daze",
                                 "hit_super",
                                 "knockdown",
                                 "knockdown_cheat",
                                 "transition",
                                 "tail_whip",
                                 "cheese_taunt",
                                 "cheese_taunt_counter",
                                 "cheese_taunt_hit"}) {
            // Clips play once, so they come to an end that a state can wait for.
            Ref<spkSpriteAnimationClip> clip = MakeClip(collection, spkSpriteAnimationClip::WrapMode::Once);
            clip->name = name;
            clips->library->clips.push_back(clip);
        }
        return clips->gameObject()->AddComponent<AIAnimator>();
    }
    // Takes both fighters out of any state, the intro included. Health, stars and exhaustion stay
    // as they are.
    void BeginFight() {
        rat->SetState(nullptr);
        boxer->SetState(nullptr);
    }
    void Punch(bool isLeft) {
        boxer->SetState(New<PunchoutPlayerControllerPunchState>(isLeft));
        // Eight frames, about 0.13 seconds, are enough for the blow to land or be blocked, but far
        // too few for a clip of three seconds to end. So the rat is still in its reaction when the
        // test looks.
        RunFrames(8);
    }

    Ref<spkSpriteCollectionData> collection = MakeCollection(30);
    Ref<PunchoutPlayerController> boxer;
    Ref<PunchoutAIActor> rat;
    Ref<PunchoutController> match;
};

TEST_F(PunchoutTest, TheFirstPunchBeginsTheFight) {
    ASSERT_TRUE(As<PunchoutAIActorIntroState>(rat->State()));
    EXPECT_FLOAT_EQ(match->Timer, 120);
    Punch(true);
    EXPECT_FLOAT_EQ(rat->Health, 95);
    EXPECT_EQ(rat->NumKeysDropped, 1);
    EXPECT_TRUE(As<PunchoutAIActorHitState>(rat->State()));
    EXPECT_LT(match->Timer, 120);
}

TEST_F(PunchoutTest, TheRatBlocksWhatItSeesComing) {
    BeginFight();
    Punch(true);
    EXPECT_FLOAT_EQ(rat->Health, 100);
    EXPECT_TRUE(As<PunchoutGameActorBlockState>(rat->State()));
    // A blocked blow costs the boxer about 1; the tolerance allows for the little he recovers
    // meanwhile.
    EXPECT_NEAR(boxer->CurrentExhaust, 1, 0.05f);

    // Three blows on one side land, or six in turn.
    for (const auto& [alternates, blows] : {std::pair{false, 3}, std::pair{true, 6}}) {
        rat->Health = 100;
        rat->SetState(New<PunchoutAIActorHitState>(true, 3));  // the first
        int landed = 1;
        // The blow already set counts as 1, and a blocked one isn't counted. On one side the
        // second and third land and the fourth is blocked, so landed is 3. In turn, the next blow
        // is a right one and the seventh is blocked, which leaves 6. The limit of 10 ends the loop
        // if the rat never blocks.
        for (bool isLeft = !alternates; landed < 10; isLeft = alternates ? !isLeft : isLeft, ++landed) {
            Punch(isLeft);
            if (!As<PunchoutAIActorHitState>(rat->State())) break;
        }
        EXPECT_EQ(landed, blows);
    }
}

TEST_F(PunchoutTest, EachBlowHasItsDefence) {
    using Make = std::function<Ref<PunchoutGameActorState>()>;
    const Make punch = [] { return New<PunchoutAIActorPunchState>(true, false); };
    const Make sneak = [] { return New<PunchoutAIActorSuperAttackState>(); };
    const Make whip = [] { return New<PunchoutAIActorTailWhipState>(); };
    const Make duck = [] { return New<PunchoutPlayerControllerDuckState>(); };
    const Make left = [] { return New<PunchoutPlayerControllerDodgeState>(true); };
    const Make right = [] { return New<PunchoutPlayerControllerDodgeState>(false); };
    struct Case {
        Make blow, defence;
        float damage;
    };
    // Ducking avoids the punch and the super attack but not the tail whip, which costs 20. A dodge
    // to the left runs into the punch for 10 and the super attack for 35, while one to the right
    // avoids the punch.
    for (const Case& c : {Case{punch, duck, 0}, Case{punch, left, 10}, Case{punch, right, 0}, Case{sneak, duck, 0},
                          Case{sneak, left, 35}, Case{whip, duck, 20}}) {
        BeginFight();
        // BeginFight() doesn't heal, so without this the damage of earlier cases would be counted
        // again.
        boxer->Health = 100;
        const Ref<PunchoutGameActorState> blow = c.blow();
        rat->SetState(blow);
        boxer->SetState(c.defence());
        // The damage frame is triggered by hand with no frames in between, so the defence can't
        // have run out before the blow falls.
        As<PunchoutGameActorBasicAttackState>(blow.Get())
            ->OnFrame(As<PunchoutAIActorBlowState>(blow.Get())->DamageFrame());
        EXPECT_FLOAT_EQ(100 - boxer->Health, c.damage);
    }
}

TEST_F(PunchoutTest, MissesExhaust) {
    BeginFight();
    // At 2.95 a single frame is enough to exhaust him, with no further miss. Leaving that state
    // sets the value back to 0.
    boxer->CurrentExhaust = 2.95f;
    RunFrames(1);
    EXPECT_TRUE(As<PunchoutPlayerControllerExhaustState>(boxer->State()));
    boxer->SetState(nullptr);
    EXPECT_FLOAT_EQ(boxer->CurrentExhaust, 0);
}

TEST_F(PunchoutTest, StarsAreLostByHeavyBlowsOnly) {
    BeginFight();
    // The fourth star is lost, as 3 is the most he can hold. A blow of 3.9 leaves them all, one of
    // 4 takes them all.
    for (int i = 0; i < 4; ++i) boxer->AddStar();
    EXPECT_EQ(boxer->Stars, 3);
    boxer->Hit(true, 3.9f);
    EXPECT_EQ(boxer->Stars, 3);
    boxer->Hit(true, 4);
    EXPECT_EQ(boxer->Stars, 0);
    // After 3.9 and 4 this would bring a health of 100 down to -7.9, but it stops at 0.
    boxer->Hit(true, 100);
    EXPECT_TRUE(boxer->IsDead());
    EXPECT_FLOAT_EQ(boxer->Health, 0);
    boxer->Hit(true, 100);  // nobody hits who lies down
    boxer->Exhaust(1);      // nor does he get up
    EXPECT_TRUE(boxer->IsDead());
}

TEST_F(PunchoutTest, ThePhaseEndsWithFullHealth) {
    BeginFight();
    rat->SetState(New<PunchoutAIActorPhaseTransitionState>(false, 0));
    // A clip takes 30 / 10 = 3 seconds, or 180 frames, so 200 carry the transition past its end.
    RunFrames(200);
    EXPECT_EQ(rat->Phase, 1);
    EXPECT_FLOAT_EQ(rat->Health, 100);
    rat->SetState(nullptr);
    rat->Health = 10;
    // 10 - 20 would be below zero, but such a hit leaves 1.
    rat->Hit(true, 20, 0, true);  // its own box never ends a phase
    EXPECT_FLOAT_EQ(rat->Health, 1);
}

TEST_F(PunchoutTest, CheeseCanBeTakenAway) {
    BeginFight();
    rat->Health = 50;
    const Ref<PunchoutGameActorState> early = New<PunchoutAIActorCheeseTauntState>();
    rat->SetState(early);
    // CanBeHit() is more than a question here: asked too early, it starts the counter.
    EXPECT_FALSE(early->CanBeHit(false));
    EXPECT_TRUE(rat->aiAnimator()->IsPlaying("cheese_taunt_counter"));

    rat->SetState(nullptr);
    rat->Health = 50;
    rat->SetState(New<PunchoutAIActorCheeseTauntState>());
    // Frame 9 comes after about 54 game frames, six to each frame of the clip. The limit of 100
    // keeps the loop from running forever.
    for (int i = 0; i < 100 && rat->CurrentFrame() < 9; ++i) RunFrames();
    // Even at the right moment a left punch is refused, and asking about it must not spoil the
    // chance for the right one.
    EXPECT_FALSE(rat->State()->CanBeHit(true));
    ASSERT_TRUE(rat->State()->CanBeHit(false));
    // The 5 damage isn't taken off: the hit ends the taunt and earns a star instead.
    rat->Hit(false, 5);
    EXPECT_TRUE(As<PunchoutAIActorCheeseHitState>(rat->State()));
    EXPECT_FLOAT_EQ(rat->Health, 50);
    EXPECT_EQ(boxer->Stars, 1);
}

TEST_F(PunchoutTest, DropsLandInAllPlacesBeforeOneRepeats) {
    std::vector<Vector2> places;
    for (int i = 0; i < 3; ++i) {
        auto* drop = AddSprite(collection)->gameObject()->AddComponent<PunchoutDroppedItem>();
        drop->targetOffsets = {{2, 0}, {4, 0}, {6, 0}};
        drop->airTime = 0.5f;
        // The first flight takes 0.5 seconds, or 30 frames, so after 31 the item has just landed.
        // The second is so long that it has hardly moved on, which the tolerance of 0.3 covers.
        drop->airTime2 = 100;
        drop->Init(i == 1);
        RunFrames(31);
        places.push_back(drop->transform()->Position());
    }
    EXPECT_LT(places[1].x, 0);
    // Each place used once gives 2 + 4 + 6 = 12, with the mirrored second drop counted by its
    // distance. Every drop is a new object, so the places already used must be remembered outside
    // it.
    EXPECT_NEAR(std::abs(places[0].x) + std::abs(places[1].x) + std::abs(places[2].x), 12, 0.3f);
}

/*
 * Drives an AIAnimator through simulated frames and reads back which clip the spkSpriteAnimator
 * beside it shows. The fixture fills one clip library; each of its tests then starts an action,
 * lets RunFrames move time on and checks the clip's name, its picture or how long the action took,
 * counted in frames of 1/60 s. The last test needs no fixture: it loads the objects of the packs
 * and looks up their idle clips by name.
 */
#include "actors/AIAnimator.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "../render/SpriteKit.h"
#include "core/TimeInvariantBehaviour.h"
#include "engine/content/Pack.h"
#include "run/GameManager.h"

using WrapMode = spkSpriteAnimationClip::WrapMode;

// Stands and faces right. Its clips have 4 pictures and last 0.4 s.
class AIAnimatorTest : public testing::Test {
protected:
    // The library has to be set before AddClip is called, which pushes into it. The two frames at
    // the end let the idle clip come up, which the first test expects at once.
    AIAnimatorTest() {
        GameManager::EnsureExistence();
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        clips->library = New<spkSpriteAnimation>();
        for (const char* side : {"_right", "_left"}) {
            AddClip(std::string("idle") + side, WrapMode::Loop);
            AddClip(std::string("attack") + side, WrapMode::Once);
            AddClip(std::string("hit") + side, WrapMode::Once);
        }
        // Has neither a side in its name nor an entry in OtherAnimations, so PlayForDuration has
        // to find it by the clip's own name.
        AddClip("charge", WrapMode::Loop);
        animator = clips->gameObject()->AddComponent<AIAnimator>();
        animator->IdleAnimation = MakeAnimation("idle");
        animator->HitAnimation = MakeAnimation("hit");
        animator->OtherAnimations.push_back({"attack", MakeAnimation("attack")});
        RunFrames(2);
    }
    void AddClip(const std::string& name, WrapMode mode) {
        Ref<spkSpriteAnimationClip> clip = MakeClip(collection, mode);
        clip->name = name;
        clips->library->clips.push_back(clip);
    }
    static Ref<DirectionalAnimation> MakeAnimation(const std::string& prefix) {
        auto animation = New<DirectionalAnimation>();
        animation->Type = DirectionalAnimation::DirectionType::TwoWayHorizontal;
        animation->Prefix = prefix;
        animation->Flipped.resize(2);
        return animation;
    }
    const std::string& Shown() const { return clips->currentClip->name; }
    // Returns 0 if he is idle already. The limit of 1000 frames ends the loop when an action
    // doesn't.
    int FramesUntilIdle() {
        int frames = 0;
        for (; !animator->IsIdle() && frames < 1000; ++frames) RunFrames();
        return frames;
    }

    // Has to stand before clips, whose initializer reads it: members are initialized in the order
    // of their declaration.
    Ref<spkSpriteCollectionData> collection = MakeCollection(4);
    spkSpriteAnimator* clips = AddSprite(collection)->gameObject()->AddComponent<spkSpriteAnimator>();
    AIAnimator* animator;
};

TEST_F(AIAnimatorTest, ActionsEndAsTheyWereAskedTo) {
    EXPECT_EQ(Shown(), "idle_right");
    EXPECT_FALSE(animator->PlayUntilFinished("unknown"));

    struct Case {
        std::function<bool()> play;
        float seconds;
    };
    // The name is found whatever its case. A last argument of 1 stretches the 0.4 s of the clip to
    // 1 s. "charge" loops, so the duration ends it after 0.7 s, while "attack" plays once and is
    // over after 0.4 s although 2 s were allowed.
    for (const Case& c : {Case{[this] { return animator->PlayUntilFinished("Attack"); }, 0.4f},
                          Case{[this] { return animator->PlayUntilFinished("attack", false, "", 1); }, 1},
                          Case{[this] { return animator->PlayForDuration("charge", 0.7f); }, 0.7f},
                          Case{[this] { return animator->PlayForDuration("attack", 2); }, 0.4f}}) {
        EXPECT_TRUE(c.play());
        // The tolerance is a little over two frames: for 0.4 s, 22 to 26 frames pass.
        EXPECT_NEAR(static_cast<float>(FramesUntilIdle()) / 60, c.seconds, 0.04f);
        RunFrames(2);
        EXPECT_EQ(Shown(), "idle_right");
    }
    animator->PlayUntilCancelled("attack");
    // A second is far longer than the clip. That EndAnimationIf still finds the action shows that
    // the end of its clip didn't end it.
    RunFrames(60);
    EXPECT_TRUE(animator->EndAnimationIf("attack"));
    EXPECT_TRUE(animator->IsIdle());
}

TEST_F(AIAnimatorTest, TurnsWithinAnAction) {
    animator->PlayUntilFinished("attack");
    // After 0.25 s the third picture is half over, as each takes 0.1 s. The one frame after the
    // turn therefore can't reach the next picture, and the numbers can be compared exactly.
    RunFrames(15);
    int picture = clips->CurrentFrame();
    animator->SetFacingDirection(180);
    RunFrames();
    EXPECT_EQ(Shown(), "attack_left");
    EXPECT_EQ(clips->CurrentFrame(), picture);
}

TEST_F(AIAnimatorTest, HitsInterruptActionsUnlessTheyForbidIt) {
    // The second argument forbids the interruption; the same action without it, below, gives way
    // to the hit.
    animator->PlayUntilFinished("attack", true);
    animator->PlayHitState({1, 0});
    EXPECT_EQ(Shown(), "attack_right");
    animator->PlayUntilFinished("attack");
    RunFrames(15);
    animator->PlayHitState({-1, 0});
    // The hit takes 24 frames: it still shows after 15 and is over after 27. The attack was 0.25 s
    // old when it was interrupted, so picture 0 tells a new start from a continuation.
    RunFrames(15);
    EXPECT_EQ(Shown(), "hit_left");
    RunFrames(12);
    EXPECT_EQ(Shown(), "attack_right");
    EXPECT_EQ(clips->CurrentFrame(), 0);  // from its beginning
}

TEST_F(AIAnimatorTest, EntersOnce) {
    AddClip("awaken_right", WrapMode::Once);
    bool isPlayingAwaken = false;
    EXPECT_EQ(animator->PlayDefaultSpawnState(isPlayingAwaken), "awaken_right");
    EXPECT_TRUE(isPlayingAwaken);
    EXPECT_EQ(animator->PlayDefaultAwakenedState(), "");
}

TEST_F(AIAnimatorTest, SlowsAllButWarpedClips) {
    // At half speed 0.4 s become 0.8 s, but a clip warped to 0.6 s keeps to them instead of taking
    // 1.2 s.
    animator->SetFpsScale(0.5f);
    animator->PlayUntilFinished("attack");
    EXPECT_NEAR(static_cast<float>(FramesUntilIdle()) / 60, 0.8f, 0.04f);
    animator->PlayUntilFinished("attack", false, "", 0.6f);
    EXPECT_NEAR(static_cast<float>(FramesUntilIdle()) / 60, 0.6f, 0.04f);
}

// He would go on with what he did last: a single picture is a clip only if its sprites.yaml says so.
TEST(AIAnimatorContentTest, EverybodyComesBackToThePicturesInWhichHeStands) {
    // Counts the animators that were checked, so that the test can't pass by finding nothing to
    // check.
    size_t count = 0;
    for (const std::string& pack : Pack::AllNames())
        for (GameObject* object : Pack::Open(pack)->LoadEach<GameObject>())
            for (auto* animator : object->GetComponentsInChildren<AIAnimator>(true)) {
                const auto* clips = animator->GetComponent<spkSpriteAnimator>();
                if (!clips || !clips->library || !animator->IdleAnimation->HasAnimation()) continue;
                ++count;
                for (int way = 0; way < animator->IdleAnimation->GetNumAnimations(); ++way) {
                    // A direction without a name has no clip to look for.
                    const std::string& clip = animator->IdleAnimation->GetName(way);
                    if (!clip.empty()) EXPECT_TRUE(clips->GetClipByName(clip)) << object->Name() << ": " << clip;
                }
            }
    EXPECT_GT(count, 200u);
}

/*
 * Drives an animator by hand, step by step, and compares two records: the pictures that show after
 * each step, and the events that a listener hears in between. Play shows frame 0 and tells its
 * event at once, so the listener's record starts one digit before that of Run. Most tests advance
 * time through Run alone; RunFrames lets the engine's own frames pass where a delay or a
 * destruction has to happen.
 */
#include "render/spkSpriteAnimator.h"

#include <gtest/gtest.h>

#include "../TestMain.h"
#include "SpriteKit.h"
#include "core/TimeInvariantBehaviour.h"

namespace {
using WrapMode = spkSpriteAnimationClip::WrapMode;

// Writes down what an animator tells: a digit for each frame with an event, "!" for an end.
struct AnimationListener : Component {
    // Grows until Take empties it, so a test that doesn't care about the events of its setup calls
    // Take and drops the result.
    std::string heard;
    Ref<spkSpriteAnimationClip> afterLastFrame;  // played at once, if set
    void HandleEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip*, int frame) {
        heard += Format("{0}", frame);
        // Starts the next clip from within the event, while the animator is still in the middle of
        // its step.
        if (frame == 3 && afterLastFrame) animator->Play(afterLastFrame);
    }
    void HandleEnd(spkSpriteAnimator*, spkSpriteAnimationClip*) { heard += '!'; }
    std::string Take() { return std::exchange(heard, {}); }
};
CLASS(AnimationListener, Component);

class spkSpriteAnimatorTest : public testing::Test {
protected:
    // The order of these members matters: they are initialized from top to bottom, and each line
    // uses what an earlier one has made.
    Ref<spkSpriteCollectionData> collection = MakeCollection(4);
    spkSprite* sprite = AddSprite(collection);
    spkSpriteAnimator* animator = sprite->gameObject()->AddComponent<spkSpriteAnimator>();
    AnimationListener* listener = sprite->gameObject()->AddComponent<AnimationListener>();

    spkSpriteAnimatorTest() {
        GameObject::Create("Clock")->AddComponent<EarlyUpdater>();
        // AddClip adds to this library, so it has to exist before a test body runs.
        animator->library = New<spkSpriteAnimation>();
        animator->AnimationEventTriggered.Add<&AnimationListener::HandleEvent>(listener);
        animator->AnimationCompleted.Add<&AnimationListener::HandleEnd>(listener);
    }
    spkSpriteAnimationClip* AddClip(WrapMode mode) {
        // The library takes a reference to the clip, which keeps the returned plain pointer good
        // after this local one is gone.
        Ref<spkSpriteAnimationClip> clip = MakeClip(collection, mode);
        for (spkSpriteAnimationFrame& frame : clip->frames) frame.triggerEvent = true;
        animator->library->clips.push_back(clip);
        return clip;
    }
    // The pictures that show after steps of one frame of the clip each.
    std::string Run(int steps, float framesAStep = 1) {
        std::string shown;
        for (int i = 0; i < steps; ++i) {
            // A frame lasts 0.1 s. The small surplus keeps rounding from leaving the sum of
            // several steps just short of the next frame.
            animator->UpdateAnimation(framesAStep * 0.10001f);
            shown += Format("{0}", sprite->spriteId());
        }
        return shown;
    }
};
}  // namespace

TEST_F(spkSpriteAnimatorTest, WrapsClips) {
    struct {
        WrapMode mode;
        const char* shown;
        const char* heard;
    } cases[] = {{WrapMode::Loop, "12301230", "012301230"},
                 {WrapMode::LoopSection, "12323232", "012323232"},
                 {WrapMode::Once, "12333333", "0123!"},
                 {WrapMode::PingPong, "12321012", "012321012"},
                 {WrapMode::Single, "00000000", "0"}};
    // Each round replaces the clip of the round before. That tells no end: after LoopSection, the
    // record of Once still starts with 0, not with "!".
    for (auto [mode, shown, heard] : cases) {
        spkSpriteAnimationClip* clip = AddClip(mode);
        // Only LoopSection is meant to heed this: after 3 it goes back to 2, where Loop goes back
        // to 0.
        clip->loopStart = 2;
        animator->Play(clip);
        EXPECT_EQ(Run(8), shown) << ToText(mode);
        EXPECT_EQ(listener->Take(), heard) << ToText(mode);
        EXPECT_EQ(animator->Playing(), mode != WrapMode::Once && mode != WrapMode::Single);
    }
}

TEST_F(spkSpriteAnimatorTest, TellsEveryFrameOfLongSteps) {
    animator->Play(AddClip(WrapMode::Loop));
    listener->Take();
    // Steps of three frames lead from 0 to 3, then to 6 and 9, which are 2 and 1 in a loop of
    // four. The frames that were jumped over still tell their events, in order.
    EXPECT_EQ(Run(3, 3), "321");
    EXPECT_EQ(listener->Take(), "123012301");

    animator->Play(AddClip(WrapMode::Once));
    listener->Take();
    // The first step runs past the end and tells the rest of the clip with its end; the second
    // finds nothing more to tell.
    Run(2, 5);
    EXPECT_EQ(listener->Take(), "123!");
}

TEST_F(spkSpriteAnimatorTest, LetsAnEventStartAShorterClip) {
    animator->ForceSetEveryFrame = true;
    for (WrapMode mode : {WrapMode::Loop, WrapMode::LoopSection}) {
        listener->afterLastFrame = AddClip(WrapMode::Loop);
        // With a single frame, any index left over from the longer clip would be out of range.
        listener->afterLastFrame->frames.resize(1);
        animator->Play(AddClip(mode));
        Run(2);
        listener->Take();
        // The step goes from frame 2 towards 5 and meets frame 3, whose event starts the short
        // clip. The old clip must give up the rest of its step there, so what follows is only the
        // 0 of the new one.
        Run(1, 3);  // past the end
        EXPECT_EQ(listener->Take(), "30") << ToText(mode);
        EXPECT_EQ(sprite->spriteId(), 0);
    }
}

TEST_F(spkSpriteAnimatorTest, WaitsBetweenTheRoundsOfFidgets) {
    spkSpriteAnimationClip* clip = AddClip(WrapMode::LoopFidget);
    // Equal limits leave nothing to chance in the length of the wait.
    clip->minFidgetDuration = clip->maxFidgetDuration = 0.35f;
    animator->Play(clip);
    // The fourth step returns to frame 0 and starts the wait of 0.35 s. Three more steps make 0.3
    // s, and the next one passes 0.35 s and already shows frame 1.
    EXPECT_EQ(Run(12), "123000012300");
}

TEST_F(spkSpriteAnimatorTest, GoesOnUnlessAskedForAnotherStart) {
    spkSpriteAnimationClip* clip = AddClip(WrapMode::Loop);
    animator->Play(clip);
    Run(2);
    // The clip is already playing, so it stays at frame 2 and just takes the new speed.
    animator->Play(clip, 0, 20);
    EXPECT_EQ(sprite->spriteId(), 2);
    EXPECT_EQ(animator->clipFps, 20);
    animator->PlayFromFrame("Loop", 3);
    EXPECT_EQ(sprite->spriteId(), 3);
    // Four frames in 0.2 s make 4 / 0.2 = 20 frames a second.
    animator->PlayAndForceTime(AddClip(WrapMode::Once), 0.2f);
    EXPECT_EQ(animator->clipFps, 20);

    // A clip that isn't there ends the current one.
    listener->Take();
    animator->Play("nothing");
    EXPECT_EQ(listener->Take(), "!");
    EXPECT_FALSE(animator->Playing());
    ExpectError("Unable to find clip named 'nothing' in library");
    animator->PlayFrom("nothing", 1);
}

TEST_F(spkSpriteAnimatorTest, TellsOfPicturesThatAreNoClips) {
    animator->Play("nothing");
    // "0" is the name of a picture in the collection but of no clip, which earns an error of its
    // own. The unknown name before it passes without one.
    ExpectError("can't play '0'");
    animator->Play("0");
}

TEST_F(spkSpriteAnimatorTest, TellsWhatFramesAllow) {
    spkSpriteAnimationClip* clip = AddClip(WrapMode::Once);
    clip->frames[1].invulnerableFrame = true;
    clip->frames[1].groundedFrame = clip->frames[3].groundedFrame = false;
    // With no clip started yet, the answer is grounded.
    EXPECT_TRUE(animator->QueryGroundedFrame());
    animator->Play(clip);
    Run(1);
    EXPECT_TRUE(animator->QueryInvulnerabilityFrame());
    EXPECT_FALSE(animator->QueryGroundedFrame());
    Run(1);
    EXPECT_FALSE(animator->QueryInvulnerabilityFrame());
    // Looks one frame back, to frame 1, though the current frame 2 is not invulnerable.
    EXPECT_TRUE(animator->QueryPreviousInvulnerabilityFrame(1));
    Run(1);
    EXPECT_FALSE(animator->QueryGroundedFrame());
    Run(1);
    // Frame 3 still shows, but its flag stops counting once the clip has ended.
    EXPECT_TRUE(animator->QueryGroundedFrame());  // a clip that has ended
}

TEST_F(spkSpriteAnimatorTest, ActsWhenClipsEnd) {
    AddClip(WrapMode::Once);
    AddClip(WrapMode::Loop);
    animator->Play("Once");
    animator->QueueAnimation("Loop");
    Run(5);
    EXPECT_TRUE(animator->IsPlaying("Loop"));
    animator->QueueAnimation("Once");
    // A loop has no end of its own, so the queued clip waits until something stops it. A name that
    // isn't found does that.
    animator->Play("nothing");
    EXPECT_TRUE(animator->IsPlaying("Once"));
    animator->Play("Loop");

    animator->PlayForDuration("Once", 0.1f);
    // Relies on four frames taking less than 0.1 s and eight taking more. Afterwards the clip that
    // played before comes back.
    RunFrames(4);
    EXPECT_TRUE(animator->IsPlaying("Once"));
    RunFrames(4);
    EXPECT_TRUE(animator->IsPlaying("Loop"));

    animator->PlayAndDisableObject("Once");
    Run(5);
    EXPECT_FALSE(sprite->gameObject()->IsActive());
    sprite->gameObject()->SetActive(true);
    bool isDestroyed = false;
    animator->PlayAndDestroyObject("Once", [&] { isDestroyed = true; });
    Run(5);
    EXPECT_TRUE(isDestroyed);
    // The callback comes with the end of the clip, but the object is only seen to be gone after a
    // further frame.
    RunFrames();
    EXPECT_TRUE(sprite->IsDestroyed());
}

TEST_F(spkSpriteAnimatorTest, ForgetsInAPoolWhatWasToFollow) {
    AddClip(WrapMode::Once);
    animator->PlayAndDestroyObject("Once");
    // The object goes back to the pool before its clip has ended. The order to destroy it must not
    // survive that, or the next user's clip would destroy an object that is still in use.
    animator->OnDespawned();
    animator->OnSpawned();
    animator->Play("Once");
    Run(5);
    RunFrames();
    EXPECT_FALSE(sprite->IsDestroyed());
}

TEST_F(spkSpriteAnimatorTest, PausesAlone_OrWithAllOthers) {
    animator->Play(AddClip(WrapMode::Loop));
    animator->Pause();
    EXPECT_EQ(Run(2), "00");
    // A paused clip still counts as playing; only its time stands still.
    EXPECT_TRUE(animator->Playing());
    animator->Resume();
    spkSpriteAnimator::SetG_Paused(true);
    EXPECT_EQ(Run(2), "00");
    // This switch is static and would also halt the animators of later tests if it stayed on. The
    // time spent paused isn't made up for, so the clip goes on with frame 1.
    spkSpriteAnimator::SetG_Paused(false);
    EXPECT_EQ(Run(2), "12");
}

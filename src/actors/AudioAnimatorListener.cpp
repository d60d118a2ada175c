/*
 * Compares the tag of each animation event with a list and posts the sounds that match, on its own
 * object.
 */
#include "actors/ActorAudioEvent.h"
#include "core/OrvikBehaviour.h"
#include "engine/audio/Audio.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// Plays sounds on the animation frames that carry their tags.
class AudioAnimatorListener : public OrvikBehaviour {
public:
    std::vector<ActorAudioEvent> animationAudioEvents;

    void WhenStarted() override {
        spkSpriteAnimator* animator = spriteAnimator();
        animator->AnimationEventTriggered.Add<&AudioAnimatorListener::HandleAnimationEvent>(this);
        // A clip may have begun before the handler was added, so its frame 0 is handled here or
        // its sound would be missed.
        if (animator->Playing()) HandleAnimationEvent(animator, animator->currentClip, 0);
    }

private:
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        // Entries that share a tag all sound.
        for (const ActorAudioEvent& event : animationAudioEvents)
            if (event.eventTag == clip->GetFrame(frame).eventInfo) Audio::Post(event.eventName, gameObject());
    }
};
CLASS(AudioAnimatorListener, OrvikBehaviour, animationAudioEvents);

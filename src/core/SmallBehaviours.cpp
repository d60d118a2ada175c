#include "actors/ActorAudioEvent.h"
#include "core/OrvikBehaviour.h"
#include "core/OrvikTime.h"
#include "core/SimpleMover.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// Small components that content puts on objects.

// Plays sounds on the animation frames that carry their tags.
class AudioAnimatorListener : public OrvikBehaviour {
public:
    std::vector<ActorAudioEvent> animationAudioEvents;

    void WhenStarted() override {
        spkSpriteAnimator* animator = spriteAnimator();
        animator->AnimationEventTriggered.Add<&AudioAnimatorListener::HandleAnimationEvent>(this);
        if (animator->Playing()) HandleAnimationEvent(animator, animator->currentClip, 0);
    }

private:
    void HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        for (const ActorAudioEvent& event : animationAudioEvents)
            if (event.eventTag == clip->GetFrame(frame).eventInfo) Audio::Post(event.eventName, gameObject());
    }
};
CLASS(AudioAnimatorListener, OrvikBehaviour, animationAudioEvents);

CLASS(SimpleMover, Component, velocity, acceleration);

void SimpleMover::EachFrame() {
    float deltaTime = OrvikTime::DeltaTime();
    transform()->SetPosition(transform()->Position() + velocity * deltaTime);
    velocity += acceleration * deltaTime;
}

// Not for the object's next use.
void SimpleMover::OnDespawned() { GameObject::Destroy(this); }

// Lets the emissive light of its material rise and fall.
class EmissivePulse : public Component {
public:
    float minEmissivePower = 10;
    float maxEmissivePower = 20;
    float period = 2;  // seconds from the lowest to the highest

    void WhenStarted() override { m_material = GetComponent<Renderer>()->OwnMaterial(); }

    void EachFrame() override {
        float p = Mathf::PingPong(Time::TimeSinceLevelLoad() / period, 1);
        m_material->SetFloat("_EmissivePower", Mathf::SmoothStep(minEmissivePower, maxEmissivePower, p));
    }

private:
    Ref<Material> m_material;
};
CLASS(EmissivePulse, Component, minEmissivePower, maxEmissivePower, period);

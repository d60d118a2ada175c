/*
 * Two components that react to callbacks instead of checking every frame. The first listens to its
 * object's animator and lets tagged frames switch the actor and its body between present and gone.
 * The second listens to a bullet bank and plays an animation when a bullet's spawn transform has
 * the chosen name. Both subscribe once, the first on creation and the second at start.
 */
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/GameActor.h"
#include "bulletscript/Bullet.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

// Lets frames of the animation take the actor out of play and put it back.
class AnimationColliderTrigger : public OrvikBehaviour {
public:
    void WhenCreated() override {
        spriteAnimator()->AnimationEventTriggered.Add<&AnimationColliderTrigger::HandleFrame>(this);
    }

private:
    void HandleFrame(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        const std::string& event = clip->frames[frame].eventInfo;
        // Frames with other text change nothing, so the last state holds until the opposite tag
        // comes.
        if (event != "collider_on" && event != "collider_off") return;
        bool isOn = event == "collider_on";
        if (gameActor()) gameActor()->IsGone = !isOn;
        if (specRigidbody()) specRigidbody()->CollideWithOthers = isOn;
    }
};
CLASS(AnimationColliderTrigger, OrvikBehaviour);

ENUM(AnimateWhenFiredTriggerType, BulletBankTransform = 0);

// Plays an animation with each bullet that comes from a certain place.
class AnimateWhenFired : public OrvikBehaviour {
public:
    using TriggerType = AnimateWhenFiredTriggerType;

    TriggerType trigger = TriggerType::BulletBankTransform;
    Ref<AIBulletBank> specifyBulletBank;  // else the object's own
    std::string transformName;
    Ref<AIAnimator> specifyAiAnimator;  // else the object's own
    std::string fireAnim;

    void WhenStarted() override {
        if (!specifyAiAnimator) specifyAiAnimator = aiAnimator();
        // What was set beforehand wins. The bank is used right after, so one of the two has to
        // exist.
        if (!specifyBulletBank) specifyBulletBank = bulletBank();
        specifyBulletBank->OnBulletSpawned.Add<&AnimateWhenFired::HandleBullet>(this);
    }

private:
    void HandleBullet(Orvik::BulletScript::Bullet* bullet, Projectile*) {
        if (bullet->SpawnTransform == transformName) specifyAiAnimator->PlayUntilFinished(fireAnim);
    }
};
CLASS(AnimateWhenFired, OrvikBehaviour, trigger, specifyBulletBank, transformName, specifyAiAnimator, fireAnim);

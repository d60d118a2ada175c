/*
 * Keeps a light listed with the Pixelator and changes its intensity and radius as things happen
 * around it. Initialize runs a frame after the start, or earlier if it is called directly, and
 * subscribes the light to one event of a bullet bank and to the coming death of an actor. A shot
 * from the right transform starts a flash that holds and then fades to zero, and a death shrinks
 * the radius while the death clip lasts. The routines write straight into LightIntensity and
 * LightRadius, so two of them at once would disturb each other.
 */
#include "view/lights/AdditionalOrvikLight.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bulletscript/Bullet.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Routines.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "view/Pixelator.h"

CLASS(AdditionalOrvikLight, OrvikBehaviour, LightColor, LightIntensity, LightRadius, FadeOnActorDeath, SpecifyActor,
      TriggeredOnBulletBank, UseProjectileCreatedEvent, RelevantBulletBank, BulletBankHoldTime, BulletBankFadeTime,
      BulletBankTransformName, BulletBankIntensity, UsesCone, LightAngle, LightOrient, UsesCustomMaterial,
      CustomLightMaterial);

void AdditionalOrvikLight::WhenCreated() {
    if (TriggeredOnBulletBank) LightIntensity = 0;
}
void AdditionalOrvikLight::WhenStarted() { StartRoutine(InitializeLater()); }

Routine AdditionalOrvikLight::InitializeLater() {
    co_await NextFrame();
    Initialize();
}

void AdditionalOrvikLight::Initialize() {
    // The old value comes back while the flag is set, so a direct call followed by the delayed one
    // adds neither a second handler nor a second entry in the list.
    if (std::exchange(m_isInitialized, true)) return;
    if (TriggeredOnBulletBank && RelevantBulletBank) {
        if (UseProjectileCreatedEvent)
            RelevantBulletBank->OnProjectileCreatedWithSource.Add<&AdditionalOrvikLight::HandleProjectileCreated>(this);
        else
            RelevantBulletBank->OnBulletSpawned.Add<&AdditionalOrvikLight::HandleBulletSpawned>(this);
    }
    if (Pixelator* pixelator = Pixelator::Instance()) pixelator->AdditionalOrvikLights.emplace_back(this);
    AIActor* actor = SpecifyActor ? SpecifyActor.Get() : aiActor();
    if (FadeOnActorDeath && actor) actor->healthHaver()->OnPreDeath.Add<&AdditionalOrvikLight::HandlePreDeath>(this);
}

void AdditionalOrvikLight::WhenDestroyed() {
    // Without this the list would keep an entry for a light that is gone.
    if (Pixelator::HasInstance()) std::erase(Pixelator::Instance()->AdditionalOrvikLights, this);
    OrvikBehaviour::WhenDestroyed();
}

void AdditionalOrvikLight::HandleProjectileCreated(const std::string& source, Projectile*) {
    if (source == BulletBankTransformName) ManuallyDoBulletSpawnedFade();
}
void AdditionalOrvikLight::HandleBulletSpawned(Orvik::BulletScript::Bullet* bullet, Projectile*) {
    const Transform* root = bullet->RootTransform;
    if (root && root->Name() == BulletBankTransformName) ManuallyDoBulletSpawnedFade();
}

void AdditionalOrvikLight::ManuallyDoBulletSpawnedFade() {
    // A new shot ends the flash still running, as otherwise both would write LightIntensity.
    StopRoutine(m_flash);
    m_flash = StartRoutine(HandleBulletBankFade());
}

Routine AdditionalOrvikLight::HandleBulletBankFade() {
    // A flash stopped during its fade leaves the flag true, which would end this hold at once.
    m_isFading = false;
    co_await Over(BulletBankHoldTime, [&] {
        // EndEarly sets the flag from outside; the hold then stops and the fade follows.
        if (m_isFading) return false;
        LightIntensity = BulletBankIntensity;
        return true;
    });
    m_isFading = true;
    co_await Over(BulletBankFadeTime, [&](float part) { LightIntensity = Mathf::Lerp(BulletBankIntensity, 0, part); });
    m_isFading = false;
    LightIntensity = 0;
}

void AdditionalOrvikLight::HandlePreDeath(Vector2 direction) {
    const AIActor* actor = SpecifyActor ? SpecifyActor.Get() : aiActor();
    std::string name = actor->healthHaver()->GetDeathClip(Vector2Extensions::ToAngle(direction));
    const spkSpriteAnimationClip* clip = actor->spriteAnimator()->GetClipByName(name);
    // When the actor has no clip of that name, the light stays as it is.
    if (clip) StartRoutine(FadeLight(clip->BaseClipLength()));
}

Routine AdditionalOrvikLight::FadeLight(float fadeTime) {
    // Fixed starting values keep the fade even: from radius 5 and intensity 3, the halfway point
    // gives 2.5 and 2.
    float startRadius = LightRadius, startIntensity = LightIntensity;
    co_await During(fadeTime, [&](float part) {
        LightRadius = Mathf::Lerp(startRadius, 0, part);
        LightIntensity = Mathf::Lerp(startIntensity, 1, part);
    });
}

#pragma once
#include "core/OrvikBehaviour.h"

class Material;
namespace Orvik::BulletScript {
class Bullet;
}

// A light without shadows. It may flash when a bullet bank fires.
class AdditionalOrvikLight : public OrvikBehaviour {
public:
    Color LightColor = Color::White();
    float LightIntensity = 3;
    float LightRadius = 5;  // in units
    bool FadeOnActorDeath = false;
    Ref<AIActor> SpecifyActor;  // its own unless another one is set
    bool TriggeredOnBulletBank = false;
    bool UseProjectileCreatedEvent = false;
    Ref<AIBulletBank> RelevantBulletBank;
    float BulletBankHoldTime = 0;
    float BulletBankFadeTime = 0.5f;
    std::string BulletBankTransformName;
    float BulletBankIntensity = 3;
    bool UsesCone = false;
    float LightAngle = 180;
    float LightOrient = 0;
    bool UsesCustomMaterial = false;
    Ref<Material> CustomLightMaterial;

    void Initialize();
    // A flash, and the early end of its bright part.
    void ManuallyDoBulletSpawnedFade();
    void EndEarly() { m_isFading = true; }

    void WhenCreated() override;
    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    void HandleProjectileCreated(const std::string& source, Projectile* projectile);
    void HandleBulletSpawned(Orvik::BulletScript::Bullet* bullet, Projectile* projectile);
    void HandlePreDeath(Vector2 direction);
    Routine InitializeLater();
    Routine HandleBulletBankFade();
    Routine FadeLight(float fadeTime);

    bool m_isInitialized = false;
    Ref<RunningRoutine> m_flash;
    bool m_isFading = false;
};

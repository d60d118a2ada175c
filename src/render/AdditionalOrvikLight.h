#pragma once
#include "core/OrvikBehaviour.h"

class Material;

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
    // A flash, and its end before the time.
    void ManuallyDoBulletSpawnedFade();
    void EndEarly();
};

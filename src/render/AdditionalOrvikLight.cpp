/*
 * Registers the light under OrvikBehaviour with its settings: colour, strength and radius, the
 * hold and fade times tied to a bullet bank, the cone's angles and an optional material of its
 * own.
 */
#include "render/AdditionalOrvikLight.h"

#include "engine/gfx/Material.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"

CLASS(AdditionalOrvikLight, OrvikBehaviour, LightColor, LightIntensity, LightRadius, FadeOnActorDeath, SpecifyActor,
      TriggeredOnBulletBank, UseProjectileCreatedEvent, RelevantBulletBank, BulletBankHoldTime, BulletBankFadeTime,
      BulletBankTransformName, BulletBankIntensity, UsesCone, LightAngle, LightOrient, UsesCustomMaterial,
      CustomLightMaterial);

void AdditionalOrvikLight::Initialize() { NotBuiltYet(); }
void AdditionalOrvikLight::ManuallyDoBulletSpawnedFade() { NotBuiltYet(); }
void AdditionalOrvikLight::EndEarly() { NotBuiltYet(); }

/*
 * Holds the settings of a spawned black hole: how long each phase lasts, how far and how hard it
 * pulls, what it touches, and how it ends.
 */
#pragma once
#include "items/SpawnObjectItem.h"

// Giving the underlying type lets HellSynergy be a full member without the header that lists the
// values.
enum class CustomSynergyType : int;

ENUM(BlackHoleDoerBlackHoleIntroStyle, Gradual = 0, Instant = 1);
ENUM(BlackHoleDoerBlackHoleOutroStyle, FadeAway = 0, Nova = 1);

// Pulls in everything around it. Times are seconds.
class BlackHoleDoer : public SpawnObjectItem {
public:
    using BlackHoleIntroStyle = BlackHoleDoerBlackHoleIntroStyle;
    using BlackHoleOutroStyle = BlackHoleDoerBlackHoleOutroStyle;

    BlackHoleIntroStyle introStyle = BlackHoleIntroStyle::Gradual;
    float introDuration = 0.5f;
    // With the defaults the three phases add up to 0.5 + 5 + 0.5 = 6 seconds.
    float coreDuration = 5;
    float damageRadius = 0.5f;
    float radius = 15;
    float gravitationalForce = 10;
    float gravitationalForceActors = 50;
    bool affectsBullets = true;
    bool destroysBullets = true;
    bool affectsDebris = true;
    bool destroysDebris = true;
    bool affectsEnemies = true;
    float damageToEnemiesPerSecond = 30;
    // Players are left alone by default, and the damage rate for them is 0 as well.
    bool affectsPlayer = false;
    float damageToPlayerPerSecond = 0;
    BlackHoleOutroStyle outroStyle = BlackHoleOutroStyle::FadeAway;
    float outroDuration = 0.5f;
    float novaForce = 50;
    float distortStrength = 0.01f;
    float distortTimeScale = 0.5f;
    float distortRadiusFactor = 1;
    bool HasHellSynergy = false;
    CustomSynergyType HellSynergy{};
    Ref<GameObject> HellSynergyVFX;
    Ref<GameObject> OuterLimitsVFX;
    Ref<GameObject> OuterLimitsDamageVFX;
};

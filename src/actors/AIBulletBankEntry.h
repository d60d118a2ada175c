#pragma once
#include "combat/shots/ProjectileData.h"
#include "world/effects/VFXPool.h"

// One of a bank's bullets: its template, and what is heard and seen when it is fired.
struct AIBulletBankEntry {
    std::string Name;
    Ref<GameObject> BulletObject;  // else that of the shooter's gun
    bool OverrideProjectile = false;
    ::ProjectileData ProjectileData;
    bool forceCanHitEnemies = false;
    bool suppressHitEffectsIfOffscreen = false;
    int preloadCount = 0;

    bool PlayAudio = false;
    std::string AudioSwitch;
    std::string AudioEvent;
    bool AudioLimitOncePerFrame = true;
    bool AudioLimitOncePerAttack = false;

    VFXPool MuzzleFlashEffects;
    bool MuzzleLimitOncePerFrame = true;
    bool MuzzleInheritsTransformDirection = false;

    bool SpawnShells = false;
    Ref<Transform> ShellTransform;
    Ref<GameObject> ShellPrefab;
    float ShellForce = 1.75f;
    float ShellForceVariance = 0.75f;
    bool DontRotateShell = false;
    float ShellGroundOffset = 0;
    bool ShellsLimitOncePerFrame = false;

    // Bullets that start high above the ground and come down.
    bool rampBullets = false;
    float rampStartHeight = 2;
    float rampTime = 1;
    float conditionalMinDegFromNorth = 0;  // above 0, only while the actor faces further away from north

    bool m_playedAudioThisFrame = false;
    bool m_playedEffectsThisFrame = false;
    bool m_playedShellsThisFrame = false;
};

#pragma once
#include "engine/Core.h"

// What an enemy gains when it is jammed. The health comes on top of what all jammed enemies and bosses get.
struct BlackPhantomProperties {
    static constexpr float GlobalPercentIncrease = 0.3f;
    static constexpr float GlobalFlatIncrease = 10;
    static constexpr float GlobalBossPercentIncrease = 0.2f;
    static constexpr float GlobalBossFlatIncrease = 100;

    float BonusHealthPercentIncrease = 0;
    float BonusHealthFlatIncrease = 0;
    float MaxTotalHealth = 175;  // of ordinary enemies, if positive; times the floor's factor
    float CooldownMultiplier = 0.66f;
    float MovementSpeedMultiplier = 1.5f;
    float LocalTimeScaleMultiplier = 1;
    float BulletSpeedMultiplier = 1;
    float GradientScale = 0.75f;
    float ContrastPower = 1.3f;
};

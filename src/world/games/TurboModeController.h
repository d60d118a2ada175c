#pragma once
#include "engine/Core.h"

// How much faster the game is in turbo mode. A controller in the scene gives its own factors instead.
class TurboModeController : public Component {
public:
    float PlayerSpeedMultiplier = 1.4f;
    float PlayerRollSpeedMultiplier = 1.4f;
    float EnemyBulletSpeedMultiplier = 1.3f;
    float EnemyMovementSpeedMultiplier = 1.5f;
    float EnemyCooldownMultiplier = 0.5f;
    float EnemyWakeTimeMultiplier = 4;
    float EnemyAnimSpeed = 1;

    static inline float sPlayerSpeedMultiplier = 1.4f;
    static inline float sPlayerRollSpeedMultiplier = 1.4f;
    static inline float sEnemyBulletSpeedMultiplier = 1.3f;
    static inline float sEnemyMovementSpeedMultiplier = 1.5f;
    static inline float sEnemyCooldownMultiplier = 0.5f;
    static inline float sEnemyWakeTimeMultiplier = 4;
    static inline float sEnemyAnimSpeed = 1;

    static bool IsActive();
    // Leave the speed as it is in other modes.
    static float MaybeModifyEnemyBulletSpeed(float speed) {
        return IsActive() ? sEnemyBulletSpeedMultiplier * speed : speed;
    }
    static float MaybeModifyEnemyMovementSpeed(float speed) {
        return IsActive() ? sEnemyMovementSpeedMultiplier * speed : speed;
    }

    void EachFrame() override;
};

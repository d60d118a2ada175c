/*
 * Finds the dragon behind a pattern and computes a smooth sway.
 */
#include "bulletscript/bosses/VivOdiRoom.h"

#include "actors/AIBulletBank.h"
#include "bosses/dragon/VivOdiController.h"
#include "engine/math/Mathf.h"

using Orvik::BulletScript::Bullet;

VivOdiController* VivOdiRoom::DragonOf(const Bullet& pattern) {
    const AIBulletBank* bank = pattern.BulletBank();
    return bank ? bank->GetComponent<VivOdiController>() : nullptr;
}

float VivOdiRoom::Wiggle(int tick, float magnitude, float period) {
    // With period 3, tick 10 gives PingPong(1), the full magnitude, and tick 30 the full negative
    // one.
    return Mathf::SmoothStep(-magnitude, magnitude, Mathf::PingPong(tick / 60.0f * period + 0.5f, 1));
}

#pragma once
#include "core/Question.h"

class SolidFloor;
class SpeculativeRigidbody;

// What the physics asks of the game.
namespace GameRules {
// The floor that is played; null between floors.
inline constinit Question<SolidFloor*()> CurrentFloor([]() -> SolidFloor* { return nullptr; });
// Whether other projectiles hit this one.
inline constinit Question<bool(const SpeculativeRigidbody& projectile)> IsHitByProjectiles(
    [](const SpeculativeRigidbody&) { return false; });
// What happens to a body against which another one was pushed.
inline constinit Question<void(const SpeculativeRigidbody& body, Vector2 direction)> PressAgainst(
    [](const SpeculativeRigidbody&, Vector2) {});
}  // namespace GameRules

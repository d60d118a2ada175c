/*
 * Draws a beam that bends from enemy to enemy, or sways ahead while it has none. Each frame brings
 * the targets up to date, clears the bones and lays them anew as Bezier curves, whose end point
 * then goes to FinishBones.
 */
#include "combat/beams/RaidenBeamController.h"

#include "actors/AIActor.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "run/StaticReferenceManager.h"

CLASS(RaidenBeamController, RibbonBeamController, maxTargets, SelectRandomTarget);

constexpr float kHandle = 5;  // of the curves

void RaidenBeamController::HandleBeamFrame(Vector2 barrelPosition, Vector2 direction) {
    if (Is<PlayerController>(Owner.Get())) HandleChanceTick();
    if (targetType == TargetType::Screen)
        FindTargetsOnScreen();
    else if (!IsFull())
        FindTargetsInRoom(barrelPosition);
    m_bones.clear();
    FinishBones(m_targets.empty() ? DrawSway(barrelPosition, direction) : DrawChain(barrelPosition, direction));
}

void RaidenBeamController::FindTargetsOnScreen() {
    // Chosen afresh in each frame, in the order of the enemy list and not by distance.
    m_targets.clear();
    for (AIActor* enemy : StaticReferenceManager::AllEnemies) {
        if (IsFull()) return;
        if (IsTarget(enemy)) m_targets.emplace_back(enemy);
    }
}

// Those that it has stay until they die.
void RaidenBeamController::FindTargetsInRoom(Vector2 barrelPosition) {
    std::vector<AIActor*> enemies = EnemiesInRoom(barrelPosition);
    // Shuffled from the back, each place drawing from those not yet settled, so every order is
    // equally likely.
    if (SelectRandomTarget)
        for (size_t i = enemies.size(); i > 1; --i)
            std::swap(enemies[i - 1], enemies[Random::Range(0, static_cast<int>(i))]);
    else
        SortByDistance(enemies, barrelPosition);
    for (AIActor* enemy : enemies) {
        if (IsFull()) return;
        // Targets kept from earlier frames turn up among the enemies again and must not be entered
        // twice.
        if (IsTarget(enemy) && std::find(m_targets.begin(), m_targets.end(), enemy) == m_targets.end())
            m_targets.emplace_back(enemy);
    }
}

Vector2 RaidenBeamController::DrawSway(Vector2 barrelPosition, Vector2 direction) {
    constexpr float kDegreesPerSecond = 15, kSweep = 60;
    // Swings from -30 to 30 degrees in 4 seconds and back in another 4.
    float swing = Mathf::PingPong(Time::UnscaledTime() * kDegreesPerSecond, kSweep) - kSweep / 2;
    Vector2 handle = Rotate(direction, swing) * kHandle, end = FindObstacle(barrelPosition, direction);
    // The same handle at both ends bends the curve into an S.
    DrawBezierCurve(barrelPosition, barrelPosition + handle, end - handle, end);
    return end;
}

// It leaves each target against the direction from which it came.
Vector2 RaidenBeamController::DrawChain(Vector2 barrelPosition, Vector2 direction) {
    // Needs at least one target.
    Vector2 handle = direction * kHandle, at = CenterOf(m_targets.front());
    DrawBezierCurve(barrelPosition, barrelPosition + handle, at - handle, at);
    for (size_t i = 1; i < m_targets.size(); ++i) {
        Vector2 next = CenterOf(m_targets[i]), arriving = Rotate(handle, 90);
        DrawBezierCurve(at, at + handle, next + arriving, next);
        // The curve leaves a target the way it was going when it arrived, so there is no kink. A
        // handle of (5, 0) arrives from (0, 5) and goes on with (0, -5).
        handle = -arriving;
        at = next;
    }
    return at;
}

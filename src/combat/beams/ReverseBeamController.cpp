/*
 * Aims a ribbon at one enemy and keeps to it until the base class drops it from m_targets, or at
 * the first obstacle ahead while no enemy is found. Each frame has a fixed order: pick the target,
 * burst particles along the old bones if the target changed and that option is on, then draw and
 * finish the new curve. m_elapsed drives both the growth of the curve and the moment when the
 * enemy starts to take damage.
 */
#include "combat/beams/ReverseBeamController.h"

#include "actors/AIActor.h"
#include "combat/shots/GlobalDispersalParticleManager.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "run/StaticReferenceManager.h"

CLASS(ReverseBeamController, RibbonBeamController, UsesDispersalParticles, OnlyParticlesOnDestruction, DispersalDensity,
      DispersalMinCoherency, DispersalMaxCoherency, DispersalParticleSystemPrefab, DispersalExtraImpactFactor,
      ParticleSkipCount);

void ReverseBeamController::WhenStarted() {
    RibbonBeamController::WhenStarted();
    if (UsesDispersalParticles && !m_dispersalParticles)
        m_dispersalParticles = GlobalDispersalParticleManager::GetSystemForPrefab(DispersalParticleSystemPrefab);
}

void ReverseBeamController::DestroyBeam() {
    // The burst reads the bones, so it has to come before the base class destroys the game object.
    if (OnlyParticlesOnDestruction) BurstAlongRibbon();
    RibbonBeamController::DestroyBeam();
}

void ReverseBeamController::HandleBeamFrame(Vector2 barrelPosition, Vector2 direction) {
    // The handles of the curve are 3 units long, as direction comes in normalized. PingPong runs
    // between 0 and 100, and taking off half of that swings them from -50 to 50 degrees.
    constexpr float kHandle = 3, kSweep = 100;
    if (Is<PlayerController>(Owner.Get())) HandleChanceTick();
    m_elapsed += OrvikTime::DeltaTime();
    if (m_targets.empty()) {
        // Time counts from the pick, so each new target starts with a fresh curve and a second
        // without harm.
        m_elapsed = 0;
        if (AIActor* target = FindTarget(barrelPosition)) m_targets = {target};
    }
    AIActor* target = m_targets.empty() ? nullptr : m_targets.front().Get();
    // This must run before the bones are cleared, because the burst follows the ribbon of the
    // previous frame.
    if (m_lastTarget.Identity() != target && OnlyParticlesOnDestruction) BurstAlongRibbon();
    m_lastTarget = target;

    // Both ends swing, each in its own time.
    auto swing = [](float speed) { return Mathf::PingPong(Time::UnscaledTime() * speed, kSweep) - kSweep / 2; };
    Vector2 end = target ? CenterOf(target) : FindObstacle(barrelPosition, direction);
    m_bones.clear();
    // With a target, an m_elapsed of 0.25 draws just the last quarter of the curve, next to the
    // enemy. Without one the curve is whole at once.
    DrawBezierCurve(barrelPosition, barrelPosition + Rotate(direction, swing(147.14f)) * kHandle,
                    end + Rotate(-direction, swing(172.63f)) * kHandle, end, target ? Mathf::Clamp01(m_elapsed) : 1);
    FinishBones(end);
    if (UsesDispersalParticles) EmitAlongRibbon();
}

AIActor* ReverseBeamController::FindTarget(Vector2 barrelPosition) const {
    std::vector<AIActor*> enemies;
    if (targetType == TargetType::Room) {
        enemies = EnemiesInRoom(barrelPosition);
        SortByDistance(enemies, barrelPosition);
    } else {
        // Here the order of the global list decides, not the distance.
        enemies.assign(StaticReferenceManager::AllEnemies.begin(), StaticReferenceManager::AllEnemies.end());
    }
    auto found = std::ranges::find_if(enemies, IsTarget);
    return found == enemies.end() ? nullptr : *found;
}

// --- Particles ---

void ReverseBeamController::BurstAlongRibbon() {
    for (size_t i = 0; i < m_bones.size(); ++i) DoDispersalParticles(i);
}

void ReverseBeamController::EmitAlongRibbon() {
    // The random start shifts the pattern from frame to frame. With a ParticleSkipCount of 20 and
    // a start of 5, bones 14, 34 and 54 emit.
    int skipped = Random::Range(0, ParticleSkipCount);
    for (size_t i = 0; i < m_bones.size(); ++i) {
        if (++skipped != ParticleSkipCount) continue;
        DoDispersalParticles(i);
        skipped = 0;
    }
}

void ReverseBeamController::DoDispersalParticles(size_t bone) {
    // Particles lie on the segment from this bone to the next, so the last bone has none.
    if (!UsesDispersalParticles || !m_dispersalParticles || bone + 1 >= m_bones.size()) return;
    bool isImpact = bone + 2 == m_bones.size();
    int count = isImpact ? Mathf::CeilToInt(DispersalExtraImpactFactor) : 1;
    for (int i = 0; i < count; ++i) {
        // The last segment spreads its particles over its outer half: a factor of 4 puts them at
        // 0.5, 0.625, 0.75 and 0.875 of the way.
        float part = static_cast<float>(i) / static_cast<float>(count);
        if (bone == 0) part *= 0.5f;
        if (isImpact) part = 0.5f + part * 0.5f;
        Vector2 position = Vector2::Lerp(m_bones[bone].pos, m_bones[bone + 1].pos, part);
        GlobalDispersalParticleManager::Emit(*m_dispersalParticles, ToVector3ZisY(position), DispersalMinCoherency,
                                             DispersalMaxCoherency);
    }
}

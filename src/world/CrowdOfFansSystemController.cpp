/*
 * Holds a small crowd of particles around one player. WhenStarted rolls a fixed offset for each
 * possible fan, and Initialize gives the player to follow. From then on EachFrame adds one fan a
 * frame up to the limit and puts every particle with an offset back in its place, so the crowd
 * moves as one with the player.
 */
#include "world/CrowdOfFansSystemController.h"

#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"

CLASS(CrowdOfFansSystemController, Component, Target, MaxFans);

static constexpr int kFans = 10;

void CrowdOfFansSystemController::Initialize(PlayerController* p) {
    Target = p;
    m_initialized = true;
}

void CrowdOfFansSystemController::WhenStarted() {
    constexpr float kRadius = 3;
    m_system = GetComponent<ParticleSystem>();
    // Rolled once from MaxFans, and EmitFan later reads by index from this list, so MaxFans
    // mustn't grow after the start.
    for (int i = 0; i < MaxFans; ++i) m_offsets.push_back(Random::InsideUnitCircle() * kRadius);
    m_system->Play();
}

void CrowdOfFansSystemController::EachFrame() {
    if (!m_initialized || !Target || Dungeon::IsGenerating) return;
    // The lower limit wins: with MaxFans at its default of 100 there are 10 fans, complete after
    // ten frames.
    if (m_numEmitted < std::min(kFans, MaxFans)) EmitFan();
    const std::span<Particle> fans = m_system->Particles();
    for (size_t i = 0; i < std::min(fans.size(), m_offsets.size()); ++i) {
        fans[i].position = PlaceOf(i);
        // Without this the particle system would move the fans between frames on its own.
        fans[i].velocity = {};
    }
}

void CrowdOfFansSystemController::EmitFan() {
    Particle fan = m_system->NewParticle();
    fan.position = PlaceOf(m_numEmitted);
    m_system->Emit(fan);
    ++m_numEmitted;
}

Vector3 CrowdOfFansSystemController::PlaceOf(size_t fan) const {
    return ToVector3ZisY(Target->CenterPosition() + m_offsets[fan]);
}

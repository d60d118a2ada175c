/*
 * Two components that change the particles of the ParticleSystem on their own object each frame.
 * The snow finds its boss when it is enabled and then adds to the velocity of particles near him,
 * leaving their movement to the system. The fans are instead put in their places around the
 * player, at offsets drawn once at the start, and this begins after Initialize has been called.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/RoomHandler.h"
#include "engine/core/Members.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"

// Components that steer the particles of the system beside them.
namespace {
// Snow that the boss of the room, who hovers, swirls around.
class HelicopterSnowController : public Component {
public:
    Vector3 WorldSpaceVortexCenter;
    float VortexRadius = 5;
    float VortexSpeed = 5;

    void WhenCreated() override { m_system = GetComponent<ParticleSystem>(); }

    void WhenEnabled() override {
        const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
        if (!room) return;
        // Looks for the boss just once for each time it is enabled, so one who comes later isn't
        // noticed. With several bosses the last in the list is taken.
        for (const auto& enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss()) m_helicopter = enemy;
    }

    void EachFrame() override {
        constexpr float kRotorHeight = 1.5f;
        if (!m_helicopter) return;
        WorldSpaceVortexCenter = m_helicopter->specRigidbody()->UnitCenter() + Vector2(0, kRotorHeight);
        // Squared, as the distance below is, which saves a root for each particle.
        const float farthest = VortexRadius * VortexRadius;
        for (Particle& particle : m_system->Particles()) {
            const Vector2 offset = particle.position - WorldSpaceVortexCenter;
            const float distance = offset.SqrMagnitude();
            if (distance >= farthest) continue;
            // The offset turned by a quarter, so the snow goes round anticlockwise. At offset (2,
            // 0) with the defaults, the squares are 4 and 25, the factor is 5 / 1.16, about 4.31,
            // and the push is (0, 8.62). The 1 keeps the divisor from being zero at the centre.
            particle.velocity += Vector3(-offset.y, offset.x, 0) * (VortexSpeed / (distance / farthest + 1));
        }
    }

private:
    Ref<ParticleSystem> m_system;
    Ref<AIActor> m_helicopter;
};
CLASS(HelicopterSnowController, Component, WorldSpaceVortexCenter, VortexRadius, VortexSpeed);

// Fans who crowd around a player wherever he goes.
class CrowdOfFansSystemController : public Component {
public:
    Ref<PlayerController> Target;
    int MaxFans = 100;

    void Initialize(PlayerController* p) {
        Target = p;
        m_initialized = true;
    }

    void WhenStarted() override {
        constexpr float kRadius = 3;
        m_system = GetComponent<ParticleSystem>();
        // One fixed offset for each possible fan, up to 3 units from the player, so that a fan
        // keeps his place in the crowd as it moves.
        for (int i = 0; i < MaxFans; ++i) m_offsets.push_back(Random::InsideUnitCircle() * kRadius);
        m_system->Play();
    }

    void EachFrame() override {
        if (!m_initialized || !Target || Dungeon::IsGenerating) return;
        // One fan a frame, so ten frames fill the crowd with the default of 100. A MaxFans of 4
        // stops at 4, which also keeps the index within m_offsets.
        if (m_numEmitted < std::min(kFans, MaxFans)) EmitFan();
        const std::span<Particle> fans = m_system->Particles();
        // The system may hold more particles than there are offsets; those beyond are left alone.
        for (size_t i = 0; i < std::min(fans.size(), m_offsets.size()); ++i) {
            fans[i].position = PlaceOf(i);
            // Without this the system would carry the fans away from the places just given to
            // them.
            fans[i].velocity = {};
        }
    }

private:
    static constexpr int kFans = 10;

    void EmitFan() {
        Particle fan = m_system->NewParticle();
        fan.position = PlaceOf(m_numEmitted);
        m_system->Emit(fan);
        // Counts fans sent out, not those still alive, and is also the index of the next one's
        // offset.
        ++m_numEmitted;
        Log::Message("emitting particle");
    }

    Vector3 PlaceOf(size_t fan) const { return ToVector3ZisY(Target->CenterPosition() + m_offsets[fan]); }

    Ref<ParticleSystem> m_system;
    std::vector<Vector2> m_offsets;
    bool m_initialized = false;
    int m_numEmitted = 0;
};
CLASS(CrowdOfFansSystemController, Component, Target, MaxFans);
// Names Initialize beside the fields, since the class itself can't be seen outside this namespace.
METHODS(CrowdOfFansSystemController, Initialize);
}  // namespace

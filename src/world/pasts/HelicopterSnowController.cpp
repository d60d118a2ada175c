/*
 * Swirls a particle system's snow around the boss of the room it stands in. When enabled it looks
 * the boss up and remembers him; then each frame the centre of the vortex follows him, and
 * particles within the radius get a push to the side. Without a boss the snow is left alone.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/ParticleSystem.h"
#include "physics/SpeculativeRigidbody.h"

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
        // The loop does not stop at the first match, so of several bosses the last in the list is
        // kept.
        for (const auto& enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            if (enemy && enemy->healthHaver() && enemy->healthHaver()->IsBoss()) m_helicopter = enemy;
    }

    void EachFrame() override {
        constexpr float kRotorHeight = 1.5f;
        if (!m_helicopter) return;
        WorldSpaceVortexCenter = m_helicopter->specRigidbody()->UnitCenter() + Vector2(0, kRotorHeight);
        const float farthest = VortexRadius * VortexRadius;
        for (Particle& particle : m_system->Particles()) {
            const Vector2 offset = particle.position - WorldSpaceVortexCenter;
            const float distance = offset.SqrMagnitude();
            if (distance >= farthest) continue;
            // The push is at right angles to the offset, so it turns anticlockwise. With radius 5
            // and speed 5, an offset of (3, 0) gives 5 / (9 / 25 + 1), about 3.68, and adds about
            // (0, 11).
            particle.velocity += Vector3(-offset.y, offset.x, 0) * (VortexSpeed / (distance / farthest + 1));
        }
    }

private:
    Ref<ParticleSystem> m_system;
    Ref<AIActor> m_helicopter;
};
CLASS(HelicopterSnowController, Component, WorldSpaceVortexCenter, VortexRadius, VortexSpeed);
}  // namespace

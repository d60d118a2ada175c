/*
 * Ties a spotlight's spin and brightness to the health of the first enemy listed in its room.
 * WhenStarted keeps the light's own values as the starting point, and InvariantUpdate works from
 * them until the death, when it starts CalmDown. From then on both share PulseMaxIntensity: the
 * routine lowers it while the update goes on pulsing up to it.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/TimeInvariantBehaviour.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Light.h"
#include "engine/math/Mathf.h"
#include "run/GameManager.h"
#include "world/effects/SpotLightHelper.h"

// A spotlight in the room of a boss: it spins the faster, the weaker he is, pulses near his end, and calms down after
// it.
class BossLightHelper : public TimeInvariantBehaviour {
public:
    float MaxRotation = 360;
    float PulseThreshold = 0.2f;  // part of his health
    float PulseMaxIntensity = 8;
    float PulsePeriod = 1;
    float PulseStopTime = 5;
    float RotationStopTime = 10;

    void WhenStarted() override {
        m_light = GetComponent<Light>();
        m_lightHelper = GetComponent<SpotLightHelper>();
        if (m_light) m_startIntensity = m_light->intensity;
        if (m_lightHelper) m_startRotation = m_lightHelper->rotationSpeed;
        const IntVector2 cell = ToIntVector2(transform()->Position(), VectorConversions::Round);
        const RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(cell);
        if (!room) return;
        const RoomHandler::EnemyList enemies = room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All);
        // Chosen once. If no enemy is there yet, the light keeps its own values for good.
        if (!enemies.empty() && enemies.front()) m_bossHealth = enemies.front()->healthHaver();
    }

    void InvariantUpdate(float realDeltaTime) override {
        // Once dead, the boss may vanish without stopping the pulse.
        if ((!m_bossHealth && !m_isDead) || !m_lightHelper || !m_light) return;
        const float health = m_isDead ? 0 : m_bossHealth->GetCurrentHealthPercentage();
        if (!m_isDead) {
            // From a start of 40 to 360, a boss at 75% health gives 120.
            m_lightHelper->rotationSpeed = Mathf::Lerp(m_startRotation, MaxRotation, 1 - health);
            m_isDead = m_bossHealth->IsDead();
            // Runs once, as the flag closes this branch from the next frame on.
            if (m_isDead) StartRoutine(CalmDown());
        }
        if (!m_isDead && health > PulseThreshold) return;
        m_pulseTimer += realDeltaTime;
        // Up in one period and down in the next: between 2 and 8 with a period of 1, a timer of
        // 1.5 gives 5.
        m_light->intensity =
            Mathf::Lerp(m_startIntensity, PulseMaxIntensity, Mathf::PingPong(m_pulseTimer, PulsePeriod) / PulsePeriod);
    }

private:
    Routine CalmDown() {
        // Copied because the loop overwrites the field it starts from.
        const float intensity = PulseMaxIntensity;
        for (float elapsed = 0; elapsed <= std::max(PulseStopTime, RotationStopTime); co_await NextFrame()) {
            elapsed += OrvikTime::DeltaTime();
            m_lightHelper->rotationSpeed = Mathf::Lerp(MaxRotation, 0, elapsed / RotationStopTime);
            PulseMaxIntensity = Mathf::Lerp(intensity, m_startIntensity, elapsed / PulseStopTime);
        }
    }

    Ref<HealthHaver> m_bossHealth;
    Ref<Light> m_light;
    Ref<SpotLightHelper> m_lightHelper;
    float m_startRotation = 0;
    float m_startIntensity = 0;
    float m_pulseTimer = 0;
    bool m_isDead = false;
};
CLASS(BossLightHelper, TimeInvariantBehaviour, MaxRotation, PulseThreshold, PulseMaxIntensity, PulsePeriod,
      PulseStopTime, RotationStopTime);

/*
 * Carries a rocket through three timed stages: a climb above its start, a wait high above the
 * landing place, and a fall onto it. EachFrame counts one shared timer down and runs the stage
 * that m_state names; a stage whose time is up sets the timer for the next. The landing place is
 * chosen once, as the climb ends, and its marker stays until Remove clears it.
 */
#include "combat/shots/SkyRocket.h"

#include "combat/shots/ExplosionData.h"
#include "combat/shots/LandingMarker.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "world/SpawnManager.h"
#include "world/explosions/Exploder.h"

CLASS(SkyRocket, OrvikBehaviour, AscentTime, AscentCurve, HangTime, DescentTime, DescentCurve, MaxHeight, DownSprite,
      Variance, LeadPercentage, LandingTargetSprite, DoExplosion, ExplosionData, IgnoreExplosionQueues, SpawnVfx,
      SpawnObject);

void SkyRocket::WhenStarted() {
    m_rocket = gameObject()->GetComponentInChildren<spkSprite>();
    m_timer = AscentTime;
    m_startPosition = transform()->Position();
    if (AscentTime == 0) PlaceAbove(m_startPosition, MaxHeight);
}

void SkyRocket::EachFrame() {
    constexpr float kSpriteHeight = 2;
    m_timer -= OrvikTime::DeltaTime();
    switch (m_state) {
        case SkyRocketState::Ascend: Ascend(); break;
        case SkyRocketState::Hang: Hang(); break;
        case SkyRocketState::Descend: Descend(); break;
    }
    if (!m_rocket) return;
    m_rocket->HeightOffGround = kSpriteHeight;
    m_rocket->UpdateZDepth();
}

void SkyRocket::PlaceAbove(Vector2 ground, float height) { transform()->SetPosition(ground + Vector2(0, height)); }

void SkyRocket::Ascend() {
    // With 0.5 of 2 seconds left this is 0.75; the test keeps a climb of no length from dividing
    // by zero.
    float progress = AscentTime > 0 ? 1 - Mathf::Clamp01(m_timer / AscentTime) : 1;
    PlaceAbove(m_startPosition, AscentCurve.Evaluate(progress) * MaxHeight);
    if (m_timer > 0) return;
    m_timer = HangTime;
    m_state = SkyRocketState::Hang;
    if (m_rocket && m_rocket->attachParent) m_rocket->attachParent->DetachRenderer(m_rocket);
    ChooseLandingPlace();
    m_landingTarget = ShowLandingMarker(LandingTargetSprite, m_targetLandPosition, HangTime + DescentTime);
}

void SkyRocket::ChooseLandingPlace() {
    // A zero vector means that no place was given; a given one gets neither variance nor lead.
    if (TargetVector2 != Vector2()) {
        m_targetLandPosition = TargetVector2;
        return;
    }
    float x = Random::Range(-Variance, Variance), y = Random::Range(-Variance, Variance), draw = Random::Value();
    if (!Target) return;
    Vector2 center = Target->UnitCenter();
    m_targetLandPosition = center + Vector2(x, y);
    const auto* player = As<PlayerController>(Target->gameActor());
    // The lead covers all the time until it lands: at 3 units a second, with 1 second each to hang
    // and fall, it aims 6 units further.
    if (player && draw < LeadPercentage) m_targetLandPosition += player->AverageVelocity * (HangTime + DescentTime);
    // The room is the target's own, so neither lead nor variance carries the landing out of that
    // room's bounds, less a margin of one unit.
    const CellData* cell = GetCell(center);
    if (!cell || !cell->parentRoom) return;
    const CellArea& area = *cell->parentRoom->area;
    m_targetLandPosition =
        Clamp(m_targetLandPosition, area.UnitBottomLeft() + Vector2(1, 1), area.UnitTopRight() - Vector2(1, 1));
}

void SkyRocket::Hang() {
    PlaceAbove(m_targetLandPosition, MaxHeight);
    if (m_timer > 0) return;
    m_timer = DescentTime;
    m_state = SkyRocketState::Descend;
    transform()->Rotate(0, 0, 180);
    if (m_rocket && !DownSprite.empty()) m_rocket->SetSprite(DownSprite);
}

void SkyRocket::Descend() {
    float progress = DescentTime > 0 ? 1 - Mathf::Clamp01(m_timer / DescentTime) : 1;
    // The curve gives the height that is left, not the way fallen: 1 is the top and 0 the ground.
    PlaceAbove(m_targetLandPosition, DescentCurve.Evaluate(progress) * MaxHeight);
    if (m_timer <= 0) Land();
}

void SkyRocket::Land() {
    transform()->SetPosition(m_targetLandPosition);
    if (DoExplosion && ExplosionData)
        Exploder::Explode(m_targetLandPosition, ExplosionData, {}, nullptr, IgnoreExplosionQueues);
    SpawnVfx.SpawnAtPosition(m_targetLandPosition);
    if (SpawnObject) GameObject::Instantiate(SpawnObject, m_targetLandPosition);
    Remove();
}

void SkyRocket::DieInAir() {
    constexpr float kTooLate = 0.5f;
    // In the last half second of its fall the call does nothing, and it lands as usual.
    if (m_state != SkyRocketState::Descend || m_timer >= kTooLate) Remove();
}

// The marker is an object of its own and wouldn't vanish with the rocket.
void SkyRocket::Remove() {
    if (m_landingTarget) SpawnManager::Despawn(m_landingTarget);
    m_landingTarget = nullptr;
    gameObject()->Destroy();
}

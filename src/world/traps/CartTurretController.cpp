/*
 * Aims a turret at the nearest player and fires at him while there are enemies in its room. A
 * player's entry wakes it through Activate, and the clearing of the room puts it to sleep through
 * HandleEnemiesCleared. In between, EachFrame waits out the awake time, keeps a living target,
 * turns towards it and lets Fire count down to the next shot.
 */
#include "world/traps/CartTurretController.h"

#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "text/StringTableManager.h"

CLASS(CartTurretController, OrvikBehaviour, AwakeTimer, TimeBetweenShots, ReacquisitonTimer, BarrelTransform);

void CartTurretController::WhenStarted() {
    m_parentRoom = GetAbsoluteRoom(transform()->Position());
    // Without a room nothing is registered and the turret stays asleep, so the two handlers can
    // use m_parentRoom untested.
    if (m_parentRoom) m_parentRoom->Entered.Add<&CartTurretController::Activate>(this);
}

void CartTurretController::Activate(PlayerController*) {
    // A second player entering must not start the awake time anew or register the handler below
    // twice.
    if (m_active || !m_parentRoom->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) return;
    m_active = true;
    m_awakeTimer = AwakeTimer;
    m_parentRoom->OnEnemiesCleared.Add<&CartTurretController::HandleEnemiesCleared>(this);
}

void CartTurretController::HandleEnemiesCleared() {
    m_active = false;
    // Removed here because Activate adds it again the next time.
    m_parentRoom->OnEnemiesCleared.Remove<&CartTurretController::HandleEnemiesCleared>(this);
}

void CartTurretController::EachFrame() {
    constexpr Vector3 kPlaceOnCart(1, 1.3125f, 0);
    if (!m_active) return;
    if (GameNetPortal::IsViceClient()) transform()->SetLocalPosition(kPlaceOnCart);
    m_awakeTimer -= OrvikTime::DeltaTime();
    // The timers for target and shots don't run before the turret is awake.
    if (m_awakeTimer > 0) return;
    m_acquisitionTimer -= OrvikTime::DeltaTime();
    if (m_targetPlayer && m_targetPlayer->healthHaver()->IsDead()) m_targetPlayer = nullptr;
    // A dead target is replaced at once, a living one only when the time is up, even if somebody
    // else has come nearer. If nobody is found, it tries again in the next frame.
    if (!m_targetPlayer || m_acquisitionTimer <= 0) AcquireTarget();
    if (!m_targetPlayer) return;
    const Vector2 way = m_targetPlayer->CenterPosition() - XY(transform()->Position());
    transform()->SetRotation(Quaternion::Euler(0, 0, OrvikMathCollege::Atan2Degrees(way)));
    Fire(way);
}

void CartTurretController::AcquireTarget() {
    m_targetPlayer = GameManager::Instance()->GetActivePlayerClosestToPoint(XY(transform()->Position()));
    m_acquisitionTimer = ReacquisitonTimer;
}

void CartTurretController::Fire(Vector2 way) {
    m_fireTimer -= OrvikTime::DeltaTime();
    if (m_fireTimer > 0) return;
    FireBullet(BarrelTransform, OrvikMathCollege::Atan2Degrees(way), "default");
    // Assigned and not added, so overshoot is dropped and one frame gives at most one shot. With
    // 0.5 seconds between shots and frames of 0.2 it fires in every third frame, that is each 0.6
    // seconds.
    m_fireTimer = TimeBetweenShots;
}

void CartTurretController::FireBullet(const Transform* shootPoint, float direction, const std::string& bulletType) {
    GameObject* made = bulletBank()->CreateProjectileFromBank(XY(shootPoint->Position()), direction, bulletType);
    auto* bullet = made ? made->GetComponent<Projectile>() : nullptr;
    if (!bullet) return;
    bullet->SetShooter(specRigidbody());
    // The bullet starts at the turret, so the turret's own body, if it has one, must not stop it.
    if (specRigidbody()) bullet->specRigidbody()->RegisterSpecificCollisionException(specRigidbody());
    bullet->OwnerName = StringTableManager::GetEnemiesString("#TRAP");
}

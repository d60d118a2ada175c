/*
 * Fires bullets from a bank at a steady pace while active. A turret without a script wakes when
 * its room is entered and goes back to sleep in the first frame that finds no player there. A
 * scripted one ignores the room and depends on ActivateManual and DeactivateManual. Either way
 * EachFrame first runs down the wake-up delay, then the time between shots.
 */
#include "world/traps/SimpleTurretController.h"

#include "actors/AIBulletBank.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"

CLASS(SimpleTurretController, DungeonPlaceableBehaviour, ControlledByScriptrail, AwakeTimer, TimeBetweenShots,
      ShootDirection, BarrelTransform);

void SimpleTurretController::WhenStarted() {
    if (!specRigidbody()) SetSpecRigidbody(gameObject()->GetComponentInChildren<SpeculativeRigidbody>());
    m_bank = bulletBank() ? bulletBank() : gameObject()->GetComponentInChildren<AIBulletBank>();
    m_parentRoom = GetAbsoluteParentRoom();
    if (!ControlledByScriptrail && m_parentRoom) m_parentRoom->Entered.Add<&SimpleTurretController::Activate>(this);
}

void SimpleTurretController::ActivateManual() {
    // A second call while active changes nothing, so another player entering doesn't restart the
    // delay.
    if (std::exchange(m_active, true)) return;
    m_awakeTimer = AwakeTimer;
}

void SimpleTurretController::EachFrame() {
    if (!m_active) return;
    if (!ControlledByScriptrail && !GameManager::Instance()->IsAnyPlayerInRoom(m_parentRoom)) {
        m_active = false;
        return;
    }
    m_awakeTimer -= OrvikTime::DeltaTime();
    if (m_awakeTimer > 0) return;
    m_fireTimer -= OrvikTime::DeltaTime();
    if (m_fireTimer > 0) return;
    FireBullet(BarrelTransform, ShootDirection, "default");
    // Set anew rather than added to, so the pace rounds up to whole frames: with frames of 0.15 s
    // and 0.2 s between shots, one comes every second frame, 0.3 s apart.
    m_fireTimer = TimeBetweenShots;
}

void SimpleTurretController::FireBullet(const Transform* shootPoint, Vector2 direction, const std::string& bulletType) {
    GameObject* made = m_bank->CreateProjectileFromBank(shootPoint->Position(), ToAngle(direction), bulletType);
    auto* bullet = made ? made->GetComponent<Projectile>() : nullptr;
    if (!bullet) return;
    bullet->SetShooter(specRigidbody());
    // The barrel may lie inside the turret's own body, which the bullet must pass.
    if (specRigidbody()) bullet->specRigidbody()->RegisterSpecificCollisionException(specRigidbody());
}

const AIBulletBankEntry* SimpleTurretController::GetBulletEntry(const std::string& bulletName) const {
    if (bulletName.empty()) return nullptr;
    for (const auto& entry : m_bank->Bullets)
        if (entry.Name == bulletName) return &entry;
    Log::Error("Unknown bullet type {} on {}", bulletName, gameObject()->Name());
    return nullptr;
}

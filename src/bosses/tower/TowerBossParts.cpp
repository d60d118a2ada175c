/*
 * The parts of the tower that can be hit, and its circling lamps. A battery's death opens the
 * linked iris for openDuration; the death of the fuse behind it burns the iris out and tells the
 * tower. Whether a part is open or up is stored nowhere but in the vulnerable flag of its
 * HealthHaver, which SetIsTarget sets. On the partner's peer a death only heals the part, and the
 * change itself comes from the host.
 */
#include "bosses/tower/TowerBossParts.h"

#include "actors/HealthHaver.h"
#include "bosses/tower/TowerBossController.h"
#include "core/Over.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "input/AutoAimTarget.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/effects/ArbitraryCableDrawer.h"

CLASS(TowerBossIrisController, OrvikBehaviour, tower, fuseAlive, openDuration);
CLASS(TowerBossBatteryController, DungeonPlaceableBehaviour, tower, linkedIris, cycleTime);
CLASS(TowerBossEmitterController, Component, currentAngle, eastSpriteName, westSpriteName, southSpriteName);

// Players are led only to what can be hurt.
static void SetIsTarget(const OrvikBehaviour& part, bool value) {
    part.healthHaver()->vulnerable = value;
    // Not each part needs an AutoAimTarget; without one only the flag changes.
    if (auto* target = part.GetComponent<AutoAimTarget>()) target->SetEnabled(value);
}

// They are never gone for good.
static void Revive(HealthHaver& health) {
    health.FullHeal();
    health.ReturnToLife();
}

// --- The irises ---

void TowerBossIrisController::WhenStarted() {
    // The same object is healed and used again after its death, so it has to outlast it.
    healthHaver()->persistsOnDeath = true;
    SetIsTarget(*this, false);
    healthHaver()->OnDeath.Add<&TowerBossIrisController::HandleFuseDeath>(this);
}

bool TowerBossIrisController::IsOpen() const { return healthHaver()->vulnerable; }

void TowerBossIrisController::Open() {
    SetIsTarget(*this, true);
    spriteAnimator()->Play("tower_boss_leftPanel_open");
    StartRoutine(TimedClose());
}

void TowerBossIrisController::Close() {
    SetIsTarget(*this, false);
    spriteAnimator()->Play("tower_boss_rightPanel_open");
}

Routine TowerBossIrisController::TimedClose() {
    // A fuse that burns out ends the wait. The check below then keeps the closing animation from
    // covering the burnt sprite.
    co_await During(openDuration, [this] { return fuseAlive; });
    if (fuseAlive) Close();
}

void TowerBossIrisController::RenewFuse() {
    fuseAlive = true;
    sprite()->SetSprite("closed");
}

// A change of the fuse goes first and leaves the opening for later: told "open, alive" while
// burnt, it only renews the fuse, and the host's next report opens it. For a burnt fuse isOpen
// doesn't count.
void TowerBossIrisController::BecomeAs(bool isOpen, bool isFuseAlive) {
    if (isFuseAlive != fuseAlive) return isFuseAlive ? RenewFuse() : BurnOut();
    if (fuseAlive && isOpen != IsOpen()) isOpen ? Open() : Close();
}

void TowerBossIrisController::HandleFuseDeath(Vector2) {
    TowerBossController::IsHosts() ? Revive(*healthHaver()) : BurnOut();
}

void TowerBossIrisController::BurnOut() {
    // Before the tower is told, as it looks at both fuses to decide about the cockpit.
    fuseAlive = false;
    // Stopped first, or a running animation could replace the burnt sprite.
    spriteAnimator()->Stop();
    sprite()->SetSprite("burnt");
    tower->NotifyFuseDestruction(this);
    // In the first phase the fuse will be renewed and needs its health back; in the second none
    // follows.
    if (tower->currentPhase == TowerBossController::TowerBossPhase::PHASE_ONE) Revive(*healthHaver());
    SetIsTarget(*this, false);
}

// --- The batteries ---

void TowerBossBatteryController::WhenStarted() {
    m_sprite = gameObject()->GetComponentInChildren<spkBaseSprite>();
    healthHaver()->persistsOnDeath = true;
    healthHaver()->OnDeath.Add<&TowerBossBatteryController::HandleDeath>(this);
}

bool TowerBossBatteryController::IsVulnerable() const { return healthHaver()->vulnerable; }

void TowerBossBatteryController::SetIsVulnerable(bool value) {
    SetIsTarget(*this, value);
    // Body, sprite and cable go with the flag, so a battery that is down neither blocks nor shows.
    specRigidbody()->SetEnabled(value);
    if (m_sprite) m_sprite->renderer()->SetEnabled(value);
    ShowCable(value && linkedIris);
}

void TowerBossBatteryController::ShowCable(bool value) {
    // The old cable goes in any case, so a repeated call links to the current iris and never
    // leaves two.
    if (m_cable) GameObject::Destroy(m_cable.Get());
    m_cable = value ? gameObject()->AddComponent<ArbitraryCableDrawer>() : nullptr;
    if (!value) return;
    m_cable->Attach1Offset = {0, 1.6f};
    m_cable->CableColor = Color(1, 0.8f, 0.3f, 1);
    m_cable->CableWidth = 0.2f;
    m_cable->Initialize(transform(), linkedIris->transform());
}

void TowerBossBatteryController::HandleDeath(Vector2) {
    if (TowerBossController::IsHosts()) return Revive(*healthHaver());
    // The iris is open before the battery goes down, and the cycle keeps the battery away as long
    // as it is.
    if (linkedIris) linkedIris->Open();
    Revive(*healthHaver());
    SetIsVulnerable(false);
}

// --- The emitters ---

void TowerBossEmitterController::WhenStarted() { m_sprite = GetComponent<spkBaseSprite>(); }

void TowerBossEmitterController::UpdateAngle(float newAngle) {
    constexpr float kBehindFrom = 0.05f, kBehindTo = 0.95f, kSouthFrom = 1.25f, kEastFrom = 1.75f;
    currentAngle = newAngle;
    // In half circles: 0 is east, 0.5 behind the tower, 1 west, 1.5 south. An angle of 4.71 gives
    // 1.5 and the south sprite. West runs from 0.95 to 1.25, and east goes over the zero, from
    // 1.75 to 0.05.
    const float turn = newAngle / Mathf::PI;
    const bool isBehind = turn > kBehindFrom && turn < kBehindTo;
    m_sprite->renderer()->SetEnabled(!isBehind);
    if (isBehind) return;
    const bool isEast = turn > kEastFrom || turn <= kBehindFrom;
    m_sprite->SetSprite(isEast ? eastSpriteName : turn > kSouthFrom ? southSpriteName : westSpriteName);
}

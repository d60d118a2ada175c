#include "bosses/tower/TowerBossController.h"

#include "actors/AIAnimator.h"
#include "actors/AIBeamShooter.h"
#include "actors/HealthHaver.h"
#include "bosses/tower/TowerBossParts.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Scene.h"
#include "render/DepthLookupManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

CLASS(TowerBossController, DungeonPlaceableBehaviour, cockpitHealthHaver, towerSprite, irisLeft, irisRight,
      laserEmitters, ellipseCenter, ellipseAxes, beamProjectile, spinSpeed, secondPhaseHealth);

void TowerBossController::WhenStarted() {
    FindBatteries();
    for (Transform* child : transform()->Children())
        if (auto* part = child->gameObject()->GetComponentInChildren<MeshRenderer>())
            DepthLookupManager::PinRendererToRenderer(part, towerSprite->renderer());
    for (AIBeamShooter* shooter : gameObject()->GetComponents<AIBeamShooter>())
        if (!shooter->beamProjectile) shooter->beamProjectile = beamProjectile;
    cockpitHealthHaver->vulnerable = false;
    cockpitHealthHaver->OnDeath.Add<&TowerBossController::HandleCockpitDeath>(this);
    StartRoutine(HandleBatteryCycle());
}

// It is put away while nobody is near, which ends the cycle.
void TowerBossController::WhenEnabled() {
    if (!m_batteryLeft) return;
    StopAllRoutines();
    StartRoutine(HandleBatteryCycle());
}

void TowerBossController::FindBatteries() {
    for (TowerBossBatteryController* battery : FindAll<TowerBossBatteryController>()) {
        battery->tower = this;
        (m_batteryLeft ? m_batteryRight : m_batteryLeft) = battery;
    }
    if (m_batteryLeft->transform()->Position().x > m_batteryRight->transform()->Position().x)
        std::swap(m_batteryLeft, m_batteryRight);
    m_batteryLeft->linkedIris = irisLeft;
    m_batteryRight->linkedIris = irisRight;
}

// His lamp, which tells what comes, stands high above those who fight him.
void TowerBossController::ShowHisLamp() const {
    constexpr float kFightZoom = 0.75f;
    const RoomHandler* room = GetAbsoluteParentRoom();
    CameraController* camera = GameManager::Instance()->MainCameraController();
    if (camera && room && room->IsSealed() && !GameManager::IsBossIntro) camera->HoldZoom(this, kFightZoom);
}

void TowerBossController::EachFrame() {
    if (!m_alive) return;
    ShowHisLamp();
    MoveEmitters();
    if (currentPhase == TowerBossPhase::PHASE_ONE && cockpitHealthHaver->vulnerable &&
        cockpitHealthHaver->GetCurrentHealthPercentage() < secondPhaseHealth) {
        SetIsCockpitOpen(false);
        PhaseTransition();
    }
}

void TowerBossController::SetIsCockpitOpen(bool value) {
    cockpitHealthHaver->vulnerable = value;
    if (!aiAnimator()) return;
    if (value)
        aiAnimator()->SetBaseAnim("exposed");
    else
        aiAnimator()->ClearBaseAnim();
}

void TowerBossController::HideBatteries() const {
    for (TowerBossBatteryController* battery : {m_batteryLeft.Get(), m_batteryRight.Get()})
        if (battery) battery->SetIsVulnerable(false);
}

// Also of a tower that was beaten before the run was saved.
void TowerBossController::WhenDestroyed() {
    if (GameManager::HasInstance() && GameManager::Instance()->Dungeon()) HideBatteries();
    DungeonPlaceableBehaviour::WhenDestroyed();
}

void TowerBossController::HandleCockpitDeath(Vector2) {
    m_alive = false;
    HideBatteries();
    RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(
        ToIntVector2(Vector2(transform()->Position()), VectorConversions::Floor));
    if (room) room->UnsealRoom(true);
    if (CameraController* camera = GameManager::Instance()->MainCameraController()) camera->HoldZoom(this, 1);
}

void TowerBossController::MoveEmitters() {
    constexpr float kRound = 2 * Mathf::PI;
    for (TowerBossEmitterController* emitter : laserEmitters) {
        const float angle = emitter->currentAngle + spinSpeed * Mathf::Deg2Rad * OrvikTime::DeltaTime();
        const Vector2 place = Vector2(transform()->Position()) + ellipseCenter +
                              Vector2(ellipseAxes.x * std::cos(angle), ellipseAxes.y * std::sin(angle));
        emitter->transform()->SetPosition(
            ToVector3ZUp(OrvikUtility::QuantizeVector(place), emitter->transform()->Position().z));
        emitter->UpdateAngle(std::fmod(angle, kRound));
    }
}

// They take turns. Whose iris is open, or has nothing left to guard, is away.
Routine TowerBossController::HandleBatteryCycle() {
    const float cycleTime = m_batteryLeft->cycleTime;
    struct Turn {
        Ref<TowerBossBatteryController> battery;
        float time = 0;
    };
    std::array<Turn, 2> turns = {{{m_batteryLeft}, {m_batteryRight}}};
    m_batteryLeft->SetIsVulnerable(true);
    m_batteryRight->SetIsVulnerable(false);
    while (m_alive) {
        for (Turn& turn : turns) {
            const TowerBossIrisController* iris = turn.battery->linkedIris;
            if (!iris->fuseAlive || iris->IsOpen()) {
                turn.battery->SetIsVulnerable(false);
            } else if ((turn.time += OrvikTime::DeltaTime()) > cycleTime) {
                turn.time -= cycleTime;
                turn.battery->SetIsVulnerable(!turn.battery->IsVulnerable());
            }
        }
        co_await NextFrame();
    }
}

void TowerBossController::NotifyFuseDestruction(TowerBossIrisController*) {
    if (!irisLeft->fuseAlive && !irisRight->fuseAlive) SetIsCockpitOpen(true);
}

void TowerBossController::PhaseTransition() {
    m_batteryLeft->linkedIris = irisRight;
    m_batteryRight->linkedIris = irisLeft;
    for (TowerBossBatteryController* battery : {m_batteryLeft.Get(), m_batteryRight.Get()})
        battery->SetIsVulnerable(battery->IsVulnerable());
    irisLeft->RenewFuse();
    irisRight->RenewFuse();
    currentPhase = TowerBossPhase::PHASE_TWO;
}

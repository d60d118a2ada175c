/*
 * Runs the tower's fight in two rounds. Batteries take turns on the floor, a burst one opens the
 * iris it is linked to, and once both fuses are burnt the cockpit can be hurt until its health
 * falls below secondPhaseHealth; then the links are crossed and the fuses renewed. Offline and on
 * the host, HandleBatteryCycle and EachFrame decide this, and Parts packs the outcome into one
 * number that the partner's tower takes over in BecomeAs. The cockpit's death clears m_alive,
 * which stops the cycle, the frame updates and BecomeAs.
 */
#include "bosses/tower/TowerBossController.h"

#include "actors/AIActor.h"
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
#include "net/GameNetPortal.h"
#include "net/MonsterEvent.h"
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
    // Without batteries WhenStarted hasn't run yet, and it will start the cycle itself. Later the
    // old routine has to be stopped first, or two cycles would switch the same batteries.
    if (!m_batteryLeft) return;
    StopAllRoutines();
    StartRoutine(HandleBatteryCycle());
}

void TowerBossController::FindBatteries() {
    for (TowerBossBatteryController* battery : FindAll<TowerBossBatteryController>()) {
        battery->tower = this;
        (m_batteryLeft ? m_batteryRight : m_batteryLeft) = battery;
    }
    // The search gives no order, so the two are sorted by x: the left one needs the left iris, and
    // Parts gives each side its own bit.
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

// --- The partner's ---

static const MonsterEvent<int> s_parts("TowerParts", [](AIActor* tower, int parts) {
    if (auto* controller = tower->GetComponent<TowerBossController>()) controller->BecomeAs(parts);
});

bool TowerBossController::IsHosts() { return GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient(); }

// Bits from the lowest: left and right battery up, left and right iris open, left and right fuse
// alive, second phase. At the start that is 1 + 16 + 32 = 49. BecomeAs reads the same places, so a
// change of order has to be made in both.
int TowerBossController::Parts() const {
    int parts = 0, bit = 1;
    for (const bool isSo :
         {m_batteryLeft->IsVulnerable(), m_batteryRight->IsVulnerable(), irisLeft->IsOpen(), irisRight->IsOpen(),
          irisLeft->fuseAlive, irisRight->fuseAlive, currentPhase == TowerBossPhase::PHASE_TWO}) {
        if (isSo) parts |= bit;
        bit *= 2;
    }
    return parts;
}

void TowerBossController::BecomeAs(int parts) {
    if (!m_alive || !m_batteryLeft || !m_batteryRight) return;
    const auto has = [parts](int part) { return (parts >> part & 1) != 0; };
    // The phase comes first, as PhaseTransition renews both fuses and would undo what the irises
    // are told below. It happens once, and there is no way back to the first phase.
    if (has(6) && currentPhase == TowerBossPhase::PHASE_ONE) {
        SetIsCockpitOpen(false);
        PhaseTransition();
    }
    // Two burnt fuses open the cockpit through NotifyFuseDestruction, so it needs no bit of its
    // own.
    irisLeft->BecomeAs(has(2), has(4));
    irisRight->BecomeAs(has(3), has(5));
    // Only on a change, because SetIsVulnerable destroys the cable and makes a new one each time.
    if (m_batteryLeft->IsVulnerable() != has(0)) m_batteryLeft->SetIsVulnerable(has(0));
    if (m_batteryRight->IsVulnerable() != has(1)) m_batteryRight->SetIsVulnerable(has(1));
}

// Now and then also what hasn't changed: he may have come later.
void TowerBossController::TellPartner() {
    constexpr float kAgain = 1;
    const int parts = Parts();
    m_sinceTold += OrvikTime::DeltaTime();
    // A change goes out at once, the same number again only after a second. m_toldParts starts at
    // 0, which living fuses never give, so the first state is told without delay.
    if (parts == std::exchange(m_toldParts, parts) && m_sinceTold < kAgain) return;
    m_sinceTold = 0;
    s_parts.Tell(aiActor(), parts);
}

// --- The fight ---

void TowerBossController::EachFrame() {
    if (!m_alive) return;
    ShowHisLamp();
    MoveEmitters();
    // Lamp and emitters move on both peers; what follows is decided by the host, or offline.
    if (IsHosts()) return;
    TellPartner();
    if (currentPhase == TowerBossPhase::PHASE_ONE && cockpitHealthHaver->vulnerable &&
        cockpitHealthHaver->GetCurrentHealthPercentage() < secondPhaseHealth) {
        // Shut before the new fuses are in, so that the second half of its health has to be earned
        // again.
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
    // Ends the loop in HandleBatteryCycle before its next turn, so nothing raises the batteries
    // again after they are hidden.
    m_alive = false;
    HideBatteries();
    RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(
        ToIntVector2(Vector2(transform()->Position()), VectorConversions::Floor));
    if (room) room->UnsealRoom(true);
    // ShowHisLamp is no longer called from here on, so the zoom it held is set back once.
    if (CameraController* camera = GameManager::Instance()->MainCameraController()) camera->HoldZoom(this, 1);
}

void TowerBossController::MoveEmitters() {
    constexpr float kRound = 2 * Mathf::PI;
    for (TowerBossEmitterController* emitter : laserEmitters) {
        // At 60 degrees a second a round takes six seconds. The exact angle is kept in the emitter
        // and only the place is quantized, so rounding doesn't add up.
        const float angle = emitter->currentAngle + spinSpeed * Mathf::Deg2Rad * OrvikTime::DeltaTime();
        const Vector2 place = Vector2(transform()->Position()) + ellipseCenter +
                              Vector2(ellipseAxes.x * Mathf::Cos(angle), ellipseAxes.y * Mathf::Sin(angle));
        emitter->transform()->SetPosition(
            ToVector3ZUp(OrvikUtility::QuantizeVector(place), emitter->transform()->Position().z));
        // Keeps the angle within one round, as UpdateAngle compares it with fixed parts of a
        // circle.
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
    // They start opposite to each other with both times at 0, so they swap every cycleTime as long
    // as neither iris opens.
    m_batteryLeft->SetIsVulnerable(true);
    m_batteryRight->SetIsVulnerable(false);
    while (m_alive) {
        for (Turn& turn : turns) {
            if (IsHosts()) break;
            // Asked anew each frame, since PhaseTransition crosses the links.
            const TowerBossIrisController* iris = turn.battery->linkedIris;
            // The time stands still meanwhile. A battery that bursts after 3 of 5 seconds comes
            // back 2 seconds after its iris has closed, and may then be up together with the
            // other.
            if (!iris->fuseAlive || iris->IsOpen()) {
                turn.battery->SetIsVulnerable(false);
            } else if ((turn.time += OrvikTime::DeltaTime()) > cycleTime) {
                // The rest is carried over: 5.02 becomes 0.02, so the turns don't lag by a part of
                // a frame.
                turn.time -= cycleTime;
                turn.battery->SetIsVulnerable(!turn.battery->IsVulnerable());
            }
        }
        co_await NextFrame();
    }
}

void TowerBossController::NotifyFuseDestruction(TowerBossIrisController*) {
    // BurnOut clears fuseAlive before it calls this, so the second fuse to go finds both dead.
    if (!irisLeft->fuseAlive && !irisRight->fuseAlive) SetIsCockpitOpen(true);
}

void TowerBossController::PhaseTransition() {
    m_batteryLeft->linkedIris = irisRight;
    m_batteryRight->linkedIris = irisLeft;
    // Setting the same value again looks idle, but it draws the cable of a battery that is up to
    // its new iris.
    for (TowerBossBatteryController* battery : {m_batteryLeft.Get(), m_batteryRight.Get()})
        battery->SetIsVulnerable(battery->IsVulnerable());
    irisLeft->RenewFuse();
    irisRight->RenewFuse();
    currentPhase = TowerBossPhase::PHASE_TWO;
}

/*
 * Lays traps at fixed places of a room once the intro is over, and clears them away when the boss
 * dies or is destroyed. Each trap has its own routine, so that the puff can come before it without
 * holding up the next. The laid traps are kept in a list that the clearing empties. A second,
 * separate component switches an enemy's behaviour on and off with the presence of players.
 */
#include "bosses/enemies/TrapSpawnerController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/GenericIntroDoer.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/traps/BasicTrapController.h"

CLASS(TrapSpawnerController, OrvikBehaviour, Trap, PoofVfx, RoomPositionOffsets, SpawnDelays, VfxOffset, VfxLeadTime,
      AdditionalTriggerDelayTime, SpawnOnIntroFinished, DestroyOnDeath);

void TrapSpawnerController::WhenStarted() {
    m_room = aiActor()->parentRoom;
    // With this flag the object must have a GenericIntroDoer, as it is used unchecked.
    if (SpawnOnIntroFinished)
        GetComponent<GenericIntroDoer>()->OnIntroFinished.Add<&TrapSpawnerController::OnIntroFinished>(this);
    if (DestroyOnDeath) healthHaver()->OnDeath.Add<&TrapSpawnerController::OnDeath>(this);
}

void TrapSpawnerController::OnIntroFinished() { StartRoutine(SpawnTraps()); }
void TrapSpawnerController::OnDeath(Vector2) { DestroyTraps(); }

// Also without a death, when its room begins anew.
void TrapSpawnerController::WhenDestroyed() {
    if (DestroyOnDeath && !GameManager::IsShuttingDown) DestroyTraps();
    OrvikBehaviour::WhenDestroyed();
}

Routine TrapSpawnerController::SpawnTraps() {
    for (size_t i = 0; i < RoomPositionOffsets.size(); ++i) {
        // The delays add up: 0, 1 and 1 put the traps at 0, 1 and 2 seconds. A place without a
        // delay follows the one before at once.
        if (i < SpawnDelays.size() && SpawnDelays[i] > 0) co_await Seconds(SpawnDelays[i]);
        StartRoutine(SpawnTrap(m_room->area->basePosition.ToVector2() + RoomPositionOffsets[i]));
    }
}

Routine TrapSpawnerController::SpawnTrap(Vector2 pos) {
    if (PoofVfx) SpawnManager::SpawnVFX(PoofVfx, pos + VfxOffset);
    if (VfxLeadTime > 0) co_await Seconds(VfxLeadTime);
    GameObject* trap = GameObject::Instantiate(Trap, pos);
    auto* controller = trap->GetComponent<BasicTrapController>();
    // Marks the cells for as long as the trap is there; DestroyTrap takes the marks off again.
    if (controller) controller->MarkCells(true);
    if (controller && AdditionalTriggerDelayTime > 0) controller->TemporarilyDisableTrap(AdditionalTriggerDelayTime);
    m_traps.emplace_back(trap);
}

void TrapSpawnerController::DestroyTraps() {
    // When the level itself goes, there is no need for puffs or for routines that outlast it.
    if (!GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel() || GameManager::IsReturningToHub)
        return;
    // The list is emptied in the same step, so a death followed by the destruction doesn't clear
    // the same traps twice. The routines run on the GameManager, because this object may be gone
    // before they end.
    for (const Ref<GameObject>& trap : std::exchange(m_traps, {}))
        if (trap) GameManager::Instance()->StartRoutine(DestroyTrap(this, trap));
}

FreeRoutine TrapSpawnerController::DestroyTrap(Ref<TrapSpawnerController> self, Ref<GameObject> trap) {
    // Whatever comes from self is read before the wait. After it only the trap is used, and that
    // is checked because it may have gone meanwhile.
    if (self->PoofVfx) SpawnManager::SpawnVFX(self->PoofVfx, Vector2(trap->transform()->Position()) + self->VfxOffset);
    if (self->VfxLeadTime > 0) co_await Seconds(self->VfxLeadTime);
    if (!trap) co_return;
    if (const auto* controller = trap->GetComponent<BasicTrapController>()) controller->MarkCells(false);
    trap->Destroy();
}

// An enemy that works like a trap: it acts only while somebody is in its room.
class TrapEnemyConfigurator : public OrvikBehaviour {
public:
    void WhenStarted() override {
        m_parentRoom = GetAbsoluteRoom(transform()->Position());
        m_parentRoom->Entered.Add<&TrapEnemyConfigurator::Activate>(this);
    }

    void EachFrame() override {
        // Entering comes as an event, but leaving is found by asking each frame, so that it sleeps
        // only when the last player is out.
        if (m_isActive && !GameManager::Instance()->IsAnyPlayerInRoom(m_parentRoom)) SetIsActive(false);
    }

private:
    void Activate(PlayerController*) {
        if (!m_isActive) SetIsActive(true);
    }
    void SetIsActive(bool value) {
        m_isActive = value;
        behaviorSpeculator()->SetEnabled(value && !aiActor()->IsHarmlessEnemy);  // once crumbled, it stays so
    }

    bool m_isActive = false;
    Ref<RoomHandler> m_parentRoom;
};
CLASS(TrapEnemyConfigurator, OrvikBehaviour);

/*
 * Scatters traps when the challenge starts, by a roll for each free cell at some distance from a
 * player. Create rolls and CreateOne builds, while s_trap sends each chosen cell on, and
 * CreateOneForNet builds it there without another roll. Both ways add to m_activeTraps, a static
 * list common to all instances, which WhenDestroyed empties.
 */
#include "modes/FlameTrapChallengeModifier.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Random.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "world/explosions/Exploder.h"
#include "world/traps/BasicTrapController.h"

CLASS(FlameTrapChallengeModifier, ChallengeModifier, FlameTrap, ChanceToTrap, TrapChanceDecrementPerFloor);

static DungeonData& Cells() { return *GameManager::Instance()->Dungeon()->data; }
static Vector2 CenterOf(IntVector2 cell) { return cell.ToVector2() + Vector2(0.5f, 0.5f); }

void FlameTrapChallengeModifier::WhenStarted() {
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) return;
    const PlayerController* player = GameManager::Instance()->BestActivePlayer();
    if (!player) return;
    constexpr int kMost = 4;
    // Depth 1 takes nothing off. Depth 4 counts 3 floors, which at 0.005 each lowers 0.2 to 0.185,
    // and from depth 5 on it stays at 0.18.
    const int floors = std::clamp(RunFloor::Current().Depth() - 1, 0, kMost);
    Create(player->CurrentRoom(), static_cast<float>(floors) * TrapChanceDecrementPerFloor, player->CenterPosition());
}

// They stay, but nothing sets them off any more.
void FlameTrapChallengeModifier::WhenDestroyed() {
    // The exchange empties the shared list before the loop, so the next fight starts without old
    // traps.
    for (const Ref<BasicTrapController>& trap : std::exchange(m_activeTraps, {}))
        if (trap) trap->triggerMethod = BasicTrapController::TriggerMethod::Script;
}

static bool IsFree(const RoomHandler& room, IntVector2 place) {
    const CellData* cell = Cells()[place];
    // The loop in Create runs over a rectangle, which can hold cells of other rooms or none at
    // all.
    return cell && cell->parentRoom.Get() == &room && cell->IsPassable() && !cell->containsTrap &&
           !cell->PreventRewardSpawn && !Cells().isTopWall(place.x, place.y);
}

static const WorldEvent<Vector2, std::string> s_trap("CreateFlameTrapsSync", EventPath::FromHost,
                                                     &FlameTrapChallengeModifier::CreateOneForNet);

void FlameTrapChallengeModifier::Create(RoomHandler* targetRoom, float decrement, Vector2 bestPlayerPosition) const {
    constexpr float kSafeDistance = 5;
    const IntVector2 corner = targetRoom->area->basePosition, size = targetRoom->area->dimensions;
    for (int x = corner.x; x < corner.x + size.x; x++) {
        for (int y = corner.y; y < corner.y + size.y; y++) {
            const IntVector2 cell(x, y);
            // The roll comes last, so it is made only for cells that passed the other tests. At
            // 0.2 about one in five of them gets a trap.
            if (Vector2::Distance(CenterOf(cell), bestPlayerPosition) < kSafeDistance || !IsFree(*targetRoom, cell) ||
                Random::Value() >= ChanceToTrap - decrement)
                continue;
            CreateOne(targetRoom, cell);
            s_trap.Tell(cell.ToVector2(), targetRoom->NetGuid);
        }
    }
}

void FlameTrapChallengeModifier::CreateOneForNet(Vector2 targetPos, const std::string& roomNetID) {
    const IntVector2 cell(static_cast<int>(targetPos.x), static_cast<int>(targetPos.y));
    RoomHandler* room = GameManager::GetRoomForNetID(roomNetID);
    // CreateOne writes to the cell without a test, so it must exist.
    if (room && Cells()[cell]) CreateOne(room, cell);
}

// Can be const though it adds to the list, because the list is static.
void FlameTrapChallengeModifier::CreateOne(RoomHandler* room, IntVector2 cell) const {
    GameObject* trap = FlameTrap->InstantiateObject(room, cell - room->area->basePosition, false, false);
    // A trap without this controller is still placed, but it isn't listed and so isn't switched
    // off at the end.
    if (auto* controller = trap ? trap->GetComponent<BasicTrapController>() : nullptr)
        m_activeTraps.push_back(controller);
    Exploder::DoRadialMinorBreakableBreak(CenterOf(cell), 1);
    // Makes IsFree refuse the cell from now on.
    Cells()[cell]->containsTrap = true;
}

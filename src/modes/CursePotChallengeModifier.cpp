/*
 * Fills each room with pots once. At the start and in each frame VisitRoom looks up the room of
 * the acting player, and a room not yet in m_rooms is recorded and handed to PlacePots. A vice
 * client in multiplayer skips all this and gets its pots through the s_pot event. Places travel
 * relative to the corner of the room, as InstantiateObject takes them here.
 */
#include "modes/CursePotChallengeModifier.h"

#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(CursePotChallengeModifier, ChallengeModifier, CursePot, RoughAreaPerCursePot);

void CursePotChallengeModifier::WhenStarted() { VisitRoom(); }
void CursePotChallengeModifier::EachFrame() { VisitRoom(); }

void CursePotChallengeModifier::VisitRoom() {
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) return;
    const PlayerController* player = PlayerInAction();
    RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    // Recorded before the pots are placed, so a room where no place was found isn't tried again.
    if (!room || std::ranges::find(m_rooms, Ref(room)) != m_rooms.end()) return;
    m_rooms.push_back(room);
    PlacePots(room);
}

static bool IsFarFromPlayers(IntVector2 cell) {
    constexpr float kDistance = 8;
    const Vector2 center = cell.ToVector2() + Vector2(0.5f, 0.5f);
    return std::ranges::all_of(GameManager::Instance()->AllPlayers(), [&](const Ref<PlayerController>& player) {
        return Vector2::Distance(center, player->CenterPosition()) >= kDistance;
    });
}

static CellData* FindPlace(const RoomHandler& room) {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const std::optional<IntVector2> found =
        room.GetRandomAvailableCell(IntVector2::One(), CellTypes::FLOOR, false, IsFarFromPlayers);
    CellData* cell = found ? data[*found] : nullptr;
    // The trap flag also rules out cells that got a pot earlier in the same loop, since PlacePots
    // sets it.
    const bool isFree = cell && cell->parentRoom.Get() == &room && cell->IsPassable() && !cell->containsTrap &&
                        !data.isTopWall(found->x, found->y);
    return isFree ? cell : nullptr;
}

static const WorldEvent<std::string, Vector2> s_pot(
    "CreateCursedBucketSync", EventPath::FromHost, [](const std::string& roomNetID, Vector2 place) {
        const auto* modifier = FindFirst<CursePotChallengeModifier>(true);
        RoomHandler* room = GameManager::GetRoomForNetID(roomNetID);
        const IntVector2 cell(static_cast<int>(place.x), static_cast<int>(place.y));
        if (modifier && room) modifier->CursePot->InstantiateObject(room, cell, false, false);
    });

void CursePotChallengeModifier::PlacePots(RoomHandler* room) const {
    // Whole division: 120 cells at 50 a pot give 2, and 30 cells give 0, raised to 1.
    // RoughAreaPerCursePot must not be 0.
    const int count = std::max(1, static_cast<int>(room->roomCellsWithoutExits.size()) / RoughAreaPerCursePot);
    for (int i = 0; i < count; i++) {
        CellData* cell = FindPlace(*room);
        // A failed pick uses up its turn, so a crowded room gets fewer pots.
        if (!cell) continue;
        cell->containsTrap = true;
        // A cell at (42, 17) in a room whose corner is (40, 10) becomes (2, 7).
        const IntVector2 place = cell->position - room->area->basePosition;
        CursePot->InstantiateObject(room, place, false, false);
        s_pot.Tell(room->NetGuid, place.ToVector2());
    }
}

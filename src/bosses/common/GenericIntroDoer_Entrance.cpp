/*
 * Works out where players come into the boss's room and puts them there. FindEntrance turns a
 * player's position into a door cell and a walking direction. HandlePlayerWalkIn uses these to let
 * the players walk in, while PlaceInRoom turns them into starting positions and warps the own
 * player to one. BossEntrance keeps the state of both ways.
 */
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"

std::optional<GenericIntroDoer::Entrance> GenericIntroDoer::FindEntrance(PlayerController* enterer,
                                                                         const RoomHandler* from) const {
    constexpr float kMaxDistance = 10;
    // An exit joins two rooms and has a door cell on either side; this picks the one on the boss
    // room's side.
    auto nearDoorCell = [this](const RuntimeExitDefinition* exit) {
        return exit->upstreamRoom == m_room ? exit->GetUpstreamNearDoorPosition()
                                            : exit->GetDownstreamNearDoorPosition();
    };
    const RuntimeExitDefinition* entrance = nullptr;
    // Starting at the limit drops farther doors at once. With doors at 12, 7 and 4 units, the
    // first is passed over, the second taken and then replaced by the third.
    float nearest = kMaxDistance;
    for (PrototypeRoomExit* exit : m_room->area->instanceUsedExits) {
        const Ref<RuntimeRoomExitData>* local = m_room->area->exitToLocalDataMap.Find(exit);
        const Ref<RuntimeExitDefinition>* definition = local ? m_room->exitDefinitionsByExit.Find(*local) : nullptr;
        if (!definition || !*definition) continue;
        float distance = Vector2::Distance(nearDoorCell(*definition).ToCenterVector2(), enterer->CenterPosition());
        if (distance > nearest) continue;
        nearest = distance;
        entrance = *definition;
    }
    // Nobody stands near a door, for instance after a warp, so the exit towards the room they came
    // from has to do.
    if (!entrance && from) entrance = m_room->GetExitDefinitionForConnectedRoom(from);
    if (!entrance) return std::nullopt;
    // Seen from the room the exit points outwards, while the players walk inwards: through a door
    // in the north they go south.
    DungeonDataDirection direction = DungeonData::InvertDirection(entrance->GetDirectionFromRoom(m_room));
    IntVector2 cell = nearDoorCell(entrance);
    if (m_specificIntroDoer) cell = m_specificIntroDoer->OverrideExitBasePosition(direction, cell);
    return Entrance{direction, cell};
}

void GenericIntroDoer::HandlePlayerWalkIn(PlayerController* leadPlayer) {
    // BeginWalkIn is asked first, so it is called even without a room or a player. SkipWalkIn
    // calls it ahead of time to use up the walk.
    if (!m_entrance.BeginWalkIn() || !m_room || !leadPlayer) return;
    const RoomHandler* from = BossEntrance::RoomTheyCameFrom(m_room);
    if (std::optional<Entrance> entrance = from ? FindEntrance(leadPlayer, from) : std::nullopt)
        m_entrance.WalkIn(leadPlayer, entrance->direction, entrance->cell);
}

void GenericIntroDoer::SetBossRoomPoint(PlayerController* enterer) {
    if (std::optional<Entrance> entrance =
            enterer ? FindEntrance(enterer, BossEntrance::RoomTheyCameFrom(m_room)) : std::nullopt)
        m_entrance.SetStartingPositions(entrance->direction, entrance->cell);
}

// In a game for two time goes on, so that nobody walks in.
void GenericIntroDoer::PlaceInRoom(PlayerController* enterer) {
    constexpr float kLockTime = 1;
    PlayerController* player = OwnPlayer();
    // Has to run before the starting positions are read. If no entrance is found and none were set
    // earlier, the player stays put.
    SetBossRoomPoint(enterer);
    if (const auto& places = m_entrance.StartingPositions())
        player->WarpToPoint(player->FindPlaceAt(places->front()), true);
    else
        Log::Message("BOSS房间计算点失败,主角未执行跳跃逻辑");
    player->lockTimer = kLockTime;
    // Whoever comes from far away would fly over half the floor, while his partner fights already.
    if (!m_camera || m_camera->PointIsVisible(player->CenterPosition())) return;
    m_camera->ForceToPlayerPosition(player);
    // Without this the override would still hold the place where TakeCamera found the camera, and
    // pull it back there.
    m_camera->OverridePosition = m_camera->transform()->Position();
}

#include "dungeon/rooms/ShutRoomWatch.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(ShutRoomWatch, Component);

bool ShutRoomWatch::IsShut(const RoomHandler& room) {
    return room.IsSealed() || (!room.connectedDoors.empty() &&
                               std::ranges::all_of(room.connectedDoors, [](const DungeonDoorController* door) {
                                   return door && door->IsSealed() && !door->IsBossDoor();
                               }));
}

// Null unless a living player of this device can't get out. Lessons and talks take as long as they take.
static RoomHandler* FindPrison() {
    GameManager* game = GameManager::InLevel();
    if (!game || game->InTutorial) return nullptr;
    const PlayerController* player = LeadingPlayer();
    if (!player || player->healthHaver()->IsDead() || player->IsTalking || GameManager::IsBossIntro) return nullptr;
    RoomHandler* room = player->CurrentRoom();
    const bool leadsDown = !player->LevelToLoadOnPitfall.empty() || (room && room->TargetPitfallRoom);
    if (!room || leadsDown) return nullptr;
    const bool isFightWithoutDoors =
        room->CompletelyPreventLeaving && room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear);
    return ShutRoomWatch::IsShut(*room) || isFightWithoutDoors ? room : nullptr;
}

static float PatienceWith(const RoomHandler& room) {
    constexpr float kWithoutEnemies = 30, kWithEnemies = 90, kWithBoss = 300;  // whom nobody shall sit out
    if (!room.HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear)) return kWithoutEnemies;
    return room.HaveBoss() ? kWithBoss : kWithEnemies;
}

// Something has carried him off, and his partner fights on behind the doors.
static bool IsShutOut() {
    const PlayerController* partner = GameManager::Instance()->GetOtherPlayer(LeadingPlayer());
    return PlaysOn(partner) && partner->IsInCombat();
}

// Who is left in it needn't be beaten any more, else it would shut again. Whatever else waits for the victory, such as
// a gate, gives way, too.
static void EndFight(RoomHandler& room) {
    for (AIActor* enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        enemy->IgnoreForRoomClear = true;
    room.GoOnAsWon();
}

static const WorldEvent<std::string> s_endFight("RoomFightEnds", EventPath::ToOthers, [](const std::string& netGuid) {
    if (RoomHandler* room = GameManager::GetRoomForNetID(netGuid)) EndFight(*room);
});

static void Open(RoomHandler& room) {
    std::string left;
    for (const AIActor* enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        left += (left.empty() ? "" : ", ") + enemy->Name();
    const bool isShutOut = left.empty() && IsShutOut();
    if (isShutOut)
        Log::Message("{0} opens, so that whoever waits there finds back to the fight", room.GetRoomName());
    else if (left.empty())
        Log::Error("{0} was shut for nothing, and opens by itself", room.GetRoomName());
    else  // the players may have left them alone
        Log::Warning("{0} opens by itself, though {1} would keep it shut", room.GetRoomName(), left);
    if (!isShutOut) {
        s_endFight.Tell(room.NetGuid);
        EndFight(room);
    }
    room.npcSealState = RoomHandler::NPCSealState::SealNone;
    room.SetIsSealed();  // some of its doors may be so by themselves
    room.UnsealRoom(true);
    if (!ShutRoomWatch::IsShut(room)) return;
    for (DungeonDoorController* door : room.connectedDoors)
        if (door) door->DoUnseal(&room);
}

void ShutRoomWatch::EachFrame() {
    RoomHandler* room = FindPrison();
    if (std::exchange(m_room, room) != room) m_enemies = -1;
    if (!room) return;
    if (HasFightGoneOn(*room)) m_stillTime = 0;
    m_stillTime += OrvikTime::DeltaTime();
    if (m_stillTime < PatienceWith(*room)) return;
    m_stillTime = 0;
    Open(*room);
}

bool ShutRoomWatch::HasFightGoneOn(const RoomHandler& room) {
    float health = 0;
    for (const AIActor* enemy : room.ActiveEnemies())
        if (enemy && enemy->healthHaver()) health += enemy->healthHaver()->GetCurrentHealth();
    const int enemies = room.GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All);
    const bool isSame = std::exchange(m_enemies, enemies) == enemies && health >= m_leastHealth;
    if (!isSame) m_leastHealth = health;
    return !isSame;
}

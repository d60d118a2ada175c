/*
 * Finds the rooms of the current floor, sends script events to what stands in them, and holds a
 * few seeded and timed helpers. Rooms are numbered by their position and not by their place in the
 * dungeon's list, and GetTargetRoomIndex and GetRoomFromIndex undo each other. Without a floor the
 * room queries answer with an empty list, -1 or null. A room broadcast without a target goes to
 * the room of the best active player.
 */
#include "core/OrvikRandom.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/math/Random.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunKeeper.h"
#include "run/StaticReferenceManager.h"
#include "text/TalkDoerLite.h"

static std::span<const Ref<RoomHandler>> RoomsOf(Dungeon* dungeon) {
    // The span looks into the dungeon's own list, so it must not be kept beyond a change of that
    // list or of the floor.
    if (!dungeon || !dungeon->data) return {};
    return dungeon->data->rooms;
}

// Gives one entry per room in the order of the dungeon's list. These positions don't match the
// indexes that SortRoomHandler leads to.
std::vector<bool> GameManager::GetCurrentLayerRoomPassedList() {
    std::vector<bool> passed;
    // Whoever lives is met again.
    for (const Ref<RoomHandler>& room : RoomsOf(Dungeon()))
        passed.push_back((room->IsVisible() || room->isReconnectAndvisited) && RunKeeper::IsWon(*room));
    return passed;
}

std::vector<RoomHandler*> GameManager::SortRoomHandler() {
    std::span<const Ref<RoomHandler>> rooms = RoomsOf(Dungeon());
    std::vector<RoomHandler*> sorted(rooms.begin(), rooms.end());
    // Sorts by x, then by y: (5,4), (2,9), (5,1) become (2,9), (5,1), (5,4). Rooms at the same
    // position keep their order in the list.
    std::ranges::stable_sort(sorted, {}, [](const RoomHandler* room) {
        return std::pair(room->area->basePosition.x, room->area->basePosition.y);
    });
    return sorted;
}

int GameManager::GetTargetRoomIndex(const RoomHandler* target) {
    std::vector<RoomHandler*> sorted = SortRoomHandler();
    auto found = std::ranges::find(sorted, target);
    return found == sorted.end() ? -1 : static_cast<int>(found - sorted.begin());
}

RoomHandler* GameManager::GetRoomFromIndex(int index) {
    std::vector<RoomHandler*> sorted = SortRoomHandler();
    // The -1 that GetTargetRoomIndex gives for an unknown room leads to null here.
    return index >= 0 && index < std::ssize(sorted) ? sorted[index] : nullptr;
}

RoomHandler* GameManager::GetRoomForNetID(const std::string& netGuid) {
    for (const Ref<RoomHandler>& room : RoomsOf(Instance()->Dungeon()))
        if (room->NetGuid == netGuid) return room;
    return nullptr;
}

void GameManager::BroadcastRoomFsmEvent(const std::string& eventName) {
    if (PlayerController* player = Instance()->BestActivePlayer())
        BroadcastRoomFsmEvent(eventName, player->CurrentRoom());
}

void GameManager::BroadcastRoomFsmEvent(const std::string& eventName, RoomHandler* targetRoom) {
    if (!targetRoom) return;
    for (ScriptrailFsm* fsm : targetRoom->GetComponentsAbsoluteInRoom<ScriptrailFsm>()) fsm->SendEvent(eventName);
}

void GameManager::BroadcastRoomTalkDoerFsmEvent(const std::string& eventName) {
    // Some talk themselves away, or bring others in.
    for (const Ref<TalkDoerLite>& npc : std::vector(StaticReferenceManager::AllNpcs)) {
        // Asked again for each NPC, since an event sent before may have changed who is active or
        // where he is.
        PlayerController* player = Instance()->BestActivePlayer();
        if (npc && player && npc->ParentRoom() == player->CurrentRoom()) npc->SendScriptrailEvent(eventName);
    }
}

std::array<DungeonDataDirection, 6> GameManager::GetRedudizaruzIvuSolution() {
    // Offline the stored device number is the seed, so the solution stays the same from run to run
    // as long as that number does.
    int seed = GameNetPortal::IsMultiplayerMode() ? OrvikRandom::OrvikRandomSeed : GetHashByComputerID();
    Log::Message("[GetRedudizaruzIvuSolution 随机种子]{0}", seed);
    static constexpr DungeonDataDirection kWays[] = {DungeonDataDirection::NORTH, DungeonDataDirection::EAST,
                                                     DungeonDataDirection::SOUTH, DungeonDataDirection::WEST};
    RandomGenerator random(seed);
    std::array<DungeonDataDirection, 6> solution;
    for (DungeonDataDirection& step : solution) {
        int way = random.Next(0, 4);
        // A 3 in the first step is drawn again from 0 to 2. The extra draw shifts the later steps,
        // so changing the number or order of draws changes the solution for a given seed.
        if (&step == &solution.front() && way == 3) way = random.Next(0, 3);  // the first step isn't back to the west
        step = kWays[way];
    }
    return solution;
}

int GameManager::GetHashByComputerID() {
    // This is a reference into the stats, so the number found for -1 is stored there and later
    // calls reuse it.
    int& hash = GameStatsManager::Instance()->savedSystemHash;
    if (hash == -1) hash = PlayerService::DeviceNumber();
    return hash;
}

void GameManager::LaunchTimedEvent(float allowedTime, std::function<void(bool)> valueSetter) {
    StartRoutine(HandleCustomTimer(allowedTime, std::move(valueSetter)));
}

// Both parameters are taken by value because the routine outlives the call that started it.
// Whatever the setter refers to must still exist when the time is up.
Routine GameManager::HandleCustomTimer(float allowedTime, std::function<void(bool)> valueSetter) {
    valueSetter(true);
    co_await GameSeconds(allowedTime);
    valueSetter(false);
}

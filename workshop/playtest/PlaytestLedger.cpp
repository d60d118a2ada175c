/*
 * Writes down in words what a floor holds, so that the logs of two peers can be compared. Update
 * looks twice a second while both players are there and adds a state when the text differs from
 * the last one. Close logs the last state and those that the other peer may still have been in,
 * and then empties the list for the next floor. Look can be called by itself, but needs a
 * NetLevelSyncProcess.
 */
#include "playtest/PlaytestLedger.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "net/NetLevelSyncProcess.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MinorBreakable.h"
#include "world/secrets/SecretRoomManager.h"

// A number for each room, in the order that both peers know; nothing where it is 0. What players have brought
// themselves belongs to no room.
static std::string List(const std::map<int, int>& numbers) {
    // Rooms {-1: 2, 0: 3, 2: 0, 4: 1} become " 0:3 4:1". The map sorts by room, so equal numbers
    // give equal text.
    std::string text;
    for (const auto& [room, number] : numbers)
        if (room >= 0 && number > 0) text += Format(" {0}:{1}", room, number);
    return text;
}

template <class Thing, class Condition>
static std::string Count(const NetLevelSyncProcess& rooms, Condition counts) {
    std::map<int, int> numbers;
    // Things are counted under their room's shared index, so the order in which they are found
    // doesn't matter.
    for (const Thing* thing : FindAll<Thing>(true))
        if (counts(*thing)) ++numbers[rooms.GetRoomIndex(thing->NetRoom)];
    return List(numbers);
}

static bool IsWhole(const KickableObject& barrel) {
    const auto* breakable = barrel.GetComponent<MinorBreakable>();
    // A barrel without a MinorBreakable isn't counted.
    return breakable && !breakable->IsBroken();
}

std::string PlaytestLedger::Look(const DungeonData& floor) {
    const NetLevelSyncProcess& rooms = *NetLevelSyncProcess::DirectInstance;
    std::map<int, int> enemies, secrets;
    for (const Ref<RoomHandler>& room : floor.rooms)
        secrets[rooms.GetRoomIndex(room->NetGuid)] = room->secretRoomManager && !room->secretRoomManager->IsOpen();
    for (const Ref<RoomHandler>& room : floor.rooms)
        enemies[rooms.GetRoomIndex(room->NetGuid)] =
            static_cast<int>(room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All).size());
    return Format("{0}, {1} rooms, enemies{2}, tables{3}, flipped{4}, barrels{5}, walled up{6}",
                  GameManager::CurrentLevelName, floor.rooms.size(), List(enemies),
                  Count<FlippableCover>(rooms, [](const auto& table) { return !table.IsBroken(); }),
                  Count<FlippableCover>(rooms, [](const auto& table) { return table.IsFlipped(); }),
                  Count<KickableObject>(rooms, IsWhole), List(secrets));
}

// Names explain a difference in the log but start no new state. An empty entry is named too, since
// Look counts it.
static std::string NameEnemies(const DungeonData& floor) {
    std::string names;
    for (const Ref<RoomHandler>& room : floor.rooms)
        for (const AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
            names += Format(" {0}:{1}", NetLevelSyncProcess::DirectInstance->GetRoomIndex(room->NetGuid),
                            enemy ? enemy->Name() : "nobody");
    return names;
}

void PlaytestLedger::Update(const PlaytestSight& sight) {
    constexpr int kPause = 30;
    if (!sight.hero || !sight.partner || !NetLevelSyncProcess::DirectInstance || PlaytestClock::Now() % kPause != 0)
        return;
    const bool isHeroDead = sight.hero->healthHaver()->IsDead(), isPartnerDead = sight.partner->healthHaver()->IsDead();
    if (isHeroDead && isPartnerDead) return;  // time stands still, sooner for one than for the other
    m_enemies = NameEnemies(*sight.floor);
    // Doesn't say who is dead, so the text is the same whichever of the two it is.
    const std::string floor = Look(*sight.floor) + (isHeroDead || isPartnerDead ? ", somebody is dead" : "");
    // Moves on even when nothing has changed, since Close measures from here how long the last
    // state has stood.
    m_lastFrame = PlaytestClock::Now();
    if (m_states.empty() || m_states.back().floor != floor) m_states.push_back({floor, m_lastFrame});
}

// What has changed last may still be on its way to the partner. One who has left heard nothing in the end: on a bad
// line it takes half a minute until he is missed, while the other one plays on.
void PlaytestLedger::Close() {
    constexpr int kOnItsWay = 120, kUntilMissed = 2000;  // frames
    if (m_states.empty()) return;
    const int unheard = GameNetPortal::IsNet_1_Player_Game() ? kUntilMissed : kOnItsWay;
    Log::Message("Left behind:{0}", m_enemies);
    Log::Message("Playtest: agreed: {0}", m_states.back().floor);
    // With states since 0, 900 and 1020 and the last look at 1050, the third is 30 frames old, so
    // the second is logged too. That one is 150 old: a limit of 120 ends here, one of 2000 goes on
    // to the first.
    for (size_t i = m_states.size() - 1; i > 0 && m_lastFrame - m_states[i].since < unheard; --i)
        Log::Message("Playtest: just before: {0}", m_states[i - 1].floor);
    // The first state is so new that the partner may not have had any yet.
    if (m_lastFrame - m_states.front().since < kOnItsWay) Log::Message("Playtest: just before: arriving");
    m_states.clear();
}

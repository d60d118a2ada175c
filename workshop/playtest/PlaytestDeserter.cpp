/*
 * Waits in each sealed fight for a random moment, then takes the hero out of it in one of four
 * ways. Leave is a small state machine: it draws the time when the room changes, sets m_isLeaving
 * when it acts, and notes the room as left once the fight is seen to be over. TellFloor then
 * reports on the rooms noted and forgets them.
 */
#include "playtest/PlaytestDeserter.h"

#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestSight.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"

using Style = PlayerController::EscapeSealedRoomStyle;

// --- The ways ---

static void DieAndBeSaved(const PlaytestSight& sight) {
    GameObject* rope = OrvikResources::Load("Items/Rope");
    if (!sight.hero->HasPassiveItem(rope->GetComponent<PickupObject>()->PickupObjectId))
        LootEngine::TryGivePrefabToPlayer(rope, sight.hero, true);
    HealthHaver& health = *sight.hero->healthHaver();
    // Both are set before the blow, so that a single point of damage is enough to kill.
    health.minimumHealth = 0;
    health.NextShotKills = true;
    health.ApplyDamage(1, {}, "fate");
}

static constexpr std::pair<const char*, void (*)(const PlaytestSight& sight)> kWays[] = {
    {"by a rope", [](const PlaytestSight& sight) { sight.hero->EscapeRoom(Style::ESCAPE_SPIN, true); }},
    {"by a death", &DieAndBeSaved},
    {"by a wrong button",
     [](const PlaytestSight& sight) {
         sight.hero->EscapeRoom(Style::TELEPORTER, true, GameManager::Instance()->Dungeon()->data->Entrance);
     }},
    {"in a hand",
     [](const PlaytestSight& sight) { sight.hero->RespawnInPreviousRoom(false, Style::GRASP_MASTER, true); }},
};

// --- When ---

static bool IsInFight(const PlaytestSight& sight) {
    return sight.room && sight.room->IsSealed() && !sight.room->CompletelyPreventLeaving && sight.hero->IsInCombat() &&
           sight.hero->AcceptingAnyInput() && !GameManager::IsBossIntro && !BossKillCam::BossDeathCamRunning;
}

void PlaytestDeserter::Leave(const PlaytestSight& sight) {
    constexpr int kSoonest = 30, kLatest = 600, kPause = 120;
    const bool isInFight = IsInFight(sight);
    // Only a later call can tell that it worked. m_room still holds the room of the fight, while
    // sight.room may already be another.
    if (m_isLeaving && !isInFight) {
        m_isLeaving = false;
        m_left.push_back(m_room);
        ++m_way;
    }
    // A room that he has left once is his to win, so he stays the next time.
    if (!isInFight || std::ranges::find(m_left, Ref<RoomHandler>(sight.room)) != m_left.end()) return;
    if (m_room != sight.room) {
        m_room = sight.room;
        // Between half a second and ten seconds from now.
        m_time = PlaytestClock::Now() + m_random.Next(kSoonest, kLatest);
    }
    if (PlaytestClock::Now() < m_time) return;
    // If he is still in the fight two seconds later he tries again, and in the same way, since
    // m_way moves on only after a success.
    m_time = PlaytestClock::Now() + kPause;  // something may have prevented it
    // The seed sets the first way: seed 6 begins with 6 % 4 = 2, the wrong button, and the hand
    // follows.
    const auto& [name, leave] = kWays[m_way % std::size(kWays)];
    Log::Message("Playtest: {0} s leaves {1} {2}", PlaytestClock::Now() / 60, sight.room->GetRoomName(), name);
    m_isLeaving = true;
    leave(sight);
}

void PlaytestDeserter::TellFloor() {
    // The exchange empties the list, so that the next floor starts with none.
    for (const Ref<RoomHandler>& room : std::exchange(m_left, {}))
        Log::Message("Playtest: {0} s {1} was {2}", PlaytestClock::Now() / 60, room->GetRoomName(),
                     room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear) ? "left open" : "won after all");
}

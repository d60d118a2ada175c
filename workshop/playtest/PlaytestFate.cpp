/*
 * Kills the hero of a playtest on purpose, either at a random time or in a named moment such as a
 * fall into a pit. Strike is meant to run frame by frame: it plans a blow as a clock time in
 * m_strike, where zero means that none is planned, and Kill deals it once that time has come. A
 * named moment is looked up in a table of checks, two of which also bring the moment about.
 * BeginFloor readies a named blow again for the next floor.
 */
#include "playtest/PlaytestFate.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "bosses/common/BossKillCam.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/core/Value.h"
#include "engine/platform/DateTime.h"
#include "engine/scene/Scene.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestSight.h"
#include "run/GameManager.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"
#include "world/carts/MineCartController.h"
#include "world/elevators/ElevatorDepartureController.h"

static constexpr int kFramesPerSecond = 60;

// --- The moments ---

static bool IsIn(const ElevatorDepartureController& elevator, const PlayerController* player) {
    // A missing player counts as inside, so a hero without a partner can leave too.
    return !player || elevator.GetDistanceToPlayer(player->specRigidbody()) <= 0;
}

static bool AreLeaving(const PlaytestSight& sight) {
    auto* elevator = FindFirst<ElevatorDepartureController>();
    return elevator && IsIn(*elevator, sight.hero) && IsIn(*elevator, sight.partner);
}

// One sealed room of the two is enough, whichever side the partner is on. False while either room
// is unknown.
static bool IsPartnerBehindDoor(const PlaytestSight& sight) {
    const RoomHandler* other = sight.partner ? sight.partner->CurrentRoom() : nullptr;
    return other && sight.room && other != sight.room && (other->IsSealed() || sight.room->IsSealed());
}

static bool IsBossNearDeath(const PlaytestSight& sight) {
    return std::ranges::any_of(sight.enemies, [](const AIActor* enemy) {
        const HealthHaver* health = enemy->healthHaver();
        return health->IsBoss() && health->GetCurrentHealthPercentage() < 0.05f;
    });
}

static bool IsTalkingOrReading(const PlaytestSight& sight) {
    const auto* book = DezavazovivController::HasInstance() ? DezavazovivController::Instance() : nullptr;
    return sight.hero->IsTalking || GameUIRoot::Instance()->DisplayingConversationBar() || (book && book->IsOpen());
}

// Every ten seconds, for all programs in one step.
static bool IsTheTime(const PlaytestSight&) { return DateTime::UnixMilliseconds() / 1000 % 10 == 0; }

// The fall is what kills him there.
static bool FallsIntoPit(const PlaytestSight& sight) {
    if (sight.hero->IsFalling()) return true;
    // Tries once a second at most, and only while he takes input.
    if (!sight.room || !sight.hero->AcceptingAnyInput() || PlaytestClock::Now() % kFramesPerSecond != 0) return false;
    for (IntVector2 cell : sight.room->roomCellsWithoutExits) {
        const CellData* data = sight.floor->GetCellSafe(cell);
        if (!data || data->type != CellType::PIT || data->fallingPrevented) continue;
        // Still returns false afterwards: the moment begins on a later frame, when IsFalling tells
        // that he really falls.
        sight.hero->WarpToPoint(cell.ToCenterVector2());
        break;
    }
    return false;
}

// Works like FallsIntoPit: puts him into the first empty cart of the room, and holds only once he
// sits in it.
static bool Rides(const PlaytestSight& sight) {
    if (sight.hero->IsInMinecart()) return true;
    if (!sight.room || !sight.hero->AcceptingAnyInput() || PlaytestClock::Now() % kFramesPerSecond != 0) return false;
    for (MineCartController* cart : sight.room->GetComponentsInRoom<MineCartController>()) {
        if (cart->occupation != MineCartController::CartOccupationState::EMPTY) continue;
        cart->Interact(sight.hero);
        break;
    }
    return false;
}

using Moment = bool (*)(const PlaytestSight& sight);

// The names that CheckMoment accepts. "arriving" holds at once, so its blow is planned on the
// first frame that asks.
static constexpr std::pair<const char*, Moment> kMoments[] = {
    {"pit", &FallsIntoPit},         {"cart", &Rides},
    {"door", &IsPartnerBehindDoor}, {"intro", [](const PlaytestSight&) { return GameManager::IsBossIntro; }},
    {"blow", &IsBossNearDeath},     {"victory", [](const PlaytestSight&) { return BossKillCam::BossDeathCamRunning; }},
    {"leaving", &AreLeaving},       {"arriving", [](const PlaytestSight&) { return true; }},
    {"menu", &IsTalkingOrReading},  {"both", &IsTheTime},
};

static Moment Find(const std::string& name) {
    auto moment = std::ranges::find(kMoments, name, [](const auto& entry) { return entry.first; });
    if (moment == std::end(kMoments)) throw DataError{Format("Nobody is doomed to die in a '{0}'", name)};
    return moment->second;
}

// Throws a DataError for an unknown name. An empty one is valid and means a blow at any time.
void PlaytestFate::CheckMoment(const std::string& moment) {
    if (!moment.empty()) Find(moment);
}

// --- The blow ---

PlaytestFate::PlaytestFate(const std::string& moment, RandomGenerator random) : m_moment(moment), m_random(random) {}

// A blow that was meant for a moment of the last floor comes too late.
void PlaytestFate::BeginFloor() {
    m_isDone = false;
    if (!m_moment.empty()) m_strike = 0;
}

void PlaytestFate::Strike(const PlaytestSight& sight) {
    const HealthHaver& health = *sight.hero->healthHaver();
    if (GameManager::Instance()->IsFoyer() || health.IsDead()) {
        // The exchange clears the plan on the first frame of death, so the kill is logged once,
        // and a hero who lives again without a named moment gets a new time.
        if (std::exchange(m_strike, 0) == 0 || m_moment.empty() || !health.IsDead()) return;
        // Keeps a revived hero from being struck again before the next BeginFloor.
        m_isDone = true;
        Log::Message("Playtest: {0} s killed in the moment '{1}'", PlaytestClock::Now() / kFramesPerSecond, m_moment);
    } else if (m_moment.empty()) {
        StrikeAnywhere(sight);
    } else if (!m_isDone) {
        StrikeInMoment(sight);
    }
}

// NextShotKills is what makes a single point of damage deadly. The plan stays until death is seen,
// so a blow that didn't kill is repeated on the next frame.
void PlaytestFate::Kill(const PlaytestSight& sight) {
    HealthHaver& health = *sight.hero->healthHaver();
    health.NextShotKills = true;
    health.ApplyDamage(1, {}, "fate");
}

// As soon as he can be hurt at all, be it in a doorway or beside a dead boss.
void PlaytestFate::StrikeAnywhere(const PlaytestSight& sight) {
    constexpr int kSoonest = 20 * kFramesPerSecond, kLatest = 150 * kFramesPerSecond;
    // Drawn once and kept: at frame 600, a draw of 1200 sets the blow for frame 1800, thirty
    // seconds on the clock.
    if (m_strike == 0) m_strike = PlaytestClock::Now() + m_random.Next(kSoonest, kLatest);
    if (PlaytestClock::Now() >= m_strike) Kill(sight);
}

// Sooner or later in it.
void PlaytestFate::StrikeInMoment(const PlaytestSight& sight) {
    constexpr int kLatest = 60;
    if (m_strike == 0) {
        // Asked only until the blow is planned. If the moment begins at frame 600 and 45 is drawn,
        // the blow falls at frame 645, even if the moment has passed by then.
        if (!Find(m_moment)(sight)) return;
        m_strike = PlaytestClock::Now() + m_random.Next(0, kLatest);
    }
    if (PlaytestClock::Now() >= m_strike) Kill(sight);
}

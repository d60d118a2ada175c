/*
 * Follows a playtest frame by frame, keeps count of what was achieved, and names the first thing
 * that has gone wrong. Check is the entry: with a hero it first updates the counts and the
 * progress, then runs the single checks, and returns the first text that isn't empty. Most limits
 * work by a stamp: a member holds the last frame in which all was well, and the fault comes when
 * that lies too far back. BeginFloor has to be called for a new floor, because it opens the room
 * count that CountThings fills and restarts the clocks for sounds and frame times.
 */
#include "playtest/PlaytestWatch.h"

#include <chrono>
#include <ctime>
#include <fstream>

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/AudioRecord.h"
#include "engine/gfx/Display.h"
#include "engine/input/InputScript.h"
#include "engine/scene/FrameTimes.h"
#include "items/active/PlayerItem.h"
#include "net/PlayerStateNbe.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

static constexpr int kFramesPerSecond = 60;
// The build for the tests takes far more of both time and memory.
#if __has_feature(address_sanitizer)
static constexpr bool kMeasures = false;
#else
static constexpr bool kMeasures = true;
#endif
// Software that draws takes more, too.
static bool Measures() { return kMeasures && Display::Kind() != DisplayKind::Offscreen; }

// Of the main thread, so that other programs don't count. Takes a while to ask.
static double ProcessorTime() {
    // This clock stands still while the thread sleeps or waits, so it can't advance faster than
    // the time that passes.
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

void PlaytestWatch::BeginFloor(const PlaytestSight& sight) {
    // CountThings writes into the last entry, so this has to be there before rooms can be counted.
    m_rooms.emplace_back();
    m_tally.CloseFloor();
    // Zero tells CheckFrameTime that the floor is new: it logs the loading time and grants the
    // settling frames again.
    m_framesInGame = 0;
    m_floorStart = Time::UnscaledTime();
    m_lastSeen = PlaytestClock::Now();
    NoteProgress();
}

// Of a hero who has died in a fight, too.
void PlaytestWatch::CloseFloor() {
    m_tally.CloseFloor();
    // A name in m_boss means that NoteBoss has made m_duel. Without one there may be no duel to
    // close.
    if (!m_boss.empty()) m_duel->Close(m_boss);
}

void PlaytestWatch::NoteProgress() { m_lastProgress = PlaytestClock::Now(); }

std::string PlaytestWatch::Check(const PlaytestSight& sight) {
    constexpr int kPatience = 60 * kFramesPerSecond, kMemoryPause = 600;
    if (sight.hero) {
        // These four come before the checks, so that a fault found in this frame doesn't keep its
        // hits and progress from being counted.
        CountThings(sight);
        NoteHits(sight);
        m_tally.Update(sight);
        LookForProgress(sight);
        if (std::string fault = CheckPartner(sight); !fault.empty()) return fault;
        if (std::string fault = CheckSounds(); !fault.empty()) return fault;
        if (std::string fault = CheckView(sight); !fault.empty()) return fault;
        if (std::string fault = CheckDoorways(sight); !fault.empty()) return fault;
    }
    if (std::string fault = CheckCrowd(); !fault.empty()) return fault;
    if (Measures()) {
        if (std::string fault = isTimed ? CheckFrameTime(sight) : ""; !fault.empty()) return fault;
        // At 60 frames a second this is every ten seconds.
        if (PlaytestClock::Now() % kMemoryPause == 0)
            if (std::string fault = CheckMemory(); !fault.empty()) return fault;
    }
    // 3600 frames, or one minute. The text then depends on what he was stuck in: no hero at all, a
    // sealed room, or anything else.
    if (FramesWithoutProgress() < kPatience) return {};
    if (!sight.hero) return "nothing goes on without a hero";
    return sight.room && sight.room->IsSealed() ? "the room stays sealed" : "no progress for a minute";
}

std::string PlaytestWatch::Place(const PlaytestSight& sight) {
    const GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    if (!sight.hero)
        return game && game->IsLoadingLevel() ? "while loading " + GameManager::CurrentLevelName : "in no floor";
    return Format("on {0} in {1} at {2}", GameManager::CurrentLevelName,
                  sight.room ? sight.room->GetRoomName() : "no room", sight.cell.ToString());
}

// --- What was done ---

void PlaytestWatch::CountThings(const PlaytestSight& sight) {
    constexpr int kPause = 30;
    const PlayerController& hero = *sight.hero;
    if (const Gun* gun = hero.CurrentGun(); gun && gun->IsFiring()) m_guns.insert(gun->PickupObjectId);
    // Going through the rooms is left to every 30th frame, while a firing gun is looked for in
    // each, since it may fire but briefly.
    if (PlaytestClock::Now() % kPause != 0 || m_rooms.empty()) return;
    RoomCount count;
    for (const RoomHandler* room : sight.floor->rooms) {
        // Nobody has to find a secret room, so it would spoil the ratio of cleared rooms to all.
        if (room->WasEverSecretRoom()) continue;
        ++count.all;
        if ((room->hasEverBeenVisited || room == sight.room) &&
            !room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
            ++count.cleared;
    }
    // Only a rise is progress. The entry is replaced as a whole, so a room in which enemies appear
    // again lowers the count, and clearing it later counts anew.
    if (count.cleared > m_rooms.back().cleared) NoteProgress();
    m_rooms.back() = count;
}

void PlaytestWatch::NoteHits(const PlaytestSight& sight) {
    const HealthHaver& haver = *sight.hero->healthHaver();
    const float health = haver.GetCurrentHealth() + haver.Armor();
    // Health and armor are taken together, so a hit that costs just armor is seen too. The new
    // value is stored either way; healing and the first call, which compares with 0, end here.
    if (std::exchange(m_heroHealth, health) <= health) return;
    m_lastHit = Format("by {0} {1}", haver.lastIncurredDamageSource, Place(sight));
    Log::Message("Playtest: {0} s hurt {1}, {2} left", PlaytestClock::Now() / kFramesPerSecond, m_lastHit, health);
}

// Acts on the change between fighting and not fighting a boss, where m_boss being empty or not is
// the state of the last frame. A boss counts as beaten as soon as sight.enemies has none any more.
void PlaytestWatch::NoteBoss(const PlaytestSight& sight) {
    const auto boss =
        std::ranges::find_if(sight.enemies, [](const AIActor* enemy) { return enemy->healthHaver()->IsBoss(); });
    const bool isFighting = boss != sight.enemies.end();
    if (isFighting && !m_boss.empty()) m_duel->Update(sight);
    // Same state as before, so nothing begins or ends.
    if (isFighting == !m_boss.empty()) return;
    const int seconds = PlaytestClock::Now() / kFramesPerSecond;
    if (isFighting) {
        m_boss = (*boss)->GetActorName();
        m_bossStart = Time::GameTime();
        m_tally.TakeBossDamage();
        m_duel = New<PlaytestDuel>();
        Log::Message("Playtest: {0} s meets {1}", seconds, m_boss);
        InputScript::NoteState("boss met");
    } else {
        ++m_bosses;
        // Needs the name, so it comes before the message, whose argument empties m_boss.
        m_duel->Close(m_boss);
        Log::Message("Playtest: {0} s has beaten {1} in {2} s, with {3} damage", seconds, std::exchange(m_boss, {}),
                     int(Time::GameTime() - m_bossStart), int(m_tally.TakeBossDamage()));
        InputScript::NoteState("boss beaten");
    }
}

// Of what has to be shot before some bosses can be hurt.
static float HealthOfTargets(const RoomHandler& room) {
    float health = 0;
    // Targets of other kinds, and those without health, add nothing.
    for (const auto& target : room.autoAimTargets)
        if (const auto* part = dynamic_cast<const Component*>(target.Get()))
            if (const auto* haver = part->GetComponent<HealthHaver>()) health += haver->GetCurrentHealth();
    return health;
}

// Progress is another set of enemies, a new low of their health, or, for the first ten minutes of
// a fight, any loss of health at all.
void PlaytestWatch::LookForProgress(const PlaytestSight& sight) {
    constexpr int kLongestFight = 600 * kFramesPerSecond;
    float health = 0;
    NoteBoss(sight);
    for (const AIActor* enemy : sight.enemies) health += enemy->healthHaver()->GetCurrentHealth();
    // The old pointers are compared and never followed, since their enemies may no longer exist.
    if (sight.enemies != m_enemies) {
        m_enemies = sight.enemies;
        m_leastHealth = health;
        m_fightStart = PlaytestClock::Now();
        NoteProgress();
    } else if (health < m_leastHealth) {
        m_leastHealth = health;
        NoteProgress();
    }
    // Some heal themselves.
    const float left = health + (sight.room ? HealthOfTargets(*sight.room) : 0);
    // If enemies heal from 50 to 60 and drop to 55, that is no new low but still progress. The
    // time limit is there because a fight in which healing and damage balance would otherwise go
    // on forever. The exchange stands first so that m_health is renewed after the limit, too.
    if (std::exchange(m_health, left) > left && PlaytestClock::Now() - m_fightStart < kLongestFight) NoteProgress();
    std::string place = sight.room ? sight.room->GetRoomName() : "";
    // Logs a change of room, not of position, and compares by name: two rooms of the same name in
    // a row give one line.
    if (place == m_lastPlace) return;
    m_lastPlace = place;
    Log::Message("Playtest: {0} s {1}", PlaytestClock::Now() / kFramesPerSecond, Place(sight));
}

std::string PlaytestWatch::Summary() const {
    std::string text = Format("{0} floors, rooms", m_rooms.size());
    for (const RoomCount& count : m_rooms) text += Format(" {0}/{1}", count.cleared, count.all);
    return text + Format(", {0} bosses, {1} guns, {2} items, {3} s", m_bosses, m_guns.size(), m_items.size(),
                         PlaytestClock::Now() / kFramesPerSecond);
}

// --- What must not happen ---

// His own peer knows best.
std::string PlaytestWatch::CheckPartner(const PlaytestSight& sight) {
    constexpr int kPatience = 10 * kFramesPerSecond;
    // What the partner's own game has sent about him. Without it there is nothing to compare,
    // which counts as agreement.
    const PlayerStateNbe* told = PlayerStateNbe::Of(sight.partner);
    const bool livesThere = told && (told->received.hp > 0 || told->received.armor > 0);
    const bool livesHere = sight.partner && !sight.partner->IsGhost && sight.partner->healthHaver()->IsAlive();
    // The two may differ for a while, as news takes time to arrive; ten seconds without agreement
    // are a fault.
    if (!told || livesThere == livesHere) m_lastAgreement = PlaytestClock::Now();
    if (PlaytestClock::Now() - m_lastAgreement < kPatience) return {};
    // Gets here only if the two sides disagree, so one of them is enough to choose the text.
    return livesHere ? "the partner has died, but not here" : "the partner lives, but not here";
}

// What went on sounding when a floor ended has outlived its cause.
std::string PlaytestWatch::CheckSounds() const {
    constexpr double kArrival = 15;  // a floor is heard before one can go
    const double onFloor = Time::UnscaledTime() - m_floorStart;
    auto mayGoOn = [](const LastingSound& loop) {  // the next floor may have the same air, and he flies on there
        if (loop.event.starts_with("play_amb_")) return true;
        const auto* item = As<PlayerItem>(loop.holder.Get());
        return item && item->IsCurrentlyActive();
    };
    // On a floor that began 40 seconds ago, a loop that has sounded for 60 is older than 40 + 15
    // and a fault, while one of 50 seconds is not.
    for (const LastingSound& loop : AudioRecord::Loops())
        if (!m_rooms.empty() && loop.seconds > onFloor + kArrival && !mayGoOn(loop))
            return loop.event + " outlives its floor";
    return {};
}

// Somebody has kept the camera for himself.
std::string PlaytestWatch::CheckView(const PlaytestSight& sight) {
    constexpr int kPatience = 5 * kFramesPerSecond;
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    // In a boss's introduction, or while the hero can't be steered, the camera may be elsewhere on
    // purpose.
    const bool isWatching = GameManager::IsBossIntro || !sight.hero->AcceptingAnyInput();
    if (isWatching || !camera || camera->PointIsVisible(sight.hero->CenterPosition()))
        m_lastSeen = PlaytestClock::Now();
    return PlaytestClock::Now() - m_lastSeen < kPatience ? "" : "the picture doesn't show him";
}

// Neither a boss nor whoever fights him can leave, however they are moved.
std::string PlaytestWatch::CheckDoorways(const PlaytestSight& sight) {
    constexpr int kPatience = 5 * kFramesPerSecond;  // he may look around at a gate
    // The cell has to belong to the room of the fight, and bodies that don't collide with walls
    // are left out, as a doorway doesn't hold them.
    auto isInDoorway = [&](const GameActor* actor) {
        const SpeculativeRigidbody* body = actor ? actor->specRigidbody() : nullptr;
        if (!body || !body->CollideWithTileMap) return false;
        const CellData* cell = sight.floor->GetCellSafe(ToIntVector2(body->UnitCenter()));
        return cell && cell->isExitCell && cell->parentRoom == sight.room;
    };
    const GameActor* stray = nullptr;
    if (sight.room && sight.room->IsSealed() && sight.room->HaveBoss() && !GameManager::IsBossIntro) {
        if (isInDoorway(sight.hero)) stray = sight.hero;
        for (const AIActor* enemy : sight.enemies)
            if (enemy->healthHaver()->IsBoss() && isInDoorway(enemy)) stray = enemy;
    }
    if (!stray) m_lastInside = PlaytestClock::Now();
    // The stray can be used here: without one m_lastInside was just set to now, which makes the
    // difference 0.
    return PlaytestClock::Now() - m_lastInside < kPatience ? "" : stray->Name() + " stands in a shut doorway";
}

// Finds frames that took over 0.1 s of processor time. As asking for that time is slow, it is done
// without a hero, in a floor's first frame, after a frame that lasted too long by the wall clock,
// and otherwise every 30 frames.
std::string PlaytestWatch::CheckFrameTime(const PlaytestSight& sight) {
    constexpr double kLongest = 0.1;
    constexpr int kSettlingFrames = 120;  // of a new floor
    constexpr int kPause = 30;
    const double now = std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    const double passed = now - std::exchange(m_frameStart, now);
    if (sight.hero && m_framesInGame > 0 && passed <= kLongest && m_framesInGame % kPause != 0) {
        ++m_framesInGame;
        return {};
    }
    const double processorTime = ProcessorTime(), used = processorTime - std::exchange(m_processorTime, processorTime);
    // The frames before this one may have used all the time that passed in them.
    const double earlier = now - passed - std::exchange(m_lastAsked, now);
    // A lower bound for this frame. Say the last question was 0.5 s ago and this frame lasted 0.2
    // s: the frames before it can have used at most 0.3 s. If 0.45 s were used since, at least
    // 0.15 s fall to this frame.
    const double frameTime = std::clamp(used - earlier, 0.0, passed);
    if (!sight.hero) {
        // Frames without a hero are taken as loading. Their sum is logged and cleared in the first
        // frame that has one.
        m_loadTime += frameTime;
    } else if (m_framesInGame == 0) {
        Log::Message("Playtest: {0} was loaded in {1} ms", GameManager::CurrentLevelName, int(m_loadTime * 1000));
        m_loadTime = 0;
    }
    m_framesInGame = sight.hero ? m_framesInGame + 1 : 0;
    if (m_framesInGame < kSettlingFrames || frameTime <= kLongest) return {};
    return Format("frame {0} took {1} ms: {2}", Time::FrameCount(), int(frameTime * 1000), FrameTimes::OfLastFrame());
}

static size_t CountActive(const std::vector<Transform*>& places) {
    // What hangs below an inactive object isn't counted, however much it is.
    size_t count = 0;
    for (const Transform* place : places)
        if (place->gameObject()->IsActive()) count += 1 + CountActive(place->Children());
    return count;
}

// What makes more of itself fills the memory within half a second.
std::string PlaytestWatch::CheckCrowd() {
    constexpr size_t kMost = 20'000;
    constexpr int kPause = 4;
    if (PlaytestClock::Now() % kPause != 0) return {};
    size_t count = 0;
    for (const Scene* scene : Scenes::Loaded()) count += CountActive(scene->Roots());
    if (count < kMost) return {};
    // The names are gathered once the limit is broken, as this is too slow for regular use. The
    // total may be higher than the count above, which leaves out inactive objects.
    const std::vector<Transform*> all = FindAll<Transform>();
    std::map<std::string, int> names;
    for (const Transform* transform : all) ++names[transform->Name()];
    const auto most = std::ranges::max_element(names, {}, &std::pair<const std::string, int>::second);
    return Format("{0} objects, {1} of them {2}", all.size(), most->second, most->first);
}

std::string PlaytestWatch::CheckMemory() {
    constexpr int64_t kMost = 1'000'000'000, kPageSize = 4096;
    // The second number in that file is the resident size in pages, so the limit lies at about
    // 244,000 pages. If the file can't be read, both stay 0 and no fault is found.
    int64_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * kPageSize > kMost ? Format("{0} MB of memory", resident * kPageSize / 1'000'000) : "";
}

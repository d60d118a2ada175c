/*
 * Picks modifiers when a fight begins, keeps them in m_activeChallenges and destroys them when it
 * ends. The manager listens to the primary player's OnEnteredCombat: EnteredCombat clears what is
 * left, draws anew and announces the result. EachFrame clears the list once that player is out of
 * combat. Online, the host decides and sends a seed and a count, with which the guest repeats the
 * draws; the end of the challenges is sent too.
 */
#include "modes/ChallengeManager.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "guikit/qvAnimationClip.h"
#include "modes/ChallengeModifier.h"
#include "modes/NewChallengeManager.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"

CLASS(ChallengeManager, OrvikBehaviour, ChallengeMode, ChallengeInSFX, ChallengeBurstClip, PossibleChallenges,
      BossChallenges);
RECORD(BossChallengeData, Annotation, BossGuids, NumToSelect, Modifiers);

WORLD_STATIC(ChallengeManager::CHALLENGE_MODE_ACTIVE);

// Challenges may let the game run faster than usual. Two peers keep the same time; two on one device have one anyway.
// A session never slows down, also while it waits for somebody to join.
ANSWER(OrvikTime::LimitTimeScale, [](float scale) {
    const bool isChallenge = ChallengeManager::CHALLENGE_MODE_ACTIVE || NewChallengeManager::CHALLENGE_MODE_ACTIVE;
    const float least = GameNetPortal::IsMultiplayerMode() ? 1.0f : 0.0f;
    // The lower bound is at most 1 and the upper one at least 1, so the order that std::clamp
    // requires holds. A session of two online peers has both at 1, which turns a requested 0.1 or
    // 1.5 into 1.
    return std::clamp(scale, least, isChallenge && !GameNetPortal::IsNet_2_Player_Game() ? 1.5f : 1.0f);
});

using Mode = ChallengeModeType;
using Tileset = GlobalDungeonDataValidTilesets;

static GameManager& Game() { return *GameManager::Instance(); }
static Tileset CurrentTileset() { return Game().Dungeon()->tileIndices.tilesetId; }
static bool IsBossRoom(const RoomHandler& room) {
    return room.area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS;
}
static bool IsGuest() { return GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient(); }

// --- The mode ---

Mode ChallengeManager::ChallengeModeType() {
    const ChallengeManager* manager = Instance();
    return manager ? manager->ChallengeMode : Mode::None;
}
void ChallengeManager::SetChallengeModeType(Mode type) {
    if (ChallengeManager* old = Instance()) {
        // Asking for the mode that is already on keeps the manager and its running challenges.
        if (old->ChallengeMode == type) return;
        old->gameObject()->Destroy();
    }
    if (type == Mode::None) return;
    const char* name =
        type == Mode::ChallengeMegaMode ? "Global Prefabs/_ChallengeMegaManager" : "Global Prefabs/_ChallengeManager";
    s_instance = GameObject::Instantiate(OrvikResources::Load(name))->GetComponent<ChallengeManager>();
    s_instance->ChallengeMode = type;
    // WhenStarted of the new manager sets this again, except in the mode for a single room.
    CHALLENGE_MODE_ACTIVE = false;
}

// Scenes for tests have no statistics.
static void CountAttempt() {
    constexpr int kAttemptsForItem = 30;
    if (!GameStatsManager::HasInstance()) return;
    GameStatsManager* stats = GameStatsManager::Instance();
    stats->RegisterStatChange(TrackedStats::CHALLENGE_MODE_ATTEMPTS, 1);
    // The count includes the attempt just added, so the 30th sets the flag.
    if (stats->GetPlayerStatValue(TrackedStats::CHALLENGE_MODE_ATTEMPTS) >= kAttemptsForItem)
        stats->SetFlag(TombrelFlags::HARUVO_CHALLENGE_ITEM_UNLOCK, true);
}

void ChallengeManager::WhenCreated() {
    if (!s_instance) s_instance = this;
}

void ChallengeManager::WhenStarted() {
    s_instance = this;
    // The manager for a single room counts no attempt and is not kept across scenes.
    if (ChallengeMode != Mode::DezezoroDeroTemporary) {
        CHALLENGE_MODE_ACTIVE = true;
        CountAttempt();
        gameObject()->KeepAcrossScenes();
        transform()->SetParent(Game().transform());
    }
    StartRoutine(WaitForPlayer());
}

Routine ChallengeManager::WaitForPlayer() {
    while (!IsAnybodyHere()) co_await NextFrame();
    m_init = true;
    Watch(Game().PrimaryPlayer());
}

// Moves the subscription from the old player to the new one, so that a fight of the old one no
// longer starts challenges. Null just lets go, as WhenDestroyed needs it.
void ChallengeManager::Watch(PlayerController* player) {
    if (m_primaryPlayer) m_primaryPlayer->OnEnteredCombat.Remove<&ChallengeManager::EnteredCombat>(this);
    m_primaryPlayer = player;
    if (player) player->OnEnteredCombat.Add<&ChallengeManager::EnteredCombat>(this);
}

void ChallengeManager::EachFrame() {
    // Testing the list first keeps the host from sending the end again in each frame between
    // fights. On a guest the call returns at once, and the list stays until the host's message
    // comes.
    if (!m_activeChallenges.empty() && !(m_primaryPlayer && m_primaryPlayer->IsInCombat())) CleanupChallenges(true);
    // He has chosen another hero, or become a sheep.
    if (m_init && Game().PrimaryPlayer() != m_primaryPlayer.Get()) Watch(Game().PrimaryPlayer());
}

void ChallengeManager::WhenDestroyed() {
    CleanupChallenges(true);
    Watch(nullptr);
    OrvikTime::ClearMultiplier(gameObject());
    // A manager that has been replaced leaves the instance and the flag to its successor.
    if (s_instance.Get() && s_instance.Get() != this) return;
    s_instance = nullptr;
    CHALLENGE_MODE_ACTIVE = false;
}

// --- A fight ---

void ChallengeManager::EnteredCombat() {
    if (Game().CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST || Game().InTutorial ||
        SuppressChallengeStart)
        return;
    // Without a target room, this mode puts challenges on whichever fight comes first.
    if (ChallengeMode == Mode::DezezoroDeroTemporary && GunduelTargetRoom &&
        PlayerInAction()->CurrentRoom() != GunduelTargetRoom.Get())
        return;
    // A guest gets its challenges through TriggerNewChallengesForNet instead.
    if (IsGuest()) return;
    // This matters when a boss calls in mid-fight: with the old challenges still listed,
    // TriggerNewChallenges would add nothing from the general pool.
    CleanupChallenges(true);
    TriggerNewChallenges(CountForFight(), true);
    Announce();
}

int ChallengeManager::CountForFight() {
    const RunFloor& floor = RunFloor::Current();
    const auto [least, most] =
        ChallengeModeType() == ChallengeModeType::ChallengeMegaMode ? floor.megaChallenges : floor.challenges;
    // The upper bound of Range is exclusive, hence the + 1: limits of 1 and 3 become Range(1, 4),
    // which gives 1, 2 or 3.
    return Random::Range(least, most + 1);
}

static const WorldEvent<int, int> s_begin("ChallengeEnterRoomSync", EventPath::FromHost,
                                          &ChallengeManager::TriggerNewChallengesForNet);
static const WorldEvent<> s_end("CleanupChallengesSync", EventPath::FromHost,
                                &ChallengeManager::CleanupChallengesForNet);

void ChallengeManager::TriggerNewChallenges(int numToAdd, bool needSendSync) {
    if (Game().InTutorial) return;
    // The seed goes out before the first draw of this method, so the guest starts its draws from
    // the same point. CountForFight has drawn earlier, which is why its result travels along.
    if (needSendSync && GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsHostClient())
        s_begin.Tell(GameManager::RandomSetRandomSeed(), numToAdd);
    const PlayerController* player = PlayerInAction();
    RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    if (!room) return;  // the host's fight begins while this peer still loads the floor
    if (IsBossRoom(*room)) {
        if (const BossChallengeData* boss = FindBossChallenges(*room)) {
            // The boss's number replaces the count of the floor. It is also the budget for the
            // general pool if none of the boss's own modifiers could be added.
            numToAdd = boss->NumToSelect;
            AddBossChallenges(*boss, room);
        }
    }
    if (m_activeChallenges.empty()) AddPossibleChallenges(numToAdd, room);
}

const BossChallengeData* ChallengeManager::FindBossChallenges(const RoomHandler& room) const {
    // The search goes on after a match, so with several listed bosses in the room the last one
    // found decides.
    const BossChallengeData* chosen = nullptr;
    for (const Ref<AIActor>& enemy : room.GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
        if (!enemy || !enemy->healthHaver() || !enemy->healthHaver()->IsBoss()) continue;
        for (const BossChallengeData& boss : BossChallenges)
            if (std::ranges::find(boss.BossGuids, enemy->EnemyGuid) != boss.BossGuids.end()) chosen = &boss;
    }
    return chosen;
}

void ChallengeManager::AddBossChallenges(const BossChallengeData& boss, RoomHandler* room) {
    if (boss.Modifiers.empty()) return;
    // Draws at random and drops what doesn't fit. GoesWith refuses a name that is already active,
    // so nothing is added twice. The limit on tries ends the loop when fewer than NumToSelect can
    // be combined; the fight then has fewer.
    for (int tries = 0; tries < 1000 && std::ssize(m_activeChallenges) < boss.NumToSelect; tries++) {
        const ChallengeModifier* picked = boss.Modifiers[Random::Range(0, static_cast<int>(boss.Modifiers.size()))];
        if (picked && picked->IsValid(room) && picked->GoesWith(m_activeChallenges))
            m_activeChallenges.push_back(picked->MakeCopy());
    }
}

void ChallengeManager::AddPossibleChallenges(int budget, RoomHandler* room) {
    if (PossibleChallenges.empty()) return;
    // The budget is spent by weight, not by number: with 3, a challenge that costs 2 leaves 1, and
    // after that Fits accepts just those that cost 1 or less. The tries run out if nothing
    // affordable is left.
    for (int tries = 0; tries < 10000 && budget > 0; tries++) {
        const auto& entry = PossibleChallenges[Random::Range(0, static_cast<int>(PossibleChallenges.size()))];
        if (!Fits(entry, budget, room)) continue;
        m_activeChallenges.push_back(entry.challenge->MakeCopy());
        budget -= entry.GetWeightForFloor(CurrentTileset());
    }
}

bool ChallengeManager::Fits(const ChallengeDataEntry& entry, int budget, RoomHandler* room) const {
    // These are compared with Annotation, so an entry renamed in the data would no longer be held
    // back in multiplayer.
    static constexpr std::string_view kForOne[] = {"Long Live The King", "Best For Last", "Pot shots",
                                                   "Hammer time",        "Shockwave",     "Adrenaline Rush"};
    if (GameNetPortal::IsMultiplayerMode() && std::ranges::find(kForOne, entry.Annotation) != std::end(kForOne))
        return false;
    const Tileset tileset = CurrentTileset();
    return entry.GetWeightForFloor(tileset) <= budget && entry.MayJoin(m_activeChallenges, room, tileset);
}

void ChallengeManager::TriggerNewChallengesForNet(int randomID, int numToAdd) {
    GameManager::SetRandomSeed(randomID);
    TriggerNewChallenges(numToAdd, false);
    Announce();
}

// --- Its end ---

void ChallengeManager::ForceStop() { CleanupChallenges(true); }
void ChallengeManager::CleanupChallengesForNet() { CleanupChallenges(false); }

void ChallengeManager::CleanupChallenges(bool needSync) {
    // True means that this peer has noticed the end itself, which counts on the host or alone;
    // false means that the host has said so.
    if (needSync && IsGuest()) return;
    if (needSync) s_end.Tell();
    PlayerController* player = LeadingPlayer();
    // Taken before the list is emptied, since the last line of the method needs it too.
    const bool isFightOver = !m_activeChallenges.empty() && player;
    if (isFightOver) Audio::Post("Play_UI_challenge_clear_01", player->gameObject());
    // The list is empty before the first modifier is torn down. That also ends the last loop of
    // the announcement, which runs while there are active challenges.
    for (const Ref<ChallengeModifier>& challenge : std::exchange(m_activeChallenges, {})) {
        if (!challenge) continue;
        challenge->ShatterIcon(ChallengeBurstClip);
        challenge->SetEnabled(false);  // lets go at once: the next one may begin in this frame
        challenge->gameObject()->Destroy();
    }
    // The mode for a single room ends with the first fight that had challenges.
    if (isFightOver && ChallengeMode == Mode::DezezoroDeroTemporary) gameObject()->Destroy();
}

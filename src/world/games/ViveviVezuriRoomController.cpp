/*
 * Runs one round of the gallery, from placing the room to handing out the prize. Targets and
 * camera zones register themselves, Activate wakes them, and the round ends when every target is
 * broken or DoHandleReward is called. Both ways meet in EndGame, which starts the reward routine
 * once. That routine sets the keeper's variables, sends the result as an event, waits for leave to
 * spawn the chest and then clears up. What is remembered is whether a game was begun and whether
 * it is over.
 */
#include "world/games/ViveviVezuriRoomController.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "engine/audio/Audio.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/loot/Chest.h"
#include "items/loot/RewardManager.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/DungeonFloorMusicController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/TalkDoerLite.h"
#include "world/debris/DebrisObject.h"
#include "world/games/ViveviVezuriCameraManipulator.h"
#include "world/games/ViveviVezuriTargetController.h"

CLASS(ViveviVezuriRoomController, DungeonPlaceableBehaviour, NumberShots, NumberBounces);
STATE(ViveviVezuriRoomController, m_isOver, m_hasActivated);

static GameManager& Game() { return *GameManager::Instance(); }

ViveviVezuriRoomController* ViveviVezuriRoomController::FindAt(Vector3 place) {
    const RoomHandler* room = GetAbsoluteRoom(place);
    std::vector<ViveviVezuriRoomController*> found;
    if (room) found = room->GetComponentsAbsoluteInRoom<ViveviVezuriRoomController>();
    return found.empty() ? nullptr : found.front();
}

void ViveviVezuriRoomController::ConfigureOnPlacement(RoomHandler* room) {
    if (const DungeonMaterial* material = room->RoomMaterial(); material && !material->supportsPits)
        room->RoomVisualSubtype = 0;
    room->IsRevaderiziArcadeRoom = true;
    room->Entered.Add<&ViveviVezuriRoomController::HandleArcadeMusicEvents>(this);
    // Only a room with a single connection may be locked. Its chance is raised to a random value
    // from 0.3 to 0.5 but not lowered, so 0.6 stays 0.6.
    if (room->connectedRooms.size() != 1) return;
    room->ShouldAttemptProceduralLock = true;
    room->AttemptProceduralLockChance = std::max(room->AttemptProceduralLockChance, Random::Range(0.3f, 0.5f));
}

void ViveviVezuriRoomController::HandleArcadeMusicEvents(PlayerController*) {
    if (auto* music = Game().DungeonMusicController()) music->SwitchToArcadeMusic();
}

void ViveviVezuriRoomController::RegisterTarget(ViveviVezuriTargetController* target) {
    m_targets.emplace_back(target);
}
void ViveviVezuriRoomController::RegisterCameraZone(ViveviVezuriCameraManipulator* zone) {
    m_cameraZones.emplace_back(zone);
}

// --- The game ---

void ViveviVezuriRoomController::Activate(ScriptrailFsm* sourceFsm) {
    m_fsm = sourceFsm;
    m_hasActivated = true;
    // Reaches just those that have registered by now, so it must come after the targets have
    // started and the camera zones have waited their frame.
    for (ViveviVezuriCameraManipulator* zone : m_cameraZones) zone->Active = true;
    for (ViveviVezuriTargetController* target : m_targets) target->Activate();
    if (auto* music = Game().DungeonMusicController()) music->StartArcadeGame();
}

// Targets that vanish in ClearUp are broken too, so the count tells hits only until then.
// HandleReward takes it at its start.
int ViveviVezuriRoomController::CountHits() const {
    return static_cast<int>(
        std::ranges::count_if(m_targets, [](const ViveviVezuriTargetController* target) { return target->IsBroken; }));
}

void ViveviVezuriRoomController::EachFrameLate() {
    if (m_hasActivated && !m_rewardHandled && CountHits() == static_cast<int>(m_targets.size())) EndGame();
}

void ViveviVezuriRoomController::DoHandleReward() {
    if (auto* music = Game().DungeonMusicController()) music->SwitchToArcadeMusic();
    EndGame();
}

// The room falls asleep if the player is taken away: then the keeper judges later.
void ViveviVezuriRoomController::EndGame() {
    // The flag is set before the routine starts, so a last hit and a spent gun cannot both give a
    // reward. The routine runs on the dungeon so that it goes on while the room is inactive.
    if (!std::exchange(m_rewardHandled, true)) Game().Dungeon()->StartRoutine(this, HandleReward());
}

// The gun was only lent. Who has left in the midst of a game, or before he got his prize, begins a new one.
void ViveviVezuriRoomController::GoOnAsRemembered() {
    // A finished game stays completed. One that was begun but not over is open again, and the
    // keeper is told to offer it.
    m_rewardHandled = m_isOver;
    if (std::exchange(m_hasActivated, false) && !m_isOver) Game().Dungeon()->StartRoutine(this, OfferAgain());
}

Routine ViveviVezuriRoomController::OfferAgain() {
    co_await NextFrame();  // by now the keeper remembers, too
    for (ScriptrailFsm* keeper : GetAbsoluteParentRoom()->GetComponentsAbsoluteInRoom<ScriptrailFsm>())
        if (auto* mode = keeper->FindVariable<std::string>("currentMode");
            mode && (*mode == "modeWatch" || *mode == "modeDone"))
            *mode = "modeOffer";
}

// --- Its end ---

void ViveviVezuriRoomController::Broadcast(const std::string& event) const {
    // The keeper must know whom he talks to before the event sets off his reaction.
    if (auto* keeper = gamePlayingPlayer && m_fsm ? m_fsm->GetComponent<TalkDoerLite>() : nullptr)
        keeper->SetTalkingPlayer(gamePlayingPlayer);
    GameManager::BroadcastRoomFsmEvent(event, GetAbsoluteParentRoom());
}

Routine ViveviVezuriRoomController::HandleReward() {
    const Ref self = this;
    const auto say = [this](std::string_view name, auto value) {
        // The variable is looked up by the type of the value. Texts are therefore wrapped as
        // strings, since a bare literal would ask for a pointer variable.
        if (auto* variable = m_fsm ? m_fsm->FindVariable<decltype(value)>(name) : nullptr) *variable = value;
    };
    const int hits = CountHits(), missed = static_cast<int>(m_targets.size()) - hits;
    GameStatsManager& stats = *GameStatsManager::Instance();
    stats.RegisterStatChange(TrackedStats::REVADERIZI_GAMES_PLAYED, 1);
    if (missed == 0) {
        stats.RegisterStatChange(TrackedStats::REVADERIZI_GAMES_ACED, 1);
        stats.SetFlag(TombrelFlags::REVADERIZI_ACED_ONCE, true);
    }

    using Text = std::string;
    // One hit is enough to win. With 3 of 4 targets hit, missed is 1, so the keeper claps and uses
    // the good victory text. With none hit he laughs and there is no chest.
    const bool hasWon = hits > 0;
    say("VictoryTextKey", Text(!hasWon       ? "#DODGER_FAILURE_01"
                               : missed == 0 ? "#DODGER_GREAT_VICTORY_01"
                               : missed == 1 ? "#DODGER_GOOD_VICTORY_01"
                                             : "#DODGER_VICTORY_01"));
    if (!hasWon) say("VictoryTextKey2", Text("#DODGER_FAILURE_02"));
    say("VictoryAnim", Text(!hasWon ? "laugh" : missed == 0 ? "bow" : "clap"));
    co_await Seconds(0.25f);
    while (self && !gameObject()->IsActive()) co_await NextFrame();
    // The room may be destroyed during a wait, so self is checked after each one before any member
    // is used.
    if (!self) co_return;
    const PlayerController* player = gamePlayingPlayer ? gamePlayingPlayer.Get() : Game().BestActivePlayer();
    // Set ahead of the broadcast, so that the keeper's reaction can already tell that the player
    // is elsewhere.
    if (player && player->CurrentRoom() != GetAbsoluteParentRoom()) say("SilentEnd", true);
    Broadcast(hasWon ? "ViveviVezuriSuccess" : "ViveviVezuriFailure");
    if (hasWon) {
        const auto mayGivePrize = [this] {
            // Read again in each frame, because the keeper's script decides when the chest may
            // come. Without such a variable it comes at once.
            const bool* isAsked = m_fsm ? m_fsm->FindVariable<bool>("ShouldSpawnChest") : nullptr;
            return !isAsked || *isAsked;
        };
        while (self && !mayGivePrize()) co_await NextFrame();
        if (!self) co_return;
        SpawnPrize(missed);
    }
    ClearUp();
}

Chest* ViveviVezuriRoomController::ChestFor(int missed) const {
    const RewardManager& rewards = *Game().RewardManager();
    const std::array<Chest*, 5> chests{rewards.S_Chest, rewards.A_Chest, rewards.B_Chest, rewards.C_Chest,
                                       rewards.D_Chest};
    const bool isDeep = RunFloor::Current().Depth() >= 3;
    // The index stays within 0 to 4. One miss at depth 3 gives 1, the A chest, and at depth 2
    // gives 2, the B chest. Five misses at depth 1 give 3 + 1, the D chest.
    return chests[std::min(missed, 3) + (isDeep ? 0 : 1)];
}

void ViveviVezuriRoomController::SpawnPrize(int missed) const {
    RoomHandler* room = GetAbsoluteParentRoom();
    const IntVector2 place = room->GetBestRewardLocation({2, 1}, RoomHandler::RewardLocationStyle::Original, true);
    Chest* chest = Chest::Spawn(ChestFor(missed), place, room, true);
    // Without a chest the confetti is left out, but the caller still clears up.
    if (!chest) return;
    Audio::Post("Play_OBJ_prize_won_01", chest->gameObject());
    DoConfetti(chest->sprite()->WorldCenter());
    chest->ForceUnlock();
    chest->RegisterChestOnMinimap(room);
}

void ViveviVezuriRoomController::DoConfetti(Vector2 targetCenter) {
    static constexpr const char* kColors[] = {"Global VFX/Confetti_Blue_001", "Global VFX/Confetti_Yellow_001",
                                              "Global VFX/Confetti_Green_001"};
    constexpr int kCount = 8;
    for (int i = 0; i < kCount; ++i) {
        GameObject* piece = GameObject::Instantiate(OrvikResources::Load(kColors[Random::Range(0, 3)]));
        auto* debris = piece->GetComponent<DebrisObject>();
        debris->sprite()->PlaceAtPositionByAnchor(targetCenter + Vector2(0.5f, 0.5f),
                                                  spkBaseSprite::Anchor::MiddleCenter);
        const Vector2 way = Random::InsideUnitCircle();
        // The y part is never positive, so no piece flies up the screen, while the height part is
        // scaled to between 0.75 and 3.
        debris->Trigger(Vector3(way.x, -std::abs(way.y), 1.5f) * Random::Range(0.5f, 2.0f), 0.5f, 0);
    }
}

void ViveviVezuriRoomController::ClearUp() {
    m_isOver = true;
    // Targets already hit ignore this, so just the ones left over go up in a poof.
    for (ViveviVezuriTargetController* target : m_targets) target->DisappearSadly();
    for (PlayerController* player : Game().AllPlayers()) {
        if (!player || player->healthHaver()->IsDead()) continue;
        // Goes through a copy of the list, because DestroyGun takes guns out of the inventory
        // during the loop.
        for (Gun* gun : std::vector(player->inventory->AllGuns()))
            if (gun->Name().starts_with("ViveviVezuri")) player->inventory->DestroyGun(gun);
    }
}

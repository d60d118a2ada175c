/*
 * Keeps track of who is playing and replaces or removes those players. Most lookups use the cached
 * list m_players and the slots m_player and m_secondaryPlayer, which are filled on demand from
 * PlayerController::alivePlayerControllers. In a multiplayer game the second player comes from the
 * net portal's list instead. The searches by distance, room or chance build on these lookups. The
 * clearing methods destroy player objects and forget cached references, so a pointer or list
 * reference fetched earlier must not be used after them.
 */
#include "actors/HealthHaver.h"
#include "core/shown/FloorMap.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/input/InputDevice.h"
#include "engine/math/Random.h"
#include "engine/net/Network.h"
#include "items/PassiveItem.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/WorldEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerSpaceshipController.h"
#include "run/EncounterDatabase.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/PlayerManager.h"
#include "text/actions/SetExoticPlayerFlag.h"

using Players = std::vector<Ref<PlayerController>>;

// Takes a player that isn't null. A ghost is tested separately through IsGhost, so whoever wants
// to leave ghosts out has to ask for both.
static bool IsLiving(const PlayerController* player) { return !player->healthHaver()->IsDead(); }

// The players of both peers; null offline and before there are any.
static const Players* NetPlayers() {
    const GameNetPortal* portal = GameNetPortal::IsMultiplayerMode() ? GameNetPortal::Instance() : nullptr;
    return portal && portal->NetProcessMgr ? portal->NetProcessMgr->GetAllPlayers() : nullptr;
}

// --- Who they are ---

bool GameManager::IsHubWithoutPlayer() const {
    // While this holds, PrimaryPlayer answers null even if m_player is still set. On the way back
    // to the hub, IsReturningToFoyerWithPlayer is what keeps the character visible to callers.
    return m_isFoyer && (IsSelectingCharacter || (IsReturningToHub && !IsReturningToFoyerWithPlayer));
}

PlayerController* GameManager::PrimaryPlayer() {
    if (IsHubWithoutPlayer()) return nullptr;
    if (m_player) return m_player;
    // Runs only while the slot is empty. A miss leaves it empty, so the next call searches again.
    auto primary = std::ranges::find_if(PlayerController::alivePlayerControllers,
                                        [](const auto& player) { return player && player->IsPrimaryPlayer(); });
    if (primary != PlayerController::alivePlayerControllers.end()) m_player = *primary;
    return m_player;
}

void GameManager::SetPrimaryPlayer(PlayerController* player) {
    m_player = player;
    // The first entry has to follow m_player, because AllPlayers goes on returning a filled list
    // without collecting it anew.
    if (m_players && !m_players->empty()) m_players->front() = player;
}

PlayerController* GameManager::SecondaryPlayer() {
    if (GameNetPortal::IsMultiplayerMode()) {
        // The remote player is looked up at each call and not stored in m_secondaryPlayer, so the
        // slot says nothing about the partner online.
        if (const Players* players = NetPlayers())
            for (PlayerController* player : *players)
                if (player && player->IsRemotePlayer()) return player;
        return nullptr;
    }
    if (!IsLocalCoop()) return nullptr;
    if (m_secondaryPlayer) return m_secondaryPlayer;
    for (PlayerController* player : AllPlayers()) {
        if (!player->IsPrimaryPlayer()) {
            m_secondaryPlayer = player;
            break;
        }
    }
    return m_secondaryPlayer;
}

void GameManager::SetSecondaryPlayer(PlayerController* player) {
    m_secondaryPlayer = player;
    if (!m_players) return;
    // A list of two or more gets its second entry replaced. A shorter one is dropped, so that the
    // next AllPlayers collects everybody again.
    if (m_players->size() > 1)
        (*m_players)[1] = player;
    else
        m_players.reset();
}

// The reference points into m_players and ends with the next reset or collection. Copy the list
// before creating or clearing players in a loop.
const Players& GameManager::AllPlayers() {
    // One null entry throws away the list and both slots together, so that they are filled again
    // from the same source and can't disagree.
    if (m_players && std::ranges::any_of(*m_players, [](const auto& player) { return !player; })) {
        m_player = m_secondaryPlayer = nullptr;
        m_players.reset();
    }
    // An empty list is accepted as an answer only during character selection. At other times it is
    // collected again at each call, which finds players who appear later.
    if (m_players && (!m_players->empty() || IsSelectingCharacter)) return *m_players;

    m_players = PlayerController::alivePlayerControllers;
    std::erase_if(*m_players, [](const auto& player) { return !player; });
    // Index 0 belongs to the primary player, as SetPrimaryPlayer and SetSecondaryPlayer assume. A
    // pair collected as second, primary is turned round; for other sizes the source's order stays.
    if (m_players->size() == 2 && (*m_players)[1]->IsPrimaryPlayer()) std::swap((*m_players)[0], (*m_players)[1]);
    return *m_players;
}

void GameManager::RefreshAllPlayers() {
    m_players.reset();
    AllPlayers();
}

// Returns a copy, so the caller may create or destroy players while looping. In multiplayer the
// copy isn't filtered, and null entries have to be skipped by the caller.
Players GameManager::GetAllPlayersByMode() {
    return GameNetPortal::IsMultiplayerMode() ? PlayerController::alivePlayerControllers : AllPlayers();
}

bool GameManager::HasPlayer(const PlayerController* player) {
    return std::ranges::find(AllPlayers(), player) != AllPlayers().end();
}

PlayerController* GameManager::GetOtherPlayer(const PlayerController* player) {
    if (!IsLocalCoop() && !GameNetPortal::IsMultiplayerMode()) return nullptr;
    // Anyone who isn't the primary player gets the primary as his partner, and the primary gets
    // the second player, who may be null.
    return player == PrimaryPlayer() ? SecondaryPlayer() : PrimaryPlayer();
}

PlayerController* GameManager::BestActivePlayer() {
    PlayerController* primary = PrimaryPlayer();
    if (!primary) return nullptr;
    // The second player is returned without being tested himself, so callers must be ready for
    // null or for somebody dead.
    return primary->IsGhost || !IsLiving(primary) ? SecondaryPlayer() : primary;
}

int GameManager::NumberOfLivingPlayers() const {
    // Counts from the source list and leaves the cache alone, which lets the method be const.
    // Despite its name that list can hold ghosts and dead players, hence the tests.
    return static_cast<int>(std::ranges::count_if(PlayerController::alivePlayerControllers, [](const auto& player) {
        return player && !player->IsGhost && IsLiving(player);
    }));
}

// --- Which of them ---

// The first of the nearest that pass the test.
template <class Test>
static PlayerController* FindClosest(const Players& players, Vector2 point, float& range, Test test) {
    PlayerController* closest = nullptr;
    // If nobody passes the test, the result is null and range keeps this largest float.
    range = std::numeric_limits<float>::max();
    for (PlayerController* player : players) {
        if (!player || !test(player)) continue;
        float distance = Vector2::Distance(point, player->CenterPosition());
        // With distances 5, 3 and 3, range goes from the maximum to 5 and then to 3, and the third
        // player is skipped because 3 is not below 3.
        if (distance >= range) continue;
        range = distance;
        closest = player;
    }
    return closest;
}

PlayerController* GameManager::GetPlayerClosestToPoint(Vector2 point) {
    float range;
    return GetPlayerClosestToPoint(point, range);
}

PlayerController* GameManager::GetPlayerClosestToPoint(Vector2 point, float& range) {
    // Only the dead are left out here. GetActivePlayerClosestToPoint also refuses ghosts and those
    // who are falling or reviving somebody.
    return FindClosest(AllPlayers(), point, range, IsLiving);
}

PlayerController* GameManager::GetActivePlayerClosestToPoint(Vector2 point, bool allowStealth) {
    if (IsSelectingCharacter || IsHubWithoutPlayer()) return nullptr;
    auto isActive = [allowStealth](const PlayerController* player) {
        return !player->IsGhost && IsLiving(player) && !player->IsFalling() && !player->IsCurrentlyCoopReviving &&
               (allowStealth || !player->IsStealthed());
    };
    float range;
    // A match in the net list wins at once, even if the local list holds somebody closer. The
    // local list is searched only when no one there passes.
    if (const Players* players = NetPlayers())
        if (PlayerController* closest = FindClosest(*players, point, range, isActive)) return closest;
    return FindClosest(AllPlayers(), point, range, isActive);
}

PlayerController* GameManager::GetRandomActivePlayer() {
    bool areTwo =
        IsLocalCoop() || (GameNetPortal::IsMultiplayerMode() && PlayerController::alivePlayerControllers.size() == 2);
    if (!areTwo) return PrimaryPlayer();
    PlayerController* first = PrimaryPlayer();
    PlayerController* second = SecondaryPlayer();
    // The draw below is made only between two living players. If one is missing or dead,
    // BestActivePlayer decides.
    if (!first || !second || !IsLiving(first) || !IsLiving(second)) return BestActivePlayer();
    return Random::Value() > 0.5f ? first : second;
}

PlayerController* GameManager::GetRandomPlayer() {
    const Players& players = PlayerController::alivePlayerControllers;
    // The index must stay below the size, so this relies on Range leaving out its upper bound: two
    // players give 0 or 1. The dead can be drawn too.
    return players.empty() ? nullptr : players[Random::Range(0, static_cast<int>(players.size()))].Get();
}

bool GameManager::PlayerIsInRoom(const RoomHandler* targetRoom) {
    return std::ranges::any_of(AllPlayers(), [&](const auto& player) { return player->CurrentRoom() == targetRoom; });
}

bool GameManager::PlayerIsNearRoom(const RoomHandler* targetRoom) {
    return std::ranges::any_of(AllPlayers(), [&](const auto& player) {
        const RoomHandler* room = player->CurrentRoom();
        // Near means in the room itself or one connection away, as listed by the room the player
        // stands in. A player without a room doesn't count.
        return room && (room == targetRoom ||
                        std::ranges::find(room->connectedRooms, targetRoom) != room->connectedRooms.end());
    });
}

bool GameManager::IsAnyPlayerInRoom(const RoomHandler* room, bool usePoint) {
    return std::ranges::any_of(AllPlayers(), [&](const auto& player) {
        if (!IsLiving(player)) return false;
        // With usePoint the room is worked out from the player's position instead of being taken
        // from his CurrentRoom. The dead have been left out above, which PlayerIsInRoom doesn't
        // do.
        return room == (usePoint ? GetAbsoluteRoom(player->transform()->Position()) : player->CurrentRoom());
    });
}

// --- New ones and old ones ---

// What his things do ends at once: the next run may begin in this frame.
static void Dismiss(PlayerController* player) {
    // The loop runs on a copy, so an item that takes itself off passiveItems in LeaveHolder
    // doesn't upset it.
    for (const Ref<PassiveItem>& item : std::vector(player->passiveItems))
        if (item) item->LeaveHolder();
    player->gameObject()->Destroy();
}

// ClearPlayers and the change to the sheep go through here. ClearPrimaryPlayer and
// ClearSecondaryPlayer call Dismiss directly and leave the body's registration as it is.
static void DestroyPlayer(PlayerController* player) {
    if (SpeculativeRigidbody* body = player->specRigidbody())
        body->PhysicsRegistration = SpeculativeRigidbody::RegistrationState::Unknown;
    Dismiss(player);
}

void GameManager::ClearPrimaryPlayer() {
    if (m_player) Dismiss(m_player);
    m_player = nullptr;
}

void GameManager::ClearSecondaryPlayer() {
    if (m_secondaryPlayer) Dismiss(m_secondaryPlayer);
    m_secondaryPlayer = nullptr;
    m_players.reset();
}

void GameManager::ClearPlayers() {
    // m_player is destroyed on his own only when no list exists; otherwise he would be dismissed
    // twice.
    if (m_players) {
        for (PlayerController* player : *m_players)
            if (player) DestroyPlayer(player);
        m_players.reset();
    } else if (m_player) {
        DestroyPlayer(m_player);
    }
    m_player = m_secondaryPlayer = nullptr;
}

void GameManager::SetPlayerPrefabForNewGame(GameObject* prefab) {
    m_playerPrefabForNewGame = prefab;
    // Null clears only the coming choice. LastUsedPlayerPrefab survives, and ReuseLastCharacter
    // depends on it. A prefab that isn't null must carry a PlayerController.
    if (!prefab) return;
    PlayableCharacters character = prefab->GetComponent<PlayerController>()->characterIdentity;
    if (character != PlayableCharacters::Zodov && character != PlayableCharacters::Zoruvezade)
        Options()->LastPlayedCharacter = character;
    LastUsedPlayerPrefab = prefab;
    // The ship itself still starts the coming run, but a later restart brings PlayerRogue instead.
    if (prefab->GetComponent<PlayerSpaceshipController>()) LastUsedPlayerPrefab = OrvikResources::Load("PlayerRogue");
}

GameObject* GameManager::CoopPlayerPrefabForNewGame() {
    return LastUsedCoopPlayerPrefab ? LastUsedCoopPlayerPrefab.Get() : OrvikResources::Load("PlayerCoopCultist");
}

void GameManager::SetCoopPlayerPrefabForNewGame(GameObject* prefab) {
    // Null or a ship leaves the earlier choice in place.
    if (prefab && !prefab->GetComponent<PlayerSpaceshipController>()) LastUsedCoopPlayerPrefab = prefab;
}

static FreeRoutine ShowSheep() {
    while (true) {
        // Looks again every frame without a limit, so the message may arrive before the new player
        // exists on this peer.
        for (const Ref<PlayerController>& player : PlayerController::alivePlayerControllers) {
            if (player->characterIdentity != PlayableCharacters::RodIza) continue;
            Log::Message("咩咩切换动画");
            player->StartRoutine(player, player->PlayAniToOver("start_ani", {}));
            co_return;
        }
        co_await NextFrame();
    }
}

static void ForgetPlayerOnMap() {
    Log::Message("[切换角色]切换到RodIza");
    if (FloorMap::HasInstance()) FloorMap::Instance()->ClearPlayerMarker();
}

// The other peer's player has become the sheep.
static const WorldEvent<> s_sheep("RodIzaPlayerChange", EventPath::ToOthers, [] {
    ForgetPlayerOnMap();
    PlayerController::s_isRodIzaLordRevive = false;
    GameManager::Instance()->StartRoutine(ShowSheep());
});

void GameManager::ChangerPlayerToRodIza(PlayerController* player) {
    static constexpr const char* kSheep = "PlayerRodIza";
    PlayerController::s_isRodIzaLordRevive = false;
    // The prefab is set just long enough for BeginNewSession to read it. Clearing it afterwards
    // leaves LastUsedPlayerPrefab on the sheep, so a quick restart begins with him.
    SetPlayerPrefabForNewGame(OrvikResources::Load(kSheep));
    GameStatsManager::Instance()->BeginNewSession(m_playerPrefabForNewGame->GetComponent<PlayerController>());
    SetPlayerPrefabForNewGame(nullptr);
    PlayerSignals::OnAllPassivesLost();

    // The sheep is created and made primary before the old player is destroyed, because his
    // position is still needed here and lookups must not meet a gap.
    PlayerController* sheep =
        PlayerManager->CreatePlayer(kSheep, player->CenterPosition(), Network::LocalClientId(), -1);
    sheep->PlayerIDX = 0;
    sheep->healthHaver()->ForceSetCurrentHealth(3);
    sheep->healthHaver()->SetArmor(0);
    SetPrimaryPlayer(sheep);
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(sheep->specRigidbody());
    sheep->StartRoutine(sheep, sheep->PlayAniToOver("start_ani", {}));

    // Has to be read before DestroyPlayer below.
    bool wasPrimary = player->IsPrimaryPlayer();
    if (GameNetPortal::IsViceClient()) SetExoticPlayerFlag::AskForGunGame();
    DestroyPlayer(player);
    if (wasPrimary && GameNetPortal::IsMultiplayerMode()) {
        NetProcessMgr* net = GameNetPortal::Instance()->NetProcessMgr;
        net->SendDespawnPlayer();
        net->SendSpawnPlayer(sheep, GetCurrentSceneId(), sheep->transform()->Position(), sheep->CharacterPrefabPath,
                             sheep->randomStartingEquipmentSeed);
    }
    ForgetPlayerOnMap();

    PickupObject* gun = PickupObjectDatabase::GetById(GlobalItemIds::RodIzaGun);
    EncounterTrackable* encounter = gun ? gun->encounterTrackable() : nullptr;
    if (encounter && !IsEncounter(encounter->EncounterGuid(), EncounterDatabase::GetEntry(encounter->EncounterGuid())))
        AddUnKnown(encounter->EncounterGuid());
    // Told after the spawn has been sent, since the other peer's ShowSheep waits for the new
    // player.
    s_sheep.Tell();
    StartRoutine(DelaySaveMidGameData());
}

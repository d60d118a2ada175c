/*
 * Brings the players into a floor: makes them, sets them down at the way in and returns them after
 * a death. PlacePlayerInRoom can place only players that exist already; with none it just notes a
 * birthplace. The chosen templates and restart settings are static state of GameManager, used up
 * as players are made from them. Placement runs through Arrival, which picks the way in and leaves
 * the position in bornPos. DarkSoulsReset tells the other peer and starts a routine here that
 * fades, moves the players and resets the rooms.
 */
#include "actors/HealthHaver.h"
#include "combat/guns/GunInventory.h"
#include "core/GameObjectExtensions.h"
#include "core/Over.h"
#include "core/shown/BossBars.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/EntranceController.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/tiles/spkTileMap.h"
#include "engine/gfx/Layers.h"
#include "engine/net/Network.h"
#include "items/passive/ExtraLifeItem.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerEvent.h"
#include "player/Helplessness.h"
#include "player/PlayerSpaceshipController.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GamePause.h"
#include "run/MidGameSaveData.h"
#include "run/OrvikResources.h"
#include "run/ResourceCache.h"
#include "run/WhoPlays.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "world/elevators/ElevatorArrivalController.h"

using LevelOverrideState = GameManagerLevelOverrideState;

static GameManager& Game() { return *GameManager::Instance(); }

// --- Players come into being ---

// They keep what they have when they come from another floor.
static void StripPlayer(PlayerController& player) {
    if (player.inventory) player.inventory->DestroyAllGuns();
    player.RemoveAllActiveItems();
    player.RemoveAllPassiveItems();
}

// costumeId and usesAlternateGuns refer to static restart settings of GameManager: each is
// exchanged for its default as it is used, so a costume of 2 dresses this player and leaves 0 for
// the next one made.
PlayerController* Dungeon::MakePlayer(GameObject* original, int& costumeId, bool& usesAlternateGuns) const {
    GameObject* object = GameObject::Instantiate(original, Vector3());
    object->SetActive(true);
    auto* player = object->GetComponent<PlayerController>();
    if (costumeId != 0) player->SwapToAlternateCostume(std::exchange(costumeId, 0));
    if (std::exchange(usesAlternateGuns, false)) player->UsingAlternateStartingGuns = true;
    // A new player is stripped by emptying his starting lists; StripPlayer is for those who are
    // already there.
    if (StripPlayerOnArrival) {
        player->startingGunIds.clear();
        player->startingAlternateGunIds.clear();
        player->startingActiveItemIds.clear();
        player->startingPassiveItemIds.clear();
    }
    return player;
}

void Dungeon::GeneratePlayerIfNecessary(MidGameSaveData* midgameSave) {
    const GameNetPortal* portal = GameNetPortal::Instance();
    if (GameNetPortal::IsMultiplayerMode() && portal->NetProcessMgr && portal->NetProcessMgr->WillAutoSelect()) return;
    int costumeId = 0;
    bool isTemporary = false;
    // Costume and unlock state are read before ClearPlayers takes the old player away. They are
    // put back further down only when the default template is used and gives a
    // PlayerSpaceshipController.
    if (ForceRegenerationOfCharacters) {
        if (const PlayerController* player = Game().PrimaryPlayer()) {
            costumeId = player->CostumeId;
            isTemporary = player->IsTemporaryZodovForUnlock();
        }
        Game().ClearPlayers();
    }

    if (!Game().PrimaryPlayer() || ForceRegenerationOfCharacters) {
        if (midgameSave) GameManager::SetPlayerPrefabForNewGame(midgameSave->GetPlayerOnePrefab());
        Ref<GameObject> original = GameManager::PlayerPrefabForNewGame();
        bool isDefault = !original;
        if (isDefault) {
            if (LevelOverrideType == LevelOverrideState::FOYER) return;  // there they are chosen
            original = defaultPlayerPrefab;
        }
        if (!original) {
            Log::Error("The floor {0} has no template of the player.", gameObject()->Name());
            return;
        }
        // Cleared once read, so that the choice counts for a single player; isDefault has already
        // kept whether there was one.
        GameManager::SetPlayerPrefabForNewGame(nullptr);
        PlayerController* player = MakePlayer(original, GameManager::ForceQuickRestartCostumeIdP1,
                                              GameManager::ForceQuickRestartAlternateGunP1);
        if (auto* ship = As<PlayerSpaceshipController>(player); ship && isDefault) {
            ship->CostumeId = costumeId;
            ship->SetTemporaryZodovSafeNoShader(isTemporary);
        }
        player->PlayerIDX = 0;
        Game().RefreshAllPlayers();
    } else if (StripPlayerOnArrival) {
        StripPlayer(*Game().PrimaryPlayer());
    }
    PlayerController* primary = Game().PrimaryPlayer();
    if (!primary) return;
    primary->PlayerIDX = 0;
    if (GameManager::IsLocalCoop()) MakeSecondPlayer();
    // What hides them there hides all that stands in the dark.
    bool isConvictsPast = LevelOverrideType == LevelOverrideState::CHARACTER_PAST &&
                          primary->characterIdentity == PlayableCharacters::Convict;
    if (!Game().InTutorial && !isConvictsPast) return;
    for (PlayerController* player : Game().AllPlayers())
        if (player && player->sprite())
            GameObjectExtensions::SetLayerRecursively(player->sprite()->gameObject(), Layers::ShadowCaster);
}

void Dungeon::MakeSecondPlayer() const {
    if (Game().AllPlayers().size() >= 2 && !ForceRegenerationOfCharacters) {
        if (PlayerController* player = Game().SecondaryPlayer(); player && StripPlayerOnArrival) StripPlayer(*player);
        return;
    }
    // Regeneration ignores the chosen template and so falls back on PlayerCoopCultist. The ship
    // replaces either of them when the first player is the Pilot in a past and IsCoopPast is not
    // set.
    GameObject* original = ForceRegenerationOfCharacters ? nullptr : GameManager::CoopPlayerPrefabForNewGame();
    if (!original) original = ResourceCache::Acquire("PlayerCoopCultist");
    if (LevelOverrideType == LevelOverrideState::CHARACTER_PAST && !GameManager::IsCoopPast &&
        Game().PrimaryPlayer()->characterIdentity == PlayableCharacters::Pilot)
        original = OrvikResources::Load("PlayerCoopShip");
    if (!original) {
        Log::Error("There is no template of the second player.");
        return;
    }
    PlayerController* player =
        MakePlayer(original, GameManager::ForceQuickRestartCostumeIdP2, GameManager::ForceQuickRestartAlternateGunP2);
    GameManager::SetCoopPlayerPrefabForNewGame(nullptr);
    player->PlayerIDX = 1;
    Game().RefreshAllPlayers();
}

// The players come first, and the shops are stocked for them. Then all gets as it was when they left.
Routine Dungeon::FrameDelayedMidgameInitialization(Ref<MidGameSaveData> midgameSave) {
    constexpr int kFramesOfArrival = 2;
    for (int i = 0; i < kFramesOfArrival; ++i) co_await NextFrame();
    // Online the second player's data is not loaded, even if IsLocalCoop holds; null is passed in
    // his place.
    bool isLocalCoop = GameManager::IsLocalCoop() && !GameNetPortal::IsMultiplayerMode();
    midgameSave->LoadDataFromMidGameSave(Game().PrimaryPlayer(), isLocalCoop ? Game().SecondaryPlayer() : nullptr);
    // Stripping follows the load, or the players would keep what the save gives back to them.
    if (!Game().Dungeon()->StripPlayerOnArrival) co_return;
    for (PlayerController* player : Game().AllPlayers())
        if (player) StripPlayer(*player);
}

// --- They arrive ---

namespace {
// The ways into a floor; the first that there is counts.
class Arrival {
public:
    Arrival(Vector2 mapPosition, const RoomHandler* startRoom) : m_mapPosition(mapPosition), m_startRoom(startRoom) {}

    // Tries the ways in from top to bottom, so a floor with both an elevator and spawn points uses
    // the elevator. index is 0 or 1 and shifts the second player one unit to the right, so that
    // the two do not stand in one spot. Named points are used as they stand, while the elevator,
    // the entrance and the start cell have the map's position added.
    void Place(PlayerController& player, int index) {
        ForgetOldFloor(player);
        Vector2 aside(static_cast<float>(index), 0);
        if (const GameObject* point =
                GameManager::IsReturningToFoyerWithPlayer ? FindObject("ReturnToFoyerPoint") : nullptr) {
            PutAt(player, PlaceOf(point) + aside);
        } else if (m_elevator) {
            m_elevator->DoArrival(&player, 1);
            // Two players share the car at -0.5 and +0.5, for index 0 and 1, before the common
            // offset is added; one alone gets no shift.
            const Vector2 inCar = Game().GetOtherPlayer(&player) ? aside - Vector2(0.5f, 0) : Vector2();
            PutAt(player, XY(m_elevator->spawnTransform->Position()) + inCar + m_mapPosition + Vector2(0.5f, 0.5f));
            player.DoInitialFallSpawn(1.4f);
        } else if (m_entrance) {
            PutAt(player, XY(m_entrance->spawnTransform->Position()) + aside + m_mapPosition + Vector2(-0.5f, 0));
            player.DoSpinfallSpawn(0.65f);
        } else if (const GameObject* second = index == 1 ? FindObject("SecondaryPlayerSpawnPoint") : nullptr) {
            PutAt(player, PlaceOf(second) + Vector2(1, 0));
        } else if (const GameObject* first = FindObject("PlayerSpawnPoint")) {
            PutAt(player, PlaceOf(first) + aside);
        } else {
            // With the map at (0, 0), start cell (12, 8) puts index 0 at (12.5, 8.5), the middle
            // of the cell, and index 1 at (13.5, 8.5).
            PutAt(player, FindStartCell().ToVector2() + aside + m_mapPosition + Vector2(0.5f, 0.5f));
            player.DoInitialFallSpawn(0.25f);
        }
    }

private:
    static Vector2 PlaceOf(const GameObject* object) { return XY(object->transform()->Position()); }

    // bornPos is static and is overwritten at each placing, so with two players it ends as the
    // place of the one placed last.
    static void PutAt(PlayerController& player, Vector2 place) {
        constexpr float kDepth = -0.1f;
        player.transform()->SetPosition({place.x, place.y, kDepth});
        player.Reinitialize();
        Dungeon::bornPos = player.transform()->Position();
    }

    // Whatever led him away from there had him until now.
    static void ForgetOldFloor(PlayerController& player) {
        IsHelpless(player).ClearOverrides();
        player.SetCurrentInputState(PlayerInputState::AllInput);
    }

    // The centre cell of a room need not be floor; when it is not, Epicenter is used instead.
    IntVector2 FindStartCell() const {
        IntVector2 center = m_startRoom->GetCenterCell();
        bool isFree = Game().Dungeon()->data->GetCellTypeSafe(center) == CellType::FLOOR;
        return isFree ? center : m_startRoom->Epicenter;
    }

    Vector2 m_mapPosition;
    const RoomHandler* m_startRoom;
    // Found once, when the Arrival is made, so both players meet the same elevator or entrance;
    // null when the floor has none.
    ElevatorArrivalController* m_elevator = FindFirst<ElevatorArrivalController>();
    const EntranceController* m_entrance = FindFirst<EntranceController>();
};
}  // namespace

void Dungeon::PlacePlayerInRoom(spkTileMap* map, RoomHandler* startRoom) {
    std::vector<Ref<PlayerController>> players = Game().GetAllPlayersByMode();
    if (players.empty()) {  // whoever joins a game comes later
        bornPos = startRoom->GetCenteredVisibleClearSpot(3, 3).ToCenterVector2();
        return;
    }
    Arrival arrival(XY(map->transform()->Position()), startRoom);
    // Online the host's player is the first on both peers. On the host the remote player gives
    // true == true and is second; on the client the own player gives false == false and is second.
    // Offline, whoever is not at the head of the list is second.
    const auto isSecond = [&](const PlayerController* player) {
        return GameNetPortal::IsMultiplayerMode() ? player->IsRemotePlayer() == Network::IsServer()
                                                  : player != players[0];
    };
    for (PlayerController* player : players)
        if (player) arrival.Place(*player, isSecond(player) ? 1 : 0);
    // Reset only after the loop, because Place reads it for each player.
    GameManager::IsReturningToFoyerWithPlayer = false;
    CameraController* camera = Game().MainCameraController();
    if (PlayerController* primary = Game().PrimaryPlayer(); primary && camera) camera->ForceToPlayerPosition(primary);
}

// --- They come back after a death ---

// A partner who is a ghost comes along. One who fights on stays where he is.
static const PlayerEvent<> s_goesBack("PlayerStateNbe.SyncPlayerGoesBack", [](PlayerController* player) {
    // Acts only on a floor that is not loading, with the game not over and the own player dead.
    // This peer drops no souls and sets no cursed maximum, hence false and 0.
    const PlayerController* own = OwnPlayer();
    if (Game().Dungeon() && !Game().IsLoadingLevel() && !Game().IsGameOver && own && own->healthHaver()->IsDead())
        Game().Dungeon()->DarkSoulsReset(player, false, 0);
});

void Dungeon::DarkSoulsReset(PlayerController* targetPlayer, bool dropItems, int cursedHealthMaximum) {
    s_goesBack.Tell(targetPlayer);
    StartRoutine(HandleDarkSoulsReset(targetPlayer, dropItems, cursedHealthMaximum));
}

Routine Dungeon::HandleDarkSoulsReset(Ref<PlayerController> player, bool dropItems, int cursedHealthMaximum) {
    constexpr float kFadeTime = 0.5f;
    Game().PauseRaw(true);
    Pixelator* picture = Pixelator::Instance();
    if (picture) picture->FadeToBlack(kFadeTime);
    // The fade runs while the game is paused, so the wait is in InvariantSeconds; nobody is moved
    // until it has passed.
    co_await InvariantSeconds(kFadeTime);
    // Done before anyone is moved, so the souls are dropped where he fell.
    if (dropItems) {
        player->DropPileOfSouls();
        player->HandleDarkSoulsHollowTransition(true);
    }

    RoomHandler* room = data->Entrance;
    if (const GameObject* bonfire = ExtraLifeItem::LastActivatedBonfire)
        room = GetAbsoluteRoom(XY(bonfire->transform()->Position()));
    Vector2 spot = room->GetCenteredVisibleClearSpot(3, 3).ToCenterVector2();
    const bool isPartner = player->IsRemotePlayer();  // his own peer brings him back
    if (isPartner) spot.x += 1;
    // When player is the remote partner, this peer moves its own player instead, one unit to the
    // right: with a spot at x = 20.5 he stands at 21.5.
    PlayerController* traveller = isPartner ? OwnPlayer() : player.Get();
    traveller->transform()->SetPosition({spot.x, spot.y, -0.1f});
    traveller->Reinitialize();
    traveller->ForceChangeRoom(room);
    // Local coop has no second peer to run this routine, so the other player is brought along
    // here.
    if (PlayerController* other = GameManager::IsLocalCoop() ? Game().GetOtherPlayer(player) : nullptr) {
        other->ReuniteWithOtherPlayer(player, false);
        other->ForceChangeRoom(room);
    }
    if (cursedHealthMaximum > 0) {
        player->healthHaver()->SetCursedMaximum(static_cast<float>(cursedHealthMaximum));
        player->IsDarkSoulsHollow = true;
    }
    if (player->characterIdentity == PlayableCharacters::Robot && !isPartner) player->healthHaver()->SetArmor(2);
    // The rooms are reset after the players have been moved and before the pause is lifted, so
    // play does not resume among half-reset rooms.
    for (RoomHandler* each : data->rooms) each->ResetPredefinedRoomLikeDarkSouls();

    BossBars::OnFightOver();
    CameraController* camera = Game().MainCameraController();
    if (camera) camera->ForceToPlayerPosition(traveller);
    Game().ForceUnpause();
    GamePause::Allow(&Game());
    if (!isPartner) {
        player->ClearAllInputOverrides();
        player->DoInitialFallSpawn(0);
    }
    if (picture) picture->FadeToBlack(kFadeTime, true);
}

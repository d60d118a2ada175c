/*
 * Pays out what a cleared room owes and keeps both players' games in step about it.
 * HandleRoomClearReward is the entry: it guards against paying twice, sends floor bosses to
 * HandleBossClearReward, and otherwise rolls for nothing, a single item or a chest, with ammo
 * drawn separately. After an ordinary clearing the run is saved, the host tells the guest, and the
 * guest sends back his purse so that the host can save again with it. The boss branch finds a
 * place first and then sets down a chest or pedestals, which may also bring back a dead partner.
 * Cells marked as occupied or barred to rewards steer later placements.
 */
#include "actors/HealthHaver.h"
#include "actors/UnhurtVictory.h"
#include "core/GameWindows.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "engine/scene/WorldStatic.h"
#include "items/FlagItems.h"
#include "items/MarkerItems.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/loot/RewardPedestal.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/OwedHealth.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/OrvikUtility_Sprites.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunFloor.h"
#include "run/SavedRun.h"
#include "run/StaticReferenceManager.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "world/debris/DebrisObject.h"
#include "world/explosions/Exploder.h"

// Measured in cells. SpawnBossPedestals sets two pedestals side by side with a literal step of 2,
// which has to follow any change of the width.
static constexpr IntVector2 kPedestalSize{2, 2};
// Pickups lie in the middle of their cell.
static constexpr Vector3 kPickupOffset{0.25f, 0, 0};

// Of both players on one device.
static float SumOfStat(PlayerStatsStatType stat) {
    float sum = 0;
    for (const PlayerController* player : PlayersHere()) sum += player->stats->GetStatValue(stat);
    return sum;
}

static Vector3 PickupPlace(const RoomHandler& room) {
    constexpr auto kStyle = RoomHandlerRewardLocationStyle::CameraCenter;
    return room.GetBestRewardLocation(IntVector2::One(), kStyle, true).ToVector3();
}

// --- Ordinary rooms ---

// The chance that there is a reward; singleItemsAllowed says whether it may be less than a chest.
static float ChanceOfReward(const FloorRewardData& floorData, bool& singleItemsAllowed) {
    constexpr int kRoomsUntilCertain = 5;
    const PlayerController& player = *GameManager::Instance()->PrimaryPlayer();
    float lower = floorData.ChestSystem_ChestChanceLowerBound;
    // Only the player's own bonus is clamped; the stats below are added afterwards and may carry
    // the result past either bound. With bounds of 0.2 and 0.8, a bonus of 0.1, Coolness 5 and
    // Curse 3, the chance is 0.3 + 0.05 - 0.03 = 0.32. If evil is rewarded, Curse counts double
    // and upwards, which makes 0.41.
    float chance =
        Mathf::Clamp(lower + player.AdditionalChestSpawnChance, lower, floorData.ChestSystem_ChestChanceUpperBound);
    chance += SumOfStat(PlayerStatsStatType::Coolness) / 100;
    bool isEvilRewarded = PassiveItem::IsFlagSetAtAll(ClassInfoOf<ChamberOfEvilItem>);
    chance += SumOfStat(PlayerStatsStatType::Curse) / 100 * (isEvilRewarded ? 2 : -1);

    // Without a table of single items the reward has to be a chest. ChooseSingleItem uses the
    // table unchecked and relies on this.
    singleItemsAllowed = static_cast<bool>(floorData.SingleItemRewardTable);
    int floor = GameManager::Instance()->CurrentFloor();
    // Applies only until the run's first chest from a room, which SpawnChestReward records.
    if (!RoomHandler::HasGivenRoomChestRewardThisRun && MetaInjectionData::ForceEarlyChest &&
        (floor == 1 || floor == -1)) {
        chance += 0.1f;
        singleItemsAllowed = false;
        // The value is set, not added, so a high Curse cannot pull the chance below certainty once
        // five rooms are cleared.
        if (player.NumRoomsCleared >= kRoomsUntilCertain) chance = 1;
    }
    return chance;
}

static bool IsSingleItemChosen(const FloorRewardData& floorData) {
    // With a share of 0.2 a single item comes in about 80 of 100 cases. The flag doubles the share
    // but never leaves it under one half: 0.2 becomes 0.5, and 0.3 becomes 0.6.
    float chestShare = floorData.PercentOfRoomClearRewardsThatAreChests;
    if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<AmazingChestAheadItem>)) chestShare = std::max(0.5f, 2 * chestShare);
    return Random::Value() > chestShare;
}

static GameObject* ChooseSingleItem(const FloorRewardData& floorData) {
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    // The modifier adds hearts on top of the table's pickups. At 1.25 the table is used with a
    // chance of 1 / 1.25 = 0.8, and the remaining 0.2 splits into 0.18 for half hearts and 0.02
    // for full ones.
    float modifier =
        GameManager::IsLocalCoop() ? rewards.CoopPickupIncrementModifier : rewards.SinglePlayerPickupIncrementModifier;
    if (Random::Value() < 1 / modifier) return floorData.SingleItemRewardTable->SelectByWeight();
    const PickupObject* heart = Random::Value() < 0.9f ? rewards.HalfHeartPrefab() : rewards.FullHeartPrefab();
    return heart ? heart->gameObject() : nullptr;
}

static void SpawnSingleItem(const RoomHandler& room, const FloorRewardData& floorData) {
    GameObject* item = ChooseSingleItem(floorData);
    // An empty draw gives nothing, although the caller still reports the room as cleared with a
    // reward.
    if (!item) return;
    Log::Message("{0}SPAWNED", item->Name());
    DebrisObject* spawned =
        LootEngine::SpawnItem(item, PickupPlace(room) + kPickupOffset, Vector2::Up(), 1, false, true);
    if (!spawned) return;
    Exploder::DoRadialPush(OrvikUtility::CenterOf(spawned), 8, 3);
    Audio::Post("Play_OBJ_item_spawn_01", spawned->gameObject());
}

// Each player has treasure of his own. Whoever stands before a bare floor, while his partner looks at a chest, is told.
static bool s_knowsOfPartnersChests = false;
WORLD_STATIC(s_knowsOfPartnersChests);

static bool HasChest(const RoomHandler& room) {
    // Entries whose chest is gone are skipped, and a chest belongs to the room whose cells contain
    // its position.
    return std::ranges::any_of(StaticReferenceManager::AllChests, [&room](const Ref<Chest>& chest) {
        return chest && room.ContainsPosition(ToIntVector2(XY(chest->transform()->Position())));
    });
}

// The id is taken by value because the routine waits for seconds, long after the string handed to
// the event handler may have gone.
static FreeRoutine TellOfPartnersChest(std::string netGuid) {
    constexpr float kUntilBothHaveWon = 2, kStay = 4;
    co_await Seconds(kUntilBothHaveWon);
    const PlayerController* player = OwnPlayer();
    const RoomHandler* room = player ? player->CurrentRoom() : nullptr;
    // Everything is looked at after the wait: the player may have left, or have won a chest of his
    // own meanwhile. The flag is tested again since a second routine may have told him during the
    // wait.
    if (s_knowsOfPartnersChests || !room || room->NetGuid != netGuid || HasChest(*room)) co_return;
    s_knowsOfPartnersChests = true;
    GameWindows::Tell({.text = PlayerService::Instnace()->TextAboutPartner("#T_PARTNERS_CHEST"), .stayTime = kStay});
}

static const WorldEvent<std::string> s_hasChest("WonChest", EventPath::ToOthers, [](const std::string& netGuid) {
    if (!s_knowsOfPartnersChests) GameManager::Instance()->StartRoutine(TellOfPartnersChest(netGuid));
});

void RoomHandler::SpawnChestReward() {
    GameManager* game = GameManager::Instance();
    IntVector2 cell = GetBestRewardLocation(IntVector2(2, 1), RewardLocationStyle::CameraCenter, true);
    // In a rainbow run a note takes the chest's place, yet it counts as the run's room chest. The
    // partner is not told of it.
    if (GameStatsManager::Instance()->IsRainbowRun()) {
        LootEngine::SpawnZevoraNote(game->RewardManager()->ZevoraNoteChest, cell.ToCenterVector2(), this, true);
        HasGivenRoomChestRewardThisRun = true;
    } else if (SpawnRoomRewardChest(nullptr, cell)) {
        // Recorded only if a chest really appeared. After a failed spawn the early chest stays due
        // for the next room.
        HasGivenRoomChestRewardThisRun = true;
        s_hasChest.Tell(NetGuid);
    }
    game->Dungeon()->InformRoomCleared(true, true);
}

// Whoever fights in another room goes on.
static const WorldEvent<std::string> s_roomClear("SendRoomMonsterClear", EventPath::FromHost,
                                                 [](const std::string& netGuid) {
                                                     PlayerController* player = OwnPlayer();
                                                     if (player && player->CurrentRoom() &&
                                                         player->CurrentRoom()->NetGuid == netGuid)
                                                         player->DoDebugKill();
                                                 });

static bool IsPartnerDead() {
    // One living player is the normal state when playing alone, so the count means something only
    // with two players.
    return GameManager::Instance()->NumberOfLivingPlayers() == 1 &&
           (GameManager::IsLocalCoop() || GameNetPortal::IsMultiplayerMode());
}

static void ResurrectPartner() {
    GameManager* game = GameManager::Instance();
    // The first dead player found is brought back, and then the search ends. Body and object are
    // switched on beforehand, so that the resurrection works on an active player.
    for (PlayerController* player : {game->PrimaryPlayer(), game->SecondaryPlayer()}) {
        if (!player || !player->healthHaver()->IsDead()) continue;
        player->specRigidbody()->SetEnabled(true);
        player->gameObject()->SetActive(true);
        player->ResurrectFromBossKill();
        return;
    }
}

// What comes beside any reward, or without one; null when there is no need of it.
static GameObject* DrawAmmo(const FloorRewardData& floorData) {
    // The check fills in the kind, which is read only if it succeeds.
    LootEngineAmmoDropType kind{};
    if (!LootEngine::DoAmmoClipCheck(&floorData, kind)) return nullptr;
    return OrvikResources::Load(kind == LootEngineAmmoDropType::SPREAD_AMMO ? "Ammo_Pickup_Spread" : "Ammo_Pickup");
}

void RoomHandler::HandleRoomClearReward() {
    using enum GameManagerLevelOverrideState;
    GameManager* game = GameManager::Instance();
    GameManagerLevelOverrideState level = game->CurrentLevelOverrideState();
    // He sees the end of the story alive.
    if (level == CHARACTER_PAST && GameManager::IsLocalCoop() && !GameManager::PVP_ENABLED && IsPartnerDead())
        ResurrectPartner();
    // These tests come before the mark is set, so a call refused here, for instance because nobody
    // is in the room, leaves the reward open for a later call.
    if (level == FOYER || level == TUTORIAL || level == CHARACTER_PAST || m_hasGivenReward ||
        area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::REWARD || !IsAnybodyHere())
        return;
    // Set before anything is spawned, so that a further call during the payout ends at the test
    // above. In a boss room the mark also keeps ResetPredefinedRoomLikeDarkSouls from starting the
    // fight anew.
    m_hasGivenReward = true;
    // Stands before the test of PreventStandardRoomReward, so a room that was reset still pays for
    // its floor boss. The branch returns without reaching the save and the messages at the end.
    if (area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS &&
        area->PrototypeRoomBossSubcategory == PrototypeDungeonRoomRoomBossSubCategory::FLOOR_BOSS) {
        HandleBossClearReward();
        return;
    }
    // Who has followed somebody into a passage is no fight of its own, and a chest would stand in the way there.
    const bool isPassage = area->IsProceduralRoom && !area->proceduralCells.empty();
    if (PreventStandardRoomReward || isPassage) return;
    const FloorRewardData* floorData = game->RewardManager() ? game->RewardManager()->CurrentRewardData() : nullptr;
    if (!floorData) return;

    // Ammo is decided apart from the roll for a reward, so it can come with either outcome.
    GameObject* ammo = DrawAmmo(*floorData);
    float roll = Random::Value();
    bool singleItemsAllowed;
    // The call also fills singleItemsAllowed and must therefore run before the flag is read. At a
    // chance of 0.32 a roll of 0.5 leaves the room with ammo at most, and a roll of 0.2 brings a
    // reward.
    if (roll > ChanceOfReward(*floorData, singleItemsAllowed)) {
        if (ammo) LootEngine::SpawnItem(ammo, PickupPlace(*this), Vector2::Up(), 1, false, true);
        game->Dungeon()->InformRoomCleared(false, false);
    } else {
        if (singleItemsAllowed && IsSingleItemChosen(*floorData)) {
            SpawnSingleItem(*this, *floorData);
            // Online, a player who is a ghost on his own device gets no chest there.
            game->Dungeon()->InformRoomCleared(true, false);
        } else if (!GameNetPortal::IsMultiplayerMode() || !OwnPlayer()->IsGhost) {
            SpawnChestReward();
        }
        // Beside a reward the ammo follows after a delay, while without one it drops at once.
        if (ammo)
            LootEngine::DelayedSpawnItem(1, ammo, PickupPlace(*this) + kPickupOffset, Vector2::Up(), 1, false, true);
    }

    // The host's first save may still hold an old purse of the guest. The guest's CheckRoomClear
    // sends the current one, and its arrival on the host triggers another save.
    HandleSaveMidGameData();
    if (!GameNetPortal::IsMultiplayerMode()) return;
    if (GameNetPortal::IsHostClient()) {
        Log::Message("[发送同步--房间怪物清空]");
        s_roomClear.Tell(NetGuid);
    }
    CheckRoomClear();
}

// Its open lid would hide what lands there later.
static void KeepRewardsAway(IntVector2 chestCell) {
    const DungeonData& cells = *GameManager::Instance()->Dungeon()->data;
    // Bars a square of 4 by 4 cells: for a chest at (10, 5) these are x from 9 to 12 and y from 4
    // to 7. Cells outside the map come back as null and are skipped. BesidePlayers respects the
    // mark.
    for (int x = -1; x <= 2; ++x)
        for (int y = -1; y <= 2; ++y)
            if (CellData* cell = cells.GetCellSafe(chestCell + IntVector2(x, y))) cell->PreventRewardSpawn = true;
}

Chest* RoomHandler::SpawnRoomRewardChest(WeightedGameObjectCollection* chestCollection, IntVector2 pos) {
    // Null goes back to the caller if the draw or the spawn yields nothing, and then no cell is
    // barred and the minimap stays as it was.
    Chest* chest = nullptr;
    if (chestCollection) {
        const GameObject* choice = chestCollection->SelectByWeight();
        if (choice) chest = Chest::Spawn(choice->GetComponent<Chest>(), pos, this);
    } else {
        chest = GameManager::Instance()->RewardManager()->SpawnRoomClearChestAt(pos);
    }
    if (!chest) return nullptr;
    chest->RegisterChestOnMinimap(this);
    KeepRewardsAway(pos);
    return chest;
}

void RoomHandler::HandleSaveMidGameData() { GameManager::Instance()->SaveMidGameData(); }

// The host saves the run with the other player's purse.
static const WorldEvent<int, int> s_purse("SendViceCurrency", EventPath::ToHost, [](int currency, int keys) {
    GameManager* game = GameManager::Instance();
    // Without a second player there is no purse to fill, and the message is dropped.
    if (!game->SecondaryPlayer()) return;
    PlayerConsumables& purse = game->SecondaryPlayer()->carriedConsumables;
    purse.SetCurrency(currency);
    // A negative count of keys is stored as 0.
    purse.SetDuzEvudirs(std::max(0, keys));
    if (OwnPlayer() && OwnPlayer()->CurrentRoom()) OwnPlayer()->CurrentRoom()->HandleSaveMidGameData();
});

void RoomHandler::CheckRoomClear() {
    const PlayerController* player = OwnPlayer();
    // On the host this ends at once, so HandleRoomClearReward can call it on either device.
    if (!GameNetPortal::IsMultiplayerMode() || !GameNetPortal::IsViceClient() || !player) return;
    // Coins still lying about count as already collected, so that they are not missing from the
    // save: 40 in the purse and 6 on the floor are sent as 46.
    const int currency = player->carriedConsumables.Currency() + SavedRun::CoinsOnFloor();
    Log::Message("副机子弹币:{0}", currency);
    s_purse.Tell(currency, player->carriedConsumables.DuzEvudirs());
}

// --- Bosses ---

static void SetFlagsOfUnhurtPlayers() {
    GameManager* game = GameManager::Instance();
    GameStatsManager* stats = GameStatsManager::Instance();
    // The floor's own flag is set in every game mode. The one further down is reserved for the
    // normal mode and skipped once it is set.
    if (TombrelFlags flag = RunFloor::Current().unhurtFlag; flag != TombrelFlags::NONE) stats->SetFlag(flag, true);
    if (game->CurrentGameMode() != GameManagerGameMode::NORMAL ||
        stats->GetFlag(TombrelFlags::SHERPA_ACTIVE_IN_ELEVATOR_ROOM))
        return;
    Log::Message("解锁电梯房NPC夏尔巴");
    stats->SetFlag(TombrelFlags::SHERPA_ACTIVE_IN_ELEVATOR_ROOM, true);
}

// The pedestal falls from above, and must bury neither anybody nor what a boss leaves.
static IntVector2 BesidePlayers(IntVector2 wanted) {
    // Tried in this order, so the wanted cell wins if it is free, then steps of three cells, then
    // of five. If none is free the wanted cell is returned all the same, and callers must not take
    // the result for a free one.
    constexpr IntVector2 kWays[] = {{0, 0}, {0, 3}, {3, 0}, {-3, 0}, {0, -3}, {0, 5}, {5, 0}, {-5, 0}};
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    auto isFree = [&](IntVector2 cell) {
        for (int i = 0; i < kPedestalSize.x * kPedestalSize.y; ++i) {
            // The index runs through the square row by row: 0 to 3 give (0, 0), (1, 0), (0, 1) and
            // (1, 1).
            const CellData* covered = floor[cell + IntVector2(i % kPedestalSize.x, i / kPedestalSize.x)];
            if (!covered || covered->type != CellType::FLOOR || covered->isOccupied || covered->PreventRewardSpawn)
                return false;
        }
        return std::ranges::none_of(GameManager::Instance()->AllPlayers(), [&](const Ref<PlayerController>& player) {
            constexpr float kMargin = 1;
            if (!player) return false;
            // Measures from the pedestal's corner to the player's centre. For a cell at (10, 10) a
            // centre between 9 and 13 on both axes blocks it, which is the pedestal's two cells
            // plus a margin of one on each side.
            const Vector2 way = player->CenterPosition() - cell.ToVector2();
            return way.x > -kMargin && way.y > -kMargin && way.x < kPedestalSize.x + kMargin &&
                   way.y < kPedestalSize.y + kMargin;
        });
    };
    for (IntVector2 way : kWays)
        if (isFree(wanted + way)) return wanted + way;
    return wanted;
}

IntVector2 RoomHandler::BossRewardCell() const {
    // An override is taken exactly as given, even if a player stands there. Only the authored cell
    // is moved aside, and the search for a clear spot is the last resort.
    if (OverrideBossPedestalLocation) return *OverrideBossPedestalLocation;
    if (std::optional<IntVector2> authored = AuthoredRewardCell()) return BesidePlayers(*authored);
    Log::Warning(
        "BOSS REWARD PEDESTALS SHOULD REALLY HAVE FIXED LOCATIONS! The spawn code was written by vekk, so no "
        "guarantees...");
    return GetCenteredVisibleClearSpot(kPedestalSize.x, kPedestalSize.y);
}

RewardPedestal* RoomHandler::SpawnPedestal(RewardPedestal* prefab, IntVector2 cell) {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    // The covered cells are marked as occupied, so a later call of BesidePlayers passes them over.
    for (int i = 0; i < kPedestalSize.x * kPedestalSize.y; ++i)
        if (CellData* covered = data[cell + IntVector2(i % kPedestalSize.x, i / kPedestalSize.x)])
            covered->isOccupied = true;
    return RewardPedestal::Spawn(prefab, cell, this);
}

RewardPedestal* RoomHandler::SpawnBossPedestal(RewardPedestal* prefab, IntVector2 cell) {
    RewardPedestal* pedestal = SpawnPedestal(prefab, cell);
    if (!pedestal) return nullptr;
    pedestal->IsBossRewardPedestal = true;
    pedestal->lootTable.lootTable = OverrideBossRewardTable;
    return pedestal;
}

void RoomHandler::SpawnMasteryPedestal(RewardPedestal* prefab, IntVector2 cell) {
    Log::Message("[Boss奖励] 刷出精通底座");
    Dungeon* floor = GameManager::Instance()->Dungeon();
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    // The token is counted when it is awarded, before the pedestal exists. HasGivenMasteryToken
    // keeps SpawnBossPedestals from awarding another on this floor.
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::MASTERY_TOKENS_RECEIVED, 1);
    player->SetMasteryTokensCollectedThisRun(player->MasteryTokensCollectedThisRun() + 1);
    floor->HasGivenMasteryToken = true;
    RewardPedestal* pedestal = SpawnPedestal(prefab, cell);
    if (!pedestal) return;
    pedestal->SpawnsTertiarySet = false;
    // The contents are fixed here to the floor's token. SpawnBossPedestals has made sure that the
    // id is not negative.
    pedestal->contents = PickupObjectDatabase::GetById(floor->BossMasteryTokenItemId);
    pedestal->MimicGuid.clear();
}

// The run is saved as if he were back already.
static FreeRoutine OwePartnersReturn(Ref<RewardPedestal> pedestal) {
    Ref<PlayerController> partner;
    for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers())
        if (player && player->healthHaver()->IsDead()) partner = player;
    // It looks unused, but it lives as long as the routine does, and that span is what counts. It
    // ends when the partner is no longer a ghost, or when the pedestal or the partner is gone.
    const OwedHealth owed(partner);
    while (pedestal && partner && partner->IsGhost) co_await NextFrame();
}

void RoomHandler::SpawnBossPedestals(RewardPedestal* prefab, IntVector2 cell) {
    constexpr int kFurtherPedestals = 8;
    const Dungeon& floor = *GameManager::Instance()->Dungeon();
    const bool isWon = RunFloor::Current().Has(FloorTrait::Won);
    // Needs an unhurt win, a token defined for this floor, and none given on it so far.
    bool isMastery = IsWonUnhurt(*this) && floor.BossMasteryTokenItemId >= 0 && !floor.HasGivenMasteryToken;
    // Makes room for two pedestals around the wanted place. From (10, 5) the reward moves to (9,
    // 5) and the mastery pedestal goes to (11, 5), so together they cover x from 9 to 12 without
    // overlapping.
    if (isMastery && !isWon) cell += IntVector2::Left();
    Log::Message("[Boss奖励] 是否刷出奖励基座 spawnRewardPedestal:{0}  spawnMasteryPedestal:{1}  currentTileSet:{2}",
                 !isWon, isMastery, ToText(floor.tileIndices.tilesetId));
    // On a floor with this trait no reward pedestal falls that could bring the partner back, so he
    // is revived directly.
    if (isWon) {
        if (IsPartnerDead()) ResurrectPartner();
    } else {
        Log::Message("[Boss奖励] 刷出奖励基座");
        if (RewardPedestal* pedestal = SpawnBossPedestal(prefab, cell)) {
            pedestal->RegisterChestOnMinimap(this);
            pedestal->OffsetTertiarySet = isMastery;
            // The partner returns when the pedestal lands. Until then the routine started below
            // keeps his health owed.
            pedestal->ReturnCoopPlayerOnLand = IsPartnerDead();
            if (IsPartnerDead()) GameManager::Instance()->Dungeon()->StartRoutine(OwePartnersReturn(pedestal));
        }
        // This room gets eight more pedestals, nine in all. The further ones are neither put on
        // the minimap nor charged with bringing anybody back.
        if (GetRoomName() == "DoubleZeziduravRoom01")
            for (int i = 0; i < kFurtherPedestals; ++i)
                SpawnBossPedestal(prefab, GetCenteredVisibleClearSpot(kPedestalSize.x, kPedestalSize.y));
    }
    // If there is no reward pedestal, the cell was not shifted either, and the mastery pedestal
    // takes the wanted place itself.
    if (isMastery) SpawnMasteryPedestal(prefab, isWon ? cell : cell + IntVector2(2, 0));
}

void RoomHandler::SpawnSynergyChest() {
    GameManager* game = GameManager::Instance();
    if (!RunFloor::Current().Has(FloorTrait::SynergyChest) ||
        GameManager::Options()->CurrentGameLootProfile != GameOptionsGameLootProfile::CURRENT)
        return;
    // Asks for 4 by 4 free cells and sets the chest one cell in from the corner: an area at (20,
    // 20) puts it at (21, 21). Without such an area there is no chest.
    std::optional<IntVector2> cell = GetRandomAvailableCell(IntVector2(4, 4), CellTypes::FLOOR);
    if (!cell) return;
    if (Chest* chest = Chest::Spawn(game->RewardManager()->Synergy_Chest, *cell + IntVector2::One(), this))
        chest->RegisterChestOnMinimap(this);
}

void RoomHandler::HandleBossClearReward() {
    GameManager* game = GameManager::Instance();
    if (game->CurrentGameMode() == GameManagerGameMode::SHORTCUT && GameStatsManager::HasInstance())
        GameStatsManager::Instance()->CurrentResRatShopSeed = Random::Range(1, 1000000);
    Dungeon* floor = game->Dungeon();
    if (!floor) {
        Log::Error("不应该走这里.");
        return;
    }
    // Comes before the returns below, so an unhurt win is recorded even on a floor that gives no
    // boss reward.
    if (IsWonUnhurt(*this) && game->CurrentLevelOverrideState() == GameManagerLevelOverrideState::NONE)
        SetFlagsOfUnhurtPlayers();
    if (game->CurrentLevelOverrideState() == GameManagerLevelOverrideState::CHARACTER_PAST) return;
    if (RunFloor::Current().Has(FloorTrait::NoBossReward)) {
        if (IsPartnerDead()) ResurrectPartner();  // whom no pedestal brings back
        return;
    }
    // Exits joined to the boss room are shown as soon as the fight is won.
    for (RoomHandler* room : connectedRooms)
        if (room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::EXIT)
            room->OnBecameVisible(game->BestActivePlayer());

    IntVector2 cell = BossRewardCell();
    // The weighted choice may carry a chest or a pedestal. A chest is looked for first, except in
    // a rainbow run, where chests are left out.
    const GameObject* choice =
        floor->sharedSettingsPrefab ? floor->sharedSettingsPrefab->ChestsForBosses.SelectByWeight() : nullptr;
    bool isRainbowRun = GameStatsManager::Instance()->IsRainbowRun();
    Chest* chestPrefab = choice && !isRainbowRun ? choice->GetComponent<Chest>() : nullptr;
    auto nameOf = [](const Component* prefab) { return prefab ? prefab->Name() : std::string(); };
    Log::Message("[Boss奖励] bestBasePosition:{0}  isRainbowRun:{1}  prefabChest:{2}", cell.ToString(), isRainbowRun,
                 nameOf(chestPrefab));
    // A chest replaces everything that follows, so neither pedestals nor the synergy chest appear
    // beside it.
    if (chestPrefab) {
        Chest* chest = Chest::Spawn(chestPrefab, cell, this);
        Log::Message("[Boss奖励] 生成宝箱");
        if (chest) chest->RegisterChestOnMinimap(this);
        return;
    }
    RewardPedestal* pedestalPrefab = choice ? choice->GetComponent<RewardPedestal>() : nullptr;
    Log::Message("[Boss奖励] 奖励基座 prefabPedestal:{0}", nameOf(pedestalPrefab));
    if (pedestalPrefab) SpawnBossPedestals(pedestalPrefab, cell);
    SpawnSynergyChest();
}

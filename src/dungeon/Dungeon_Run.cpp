#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikUtility.h"
#include "dungeon/CellArea.h"
#include "dungeon/Dungeon.h"
#include "dungeon/GlobalDungeonData.h"
#include "dungeon/MetaInjectionData.h"
#include "dungeon/PrototypeDungeonRoom.h"
#include "dungeon/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/AmazingChestAheadItem.h"
#include "items/CustomSynergyType.h"
#include "items/RewardManager.h"
#include "modes/ChallengeManager.h"
#include "player/PlayerController.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

using LevelOverrideState = GameManagerLevelOverrideState;
using Tileset = GlobalDungeonDataValidTilesets;

static GameManager& Game() { return *GameManager::Instance(); }
static GameStatsManager& Stats() { return *GameStatsManager::Instance(); }

// --- What the account counts ---

namespace {
struct FloorStats {
    Tileset tileset;
    std::optional<TrackedStats> reached, cleared;
};
using enum TrackedStats;
constexpr FloorStats kFloorStats[] = {
    {Tileset::TOMBREL, TIMES_REACHED_TOMBREL, TIMES_CLEARED_TOMBREL},
    {Tileset::CASTLEVREL, NUMBER_ATTEMPTS, TIMES_CLEARED_CASTLE},
    {Tileset::SEWERVREL, TIMES_REACHED_SEWERS, TIMES_CLEARED_SEWERS},
    {Tileset::CATHEDRALVREL, TIMES_REACHED_CATHEDRAL, TIMES_CLEARED_CATHEDRAL},
    {Tileset::MINEVREL, TIMES_REACHED_MINES, TIMES_CLEARED_MINES},
    {Tileset::CATACOMBVREL, TIMES_REACHED_CATACOMBS, TIMES_CLEARED_CATACOMBS},
    {Tileset::FORGEVREL, TIMES_REACHED_FORGE, TIMES_CLEARED_FORGE},
    {Tileset::HELLVREL, TIMES_REACHED_BULLET_HELL, TIMES_CLEARED_BULLET_HELL},
    {Tileset::SPACEVREL, TIMES_REACHED_FUTURE, TIMES_CLEARED_FUTURE},
    {Tileset::PHOBOSVREL, TIMES_REACHED_PHOBOS, TIMES_CLEARED_PHOBOS},
    {Tileset::WESTVREL, TIMES_REACHED_WEST, TIMES_CLEARED_WEST},
    {Tileset::OFFICEVREL, TIMES_REACHED_ZIVIROVI, TIMES_CLEARED_ZIVIROVI},
    {Tileset::BELLYVREL, TIMES_REACHED_BELLY, TIMES_CLEARED_BELLY},
    {Tileset::JUNGLEVREL, TIMES_REACHED_JUNGLE, TIMES_CLEARED_JUNGLE},
    {Tileset::RATVREL, TIMES_REACHED_RATVREL, {}},
};

void Count(Tileset tileset, std::optional<TrackedStats> FloorStats::* event) {
    for (const FloorStats& floor : kFloorStats)
        if (floor.tileset == tileset && floor.*event) Stats().RegisterStatChange(*(floor.*event), 1);
}

// By the floor: how likely the mysterious stranger is, and how the merchant's chance to come to the hub grows.
float MysteriousBulletManChance(Tileset tileset) {
    switch (tileset) {
        case Tileset::TOMBREL:
        case Tileset::CATHEDRALVREL: return 0.08f;
        case Tileset::MINEVREL: return 0.12f;
        case Tileset::CATACOMBVREL: return 0.16f;
        case Tileset::FORGEVREL: return 0.2f;
        case Tileset::HELLVREL: return 0.25f;
        default: return 0.04f;
    }
}
std::optional<float> BeetleMerchantChance(Tileset tileset) {
    switch (tileset) {
        case Tileset::CASTLEVREL: return 0.2f;
        case Tileset::TOMBREL: return 0.4f;
        case Tileset::MINEVREL: return 0.6f;
        case Tileset::CATACOMBVREL: return 0.8f;
        case Tileset::FORGEVREL: return 1;
        default: return {};
    }
}
}  // namespace

// --- A floor begins ---

void Dungeon::FloorReached() {
    constexpr int kCompanionsForShrine = 5;
    Tileset tileset = tileIndices.tilesetId;
    std::string place = DungeonFloorName;
    std::erase(place, '#');
    if (PlatformInterface* platform = Game().platformInterface) platform->SetPresence(place);
    if (tileset == Tileset::RATVREL) Stats().RegisterStatChange(TIMES_REACHED_RATVREL, 1);
    if (Game().CurrentLevelOverrideState() != LevelOverrideState::NONE) return;
    Count(tileset, &FloorStats::reached);
    if (tileset == Tileset::CASTLEVREL) Stats().RegisterStatChange(RUNS_PLAYED_POST_FTA, 1);
    Stats().isChump = tileset == Tileset::CASTLEVREL;
    if (!Stats().GetFlag(TombrelFlags::ITEMSPECIFIC_UNLOCK_COMPANION_SHRINE) &&
        Stats().GetNumberOfCompanionsUnlocked() >= kCompanionsForShrine)
        Stats().SetFlag(TombrelFlags::ITEMSPECIFIC_UNLOCK_COMPANION_SHRINE, true);
    if (ChallengeManager::CHALLENGE_MODE_ACTIVE && tileset == Tileset::MINEVREL)
        Stats().SetFlag(TombrelFlags::HARUVO_CHALLENGE_HALFITEM_UNLOCK, true);

    AddMysteriousBulletMan();
    if (const RewardManager* rewards = Game().RewardManager()) {
        AddBonusEnemies(MetaInjectionData::GetNumDuzevudirMenForFloor(tileset), rewards->DuzevudirsChances.EnemyGuid);
        AddBonusEnemies(MetaInjectionData::GetNumChanceBulletMenForFloor(tileset),
                        rewards->ChanceBulletChances.EnemyGuid);
        AddFacelessCultist();
    }
    HandleHollwinInjection();
    for (PlayerController* player : Game().AllPlayers())
        if (player) player->HasTakenDamageThisFloor = player->HasReceivedNewGunThisFloor = false;
}

// Before the players come, so the room isn't cleared by it.
static void TakeAway(RoomHandler& room, AIActor& enemy) {
    room.DeregisterEnemy(&enemy, true);
    enemy.gameObject()->Destroy();
}

static std::vector<RoomHandler*> ShuffledRooms(const DungeonData& data) {
    std::vector<RoomHandler*> rooms(data.rooms.begin(), data.rooms.end());
    return OrvikUtility::Shuffle(rooms);
}

void Dungeon::AddMysteriousBulletMan() const {
    if (Stats().GetFlag(TombrelFlags::SECRET_BULLETMAN_SEEN_05) || !Stats().AnyPastBeaten()) return;
    if (Random::Value() >= MysteriousBulletManChance(tileIndices.tilesetId)) return;
    for (RoomHandler* room : ShuffledRooms(*data))
        if (room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::NORMAL && room->EverHadEnemies &&
            room->AddMysteriousBulletManToRoom())
            return;
}

// Into hubs if possible, and mostly one a room.
void Dungeon::AddBonusEnemies(int count, const std::string& enemyGuid) const {
    constexpr float kRepeatChance = 0.1f;
    using Category = PrototypeDungeonRoomRoomCategory;
    std::vector<RoomHandler*> used;
    auto accepts = [&](RoomHandler* room) {
        if (!room->EverHadEnemies || room->area->PrototypeRoomCategory == Category::BOSS) return false;
        return std::ranges::find(used, room) == used.end() || Random::Value() <= kRepeatChance;
    };
    for (int i = 0; i < count; ++i) {
        std::vector<RoomHandler*> rooms = ShuffledRooms(*data);
        auto found = std::ranges::find_if(rooms, [&](RoomHandler* room) {
            return room->area->PrototypeRoomCategory == Category::HUB && accepts(room);
        });
        if (found == rooms.end()) found = std::ranges::find_if(rooms, accepts);
        if (found == rooms.end()) continue;
        (*found)->AddSpecificEnemyToRoomProcedurally(enemyGuid, false, {});
        used.push_back(*found);
    }
}

// Comes in place of the strongest enemy of a large fight.
void Dungeon::AddFacelessCultist() const {
    constexpr float kMinSecondsPlayed = 18000;
    constexpr int kLargeFight = 6;
    const RewardManager& rewards = *Game().RewardManager();
    if (Stats().GetPlayerStatValue(TIME_PLAYED) <= kMinSecondsPlayed ||
        Random::Value() >= rewards.FacelessChancePerFloor)
        return;
    for (RoomHandler* room : ShuffledRooms(*data)) {
        bool isHub = room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::HUB;
        if (!room->EverHadEnemies ||
            (!isHub && room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All) <= kLargeFight))
            continue;
        if (AIActor* toughest = room->GetToughestEnemy()) TakeAway(*room, *toughest);
        room->AddSpecificEnemyToRoomProcedurally(rewards.FacelessCultistGuid, false, {});
        return;
    }
}

// --- Help for new players ---

void Dungeon::CullEnemiesForNewPlayers() {
    float part = Stats().NewPlayerEnemyCullFactor();
    if (part <= 0) return;
    auto becomesDark = [](const RoomHandler& room) {
        const PrototypeDungeonRoom* prototype = room.area->prototypeRoom();
        return prototype && std::ranges::any_of(prototype->roomEvents, [](const RoomEventDefinition& event) {
                   return event.action == RoomEventTriggerAction::BECOME_TERRIFYING_AND_DARK;
               });
    };
    for (RoomHandler* room : data->rooms) {
        if (!room->EverHadEnemies || !room->IsStandardRoom() || room->IsDezezoroDeroChallengeRoom || becomesDark(*room))
            continue;
        for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All)) {
            if (!enemy || !enemy->AdditionalSimpleItemDrops.empty() || !enemy->IsNormalEnemy ||
                enemy->IsHarmlessEnemy || !enemy->IsWorthShootingAt() || enemy->healthHaver()->IsBoss())
                continue;
            if (Random::Value() < part) TakeAway(*room, *enemy);
        }
    }
}

float Dungeon::GetNewPlayerSpeedMultiplier() {
    if (tileIndices.tilesetId != Tileset::CASTLEVREL || !GameStatsManager::HasInstance()) return 1;
    if (m_newPlayerMultiplier <= 0)
        m_newPlayerMultiplier = 1 - Mathf::Clamp01(0.2f - 0.025f * (Stats().GetPlayerStatValue(NUMBER_ATTEMPTS) - 1));
    return m_newPlayerMultiplier;
}

// --- Its boss is dead ---

void Dungeon::FloorCleared() {
    if (Game().CurrentLevelOverrideState() != LevelOverrideState::NONE) return;
    Tileset tileset = tileIndices.tilesetId;
    Count(tileset, &FloorStats::cleared);
    bool isLast = tileset == Tileset::FORGEVREL, isChallenge = ChallengeManager::CHALLENGE_MODE_ACTIVE;
    if (isLast && isChallenge) {
        Stats().SetFlag(TombrelFlags::HARUVO_CHALLENGE_COMPLETE, true);
        Stats().SetFlag(TombrelFlags::HARUVO_CHALLENGE_ITEM_UNLOCK, true);
        if (ChallengeManager::ChallengeModeType() == ChallengeModeType::ChallengeMegaMode)
            Stats().SetFlag(TombrelFlags::HARUVO_MEGA_CHALLENGE_COMPLETE, true);
    }
    if (std::optional<float> chance = BeetleMerchantChance(tileset);
        chance && Stats().GetFlag(TombrelFlags::SHOP_HAS_MET_BEETLE))
        Stats().AccumulatedBeetleMerchantChance = *chance;
    if (!isLast) return;
    auto unlock = [](Achievement achievement) {
        if (PlatformInterface* platform = Game().platformInterface) platform->AchievementUnlock(achievement);
    };
    for (const PlayerController* player : Game().AllPlayers()) {
        if (!player) continue;
        if (!player->HasFiredNonStartingGun) Stats().SetFlag(TombrelFlags::ACHIEVEMENT_STARTING_GUN, true);
        if (player->CharacterUsesRandomGuns) unlock(Achievement::COMPLETE_GAME_WITH_ENCHANTED_GUN);
        if (isChallenge) unlock(Achievement::COMPLETE_GAME_WITH_CHALLENGE_MODE);
    }
}

// --- Rooms ---

// Each room without a reward makes a chest in the next one more likely.
void Dungeon::InformRoomCleared(bool rewardDropped, bool rewardIsChest) {
    constexpr float kSynergyFactor = 1.25f;
    PlayerController* player = Game().PrimaryPlayer();
    if (!player) return;
    if (rewardDropped) {
        player->AdditionalChestSpawnChance = 0;
        return;
    }
    const RewardManager* rewards = Game().RewardManager();
    const FloorRewardData* floorRewards = rewards ? rewards->CurrentRewardData() : nullptr;
    if (!floorRewards) return;
    float increment = floorRewards->ChestSystem_Increment;
    if (PassiveItem::IsFlagSetForCharacter(player, ClassInfoOf<AmazingChestAheadItem>)) {
        int count = 0;
        increment *= AmazingChestAheadItem::ChestIncrementMultiplier;
        if (PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::DOUBLE_CHEST_FRIENDS, count))
            increment *= kSynergyFactor;
    }
    bool isCoop = GameManager::IsLocalCoop();
    increment *= isCoop ? rewards->CoopPickupIncrementModifier : rewards->SinglePlayerPickupIncrementModifier;
    player->AdditionalChestSpawnChance += increment;
}

void Dungeon::NotifyAllRoomsVisited() {
    if (!std::exchange(m_allRoomsVisited, true)) OnAllRoomsVisited();
}

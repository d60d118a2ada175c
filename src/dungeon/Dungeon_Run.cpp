/*
 * Keeps the run's statistics and changes the floor's enemies when a floor begins, is cleared, or
 * has a room cleared. FloorReached counts the arrival and then, without a level override, sets
 * unlock flags and puts extra enemies into shuffled rooms; FloorCleared counts and unlocks at the
 * other end. Both ask RunFloor::Current() what the floor counts and grants. The help for new
 * players and the growing chest chance are separate and called on their own.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/OrvikUtility.h"
#include "dungeon/Dungeon.h"
#include "dungeon/HiddenItems.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/GlobalDungeonData.h"
#include "dungeon/flow/MetaInjectionData.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "items/MarkerItems.h"
#include "items/loot/RewardManager.h"
#include "items/synergies/CustomSynergyType.h"
#include "modes/ChallengeManager.h"
#include "player/PlayerController.h"
#include "run/Achievement.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PlatformInterface.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"

using LevelOverrideState = GameManagerLevelOverrideState;
using Tileset = GlobalDungeonDataValidTilesets;

static GameManager& Game() { return *GameManager::Instance(); }
static GameStatsManager& Stats() { return *GameStatsManager::Instance(); }
static void Count(const std::vector<TrackedStats>& stats) {
    for (TrackedStats stat : stats) Stats().RegisterStatChange(stat, 1);
}

// --- A floor begins ---

void Dungeon::FloorReached() {
    constexpr int kCompanionsForShrine = 5, kHalfway = 3;
    Tileset tileset = tileIndices.tilesetId;
    std::string place = DungeonFloorName;
    std::erase(place, '#');
    if (PlatformInterface* platform = Game().platformInterface) platform->SetPresence(place);
    const RunFloor& floor = RunFloor::Current();
    const LevelOverrideState state = Game().CurrentLevelOverrideState();
    // Whoever goes on with a run was counted when he came.
    const FloorArrival* arrival = FloorArrival::OfThisFloor();
    const bool isNew = !arrival || !arrival->IsResumed();
    // THIEVING_RAT is counted too, but the return below keeps it from the flags, extra enemies and
    // resets. A floor without a FloorArrival counts as new.
    if (isNew && (state == LevelOverrideState::NONE || state == LevelOverrideState::THIEVING_RAT))
        Count(floor.countsReached);
    if (state != LevelOverrideState::NONE) return;
    BossMasteryTokenItemId = floor.seal;
    Stats().isChump = floor.IsFirst();
    // The flag is tested first, so the companions are no longer counted once the shrine is
    // unlocked.
    if (!Stats().GetFlag(TombrelFlags::ITEMSPECIFIC_UNLOCK_COMPANION_SHRINE) &&
        Stats().GetNumberOfCompanionsUnlocked() >= kCompanionsForShrine)
        Stats().SetFlag(TombrelFlags::ITEMSPECIFIC_UNLOCK_COMPANION_SHRINE, true);
    if (ChallengeManager::CHALLENGE_MODE_ACTIVE && floor.Depth() == kHalfway)
        Stats().SetFlag(TombrelFlags::HARUVO_CHALLENGE_HALFITEM_UNLOCK, true);

    AddMysteriousBulletMan();
    // AddFacelessCultist dereferences the RewardManager without a test of its own, so it has to
    // stay inside this check.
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
    // The room lets go of the enemy first, or its list would still hold one that is being
    // destroyed.
    room.DeregisterEnemy(&enemy, true);
    enemy.gameObject()->Destroy();
}

// Shuffles a copy, so data.rooms keeps its order for others who walk through it.
static std::vector<RoomHandler*> ShuffledRooms(const DungeonData& data) {
    std::vector<RoomHandler*> rooms(data.rooms.begin(), data.rooms.end());
    return OrvikUtility::Shuffle(rooms);
}

void Dungeon::AddMysteriousBulletMan() const {
    if (Stats().GetFlag(TombrelFlags::SECRET_BULLETMAN_SEEN_05) || !Stats().AnyPastBeaten()) return;
    // With a chance of 0 this always returns, as the draw is at least 0. Otherwise rooms are asked
    // in turn until one takes him; if all refuse, the floor goes without.
    if (Random::Value() >= RunFloor::Current().strangerChance) return;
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
    // Draws anew each time it is asked about a used room, so a hub refused in the first search may
    // still be taken in the second. With one fitting hub, the first enemy goes there, and a later
    // one joins it with a chance of 0.1 before the other rooms are tried.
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
        // No room took this one, but the next may still find a place, since used rooms get a new
        // draw.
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
    const float played = Stats().GetPlayerStatValue(TrackedStats::TIME_PLAYED);
    // The time must be above 18000 seconds, five hours, and it is the value AsOnArrival hands back
    // that counts. Only then is the chance drawn.
    if (FloorArrival::AsOnArrival("TIME_PLAYED", played) <= kMinSecondsPlayed ||
        Random::Value() >= rewards.FacelessChancePerFloor)
        return;
    for (RoomHandler* room : ShuffledRooms(*data)) {
        // A hub will do with any number of enemies; another room needs at least 7.
        bool isHub = room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::HUB;
        if (!room->EverHadEnemies ||
            (!isHub && room->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All) <= kLargeFight))
            continue;
        // Items must be taken before their bearer is destroyed, and wait here for the successor.
        // He is looked for at the end of ActiveEnemies, so this relies on new enemies being added
        // there.
        HiddenItems items;
        if (AIActor* toughest = room->GetToughestEnemy()) {
            items.TakeFrom(*toughest);
            TakeAway(*room, *toughest);
        }
        room->AddSpecificEnemyToRoomProcedurally(rewards.FacelessCultistGuid, false, {});
        if (!room->ActiveEnemies().empty()) items.GiveTo(*room->ActiveEnemies().back());
        return;
    }
}

// --- Help for new players ---

void Dungeon::CullEnemiesForNewPlayers() {
    float part = FloorArrival::AsOnArrival("spared enemies", Stats().NewPlayerEnemyCullFactor());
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
            // Enemies with additional item drops stay, so what they carry isn't lost with them.
            if (!enemy || !enemy->AdditionalSimpleItemDrops.empty() || !enemy->IsNormalEnemy ||
                enemy->IsHarmlessEnemy || !enemy->IsWorthShootingAt() || enemy->healthHaver()->IsBoss())
                continue;
            // Each enemy is drawn separately: with a part of 0.25, four of them lose one on
            // average, but may lose none or all.
            if (Random::Value() < part) TakeAway(*room, *enemy);
        }
    }
}

float Dungeon::GetNewPlayerSpeedMultiplier() {
    if (!RunFloor::Current().IsFirst() || !GameStatsManager::HasInstance()) return 1;
    // The reduction shrinks by 0.025 with each attempt: attempt 1 gives 0.8, attempt 5 gives 0.9,
    // and from attempt 9 on it is 1. Once worked out, the value is above zero and kept, so a later
    // change of the attempt count doesn't alter it.
    if (m_newPlayerMultiplier <= 0)
        m_newPlayerMultiplier =
            1 - Mathf::Clamp01(0.2f - 0.025f * (Stats().GetPlayerStatValue(TrackedStats::NUMBER_ATTEMPTS) - 1));
    return m_newPlayerMultiplier;
}

// --- Its boss is dead ---

void Dungeon::FloorCleared() {
    if (Game().CurrentLevelOverrideState() != LevelOverrideState::NONE) return;
    const RunFloor& floor = RunFloor::Current();
    Count(floor.countsCleared);
    bool isWon = floor.Has(FloorTrait::Won), isChallenge = ChallengeManager::CHALLENGE_MODE_ACTIVE;
    if (isWon && isChallenge) {
        Stats().SetFlag(TombrelFlags::HARUVO_CHALLENGE_COMPLETE, true);
        Stats().SetFlag(TombrelFlags::HARUVO_CHALLENGE_ITEM_UNLOCK, true);
        if (ChallengeManager::ChallengeModeType() == ChallengeModeType::ChallengeMegaMode)
            Stats().SetFlag(TombrelFlags::HARUVO_MEGA_CHALLENGE_COMPLETE, true);
    }
    // Replaces the old chance and doesn't add to it; a floor with a chance of 0 leaves it as it
    // was.
    if (floor.merchantChance > 0 && Stats().GetFlag(TombrelFlags::SHOP_HAS_MET_BEETLE))
        Stats().AccumulatedBeetleMerchantChance = floor.merchantChance;
    if (!isWon) return;
    auto unlock = [](Achievement achievement) {
        if (PlatformInterface* platform = Game().platformInterface) platform->AchievementUnlock(achievement);
    };
    // One player who fits is enough for each flag or achievement; in coop the others needn't.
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
    // A dropped reward sets the chance back to 0, so it grows only over the rooms since the last
    // reward.
    if (rewardDropped) {
        player->AdditionalChestSpawnChance = 0;
        return;
    }
    const RewardManager* rewards = Game().RewardManager();
    const FloorRewardData* floorRewards = rewards ? rewards->CurrentRewardData() : nullptr;
    if (!floorRewards) return;
    float increment = floorRewards->ChestSystem_Increment;
    // The factors multiply: an increment of 2 with an item multiplier of 2 and the synergy makes 2
    // * 2 * 1.25 = 5, before the modifier for coop or single play. The synergy counts only along
    // with the item.
    if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<AmazingChestAheadItem>)) {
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
    // The flag is set before the event goes out, so it fires once, even if a listener calls this
    // again.
    if (!std::exchange(m_allRoomsVisited, true)) OnAllRoomsVisited();
}

/*
 * Pays out what a dying enemy leaves behind: recorded flags and kills, coins, meta currency,
 * chests and items. HandleRewards runs the payout once; it records the kill first, because
 * SetDeathFlags returns the extra meta currency that HandleLootPinata passes on to a boss's drop.
 * HandleLootPinata fixes one place through LootPosition, works out the amounts and hands the
 * results to LootEngine and SpawnManager. DropHiddenItems may give out the extra items earlier,
 * and then empties their lists so that the payout does not repeat them.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/UnhurtVictory.h"
#include "core/OrvikUtility.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/active/RobotArmBalloonsItem.h"
#include "items/active/RobotArmItem.h"
#include "items/loot/Chest.h"
#include "items/loot/FloorRewardData.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/shops/BankBagItem.h"
#include "modes/ChallengeManager.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/debris/DebrisObject.h"
#include "world/quests/MonsterHunt.h"

using GameMode = GameManager::GameMode;

// m_hasGivenRewards keeps a second call from paying twice. It is raised last, so OnHandleRewards
// still finds it unset. A transmogrified enemy gives nothing, not even a kill count.
void AIActor::HandleRewards() {
    if (m_hasGivenRewards || IsTransmogrified) return;
    int additionalMetas = 0;
    if (GameStatsManager::HasInstance()) {
        GameStatsManager* stats = GameStatsManager::Instance();
        if (stats->huntProgress) stats->huntProgress->ProcessKill(this);
        if (SetsFlagOnDeath) additionalMetas = SetDeathFlags(stats);
        if (SetsCharacterSpecificFlagOnDeath) stats->SetCharacterSpecificFlag(CharacterSpecificFlagToSetOnDeath, true);
        stats->RegisterStatChange(TrackedStats::ENEMIES_KILLED, 1);
    }
    HandleLootPinata(additionalMetas);
    OnHandleRewards();
    m_hasGivenRewards = true;
}

// Leaves m_hasGivenRewards unset, so HandleRewards can still pay coins and currency afterwards.
// Both lists must end up empty here, the first through std::exchange and the second after
// DropSafeItems, which does not clear it.
void AIActor::DropHiddenItems() {
    if (m_hasGivenRewards || IsTransmogrified) return;
    std::vector<GameObject*> loot;
    for (const PickupObject* item : std::exchange(AdditionalSimpleItemDrops, {})) loot.push_back(item->gameObject());
    SpewInRing(loot, LootPosition());
    DropSafeItems(LootPosition());
    AdditionalSafeItemDrops.clear();
}

// Gives the meta currency that comes with it.
int AIActor::SetDeathFlags(GameStatsManager* stats) const {
    constexpr int kTutorialReward = 10;
    int metas = 0;
    // The received flag makes the 10 a single gift: a later tutorial win finds it set and returns
    // 0.
    if (FlagToSetOnDeath == TombrelFlags::TUTORIAL_COMPLETED &&
        !stats->GetFlag(TombrelFlags::TUTORIAL_RECEIVED_META_CURRENCY)) {
        stats->SetFlag(TombrelFlags::TUTORIAL_RECEIVED_META_CURRENCY, true);
        metas = kTutorialReward;
    }
    stats->SetFlag(FlagToSetOnDeath, true);
    if (FlagToSetOnDeath != TombrelFlags::BOSSKILLED_VIVODI && FlagToSetOnDeath != TombrelFlags::BOSSKILLED_HIGHVIVODI)
        return metas;

    GameManager* game = GameManager::Instance();
    // Each player from PlayersHere is checked, so a Robot and a Bullet together set both flags.
    for (const PlayerController* player : PlayersHere()) {
        if (player->characterIdentity == PlayableCharacters::Robot)
            stats->SetFlag(TombrelFlags::BOSSKILLED_VIVODI_WITH_ROBOT, true);
        if (player->characterIdentity == PlayableCharacters::Bullet)
            stats->SetFlag(TombrelFlags::BOSSKILLED_VIVODI_WITH_BULLET, true);
        if (player->characterIdentity == PlayableCharacters::Zodov)
            stats->SetFlag(TombrelFlags::BOSSKILLED_VIVODI_PARADOX, true);
    }
    const PlayerController* player = game->BestActivePlayer();
    if (player && player->CharacterUsesRandomGuns) stats->SetFlag(TombrelFlags::SORCERESS_BLESSED_MODE_COMPLETE, true);
    if (GameManager::IsTurboMode()) {
        stats->SetFlag(TombrelFlags::BOSSKILLED_VIVODI_TURBO_MODE, true);
        stats->SetFlag(TombrelFlags::TONIC_TURBO_MODE_COMPLETE, true);
    }
    return metas;
}

// Ordinary enemies give coins. A boss gives coins and meta currency unless the room reports
// another boss, and then it gives neither. Items and chests are tried in each of these cases.
void AIActor::HandleLootPinata(int additionalMetas) {
    using Level = GameManager::LevelOverrideState;
    Level level = GameManager::Instance()->CurrentLevelOverrideState();
    // Nothing drops in these places, though HandleRewards has already recorded the kill and its
    // flags.
    if (level == Level::FOYER || level == Level::END_TIMES || level == Level::CHARACTER_PAST) return;
    Vector3 place = LootPosition();
    int coins = 0;
    if (!healthHaver()->IsBoss()) {
        coins = CoinsOfOrdinaryEnemy();
    } else if (!parentRoom || !parentRoom->HasOtherBoss(this)) {
        DropMetaCurrency(place, additionalMetas);
        coins = CoinsOfBoss();
    }
    std::vector<GameObject*> loot;
    const SharedDungeonSettings* settings = GameManager::Instance()->Dungeon()->sharedSettingsPrefab;
    Rules::CoinsOfEnemy(coins);
    if (coins > 0 && settings) loot = settings->GetCurrencyToDrop(coins, false, false);
    for (const PickupObject* item : AdditionalSimpleItemDrops) loot.push_back(item->gameObject());
    SpewInRing(loot, place);
    DropCustomChest();
    DropCustomLoot(place);
    DropSafeItems(place);
}

// What is dropped rolls on a little.
static bool MayFallFrom(Vector3 place) {
    // Tests the place and the points 2 units to each side of it; one that supports falling is
    // enough. For (10, 5) the others are (8, 5), (12, 5), (10, 3) and (10, 7).
    constexpr float kRoll = 2;
    constexpr Vector2 kWays[] = {{}, {-kRoll, 0}, {kRoll, 0}, {0, -kRoll}, {0, kRoll}};
    const Dungeon* floor = GameManager::Instance()->Dungeon();
    return std::ranges::any_of(kWays, [&](Vector2 way) { return floor->CellSupportsFalling(place + Vector3(way)); });
}

// Below the pedestal, which comes later.
static Vector3 PlaceBesidePedestal(const RoomHandler& room) {
    // The first search finds the pedestal's spot, the second a spot near a point below it. For a
    // pedestal at (10, 20) the second is given (11, 17); if it answers (12, 15), the loot goes to
    // (13, 16).
    constexpr IntVector2 kSize(2, 2);
    const IntVector2 pedestal = room.GetBestRewardLocation(kSize, RoomHandler::RewardLocationStyle::Original, false);
    return room.GetBestRewardLocation(kSize, pedestal.ToVector2() + Vector2(1, -3), false).ToVector2() + Vector2(1, 1);
}

// Tries the room's chest spot first, if SpawnLootAtRewardChestPos asks for it. Otherwise it takes
// the body's centre, or a place beside the pedestal for a boss too near a pit.
Vector3 AIActor::LootPosition() const {
    const RuntimePrototypeRoomData* room = parentRoom ? parentRoom->area->runtimePrototypeData.Get() : nullptr;
    // A negative coordinate means that the room has no such spot.
    if (SpawnLootAtRewardChestPos && room && room->rewardChestSpawnPosition.x >= 0 &&
        room->rewardChestSpawnPosition.y >= 0)
        return parentRoom->area->UnitBottomLeft() + room->rewardChestSpawnPosition.ToCenterVector2();
    Vector3 position = transform()->Position();
    if (specRigidbody()) position = ToVector3ZUp(specRigidbody()->UnitCenter(), position.z);
    return parentRoom && healthHaver()->IsBoss() && MayFallFrom(position) ? PlaceBesidePedestal(*parentRoom) : position;
}

// --- Currency ---

static bool IsAnyoneHollow() {
    // A hollow player who is a ghost does not count. One who counts stops the money for everybody,
    // since the callers then return 0.
    return std::ranges::any_of(GameManager::Instance()->AllPlayers(), [](const PlayerController* player) {
        return player->IsDarkSoulsHollow && !player->IsGhost;
    });
}

static bool IsBossRush() {
    GameMode mode = GameManager::Instance()->CurrentGameMode();
    return mode == GameMode::BOSSRUSH || mode == GameMode::SUPERBOSSRUSH;
}

// With what the players have to make it more.
static int MultiplyCoins(int coins) {
    if (IsAnyoneHollow()) return 0;
    // The bag doubles once, and then each player's factor applies in turn, with rounding every
    // time. 5 coins with a bag are 10; factors of 1.5 and 1.2 make them 15, then 18. A factor of 0
    // is skipped and does not wipe out the sum.
    if (PassiveItem::IsFlagSetAtAll(ClassInfoOf<BankBagItem>)) coins *= 2;
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        float factor = player->stats->GetStatValue(PlayerStats::StatType::MoneyMultiplierFromEnemies);
        if (factor > 0) coins = Mathf::RoundToInt(static_cast<float>(coins) * factor);
    }
    return coins;
}

int AIActor::CoinsOfOrdinaryEnemy() const {
    // A chance above 0 lets an enemy through even if CanDropCurrency is false. It starts from 0,
    // may win the single coin, and a black phantom's bonus is still added.
    if (!CanDropCurrency && AdditionalSingleCoinDropChance <= 0) return 0;
    int coins = CanDropCurrency ? AssignedCurrencyToDrop : 0;
    if (Random::Value() < AdditionalSingleCoinDropChance) ++coins;
    const SharedDungeonSettings* settings = GameManager::Instance()->Dungeon()->sharedSettingsPrefab;
    if (IsBlackPhantom() && settings)
        coins += settings->currencyDropSettings.blackPhantomCoinDropChances.SelectByWeight();
    return MultiplyCoins(coins);
}

// CanDropCurrency is not asked here; a boss is held back by the mode, the tutorial or the floor
// alone.
int AIActor::CoinsOfBoss() const {
    GameManager* game = GameManager::Instance();
    if (IsBossRush() || game->InTutorial || RunFloor::Current().Has(FloorTrait::LastBoss)) return 0;
    return MultiplyCoins(AssignedCurrencyToDrop);
}

// The order of the checks decides which rule wins. Boss rush, hollow players, shortcut mode and
// random guns outside ChallengeMegaMode ignore additionalMetas; the cases after them include it.
int AIActor::MetaCurrencyOfBoss(int additionalMetas) const {
    GameManager* game = GameManager::Instance();
    if (IsBossRush() || IsAnyoneHollow()) return 0;
    if (game->CurrentGameMode() == GameMode::SHORTCUT) return Random::Range(1, 3);
    const PlayerController* player = game->BestActivePlayer();
    if (player && player->CharacterUsesRandomGuns &&
        ChallengeManager::ChallengeModeType() != ChallengeModeType::ChallengeMegaMode)
        return 0;
    if (game->InTutorial) return additionalMetas;
    if (healthHaver()->IsSubboss()) return 1 + additionalMetas;
    if (RunFloor::Current().Has(FloorTrait::NoBossReward)) return additionalMetas;
    const FloorRewardData* rewards = game->RewardManager()->CurrentRewardData();
    // Range leaves out its upper bound, hence the + 1: with 2 and 3, Range(2, 4) gives 2 or 3.
    return Random::Range(rewards->MinMetaCurrencyFromBoss, rewards->MaxMetaCurrencyFromBoss + 1) + additionalMetas;
}

bool IsWonUnhurt(const RoomHandler& room) { return !room.PlayerHasTakenDamageInThisRoom && PlaysOn(LeadingPlayer()); }

// Towards the player.
void AIActor::DropMetaCurrency(Vector2 place, int additionalMetas) const {
    constexpr float kSpeed = 1.5f;
    int amount = MetaCurrencyOfBoss(additionalMetas);
    if (amount <= 0) return;
    // The additional metas are already in the amount, so they are doubled too.
    if (parentRoom && IsWonUnhurt(*parentRoom)) amount *= 2;
    GameManager* game = GameManager::Instance();
    const PlayerController* player = game->BestActivePlayer();
    Vector2 direction = Vector2(0, -kSpeed);
    float height = 0.05f;
    if (specRigidbody()) {
        height = std::max(height, specRigidbody()->UnitCenter().y - specRigidbody()->UnitBottom());
        if (player && !RunFloor::Current().Has(FloorTrait::Won)) {
            Vector2 way = player->specRigidbody()->UnitCenter() - place;
            // The longer axis decides, so the currency flies straight along x or y. A player 3 to
            // the right and 5 below gives (0, -1.5); on a tie y is used.
            direction = std::abs(way.x) > std::abs(way.y) ? Vector2(Mathf::Sign(way.x) * kSpeed, 0)
                                                          : Vector2(0, Mathf::Sign(way.y) * kSpeed);
        }
    }
    Log::Message("assigning SZH: {0}", height);
    LootEngine::SpawnCurrency(place, amount, true, direction, 45, 4, height);
}

// --- Items ---

void AIActor::SpewInRing(const std::vector<GameObject*>& loot, Vector3 place) const {
    // Shares the circle among the pieces: four fly off at 0, 90, 180 and 270 degrees. An empty
    // list skips the loop, so there is no division by 0.
    for (size_t i = 0; i < loot.size(); ++i) {
        Vector2 direction = Rotate({0, 1}, 360.0f / static_cast<float>(loot.size()) * static_cast<float>(i));
        Vector3 position = place;
        if (const auto* picture = loot[i]->GetComponent<spkBaseSprite>()) position.x -= picture->GetBounds().center.x;
        // These are spawned as items without a direction. They still use up their share of the
        // circle, which leaves a gap there.
        if (loot[i]->GetComponent<RobotArmItem>() || loot[i]->GetComponent<RobotArmBalloonsItem>()) {
            LootEngine::SpawnItem(loot[i], position, {}, 0.5f, true, true);
            continue;
        }
        GameObject* object = SpawnManager::SpawnDebris(loot[i], position);
        if (!object) continue;
        DebrisObject* debris = object->GetComponent<DebrisObject>();
        if (!debris) debris = object->AddComponent<DebrisObject>();
        debris->shouldUseSRBMotion = true;
        debris->angularVelocity = 0;
        debris->Priority = EphemeralObject::EphemeralPriority::Critical;
        debris->Trigger(ToVector3ZUp(direction * 2, 4), 0.05f);
        debris->canRotate = false;
    }
}

void AIActor::DropCustomChest() const {
    // The chance is rolled last, so an enemy without a table or room uses up no random number.
    // With a chance of 0.25, rolls from 0.25 upwards give no chest.
    if (!CustomChestTable || !parentRoom || Random::Value() >= ChanceToDropCustomChest) return;
    GameObject* chest = CustomChestTable->SelectByWeight();
    // The chest stands one cell in from the corner of a free 4 by 4 area: a cell of (10, 10) puts
    // it at (11, 11).
    std::optional<IntVector2> cell =
        chest ? parentRoom->GetRandomAvailableCell(IntVector2(4, 4), CellTypes::FLOOR) : std::nullopt;
    if (!cell) return;
    if (Chest* made = Chest::Spawn(chest->GetComponent<Chest>(), *cell + IntVector2::One()))
        made->RegisterChestOnMinimap(parentRoom);
}

void AIActor::DropCustomLoot(Vector3 place) const {
    constexpr int kDraws = 3;
    if (!CanDropItems || !CustomLootTable) return;
    // The maximum is left out of the range, so 1 and 3 give one or two drops.
    int count = Random::Range(CustomLootTableMinDrops, CustomLootTableMaxDrops);
    if (count == 1) {
        if (GameObject* item = CustomLootTable->SelectByWeight())
            LootEngine::SpawnItem(item, place, {0, 1}, 1, true, true);
        return;
    }
    std::vector<Ref<GameObject>> items;
    for (int i = 0; i < count; ++i) {
        // A null draw counts as new, since items never holds null. It ends the redrawing and is
        // then discarded.
        auto isNew = [&](const GameObject* item) {
            return CanDropDuplicateItems || std::ranges::find(items, item) == items.end();
        };
        GameObject* item = CustomLootTable->SelectByWeight();
        // Each slot gets up to three draws to find an item not yet chosen. If the third is still a
        // duplicate the slot stays empty, so fewer than count items may drop.
        for (int draw = 1; draw < kDraws && !isNew(item); ++draw) item = CustomLootTable->SelectByWeight();
        if (item && isNew(item)) items.emplace_back(item);
    }
    if (!items.empty()) LootEngine::SpewLoot(items, place, false);
}

// What must not fall into a pit.
void AIActor::DropSafeItems(Vector3 place) const {
    // This comes before the mimic case, so once DropHiddenItems has emptied the list no second
    // note appears.
    if (AdditionalSafeItemDrops.empty()) return;
    GameManager* game = GameManager::Instance();
    RoomHandler* room = IsMimicEnemy() ? game->Dungeon()->GetRoomFromPosition(ToIntVector2(place)) : parentRoom.Get();
    // In a rainbow run a mimic leaves one note in place of its whole list.
    if (IsMimicEnemy() && GameStatsManager::HasInstance() && GameStatsManager::Instance()->IsRainbowRun()) {
        LootEngine::SpawnZevoraNote(game->RewardManager()->ZevoraNoteMimic, place, room, true);
        return;
    }
    // With a room, each item is set down on a one-cell spot searched for around the place. Without
    // one it is thrown from the place itself.
    for (const PickupObject* item : AdditionalSafeItemDrops) {
        if (room)
            LootEngine::SpawnItem(
                item->gameObject(),
                room->GetBestRewardLocation(IntVector2::One(), Vector2(place), true).ToCenterVector2(), {}, 0);
        else
            LootEngine::SpawnItem(item->gameObject(), place, {0, 1}, 1, true, true);
    }
}

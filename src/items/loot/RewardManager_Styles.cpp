// What shops, bosses and others offer; and what was drawn for them beforehand in a seeded run.
#include "combat/guns/GunInventory.h"
#include "core/OrvikRandom.h"
#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "items/loot/FloorRewardManifest.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/LootEngine.h"
#include "items/loot/LootModData.h"
#include "items/loot/RewardManager.h"
#include "items/passive/TombrelMapItem.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "run/WhoPlays.h"

// Null when the generator random has not been set up. Callers pass the result on without looking
// at it, so whatever takes it has to cope with null.
static RandomGenerator* SeededRandom() {
    auto& random = OrvikRandom::GeneratorRandom();
    return random ? &*random : nullptr;
}

// --- Shops ---

GameObject* RewardManager::GetRewardObjectShopStyle(PlayerController* player, bool forceGun, bool forceItem,
                                                    const std::vector<Ref<GameObject>>& excludedObjects) {
    bool isSeeded = GameManager::Instance()->IsSeeded();
    // Drawn whatever the two flags say, so a forced call uses up this draw just as a free one
    // does.
    float draw = ItemChoice::DrawForRun();
    ItemQuality quality = CurrentRewardData()->GetShopTargetQuality(isSeeded);
    // forceItem wins over forceGun when both are set. With neither, a draw of 0.7 offers a gun,
    // while 0.5 or less offers an item.
    bool isGun = !forceItem && (draw > 0.5f || forceGun);
    // Kept apart from the caller's excludedObjects and handed over as a list of its own. Guns and
    // items are each filled by a different helper, so isGun has to be settled first.
    std::vector<Ref<GameObject>> unsold;
    if (isGun)
        ExcludeUnfinishedGunIfNecessary(unsold);
    else
        BuildExcludedShopList(unsold);
    return GetItemForPlayer(player, isGun ? GunsLootTable : ItemsLootTable, quality, excludedObjects, false,
                            isSeeded ? SeededRandom() : nullptr, false, unsold, false, RewardSource::UNSPECIFIED, true);
}

GameObject* RewardManager::GetShopItemRedudizaruzIvuStyle(const std::vector<Ref<GameObject>>& excludedObjects,
                                                          RandomGenerator* safeRandom) {
    // The quality goes by depth alone, with no draw: depths 1 and 2 give D, depth 3 gives C, and 4
    // or more gives B. The random is used only to pick a gun of that quality.
    const int depth = RunFloor::Current().Depth();
    const ItemQuality quality = depth > 3 ? ItemQuality::B : depth == 3 ? ItemQuality::C : ItemQuality::D;
    return GetRawItem(GunsLootTable, quality, excludedObjects, true, safeRandom);
}

// --- Bosses ---

bool RewardManager::IsBossRewardForcedGun() const {
    // True when no player has received a new gun on this floor and none uses random guns. One such
    // player is enough to lift the rule for both in coop, and null players are passed over. Only
    // BOSSRUSH is exempt; SUPERBOSSRUSH goes through the same test as a usual run.
    GameManager* game = GameManager::Instance();
    if (game->CurrentGameMode() == GameManagerGameMode::BOSSRUSH) return false;
    bool hasGun = std::ranges::any_of(game->AllPlayers(), [](const PlayerController* player) {
        return player && (player->HasReceivedNewGunThisFloor || player->CharacterUsesRandomGuns);
    });
    if (!hasGun) Log::Warning("Forcing boss drop GUN!");
    return !hasGun;
}

// Players with few guns get more of them.
static float ChanceOfBossItem(const PlayerController* player) {
    bool isSingle = !GameManager::IsLocalCoop();
    // In coop, or without an inventory to count, the usual chance applies.
    if (!isSingle || !player || !player->inventory) return RewardManager::ItemVsGunChanceBossReward;
    int guns = player->inventory->GunCountModified();
    // The result is the chance of an item, so a lower number means more guns. The first floor is
    // tested before the general rule: 2 guns there give 0.2, not 0.3. With 3 guns the first floor
    // still gives 0.2, while a later floor already gives the usual chance.
    if (RunFloor::Current().IsFirst() && guns < 4) return 0.2f;
    return guns < 3 ? 0.3f : RewardManager::ItemVsGunChanceBossReward;
}

// The first reward of a floor in the boss rush.
static bool IsFirstOfBossRush() {
    GameManager* game = GameManager::Instance();
    GameManagerGameMode mode = game->CurrentGameMode();
    if (mode != GameManagerGameMode::BOSSRUSH && mode != GameManagerGameMode::SUPERBOSSRUSH) return false;
    // Asking changes the state: the first call in a dungeon sets the flag and returns true, later
    // ones return false. In other modes the flag is left as it was. Call this once for each
    // reward, and not merely to look.
    return !std::exchange(game->Dungeon()->HasGivenBossrushGun, true);
}

// Falls back to an item only if three things agree: the draw did not call for a gun, no gun is
// forced, and this is not the first reward of a boss rush.
GameObject* RewardManager::GetRewardObjectBossStyle(PlayerController* player) {
    bool isGunDue = Random::Value() > ChanceOfBossItem(player);
    bool isForced = IsBossRewardForcedGun();
    // IsFirstOfBossRush stands first so that it runs each time. Behind isGunDue it would be
    // skipped whenever a gun was due anyway, its flag would stay unset, and the next reward would
    // count as the first too.
    if (!IsFirstOfBossRush() && !isGunDue && !isForced) return GetRewardItemVekkStyle(player, true);
    return GetItemForPlayer(player, GunsLootTable, CurrentRewardData()->GetRandomBossTargetQuality(), {}, false,
                            nullptr, false, {}, false, RewardSource::BOSS_PEDESTAL);
}

// --- Others ---

RewardManager::ItemQuality RewardManager::GetVekkStyleItemQuality() const {
    // The limits are cumulative, so the shares are 10% D, 30% C, 30% B, 25% A and 5% S. A draw of
    // 0.62 is past 0.4 but within 0.7 and gives B.
    float draw = Random::Value();
    return draw <= 0.1f    ? ItemQuality::D
           : draw <= 0.4f  ? ItemQuality::C
           : draw <= 0.7f  ? ItemQuality::B
           : draw <= 0.95f ? ItemQuality::A
                           : ItemQuality::S;
}

GameObject* RewardManager::GetRewardItemVekkStyle(PlayerController* player, bool bossStyle) {
    // bossStyle does two things: it goes to the choice as a flag and it decides which source is
    // reported.
    return GetItemForPlayer(player, ItemsLootTable, GetVekkStyleItemQuality(), {}, false, nullptr, bossStyle, {}, false,
                            bossStyle ? RewardSource::BOSS_PEDESTAL : RewardSource::UNSPECIFIED);
}

GameObject* RewardManager::GetRewardObjectVekkStyle(PlayerController* player) {
    if (Random::Value() <= 0.5f) return GetRewardItemVekkStyle(player);
    return GetItemForPlayer(player, GunsLootTable, CurrentRewardData()->GetRandomTargetQuality(), {});
}

DebrisObject* RewardManager::SpawnTotallyRandomItem(Vector2 position, ItemQuality startQuality,
                                                    ItemQuality endQuality) {
    // One is added so that endQuality itself can be drawn. The cast back below relies on the
    // qualities between the two having consecutive numbers.
    int quality = Random::Range(static_cast<int>(startQuality), static_cast<int>(endQuality) + 1);
    GenericLootTable* table = Random::Value() < 0.5f ? GunsLootTable : ItemsLootTable;
    PlayerController* player = LeadingPlayer();
    GameObject* item = GetItemForPlayer(player, table, static_cast<ItemQuality>(quality), {});
    // When no item fits, nothing is spawned and the caller gets null.
    return item ? LootEngine::SpawnItem(item, position, {}, 0) : nullptr;
}

// --- Seeded runs ---

FloorRewardManifest* RewardManager::GetSeededManifestForCurrentFloor() const {
    // Looks only at the tileset of the current floor and gives null if nothing was drawn for it.
    // Whether the run is seeded is left to the caller.
    const Ref<FloorRewardManifest>* manifest = SeededRunManifests.Find(CurrentTileset());
    return manifest ? manifest->Get() : nullptr;
}

bool RewardManager::IsItemInSeededManifests(const PickupObject* testItem) const {
    // Goes through the manifests of all floors, not just the current one, so that
    // GetItemForSeededRun does not choose something already set aside elsewhere.
    for (const auto& [tileset, manifest] : SeededRunManifests)
        if (manifest->CheckManifestDifferentiator(testItem)) return true;
    return false;
}

GameObject* RewardManager::GetRewardObjectForBossSeeded(const std::vector<Ref<PickupObject>>& AlreadyGenerated,
                                                        bool forceGun) {
    // forceGun is tested first, so a forced gun uses up no generation draw.
    bool isGun = forceGun || OrvikRandom::GenerationRandomValue() > ItemVsGunChanceBossReward;
    ItemQuality quality =
        isGun ? CurrentRewardData()->GetRandomBossTargetQuality(SeededRandom()) : GetVekkStyleItemQuality();
    return GetItemForSeededRun(isGun ? GunsLootTable : ItemsLootTable, quality, AlreadyGenerated, SeededRandom(), true);
}

GameObject* RewardManager::GetItemForSeededRun(GenericLootTable* tableToUse, ItemQuality targetQuality,
                                               const std::vector<Ref<PickupObject>>& AlreadyGeneratedItems,
                                               RandomGenerator* safeRandom, bool bossStyle) {
    if (targetQuality < ItemQuality::COMMON) return nullptr;
    ItemChoice choice;
    // Called for a candidate with its table weight and the quality to match at that moment.
    // Returning without choice.Add leaves the candidate out. Turned away are wrong qualities,
    // unless they fit as a heart tier, along with repeats, starter guns, items in a manifest and
    // unmet prerequisites.
    auto judge = [&](PickupObject* item, float weight, ItemQuality quality) {
        if ((bossStyle && Is<TombrelMapItem>(item)) ||
            (item->quality != quality && !ItemChoice::FitsAsHeartTier(item, quality)) ||
            std::ranges::any_of(AlreadyGeneratedItems, [item](const PickupObject* other) { return other == item; }) ||
            ItemChoice::IsStarterGun(item) || IsItemInSeededManifests(item) || !item->PrerequisitesMet())
            return;
        // Items already generated shift the odds of those that follow, and their factors multiply.
        // If two of them each name this pickup with a multiplier of 1.5, a weight of 1 becomes
        // 2.25.
        for (const PickupObject* other : AlreadyGeneratedItems)
            for (const LootModData* mod : other->associatedItemChanceMods)
                if (mod->AssociatedPickupId == item->PickupObjectId) weight *= mod->DropRateMultiplier;
        choice.Add(item, weight * ItemChoice::HeartTierFactor(item, *this));
    };
    return choice.Choose(tableToUse, targetQuality, judge, [safeRandom] { return ItemChoice::DrawFrom(safeRandom); });
}

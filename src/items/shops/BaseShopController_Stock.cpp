/*
 * Chooses what the shop sells and puts it on its places. This goes in two steps: m_shopItems first
 * gets one entry for each place of a group, null where the place stays empty, and then item
 * controllers are made for the entries that hold something. The groups must be filled in order,
 * because later draws look through m_shopItems to avoid duplicates and the second group starts
 * where the first one ended. Subsidiary zones and currencies follow once both groups stand. Foyer
 * shops with a blueprint prefab take another path, which wraps their goods in blueprints.
 */
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/active/SecretHandshakeItem.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "items/pickups/ItemBlueprintItem.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/PaydayDrillItem.h"
#include "items/shops/ShopItemController.h"
#include "items/shops/ShopSubsidiaryZone.h"
#include "run/DataCenterComponent.h"
#include "run/EncounterTrackable.h"
#include "run/FloorArrival.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

// --- Chance ---

static RandomGenerator ThiefRatRandom() {
    // A reference into the stats, so a seed drawn here is kept there, and the same stock comes up
    // again until the seed changes. A negative value means that none has been drawn.
    int& seed = GameStatsManager::Instance()->CurrentResRatShopSeed;
    if (seed < 0) seed = Random::Range(1, 1000000);
    // The next one is drawn as soon as this floor's boss is beaten.
    return RandomGenerator(
        static_cast<int>(FloorArrival::AsOnArrival("CurrentResRatShopSeed", static_cast<float>(seed))));
}

// --- Setting up ---

void BaseShopController::DoSetup() {
    m_shopItems.clear();
    m_itemControllers.clear();
    if (baseShopType == AdditionalShopType::FOYER_META && ExampleBlueprintPrefab)
        PlaceBlueprints();
    else
        PlaceFirstGroup();
    if (shopItemsGroup2 && !spawnPositionsGroup2.empty()) PlaceSecondGroup();
    // The zones get both lists and run before the loop below, so that controllers they add receive
    // the shop's currency too.
    if (baseShopType == AdditionalShopType::NONE || baseShopType == AdditionalShopType::FOYER_META ||
        baseShopType == AdditionalShopType::BLACKSMITH)
        for (ShopSubsidiaryZone* zone : m_room->GetComponentsInRoom<ShopSubsidiaryZone>())
            zone->HandleSetup(this, m_room, m_shopItems, m_itemControllers);
    for (ShopItemController* item : m_itemControllers) {
        if (baseShopType == AdditionalShopType::KEY) item->CurrencyType = ShopItemController::ShopCurrencyType::KEYS;
        if (baseShopType == AdditionalShopType::FOYER_META)
            item->CurrencyType = ShopItemController::ShopCurrencyType::META_CURRENCY;
    }
    // What two unlock isn't there for one who plays alone, though he has the same purse. A stall that is empty for them
    // isn't sold out.
    if (baseShopType == AdditionalShopType::FOYER_META && DataCenterComponent::IsMultiplayerMode())
        return RemoveAllItems();
    m_isStocked = true;
}

void BaseShopController::RemoveAllItems() {
    for (ShopItemController* item : m_itemControllers) {
        // The room has to let go of the item before its object is destroyed, or it would keep an
        // interactable that is gone.
        m_room->DeregisterInteractable(item);
        item->gameObject()->Destroy();
    }
    m_shopItems.clear();
    m_itemControllers.clear();
}

// Covers the shop types whose places stay empty altogether. The others restrict themselves in
// ChooseSecondGroupItem, where a rainbow run leaves few choices.
bool BaseShopController::IsEmptyInRainbowRun() const {
    switch (baseShopType) {
        case AdditionalShopType::GOOP:
        case AdditionalShopType::BLANK:
        case AdditionalShopType::KEY:
        case AdditionalShopType::CURSE:
        case AdditionalShopType::TRUCK: return GameStatsManager::Instance()->IsRainbowRun();
        default: return false;
    }
}

void BaseShopController::PlaceItems(const std::string& name, const std::vector<Ref<Transform>>& places,
                                    size_t firstIndex) {
    // Place i belongs to entry firstIndex + i. If the first group has three places, the second
    // starts at 3, and its place 1 shows entry 4 under the name "Shop 2 item 1". Places without a
    // pickup get no controller, so m_itemControllers can be shorter than m_shopItems.
    for (size_t i = 0; i < places.size() && firstIndex + i < m_shopItems.size(); ++i) {
        GameObject* object = m_shopItems[firstIndex + i];
        auto* pickup = object ? object->GetComponent<PickupObject>() : nullptr;
        if (!pickup || ItemChoice::IsRodIza(pickup)) continue;
        AddItem(name + std::to_string(i), places[i], pickup)->Initialize(pickup, this);
    }
}

// The new item is listed but not yet initialized; the caller has to do that, since blueprints are
// initialized with their wrapper and not with the pickup itself.
ShopItemController* BaseShopController::AddItem(const std::string& name, Transform* place, PickupObject* pickup) {
    ShopItemController* item = ShopItemController::Create(name, place, pickup, m_room);
    if (baseShopType == AdditionalShopType::FOYER_META) item->UseOmnidirectionalItemFacing = true;
    m_itemControllers.emplace_back(item);
    return item;
}

// --- The first group ---

void BaseShopController::PlaceFirstGroup() {
    const bool isEmpty = IsEmptyInRainbowRun(), isThiefRat = baseShopType == AdditionalShopType::THIEFRAT_SHORTCUT;
    std::optional<RandomGenerator> thiefRatRandom;
    // One generator serves the whole loop, so that the places get successive draws from the same
    // seed.
    if (isThiefRat) thiefRatRandom = ThiefRatRandom();
    GameManager* game = GameManager::Instance();
    for (size_t i = 0; i < spawnPositions.size(); ++i) {
        GameObject* chosen = nullptr;
        if (isThiefRat) {
            chosen = game->RewardManager()->GetShopItemRedudizaruzIvuStyle(m_shopItems, &*thiefRatRandom);
        } else if (!isEmpty) {
            chosen = shopItems->SubshopSelectByWeightWithoutDuplicatesFullPrereqs(
                m_shopItems, SecretHandshakeItem::ShopWeights(), 1, game->IsSeeded());
            // Counted for ReinitializeFirstItemToKey, which picks its place from this number. The
            // draws for THIEFRAT_SHORTCUT don't count.
            m_numberOfFirstTypeItems += chosen != nullptr;
        }
        // Null is added as well, because the index in this list stands for the place.
        m_shopItems.emplace_back(chosen);
    }
    PlaceItems("Shop item ", spawnPositions, 0);
}

// --- The second group ---

void BaseShopController::PlaceSecondGroup() {
    const size_t first = m_shopItems.size();
    bool wasReplaced = false;
    for (size_t i = 0; i < spawnPositionsGroup2.size(); ++i) {
        // Places 0, 1, 2 and 3 use the chances of item 1, 2, 3 and again 1.
        const float chance = i == 1   ? spawnGroupTwoItem2Chance
                             : i == 2 ? spawnGroupTwoItem3Chance
                                      : spawnGroupTwoItem1Chance;
        // A shop that is empty in a rainbow run stops at the first condition and uses up no draw.
        const bool isStocked = !IsEmptyInRainbowRun() && ItemChoice::DrawForRun() < chance;
        m_shopItems.emplace_back(isStocked ? ChooseSecondGroupItem(wasReplaced) : nullptr);
    }
    // Comes after the choices, since it overwrites one of them, and before PlaceItems, which makes
    // the controllers from the final list.
    if (IsPaydayItemDue()) AddPaydayItem(first);
    PlaceItems("Shop 2 item ", spawnPositionsGroup2, first);
}

// Tries the sources in order. A blacksmith takes from the second table in about half the draws and
// otherwise from the reward manager. Other shops may first swap in something from the first table,
// once per shop, as the caller carries wasReplaced from place to place. In a rainbow run that swap
// is all that remains, so a blacksmith's second group stays empty.
GameObject* BaseShopController::ChooseSecondGroupItem(bool& wasReplaced) {
    GameManager* game = GameManager::Instance();
    const bool isRainbowRun = GameStatsManager::Instance()->IsRainbowRun();
    const bool isBlacksmith = baseShopType == AdditionalShopType::BLACKSMITH;
    if (isBlacksmith && !isRainbowRun && ItemChoice::DrawForRun() > 0.5f)
        return shopItemsGroup2->SelectByWeightWithoutDuplicatesFullPrereqs(m_shopItems, true, game->IsSeeded());
    const FloorRewardData* floor = game->RewardManager()->CurrentRewardData();
    if (!isBlacksmith && !wasReplaced && floor && ItemChoice::DrawForRun() < floor->ReplaceFirstRewardWithPickup) {
        wasReplaced = true;
        return shopItems->SelectByWeightWithoutDuplicatesFullPrereqs(m_shopItems, SecretHandshakeItem::ShopWeights(),
                                                                     game->IsSeeded());
    }
    if (isRainbowRun) return nullptr;
    return game->RewardManager()->GetRewardObjectShopStyle(game->PrimaryPlayer(), isBlacksmith, false, m_shopItems);
}

// --- Tools for a heist ---

bool BaseShopController::IsPaydayItemDue() const {
    constexpr float kChance = 0.05f;
    // The chance is drawn before the shop type is looked at, so other shops use up a random value
    // too, unless the flag is already set.
    const bool isDue =
        GameStatsManager::Instance()->GetFlag(TombrelFlags::ACHIEVEMENT_BIGGEST_WALLET) || Random::Value() < kChance;
    return isDue && baseShopType == AdditionalShopType::NONE;
}

PickupObject* BaseShopController::GetRandomLockedPaydayItem() {
    const DataCenterComponent* center = DataCenterComponent::Instance();
    // Without a data center the player counts as alone. The drill is offered to a lone player and
    // left out otherwise.
    const bool isAlone = !center || center->NetGameMode() == NetGameModeEnum::SingleStory;
    GenericLootTable* table = GameManager::Instance()->RewardManager()->ItemsLootTable;
    if (!table) return nullptr;
    std::vector<PickupObject*> found;
    for (WeightedGameObject& entry : table->defaultItemDrops.elements) {
        GameObject* object = entry.gameObject();
        auto* pickup = object ? object->GetComponent<PickupObject>() : nullptr;
        if (ShopItemController::IsLockedPaydayItem(pickup) && (isAlone || !Is<PaydayDrillItem>(pickup)))
            found.push_back(pickup);
    }
    // The upper bound is exclusive: with three found, the index is 0, 1 or 2. The empty case has
    // to be caught first, as there would be no index to draw.
    return found.empty() ? nullptr : found[Random::Range(0, static_cast<int>(found.size()))];
}

void BaseShopController::AddPaydayItem(size_t firstIndex) {
    PickupObject* item = GetRandomLockedPaydayItem();
    // Needs at least one entry from firstIndex on, which holds because the second group is placed
    // only if it has places. With firstIndex 3 and five entries, 3 or 4 is replaced, whether it
    // was empty or not.
    if (item)
        m_shopItems[Random::Range(static_cast<int>(firstIndex), static_cast<int>(m_shopItems.size()))] =
            item->gameObject();
}

// --- There is always a key ---

void BaseShopController::ReinitializeFirstItemToKey() {
    // Looks at the controllers and not at m_shopItems, so a key on any listed item counts,
    // whichever way it got there.
    auto sellsKey = [](const Ref<ShopItemController>& item) { return item && Is<DuzEvudirPickup>(item->item); };
    if (std::ranges::any_of(m_itemControllers, sellsKey)) return;
    auto isThere = [this](size_t index) {
        return index < m_shopItems.size() && index < m_itemControllers.size() && m_shopItems[index] &&
               m_itemControllers[index];
    };
    // The lower limit of 1 keeps the range from being empty when the first group got nothing. If
    // the drawn index has no item, index 0 is tried, and if that has none either, the stock stays
    // as it is.
    size_t index = Random::Range(0, std::max(m_numberOfFirstTypeItems, 1));
    if (!isThere(index)) index = 0;
    if (!isThere(index)) return;
    GameObject* key = nullptr;
    // The loop runs to the end, so with several keys in the table the last one is taken.
    for (WeightedGameObject& entry : shopItems->defaultItemDrops.elements)
        if (entry.gameObject() && entry.gameObject()->GetComponent<DuzEvudirPickup>()) key = entry.gameObject();
    if (!key) return;
    m_shopItems[index] = key;
    // The controller already there is given the key, so none has to be added and the item keeps
    // its place.
    m_itemControllers[index]->Initialize(key->GetComponent<PickupObject>(), this);
}

// --- Blueprints, whose weight in the table is their price ---

static bool IsBought(GameObject* object) {
    // An object without a trackable never counts as bought, so it stays on sale.
    const auto* trackable = object ? object->GetComponent<EncounterTrackable>() : nullptr;
    return trackable && trackable->PrerequisitesMet();
}

// The first entry of the block that is on sale: that in which something is left.
size_t BaseShopController::FindBlueprintBlock(std::vector<WeightedGameObject>& entries) const {
    // A block is as long as there are places. With three places and eight entries, of which the
    // first three are bought and the fifth isn't, the search passes block 0 and stops at 3.
    const size_t length = spawnPositions.size();
    auto isSoldOut = [&](size_t start) {
        // An index past the end counts as not sold out, which is what ends the search: with all
        // eight bought it stops at 6, and with six bought entries also at 6, where nothing is left
        // to show.
        for (size_t i = start; i < start + length; ++i)
            if (i >= entries.size() || !IsBought(entries[i].gameObject())) return false;
        return true;
    };
    // With no places a block would have length 0 and start would never move on, so that case is
    // kept out of the loop.
    size_t start = 0;
    while (length > 0 && isSoldOut(start)) start += length;
    return start;
}

void BaseShopController::PlaceBlueprints() {
    std::vector<WeightedGameObject> entries = shopItems->GetCompiledRawItems();
    const size_t block = FoyerMetaShopForcedTiers ? FindBlueprintBlock(entries) : 0;
    // True when no further block follows: with eight entries and three places, 6 + 3 reaches the
    // end but 3 + 3 doesn't. CheckBeetleStock reads it when the stock is sold out.
    m_onLastStockBeetle = FoyerMetaShopForcedTiers && block + spawnPositions.size() >= entries.size();
    auto isOnSale = [&](WeightedGameObject& entry) {
        GameObject* object = entry.gameObject();
        // Leaving out what is already in m_shopItems is what moves the search below on to the next
        // entry for each place.
        return object && !IsBought(object) && std::ranges::count(m_shopItems, Ref(object)) == 0;
    };
    for (size_t i = 0; i < spawnPositions.size(); ++i) {
        size_t index = block + i;
        // With blocks, a place is tied to its entry and stays empty once that is bought. Without
        // them, the places fill up with the first entries still on sale. If none is left, the
        // index equals the size and the next line treats the place as empty.
        if (!FoyerMetaShopForcedTiers) index = std::ranges::find_if(entries, isOnSale) - entries.begin();
        const bool isStocked = index < entries.size() && isOnSale(entries[index]);
        m_shopItems.emplace_back(isStocked ? entries[index].gameObject() : nullptr);
        auto* pickup = isStocked ? m_shopItems.back()->GetComponent<PickupObject>() : nullptr;
        if (!pickup || ItemChoice::IsRodIza(pickup)) continue;
        ShopItemController* item = AddItem("Shop item " + std::to_string(i), spawnPositions[i], pickup);
        // The weight is rounded to a whole price, so 24.8 costs 25.
        PickupObject* blueprint =
            ItemBlueprintItem::Wrap(ExampleBlueprintPrefab, pickup, Mathf::RoundToInt(entries[index].weight));
        item->Initialize(blueprint, this);
        // Switched off only after Initialize has received it; in the shop the item controller
        // stands for the blueprint.
        blueprint->gameObject()->SetActive(false);
    }
}

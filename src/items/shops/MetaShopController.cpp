/*
 * Fills the shelves from a list of tiers, puts the witch in her place on the first visit and
 * answers sales. DoSetup asks the saved flags which tier is the first incomplete one, places it in
 * the front and the tier after it in the second group; PlaceTier wraps each thing in a blueprint
 * and HandleItemPlacement makes the shop item from it. On the first entry a random draw seats the
 * witch, and in multiplayer the stock is taken away again. A purchase makes the keeper or the
 * witch react, counts the sale and removes the item.
 */
#include "items/shops/MetaShopController.h"

#include "actors/AIAnimator.h"
#include "combat/guns/Gun.h"
#include "core/GameWindows.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/math/Random.h"
#include "items/pickups/ItemBlueprintItem.h"
#include "items/shops/ShopItemController.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/PlatformInterface.h"
#include "run/TrackedStats.h"
#include "text/TalkDoerLite.h"

RECORD(MetaShopTier, overrideTierCost, itemId1, overrideItem1Cost, itemId2, overrideItem2Cost, itemId3,
       overrideItem3Cost);
CLASS(MetaShopController, ShopController, Witchkeeper, WitchStandPoint, WitchSleepPoint, WitchChairPoint,
      ChanceToBeAsleep, Hologramophone, ExampleBlueprintPrefab, ExampleBlueprintPrefabItem, metaShopTiers);

// --- Tiers ---

TombrelFlags MetaShopController::GetFlagFromTargetItem(int shopItemId) {
    return ItemBlueprintItem::UnlockFlagOf(shopItemId >= 0 ? PickupObjectDatabase::GetById(shopItemId) : nullptr);
}

// What can't be locked counts as bought.
static bool IsUnlocked(int shopItemId) {
    const TombrelFlags flag = MetaShopController::GetFlagFromTargetItem(shopItemId);
    // A zero flag ends the test at once, so the stats are asked only about things that have a
    // flag.
    return flag == TombrelFlags{} || GameStatsManager::Instance()->GetFlag(flag);
}

// Gives size() when every tier is complete, which is no valid index, so both callers check the
// range. Of four tiers with the first two bought it gives 2, with all bought 4.
size_t MetaShopController::FindIncompleteTier() const {
    auto isIncomplete = [](const MetaShopTier& tier) {
        return !IsUnlocked(tier.itemId1) || !IsUnlocked(tier.itemId2) || !IsUnlocked(tier.itemId3);
    };
    return std::ranges::find_if(metaShopTiers, isIncomplete) - metaShopTiers.begin();
}

const MetaShopTier* MetaShopController::GetCurrentTier() const {
    if (metaShopTiers.empty()) return nullptr;
    // With all four of four tiers bought this is min(4, 3) = 3, so the last tier stays on show.
    // The test for an empty list has to come first, because size() - 1 would wrap around there.
    return &metaShopTiers[std::min(FindIncompleteTier(), metaShopTiers.size() - 1)];
}

const MetaShopTier* MetaShopController::GetProximateTier() const {
    // For four tiers, an incomplete last one gives 4 and a finished list gives 5; both are out of
    // range, so there is no next tier.
    const size_t next = FindIncompleteTier() + 1;
    return next < metaShopTiers.size() ? &metaShopTiers[next] : nullptr;
}

// --- Stock ---

void MetaShopController::DoSetup() {
    m_room->Entered.Add<&MetaShopController::OnRoomEnter>(this);
    m_room->Exited.Add<&MetaShopController::OnRoomExit>(this);
    // These point into metaShopTiers itself. PlaceTier works out a tier's number from its address,
    // so it must not be handed a copy.
    const MetaShopTier *current = GetCurrentTier(), *proximate = GetProximateTier();
    const int left = current ? PlaceTier(*current, spawnPositions) : 0;
    if (proximate) PlaceTier(*proximate, spawnPositionsGroup2);
    PlatformInterface* platform = GameManager::Instance()->platformInterface;
    // Without a next tier the current one is the last, so the achievement is due when none of the
    // things placed from it is left to buy.
    if (!proximate && left == 0 && platform) platform->AchievementUnlock(Achievement::SPEND_META_CURRENCY);
    for (ShopItemController* item : m_itemControllers) {
        if (!item) continue;
        item->sprite()->SetIsPerpendicular(true);
        item->sprite()->UpdateZDepth();
        item->CurrencyType = ShopItemController::ShopCurrencyType::META_CURRENCY;
    }
}

// How many of them are still to be bought.
int MetaShopController::PlaceTier(const MetaShopTier& tier, const std::vector<Ref<Transform>>& places) {
    const std::pair<int, int> items[] = {{tier.itemId1, tier.overrideItem1Cost},
                                         {tier.itemId2, tier.overrideItem2Cost},
                                         {tier.itemId3, tier.overrideItem3Cost}};
    // The subtraction gives the tier's index: the third tier has index 2 and a usual cost of 3. An
    // overrideTierCost of 5 makes it 5, and a thing's own cost of 1 or more goes before both.
    const int usualCost =
        tier.overrideTierCost >= 1 ? tier.overrideTierCost : static_cast<int>(&tier - metaShopTiers.data()) + 1;
    // The size of this list is also the index of the next free place, so it has to start at zero
    // for each tier. m_itemControllers is not cleared and gathers both tiers.
    m_shopItems.clear();
    int left = 0;
    for (auto [id, overrideCost] : items) {
        PickupObject* pickup = id >= 0 ? PickupObjectDatabase::GetById(id) : nullptr;
        // What is skipped takes no place: if the second id is -1, the third thing moves up to
        // place 1. Things beyond the last place are neither shown nor counted as left.
        if (!pickup || m_shopItems.size() >= places.size()) continue;
        Transform* place = places[m_shopItems.size()];
        m_shopItems.emplace_back(pickup->gameObject());
        PickupObject* blueprint =
            ItemBlueprintItem::Wrap(Is<Gun>(pickup) ? ExampleBlueprintPrefab : ExampleBlueprintPrefabItem, pickup,
                                    overrideCost >= 1 ? overrideCost : usualCost);
        ShopItemController* item = HandleItemPlacement(place, blueprint);
        blueprint->gameObject()->SetActive(false);
        // What is already bought keeps its place on the shelf, but out of stock.
        if (IsUnlocked(id))
            item->ForceOutOfStock();
        else
            ++left;
    }
    return left;
}

ShopItemController* MetaShopController::HandleItemPlacement(Transform* spawnTransform, PickupObject* shopItem) {
    auto place = std::ranges::find(spawnPositions, Ref(spawnTransform));
    // Only the front places are searched, so a place that is just in the second group gives the
    // name "Shop item -1".
    const auto index = place != spawnPositions.end() ? place - spawnPositions.begin() : -1;
    ShopItemController* item =
        ShopItemController::Create("Shop item " + std::to_string(index), spawnTransform, shopItem, m_room);
    item->Initialize(shopItem, this);
    item->transform()->SetPosition(item->transform()->Position() + Vector3(0.0625f, 0, 0));
    m_itemControllers.emplace_back(item);
    return item;
}

// --- The keeper and the witch ---

void MetaShopController::OnRoomEnter(PlayerController*) {
    if (std::exchange(firstTime, false)) OnInitialRoomEnter();
}

void MetaShopController::OnInitialRoomEnter() {
    const bool hasHand = GameStatsManager::Instance()->GetFlag(TombrelFlags::META_SHOP_RECEIVED_ROBOT_ARM_REWARD);
    PlaceWitch(hasHand ? "idle_hand" : "idle");
    if (!GameNetPortal::IsMultiplayerMode()) return;
    for (ShopItemController* item : m_itemControllers)
        if (item) RemoveItem(item);
    // Cleared only after the loop, which walks m_itemControllers. The witch has been placed by
    // then, so she is there in multiplayer too.
    m_shopItems.clear();
    m_itemControllers.clear();
}

void MetaShopController::PlaceWitch(const std::string& idle) {
    const GameStatsManager* stats = GameStatsManager::Instance();
    const bool awaitsArm =
        !stats->GetFlag(TombrelFlags::META_SHOP_RECEIVED_ROBOT_ARM_REWARD) && stats->CurrentRobotArmFloor == 0;
    float draw = Random::Value();
    if (awaitsArm || !stats->GetFlag(TombrelFlags::META_SHOP_EVER_TALKED)) draw = ChanceToBeAsleep - 0.01f;
    // With a chance of 0.5, a draw below 0.25 sits, one from there to below 0.5 sleeps and the
    // rest stand. The forced draw above is then 0.49 and always means sleeping; this holds while
    // the chance is more than 0.02.
    const bool sits = draw < ChanceToBeAsleep / 2, sleeps = !sits && draw < ChanceToBeAsleep;
    const Transform* place = sits ? WitchChairPoint : sleeps ? WitchSleepPoint : WitchStandPoint;
    if (Witchkeeper && place) {
        Witchkeeper->transform()->SetPosition(place->Position());
        if (Witchkeeper->specRigidbody()) Witchkeeper->specRigidbody()->Reinitialize();
        Witchkeeper->SendScriptrailEvent(sits ? "SetChairMode" : sleeps ? "SetShopMode" : "SetStandMode");
    }
    // The keeper's clip follows the witch's seat: "idle_hand" becomes "idle_hand_mask" when she
    // sits. It is also written to the state machine's variable, so that both name the same clip.
    const std::string clip = sits ? idle + "_mask" : idle;
    auto* machine = speakerAnimator->GetComponent<ScriptrailFsm>();
    if (auto* variable = machine ? machine->FindVariable<std::string>("idleAnim") : nullptr) *variable = clip;
    speakerAnimator->Play(clip);
}

void MetaShopController::GunsmithTalk(const std::string& message) {
    Say(message);
    if (auto* animator = speakerAnimator->GetComponent<AIAnimator>())
        animator->PlayForDuration(defaultTalkAction, 2.5f);
}

void MetaShopController::TellSomebody(const std::string& event) {
    constexpr float kChance = 0.75f;
    if (Random::Value() < kChance)
        speakerAnimator->SendScriptrailEvent(event);
    else if (Witchkeeper)
        Witchkeeper->SendScriptrailEvent(event);
}

// --- Sales ---

void MetaShopController::NotifyFailedPurchase(ShopItemController*) { TellSomebody("playerHasNoMoney"); }

// With actualPurchase false the reaction and the count are left out, but the item still leaves the
// shelf. An item that persists stays as it is, with no sign.
void MetaShopController::PurchaseItem(ShopItemController* item, bool actualPurchase, bool allowSign) {
    if (GameNetPortal::IsMultiplayerMode()) {
        if (actualPurchase) GameWindows::ShowTextOf("#T_NEW_FLY_TIPS_28");
        return;
    }
    if (actualPurchase && !GameManager::Instance()->IsSelectingCharacter) {
        TellSomebody("playerPaid");
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::MERCHANT_PURCHASES_META, 1);
    }
    if (item->item->PersistsOnPurchase) return;
    if (allowSign) {
        spkBaseSprite* sign = item->PutUpSoldOutSign();
        if (sign && shopItemShadowPrefab) {
            auto* shadow = GameObject::Instantiate(shopItemShadowPrefab)->GetComponent<spkBaseSprite>();
            sign->AttachRenderer(shadow);
            shadow->transform()->SetParent(sign->transform());
            shadow->transform()->SetLocalPosition({0, 0.0625f, 0});
            shadow->HeightOffGround = -0.0625f;
            sign->UpdateZDepth();
        }
    }
    RemoveItem(item);
}

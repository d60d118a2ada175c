/*
 * Stocks a room with goods and gives its keeper a voice and a temper. Once the dungeon is
 * generated, goods are drawn for two groups of places, turned into shop items and handed on to the
 * subsidiary zones of the room. From then on events drive it: players entering or leaving make the
 * keeper talk, the items report sales and failed purchases, and betrayal makes him draw his gun.
 * The names of his idle and talk animations are shared state, and his anger is read from them.
 */
#include "items/shops/ShopController.h"

#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/PickupObject.h"
#include "items/active/SecretHandshakeItem.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/ItemChoice.h"
#include "items/loot/RewardManager.h"
#include "items/shops/ShopItemController.h"
#include "items/shops/ShopSubsidiaryZone.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "text/TalkDoer.h"
#include "text/TextBoxManager.h"

CLASS(ShopController, DungeonPlaceableBehaviour, shopItems, spawnPositions, shopItemsGroup2, spawnPositionsGroup2,
      speakerAnimator, speechPoint, ItemHeightOffGroundModifier, shopItemShadowPrefab);

void ShopController::ConfigureOnPlacement(RoomHandler* room) {
    room->IsShop = true;
    m_room = room;
}

// --- Stock ---

// The floor of a seed is the same whatever its shops sell.
Routine ShopController::Open() {
    while (Dungeon::IsGenerating) co_await NextFrame();
    // Not read again, but it has to be a named local: it lives until DoSetup has returned, so all
    // draws for the stock fall within its lifetime.
    const ChanceOfPlace chance(m_room->area->basePosition);
    DoSetup();
}

void ShopController::DoSetup() {
    m_room->Entered.Add<&ShopController::OnRoomEnter>(this);
    m_room->Exited.Add<&ShopController::OnRoomExit>(this);
    GameManager* game = GameManager::Instance();
    // One entry per place, null included, so that index and place agree. The list so far is passed
    // along to keep out duplicates.
    for (size_t i = 0; i < spawnPositions.size(); ++i)
        m_shopItems.emplace_back(shopItems->SelectByWeightWithoutDuplicatesFullPrereqs(
            m_shopItems, SecretHandshakeItem::ShopWeights(), game->IsSeeded()));
    PlaceItems("Shop item ", spawnPositions, 0, true);

    // The second group is appended to the same list. After three entries of the first group it
    // starts at 3, and its place 1 is entry 4.
    const size_t first = m_shopItems.size();
    for (size_t i = 0; shopItemsGroup2 && i < spawnPositionsGroup2.size(); ++i) {
        // The bound falls by a quarter per place: 1, 0.75, 0.5, 0.25, and 0 from the fifth place
        // on. A place left empty still gets a null entry, which keeps the indices in line.
        const bool isStocked = ItemChoice::DrawForRun() < 1 - 0.25f * static_cast<float>(i);
        m_shopItems.emplace_back(isStocked ? game->RewardManager()->GetRewardObjectShopStyle(game->PrimaryPlayer(),
                                                                                             false, false, m_shopItems)
                                           : nullptr);
    }
    PlaceItems("Shop 2 item ", spawnPositionsGroup2, first, false);
    // Comes after both groups are placed, so the zones are handed lists that already hold the
    // shop's own goods.
    for (ShopSubsidiaryZone* zone : m_room->GetComponentsInRoom<ShopSubsidiaryZone>())
        zone->HandleSetup(this, m_room, m_shopItems, m_itemControllers);
    auto* keeper = speakerAnimator ? speakerAnimator->GetComponent<TalkDoer>() : nullptr;
    if (!keeper) return;
    keeper->usesCustomBetrayalLogic = true;
    keeper->OnBetrayalWarning.Add<&ShopController::OnBetrayalWarning>(this);
    keeper->OnBetrayal.Add<&ShopController::PullGun>(this);
}

void ShopController::PlaceItems(const std::string& name, const std::vector<Ref<Transform>>& places, size_t firstIndex,
                                bool excludesRodIza) {
    // Ends with the shorter of places and entries. Without a second loot table nothing was
    // appended, so the second call places nothing.
    for (size_t i = 0; i < places.size() && firstIndex + i < m_shopItems.size(); ++i) {
        GameObject* object = m_shopItems[firstIndex + i];
        auto* pickup = object ? object->GetComponent<PickupObject>() : nullptr;
        if (!pickup || (excludesRodIza && ItemChoice::IsRodIza(pickup))) continue;
        // The name carries the number of the place, not of the item, so skipped places leave gaps.
        // Create must come first, as Initialize builds on the object and its place.
        ShopItemController* item = ShopItemController::Create(name + std::to_string(i), places[i], pickup, m_room);
        item->Initialize(pickup, this);
        m_itemControllers.emplace_back(item);
    }
}

// --- Talk ---

void ShopController::Say(const std::string& message) {
    constexpr float kDuration = 5;
    TextBoxManager::ShowTextBox(speechPoint->Position(), speechPoint, kDuration, message, "shopkeep");
}

void ShopController::GunsmithTalk(const std::string& message) {
    Say(message);
    // Reads the current animation names, so after PullGun the same greetings are given with the
    // gun drawn. The text outlasts the gesture by half: 5 seconds against 2.5.
    speakerAnimator->PlayForDuration(defaultTalkAction, 2.5f, defaultIdleAction);
}

void ShopController::OnRoomEnter(PlayerController* p) {
    if (p->IsStealthed()) return;
    // A stealthed player has been turned away above, so he doesn't use up the first greeting.
    if (std::exchange(firstTime, false))
        OnInitialRoomEnter();
    else
        OnSequentialRoomEnter();
}
void ShopController::OnInitialRoomEnter() { GunsmithTalk(StringTableManager::GetString("#SHOP_ENTER")); }
void ShopController::OnSequentialRoomEnter() { GunsmithTalk(StringTableManager::GetString("#SHOP_REENTER")); }

void ShopController::OnRoomExit() {
    // The event brings no player, so the leading one decides. Without one, the farewell is said.
    const PlayerController* player = LeadingPlayer();
    if (!player || !player->IsStealthed()) GunsmithTalk(StringTableManager::GetString("#SHOP_EXIT"));
}

void ShopController::OnBetrayalWarning() {
    speakerAnimator->PlayForDuration("scold", 1, defaultIdleAction);
    Say(StringTableManager::GetString("#SHOPKEEP_BETRAYAL_WARNING"));
}

void ShopController::PullGun() {
    speakerAnimator->Play("gun");
    // More than an animation: PurchaseItem and NotifyFailedPurchase compare this name to tell
    // whether he is angry.
    defaultIdleAction = "gun_idle";
    defaultTalkAction = "gun_talk";
    Say(StringTableManager::GetString("#SHOPKEEP_ANGRYTOWN"));
    // Sold items leave null references behind. A price of 40 becomes 80, and another call would
    // double it again.
    for (ShopItemController* item : m_itemControllers)
        if (item) item->CurrentPrice *= 2;
    auto* keeper = speakerAnimator->GetComponent<TalkDoer>();
    if (!keeper) return;
    keeper->defaultSpeechAnimName = defaultTalkAction;
    keeper->fallbackAnimName = defaultIdleAction;
    if (keeper->modules.empty()) return;
    TalkModule& module = *keeper->modules[0];
    // Makes sure that there is a first key to overwrite; a longer list keeps its other keys.
    module.stringKeys.resize(std::max<size_t>(module.stringKeys.size(), 1));
    module.stringKeys[0] = "#SHOPKEEP_ANGRY_CHAT";
    module.usesAnimation = true;
    module.animationName = defaultTalkAction;
    module.animationDuration = 2.5f;
}

// --- Sales ---

void ShopController::NotifyFailedPurchase(ShopItemController*) {
    Say(StringTableManager::GetString("#SHOP_NOMONEY"));
    if (defaultIdleAction == "idle")
        speakerAnimator->PlayForDuration("shake", 2.5f, defaultIdleAction);
    else
        speakerAnimator->PlayForDuration("scold", 1, defaultIdleAction);
}

void ShopController::PurchaseItem(ShopItemController* item, bool actualPurchase, bool allowSign) {
    if (actualPurchase && defaultIdleAction == "gun_idle") {
        Say(StringTableManager::GetString("#SHOPKEEP_PURCHASE_ANGRY"));
    } else if (actualPurchase) {
        Say(StringTableManager::GetString("#SHOP_PURCHASE"));
        speakerAnimator->PlayForDuration("nod", 1.5f, defaultIdleAction);
    }
    // Without an actual purchase the keeper says nothing, but the item still leaves the shop
    // unless it persists.
    if (item->item->PersistsOnPurchase) return;
    // Has to come before the removal, as the sign takes its position and height from the item's
    // sprite.
    if (allowSign) item->PutUpSoldOutSign();
    RemoveItem(item);
}

void ShopController::RemoveItem(ShopItemController* item) {
    // The room must let go of the item before its object is destroyed, or it would keep an
    // interactable that is gone.
    m_room->DeregisterInteractable(item);
    item->gameObject()->Destroy();
}

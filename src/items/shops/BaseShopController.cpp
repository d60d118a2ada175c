/*
 * Runs a shop from its placement in a room through its sales to theft and its consequences. Open
 * waits for the dungeon, stocks the shop and sets the keeper's state, while the foyer's shop waits
 * for a character first. PurchaseItem does the counting, tells the keeper's state machine and
 * removes the goods; the steal methods change the chance of a theft and the state. The main shop's
 * chance and its count of stolen items are static, so they pass from one main shop to the next,
 * while other shops keep their own.
 */
#include "items/shops/BaseShopController.h"

#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/DirectionalAnimation.h"
#include "actors/FakeGameActorEffectHandler.h"
#include "actors/StatModifier.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "core/shown/FloorMap.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/fsm/ScriptrailFsm.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/PickupObject.h"
#include "items/loot/Chest.h"
#include "items/loot/LootEngine.h"
#include "items/shops/ShopItemController.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/RunData.h"
#include "run/RunFloor.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"

CLASS(BaseShopController, DungeonPlaceableBehaviour, baseShopType, FoyerMetaShopForcedTiers, IsBeetleMerchant,
      ExampleBlueprintPrefab, shopItems, spawnPositions, shopItemsGroup2, spawnPositionsGroup2,
      spawnGroupTwoItem1Chance, spawnGroupTwoItem2Chance, spawnGroupTwoItem3Chance, shopkeepFSM, shopItemShadowPrefab,
      cat, OptionalMinimapIcon, ShopCostModifier, FlagToSetOnEncounter, PreventTeleportingPlayerAway);
STATE(BaseShopController, m_numberThingsPurchased, m_wasCaughtStealing, m_stealChance, m_itemsStolen, m_hitCount,
      m_state);

// --- What the main shop's keeper remembers ---

Ref<MidGameStaticShopData> BaseShopController::GetStaticShopDataForMidGameSave() {
    // Must hold the same fields that LoadFromMidGameSave reads back. The last one belongs to Chest
    // and merely travels along.
    Ref<MidGameStaticShopData> data = New<MidGameStaticShopData>();
    data->MainShopkeepStealChance = s_mainShopkeepStealChance;
    data->MainShopkeepItemsStolen = s_mainShopkeepItemsStolen;
    data->EmptyFutureShops = s_emptyFutureShops;
    data->HasDroppedSerDeziza = Chest::HasDroppedSerDezizaThisSession;
    return data;
}

void BaseShopController::LoadFromMidGameSave(MidGameStaticShopData* ssd) {
    s_mainShopkeepStealChance = ssd->MainShopkeepStealChance;
    s_mainShopkeepItemsStolen = ssd->MainShopkeepItemsStolen;
    s_emptyFutureShops = ssd->EmptyFutureShops;
    Chest::HasDroppedSerDezizaThisSession = ssd->HasDroppedSerDeziza;
}

// A chance of 1 lets the first theft from a main shop succeed. Chest's flag is not reset here.
void BaseShopController::ClearStaticMemory() {
    s_mainShopkeepStealChance = 1;
    s_mainShopkeepItemsStolen = 0;
    s_emptyFutureShops = false;
}

// --- Opening ---

void BaseShopController::ConfigureOnPlacement(RoomHandler* room) {
    if (baseShopType != AdditionalShopType::THIEFRAT_SHORTCUT) room->IsShop = true;
    m_room = room;
    if (OptionalMinimapIcon && FloorMap::HasInstance())
        FloorMap::Instance()->RegisterRoomIcon(room, OptionalMinimapIcon);
    // HandleEnter depends on this listener to set the encounter flag.
    room->Entered.Add<&BaseShopController::HandleEnter>(this);
}

void BaseShopController::WhenStarted() { StartRoutine(Open()); }

Routine BaseShopController::Open() {
    StaticReferenceManager::AllShops.emplace_back(this);
    // Each main shop that opens wins back 0.25 of the chance, up to 1. After a chance of 0.1 the
    // next one starts at 0.35.
    if (IsMainShopkeep()) SetStealChance(std::min(StealChance() + 0.25f, 1.0f));
    m_shopkeep = shopkeepFSM ? shopkeepFSM->GetComponent<TalkDoerLite>() : nullptr;
    if (m_shopkeep) m_fakeEffectHandler = GetOrAddComponent<FakeGameActorEffectHandler>(m_shopkeep->gameObject());
    // The floor of a seed is the same whatever its shops sell.
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    while (dungeon && dungeon->IsGenerating) co_await NextFrame();
    if (baseShopType == AdditionalShopType::FOYER_META) {
        // Runs as a routine of its own, so Open goes on without waiting for a character.
        StartRoutine(OpenOnceCharacterIsChosen());
    } else {
        Stock();
        co_await NextFrame();
        for (spkBaseSprite* part : gameObject()->GetComponentsInChildren<spkBaseSprite>(true)) part->UpdateZDepth();
    }
    // Comes after Stock, so the state is set on a shop that has its goods already.
    if (IsMainShopkeep() && s_emptyFutureShops) SetState(ShopState::Gone);
    if (IsBeetleMerchant) SeatBeetle();
}

void BaseShopController::Stock() {
    // Must live to the end of this method, so that both steps below draw their chances under it.
    const ChanceOfPlace chance(IntXY(transform()->Position()));
    DoSetup();
    if (baseShopType == AdditionalShopType::NONE) ReinitializeFirstItemToKey();
}

Routine BaseShopController::OpenOnceCharacterIsChosen() {
    auto isChosen = [] {
        GameManager* game = GameManager::Instance();
        // Both are needed: the selection must be over and a player must be there, or the foyer's
        // shop would be set up too early.
        return !game->IsSelectingCharacter && IsAnybodyHere();
    };
    while (!isChosen()) co_await NextFrame();
    DoSetup();
}

// He stands beside his ball, or sits on it.
void BaseShopController::SeatBeetle() {
    Transform* ball = transform()->Find("dung");
    // In half of the cases he stands, and the rest of the method, which seats him, is skipped.
    if (Random::Value() <= 0.5f) {
        if (ball) ball->GetComponent<spkSpriteAnimator>()->Play("dungpack_idle");
        return;
    }
    if (ball) ball->GetComponent<spkBaseSprite>()->SetSprite("dung_pack_sit_001");
    if (!m_shopkeep) return;
    // Moves him up onto the ball. The height set next goes with it, so that he is drawn at the
    // right depth.
    m_shopkeep->transform()->SetPosition(m_shopkeep->transform()->Position() + Vector3(0.125f, 1.9375f, 0));
    m_shopkeep->sprite()->HeightOffGround = 1;
    AIAnimator* animator = m_shopkeep->aiAnimator();
    // One prefix then serves every direction, as he doesn't turn while he sits.
    auto setSingle = [](DirectionalAnimation& animation, const char* prefix) {
        animation.Type = DirectionalAnimation::DirectionType::Single;
        animation.Prefix = prefix;
    };
    animator->IdleAnimation->Prefix = "idle_sit";
    setSingle(*animator->TalkAnimation, "talk_sit");
    // The first of the other animations is his no and the second his yes. The sizes are tested
    // because an animator may have fewer.
    if (animator->OtherAnimations.size() > 0)
        animator->OtherAnimations[0].anim->AnimNames = {"not_sit_right", "no_sit_left"};
    if (animator->OtherAnimations.size() > 1) setSingle(*animator->OtherAnimations[1].anim, "yes_sit");
}

void BaseShopController::HandleEnter(PlayerController*) {
    // The default value stands for no flag at all, so nothing is set for it.
    if (FlagToSetOnEncounter != TombrelFlags{}) GameStatsManager::Instance()->SetFlag(FlagToSetOnEncounter, true);
}

void BaseShopController::WhenDestroyed() {
    if (AIBulletBank* bullets = KeepersBullets())
        bullets->OnProjectileCreated.Remove<&BaseShopController::OnProjectileCreated>(this);
    // Undoes the entry made in Open, so that nobody finds a destroyed shop in the list.
    std::erase(StaticReferenceManager::AllShops, this);
    DungeonPlaceableBehaviour::WhenDestroyed();
}

Vector2 BaseShopController::CenterPosition() const {
    // Takes the hitbox first, then the sprite, and the bare position only if there is neither.
    if (specRigidbody() && specRigidbody()->HitboxPixelCollider())
        return specRigidbody()->HitboxPixelCollider()->UnitCenter();
    return sprite() ? sprite()->WorldCenter() : Vector2(transform()->Position());
}

// --- Sales ---

void BaseShopController::TellKeeper(const std::string& event, ShopItemController* item) {
    if (!shopkeepFSM) return;
    auto* referenced = shopkeepFSM->FindVariable<Ref<GameObject>>("referencedItem");
    // Has to be set before the event is sent, since the state machine may use it as soon as it
    // hears. Without an item the variable keeps its last value.
    if (item && referenced) *referenced = item->gameObject();
    shopkeepFSM->SendEvent(event);
}

void BaseShopController::NotifyFailedPurchase(ShopItemController* itemController) {
    TellKeeper("failedPurchase", itemController);
}

void BaseShopController::CountPurchase(ShopItemController* item) const {
    struct Statistics {
        AdditionalShopType shop;
        TrackedStats purchases, money;
    };
    using enum TrackedStats;
    constexpr Statistics kStatistics[] = {
        {AdditionalShopType::GOOP, MERCHANT_PURCHASES_GOOP, MONEY_SPENT_AT_GOOP_SHOP},
        {AdditionalShopType::BLANK, MERCHANT_PURCHASES_BLANK, MONEY_SPENT_AT_BLANK_SHOP},
        {AdditionalShopType::KEY, MERCHANT_PURCHASES_KEY, MONEY_SPENT_AT_KEY_SHOP},
        {AdditionalShopType::CURSE, MERCHANT_PURCHASES_CURSE, MONEY_SPENT_AT_CURSE_SHOP},
        {AdditionalShopType::TRUCK, MERCHANT_PURCHASES_TRUCK, MONEY_SPENT_AT_TRUCK_SHOP}};
    const auto* found = std::ranges::find(kStatistics, baseShopType, &Statistics::shop);
    // Shops of other types have no statistics here, and their purchases go uncounted.
    if (found == std::end(kStatistics)) return;
    GameStatsManager::Instance()->RegisterStatChange(found->purchases, 1);
    GameStatsManager::Instance()->RegisterStatChange(found->money, static_cast<float>(item->ModifiedPrice()));
}

static void Curse(PlayerController* player, float amount) {
    player->ownerlessStatModifiers.push_back(
        StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, amount));
    // The modifier only counts once the stats have been worked out again.
    player->stats->RecalculateStats(player);
}

// With actualPurchase false the item can still leave the shop, but without statistics, curse or a
// word to the keeper.
void BaseShopController::PurchaseItem(ShopItemController* item, bool actualPurchase, bool allowSign) {
    if (actualPurchase) {
        CountPurchase(item);
        if (baseShopType == AdditionalShopType::CURSE) Curse(item->LastInteractingPlayer, 2.5f);
        // The THIEFRAT_SHORTCUT shop sends this event only once its limit is reached, from
        // LimitThiefRatPicks.
        if (baseShopType != AdditionalShopType::THIEFRAT_SHORTCUT) TellKeeper("succeedPurchase", item);
    }
    if (!item->item->PersistsOnPurchase) RemoveItem(item, allowSign);
    if (baseShopType == AdditionalShopType::THIEFRAT_SHORTCUT) LimitThiefRatPicks(item);
}

void BaseShopController::RemoveItem(ShopItemController* item, bool allowSign) const {
    // The sign and the puff need the item's place, so both come before it is destroyed.
    if (allowSign) item->PutUpSoldOutSign();
    if (item->sprite()) LootEngine::DoDefaultItemPoof(item->sprite()->WorldCenter());
    // Otherwise the room would go on offering a thing that is gone.
    m_room->DeregisterInteractable(item);
    item->gameObject()->Destroy();
}

void BaseShopController::LimitThiefRatPicks(ShopItemController* item) {
    // At depth 3 or less one pick is allowed, at depth 5 there are three.
    const int limit = std::max(1, RunFloor::Current().Depth() - 2);
    // Tests for equality, so the shop closes once, at the very pick that reaches the limit.
    if (++m_numberThingsPurchased != limit) return;
    // Goes over a copy, so that the list may change while items run out of stock.
    for (ShopItemController* other : std::vector(m_itemControllers))
        if (other && !other->Acquired()) other->ForceOutOfStock();
    TellKeeper("succeedPurchase", item);
    if (m_shopkeep) m_shopkeep->SetIsInteractable(false);
}

// --- Theft ---

bool BaseShopController::AttemptToSteal() { return Random::Value() <= StealChance(); }

void BaseShopController::NotifyStealSucceeded() {
    const int count = ++(IsMainShopkeep() ? s_mainShopkeepItemsStolen : m_itemsStolen);
    // The main keeper's chance falls to 0.5 after the first theft and to 0.1 from the second on.
    // With other keepers it is 0.1 at once.
    SetStealChance(IsMainShopkeep() && count < 2 ? 0.5f : 0.1f);
}

void BaseShopController::NotifyStealFailed() {
    TellKeeper("caughtStealing");
    // Whatever had made a theft possible ends here, for every reason at the same time.
    m_capableOfBeingStolenFrom.ClearOverrides();
    if (m_fakeEffectHandler) m_fakeEffectHandler->RemoveAllEffects();
    SetState(IsMainShopkeep() ? ShopState::PreTeleportAway : ShopState::RefuseService);
    // Kept beside the state, so that GoOnAsRemembered still knows of the theft when the shop comes
    // back.
    m_wasCaughtStealing = true;
}

void BaseShopController::GoOnAsRemembered() {
    // The state goes back to Default first, so that SetState makes a real change. A caught shop
    // that isn't the main one refuses service again, GunDrawn stays, and any other state ends as
    // Gone, PreTeleportAway among them. A shop in Default is left as it is.
    const ShopState state = std::exchange(m_state, ShopState::Default);
    if (m_wasCaughtStealing && !IsMainShopkeep())
        SetState(ShopState::RefuseService);
    else if (state == ShopState::GunDrawn)
        SetState(state);
    else if (state != ShopState::Default)
        SetState(ShopState::Gone);
}

void BaseShopController::RefreshInteractables() {
    for (PlayerController* player : GameManager::Instance()->AllPlayers())
        if (player) player->ForceRefreshInteractable = true;
}

void BaseShopController::SetCapableOfBeingStolenFrom(bool value, const std::string& reason,
                                                     std::optional<float> duration) {
    // Overrides are kept by reason, so several can hold side by side, each with its own duration
    // if one is given.
    m_capableOfBeingStolenFrom.SetOverride(reason, value, duration);
    // What a player can do with the goods may have changed, so the players must look at them anew.
    RefreshInteractables();
}

/*
 * Works out what an item for sale costs and carries out its purchase, its theft or its removal
 * from stock. A player comes in through Interact, which leads either to the purchase for meta
 * currency or to BuyOrSteal, where theft, part payment, refusal and purchase part ways. A
 * completed deal hands over the item, is booked with the parent shop and ends in Leave. The paths
 * share pickedUp: once it is set, neither way of buying hands over the item again.
 */
#include "actors/StatModifier.h"
#include "core/Rules.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RoomVisits.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/Barter.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/AmmoPickup.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/MetaShopController.h"
#include "items/shops/ShopItemController.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/DataCenterComponent.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"

using ShopType = BaseShopController::AdditionalShopType;

// --- The price ---

static int StatValue(TrackedStats stat) {
    return Mathf::RoundToInt(GameStatsManager::Instance()->GetPlayerStatValue(stat));
}

// What is still to be paid for the rat's key. Two players pay it at once.
static int RestForRatKey() {
    // With 300 already paid the rest is 700. In multiplayer it is 0, so ModifiedPrice falls back
    // to CurrentPrice and NextPartOfKey finds no part to pay.
    constexpr int kPrice = 1000;
    return GameNetPortal::IsMultiplayerMode() ? 0 : kPrice - StatValue(TrackedStats::AMOUNT_PAID_FOR_RAT_KEY);
}

// The factors multiply: two players with 0.9 each bring every price that uses them to 0.81.
static float PriceFactorOfPlayers() {
    constexpr auto kStat = PlayerStats::StatType::GlobalPriceMultiplier;
    float factor = 1;
    for (const PlayerController* player : PlayersHere()) factor *= player->stats->GetStatValue(kStat);
    return factor;
}

// Without a level definition the factor starts at 1, and Rules::Prices still gets its turn.
static float PriceFactorOfLevel() {
    const Ref<GameLevelDefinition> level = GameManager::Instance()->GetLastLoadedLevelDefinition();
    float factor = level ? level->priceMultiplier : 1;
    Rules::Prices(factor);
    return factor;
}

// An item of a simple shop has no BaseShopController and gets 1. In a black market a modifier of 1
// becomes 0.5.
static float PriceFactorOfShop(const BaseShopController* shop) {
    if (!shop) return 1;
    const RoomHandler* room = shop->GetAbsoluteParentRoom();
    return IsBlackMarket(room) ? shop->ShopCostModifier * 0.5f : shop->ShopCostModifier;
}

// The order of the checks is the order of precedence: keys and meta currency ignore OverridePrice,
// and OverridePrice beats PrecludeAllDiscounts, which shuts out raising factors as well as
// lowering ones. Only the last line multiplies: 50 with factors 0.8 for the players, 1.2 for the
// level and 0.5 for the shop gives 24.
int ShopItemController::ModifiedPrice() const {
    if (m_baseParentShop && m_baseParentShop->baseShopType == ShopType::THIEFRAT_SHORTCUT) return 0;
    if (IsRedudizaruzIvuKey) return RestForRatKey() > 0 ? RestForRatKey() : CurrentPrice;
    if (CurrencyType == ShopCurrencyType::KEYS || CurrencyType == ShopCurrencyType::META_CURRENCY) return CurrentPrice;
    if (OverridePrice) return *OverridePrice;
    if (PrecludeAllDiscounts) return CurrentPrice;
    return Mathf::RoundToInt(static_cast<float>(CurrentPrice) * PriceFactorOfPlayers() * PriceFactorOfLevel() *
                             PriceFactorOfShop(m_baseParentShop));
}

// With 250 coins and a rest of 700 the part is 250; with 900 coins it is 700, so nobody pays more
// than the rest.
int ShopItemController::NextPartOfKey(const PlayerController* player) const {
    return IsRedudizaruzIvuKey ? std::min(player->carriedConsumables.Currency(), RestForRatKey()) : 0;
}

// --- Buying ---

void ShopItemController::Interact(PlayerController* player) {
    if (!item) return;
    // Turned away before any price or theft is considered, and LastInteractingPlayer keeps its old
    // value.
    if (!Barter::IsOfUse(*item, *player)) return AmmoPickup::SayFull(player, *sprite());
    LastInteractingPlayer = player;
    if (CurrencyType == ShopCurrencyType::META_CURRENCY)
        BuyForMetaCurrency(player);
    else
        BuyOrSteal(player);
}

// Has to count the same purse that Pay takes from. Meta currency is a saved stat and not carried
// by the player, which is why Pay doesn't handle it and BuyForMetaCurrency writes the stat itself.
int ShopItemController::Funds(const PlayerController* player) const {
    const PlayerConsumables& purse = player->carriedConsumables;
    if (CurrencyType == ShopCurrencyType::META_CURRENCY) return StatValue(TrackedStats::META_CURRENCY);
    return CurrencyType == ShopCurrencyType::KEYS ? purse.DuzEvudirs() : purse.Currency();
}

void ShopItemController::Pay(PlayerController* player, int price) const {
    PlayerConsumables& purse = player->carriedConsumables;
    if (CurrencyType == ShopCurrencyType::KEYS)
        purse.SetDuzEvudirs(purse.DuzEvudirs() - price);
    else
        purse.SetCurrency(purse.Currency() - price);
}

// The recorded amount is what RestForRatKey subtracts, so coins taken for the key must be
// registered here to count towards it.
void ShopItemController::PayForKey(PlayerController* player, int amount) {
    Pay(player, amount);
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::AMOUNT_PAID_FOR_RAT_KEY, static_cast<float>(amount));
}

void ShopItemController::BuyOrSteal(PlayerController* player) {
    const bool isTheft = ShouldSteal(player);
    const int price = ModifiedPrice();  // what he gets may change it
    // ShouldSteal is only true with a base shop, so the pointer needs no check here. A failed
    // attempt ends before anything is given or paid.
    if (isTheft && !m_baseParentShop->AttemptToSteal()) return BeCaught(player);
    if (!isTheft && Funds(player) < price) {
        // With a rest of 700 and 250 coins, 250 are paid and 450 remain; the item stays where it
        // is. A part of 0, as for other goods or an empty purse, means a plain refusal.
        const int part = NextPartOfKey(player);
        if (part <= 0) return Refuse();
        PayForKey(player, part);
        // Leaving and entering the range again lets the item announce itself with the rest that is
        // now lower.
        OnExitRange(player);
        return OnEnteredRange(player);
    }
    if (pickedUp) return;
    // The key is paid through PayForKey so that the last part is recorded too. Once that is done
    // the rest has changed, so only the price read above still holds.
    if (!isTheft && IsRedudizaruzIvuKey) PayForKey(player, price);
    Give(player);
    if (!isTheft && !IsRedudizaruzIvuKey) Pay(player, price);
    Book(!isTheft, true);
    if (isTheft) {
        SufferFromTheft(player);
        if (SetsFlagOnSteal) GameStatsManager::Instance()->SetFlag(FlagToSetOnSteal, true);
    } else {
        if (CurrencyType == ShopCurrencyType::BLANKS) player->SetBlanks(player->Blanks() + 1);
        player->HandleItemPurchased(this);
    }
    Leave();
}

void ShopItemController::BuyForMetaCurrency(PlayerController* player) {
    GameStatsManager* stats = GameStatsManager::Instance();
    const int balance = Funds(player), price = ModifiedPrice();
    if (balance < price) return Refuse();
    if (pickedUp) return;
    // The balance has to be read before this. What is left is then written as a whole: 30 less a
    // price of 12 is stored as 18.
    stats->ClearStatValueGlobal(TrackedStats::META_CURRENCY);
    stats->SetStat(TrackedStats::META_CURRENCY, static_cast<float>(balance - price));
    stats->RegisterStatChange(TrackedStats::META_CURRENCY_SPENT_AT_META_SHOP, static_cast<float>(price));
    Give(player);
    Book(true, true);
    player->HandleItemPurchased(this);
    Leave();
}

// An item that persists leaves pickedUp false and can be bought again.
void ShopItemController::Give(PlayerController* player) {
    pickedUp = !item->PersistsOnPurchase;
    LootEngine::GivePrefabToPlayer(item->gameObject(), player);
}

// An item belongs to one of the two kinds of shop, so one of these calls takes effect.
void ShopItemController::Book(bool isPurchase, bool allowSign) {
    if (m_baseParentShop) m_baseParentShop->PurchaseItem(this, isPurchase, allowSign);
    if (m_parentShop) m_parentShop->PurchaseItem(this, isPurchase, allowSign);
}

// The label of an item that persists stays, since it is still for sale.
void ShopItemController::Leave() {
    if (!item->PersistsOnPurchase) RemoveLabel();
    Audio::Post("Play_OBJ_item_purchase_01", gameObject());
}

void ShopItemController::Refuse() {
    Audio::Post("Play_OBJ_purchase_unable_01", gameObject());
    if (m_baseParentShop) m_baseParentShop->NotifyFailedPurchase(this);
    if (m_parentShop) m_parentShop->NotifyFailedPurchase(this);
}

// Booked as no purchase, but with the sign allowed, unlike in ForceSteal.
void ShopItemController::ForceOutOfStock() {
    pickedUp = true;
    Book(false, true);
    RemoveLabel();
}

// --- Stealing ---

// A simple shop's keeper never looks away.
bool ShopItemController::ShouldSteal(const PlayerController* player) const {
    // This check is what lets BuyOrSteal use m_baseParentShop without testing it on the theft
    // path.
    if (!m_baseParentShop ||
        GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::FOYER)
        return false;
    return m_baseParentShop->IsCapableOfBeingStolenFrom() || player->IsCapableOfStealing();
}

// Needs a base shop; both callers make sure of it.
void ShopItemController::BeCaught(PlayerController* player) {
    player->DidUnstealthyAction();
    m_baseParentShop->NotifyStealFailed();
}

void ShopItemController::SufferFromTheft(PlayerController* player) {
    player->ownerlessStatModifiers.push_back(
        StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, 1));
    // The curse was only added to the list of modifiers; the stats have to be computed again to
    // include it.
    player->stats->RecalculateStats(player);
    player->HandleItemStolen(this);
    // ForceSteal can get here for an item of a simple shop, which has no base shop to tell.
    if (m_baseParentShop) m_baseParentShop->NotifyStealSucceeded();
    player->IsThief = true;
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::MERCHANT_ITEMS_STOLEN, 1);
}

// Unlike in BuyOrSteal, the item is handed over first and the attempt is rolled afterwards, so
// being caught doesn't undo the theft. It also counts as gone when it would persist after a
// purchase.
void ShopItemController::ForceSteal(PlayerController* player) {
    pickedUp = true;
    LootEngine::GivePrefabToPlayer(item->gameObject(), player);
    Book(false, false);
    SufferFromTheft(player);
    if (m_baseParentShop && !m_baseParentShop->AttemptToSteal()) BeCaught(player);
    RemoveLabel();
    Audio::Post("Play_OBJ_item_purchase_01", gameObject());
}

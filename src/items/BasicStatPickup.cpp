/*
 * Gives the one-time benefits of simple stat items and adds what three special ones do. Pickup
 * gives armour, money and the robot's extras before it passes control to the base class. The
 * spiked armour and the miserly item also listen to an event of their holder: they subscribe in
 * Pickup and unsubscribe in DisableEffect, and the two must stay in step.
 */
#include "items/BasicStatPickup.h"

#include "actors/AIActor.h"
#include "actors/GameActorFireEffect.h"
#include "actors/HealthHaver.h"
#include "items/Barter.h"
#include "items/shops/ShopItemController.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/CollisionData.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "world/debris/DebrisObject.h"

CLASS(BasicStatPickup, RollChangingItem, modifiers, ArmorToGive, IsJunk, GivesCurrency, CurrencyToGive, IsMasteryToken,
      IsRodIzaItem);
CLASS(HelmetItem, BasicStatPickup);
CLASS(SpikedArmorItem, BasicStatPickup, HasIgniteSynergy, RequiredSynergy, IgniteEffect);

void BasicStatPickup::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    if (IsRodIzaItem) {
        // Goes straight to PassiveItem, past the roll changes and the benefits. Only the primary
        // player is transformed, and only if he isn't that character already.
        PassiveItem::Pickup(player);
        if (player->IsPrimaryPlayer() && player->characterIdentity != PlayableCharacters::RodIza)
            GameManager::Instance()->ChangerPlayerToRodIza(player);
        return;
    }
    // The flag keeps an item that was dropped and taken again from paying out twice.
    if (!m_pickedUpThisRun) GiveBenefits(player);
    RollChangingItem::Pickup(player);
}

void BasicStatPickup::GiveBenefits(PlayerController* player) {
    bool isRobot = player->characterIdentity == PlayableCharacters::Robot;
    int armor = std::max(0, ArmorToGive);
    // A mastery token without armour still gives the robot 1 piece. If ArmorToGive is 2, he gets 2
    // and not 3; a negative number counts as 0.
    if (armor == 0 && IsMasteryToken && isRobot) armor = 1;
    if (armor > 0) player->healthHaver()->SetArmor(player->healthHaver()->Armor() + armor);
    if (IsJunk && isRobot && !loadFromSave) {  // the saved bonus comes back by itself
        // Belongs to the player and not to the item, so it isn't tied to his keeping the junk. The
        // stats must be recalculated for it to count.
        player->ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::Damage, StatModifier::ModifyMethod::ADDITIVE, 0.05f));
        player->stats->RecalculateStats(player);
    }
    if (GivesCurrency && !loadFromSave)  // the purse is saved by itself
        player->carriedConsumables.SetCurrency(player->carriedConsumables.Currency() + CurrencyToGive);
    if (!loadFromSave) Barter::PayForHearts(*player, modifiers);
}

void SpikedArmorItem::Pickup(PlayerController* player) {
    // Asked before the base class is called: an item already held must not add its handler a
    // second time.
    if (!m_pickedUp && HasIgniteSynergy)
        player->specRigidbody()->OnRigidbodyCollision.Add<&SpikedArmorItem::HandleRigidbodyCollision>(this);
    FlagItem::Pickup(player);
}

void SpikedArmorItem::DisableEffect(PlayerController* disablingPlayer) {
    // The player or his body may be gone already; the base class is called in either case.
    if (disablingPlayer && disablingPlayer->specRigidbody())
        disablingPlayer->specRigidbody()->OnRigidbodyCollision.Remove<&SpikedArmorItem::HandleRigidbodyCollision>(this);
    FlagItem::DisableEffect(disablingPlayer);
}

void SpikedArmorItem::HandleRigidbodyCollision(CollisionData* rigidbodyCollision) {
    // The synergy is checked at each touch, so the fire comes and goes with it while the handler
    // stays subscribed.
    if (!m_owner || !m_owner->HasActiveBonusSynergy(RequiredSynergy) || !rigidbodyCollision->OtherRigidbody) return;
    AIActor* enemy = rigidbodyCollision->OtherRigidbody->aiActor();
    if (enemy && enemy->IsNormalEnemy && !enemy->IsHarmlessEnemy) enemy->ApplyEffect(IgniteEffect);
}

namespace {
// Strong, as long as its holder doesn't spend money: then it breaks.
class MiserlyProtectionItem : public BasicStatPickup {
public:
    void Pickup(PlayerController* player) override {
        // BasicStatPickup::Pickup has the same check but returns without telling. Without this
        // one, the handler would be added again and run twice for each purchase.
        if (m_pickedUp) return;
        BasicStatPickup::Pickup(player);
        player->OnItemPurchased.Add<&MiserlyProtectionItem::HandleItemPurchased>(this);
    }

    DebrisObject* Drop(PlayerController* player) override {
        DebrisObject* debris = BasicStatPickup::Drop(player);
        if (!player->HasActiveBonusSynergy(CustomSynergyType::MISERLY_PIGTECTION)) {
            // Pickup returns at once while this is set, so the pieces can't be taken before they
            // are destroyed. With the synergy the item drops whole.
            m_pickedUp = true;  // nobody can take the pieces
            gameObject()->Destroy(1);
        }
        return debris;
    }

    void DisableEffect(PlayerController* disablingPlayer) override {
        if (disablingPlayer) disablingPlayer->OnItemPurchased.Remove<&MiserlyProtectionItem::HandleItemPurchased>(this);
        BasicStatPickup::DisableEffect(disablingPlayer);
    }

private:
    void HandleItemPurchased(PlayerController* player, ShopItemController* bought) {
        // Buying another of these doesn't break the one he holds. A purchase without an item, a
        // null pointer here, still counts as spending.
        if (bought && Is<MiserlyProtectionItem>(bought->item)) return;  // what people do for money is no thing
        if (!player->HasActiveBonusSynergy(CustomSynergyType::MISERLY_PIGTECTION)) player->DropPassiveItem(this);
    }
};
CLASS(MiserlyProtectionItem, BasicStatPickup);
}  // namespace

/*
 * Answers whether a thing would do a player any good and whether he can part with what it costs,
 * and takes or pays some prices itself. IsOfUse sorts a thing by its kind and hands it on to the
 * test for healing, ammo, guns or tools. The tests for guns and armour look at what he holds now,
 * so an answer is good only until that changes. Nothing is kept between calls; all state belongs
 * to the player, the run and the rules.
 */
#include "items/Barter.h"

#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameWindows.h"
#include "core/Rules.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/pickups/AmmoPickup.h"
#include "items/pickups/HealthPickup.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"

// --- What he gets ---

// Never of use to who has no health at all.
bool Barter::IsHealingOfUse(const PlayerController& player) {
    const HealthHaver& health = *player.healthHaver();
    // At 2.5 of 3 healing is of use, at 3 of 3 it is not, and 0 of 0 fails the same test.
    return health.GetCurrentHealth() < health.GetMaxHealth();
}

bool Barter::IsAmmoOfUse(const Gun* gun) {
    // The null test comes first, since the rest reads the gun. A full gun fails too: 100 of 100 is
    // not less than the maximum.
    return gun && gun->CanGainAmmo && !gun->InfiniteAmmo() && !gun->RequiresFundsToShoot &&
           gun->ammo < gun->AdjustedMaxAmmo();
}

static bool IsGunOfUse(const Gun& gun, const PlayerController& player) {
    if (player.CharacterUsesRandomGuns) return false;
    const Gun* owned = player.inventory ? player.inventory->GetOwnedCopy(&gun) : nullptr;
    // A gun he doesn't own is of use at once. For a second copy the question goes to the one he
    // owns, not to the one on offer.
    return !owned || Barter::IsAmmoOfUse(owned);  // he only gets what is in it
}

// Of those that he has already, only further uses remain.
static bool IsToolOfUse(const PlayerItem& tool, const PlayerController& player) {
    // Being stackable is not enough: the tool must also be used up or count its uses before a
    // cooldown. Otherwise a second one is refused.
    const bool addsUses = tool.canStack && (tool.consumable || tool.UsesNumberOfUsesBeforeCooldown);
    return addsUses || !player.HasActiveItem(tool.PickupObjectId);
}

bool Barter::IsOfUse(const PickupObject& thing, const PlayerController& player) {
    if (const auto* hearts = As<HealthPickup>(&thing)) {
        // For a player with the two swapped, hearts count as armour and armour as hearts. A pickup
        // with healAmount 1 and armorAmount 0 is then of use even at full health, while others
        // need to be hurt.
        const bool heals = player.HealthAndArmorSwapped ? hearts->armorAmount > 0 : hearts->healAmount > 0;
        const bool armors = player.HealthAndArmorSwapped ? hearts->healAmount > 0 : hearts->armorAmount > 0;
        return armors || (heals && IsHealingOfUse(player));
    }
    // Ammo is judged by the gun in his hand alone; with none there, it is of no use.
    if (Is<AmmoPickup>(&thing)) return IsAmmoOfUse(player.CurrentGun());
    if (const auto* gun = As<Gun>(&thing)) return IsGunOfUse(*gun, player);
    const auto* tool = As<PlayerItem>(&thing);
    // What is none of the kinds above, a passive item for instance, counts as of use.
    return !tool || IsToolOfUse(*tool, player);
}

void Barter::PayForHearts(PlayerController& player, const std::vector<Ref<StatModifier>>& modifiers) {
    if (player.characterIdentity != PlayableCharacters::Robot) return;
    for (const StatModifier* modifier : modifiers) {
        if (modifier->statToBoost != PlayerStatsStatType::Health || modifier->amount <= 0) continue;
        const RewardManager* rewards = GameManager::Instance()->RewardManager();
        // Rolled anew for each health modifier, then multiplied by its amount. With a roll of 5,
        // an amount of 1.5 makes 7.5, and the cast drops the half: 7 coins.
        const int perHeart =
            Random::Range(rewards->RobotMinCurrencyPerHealthItem, rewards->RobotMaxCurrencyPerHealthItem + 1);
        LootEngine::SpawnCurrency(player.CenterPosition(), static_cast<int>(modifier->amount * perHeart));
    }
}

bool Barter::AreTreasuresKeptBack() {
    // Without a stats manager the answer is no; asking Instance first would skip that check.
    return GameStatsManager::HasInstance() && GameStatsManager::Instance()->IsRainbowRun();
}

bool Barter::IsKeptBack(const PickupObject& thing) {
    const bool isTreasure = Is<Gun>(&thing) || Is<PassiveItem>(&thing) || Is<PlayerItem>(&thing);
    // Only guns, passive items and tools of quality COMMON or higher are held back. Those ranked
    // below it stay on offer even in a rainbow run, as do hearts and ammo.
    return isTreasure && thing.quality >= PickupObject::ItemQuality::COMMON && AreTreasuresKeptBack();
}

// --- What he pays with ---

bool Barter::CanSpareGun(PlayerController& player) {
    const Gun* gun = player.CurrentGun();
    return gun && !player.CharacterUsesRandomGuns && gun->CanActuallyBeDropped(&player);
}

bool Barter::CanSpareLoadedGun(PlayerController& player) {
    // CanSpareGun has already refused an empty hand, so the order matters: the right side follows
    // the gun's pointer.
    return CanSpareGun(player) && !player.CurrentGun()->LocalInfiniteAmmo;
}

bool Barter::MayDrop(const PickupObject& thing, PlayerController& player) {
    // Some return at once, and who can't change his guns keeps them all.
    const bool isBound = Is<Gun>(&thing) && (player.CharacterUsesRandomGuns || player.inventory->GunLocked.Value());
    // Goes to the rules as a variable they can change, and is read again afterwards. The thing
    // itself is asked last, and only if nothing has forbidden the drop.
    bool may = !isBound && !GameManager::Instance()->IsFoyer();
    Rules::MayDrop(may);
    return may && thing.CanActuallyBeDropped(&player);
}

void Barter::RefuseDrop(const PlayerController& player) {
    Log::Message("不能被丢弃");
    Audio::Post("Play_OBJ_item_refuse_01", player.gameObject());
    GameWindows::ShowTextOf("#T_NEW_FLY_TIPS_34");
}

// It is no hit: those may be harder by the rules, and the next one deadly.
void Barter::TakeBlood(PlayerController& player, float hearts, const std::string& reason) {
    HealthHaver& health = *player.healthHaver();
    float strength = 1;
    Rules::StrengthOfHits(strength);
    // Cleared before the damage, so that a price can't be the deadly shot, and put back below only
    // if it was set and he survived.
    const bool isOnEdge = std::exchange(health.NextShotKills, false);
    // Divided by the strength of hits, to cancel that factor: at strength 2, a price of 1 heart is
    // passed on as 0.5.
    health.ApplyDamage(hearts / strength, {}, reason, CoreDamageTypes::None, DamageCategory::Environment, true);
    if (isOnEdge && health.IsAlive()) health.NextShotKills = true;
}

bool Barter::CanSpareArmor(const PlayerController& player, float pieces) {
    const HealthHaver& health = *player.healthHaver();
    // Paying the last piece needs some health left. With 1 piece and no health a price of 1 is
    // refused; with 2 pieces, or with half a heart, it is accepted.
    return health.Armor() >= pieces && (health.Armor() > pieces || health.GetCurrentHealth() > 0);
}

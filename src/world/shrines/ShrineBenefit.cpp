/*
 * Carries out what a shrine gives: benefitType picks the case, and the other fields supply its
 * size or target. IsOfUse tells whether the player would gain by it, but ApplyBenefit doesn't ask,
 * so a caller that cares must do so first. GiveAmmo and GiveStats need no ShrineBenefit and are
 * shared with other shrine code.
 */
#include "world/shrines/ShrineBenefit.h"

#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/Barter.h"
#include "items/allies/CompanionItem.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "world/quests/Bloodthirst.h"

RECORD(ShrineBenefit, benefitType, amount, appliesToAllGuns, statMods, rngString, rngWeight, targetItemID,
       TurkeyCompanionForCompanionShrine, IsRNGChest);

bool ShrineBenefit::IsOfUse(const PlayerController& player) const {
    switch (benefitType) {
        case BenefitType::HEALTH: return Barter::IsHealingOfUse(player);
        case BenefitType::AMMO_PERCENTAGE:
            return appliesToAllGuns ? std::ranges::any_of(player.inventory->AllGuns(),
                                                          [](const Gun* gun) { return Barter::IsAmmoOfUse(gun); })
                                    : Barter::IsAmmoOfUse(player.CurrentGun());
        case BenefitType::CLEANSE_CURSE: return PlayerStats::GetTotalCurse() > 0;
        case BenefitType::SPAWN_CHEST:
        case BenefitType::COMPANION: return !Barter::AreTreasuresKeptBack();
        case BenefitType::SPECIFIC_ITEM: {
            const PickupObject* item = PickupObjectDatabase::GetById(targetItemID);
            // An unknown ID is of no use, and ApplyBenefit gives nothing for it either.
            return item && Barter::IsOfUse(*item, player);
        }
        case BenefitType::BLOODTHIRST: return !player.GetComponent<Bloodthirst>();
        default: return true;
    }
}

void ShrineBenefit::ApplyBenefit(PlayerController* interactor) const {
    PlayerController& player = *interactor;
    HealthHaver& health = *player.healthHaver();
    // Rounded, with halves going to the even number by default, so 2.5 gives 2. Healing and armour
    // use the amount as it is.
    const int count = static_cast<int>(std::nearbyint(amount));
    switch (benefitType) {
        case BenefitType::MONEY:
            player.carriedConsumables.SetCurrency(player.carriedConsumables.Currency() + count);
            break;
        case BenefitType::HEALTH:
            // IsOfUse says no to the unhurt, so the blank reaches them only if the caller went on
            // regardless. It is one blank, whatever the amount.
            if (Barter::IsHealingOfUse(player))
                health.ApplyHealing(amount);
            else
                player.SetBlanks(player.Blanks() + 1);
            break;
        case BenefitType::ARMOR: health.SetArmor(health.Armor() + amount); break;
        case BenefitType::BLANK: player.SetBlanks(player.Blanks() + count); break;
        case BenefitType::KEY:
            player.carriedConsumables.SetDuzEvudirs(player.carriedConsumables.DuzEvudirs() + count);
            break;
        case BenefitType::AMMO_PERCENTAGE: Refill(player); break;
        case BenefitType::STATS:
            GiveStats(player, statMods);
            Barter::PayForHearts(player, statMods);
            break;
        case BenefitType::CLEANSE_CURSE: {
            // The lower of the two, so the modifier is at least as large as the total curse. With
            // a total of 5 and an amount of -2 it is -5; with a total of 3 and an amount of -4 it
            // is -4.
            const float relief = std::min(amount, -static_cast<float>(PlayerStats::GetTotalCurse()));
            GiveStats(player,
                      {StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, relief)});
            break;
        }
        case BenefitType::SPAWN_CHEST: SpawnChest(player); break;
        case BenefitType::SPECIFIC_ITEM:
            if (PickupObject* item = PickupObjectDatabase::GetById(targetItemID))
                LootEngine::GivePrefabToPlayer(item->gameObject(), interactor);
            break;
        case BenefitType::COMPANION: GiveCompanion(player); break;
        case BenefitType::BLOODTHIRST:
            // Checked here too, because nothing obliges the caller to ask IsOfUse, and a player
            // should carry this component once.
            if (!player.GetComponent<Bloodthirst>()) player.gameObject()->AddComponent<Bloodthirst>();
            break;
    }
}

// Rounds down from the gun's full load: a share of 0.5 of 25 gives 12. When that comes to nothing,
// the share is taken of the rounds the gun holds, and if that too is under one, as with 0.1 of 5
// and then of 3, the gun gets a single round. Whether the gun can gain ammo is left to the caller.
void ShrineBenefit::GiveAmmo(Gun& gun, float share, GameObject* source) {
    int rounds = Mathf::FloorToInt(share * static_cast<float>(gun.AdjustedMaxAmmo()));
    if (rounds < 1) {
        Audio::Post("Play_OBJ_ammo_pickup_01", source);
        rounds = Mathf::FloorToInt(share * static_cast<float>(gun.CurrentAmmo()));
        if (rounds < 1) {
            Log::Error("Shrine is attempting to give negative ammo!");
            rounds = 1;
        }
    }
    gun.GainAmmo(rounds);
}

// Each call adds to what the player has, so giving the same list twice counts twice. The stats are
// recalculated once, after the last modifier is in place, and even for an empty list.
void ShrineBenefit::GiveStats(PlayerController& player, const std::vector<Ref<StatModifier>>& modifiers) {
    for (const StatModifier* modifier : modifiers)
        player.ownerlessStatModifiers.push_back(
            StatModifier::Create(modifier->statToBoost, modifier->modifyType, modifier->amount));
    player.stats->RecalculateStats(&player);
}

void ShrineBenefit::Refill(PlayerController& player) const {
    player.ResetZevorararClipCapacity();
    if (!appliesToAllGuns) {
        Gun* gun = player.inventory->CurrentGun();
        // An empty hand or a gun that can't gain ammo gets nothing, without an error.
        if (gun && gun->CanGainAmmo) GiveAmmo(*gun, amount, player.gameObject());
        return;
    }
    for (Gun* gun : player.inventory->AllGuns())
        if (gun->CanGainAmmo) GiveAmmo(*gun, amount, player.gameObject());
}

void ShrineBenefit::SpawnChest(PlayerController& player) const {
    // Expects the player to be in a room, on which the chest's place and its minimap icon depend.
    RoomHandler* room = player.CurrentRoom();
    RewardManager& rewards = *GameManager::Instance()->RewardManager();
    const IntVector2 place =
        room->GetBestRewardLocation({2, 3}, RoomHandler::RewardLocationStyle::CameraCenter, true) + IntVector2(0, 2);
    Chest* chest = IsRNGChest ? rewards.SpawnTotallyRandomChest(place)
                              : rewards.SpawnRewardChestAt(place, -1, PickupObject::ItemQuality::EXCLUDED);
    if (chest) chest->RegisterChestOnMinimap(room);
}

void ShrineBenefit::GiveCompanion(PlayerController& player) const {
    GameStatsManager& stats = *GameStatsManager::Instance();
    const RewardManager& rewards = *GameManager::Instance()->RewardManager();
    // Counted before it is read below, so the first visit sees 1 and the second 2.
    stats.RegisterStatChange(TrackedStats::TIMES_COMPANION_SHRINED, 1);
    auto* item =
        LootEngine::GetItemOfTypeAndQuality<CompanionItem>(PickupObject::ItemQuality::A, rewards.ItemsLootTable, true);
    // The first visit keeps the item of quality A chosen above. The second sets the flag and swaps
    // the item for TurkeyCompanionForCompanionShrine. The third keeps the chosen one again, though
    // the flag is set on each visit from the second on.
    const float times = stats.GetPlayerStatValue(TrackedStats::TIMES_COMPANION_SHRINED);
    if (times >= 2) stats.SetFlag(TombrelFlags::ITEMSPECIFIC_TURKEY, true);
    if (times == 2) item = As<CompanionItem>(PickupObjectDatabase::GetById(TurkeyCompanionForCompanionShrine));
    // In a rainbow run the visit still counts and may set the flag, but the player finds a note
    // instead of a companion.
    if (stats.IsRainbowRun())
        LootEngine::SpawnZevoraNote(rewards.ZevoraNoteOtherSource,
                                    Vector2(player.transform()->Position()) + Vector2(0, -0.5f), player.CurrentRoom(),
                                    true);
    else if (item)
        LootEngine::GivePrefabToPlayer(item->gameObject(), &player);
}

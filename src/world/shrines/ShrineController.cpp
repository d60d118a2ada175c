/*
 * Applies a fixed set of gifts and losses, read from the shrine's fields, to the player who
 * accepts. OneTimeShrine leads the conversation and calls CanBeUsed and then DoShrineEffect, which
 * works through health, consumables, the gun and the stats in turn. After that the shrine gives up
 * its minimap icon.
 */
#include "actors/HealthHaver.h"
#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/audio/Audio.h"
#include "items/Barter.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/EncounterTrackable.h"
#include "world/shrines/ShrineBenefit.h"
#include "world/shrines/ShrineCost.h"
#include "world/shrines/TalkingShrine.h"

// A shrine that changes a player in a fixed way.
class ShrineController : public OneTimeShrine {
public:
    int healthToGive = 0;  // negative to take
    int armorToGive = 0;
    int moneyToGive = 0;
    // A share despite its name, passed whole to GiveAmmo, so 2 asks for twice the gun's full load.
    int ammoPercentageToReplenish = 0;  // 1 fills every gun
    bool takesCurrentGun = false;
    bool appliesStatChanges = false;
    std::vector<Ref<StatModifier>> statModifiers;
    bool cleansesCurse = false;

    void ConfigureOnPlacement(RoomHandler* room) override {
        // The base stores the room, which both calls below need.
        OneTimeShrine::ConfigureOnPlacement(room);
        HangLanterns();
        RegisterMinimapIcon();
    }

protected:
    bool CanBeUsed(PlayerController& player) const override { return !takesCurrentGun || Barter::CanSpareGun(player); }
    void DoShrineEffect(PlayerController* player) override {
        // Time passes between the question and the answer, so the gun may no longer be one that
        // the player can spare. The conversation doesn't reopen the shrine once it has called this
        // method, so a refusal has to do it here.
        if (!CanBeUsed(*player)) return BecomeUsableAgain();
        Audio::Post("Play_OBJ_shrine_accept_01", gameObject());
        ChangeHealth(*player);
        GiveConsumables(*player);
        if (takesCurrentGun) player->inventory->DestroyCurrentGun();
        ChangeStats(*player);
        PlayEffectOn(player);
        Transform* parent = transform()->Parent();
        if (auto* encounter = parent ? parent->GetComponent<EncounterTrackable>() : nullptr)
            encounter->ForceDoNotification(MinimapIconSprite());
        // Comes after the notification, which takes its picture from the icon.
        GetRidOfMinimapIcon();
    }

private:
    void ChangeHealth(PlayerController& player) {
        HealthHaver& health = *player.healthHaver();
        if (healthToGive > 0) {
            Audio::Post("Play_OBJ_med_kit_01", gameObject());
            health.ApplyHealing(static_cast<float>(healthToGive));
        } else if (healthToGive < 0) {
            ShrineCost::Hurt(player, static_cast<float>(-healthToGive));
        }
        if (armorToGive > 0) health.SetArmor(health.Armor() + static_cast<float>(armorToGive));
    }

    void GiveConsumables(PlayerController& player) {
        if (moneyToGive > 0) {
            Audio::Post("Play_OBJ_item_purchase_01", gameObject());
            player.carriedConsumables.SetCurrency(player.carriedConsumables.Currency() + moneyToGive);
        }
        if (ammoPercentageToReplenish > 0)
            for (Gun* gun : player.inventory->AllGuns())
                ShrineBenefit::GiveAmmo(*gun, static_cast<float>(ammoPercentageToReplenish), gameObject());
    }

    void ChangeStats(PlayerController& player) const {
        if (appliesStatChanges) ShrineBenefit::GiveStats(player, statModifiers);
        if (!cleansesCurse) return;
        // Read after the modifiers above are in force, so any curse they add goes too: 3 with 1
        // added is read as 4, and -4 is given.
        const float curse = player.stats->GetStatValue(PlayerStatsStatType::Curse);
        ShrineBenefit::GiveStats(
            player, {StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, -curse)});
    }
};
CLASS(ShrineController, OneTimeShrine, healthToGive, armorToGive, moneyToGive, ammoPercentageToReplenish,
      takesCurrentGun, appliesStatChanges, statModifiers, cleansesCurse);

// Items that fire blanks when their holder is hit, and that no other code names.
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"

namespace {
// A blank goes off in place of the wound, as long as there is one.
class AutoblankVestItem : public PassiveItem {
public:
    int ElderBlankID = -1;  // an active item that fires blanks, and is asked first

    void EnableEffect(PlayerController* player) override {
        Subscribe<&AutoblankVestItem::HandleEffect>(player->healthHaver()->ModifyDamage);
    }

private:
    PlayerItem* ReadyElderBlank() const {
        for (PlayerItem* item : m_owner->activeItems)
            if (item && item->PickupObjectId == ElderBlankID && !item->IsOnCooldown()) return item;
        return nullptr;
    }

    void HandleEffect(HealthHaver* source, HealthHaver::ModifyDamageEventArgs& args) {
        if (args.ModifiedDamage <= 0 || !source->IsVulnerable() || !m_owner) return;
        if (PlayerItem* elderBlank = ReadyElderBlank()) {
            source->TriggerInvulnerabilityPeriod();
            m_owner->ForceBlank();
            elderBlank->ForceApplyCooldown(m_owner);
        } else if (m_owner->Blanks() > 0 && !m_owner->IsFalling()) {
            source->TriggerInvulnerabilityPeriod();
            m_owner->ForceConsumableBlank();
        } else {
            return;
        }
        args.ModifiedDamage = 0;
    }
};
CLASS(AutoblankVestItem, PassiveItem, ElderBlankID);

// Wounds set off a blank and give all guns some ammunition.
class BlankPersonalityItem : public PassiveItem {
public:
    float ReturnAmmoToAllGunsPercentage = 5;

    void EnableEffect(PlayerController* player) override {
        Subscribe<&BlankPersonalityItem::HandleDamageReceived>(player->OnReceivedDamage);
    }

private:
    void HandleDamageReceived(PlayerController* player) {
        player->ForceBlank();
        if (ReturnAmmoToAllGunsPercentage <= 0 || !player->inventory) return;
        for (Gun* gun : player->inventory->AllGuns())
            if (gun && !gun->InfiniteAmmo() && gun->CanGainAmmo)
                gun->GainAmmo(static_cast<int>(
                    std::ceil(ReturnAmmoToAllGunsPercentage * static_cast<float>(gun->AdjustedMaxAmmo()) * 0.01f)));
    }
};
CLASS(BlankPersonalityItem, PassiveItem, ReturnAmmoToAllGunsPercentage);
}  // namespace

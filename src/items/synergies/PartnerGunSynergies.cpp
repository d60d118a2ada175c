// Guns that belong together.
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/PickupObjectDatabase.h"

namespace {
// Its place in the inventory, or -1.
int IndexOfGun(const PlayerController& player, int gunID, bool hasAmmo = false) {
    // The index is a position at this moment; removing guns can move the rest, so it has to be
    // used before the inventory changes. With several copies the first match counts, and hasAmmo
    // passes over empty ones.
    const std::vector<Ref<Gun>>& guns = player.inventory->AllGuns();
    for (int i = 0; i < static_cast<int>(guns.size()); ++i)
        if (guns[i]->PickupObjectId == gunID && (!hasAmmo || guns[i]->CurrentAmmo() > 0)) return i;
    return -1;
}

// Two guns become a third as soon as one player has both, and this one in hand.
class GunMergeSynergyProcessor : public Component {
public:
    int OtherGunID = 0;
    int MergeGunID = 0;

    void EachFrame() override {
        Gun* gun = GetComponent<Gun>();
        auto* player = As<PlayerController>(gun->CurrentOwner());
        int other = player ? IndexOfGun(*player, OtherGunID) : -1;
        if (other < 0) return;
        // The partner is held by Ref, because its index need not hold any more once guns are
        // destroyed.
        Ref<Gun> partner = player->inventory->AllGuns()[other];
        if (gun->PreventSaveSerialization || partner->PreventSaveSerialization) return;  // one is only lent
        player->inventory->DestroyGun(partner);
        player->inventory->DestroyGun(gun);
        LootEngine::TryGiveGunToPlayer(PickupObjectDatabase::GetById(MergeGunID)->gameObject(), player, true);
    }
};
CLASS(GunMergeSynergyProcessor, Component, OtherGunID, MergeGunID);

// With the last shot of a clip the player draws the partner, which is loaded.
class ReloadSwitchSynergyProcessor : public Component {
public:
    int PartnerGunID = 0;
    CustomSynergyType RequiredSynergy{};

    void WhenCreated() override {
        GetComponent<Gun>()->OnPostFired.Add<&ReloadSwitchSynergyProcessor::HandlePostFired>(this);
    }

private:
    void HandlePostFired(PlayerController* player, Gun* gun) {
        // Runs after every shot: from a clip of 6, the first five leave 5 to 1 and return here,
        // and the sixth leaves 0 and goes on.
        if (!player->HasActiveBonusSynergy(RequiredSynergy) || gun->ClipShotsRemaining() != 0) return;
        // Asks for a partner with ammo left; without one the player keeps this gun.
        int partner = IndexOfGun(*player, PartnerGunID, true);
        if (partner < 0) return;
        // Hold and LetGo belong together: a return between them would leave the hold in place.
        player->inventory->GunChangeForgiveness.Hold(this);
        player->ChangeToGunSlot(partner);
        player->inventory->AllGuns()[partner]->ForceImmediateReload();
        player->inventory->GunChangeForgiveness.LetGo(this);
    }
};
CLASS(ReloadSwitchSynergyProcessor, Component, PartnerGunID, RequiredSynergy);

// The player wields the gun and its partner at once.
class DualWieldSynergyProcessor : public Component {
public:
    CustomSynergyType SynergyToCheck{};
    int PartnerGunID = 0;

    void WhenCreated() override { m_gun = GetComponent<Gun>(); }
    void EachFrame() override { CheckStatus(); }

private:
    bool EffectValid(const PlayerController* player) const;
    bool PlayerUsingCorrectGuns() const;
    void CheckStatus();
    void AttemptActivation(PlayerController* player);
    void DisableEffect();
    // Lets a change of gun end the effect at once rather than at the next EachFrame.
    void HandleGunChanged(Gun*, Gun*, bool) { CheckStatus(); }

    Ref<Gun> m_gun;
    bool m_isCurrentlyActive = false;
    // Whose inventory was switched to dual wielding; kept so that this can be undone after the gun
    // has lost its owner.
    Ref<PlayerController> m_cachedPlayer;
};
CLASS(DualWieldSynergyProcessor, Component, SynergyToCheck, PartnerGunID);

// Both processors of a pair have to use this same text, since either may switch off what the other
// switched on.
constexpr const char* kDualWieldReason = "synergy";

bool DualWieldSynergyProcessor::EffectValid(const PlayerController* player) const {
    if (!player || !player->HasActiveBonusSynergy(SynergyToCheck) || m_gun->CurrentAmmo() == 0 ||
        player->inventory->GunLocked.Value())
        return false;
    if (m_isCurrentlyActive) {
        const Gun* second = player->CurrentSecondaryGun();
        // If the second gun is not the partner this passes, and PlayerUsingCorrectGuns judges the
        // pair; the ammo of m_gun has been tested above.
        return !second || second->PickupObjectId != PartnerGunID || second->CurrentAmmo() > 0;
    }
    int partner = IndexOfGun(*player, PartnerGunID);
    return partner >= 0 && player->inventory->AllGuns()[partner]->CurrentAmmo() > 0;
}

bool DualWieldSynergyProcessor::PlayerUsingCorrectGuns() const {
    // Either gun may be in either hand, so swapping them does not end the effect.
    auto isOfPair = [this](const Gun* gun) { return gun && (gun == m_gun || gun->PickupObjectId == PartnerGunID); };
    return m_gun->CurrentOwner() && m_cachedPlayer && m_cachedPlayer->inventory->DualWielding() &&
           m_cachedPlayer->HasActiveBonusSynergy(SynergyToCheck) && isOfPair(m_cachedPlayer->CurrentGun()) &&
           isOfPair(m_cachedPlayer->CurrentSecondaryGun());
}

void DualWieldSynergyProcessor::CheckStatus() {
    if (m_isCurrentlyActive) {
        if (!PlayerUsingCorrectGuns() || !EffectValid(m_cachedPlayer)) DisableEffect();
        return;
    }
    auto* player = As<PlayerController>(m_gun->CurrentOwner());
    if (!player) return;
    // The partner may have begun.
    const Gun* current = player->CurrentGun();
    // Then this side joins the pairing without switching anything and hooks no GunChanged;
    // EachFrame does its checking.
    if (player->inventory->DualWielding() && player->CurrentSecondaryGun() == m_gun && current &&
        current->PickupObjectId == PartnerGunID) {
        m_cachedPlayer = player;
        m_isCurrentlyActive = true;
    } else {
        AttemptActivation(player);
    }
}

void BringToHand(GunInventory& inventory, int gunID) {
    // The bound ends the search after as many changes as there are guns: with 4 guns at most 4,
    // even if the ID is not there. The current gun must not be null.
    for (size_t i = 0; i < inventory.AllGuns().size() && inventory.CurrentGun()->PickupObjectId != gunID; ++i)
        inventory.ChangeGun(1);
}

void DualWieldSynergyProcessor::AttemptActivation(PlayerController* player) {
    if (!EffectValid(player)) return;
    m_isCurrentlyActive = true;
    m_cachedPlayer = player;
    GunInventory& inventory = *player->inventory;
    inventory.SetDualWielding(true, kDualWieldReason);
    // The hands change when the partner has come to the main one; from then on it stays in the second.
    BringToHand(inventory, PartnerGunID);
    inventory.SwapDualGuns();
    // Leaves this gun in the main hand again, with the partner still in the second.
    BringToHand(inventory, m_gun->PickupObjectId);
    for (Gun* gun : {player->CurrentGun(), player->CurrentSecondaryGun()})
        if (gun && !gun->gameObject()->IsActive()) gun->gameObject()->SetActive(true);
    // Hooked last, so that the gun changes made above do not call this handler halfway through.
    player->GunChanged.Add<&DualWieldSynergyProcessor::HandleGunChanged>(this);
}

void DualWieldSynergyProcessor::DisableEffect() {
    // The flag is cleared in the test itself, so a second call returns at once.
    if (!std::exchange(m_isCurrentlyActive, false) || !m_cachedPlayer) return;
    m_cachedPlayer->inventory->SetDualWielding(false, kDualWieldReason);
    m_cachedPlayer->GunChanged.Remove<&DualWieldSynergyProcessor::HandleGunChanged>(this);
    m_cachedPlayer->stats->RecalculateStats(m_cachedPlayer);
    m_cachedPlayer = nullptr;
}
}  // namespace

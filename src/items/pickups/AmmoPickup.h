/*
 * Combines a pickup with something the player can walk up to and use, and offers its ammo rules to
 * other code as well. Pickup consumes the box, while GiveTo and SayFull are public so that the
 * same refill and the same refusal can be had without consuming it.
 */
#pragma once
#include "items/MapIcon.h"
#include "items/PickupObject.h"
#include "items/UsualInteractable.h"

class Gun;

// The numbers are written out, so reordering the names doesn't change what a stored value means.
ENUM(AmmoPickupAmmoPickupMode, ONE_CLIP = 0, FULL_AMMO = 1, SPREAD_AMMO = 2);

// A box of ammunition, for the gun in hand or for all.
class AmmoPickup : public PickupObject, public UsualInteractable {
public:
    using AmmoPickupMode = AmmoPickupAmmoPickupMode;

    AmmoPickupMode mode = AmmoPickupMode::FULL_AMMO;
    Ref<GameObject> pickupVFX;
    Ref<GameObject> minimapIcon;
    // A fraction of the gun's maximum, not a number out of 100: 0.5 gives half.
    float SpreadAmmoCurrentGunPercent = 0.5f;
    // Also applies to all guns of a partner in local coop.
    float SpreadAmmoOtherGunsPercent = 0.2f;
    bool AppliesCustomAmmunition = false;

    bool PickedUp() const { return m_pickedUp; }
    void Pickup(PlayerController* player) override;
    // Only the ammo, with a notification that shows the picture.
    void GiveTo(PlayerController* player, Gun* gun, const spkBaseSprite* picture) const;
    // Called on pickup and again on destruction.
    void GetRidOfMinimapIcon() { m_mapIcon.Hide(); }
    // Over the player, and what he stands before.
    static void SayFull(PlayerController* interactor, const spkBaseSprite& thing);

    float GetDistanceToPoint(Vector2 point) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    // True for a box that lies about or is registered in the player's current room.
    bool Invites(PlayerController* player) const override;
    float OutlineDistance() const override { return 0.1f; }
    bool HasBlackOutline() const override { return true; }
    void Refill(Gun* gun) const;
    void SpreadAmmo(PlayerController* player, Gun* gun, const spkBaseSprite* picture) const;
    void GiveShare(PlayerController* player, const Gun* except) const;
    void Notify(const std::string& description, const spkBaseSprite* picture) const;

    // Set by Pickup just before the box is destroyed, and not cleared again.
    bool m_pickedUp = false;
    MapIcon m_mapIcon;
};

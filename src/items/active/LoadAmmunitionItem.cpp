/*
 * Gives the gun in the user's hand a fresh copy of some ammunition, tints its shots, and carries
 * what is left of it through a saved run. Using the item and restoring it both go through Load,
 * which also remembers copy and gun. Only the latest loading is remembered, so only that one is
 * saved.
 */
#include "combat/guns/ActiveAmmunitionData.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "items/active/PlayerItem.h"
#include "player/PlayerController.h"

namespace {
// Loads better ammunition into the gun in its user's hand, for some shots.
class LoadAmmunitionItem : public PlayerItem {
public:
    Ref<ActiveAmmunitionData> ammunition;
    Color tint = Color::White();  // of its shots

    // A ray has no shots.
    bool CanBeUsed(PlayerController* user) override {
        const Gun* gun = user->CurrentGun();
        // The null check has to come first, since an empty hand has no module to ask.
        return gun && gun->DefaultModule()->shootStyle != ProjectileModuleShootStyle::Beam &&
               PlayerItem::CanBeUsed(user);
    }

protected:
    void DoEffect(PlayerController* user) override {
        // Asked again because a partner's copy skips CanBeUsed: MayBeUsed only wants him to be in
        // a room.
        if (!user->CurrentGun()) return;
        Load(*user->CurrentGun());
        Audio::Post("Play_OBJ_ammo_pickup_01", gameObject());
    }

    // The shots that are left, and the gun that has them.
    void MidGameSerialize(std::vector<Value>& data) override {
        PlayerItem::MidGameSerialize(data);
        // Without a loaded gun this writes 0 and -1, and the 0 makes MidGameDeserialize stop
        // early.
        data.emplace_back(m_loaded && m_gun ? m_loaded->ShotsRemaining : 0);
        data.emplace_back(m_gun ? m_gun->PickupObjectId : -1);
    }
    void MidGameDeserialize(const std::vector<Value>& data) override {
        PlayerItem::MidGameDeserialize(data);
        if (data.size() < 2 || data[0].IsNone() || data[0].AsInt() <= 0 || !LastOwner) return;
        for (const Ref<Gun>& gun : std::vector(LastOwner->inventory->AllGuns()))
            if (gun->PickupObjectId == data[1].AsInt()) {
                // Load comes first, as it makes a new copy with its own count. The saved number
                // then replaces that count: with 7 saved, the gun goes on with 7.
                Load(*gun);
                m_loaded->ShotsRemaining = static_cast<int>(data[0].AsInt());
                return;
            }
    }

private:
    void Load(Gun& gun) {
        // ShotsRemaining and the tint handler belong to one loading, so they go on a copy and
        // leave the configured ammunition as it is.
        m_loaded = As<ActiveAmmunitionData>(CopyOf(ammunition));
        m_loaded->OnAmmoModification.Add<&LoadAmmunitionItem::Tint>(this);
        gun.RegisterNewCustomAmmunition(m_loaded);
        m_gun = &gun;
    }
    void Tint(Projectile* projectile, Gun*) { projectile->AdjustPlayerProjectileTint(tint, 1); }

    Ref<ActiveAmmunitionData> m_loaded;
    Ref<Gun> m_gun;
};
CLASS(LoadAmmunitionItem, PlayerItem, ammunition, tint);
}  // namespace

#include "combat/guns/ActiveAmmunitionData.h"
#include "combat/guns/Gun.h"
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

    bool CanBeUsed(PlayerController* user) override { return user->CurrentGun() && PlayerItem::CanBeUsed(user); }

protected:
    void DoEffect(PlayerController* user) override {
        if (!user->CurrentGun()) return;
        Ref<ActiveAmmunitionData> loaded = As<ActiveAmmunitionData>(CopyOf(ammunition));
        loaded->OnAmmoModification.Add<&LoadAmmunitionItem::Tint>(this);
        user->CurrentGun()->RegisterNewCustomAmmunition(loaded);
        Audio::Post("Play_OBJ_ammo_pickup_01", gameObject());
    }

private:
    void Tint(Projectile* projectile, Gun*) { projectile->AdjustPlayerProjectileTint(tint, 1); }
};
CLASS(LoadAmmunitionItem, PlayerItem, ammunition, tint);
}  // namespace

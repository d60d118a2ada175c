#pragma once
#include "combat/guns/GunClass.h"
#include "core/OverridableBool.h"
#include "engine/core/Dictionary.h"

class GameActor;
class Gun;
class PlayerController;

// The guns that an actor carries, one of them in hand, and a second one while it wields two.
class GunInventory : public Object {
public:
    static constexpr const char* First_Have_Two_Guns_Key = "First_Have_Two_Guns_1";

    explicit GunInventory(GameActor* owner);

    GameActor* Owner() const { return m_owner; }
    // In the order in which they were acquired.
    const std::vector<Ref<Gun>>& AllGuns() const { return m_guns; }
    int maxGuns = -1;  // 0 or less for any number
    // Without those that don't count against maxGuns.
    int GunCountModified() const;
    bool ContainsGun(int gunID) const;
    // Of the same kind as the gun, or null.
    Gun* GetOwnedCopy(const Gun* w) const;
    // How many of the class; 0 for an overridden class when overrides count.
    int ContainsGunOfClass(GunClass targetClass, bool respectsOverrides) const;
    void RegisterGunClassOverride(GunClass overridden);
    void DeregisterGunClassOverride(GunClass overridden);

    // In hand; null when ForceNoGun.
    Gun* CurrentGun() const;
    Gun* CurrentSecondaryGun() const;
    bool ForceNoGun = false;
    Event<void(Gun* previous, Gun* current, Gun* previousSecondary, Gun* currentSecondary, bool newGun)> OnGunChanged;

    // By so many places in the list, round and round.
    void ChangeGun(int amt, bool newGun = false, bool overrideGunLock = false);
    Gun* GetTargetGunWithChange(int amt) const;
    // Held by a gun, both end when it is taken away.
    OverridableBool GunLocked{false};
    OverridableBool GunChangeForgiveness{false};  // changes aren't the player's doing

    bool DualWielding() const { return m_dualWielding.Value(); }
    // On as long as one reason remains.
    void SetDualWielding(bool value, const std::string& reason);
    void SwapDualGuns();

    // Returns the carried copy, or the gun of the same kind that took the ammunition; null when it is refused.
    Gun* AddGunToInventory(Gun* gun, bool makeActive = false, bool isInit = false);
    Gun* CreateGunForAdd(Gun* gunPrototype);
    // The object remains.
    void RemoveGunFromInventory(Gun* gun);
    void DestroyGun(Gun* g);
    void DestroyCurrentGun();
    void DestroyAllGuns();

    // Once a frame: reloads guns that were put away for long enough.
    void FrameUpdate();
    // Takes a share of the ammunition of every gun.
    void HandleAmmoDrain(float percentAmmoDrain);
    void ClearAmmoDrain();

private:
    int IndexOf(const Gun* gun) const;
    int StepAfterRemoving(Gun* gun) const;
    void RememberFirstGuns(const PlayerController& player, bool isInit) const;
    void GiveFirstPickup(const Gun& prototype, Gun* gun) const;
    static void FireWithoutCharge(Gun* gun);

    Ref<GameActor> m_owner;
    std::vector<Ref<Gun>> m_guns;
    std::vector<float> m_perGunDrainData;  // in the same order
    Dictionary<Ref<Gun>, float> m_gunStowedTime;
    Dictionary<Ref<Gun>, Ref<Gun>> m_heldBefore;  // when a gun came to hand at once
    Ref<Gun> m_currentGun;
    Ref<Gun> m_currentSecondaryGun;
    OverridableBool m_dualWielding{false};
    std::vector<GunClass> m_gunClassOverrides;
};

#pragma once
#include "combat/guns/GunInterfaces.h"
#include "engine/Core.h"

class GameActor;
class PlayerController;
enum class CustomSynergyType : int;

// Breaks the gun when its holder is hurt while it is in hand. Ammunition mends it. Some carry their holder through the
// air as long as they are whole.
class OnGunDamagedModifier : public Component, public IGunInheritable {
public:
    std::string BrokenAnimation;  // the looks stay when it is empty
    bool DepleteAmmoOnDamage = false;
    bool NondepletedGunGrantsFlight = false;
    bool DisableHandsOnDepletion = false;
    bool PreventDepleteWithSynergy = false;
    CustomSynergyType PreventDepleteSynergy{};

    bool Broken() const { return m_gunBroken; }
    void SetBroken(bool value) { m_gunBroken = value; }
    // Its player has no other gun: he keeps it in hand, and it is mended after a while.
    bool IsKept() const;

    void InheritData(Gun* sourceGun) override;
    void MidGameSerialize(std::vector<Value>& data, int dataIndex) override;
    void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) override;

    void Break();
    void ResetGunAmmo();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override { OnGunDroppedOrDestroyed(); }

private:
    void CacheLooks();
    void SetBrokenAnims();
    void RestoreLooks();
    bool IsProtected(const PlayerController& player) const;
    void Mend();
    Routine FrameDelayedProcessing(Ref<PlayerController> player);
    void CheckFlightStatus(const Gun* currentGun);

    void OnGunInitialized(GameActor* actor);
    void OnGunDroppedOrDestroyed();
    void HandleAmmoChanged(PlayerController* player, Gun* ammoGun);
    void OnReceivedDamage(PlayerController* player);
    void HandleGunChanged(Gun* previous, Gun* current, bool isNew);

    Ref<Gun> m_gun;
    Ref<PlayerController> m_playerOwner;
    // The gun's own.
    std::string m_cachedIdleAnimation;
    std::string m_cachedEmptyAnimation;
    std::string m_cachedChargeAnimation;
    std::string m_cachedIntroAnimation;
    int m_cachedDefaultID = -1;
    bool m_hasAwoken = false;
    bool m_gunBroken = false;
    int m_lastFramePlayerHadSynergy = -1;
};

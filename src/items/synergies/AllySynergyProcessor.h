#pragma once
#include "items/synergies/SynergyProcessor.h"

enum class CustomSynergyType : int;

// Gives the player who has the gun or item somebody at his side while a synergy is active, anew on each floor.
class AllySynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    bool RequiresNoSynergy = false;  // always then

    void EachFrame() override;
    void WhenDisabled() override { DeactivateSynergy(); }
    void WhenDestroyed() override { DeactivateSynergy(); }

protected:
    virtual PlayerController* Holder() const { return Owner(); }
    // May be null.
    virtual GameObject* CreateAlly(PlayerController* owner) = 0;

    bool IsDue(const PlayerController* holder) const;
    void DeactivateSynergy();

    bool m_active = false;
    Ref<GameObject> m_extantAlly;
    Ref<PlayerController> m_cachedPlayer;

private:
    void ActivateSynergy(PlayerController* player);
    void HandleNewFloor(PlayerController* player);
    void DestroyAlly();
};

#pragma once
#include "items/synergies/AllySynergyProcessor.h"

class PlayerItem;

// Brings a companion along.
class CompanionSynergyProcessor : public AllySynergyProcessor {
public:
    bool PersistsOnDisable = false;  // it stays while the gun is put away
    std::string CompanionGuid;
    bool PreventRespawnOnFloorLoad = false;  // then none comes

    Ref<PlayerController> ManuallyAssignedPlayer;  // goes before who has the item
    GameObject* ExtantCompanion() const { return m_extantAlly; }

    void WhenCreated() override;
    void WhenDisabled() override;

protected:
    PlayerController* Holder() const override;
    GameObject* CreateAlly(PlayerController* owner) override;

private:
    static FreeRoutine HandleDisabled(Ref<CompanionSynergyProcessor> processor, Ref<PlayerController> player);

    Ref<PlayerItem> m_activeItem;
};

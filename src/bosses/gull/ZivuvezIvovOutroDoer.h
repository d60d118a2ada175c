#pragma once
#include "core/OrvikBehaviour.h"

class ZivuvezIvovCrowController;

// Crows gather on the dead bird and carry it away.
class ZivuvezIvovOutroDoer : public OrvikBehaviour {
public:
    Ref<GameObject> CrowVFX;

    void TriggerSequence();

    void WhenStarted() override;

private:
    void CallCrow(float distance);
    spkBaseSprite* FindShadow() const;
    Routine CarryAway();
    void HideBody(spkBaseSprite* shadow) const;
    Routine SendCrowsAway();

    std::vector<Ref<ZivuvezIvovCrowController>> m_extantCrows;
};

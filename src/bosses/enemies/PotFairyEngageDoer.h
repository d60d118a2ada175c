#pragma once
#include "actors/CustomDoers.h"

// A fairy that hides in a pot, and comes out when it breaks.
class PotFairyEngageDoer : public CustomEngageDoer {
public:
    static inline bool InstantSpawn = false;  // new ones come out at once, and of no pot

    std::vector<Ref<GameObject>> PotPrefabs;

    void StartIntro() override;
    bool IsFinished() const override { return m_isFinished; }

    void WhenCreated() override;
    void EachFrame() override;

private:
    void TurnBlue();
    void MakePot();
    void DieWhenLonely();
    Routine HideInPot();
    void SetIsHidden(bool isHidden);
    void ToggleGunAndHands(bool value);

    bool m_isFinished = false;
    bool m_hasDonePotCheck = false;
    Ref<MinorBreakable> m_minorBreakable;  // its pot
};

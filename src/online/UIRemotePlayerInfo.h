#pragma once
#include "engine/Core.h"

class Label;

// Shows how the other player is, below his name.
class UIRemotePlayerInfo : public Component {
public:
    Ref<GameObject> counts;
    Ref<Label> wayBack;  // in their place while the other one is a ghost
    Ref<Label> hpCount, noHpCount, armorCount, blankCount;

    // Null before it was made.
    static UIRemotePlayerInfo* Instance() { return s_instance; }

    // Also gives the other player's copy this health, armour and blanks.
    void UpdateShow(float maxHp, float hpCount, int armorCount, int blankCount);

    void WhenCreated() override { s_instance = this; }
    void EachFrame() override;

private:
    static inline Ref<UIRemotePlayerInfo> s_instance;
};

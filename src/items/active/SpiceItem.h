#pragma once
#include "items/active/PlayerItem.h"

// Makes the player better and worse, and itself harder to avoid.
class SpiceItem : public PlayerItem {
public:
    std::vector<Ref<StatModifier>> FirstTimeStatModifiers;
    std::vector<Ref<StatModifier>> SecondTimeStatModifiers;
    std::vector<Ref<StatModifier>> ThirdTimeStatModifiers;
    std::vector<Ref<StatModifier>> FourthAndBeyondStatModifiers;

    static inline float ONE_SPICE_WEIGHT = 0.1f;
    static inline float TWO_SPICE_WEIGHT = 0.3f;
    static inline float THREE_SPICE_WEIGHT = 0.5f;
    static inline float FOUR_PLUS_SPICE_WEIGHT = 0.8f;
    // For loot, as a part of the weight of everything else.
    static float GetSpiceWeight(int spiceCount);

protected:
    void DoEffect(PlayerController* user) override;
};

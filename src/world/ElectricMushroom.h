#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"

class spkSpriteAnimator;

// Discharges when it is walked on, and its neighbours with it.
class ElectricMushroom : public DungeonPlaceableBehaviour {
public:
    std::vector<std::string> ValidIdleAnims;
    std::vector<std::string> ValidHitAnims;
    float MinEmissive = 10;
    float MaxEmissive = 30;
    float PulsesPerSecond = 1;
    float DamageToEnemies = 6;
    Ref<spkSpriteAnimator> ElectrifyVFX;
};

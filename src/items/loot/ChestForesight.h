#pragma once
#include "engine/Core.h"

class Chest;
class HologramDoer;
class PlayerController;

// Shows as a hologram what lies in the closed chest that is nearest to a player.
class ChestForesight {
public:
    void Update(PlayerController* owner, HologramDoer* hologram);

private:
    Ref<Chest> m_lastPredictedChest;
};

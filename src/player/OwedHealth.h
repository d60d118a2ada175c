#pragma once
#include "engine/Core.h"

class PlayerController;

// Stands while somebody is healed or brought back to life only in a moment: a potion is being drunk, a ghost takes on
// its body. The run is saved as if he were well already.
class OwedHealth {
public:
    static constexpr float kAll = std::numeric_limits<float>::max();

    explicit OwedHealth(const PlayerController* player, float hearts = kAll);
    ~OwedHealth();
    OwedHealth(const OwedHealth&) = delete;

    // With that which he has.
    static float HealthOf(const PlayerController& player);
    static float ArmorOf(const PlayerController& player);

private:
    Ref<const PlayerController> m_player;
    float m_hearts;
    static inline std::vector<const OwedHealth*> s_all;
};

#pragma once
#include <string>

class PlayerController;
class SpeculativeRigidbody;

// What falls on those who stand below a hammer or in a press. Players lose half a heart.
struct CrushingBlow {
    float damageToEnemies;
    float knockbackForcePlayers;
    float knockbackForceEnemies;
    std::string sourceName;
    bool (*sparesPlayer)(const PlayerController& player) = nullptr;

    // Whoever overlaps the body is pushed away from its middle, and may then leave it.
    void Strike(SpeculativeRigidbody* body) const;
};

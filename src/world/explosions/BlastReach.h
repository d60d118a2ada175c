#pragma once
#include "engine/Core.h"

class HealthHaver;
class PlayerController;
class SpeculativeRigidbody;

// How an explosion meets one body: the way there, and how far its hit box is.
struct BlastReach {
    Vector2 direction;
    float distance = 0;

    static BlastReach Of(const HealthHaver& holder, SpeculativeRigidbody* body, Vector2 center);
};

// Helmets let only explosions through that are very near.
bool IsSavedByHelmet(const PlayerController* player, float distance, float radius);
// What explosions are called on the game over screen.
std::string ExplosionName();

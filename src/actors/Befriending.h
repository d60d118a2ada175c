#pragma once
#include "engine/Core.h"

class AIActor;
class GameActorEffect;

// Makes an enemy a friend for good. No room waits until he is beaten.
struct Befriending {
    static bool IsPossible(const AIActor& enemy);
    static void Do(AIActor& enemy, GameActorEffect* charm);
};

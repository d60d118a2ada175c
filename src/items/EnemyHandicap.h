#pragma once
#include "engine/Core.h"

// What items take from all enemies while somebody holds them.
struct EnemyHandicap {
    static void SlowBullets(const Object* item, float factor);
    static void LetBulletsGo(const Object* item);
    static void Weaken(const Object* item, float factor);
    static void LetGrowStrong(const Object* item);
};

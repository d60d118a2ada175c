#pragma once
#include <vector>

class GameActorEffect;
class Projectile;

// One of the effects that a shot may have on whom it hits.
struct HitEffect {
    GameActorEffect* effect;
    float chance;           // of a single hit
    bool buildsUp = false;  // a beam adds to it all the time, without chance
    bool isOfShot = false;  // it goes on from the shot that has hit
};

// Those that the shot has, in the order in which chance decides about them. Stunning isn't among them.
std::vector<HitEffect> HitEffectsOf(const Projectile& shot);

#pragma once
#include <string>
#include <vector>

class Gun;
class PlayerController;

struct ToldModule {
    bool isReady = true;
    bool needsReload = false;
    int shotsFired = 0;  // of the clip, and of the burst
    int shotsOfBurst = 0;
    float chargeTime = 0;
};

// How a gun stands when its player pulls, holds or lets go of the trigger, and how long that frame of his is. His
// partner's copy does the same from there, and so fires what he fires, in frames of any length.
struct ToldGun {
    float frameTime = 0;
    bool isSecond = false;  // of two in hand
    int ammo = 0;
    float recharge = 0;  // by damage, that is left
    std::vector<ToldModule> modules;

    static ToldGun Of(const Gun& gun);
    // Makes the copy in the same hand stand so, and gives it; null for none.
    Gun* CopyOf(const PlayerController& player) const;
};

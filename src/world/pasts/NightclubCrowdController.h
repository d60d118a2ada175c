#pragma once
#include "engine/Core.h"

class BeamController;
class Projectile;
class spkSprite;

// Dancers, who run at the first shot that is fired once the players have come into the club.
class NightclubCrowdController : public Component {
public:
    std::vector<Ref<Transform>> Dancers;
    std::vector<Ref<spkSprite>> DanceFloors;

    Event<void()> OnPanic;

    void Panic();
    void WhenStarted() override { StartRoutine(WaitForPlayers()); }
    void WhenDestroyed() override { Listen(false); }

private:
    Routine WaitForPlayers();
    void Listen(bool value);
    void HandleProjectile(Projectile*, float) { Panic(); }
    void HandleBeam(BeamController*) { Panic(); }
    Routine LetDancersRun();
    Routine PutOutFloors();
    void SetFloorPower(float power) const;

    bool m_departed = false;
};

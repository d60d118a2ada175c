#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"

// A ladder to a certain place of the floor, usually its entrance. Online only the host climbs, and takes the other
// player along.
class UsableBasicWarp : public OrvikBehaviour, public UsualInteractable {
public:
    bool IsRatTrapdoorLadder = false;  // to the rat's trapdoor
    bool IsHelicopterLadder = false;   // into the boss's room

    Routine HandleWarpCooldown(Ref<PlayerController> player);

    float GetDistanceToPoint(Vector2 point) override;
    void Interact(PlayerController* interactor) override;
    void WhenStarted() override;

private:
    // Nothing when the floor has no such place.
    std::optional<Vector2> FindDestination() const;

    bool m_justWarped = false;
};

#pragma once
#include "core/OrvikBehaviour.h"
#include "items/UsualInteractable.h"

// A ladder to a certain place of the floor, usually its entrance. Online only the host climbs, and takes the other
// player along. To the black market each may have come alone: whoever is alone there climbs by himself.
class UsableBasicWarp : public OrvikBehaviour, public UsualInteractable {
public:
    bool IsRatTrapdoorLadder = false;  // to the rat's trapdoor
    bool IsHelicopterLadder = false;   // into the boss's room

    Routine HandleWarpCooldown(Ref<PlayerController> player);
    // Online: whether the partner's climb takes this peer's player along.
    bool TakesAlong(const PlayerController* player) const;

    float GetDistanceToPoint(Vector2 point) override;
    void Interact(PlayerController* interactor) override;
    void WhenStarted() override;

private:
    bool IsInBlackMarket() const;
    // Whether the host leads.
    bool IsLedByPartner() const;
    // Nothing when the floor has no such place.
    std::optional<Vector2> FindDestination() const;

    bool m_justWarped = false;
};

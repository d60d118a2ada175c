#pragma once
#include "world/elevators/ElevatorController.h"

// Brings the players to a floor, and leaves when they have walked away.
class ElevatorArrivalController : public ElevatorController {
public:
    Ref<SpeculativeRigidbody> elevatorCollider;
    std::vector<Ref<GameObject>> poofObjects;

    // Once for all players.
    void DoArrival(PlayerController* player, float initialDelay);
    void DoDeparture();

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrame() override;

protected:
    void WhenDoorsAreOpen() override;
    void WhenDoorsAreClosed() override;

private:
    void PlaceMaintenanceSign() const;
    Routine HandleArrival(float initialDelay);
    void ShowPoofs();
    void OpenPit();
    Routine HandleDebris();

    bool m_isArrived = false;
};

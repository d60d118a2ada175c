#pragma once
#include "core/IntVector2.h"
#include "text/actions/WalkingAction.h"

class AncientPistolController;
class RoomHandler;

// Leads the player from room to room of the pistol's quest.
class AncientPistol_WaitForRoomClear : public WalkingAction {
public:
    std::string MoreRooms, NoMoreRooms;

    void OnAwake() override;
    void OnEnter() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    // Null when there is none.
    RoomHandler* TargetRoom() const;
    RoomHandler* RoomBeforeTarget() const;
    // Before the exit that leads on.
    std::optional<IntVector2> Waypoint() const;
    Routine WalkLater(IntVector2 goal);

    Ref<AncientPistolController> m_pistolDoer;
    int m_currentTargetRoomIndex = 0;
};

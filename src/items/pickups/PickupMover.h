#pragma once
#include "core/OrvikBehaviour.h"

class Path;
class PlayerController;
class RoomHandler;

// Lets a pickup come to the nearest player once the room is cleared, faster and faster.
class PickupMover : public OrvikBehaviour {
public:
    float pathInterval = 0.25f;  // seconds between two looks for a way
    float acceleration = 2.5f;
    float maxSpeed = 15;
    float minRadius = 0;  // from where it starts
    bool moveIfRoomUnclear = false;
    bool stopPathingOnContact = false;  // ends for good within minRadius

    void WhenStarted() override;
    void EachFrame() override;

private:
    void RoomCleared();
    void TestRadius(const PlayerController* targetPlayer);
    void MoveTo(PlayerController* target);
    void FindPath(const PlayerController& target);
    void Rest();
    Vector2 GetPathVelocityContribution(const PlayerController* targetPlayer);

    Ref<RoomHandler> m_room;
    bool m_radiusValid = false;
    bool m_shouldPath = false;
    Ref<Path> m_currentPath;
    float m_pathTimer = 0;
    Vector2 m_lastPosition;
    float m_currentSpeed = 0;
};

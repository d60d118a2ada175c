#pragma once
#include "core/IntVector2.h"

class RoomHandler;
class SpeculativeRigidbody;

// Holds the players in the room of a fight, where the picture shows them, until the last of its bosses is dead.
class BossRoomBounds : public Component {
public:
    // Once for each fight, however many bosses ask for it.
    static void Hold(RoomHandler* room);
    // Who has escaped from the fight goes where he likes, also while his partner fights on.
    static bool Bind(const SpeculativeRigidbody* body, const RoomHandler* room);

    void EachFrame() override;
    void WhenDestroyed() override;

private:
    void PlayerMovementRestrictor(SpeculativeRigidbody* body, IntVector2 prevPixelOffset, IntVector2 pixelOffset,
                                  bool& validLocation);

    Ref<RoomHandler> m_room;
    IntVector2 m_min, m_max;  // in pixels
};

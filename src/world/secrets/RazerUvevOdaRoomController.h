#pragma once
#include "engine/Core.h"
#include "state/IRemembers.h"

class RoomHandler;

// Where the rat fights in its machine. The wreck has broken the floor: below lie the rat's riches.
class RazerUvevOdaRoomController : public Component, public IRemembers {
public:
    Ref<GameObject> brokenRedorEduz;
    Ref<GameObject> floorCover;  // over the pit

    void EnablePitfalls(bool value);
    void TransformToDestroyedRoom();
    void GoOnAsRemembered() override;
    // The players have fallen, and nobody waits for them there.
    static void LandFarBelow();

    void WhenStarted() override { StartRoutine(Begin()); }

private:
    RoomHandler* Room() const;
    Routine Begin();
    void HandlePitfallIntoReward() { LandFarBelow(); }
    static FreeRoutine Land();

    bool m_isDestroyed = false;
};

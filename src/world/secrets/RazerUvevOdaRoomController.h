#pragma once
#include "engine/Core.h"

class RoomHandler;

// Where the rat fights in its machine. The wreck has broken the floor: below lie the rat's riches.
class RazerUvevOdaRoomController : public Component {
public:
    Ref<GameObject> brokenRedorEduz;
    Ref<GameObject> floorCover;  // over the pit

    void EnablePitfalls(bool value);
    void TransformToDestroyedRoom();
    void HandlePitfallIntoReward();

    void WhenStarted() override { StartRoutine(Begin()); }

private:
    RoomHandler* Room() const;
    Routine Begin();
    static FreeRoutine HandlePitfallIntoRewardCR();
};

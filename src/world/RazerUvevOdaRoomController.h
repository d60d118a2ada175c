#pragma once
#include "engine/Core.h"

// Where the rat fights in its machine.
class RazerUvevOdaRoomController : public Component {
public:
    Ref<GameObject> brokenRedorEduz;
    Ref<GameObject> floorCover;

    void TransformToDestroyedRoom();
};

#pragma once
#include "engine/math/Vector.h"

// The picture and the controls while somebody talks in the past: the players stand still, between black bars, and the
// camera looks at a place of the world.
struct PastCameraUtility {
    static void LockConversation(Vector2 lockPos);
    static void UnlockConversation();
};

#pragma once
#include "engine/math/Vector.h"

// The picture and the controls while somebody talks in the past.
struct PastCameraUtility {
    static void LockConversation(Vector2 lockPos);
    static void UnlockConversation();
};

#pragma once
#include "engine/core/Object.h"
#include "engine/math/Vector.h"
#include "online/TouchKeyType.h"

// Where a control on the touch screen is, and how it looks.
struct SettingKeyData : Object {
    TouchKeyType KeyType = TouchKeyType::None;
    float KeyPosX = 0;  // pixels from the lower left corner; both 0 at its usual place
    float KeyPosY = 0;
    int KeyScaleLevel = 0;  // into UISettingWindow::ScaleList
    Vector2 BaseSize;
    float Transparent = 0.35f;
    Vector2 DefaultAnchorPosition;  // from its corner of the screen

    void SetPosition(Vector2 keyPosition) {
        KeyPosX = keyPosition.x;
        KeyPosY = keyPosition.y;
    }
};

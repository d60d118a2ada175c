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

    Ref<SettingKeyData> CopySelf() const {
        auto copy = New<SettingKeyData>();
        copy->KeyType = KeyType;
        copy->SetPosition({KeyPosX, KeyPosY});
        copy->KeyScaleLevel = KeyScaleLevel;
        copy->BaseSize = BaseSize;
        copy->Transparent = Transparent;
        copy->DefaultAnchorPosition = DefaultAnchorPosition;
        return copy;
    }
    bool Equals(const SettingKeyData& other) const {
        return KeyType == other.KeyType && KeyPosX == other.KeyPosX && KeyPosY == other.KeyPosY &&
               KeyScaleLevel == other.KeyScaleLevel && BaseSize == other.BaseSize && Transparent == other.Transparent &&
               DefaultAnchorPosition == other.DefaultAnchorPosition;
    }
    void SetPosition(Vector2 keyPosition) {
        KeyPosX = keyPosition.x;
        KeyPosY = keyPosition.y;
    }
};

#pragma once
#include "engine/core/Object.h"
#include "engine/math/Vector.h"
#include "input/TouchKeyType.h"

// Where a control on the touch screen is, and how it looks.
struct SettingKeyData : Object {
    // How large players may make them.
    static constexpr std::array<float, 8> ScaleList = {1, 1.2f, 1.3f, 1.4f, 1.5f, 1.6f, 1.7f, 1.8f};

    TouchKeyType KeyType = TouchKeyType::None;
    // Where a player has put it, in pixels from the lower left corner of a screen of that size; else 0, and it stands
    // where it usually does. SettingService::PlaceOf says where that is on this screen.
    float KeyPosX = 0;
    float KeyPosY = 0;
    Vector2 Screen;
    int KeyScaleLevel = 0;  // into ScaleList
    Vector2 BaseSize;
    float Transparent = 0.35f;
    Vector2 DefaultAnchorPosition;  // from its corner of the screen

    Ref<SettingKeyData> CopySelf() const {
        auto copy = New<SettingKeyData>();
        copy->KeyType = KeyType;
        copy->SetPosition({KeyPosX, KeyPosY}, Screen);
        copy->KeyScaleLevel = KeyScaleLevel;
        copy->BaseSize = BaseSize;
        copy->Transparent = Transparent;
        copy->DefaultAnchorPosition = DefaultAnchorPosition;
        return copy;
    }
    bool Equals(const SettingKeyData& other) const {
        return KeyType == other.KeyType && KeyPosX == other.KeyPosX && KeyPosY == other.KeyPosY &&
               Screen == other.Screen && KeyScaleLevel == other.KeyScaleLevel && BaseSize == other.BaseSize &&
               Transparent == other.Transparent && DefaultAnchorPosition == other.DefaultAnchorPosition;
    }
    bool IsMoved() const { return KeyPosX != 0 || KeyPosY != 0; }
    void SetPosition(Vector2 keyPosition, Vector2 screen) {
        KeyPosX = keyPosition.x;
        KeyPosY = keyPosition.y;
        Screen = screen;
    }
};

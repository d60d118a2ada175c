#pragma once
#include "engine/Core.h"
#include "engine/widgets/PointerEvents.h"

// Catches touches beside the wheel of guns.
class UIWeaponSwitchHelperButton : public Component, public IPointerClick {
public:
    // In this frame or the last one.
    static bool IsUIWeaponHelperButtonClickedThisFrame(Vector2& position);

    void OnPointerClick(const PointerEvent& event) override;

private:
    static inline int clickFrame = -2;
    static inline Vector2 clickPosition;
};

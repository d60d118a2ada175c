#pragma once
#include "app/UILevelWindowBase.h"

class ButtonExtend;
class Gun;
class Label;

// Stands beside the guns that are spread out to choose from, and drops the one in hand.
class UIWeaponSwitch : public UILevelWindowBase {
public:
    Ref<ButtonExtend> btnDiscard;
    Ref<Label> textBtnDiscard;

    UIWindowId WindowId() const override { return UIWindowId::WeaponSwitch; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;
    // The button that spreads them out is still held, and a second player fights on.
    OverlayClaims Claims() const override;

private:
    static Gun* DroppableGun();
    void OnBtnDiscardClick();

    bool m_wasPressed = false;
};

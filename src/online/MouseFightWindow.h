#pragma once
#include "app/UIWindowBase.h"

enum class PunchoutPlayerControllerAction : int;

// The boxing match's controls on the touch screen.
class MouseFightWindow : public UIWindowBase {
public:
    bool GetBtnIsClickForEnum(PunchoutPlayerControllerAction action) const;
    void SetCanvasGroupAlpha(float value);

    UIWindowId WindowId() const override { return UIWindowId::MouseFight; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
};

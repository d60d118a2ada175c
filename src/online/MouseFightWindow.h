#pragma once
#include "app/UIWindowBase.h"

class ButtonExtend;
class CanvasGroup;
enum class PunchoutPlayerControllerAction : int;

// The boxing match's controls on the touch screen.
class MouseFightWindow : public UIWindowBase {
public:
    std::vector<Ref<ButtonExtend>> allBtn;  // block, duck, dodge left and right, punch left and right, super
    Ref<CanvasGroup> canvasGroup;

    bool GetBtnIsClickForEnum(PunchoutPlayerControllerAction action) const;

    UIWindowId WindowId() const override { return UIWindowId::MouseFight; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnAwake() override;
    void OnUpdate() override;
};

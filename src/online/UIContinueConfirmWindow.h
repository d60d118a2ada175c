#pragma once
#include "app/UIWindowBase.h"

class Button;
class Label;

struct UIContinueConfirmData : Object {
    int Mode = 0;                    // a NetGameModeEnum
    bool GoesOnWithPartner = false;  // so nothing is lost by leaving it
    std::function<void()> LeaveAction;
    std::function<void()> ContinueAction;
};

// Offers to go on with a run that was interrupted. Who continues closes the window.
class UIContinueConfirmWindow : public UIWindowBase {
public:
    Ref<GameObject> m_TitleBarSingleModeGo, m_TitleBarMultiModeGo;
    Ref<Label> m_TextTitle, m_TextContent1, m_TextContent2;
    Ref<Button> m_BtnLeave, m_BtnContinue;
    Ref<Label> closeText, okText;

    UIWindowId WindowId() const override { return UIWindowId::ContinueConfirm; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;

private:
    void RefreshTitle();
    void RefreshContent();
    void OnBtnLeaveClick();
    void OnBtnContinueClick();

    int m_Mode = 0;
    Ref<UIContinueConfirmData> m_WindowData;
};

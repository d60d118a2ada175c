#pragma once
#include "app/UIWindowBase.h"

class Button;
class EventBase;
class InputField;
class Label;

// What the window is opened with.
struct UIJoinRoomWindowData : Object {
    std::function<void(const std::string& password)> ConfirmAction;
};

// Asks for the password of a room. It stays open, so that another one can be tried.
class UIJoinRoomWindow : public UIWindowBase {
public:
    Ref<Label> m_TextTitle;
    Ref<InputField> m_InputPassword;
    Ref<Button> m_BtnConfirm, m_BtnCancel;
    Ref<Label> m_TextBtnConfirm, m_TextBtnCancel;

    UIWindowId WindowId() const override { return UIWindowId::JoinRoom; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;

private:
    void OnBtnConfirmClick();
    void OnRefused(Object* sender, EventBase* event);

    Ref<UIJoinRoomWindowData> m_WinData;
};

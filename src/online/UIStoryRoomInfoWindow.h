#pragma once
#include "app/UIWindowBase.h"

class Button;
class EventBase;
class InputField;
class Label;

// Asks for the password and the description of a room for the story, to open it or to change it. Opened with 1 for a
// new room, with 2 for the current one.
class UIStoryRoomInfoWindow : public UIWindowBase {
public:
    Ref<Label> m_TextTitle;
    Ref<Button> m_BtnCancel, m_BtnCreate;
    Ref<Label> m_TextBtnCancel, m_TextBtnCreate;
    Ref<InputField> m_InputDesc, m_InputPassword;
    Ref<GameObject> m_LockGo, m_IconLockGo, m_IconUnlockGo;

    UIWindowId WindowId() const override { return UIWindowId::StoryRoomInfo; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;
    void WhenEnabled() override;
    void WhenDisabled() override;

private:
    static constexpr int kCreate = 1;

    void ShowTexts();
    void ShowLock(const std::string& password);
    void OnBtnCreateClick();
    void SendCreatRoomReq();
    void SendUpdateRoomReq();
    void CreateRoomResult(bool isSuc);
    void UpdateRoomResult(bool isSuc);
    void OnCloseUIEvent(Object* sender, EventBase* event);

    int m_OpenMode = 0;
};

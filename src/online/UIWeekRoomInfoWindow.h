#pragma once
#include "app/UILevelWindowBase.h"

class Button;
class Image;
class InputField;
class Label;
class UIToggleCustom;
class UIWeekRoomInfoLevelSelectPanel;
struct CreateWeekChallengeRoomReqData;

// What the window is opened with: as a form for a new room, unless told otherwise.
class UIWeekRoomInfoWindowData : public Object {
public:
    static constexpr int kCreate = 1, kUpdate = 2;

    int OpenMode = kCreate;
    int MyLv = 0;
    std::vector<int> WordIdList;
    int PlayerMode = 1;  // for so many players
    int MinLv = 1;
    std::string Password;
    std::string Desc;
};

// One of the week's words.
class UIWeekInfoWordCellView : public Component {
public:
    Ref<Image> m_Icon;
    Ref<Label> m_TextName;

    void SetInfo(int wordId);
};

// Asks how a room for the weekly challenge shall be, to open it or to change it.
class UIWeekRoomInfoWindow : public UILevelWindowBase {
public:
    Ref<Label> m_TextTitleMain, m_TextTitleSub1, m_TextTitleSub2, m_TextTitleSub3, m_TextTitleSub4, m_TextTitleSub5;
    Ref<Label> m_TextMyLv, m_TextMinLv, m_TextBtnCancel, m_TextBtnCreate;
    Ref<InputField> m_InputPassword, m_InputDesc;
    Ref<Button> m_BtnMinLvSelect, m_BtnCancel, m_BtnCreate;
    Ref<GameObject> m_LockGo;
    std::vector<Ref<UIToggleCustom>> m_ToggleModeList;  // for one player, for two
    Ref<Transform> m_WordContainer;
    Ref<UIWeekInfoWordCellView> wordCell;  // the template
    Ref<UIWeekRoomInfoLevelSelectPanel> m_LevelSelectPanel;

    UIWindowId WindowId() const override { return UIWindowId::WeekRoomInfo; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnFocus() override;

private:
    void ShowTexts();
    void ShowWords();
    void FillForm();
    void ShowMinLevel();
    void OnBtnMinLvSelectClick();
    void OnSelectMinLevel(int curMinLv);
    void OnToggleChange(int data, bool isOn);
    void OnBtnCreateClick();
    CreateWeekChallengeRoomReqData Request() const;
    void SendCreateRoomReq();
    void SendUpdateRoomReq();
    void CreateRoomResult(bool isSuc);
    void UpdateRoomResult(bool isSuc);

    Ref<UIWeekRoomInfoWindowData> m_WinData;
    int m_CurMode = 1, m_CurMinLevel = 1;
};

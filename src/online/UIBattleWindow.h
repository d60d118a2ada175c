#pragma once
#include "app/UIWindowBase.h"

class Button;
class Canvas;
class CanvasGroup;
class InputManagerEx;
class Label;
class UseItemAndShareBtn;

// Lies over a run: buttons for those who play with their fingers, and what asks the players to come to each other.
class UIBattleWindow : public UIWindowBase {
public:
    Ref<Button> m_BtnMenuBag, bookBtn;
    Ref<GameObject> node1;  // the other player calls
    Ref<Label> tips1Text, okBtnText, noBtnText;
    Ref<Button> okBtn, noBtn;
    Ref<GameObject> node2;  // this player waits for the other
    Ref<Label> tips2Text;
    Ref<GameObject> node3;  // a line that goes by itself
    Ref<Label> tips3Text;
    Ref<::UseItemAndShareBtn> useItemAndShareBtn;
    Ref<GameObject> partner;  // how the other player is
    Ref<Canvas> thisCanvas;
    Ref<CanvasGroup> thisGroup;  // fades while something is shown

    // Null before the window was first opened.
    static UIBattleWindow* Instance() { return s_instance; }

    // While the other player is called, with the seconds that are left.
    void SetShowCallTeam(const std::string& str, int time);
    bool CallTeamIsShow() const { return node2->IsActiveSelf(); }
    void CloseCallTeam() { node2->SetActive(false); }

    // When the other player calls this one, who comes unless refusing in time.
    void SetShowBeCallTeam(const std::string& str, float time, std::function<void()> okAction,
                           std::function<void()> noAction);
    bool BeCallTeamIsShow() const { return node1->IsActiveSelf(); }
    void CloseBeCallTeam() { node1->SetActive(false); }

    // Its buttons for items keep the places that the player gave them.
    void JoinControls(InputManagerEx& controls) const;

    // For a moment.
    void ShowTips(const std::string& str);

    UIWindowId WindowId() const override { return UIWindowId::Battle; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;

private:
    void ShowPartner();
    void PlaceBag();
    void CountDown();
    Routine TipsAni();
    void OnClick_OK();
    void OnClick_NO();
    void OnBtnMenuBagClick();

    static inline Ref<UIBattleWindow> s_instance;
    std::string okBtnTextStr, tips2str;  // without the seconds
    float beCallTeamTime = 0, tips2time = 0;
    std::function<void()> okAction, noAction;
};

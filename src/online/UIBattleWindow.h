#pragma once
#include "app/UIWindowBase.h"
#include "net/ITeamCalls.h"

class Button;
class Canvas;
class CanvasGroup;
class Label;
class UseItemAndShareBtn;

// Lies over a run: buttons for those who play with their fingers, and what asks the players to come to each other.
class UIBattleWindow : public UIWindowBase, public ITeamCalls {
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

    void SetShowCallTeam(const std::string& str, int time) override;
    bool CallTeamIsShow() const override { return node2->IsActiveSelf(); }
    void CloseCallTeam() override { node2->SetActive(false); }
    void SetShowBeCallTeam(const std::string& str, float time, std::function<void()> okAction,
                           std::function<void()> noAction) override;
    bool BeCallTeamIsShow() const override { return node1->IsActiveSelf(); }
    void CloseBeCallTeam() override { node1->SetActive(false); }
    void ShowTips(const std::string& str) override;

    UIWindowId WindowId() const override { return UIWindowId::Battle; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;

private:
    void ShowPartner();
    void ShowButtons();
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

#pragma once
#include "app/UIWindowBase.h"

class Button;
class Label;

// Own: follows from what the player does. News comes from others and waits for the end of a fight. The last word, such
// as that he was removed from the room, takes the place of any other question, and must be answered.
enum class QuestionUrgency { Own, News, LastWord };

// What a confirm box asks. A button shows when it has an action; without a text it has the usual one.
struct UICommonConfirmData : Object {
    std::string Title;
    std::string Content;
    std::string ConfirmText;
    std::string CancelText;
    std::function<void()> ConfirmAction;
    std::function<void()> CancelAction;
    bool TimeAutoSelect = false;  // answers by itself after a time
    int AutoSelectTag = 2;        // 1 with confirm, 2 with cancel
    QuestionUrgency Urgency = QuestionUrgency::Own;
    UIWindowId Window = UIWindowId::CommonConfirm;
};
using UIConnectConfirmData = UICommonConfirmData;

// A question with one or two answers. It closes before the chosen action runs, which may open it again.
class UIConfirmWindow : public UIWindowBase {
public:
    Ref<Label> m_TextTitle;
    Ref<Label> m_TextContent;
    Ref<Button> m_BtnConfirm;
    Ref<Button> m_BtnCancel;
    float maxTime = 10;  // in seconds, until it answers by itself

    void OnAwake() override;
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnUpdate() override;
    void OnFocus() override;
    OverlayClaims Claims() const override {
        return {.heroes = IsNeedFocus, .time = OverlayTime::StopsAlone, .thumbs = OverlayThumbs::Locked};
    }

    // The player's own question counts as declined, and news comes again.
    void Withdraw() override;

    void RefreshOpenUI();
    void OnBtnConfirmClick();
    void OnBtnCancelClick();

private:
    void FitPanel();
    std::string ConfirmText() const;
    std::string CancelText() const;

    Ref<Label> m_TextConfirm, m_TextCancel;
    Ref<UICommonConfirmData> m_WindowData;
    float timer = 0;
    float m_leastHeight = 0;  // of the panel
};

class UICommonConfirmWindow : public UIConfirmWindow {
public:
    UIWindowId WindowId() const override { return UIWindowId::CommonConfirm; }
    UIGroupId GroupId() const override { return UIGroupId::Second; }
};

// For connections, over everything else.
class UIConnectConfirmWindow : public UIConfirmWindow {
public:
    UIWindowId WindowId() const override { return UIWindowId::ConnectConfirm; }
    UIGroupId GroupId() const override { return UIGroupId::Cover; }
    // Nobody else is left for whom time would have to go on.
    OverlayClaims Claims() const override {
        return {.heroes = true, .time = OverlayTime::StopsAlways, .thumbs = OverlayThumbs::Locked};
    }
};

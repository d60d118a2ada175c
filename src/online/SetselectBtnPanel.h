/*
 * Declares a panel of touch buttons whose four arrow handlers all lead into JoyBtnFunc, differing
 * only in the direction. The open page is worked out anew for each press and each update instead
 * of being stored, so it can't fall behind the menus.
 */
#pragma once
#include "app/UIWindowBase.h"

class Button;
class CanvasGroup;
class OrvikOpentionMenuList;
class qvScrollPanel;

ENUM(JoyBtnDirection, Up = 0, Down = 1, Left = 2, Right = 3);

// Buttons that go through the pause menu and its options, for players without a pad.
class SetselectBtnPanel : public UIWindowBase {
public:
    // All six must be set before OnAwake, which uses them without checking.
    Ref<Button> clickBtn, joyBtnUp, joyBtnDown, joyBtnLeft, joyBtnRight, tutorialBtn;

    UIWindowId WindowId() const override { return UIWindowId::SetselectBtnPanel; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    OverlayClaims Claims() const override { return {.presses = false, .thumbs = OverlayThumbs::Free}; }
    void OnAwake() override;
    void OnOpen(const UIWindowData& data) override;
    void OnUpdate() override;

private:
    // None means that no page is open for the buttons to act on, and hides the panel.
    enum class Page { None, PauseMenu, FirstOptions, Audio, Video, Gameplay };

    Page CurrentPage() const;
    qvScrollPanel* TabOf(Page page) const;
    OrvikOpentionMenuList* ListOf(Page page) const;
    void ClickBtn_OnClick();
    void JoyBtnUp_OnClick() { JoyBtnFunc(JoyBtnDirection::Up); }
    void JoyBtnDown_OnClick() { JoyBtnFunc(JoyBtnDirection::Down); }
    void JoyBtnLeft_OnClick() { JoyBtnFunc(JoyBtnDirection::Left); }
    void JoyBtnRight_OnClick() { JoyBtnFunc(JoyBtnDirection::Right); }
    void JoyBtnFunc(JoyBtnDirection direction);
    void OnTutorialClicked();

    Ref<CanvasGroup> canvasGroup;
};

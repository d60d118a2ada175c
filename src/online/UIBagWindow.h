/*
 * Declares a window with two pages, one for guns and one for items. Claims tells what it takes
 * over: the heroes, the time and the thumbs.
 */
#pragma once
#include "app/UILevelWindowBase.h"

class Button;
class Label;
class UIBagItemPanel;
class UIBagWeaponPanel;

// What the player carries, during a run. The game for one player waits meanwhile.
class UIBagWindow : public UILevelWindowBase {
public:
    Ref<Label> m_TextTabWeapon, m_TextTabItem;
    Ref<Button> m_BtnClose, m_MaskBg;
    Ref<UIBagWeaponPanel> m_WeaponPanel;
    Ref<UIBagItemPanel> m_ItemPanel;

    UIWindowId WindowId() const override { return UIWindowId::Bag; }
    UIGroupId GroupId() const override { return UIGroupId::First; }
    void OnStart() override;
    void OnOpen(const UIWindowData& data) override;
    void OnClose() override;
    void OnFocus() override;
    OverlayClaims Claims() const override {
        return {.heroes = true, .time = OverlayTime::StopsAlone, .thumbs = OverlayThumbs::Locked};
    }

private:
    // OnOpen passes false and OnClose true, so each opening needs its closing.
    static void ShowHud(bool isShown);
};

/*
 * Turns presses on touch buttons into moves and clicks in whichever menu page is open. Each press
 * first finds the page with CurrentPage, then goes either to a menu of buttons or to the option
 * list of a tab. The same check in OnUpdate shows the panel only while there is such a page.
 */
#include "online/SetselectBtnPanel.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CanvasGroup.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvScrollPanel.h"
#include "run/GameManager.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/OrvikOpentionMenuList.h"
#include "ui/menus/PauseMenuController.h"
#include "ui/menus/PreOptionsMenuController.h"

CLASS(SetselectBtnPanel, UIWindowBase, clickBtn, joyBtnUp, joyBtnDown, joyBtnLeft, joyBtnRight, tutorialBtn);

void SetselectBtnPanel::OnAwake() {
    canvasGroup = GetComponent<CanvasGroup>();
    clickBtn->OnClick.Add<&SetselectBtnPanel::ClickBtn_OnClick>(this);
    joyBtnUp->OnClick.Add<&SetselectBtnPanel::JoyBtnUp_OnClick>(this);
    joyBtnDown->OnClick.Add<&SetselectBtnPanel::JoyBtnDown_OnClick>(this);
    joyBtnLeft->OnClick.Add<&SetselectBtnPanel::JoyBtnLeft_OnClick>(this);
    joyBtnRight->OnClick.Add<&SetselectBtnPanel::JoyBtnRight_OnClick>(this);
    tutorialBtn->gameObject()->SetActive(!GameEntry::IgnoreTutorial);
    tutorialBtn->OnClick.Add<&SetselectBtnPanel::OnTutorialClicked>(this);
}

void SetselectBtnPanel::OnOpen(const UIWindowData& data) {
    UIWindowBase::OnOpen(data);
    // Sets the visibility at once, so that the panel doesn't show in a wrong state until the next
    // update.
    OnUpdate();
}

void SetselectBtnPanel::OnUpdate() {
    const bool isShown = CurrentPage() != Page::None;
    canvasGroup->SetAlpha(isShown ? 1.0f : 0.0f);
    // While hidden, the panel stays open but lets pointers through to what lies beneath.
    canvasGroup->SetBlocksPointers(isShown);
}

SetselectBtnPanel::Page SetselectBtnPanel::CurrentPage() const {
    const PauseMenuController* menu = MenuPages::PauseMenu();
    // Comes first because everything below needs the options menu, TabOf included.
    if (!menu || !menu->OptionsMenu) return Page::None;
    if (qvGUIManager::PeekModal(menu->GetComponent<qvScrollPanel>())) return Page::PauseMenu;
    if (menu->OptionsMenu->PreOptionsMenu->IsVisible()) return Page::FirstOptions;
    // The order matters only if several tabs were visible: the first of them would win.
    for (Page page : {Page::Audio, Page::Video, Page::Gameplay})
        if (TabOf(page)->IsVisible()) return page;
    return Page::None;
}

qvScrollPanel* SetselectBtnPanel::TabOf(Page page) const {
    const FullOptionsMenuController* options = MenuPages::OptionsMenu();
    // The options are touched only for the three tabs, so other pages get null even when there is
    // no options menu.
    switch (page) {
        case Page::Audio: return options->TabAudio;
        case Page::Video: return options->TabVideo;
        case Page::Gameplay: return options->TabGameplay;
        default: return nullptr;
    }
}

OrvikOpentionMenuList* SetselectBtnPanel::ListOf(Page page) const {
    const qvScrollPanel* tab = TabOf(page);
    // Null for pages that aren't tabs, and callers have to check for it.
    return tab ? tab->GetComponent<OrvikOpentionMenuList>() : nullptr;
}

void SetselectBtnPanel::ClickBtn_OnClick() {
    // Pages of buttons get a click on the focused one, if there is one. Video and Gameplay pass it
    // to their list. On Audio it does nothing, though the arrows still work there.
    const Page page = CurrentPage();
    if (page == Page::PauseMenu || page == Page::FirstOptions) {
        qvButton* focused = page == Page::PauseMenu ? MenuPages::PauseMenu()->GetCurrentFocus()
                                                    : MenuPages::OptionsMenu()->PreOptionsMenu->GetCurrentFocus();
        if (focused) focused->SimulateClick();
    } else if (OrvikOpentionMenuList* list = page == Page::Audio ? nullptr : ListOf(page)) {
        list->OnClick();
    }
}

// A template, so that the menus and the list need nothing in common but FocusUp and FocusDown.
template <class Menu>
static void MoveFocus(Menu& menu, JoyBtnDirection direction) {
    if (direction == JoyBtnDirection::Up) menu.FocusUp();
    if (direction == JoyBtnDirection::Down) menu.FocusDown();
}

void SetselectBtnPanel::JoyBtnFunc(JoyBtnDirection direction) {
    const Page page = CurrentPage();
    if (page == Page::PauseMenu) return MoveFocus(*MenuPages::PauseMenu(), direction);
    if (page == Page::FirstOptions) return MoveFocus(*MenuPages::OptionsMenu()->PreOptionsMenu, direction);
    // Only lists take left and right; the two menus above have returned by now and ignore them.
    OrvikOpentionMenuList* list = ListOf(page);
    if (!list) return;
    MoveFocus(*list, direction);
    if (direction == JoyBtnDirection::Left) list->FocusLeft();
    if (direction == JoyBtnDirection::Right) list->FocusRight();
}

// The options of the title have no menu behind them: it comes back by itself.
void SetselectBtnPanel::OnTutorialClicked() {
    // Stays empty when the mode selection is open. Otherwise it pauses the game again, which
    // brings the pause menu back after the tutorial.
    std::function<void()> returnToMenu;
    if (!GameEntry::UI()->IsUIWindowOpened(UIWindowId::ModeSelect))
        returnToMenu = [] { GameManager::Instance()->Pause(); };
    GameEntry::UI()->OpenWindow(UIWindowId::Tutorial, {false, 0, returnToMenu});
}

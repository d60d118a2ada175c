/*
 * Runs the options menu: opens and closes it, shows one page at a time and decides where the keys
 * lead. Opening switches the hierarchy on, fits the size, pushes the panel as a modal and copies
 * the options, so that changes can be taken back. Closing pops the modal at once, but the panel is
 * hidden and switched off only when its animation has ended. Until then m_isOpen is false while
 * the panel is still visible, which is why the work of each frame tests both. The links between
 * the rows and the bottom buttons are set anew whenever a page is shown or a button gets the
 * focus.
 */
#include "ui/menus/FullOptionsMenuController.h"

#include "engine/input/KeyCode.h"
#include "engine/scene/Routines.h"
#include "guikit/qvButton.h"
#include "guikit/qvDropdown.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvProgressBar.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvScrollbar.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WindowOptions.h"
#include "ui/UIKeyControls.h"
#include "ui/menus/KeyboardBindingMenuOption.h"
#include "ui/menus/MenuPages.h"
#include "ui/menus/OrvikOpentionMenuList.h"
#include "ui/menus/OrvikOptionsMenuItem.h"
#include "ui/menus/OrvikOptionsMenuItemOrvikOptionsOptionType.h"
#include "ui/menus/PreOptionsMenuController.h"

CLASS(FullOptionsMenuController, Component, PrimaryCancelButton, PrimaryResetDefaultsButton, PrimaryConfirmButton,
      TabAudio, TabVideo, TabGameplay, TabControls, TabKeyboardBindings, TabCredits, TabHowToPlay, title,
      ModalKeyBindingDialog, ModalKeyBindingDialogCloseButton, PreOptionsMenu);

// Null for a missing control and for one that is no option row, so callers test the result.
static OrvikOptionsMenuItem* RowOf(const qvControl* control) {
    return control ? control->GetComponent<OrvikOptionsMenuItem>() : nullptr;
}
// Dereferences without a test: only for controls that carry UIKeyControls, as the bottom buttons
// and the texts must.
static UIKeyControls& KeysOf(const qvControl* control) { return *control->GetComponent<UIKeyControls>(); }

// --- Life ---

void FullOptionsMenuController::WhenCreated() {
    m_panel = GetComponent<qvPanel>();
    ModalKeyBindingDialogCloseButton->Click.Add<&FullOptionsMenuController::ClearModalKeyBindingDialog>(this);
    for (const qvScrollPanel* page : Pages()) LinkRows(page);
}

// The keys lead from row to row, but where one is authored to lead elsewhere.
void FullOptionsMenuController::LinkRows(const qvScrollPanel* tab) {
    // The last row seen, not the last child. With row A, a headline and row B, A leads down to B
    // and B up to A.
    OrvikOptionsMenuItem* above = nullptr;
    for (const Transform* child : tab->transform()->Children()) {
        auto* row = child->gameObject()->GetComponent<OrvikOptionsMenuItem>();
        if (!row) continue;
        if (above && !row->up) row->up = above->GetComponent<qvControl>();
        if (above && !above->down) above->down = row->GetComponent<qvControl>();
        above = row;
    }
}

Routine FullOptionsMenuController::SetUp() {
    for (qvButton* button : BottomButtons())
        button->GotFocus.Add<&FullOptionsMenuController::BottomOptionFocused>(this);
    PrimaryCancelButton->Click.Add<&FullOptionsMenuController::HandleCancel>(this);
    PrimaryResetDefaultsButton->Click.Add<&FullOptionsMenuController::HandleReset>(this);
    PrimaryConfirmButton->Click.Add<&FullOptionsMenuController::HandleConfirm>(this);
    for (int i = 0; i < 3; ++i) co_await NextFrame();  // the rows begin
    // The menu may have been opened during those frames, and then it has to stay active.
    if (!m_isOpen) DisableHierarchy();
}

void FullOptionsMenuController::EachFrame() {
    if (!m_isOpen || !m_panel->IsVisible()) return;
    HandleLanguageSpecificModifications();
    if (m_justResetToDefaultsWithPrompt > 0) m_justResetToDefaultsWithPrompt -= GameManager::INVARIANT_DELTA_TIME;
    // Holds the list of the frame before and stores the present one. If a list has closed itself
    // on this very press, wasOpen still names it, so the press counts for the list and doesn't
    // also leave the page.
    const Ref<qvDropdown> wasOpen = std::exchange(m_openList, OpenList());  // which may have heard the key already
    if (!Presses::OfAll(OverlayPlace::Menu).HasCancel()) return;
    if (wasOpen)
        LeaveList(wasOpen);
    else
        UpAllLevels();
}

// Looks through all registered rows. At most one list is expected to be open, and the first one
// found is returned.
qvDropdown* FullOptionsMenuController::OpenList() const {
    for (const OrvikOptionsMenuItem* item : m_menuItems)
        if (item && item->list && item->list->Popup()) return item->list;
    return nullptr;
}

void FullOptionsMenuController::LeaveList(qvDropdown* list) {
    list->LeavePopup();
    list->Focus();
    // The next EachFrame gets this as wasOpen. If the press is reported again there, it ends in
    // LeaveList once more instead of going on to UpAllLevels.
    m_openList = list;  // actions hear the same press a frame later
}

// Nothing here takes a row out again, so the loops over m_menuItems test each entry for null.
void FullOptionsMenuController::RegisterItem(OrvikOptionsMenuItem* item) { m_menuItems.emplace_back(item); }

void FullOptionsMenuController::ReinitializeFromOptions() {
    for (OrvikOptionsMenuItem* item : m_menuItems)
        if (item) item->InitializeFromOptions();
}

// --- Showing and hiding ---

bool FullOptionsMenuController::IsVisible() const { return m_panel && m_panel->IsVisible(); }

void FullOptionsMenuController::SetIsVisible(bool value) {
    // A repeated call does nothing. ToggleToPanel relies on this: it calls with true for each
    // page, and a second copy of the options would contain the changes that the player may still
    // want to take back.
    if (std::exchange(m_isOpen, value) == value) return;
    if (value) {
        // The controls must be active before they are measured, laid out and shown.
        EnableHierarchy();
        MakeRoomToGrow();
        m_panel->SetIsVisible(true);
        ShowOptionsMenu();
    } else if (qvGUIManager::ModalStackContainsControl(m_panel)) {
        qvGUIManager::PopModalToControl(m_panel, true);
    }
    // A menu reopened while it still closes must stop the old routine, which would otherwise hide
    // the panel and switch off the hierarchy at its end.
    StopRoutine(m_shwoop);
    m_shwoop = StartRoutine(HandleShwoop(value));
}

void FullOptionsMenuController::ShowOptionsMenu() {
    qvGUIManager::PushModal(m_panel);
    CloneOptions();
    // The lines of the bindings are built at the first opening only; the exchange gives false just
    // once.
    if (!std::exchange(m_finishedInitialization, true)) InitializeKeyboardBindingsPanel();
}

// With the bindings, which count as options when the menu closes.
void FullOptionsMenuController::CloneOptions() {
    OrvikInput::SaveBindingInfoToOptions();
    WindowOptions::FollowWindow();  // else that would count as a change
    WindowOptions::Remember();
    // Comes last, so that the copy holds the bindings that were just saved. Whatever differs from
    // it later is a change by the player.
    m_cloneOptions = GameOptions::CloneOptions(GameManager::Options());
}

// Zero when the panel has no manager.
Vector2 FullOptionsMenuController::ScreenSize() const {
    return m_panel->GetManager() ? m_panel->GetManager()->GetScreenSize() : Vector2();
}

// As wide as the screen for fingers. What has no room then scrolls.
void FullOptionsMenuController::MakeRoomToGrow() {
    // Remembered at the first opening. Later ones start from it again and not from a height that
    // was already cut.
    if (m_designedSize == Vector2()) m_designedSize = m_panel->size;
    Vector2 size = m_designedSize;
    // The width sets the limit. A panel of 1000 by 800 on a screen of 1500 by 900 that wants to
    // grow by 2 gets 1.5; its height is cut to 900 / 1.5 = 600, which fills the screen once grown.
    // The rows are asked to make up for the rest, 2 / 1.5 = 1.33.
    const float growth = std::min(ScreenSize().x / size.x, MenuPages::WantedGrowth(*m_panel));
    if (growth > 1) size.y = std::min(size.y, ScreenSize().y / growth);
    m_panel->SetSize(size);
    SpreadRows(MenuPages::WantedGrowth(*m_panel) / std::max(growth, 1.0f));
}

// Thumbs need them as far apart as they are high elsewhere.
void FullOptionsMenuController::SpreadRows(float wanted) const {
    constexpr float kHeight = 54, kGap = 6;  // GUI pixels
    // At a wanted 1.33 the gap is 54 * 0.33, about 18 pixels, and at 1 the smallest gap of 6
    // holds. The reach is the height of row and gap together over that of the row, here 72 / 54,
    // so no strip between two rows is dead to a thumb.
    const float gap = std::max(std::round(kHeight * (wanted - 1)), kGap);
    const Vector2 reach(1, (kHeight + gap) / kHeight);
    for (qvScrollPanel* page : Pages()) {
        if (!page->GetComponent<OrvikOpentionMenuList>()) continue;
        qvRectOffset padding = page->FlowPadding();
        padding.bottom = static_cast<int>(gap);
        page->SetFlowPadding(padding);
        for (qvControl* row : page->Controls()) {
            row->SetHotZoneScale(reach);
            // The bar gets the same height to touch as its row. With a row of 54, a reach of 1.33
            // and a bar of 18 the factor is 4, which makes 72 again.
            if (const OrvikOptionsMenuItem* item = RowOf(row); item && item->fillbarControl)
                item->fillbarControl->SetHotZoneScale({1, row->size.y * reach.y / item->fillbarControl->size.y});
        }
    }
}

// Makes up for the changes of the screen that it has missed.
void FullOptionsMenuController::EnableHierarchy() {
    if (gameObject()->IsActiveSelf()) return;
    gameObject()->SetActive(true);
    const std::vector<qvControl*> controls = gameObject()->GetComponentsInChildren<qvControl>();
    // The old size is the one that DisableHierarchy noted. Every control hears of the change
    // before the first layout is done, since the layout of one may depend on another.
    for (qvControl* control : controls) control->OnResolutionChanged(m_cachedResolution, ScreenSize());
    for (qvControl* control : controls) control->PerformLayout();
}

void FullOptionsMenuController::DisableHierarchy() {
    if (!gameObject()->IsActiveSelf()) return;
    // Must be noted before the switch, as the starting point for EnableHierarchy.
    m_cachedResolution = ScreenSize();
    gameObject()->SetActive(false);
}

// Used for both directions. Only the closing one has work left after the animation, and
// SetIsVisible stops it if the menu is opened again before that.
Routine FullOptionsMenuController::HandleShwoop(bool isOpening) {
    m_justResetToDefaultsWithPrompt = 0;
    co_await MenuPages::Shwoop(m_panel, isOpening, {.fadesLate = true});
    if (isOpening) co_return;
    m_panel->SetIsVisible(false);
    DisableHierarchy();
}

// --- The pages ---

std::vector<qvScrollPanel*> FullOptionsMenuController::Pages() const {
    // Collected afresh at each call: a page is whatever scroll panel carries an
    // OrvikOpentionMenuList below this object.
    std::vector<qvScrollPanel*> pages;
    for (const OrvikOpentionMenuList* list : gameObject()->GetComponentsInChildren<OrvikOpentionMenuList>(true))
        pages.push_back(list->GetComponent<qvScrollPanel>());
    return pages;
}

qvScrollPanel* FullOptionsMenuController::PageNamed(std::string_view name) const {
    const std::vector<qvScrollPanel*> pages = Pages();
    const auto found = std::ranges::find(pages, name, &qvScrollPanel::Name);
    if (found != pages.end()) return *found;
    // A wrong name is logged and gives null, which the caller has to test for.
    Log::Error("The options have no page {0}.", name);
    return nullptr;
}

void FullOptionsMenuController::ShowTab(const qvScrollPanel* tab) {
    for (qvScrollPanel* each : Pages()) {
        // Goes over all pages, so the former one needn't be known. A scrollbar shows only with its
        // own page, and only if there is something to scroll.
        each->SetIsVisible(each == tab);
        if (qvScrollbar* bar = each->VertScrollbar())
            bar->SetIsVisible(each == tab && each->GetMaxScrollPositionDimensions().y > 0);
    }
}

// Who plays with his fingers has neither keys nor a pad to choose buttons of.
static void ShowRowsForDevice(const qvScrollPanel& tab) {
    using enum OrvikOptionsMenuItemOrvikOptionsOptionType;
    // The rows of these types are set both ways at each showing, so they come back when the player
    // takes up keys or a pad again. Other rows keep their visibility.
    static constexpr std::array kForKeysAndPads = {EDIT_KEYBOARD_BINDINGS,          PLAYER_ONE_CONTROLLER_BINDINGS,
                                                   PLAYER_TWO_CONTROLLER_BINDINGS,  PLAYER_ONE_CONTROLLER_CURSOR,
                                                   PLAYER_ONE_CONTROLLER_SYMBOLOGY, ALLOW_UNKNOWN_CONTROLLERS,
                                                   ADDITIONAL_BLANK_CONTROL,        CURSOR_VARIATION};
    for (qvControl* row : tab.Controls())
        if (const OrvikOptionsMenuItem* item = RowOf(row);
            item && std::ranges::count(kForKeysAndPads, item->optionType))
            row->SetIsVisible(!AimDevice::UsesFingers());
}

// Opens the menu if needed and changes the page. The two pages of bindings take their own way
// through ToggleToKeyboardBindingsPanel; the others are prepared, shown and linked here.
void FullOptionsMenuController::ToggleToPanel(qvScrollPanel* targetPanel, bool doFocus) {
    SetIsVisible(true);
    ShowTitle(targetPanel);
    if (targetPanel == TabControls) {
        const int playerId = GameManager::Instance()->LastPausingPlayerID;
        const bool isAlone = !GameManager::IsLocalCoop();
        // Only 0 and 1 are valid targets. In local co-op the player who paused last edits his own
        // bindings; alone, or with an id such as -1 or 2, it is 0.
        CurrentBindingPlayerTargetIndex = isAlone || playerId < 0 || playerId > 1 ? 0 : playerId;
        ToggleToKeyboardBindingsPanel(true);
        return;
    }
    if (targetPanel == TabKeyboardBindings) {
        CurrentBindingPlayerTargetIndex = 0;
        ToggleToKeyboardBindingsPanel(false);
        return;
    }
    // Has to happen before ShowTab hides the page of the bindings, for its visibility is the sign
    // that there may be something to save.
    if (TabKeyboardBindings->GetIsVisibleRaw()) OrvikInput::SaveBindingInfoToOptions();
    // Before LinkBottomRow, which looks for the first visible row and would otherwise link one
    // that is about to be hidden.
    ShowRowsForDevice(*targetPanel);
    ShowTab(targetPanel);
    LinkBottomRow(targetPanel);
    if (doFocus) targetPanel->Controls().front()->Focus();
}

// The page's list holds a key for the title, which is translated here. The page must therefore
// carry an OrvikOpentionMenuList.
void FullOptionsMenuController::ShowTitle(const qvScrollPanel* tab) {
    title->ModifyLocalizedText(title->ForceGetLocalizedValue(tab->GetComponent<OrvikOpentionMenuList>()->Title));
}

// Something to read, with the buttons below it.
void FullOptionsMenuController::ShowText(qvScrollPanel* tab) {
    // Only changes the page: unlike ToggleToPanel, this doesn't open the menu.
    ShowTitle(tab);
    ShowTab(tab);
    qvControl* text = tab->Controls().front();
    // Text and buttons form a ring: up and down lead from the text to the button used last, and
    // from each button back to the text.
    KeysOf(text).up = KeysOf(text).down = LastBottomButton();
    for (const qvButton* button : BottomButtons()) KeysOf(button).up = KeysOf(button).down = text;
    text->Focus();
}

void FullOptionsMenuController::ToggleToCredits() { ShowText(TabCredits); }
void FullOptionsMenuController::ToggleToHowToPlay() { ShowText(TabHowToPlay); }

// --- The row at the bottom ---

std::array<qvButton*, 3> FullOptionsMenuController::BottomButtons() const {
    return {PrimaryCancelButton, PrimaryResetDefaultsButton, PrimaryConfirmButton};
}

// The button that had the focus last, or the confirm button as long as none had it.
qvControl* FullOptionsMenuController::LastBottomButton() const {
    return m_lastSelectedBottomRowControl ? m_lastSelectedBottomRowControl.Get() : PrimaryConfirmButton.Get();
}

void FullOptionsMenuController::LinkBottomRow(const qvScrollPanel* tab) {
    // Joins the rows and the buttons into a ring for the keys and gives the first visible row the
    // focus. The page must have at least one control.
    const std::vector<Ref<qvControl>> controls = tab->Controls();
    const auto shown = std::ranges::find_if(controls, [](const qvControl* row) { return row->GetIsVisibleRaw(); });
    qvControl* first = shown != controls.end() ? *shown : controls.front();
    for (const qvButton* button : BottomButtons()) KeysOf(button).down = first;
    first->Focus();
    if (OrvikOptionsMenuItem* row = RowOf(controls.front())) row->up = PrimaryConfirmButton.Get();
    // Searches from the end for the last enabled row. The test lowers i before the body runs, so
    // three controls are visited as 2 and 1; the first control is never tried.
    for (size_t i = controls.size(); i-- > 1;) {
        OrvikOptionsMenuItem* row = RowOf(controls[i]);
        if (!row || !controls[i]->IsEnabled()) continue;
        row->down = LastBottomButton();
        for (const qvButton* button : BottomButtons()) KeysOf(button).up = controls[i];
        return;
    }
}

void FullOptionsMenuController::BottomOptionFocused(qvControl* control, qvFocusEventArgs*) {
    // Going down from the rows leads back to this button from now on, so a player who leaves the
    // bottom row returns to the same place.
    m_lastSelectedBottomRowControl = control;
    for (const qvScrollPanel* tab : Pages()) {
        const std::vector<Ref<qvControl>>& controls = tab->Controls();
        // On TabControls the last control but one is linked, of five the one at index 3. The test
        // of the size below keeps the subtraction from going under zero.
        const size_t fromEnd = tab == TabControls ? 2 : 1;
        if (!tab->IsVisible() || controls.size() < fromEnd) continue;
        if (OrvikOptionsMenuItem* row = RowOf(controls[controls.size() - fromEnd])) row->down = control;
    }
    if (TabKeyboardBindings->IsVisible()) LinkLastLine(control);
}

// Longer words need more room between the buttons.
void FullOptionsMenuController::HandleLanguageSpecificModifications() {
    using enum StringTableManagerTombrelSupportedLanguages;
    constexpr Vector2 kConfirmShift(15, 0), kCancelShift(-45, 0);
    // The authored places are taken once, before any shift. The shifts are added to them and not
    // to the present places, so they don't add up over several changes of language.
    if (!m_confirmPosition) {
        m_confirmPosition = PrimaryConfirmButton->RelativePosition();
        m_cancelPosition = PrimaryCancelButton->RelativePosition();
    }
    const auto language = GameManager::Options()->m_currentLanguage;
    // Called each frame, but goes on only when the language is another than the one seen last.
    if (std::exchange(m_cachedLanguage, language) == language) return;
    const bool isShort = language == ENGLISH || language == KOREAN || language == CHINESE || language == JAPANESE;
    // The four short languages keep the authored places. For the others the confirm button moves
    // 15 to the right and the cancel button 45 to the left, which widens the room between them by
    // 60.
    PrimaryConfirmButton->SetRelativePosition(*m_confirmPosition + (isShort ? Vector2() : kConfirmShift));
    PrimaryCancelButton->SetRelativePosition(*m_cancelPosition + (isShort ? Vector2() : kCancelShift));
}

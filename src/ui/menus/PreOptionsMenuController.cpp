/*
 * Runs the first page of the options: it grows and shrinks the panel, takes the input and gives it
 * back, and sends the player on to the page he chooses. m_isOpen says what the page is meant to
 * be, while the panel itself stays visible until the closing animation has ended. Both ways of
 * opening go through TakeOver, which prepares the panel, makes it modal and sets the focus.
 * ToggleToPanel hands over to FullOptionsMenu, and ReturnToPreOptionsMenu comes back from there.
 */
#include "ui/menus/PreOptionsMenuController.h"

#include "app/GameEntry.h"
#include "app/UIComponent.h"
#include "core/UIWindowId.h"
#include "engine/audio/Audio.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/scene/Routines.h"
#include "engine/text/Utf8.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvPanelFlowLayout.h"
#include "guikit/qvScrollPanel.h"
#include "input/AimDevice.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/menus/FullOptionsMenuController.h"
#include "ui/menus/MenuPages.h"

CLASS(PreOptionsMenuController, Component, TabAudioSelector, TabGameplaySelector, TabControlsSelector, returnBtn,
      HeaderLabel, FullOptionsMenu, allBtn);

void PreOptionsMenuController::WhenCreated() {
    m_panel = GetComponent<qvPanel>();
    // All buttons but the one for going back share a handler, which finds the page by the button's
    // name.
    for (qvButton* button : allBtn)
        if (button != returnBtn) button->Click.Add<&PreOptionsMenuController::ShowPage>(this);
    returnBtn->Click.Add<&PreOptionsMenuController::ReturnBtn_OnClick>(this);
}

void PreOptionsMenuController::EachFrame() {
    m_timeOpen = m_panel->IsVisible() ? m_timeOpen + GameManager::INVARIANT_DELTA_TIME : 0;
}

// --- Showing and hiding ---

bool PreOptionsMenuController::IsVisible() const { return m_panel && m_panel->IsVisible(); }

// While it closes it can still be seen, but has given the input back.
void PreOptionsMenuController::SetIsVisible(bool value) {
    // Asking for the state it already has does nothing, so the panel isn't made modal twice.
    // Asking for the opposite in mid-animation stops that animation and starts the other one.
    if (std::exchange(m_isOpen, value) == value) return;
    StopRoutine(m_shwoop);
    if (value) {
        TakeOver();
    } else {
        // EachFrame sets this back only once the panel is hidden, which is after the animation.
        m_timeOpen = 0;
        if (qvGUIManager::ModalStackContainsControl(m_panel))
            qvGUIManager::PopModalToControl(m_panel, true);
        else
            Log::Error("failure.");
    }
    m_shwoop = StartRoutine(HandleShwoop(value));
}

void PreOptionsMenuController::MakeVisibleWithoutAnim() {
    if (std::exchange(m_isOpen, true)) return;
    StopRoutine(m_shwoop);
    // Sets by hand what the animation would have led to, as a closing that was just stopped may
    // have left the panel small and faint.
    m_panel->SetOpacity(1);
    const float growth = MenuPages::GrowthOf(*m_panel);
    m_panel->transform()->SetLocalScale({growth, growth, 1});
    TakeOver();
    m_panel->MakePixelPerfect();
}

static bool HasPad() {
    return std::ranges::any_of(InputManager::Devices(),
                               [](const InputDevice* device) { return device->Kind() == InputDeviceKind::Pad; });
}

void PreOptionsMenuController::TakeOver() {
    m_panel->SetIsVisible(true);
    // Somebody who plays by touch sees this button only if a pad is connected.
    ShowControls(!AimDevice::UsesFingers() || HasPad());
    // Those who play with keys change their keys.
    TabControlsSelector->SetText(AimDevice::UsesKeyboard() ? "#OPTIONS_EDITKEYBOARDBINDINGS" : "#OPTIONS_BUTTONIMAGES");
    // A text that starts with # is a key still to be translated, and in capitals it might no
    // longer be found.
    if (const std::string text = HeaderLabel->Text(); !text.starts_with('#'))
        HeaderLabel->ModifyLocalizedText(Utf8::UpperCase(text));
    qvGUIManager::PushModal(m_panel);
    TabGameplaySelector->Focus();
}

// Without it the panel is shorter.
void PreOptionsMenuController::ShowControls(bool isShown) {
    GameObject* button = TabControlsSelector->gameObject();
    // The height is changed by a difference, so it may only happen when the state really changes.
    // With a button of 40 and a spacing of 10, the panel loses 50 and later gets the same 50 back.
    if (button->IsActiveSelf() == isShown) return;
    button->SetActive(isShown);
    const float height = TabControlsSelector->Height() + GetComponent<qvPanelFlowLayout>()->itemSpacing.y;
    m_panel->SetHeight(m_panel->Height() + (isShown ? height : -height));
}

Routine PreOptionsMenuController::HandleShwoop(bool isOpening) {
    co_await MenuPages::Shwoop(m_panel, isOpening, {});
    if (!isOpening) m_panel->SetIsVisible(false);
}

// --- To the pages and back ---

void PreOptionsMenuController::ToggleToPanel(qvScrollPanel* targetPanel, bool val, bool force) {
    constexpr float kPatience = 0.2f;
    if (!force && m_timeOpen < kPatience) return;
    FullOptionsMenu->ToggleToPanel(targetPanel, val);
    // Hides the panel at once instead of calling SetIsVisible(false), so there is no shrinking and
    // nothing is popped from the modal stack here.
    StopRoutine(m_shwoop);
    m_panel->SetIsVisible(false);
    m_isOpen = false;
}

// It is named as the button.
void PreOptionsMenuController::ShowPage(qvControl* button, qvMouseEventArgs*) {
    // Comes before the search by name, which would lead this button to the page of its own name
    // even for those who play with keys.
    if (button == TabControlsSelector && AimDevice::UsesKeyboard())
        ToggleToPanel(FullOptionsMenu->TabKeyboardBindings);
    else if (qvScrollPanel* page = FullOptionsMenu->PageNamed(button->Name()))
        ToggleToPanel(page);
}

void PreOptionsMenuController::ReturnToPreOptionsMenu() {
    FullOptionsMenu->SetIsVisible(false);
    SetIsVisible(true);
    TabGameplaySelector->Focus();
    Audio::Post("Play_UI_menu_back_01", gameObject());
    // If the page was closed, SetIsVisible has just made it modal and this only brings it to the
    // top. If it was open, that call did nothing.
    if (qvGUIManager::ModalStackContainsControl(m_panel))
        qvGUIManager::PopModalToControl(m_panel);
    else
        qvGUIManager::PushModal(m_panel);  // it was open already, and a question has taken its place
    const bool isAtTitle = GameEntry::UI() && GameEntry::UI()->IsUIWindowOpened(UIWindowId::ModeSelect);
    if (!isAtTitle) ReturnBtn_OnClick();
}

void PreOptionsMenuController::ReturnBtn_OnClick(qvControl*, qvMouseEventArgs*) {
    GameUIRoot::Instance()->ReturnToBasePause();
}

// --- The focus ---

void PreOptionsMenuController::SetDefaultFocus() { TabAudioSelector->Focus(); }

// Never null: without a focus the audio button gets it and is returned, so FocusDown then goes on
// from there to the next one.
qvButton* PreOptionsMenuController::GetCurrentFocus() {
    if (qvButton* focused = MenuPages::FindFocused(allBtn)) return focused;
    SetDefaultFocus();
    return TabAudioSelector;
}

void PreOptionsMenuController::FocusUp() { MenuPages::FocusNext(allBtn, GetCurrentFocus(), -1); }
void PreOptionsMenuController::FocusDown() { MenuPages::FocusNext(allBtn, GetCurrentFocus(), 1); }

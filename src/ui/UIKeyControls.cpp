/*
 * Moves the focus between controls with the arrow keys and brings it back when a pad player has
 * lost it. A key press walks the chain of neighbours until one can take the focus. Meanwhile the
 * instances share the last focused control, a timer and a flag: the first EachFrame of a frame
 * runs the check for everyone, and EachFrameLate clears the flag again.
 */
#include "ui/UIKeyControls.h"

#include "engine/input/BindingSource.h"
#include "engine/input/KeyCode.h"
#include "engine/scene/Members.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "ui/menus/OrvikOptionsMenuItem.h"

CLASS(UIKeyControls, Component, up, down, left, right, selectOnAction, clearRepeatingOnSelect);
METHODS(UIKeyControls, OnKeyDown);

void UIKeyControls::WhenCreated() {
    m_control = GetComponent<qvControl>();
    m_button = GetComponent<qvButton>();
    // The setting is read here alone, so switching it on later has no effect.
    if (clearRepeatingOnSelect && m_button) m_button->GotFocus.Add<&UIKeyControls::GotFocus>(this);
}

void UIKeyControls::EachFrame() {
    if (m_control && m_control->HasFocus()) s_lastFocused = this;
    if (!s_hasCheckedThisFrame) CheckForControllerFails();
}

void UIKeyControls::CheckForControllerFails() {
    constexpr float kPatience = 1.5f;
    s_hasCheckedThisFrame = true;
    const OrvikInput* input = OrvikInput::PrimaryPlayerInstance();
    const qvControl* focused = qvGUIManager::ActiveControl();
    const bool isLost = input && input->ActiveActions() &&
                        input->GetLastInputType() != BindingSourceType::MouseBindingSource && s_lastFocused &&
                        focused && !focused->GetComponent<UIKeyControls>() &&
                        !focused->GetComponent<OrvikOptionsMenuItem>();
    // A single frame on a good control sets the time back to 0, so it takes an unbroken 1.5
    // seconds. Unscaled time goes on counting when the game's own time stands still.
    s_timer = isLost ? s_timer + Time::UnscaledDeltaTime() : 0;
    if (s_timer > kPatience) s_lastFocused->m_control->Focus();
}

qvControl* UIKeyControls::FindNeighbour(Ref<qvControl> UIKeyControls::* way) const {
    // Bounds the walk, since neighbours that can't have the focus may point at one another in a
    // ring. Sixteen such controls are passed at most; if the seventeenth can't take it either,
    // nothing is returned.
    constexpr int kMost = 16;
    qvControl* next = this->*way;
    for (int i = 0; next && !next->CanFocus(); ++i) {
        const auto* keys = i < kMost ? next->GetComponent<UIKeyControls>() : nullptr;
        next = keys ? (keys->*way).Get() : nullptr;
    }
    return next;
}

void UIKeyControls::OnKeyDown(qvControl* sender, qvKeyEventArgs* args) {
    if (args->Used) return;
    struct {
        KeyCode key;
        Ref<qvControl> UIKeyControls::* neighbour;
        Event<void()>& event;
    } const ways[] = {{KeyCode::UpArrow, &UIKeyControls::up, OnUpDown},
                      {KeyCode::DownArrow, &UIKeyControls::down, OnDownDown},
                      {KeyCode::RightArrow, &UIKeyControls::right, OnRightDown},
                      {KeyCode::LeftArrow, &UIKeyControls::left, OnLeftDown}};
    for (const auto& way : ways) {
        if (args->KeyCode != way.key) continue;
        if (qvControl* neighbour = FindNeighbour(way.neighbour)) {
            OnNewControlSelected(neighbour);
            neighbour->Focus();
        }
        // Raised even where no neighbour was found, so listeners hear of the key at the end of a
        // chain too.
        way.event();
    }
    if (selectOnAction && m_button && args->KeyCode == KeyCode::Return) m_button->DoClick();
}

void UIKeyControls::GotFocus(qvControl* control, qvFocusEventArgs* args) {
    for (int id : {0, 1}) {
        const OrvikInput* input = OrvikInput::HasInstanceForPlayer(id) ? OrvikInput::GetInstanceForPlayer(id) : nullptr;
        TombrelActions* actions = input ? input->ActiveActions() : nullptr;
        if (!actions) continue;
        for (PlayerAction* action :
             {&actions->SelectUp, &actions->SelectDown, &actions->SelectLeft, &actions->SelectRight})
            action->ClearRepeat();
    }
}

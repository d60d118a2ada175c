/*
 * Turns presses on the pad or the keyboard into clicks of the Button on the same object. EachFrame
 * collects the presses for the window's place, asks WasControlPressed or WasKeyPressed whether one
 * is meant for this button, and clicks only if nothing covers it. The one state kept between
 * frames is m_heldFor, the timer that tells a tap from a hold.
 */
#include "app/JoystickBtn.h"

#include "app/UIExtension.h"
#include "app/UIFocusManager.h"
#include "app/UIWindowBase.h"
#include "app/WidgetFocus.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetUse.h"
#include "input/AimDevice.h"
#include "input/Presses.h"
#include "player/PlayerController.h"
#include "run/WhoPlays.h"

CLASS(JoystickBtn, Component, Joysticktype, key, press, show);

// The hold on pad and keys of the window that a button belongs to; null when it needs none.
static const WidgetFocus* FocusOf(const Component& button) {
    const auto* window = button.gameObject()->GetComponentInParent<UIWindowBase>();
    return window && window->IsNeedFocus ? window->GetComponent<WidgetFocus>() : nullptr;
}

// Whether a finger could press it, too.
static bool IsUncovered(const Button& button) {
    // The centre of the button decides: whatever widget lies topmost there must belong to the
    // button. Without a rect or a screen area nothing can be tested, and the button counts as
    // uncovered.
    const auto* rect = button.GetComponent<LayoutRect>();
    const std::optional<Rect> area = rect ? rect->ScreenArea() : std::nullopt;
    const Widget* topmost = area ? Canvas::WidgetAt(area->Center()) : nullptr;
    return !area || (topmost && topmost->transform()->IsChildOf(button.transform()));
}

// In the midst of a fight sticks are pressed in haste, and both of them for a blank: a tap means no button then.
static bool IsHeard(PadPress press) {
    const PlayerController* player = press == PadPress::Tap ? OwnPlayer() : nullptr;
    return !player || !player->IsInCombat();
}

std::string JoystickBtn::WithKey(const std::string& text) const {
    const bool hasKey = key != KeyCode::None && AimDevice::UsesKeyboard();
    if (hasKey) return Format("{0} ({1})", text, ToText(key));
    const bool isHeld = press == PadPress::Hold && !AimDevice::UsesKeyboard() && !AimDevice::UsesFingers();
    return isHeld ? Format(fmt::runtime(UIExtension::TextOf("#T_HOLD_BUTTON")), text) : text;
}

bool JoystickBtn::WasControlPressed(const Presses& presses) {
    static constexpr float kHold = 0.5f;
    if (press == PadPress::Any) return presses.Has(Joysticktype);
    // The timer starts only with a press seen here, so a control already held when the button
    // appears does nothing. Let go after 0.2 seconds, it counts for Tap; still down at 0.5, it
    // counts for Hold at once.
    if (presses.Has(Joysticktype)) m_heldFor = 0;
    const bool isHeld = presses.IsHeld(Joysticktype), isLetGo = presses.WasLetGo(Joysticktype);
    if ((!isHeld && !isLetGo) || !IsHeard(press)) m_heldFor.reset();  // something else has the pad now
    if (!m_heldFor) return false;
    *m_heldFor += Time::UnscaledDeltaTime();
    const bool isLong = *m_heldFor >= kHold;
    if (isHeld && !isLong) return false;
    // Resetting makes one press count once: a control kept down neither repeats a Hold nor ends as
    // a Tap.
    m_heldFor.reset();
    return isLong == (press == PadPress::Hold);
}

void JoystickBtn::EachFrame() {
    if (show) show->SetActive(UIFocusManager::HaveJoystickInput() && IsHeard(press));
    const auto* window = gameObject()->GetComponentInParent<UIWindowBase>();
    const Presses presses = window ? Presses::OfAll(window->Place()) : Presses::OfAll(OverlayPlace::Cover);
    auto* button = GetComponent<Button>();
    // WasControlPressed stands before HasPad because it moves the timer on, which must also happen
    // while another window has the pad.
    const bool isPressed =
        (UIFocusManager::HaveJoystickInput() && WasControlPressed(presses) && HasPad()) || WasKeyPressed(presses);
    if (!isPressed || !button || !IsUncovered(*button)) return;
    WidgetUse::OnPressed(gameObject());
    button->Click();
}

bool JoystickBtn::HasPad() const {
    const WidgetFocus* focus = FocusOf(*this);
    return !focus || focus->IsFocus();
}

bool JoystickBtn::WasKeyPressed(const Presses& presses) const {
    if (key == KeyCode::None || !presses.Has(key)) return false;
    const WidgetFocus* focus = FocusOf(*this);
    return !focus || UIFocusManager::Instance()->IsOnTop(focus);
}

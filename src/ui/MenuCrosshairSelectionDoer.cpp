/*
 * Puts a pair of crosshair parts beside a control while it has the focus. Gaining the focus
 * creates the pair, losing it destroys the pair, and EachFrameLate keeps it in place. When a menu
 * item reports that another control was selected, the pair glides there instead; meanwhile both
 * components are suppressed, so that their focus handlers and placing don't interfere. At the end
 * the target makes a pair of its own.
 */
#include "ui/MenuCrosshairSelectionDoer.h"

#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvSpriteAnimation.h"
#include "input/CtrlwiseInputAdapter.h"
#include "ui/UIKeyControls.h"
#include "ui/menus/OrvikOptionsMenuItem.h"

CLASS(MenuCrosshairSelectionDoer, TimeInvariantBehaviour, controlToPlace, targetControlToEncrosshair,
      leftCrosshairPixelOffset, rightCrosshairPixelOffset);

static constexpr float kGap = 6;

void MenuCrosshairSelectionDoer::WhenStarted() {
    m_control = GetComponent<qvControl>();
    m_control->MouseEnter.Add<&MenuCrosshairSelectionDoer::HandleMouseEnter>(this);
    m_control->GotFocus.Add<&MenuCrosshairSelectionDoer::HandleGotFocus>(this);
    m_control->LostFocus.Add<&MenuCrosshairSelectionDoer::HandleLostFocus>(this);
    if (auto* keys = GetComponent<UIKeyControls>())
        keys->OnNewControlSelected.Add<&MenuCrosshairSelectionDoer::DifferentControlSelected>(this);
    if (auto* option = GetComponent<OrvikOptionsMenuItem>())
        option->OnNewControlSelected.Add<&MenuCrosshairSelectionDoer::DifferentControlSelected>(this);
}

void MenuCrosshairSelectionDoer::HandleMouseEnter(qvControl*, qvMouseEventArgs*) {
    // Hovering only moves the focus; the pair follows from HandleGotFocus, as it does with keys.
    if (!CtrlwiseInputAdapter::SkipInputForRestOfFrame()) m_control->Focus();
}

void MenuCrosshairSelectionDoer::HandleGotFocus(qvControl*, qvFocusEventArgs*) {
    if (!m_suppressed && m_extantControls.empty()) CreateOwnedControls();
}

void MenuCrosshairSelectionDoer::HandleLostFocus(qvControl*, qvFocusEventArgs*) {
    // During a glide the old control loses the focus, but its pair is still needed.
    if (!m_suppressed) ClearExtantControls();
}

// A glide that it interrupts doesn't go on.
void MenuCrosshairSelectionDoer::WhenDisabled() {
    ClearExtantControls();
    // Left set, the flag would make this component ignore the focus once it is enabled again.
    m_suppressed = false;
}

// --- The two parts ---

void MenuCrosshairSelectionDoer::CreateOwnedControls() {
    for (bool isRight : {false, true}) {
        qvControl* part = CrosshairControl()->AddPrefab(controlToPlace->gameObject());
        part->transform()->SetLocalScale(Vector3::One());
        // Both parts come from one template; the right one differs only in playing its animation
        // backwards.
        if (auto* animation = isRight ? part->GetComponent<qvSpriteAnimation>() : nullptr)
            animation->SetDirection(qvPlayDirection::Reverse);
        m_extantControls.emplace_back(part);
    }
    Place();
}

void MenuCrosshairSelectionDoer::ClearExtantControls() {
    // A part may have been destroyed along with the GUI that holds it, hence the check.
    for (qvControl* part : m_extantControls)
        if (part) part->gameObject()->Destroy();
    m_extantControls.clear();
}

MenuCrosshairSelectionDoer::Places MenuCrosshairSelectionDoer::PlacesAround(float distance) const {
    constexpr float kRightShift = 3;
    const float unit = CrosshairControl()->PixelsToUnits();
    const Vector3 center = CrosshairControl()->GetCenter();
    return {center - Vector3(distance, 0, 0) + leftCrosshairPixelOffset.ToVector3() * unit,
            center + Vector3(distance - kRightShift * unit, 0, 0) + rightCrosshairPixelOffset.ToVector3() * unit};
}

void MenuCrosshairSelectionDoer::Place() {
    if (m_extantControls.size() != 2) return;
    const qvControl* framed = CrosshairControl();
    // Half of each width plus the gap, from center to center: a control of 100 and a part of 20
    // give 50 + 10 + 6 = 66 pixels.
    const float pixels = framed->Width() * 0.5f + m_extantControls[0]->Width() * 0.5f + kGap;
    const Places places = PlacesAround(pixels * framed->transform()->WorldScale().x * framed->PixelsToUnits());
    for (size_t i = 0; i < places.size(); ++i) m_extantControls[i]->transform()->SetPosition(places[i]);
}

void MenuCrosshairSelectionDoer::EachFrameLate() {
    if (!m_suppressed) Place();
}

// --- On to the next control ---

void MenuCrosshairSelectionDoer::DifferentControlSelected(qvControl* newControl) {
    auto* target = newControl->GetComponent<MenuCrosshairSelectionDoer>();
    // A target without this component can't take the pair over. Nothing is suppressed then, and
    // the loss of focus removes the pair as usual.
    if (!target || m_extantControls.size() != 2) return;
    m_suppressed = target->m_suppressed = true;
    StartRoutine(HandleLerpyDerpy(target));
}

Routine MenuCrosshairSelectionDoer::HandleLerpyDerpy(Ref<MenuCrosshairSelectionDoer> target) {
    constexpr float kDuration = 0.1f;
    co_await NextFrame();
    const qvControl* left = m_extantControls[0];
    const float pixels = target->CrosshairControl()->Width() * 0.5f + left->Width() * 0.5f + kGap;
    const Places ends = target->PlacesAround(pixels * left->PixelsToUnits());
    // The starting points are taken before the parts are handed to the target's manager.
    const Places starts = {left->transform()->Position(), m_extantControls[1]->transform()->Position()};
    for (qvControl* part : m_extantControls) {
        target->CrosshairControl()->GetManager()->AddControl(part);
        part->BringToFront();
    }
    for (float elapsed = 0; elapsed < kDuration;) {
        elapsed += m_deltaTime;
        // Eases in and out: after 0.025 of the 0.1 seconds the parts have gone about 0.16 of the
        // way. The last step may overshoot the duration, and the clamp holds it at the end.
        const float way = Mathf::Clamp01(Mathf::SmoothStep(0, 1, elapsed / kDuration));
        for (size_t i = 0; i < ends.size(); ++i) {
            m_extantControls[i]->transform()->SetPosition(Vector3::Lerp(starts[i], ends[i], way));
            m_extantControls[i]->BringToFront();
        }
        co_await NextFrame();
        // The focus has moved on during the glide. The target's own handler ignored that while
        // suppressed, so the pair is removed here and both components are released.
        if (!target->m_control->HasFocus()) {
            ClearExtantControls();
            m_suppressed = target->m_suppressed = false;
            co_return;
        }
    }
    ClearExtantControls();
    // CreateOwnedControls appends, and Place works with exactly two parts, so the target has to be
    // empty first. It must be called here because the target was suppressed when it got the focus.
    target->ClearExtantControls();
    target->CreateOwnedControls();
    m_suppressed = target->m_suppressed = false;
}

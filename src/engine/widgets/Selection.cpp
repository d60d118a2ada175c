#include "engine/widgets/Selection.h"

#include "engine/gfx/Camera.h"
#include "engine/input/Input.h"
#include "engine/input/InputDevice.h"
#include "engine/input/InputManager.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/ClipArea.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/LayoutRect.h"
#include "engine/widgets/ScrollList.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetUse.h"

namespace {
Ref<Control> s_current;
Ref<const InputDevice> s_pad;  // null for all
float s_lastWithout = 0;       // the time at which nothing was selected yet
WORLD_STATIC(s_lastWithout);

struct Direction {
    Vector2 direction;
    KeyCode key, letter;
    InputControlType dpad, stick;
};
constexpr Direction kDirections[] = {
    {{0, 1}, KeyCode::UpArrow, KeyCode::W, InputControlType::DPadUp, InputControlType::LeftStickUp},
    {{0, -1}, KeyCode::DownArrow, KeyCode::S, InputControlType::DPadDown, InputControlType::LeftStickDown},
    {{-1, 0}, KeyCode::LeftArrow, KeyCode::A, InputControlType::DPadLeft, InputControlType::LeftStickLeft},
    {{1, 0}, KeyCode::RightArrow, KeyCode::D, InputControlType::DPadRight, InputControlType::LeftStickRight},
};

template <class Accept>
bool AnyPad(Accept accept) {
    return std::ranges::any_of(InputManager::Devices(), [&](const Ref<InputDevice>& device) {
        const bool isMeant = !s_pad || s_pad.Get() == device.Get();
        return isMeant && device->Kind() == InputDeviceKind::Pad && accept(*device);
    });
}

bool WasPushed(const Direction& direction) {
    const float openSeconds = Time::UnscaledTime() - s_lastWithout;
    auto isPushed = [&](KeyCode key) {
        return !s_pad && Input::WasKeyPressedRepeating(key, openSeconds) && !ScreenKeyboard::Took(key);
    };
    return isPushed(direction.key) || isPushed(direction.letter) || AnyPad([&](const InputDevice& pad) {
               return pad.Control(direction.dpad).AsDpad().WasPressedRepeatingSince(openSeconds) ||
                      pad.Control(direction.stick).AsDpad().WasPressedRepeatingSince(openSeconds);
           });
}

// While a text is written, the keys belong to it.
bool WasSubmitted(bool isWriting) {
    constexpr KeyCode kKeys[] = {KeyCode::Return, KeyCode::PadEnter, KeyCode::Space};
    const bool isForProgram = Input::IsKeyHeld(KeyCode::LeftAlt) || Input::IsKeyHeld(KeyCode::RightAlt);
    return (!s_pad && !isWriting && !isForProgram && std::ranges::any_of(kKeys, Input::WasKeyPressed)) ||
           AnyPad([](const InputDevice& pad) { return pad.Control(InputControlType::Action1).WasPressed(); });
}

// On the screen, in pixels.
std::optional<Rect> AreaOf(const Component& component) {
    const auto* rect = component.GetComponent<LayoutRect>();
    return rect ? rect->ScreenArea() : std::nullopt;
}

// Whether something lies over it. What a list has scrolled out of view counts as being at the list's edge.
bool IsCovered(const Control& control, const Rect& area) {
    const Component* whole = &control;
    for (const Transform* at = control.transform(); at; at = at->Parent())
        if (auto* clip = at->gameObject()->GetComponent<ClipArea>()) whole = clip;
    Rect visible = AreaOf(*whole).value_or(area);
    Vector2 inside = visible.Size() * 0.01f;
    Vector2 point = Vector2::Max(visible.Min() + inside, Vector2::Min(area.Center(), visible.Max() - inside));
    const Widget* topmost = Canvas::WidgetAt(point);
    if (!topmost || topmost->transform()->IsChildOf(control.transform())) return false;
    // What has risen above the rest, such as the list of a dropdown, covers that even from below it.
    return !topmost->transform()->IsChildOf(whole->transform()) ||
           topmost->gameObject()->GetComponentInParent<Canvas>() !=
               control.gameObject()->GetComponentInParent<Canvas>();
}

// How far one has to go; infinite for what doesn't lie in the direction. What lies in the same row or column comes
// first.
float Distance(const Rect& from, const Rect& to, Vector2 direction) {
    Vector2 between = to.Center() - from.Center(), sizes = (from.Size() + to.Size()) / 2;
    Vector2 gap(std::max(std::abs(between.x) - sizes.x, 0.0f), std::max(std::abs(between.y) - sizes.y, 0.0f));
    Vector2 across(direction.y, direction.x);
    auto along = [](Vector2 a, Vector2 b) { return std::abs(a.x * b.x) + std::abs(a.y * b.y); };
    float ahead = Vector2::Dot(between, direction);
    if (ahead <= along(sizes, direction) / 2) return INFINITY;  // beside it rather than ahead
    constexpr float kFar = 1e6f;
    float aside = along(gap, across);
    // Of several beside each other, the one that lies straight ahead.
    return along(gap, direction) + (aside > 0 ? kFar + 3 * aside : 0) + 0.01f * (ahead + along(between, across));
}

// Among those that a finger could press; null when the distance to all is infinite.
Control* FindNearest(const std::vector<Control*>& controls, const std::function<float(const Rect& area)>& distanceTo) {
    struct Candidate {
        float distance;
        Rect area;
        Control* control;
    };
    std::vector<Candidate> candidates;
    for (Control* control : controls) {
        std::optional<Rect> area = AreaOf(*control);
        float distance = area ? distanceTo(*area) : INFINITY;
        if (std::isfinite(distance) && control->IsInteractable()) candidates.push_back({distance, *area, control});
    }
    std::ranges::stable_sort(candidates, {}, &Candidate::distance);
    auto nearest =
        std::ranges::find_if(candidates, [](const Candidate& one) { return !IsCovered(*one.control, one.area); });
    return nearest == candidates.end() ? nullptr : nearest->control;
}

// What takes the place of a control that was hidden, such as the arrow on the last page: the nearest one beside it.
// When all around it was hidden, nothing does.
Control* FindSuccessor(const Control& hidden) {
    std::optional<Rect> from = AreaOf(hidden);
    const Transform* at = hidden.transform()->Parent();
    if (!from || !at || !at->gameObject()->IsActive()) return nullptr;
    auto distanceTo = [&](const Rect& area) { return Vector2::Distance(area.Center(), from->Center()); };
    for (; at && !at->gameObject()->GetComponent<Canvas>(); at = at->Parent())
        if (Control* found = FindNearest(at->gameObject()->GetComponentsInChildren<Control>(), distanceTo))
            return found;
    return nullptr;
}
}  // namespace

Control* Selection::Current() { return s_current && s_current->IsActive() ? s_current.Get() : nullptr; }

void Selection::Select(Control* control, const InputDevice* pad) {
    s_pad = control ? pad : nullptr;
    Control* before = Current();
    s_current = control;
    if (before == control) return;
    if (before) before->WhenStateChanged();
    if (control) control->WhenStateChanged();
}

void Selection::Move(Vector2 direction) {
    const Control* current = Current();
    std::optional<Rect> from = current ? AreaOf(*current) : std::nullopt;
    if (!from) return;
    auto distanceTo = [&](const Rect& area) { return Distance(*from, area, direction); };
    Control* next = FindNearest(FindAll<Control>(), distanceTo);
    if (!next) return;
    Select(next, s_pad.Get());
    auto* view = next->gameObject()->GetComponentInParent<ScrollView>();
    auto* row = next->gameObject()->GetComponentInParent<ScrollCell>();
    const Component& shown = row ? static_cast<const Component&>(*row) : *next;
    if (view) view->Reveal(*shown.GetComponent<LayoutRect>());
}

void Selection::EachFrame() {
    if (s_current && !s_current->IsActive()) Select(FindSuccessor(*s_current), s_pad.Get());
    if (!Current()) {
        s_lastWithout = Time::UnscaledTime();
        return;
    }
    bool isWriting = ScreenKeyboard::TookKeys();
    for (const Direction& direction : kDirections) {
        if (isWriting || !WasPushed(direction)) continue;
        Control* current = Current();
        if (!current) continue;
        const bool wasPushed = current->IsInteractable() && current->Push(direction.direction);
        if (!wasPushed) Move(direction.direction);
        if (wasPushed || Current() != current) WidgetUse::OnMoved(Current()->gameObject());
    }
    Control* current = Current();
    if (!current || !WasSubmitted(isWriting) || !current->IsInteractable()) return;
    if (const std::optional<Rect> area = AreaOf(*current); area && IsCovered(*current, *area)) return;
    WidgetUse::OnPressed(current->gameObject());
    current->Submit();
}

/*
 * Gives InputScript its button search while the program's static objects are initialised, before
 * any script can run. A name is tried in the widget windows first, then among the GUI kit's
 * controls, then among the touch controls, and the first place found wins. The first two searches
 * return a point only if a hit test there reaches the control itself, so a covered button counts
 * as not found. The touch search has no such test.
 */
#include "engine/gfx/Camera.h"
#include "engine/gfx/Display.h"
#include "engine/input/InputScript.h"
#include "engine/input/TouchManager.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/Widget.h"
#include "guikit/qvControl.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvInputManager.h"

// Where scripts find what they press, in a window of any size.
namespace {
// "Single" and "Modes/Single" both name Panel/Modes/Single.
bool IsCalled(const Component& component, std::string_view name) {
    // The name is matched from its end upwards: for "Modes/Single" the component must be called
    // "Single" and its parent "Modes". What lies above the first part of the name doesn't matter.
    const Transform* at = component.transform();
    while (at) {
        const size_t slash = name.rfind('/');
        if (at->Name() != name.substr(slash == std::string_view::npos ? 0 : slash + 1)) return false;
        if (slash == std::string_view::npos) return true;
        name = name.substr(0, slash);
        at = at->Parent();
    }
    // The hierarchy ended before the name did.
    return false;
}

// Several controls may share a name, so a covered one is passed over and the search goes on.
std::optional<Vector2> FindInWindows(const std::string& name) {
    for (const Control* control : FindAll<Control>()) {
        const auto* rect = IsCalled(*control, name) ? control->GetComponent<LayoutRect>() : nullptr;
        const std::optional<Rect> area = rect ? rect->ScreenArea() : std::nullopt;
        const Widget* topmost = area ? Canvas::WidgetAt(area->Center()) : nullptr;
        if (topmost && topmost->transform()->IsChildOf(control->transform())) return area->Center();
    }
    return std::nullopt;
}

// The pages of the book are pictures on the screen.
Vector2 FromPage(const qvInputManager& input, Vector2 onPage) {
    // There is no inverse of ToPage here, so two samples a twentieth of the screen apart give its
    // scale on each axis. This holds as long as the mapping is linear and not rotated. If 500 maps
    // to 200 and 550 to 220, a page position of 260 lies 60 / 20 * 50 = 150 pixels from the
    // middle, at 650.
    const Vector2 screen(Display::Width(), Display::Height()), middle = screen * 0.5f, step = screen * 0.05f;
    const Vector2 start = input.ToPage(middle), moved = input.ToPage(middle + step) - start, way = onPage - start;
    return middle + Vector2(way.x / moved.x * step.x, way.y / moved.y * step.y);
}

std::optional<Vector2> FindInKit(const std::string& name) {
    for (const Ref<qvControl>& control : qvControl::ActiveInstances()) {
        if (!control || !control->IsActive() || !control->IsVisible() || !control->IsEnabled()) continue;
        if (!control->IsInteractive() || !IsCalled(*control, name)) continue;
        const qvGUIManager* manager = control->GetManager();
        auto* input = manager ? manager->GetComponent<qvInputManager>() : nullptr;
        if (!input || !input->IsEnabled() || !manager->renderCamera) continue;
        const Vector2 place = FromPage(*input, manager->renderCamera->WorldToScreen(control->GetCenter()));
        // A hit on a child counts, since it lies within the control.
        const qvControl* hit = qvGUIManager::HitTestAll(place);
        if (hit && (hit == control || control->Contains(hit))) return place;
    }
    return std::nullopt;
}

std::optional<Vector2> FindOnTouchScreen(const std::string& name) {
    const TouchManager* manager = TouchManager::Instance();
    for (const Ref<TouchControl>& control : TouchManager::TouchControls())
        if (manager && control->IsActive() && IsCalled(*control, name))
            return Vector2(manager->touchCamera->WorldToScreen(control->WorldRect().Center()));
    return std::nullopt;
}

// The comma expression does the assignment and yields true; the constant exists just to have it
// run at startup.
const bool s_findsButtons = (
    InputScript::FindButton =
        [](const std::string& name) {
            std::optional<Vector2> place = FindInWindows(name);
            if (!place) place = FindInKit(name);
            return place ? place : FindOnTouchScreen(name);
        },
    true);
}  // namespace

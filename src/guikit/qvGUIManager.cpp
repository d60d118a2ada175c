/*
 * Keeps the list of active managers, redraws those whose picture is out of date and finds the
 * control at a point. Invalidate marks a manager dirty; late in the frame the first manager of the
 * sorted list renders each dirty one that is not suspended, then has them all take their
 * materials. Render gathers the top-level controls into new draw calls and fills the mesh from
 * them, and HitTest walks the controls of that drawing from the top down. The manager list, the
 * focus and the modal stack are static and thus shared.
 */
#include "guikit/qvGUIManager.h"

#include <ranges>

#include "core/Overlays.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvChecksumUtil.h"
#include "guikit/qvControlAnchorLayout.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvGUICamera.h"
#include "guikit/qvInputManager.h"
#include "guikit/qvMaterialCache.h"
#include "guikit/qvRenderGroup.h"
#include "guikit/qvTriangleClippingRegion.h"
#include "guikit/qvUse.h"

CLASS(qvGUIManager, Component, overrideClearFlags, renderCamera, overrideCamera, uiScale, uiScaleLegacy, fixedWidth,
      fixedHeight, FixedAspect, pixelPerfectMode, atlas, defaultFont, mergeMaterials, renderQueueBase,
      renderQueueSecondDraw);
LATE_FRAME_ORDER(qvGUIManager, LateFrameOrder::Gui);

// --- Life ---

int qvGUIManager::CompareTo(const qvGUIManager* other) const {
    if (renderQueueBase != other->renderQueueBase) return renderQueueBase < other->renderQueueBase ? -1 : 1;
    if (!renderCamera || !other->renderCamera) return 0;
    float depth = renderCamera->depth, otherDepth = other->renderCamera->depth;
    return (depth > otherDepth) - (depth < otherDepth);
}

void qvGUIManager::SortManagers() {
    std::ranges::stable_sort(s_activeInstances, [](const auto& a, const auto& b) { return a->CompareTo(b) < 0; });
}

// Without a camera this returns before there is a mesh renderer, so the other methods check
// m_meshRenderer, and EachFrame tries again once a camera is set.
void qvGUIManager::initialize() {
    if (!renderCamera) {
        Log::Error("No camera is assigned to the GUIManager");
        return;
    }
    m_meshRenderer = GetComponent<::MeshRenderer>();
    if (!m_meshRenderer) m_meshRenderer = gameObject()->AddComponent<::MeshRenderer>();
    m_meshRenderer->mesh = New<Mesh>();
    // A negative width means 4:3, so a height of 600 gives 799.998, rounded to 800.
    if (fixedWidth < 0) fixedWidth = Mathf::RoundToInt(fixedHeight * 1.33333f);
}

void qvGUIManager::WhenEnabled() {
    if (!m_meshRenderer) initialize();
    s_activeInstances.push_back(this);
    m_framesRendered = 0;
    if (m_meshRenderer) m_meshRenderer->SetEnabled(true);
    auto* inputManager = GetComponent<qvInputManager>();
    if (!inputManager) inputManager = gameObject()->AddComponent<qvInputManager>();
    inputManager->SetRenderCamera(renderCamera);
    // This does nothing while there is no camera; the Invalidate after it marks the manager dirty
    // in that case too.
    onResolutionChanged();
    Invalidate();
}

void qvGUIManager::WhenDisabled() {
    std::erase_if(s_activeInstances, [&](const auto& manager) { return manager.Identity() == this; });
    if (m_meshRenderer) m_meshRenderer->SetEnabled(false);
    m_drawCalls.Clear();
}

void qvGUIManager::WhenDestroyed() {
    // The cache serves all managers, so it is cleared only when none is active any more.
    if (s_activeInstances.empty()) qvMaterialCache::Clear();
}

void qvGUIManager::EachFrame() {
    // EachFrameLate relies on this order to tell which manager is the first.
    SortManagers();
    if (!renderCamera) {
        if (m_meshRenderer) m_meshRenderer->SetEnabled(false);
        return;
    }
    if (!m_meshRenderer) initialize();
    if (m_cachedChildCount != transform()->ChildCount()) {
        m_cachedChildCount = transform()->ChildCount();
        Invalidate();
    }
    FollowScreen();
}

// The first manager draws for all.
void qvGUIManager::EachFrameLate() {
    if (!m_meshRenderer) initialize();
    if (s_activeInstances.front() != this) return;
    qvFontManager::RebuildDynamicFonts();
    // A copy, because handlers and controls that run during Render may enable or disable managers
    // and so change the list.
    std::vector<Ref<qvGUIManager>> managers = s_activeInstances;
    bool hasRendered = false;
    for (qvGUIManager* manager : managers) {
        if (!manager || !manager->m_isDirty || manager->m_suspendCount > 0) continue;
        // Cleared before Render, which sets it again when the drawing is aborted; the other way
        // round that request would be lost. A suspended manager is skipped above and stays dirty
        // until it is resumed.
        manager->m_isDirty = false;
        manager->Render();
        hasRendered = true;
    }
    if (!hasRendered) return;
    qvMaterialCache::Reset();
    // Once the cache is reset, those that did not render take their materials again as well.
    for (qvGUIManager* manager : managers)
        if (manager) manager->updateDrawCalls();
}

// --- Controls ---

qvControl* qvGUIManager::AddControl(const ClassInfo& controlType) {
    // The cast below relies on this check.
    if (!controlType.Is(ClassInfoOf<qvControl>))
        throw std::invalid_argument(Format("{0} is no control", controlType.name));
    GameObject* object = GameObject::Create(controlType.name, transform());
    object->SetLayer(gameObject()->Layer());
    auto* control = static_cast<qvControl*>(object->AddComponent(controlType));
    BringToFront(control);
    return control;
}

void qvGUIManager::AddControl(qvControl* child) { child->transform()->SetParent(transform()); }

qvControl* qvGUIManager::AddPrefab(GameObject* prefab) {
    // Checked on the prefab itself, so that a wrong one throws before any object is made.
    if (!prefab->GetComponent<qvControl>()) throw std::invalid_argument(Format("{0} is no control", prefab->Name()));
    GameObject* object = GameObject::Instantiate(prefab, transform());
    object->SetLayer(gameObject()->Layer());
    auto* control = object->GetComponent<qvControl>();
    control->PerformLayout();
    BringToFront(control);
    return control;
}

std::vector<Ref<qvControl>> qvGUIManager::getTopLevelControls() const {
    std::vector<qvControl*> controls;
    for (qvControl* control : qvControl::ActiveInstances())
        if (control && control->IsTopLevelControl(this)) controls.push_back(control);
    // The sort is stable: controls that compare equal keep their order among the active instances.
    std::ranges::stable_sort(controls, [](const auto* a, const auto* b) { return a->CompareTo(b) < 0; });
    return {controls.begin(), controls.end()};
}

// Numbers the top-level controls upward from first in their present order and leaves out one,
// whose place the caller sets.
void qvGUIManager::NumberControls(qvControl* except, int first) {
    for (qvControl* control : getTopLevelControls())
        if (control != except) control->zindex = first++;
}

// With A, B and C from back to front, bringing A forward gives B 0, C 1 and A 3, since the count
// includes A itself. A nested control is replaced by its root container, as only top-level
// controls are numbered.
void qvGUIManager::BringToFront(qvControl* control) {
    control = control->GetRootContainer();
    NumberControls(control, 0);
    control->zindex = static_cast<int>(getTopLevelControls().size());
    Invalidate();
}

void qvGUIManager::SendToBack(qvControl* control) {
    control = control->GetRootContainer();
    // Starting at 1 leaves 0 free for the control: sending C behind A and B gives A 1, B 2, C 0.
    NumberControls(control, 1);
    control->zindex = 0;
    Invalidate();
}

void qvGUIManager::updateRenderOrder(const std::vector<Ref<qvControl>>& topLevelControls) {
    int order = 0;
    for (qvControl* control : topLevelControls) control->setRenderOrder(order);
}

// --- Drawing ---

void qvGUIManager::Invalidate() {
    // Further calls before the next drawing end here, so the render settings are not worked out
    // again for each of them.
    if (m_isDirty) return;
    m_isDirty = true;
    updateRenderSettings();
}

void qvGUIManager::InvalidateAll() {
    for (qvGUIManager* manager : s_activeInstances) manager->Invalidate();
}

void qvGUIManager::invalidateAllControls() {
    for (qvControl* control : gameObject()->GetComponentsInChildren<qvControl>()) control->Invalidate();
}

void qvGUIManager::RefreshAll(bool force) {
    std::vector<Ref<qvGUIManager>> managers = s_activeInstances;
    for (qvGUIManager* manager : managers) {
        manager->invalidateAllControls();
        // Goes straight to Render, past the checks of m_isDirty and m_suspendCount in
        // EachFrameLate.
        if (force) manager->Render();
    }
}

void qvGUIManager::ResumeRendering() {
    // Calls nest: after two suspensions the first resume only counts down to 1, the second reaches
    // 0 and invalidates. A resume without a suspension is ignored.
    if (m_suspendCount > 0 && --m_suspendCount == 0) Invalidate();
}

void qvGUIManager::Render() {
    if (!m_meshRenderer) return;
    ++m_framesRendered;
    // Reset before the event, so a handler of BeforeRender can already abort this drawing.
    m_abortRendering = false;
    BeforeRender(this);
    // The new calls are built apart from m_drawCalls, so an aborted drawing leaves the former
    // calls and the mesh untouched.
    qvDrawCalls drawCalls;
    drawCalls.mergeMaterials = mergeMaterials;
    std::vector<Ref<qvControl>> controls = getTopLevelControls();
    updateRenderOrder(controls);
    for (qvControl* control : controls)
        if (control && !m_abortRendering) drawCalls.AddControl(control, qvChecksumUtil::START_VALUE, 1, {});
    if (m_abortRendering) {
        // Has the drawing tried again at the next late frame.
        m_isDirty = true;
    } else {
        // After the swap the local object holds the former calls, and those are what Clear lets
        // go.
        std::swap(m_drawCalls, drawCalls);
        drawCalls.Clear();
        m_drawCalls.FillMesh(m_meshRenderer->mesh, transform()->WorldToLocal());
        m_meshRenderer->SetEnabled(renderCamera && IsEnabled());
        updateRenderSettings();
    }
    AfterRender(this);
}

void qvGUIManager::updateDrawCalls() {
    if (!m_meshRenderer) return;
    // Only the sign of renderQueueSecondDraw matters here; a negative one turns the second draw
    // off.
    m_meshRenderer->sharedMaterials = m_drawCalls.TakeMaterials(renderQueueBase, renderQueueSecondDraw >= 0);
    // Render groups start behind the manager's own draw calls: a base of 3000 and 4 calls give
    // 3004.
    int queue = renderQueueBase + m_drawCalls.Count();
    for (qvRenderGroup* group : m_drawCalls.RenderGroups())
        if (group) group->UpdateRenderQueue(queue);
}

void qvGUIManager::SetRenderQueueBase(int value) {
    // All managers are refreshed, not just this one, because their order among each other depends
    // on this value.
    if (std::exchange(renderQueueBase, value) != value) RefreshAll();
}
void qvGUIManager::SetDefaultAtlas(qvAtlas* value) {
    if (qvAtlas::Equals(atlas, value)) return;
    atlas = value;
    invalidateAllControls();
}
void qvGUIManager::SetDefaultFont(qvFontBase* value) {
    if (defaultFont == value) return;
    defaultFont = value;
    invalidateAllControls();
}

void qvGUIManager::SetRenderCamera(Camera* value) {
    if (renderCamera == value) return;
    renderCamera = value;
    Invalidate();
    if (value && !value->GetComponent<qvGUICamera>()) value->gameObject()->AddComponent<qvGUICamera>();
    // The input manager has to look through the same camera, or hits would not match what is
    // drawn.
    if (auto* inputManager = GetComponent<qvInputManager>()) inputManager->SetRenderCamera(value);
}

// --- The focus, and who gets input ---

void qvGUIManager::PushModal(qvControl* control, ModalPoppedCallback callback, std::function<void()> withdraw) {
    if (!control) {
        Log::Error("Cannot call PushModal() with a null reference");
        return;
    }
    s_modalControlStack.push_back({control, std::move(callback), std::make_shared<Overlay>()});
    s_modalControlStack.back().place->Open(control, OverlayPlace::Menu, {.heroes = true}, std::move(withdraw));
}

// The entry is off the stack before its callback runs, so the callback sees the control below as
// modal and may push another. The Overlay stays with the moved entry until the callback has
// returned.
void qvGUIManager::PopModal() {
    if (s_modalControlStack.empty()) {
        Log::Error("Modal stack is empty");
        return;
    }
    ModalControlReference last = std::move(s_modalControlStack.back());
    s_modalControlStack.pop_back();
    // Destroyed controls further down go without a callback. With A, a destroyed B and C on top,
    // popping C leaves A.
    while (!s_modalControlStack.empty() && !s_modalControlStack.back().control)  // was destroyed below it
        s_modalControlStack.pop_back();
    if (last.callback) last.callback(last.control);
}

// A control that is not on the stack empties it entirely.
void qvGUIManager::PopModalToControl(qvControl* control, bool includeControl) {
    while (!s_modalControlStack.empty() && s_modalControlStack.back().control != control)
        s_modalControlStack.pop_back();
    if (includeControl && !s_modalControlStack.empty()) s_modalControlStack.pop_back();
}

qvControl* qvGUIManager::GetModalControl() {
    return s_modalControlStack.empty() ? nullptr : s_modalControlStack.back().control.Get();
}

bool qvGUIManager::ModalStackContainsControl(const qvControl* control) {
    return std::ranges::any_of(s_modalControlStack, [&](const auto& entry) { return entry.control == control; });
}

bool qvGUIManager::ContainsFocus(const qvControl* control) {
    return control && s_activeControl && s_activeControl->transform()->IsChildOf(control->transform());
}

// Starts with the control itself and goes up to its root; empty for null.
static std::vector<qvControl*> WithAncestors(qvControl* control) {
    std::vector<qvControl*> chain;
    for (; control; control = control->Parent()) chain.push_back(control);
    return chain;
}

void qvGUIManager::SetFocus(qvControl* control, bool allowScrolling) {
    // A control that cannot take the focus leaves it where it is.
    if (s_activeControl == control || (control && !control->CanFocus())) return;
    qvControl* previous = s_activeControl;
    // Set before any event, so handlers that ask for the active control get the new one.
    s_activeControl = control;
    auto args = New<qvFocusEventArgs>(control, previous, allowScrolling);
    // Ancestors common to both chains hear nothing. When the focus moves between two buttons of
    // one panel, the first button is left and the second entered, but the panel is neither.
    std::vector<qvControl*> left = WithAncestors(previous), entered = WithAncestors(control);
    if (previous) {
        for (qvControl* at : left)
            if (std::ranges::find(entered, at) == entered.end()) at->OnLeaveFocus(args);
        previous->OnLostFocus(args);
    }
    if (control) {
        for (qvControl* at : entered)
            if (std::ranges::find(left, at) == left.end()) at->OnEnterFocus(args);
        control->OnGotFocus(args);
        qvUse::OnFocusMoved(control);
    }
}

qvControl* qvGUIManager::HitTestAll(Vector2 screenPosition) {
    qvControl* best = nullptr;
    // The lowest finite float, so the first camera is not turned away for its depth.
    float bestDepth = -3.4028235e38f;
    for (qvGUIManager* manager : s_activeInstances) {
        auto* inputManager = manager->GetComponent<qvInputManager>();
        Camera* camera = manager->renderCamera;
        // Only a smaller depth is skipped, so among cameras of equal depth a hit in the later
        // manager replaces the earlier one.
        if (!inputManager || !inputManager->IsEnabled() || !camera || camera->depth < bestDepth) continue;
        if (qvControl* hit = manager->HitTest(inputManager->ToPage(screenPosition))) {
            best = hit;
            bestDepth = camera->depth;
        }
    }
    return best;
}

// Checks the control and all its ancestors that clip; a point exactly on a plane counts as
// outside.
static bool IsInsideClippingRegion(Vector3 point, qvControl* control) {
    for (; control; control = control->Parent())
        if (control->clipChildren)
            for (const Plane& plane : control->GetClippingPlanes())
                if (plane.DistanceTo(point) <= 0) return false;
    return true;
}

// Needs a render camera, which HitTestAll checks beforehand. The list is that of the last finished
// drawing, so a control added since cannot be hit yet.
qvControl* qvGUIManager::HitTest(Vector2 screenPosition) {
    Ray ray = renderCamera->ScreenToRay(screenPosition);
    qvControl* modal = GetModalControl();
    for (qvControl* control : ControlsRendered() | std::views::reverse) {
        if (!control || !control->IsInteractive() || !control->IsVisible() || !control->IsEnabled()) continue;
        if (modal && !modal->Contains(control)) continue;
        std::optional<Vector3> point = control->MeetHotZone(ray);
        // A miss or a clipped hit lets the search go on to the controls beneath.
        if (point && IsInsideClippingRegion(*point, control)) return control;
    }
    return nullptr;
}

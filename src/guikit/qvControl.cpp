/*
 * Keeps a control in step with its object, parent and manager. WhenEnabled records the object's
 * transform and joins the control to its parent; EachFrame compares the object with that record
 * and reacts to a new parent, another number of children or a movement, and EachFrameLate performs
 * a layout that was asked for. Changes that show lead to Invalidate(), which marks the render data
 * stale and tells the manager; Render() rebuilds the data when next called. The order of siblings
 * lives both in m_controls and in zindex, so RebuildControlOrder sorts the list before it
 * renumbers.
 */
#include "guikit/qvControl.h"

#include "engine/gfx/Camera.h"
#include "engine/math/Mathf.h"
#include "engine/scene/Members.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvControlAnchorLayout.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"
#include "guikit/qvLanguageManager.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvRenderData.h"
#include "guikit/qvRenderGroup.h"

CLASS(qvControl, Component, anchorStyle, isEnabled, isVisible, isInteractive, tooltip, pivot, zindex, color,
      disabledColor, size, minSize, maxSize, clipChildren, inverseClipChildren, tabIndex, canFocus, autoFocus, layout,
      isLocalized, hotZoneScale, allowSignalEvents, ForceSuspendLayout, PrecludeUpdateCycle);

// --- Life ---

void qvControl::WhenCreated() {
    m_cachedParentTransform = transform()->Parent();
    // A layout that comes without an anchor is tied to the upper left corner.
    if (layout && anchorStyle == qvAnchorStyle::None) anchorStyle = qvAnchorStyle::Top | qvAnchorStyle::Left;
}

void qvControl::WhenEnabled() {
    m_cachedManager = nullptr;
    // Zero differs from the count of an object that has children, which lets the next EachFrame
    // look them up.
    m_cachedChildCount = 0;
    m_cachedParentTransform = transform()->Parent();
    m_cachedPosition = transform()->LocalPosition();
    m_cachedRotation = transform()->LocalRotation();
    m_cachedScale = transform()->LocalScale();
    s_activeInstances.push_back(this);
    // Comes before Localize(), whose search for a manager can go through the parent that is found
    // here.
    initializeControl();
    Localize();
    OnIsEnabledChanged();
}

void qvControl::initializeControl() {
    Transform* above = transform()->Parent();
    // Below an object that hosts no controls m_isControlInitialized stays false, so EachFrame
    // tries again later.
    if (!above || !above->gameObject()->GetComponent<IQVControlHost>()) return;
    if (auto* parent = above->gameObject()->GetComponent<qvControl>()) {
        m_parent = parent;
        parent->AddControl(this);
    }
    if (m_renderOrder == -1) m_renderOrder = zindex;
    // Has to be read before ensureLayoutExists(), since afterwards a layout is there in either
    // case.
    bool isPlacedByObject = !layout;
    ensureLayoutExists();
    if (isPlacedByObject && !m_parent) layout->ResetToDesign();
    Invalidate();
    m_isControlInitialized = true;
}

void qvControl::EachFrame() {
    if (PrecludeUpdateCycle) return;
    if (!m_isControlInitialized) initializeControl();
    const Transform& at = *transform();
    // The new parent may belong to another manager, so the cached one is dropped and will be
    // looked up afresh.
    if (m_cachedParentTransform != at.Parent()) {
        m_cachedManager = nullptr;
        m_cachedParentTransform = at.Parent();
        ResetLayout(false, true);
    }
    if (m_cachedChildCount != at.ChildCount()) updateControlHierarchy();
    NoticeMovement();
}

// Others may have moved the object.
void qvControl::NoticeMovement() {
    Transform& at = *transform();
    // HasChanged() doesn't tell what changed, so scale, position and rotation are compared with
    // their cached copies. The position's copy is renewed before OnPositionChanged(), so a nested
    // call doesn't report the same move twice.
    if (!at.HasChanged()) return;
    if (m_cachedScale != at.LocalScale()) {
        m_cachedScale = at.LocalScale();
        Invalidate();
    }
    if ((m_cachedPosition - at.LocalPosition()).SqrMagnitude() > 0) {
        m_cachedPosition = at.LocalPosition();
        OnPositionChanged();
    }
    if (m_cachedRotation != at.LocalRotation()) {
        m_cachedRotation = at.LocalRotation();
        Invalidate();
    }
    at.ClearChanged();
}

void qvControl::EachFrameLate() {
    if (!layout || !layout->HasPendingLayoutRequest()) return;
    // Takes in movement that happened since EachFrame before the layout runs.
    NoticeMovement();
    PerformLayout();
}

void qvControl::WhenDisabled() {
    std::erase_if(s_activeInstances, [&](const auto& control) { return control.Identity() == this; });
    // For an inactive object GetManager() still returns the cached manager, so the one that showed
    // this control hears of it.
    Invalidate();
    if (HasFocus())
        qvGUIManager::SetFocus(nullptr);
    else if (qvGUIManager::PeekModal(this))
        qvGUIManager::PopModal();
    OnIsEnabledChanged();
    m_isControlInitialized = false;
}

void qvControl::WhenQuitting() {
    // From here on Invalidate() does nothing.
    m_shutdownInProgress = true;
    RemoveAllEventHandlers();
}

void qvControl::WhenDestroyed() {
    // Goes up first: RemoveControl() then ignores calls on this control, and a child destroyed
    // meanwhile leaves m_controls alone.
    m_isDisposing = true;
    m_isControlInitialized = false;
    RemoveAllEventHandlers();
    if (qvGUIManager::PeekModal(this)) qvGUIManager::PopModal();
    if (layout) layout->Dispose();
    if (m_parent && !m_parent->m_isDisposing) {
        auto isThis = [&](const auto& control) { return control.Identity() == this; };
        if (std::erase_if(m_parent->m_controls, isThis) > 0) {
            // Keeps the count in step when the object goes along with the control: 3 becomes 2,
            // and the parent's next EachFrame finds no difference to look into.
            --m_parent->m_cachedChildCount;
            m_parent->OnControlRemoved(this);
        }
    }
    // Children that outlive this control are left without a parent and a layout.
    for (const Ref<qvControl>& child : m_controls) {
        if (child->layout) child->layout->Dispose();
        child->layout = nullptr;
        child->m_parent = nullptr;
    }
    m_controls.clear();
    if (m_cachedManager) m_cachedManager->Invalidate();
    m_cachedManager = nullptr;
    m_parent = nullptr;
    m_renderData = nullptr;
    layout = nullptr;
}

// --- The hierarchy ---

qvControl* qvControl::GetRootContainer() { return m_parent ? m_parent->GetRootContainer() : this; }

bool qvControl::Contains(const qvControl* child) const { return child && child->transform()->IsChildOf(transform()); }

bool qvControl::IsTopLevelControl(const qvGUIManager* manager) const { return m_cachedManager == manager && !m_parent; }

qvControl* qvControl::Find(std::string_view name) { return Find(name, ClassInfoOf<qvControl>); }

// Looks at this control, then at all direct children, and only then deeper, so a direct child wins
// over a grandchild of the same name. The forced update can call OnControlAdded and
// OnControlRemoved and renumber the children, so a search isn't free of side effects.
qvControl* qvControl::Find(std::string_view name, const ClassInfo& controlType) {
    auto isIt = [&](const qvControl* control) {
        return control->Name() == name && control->GetClass().Is(controlType);
    };
    if (isIt(this)) return this;
    updateControlHierarchy(true);
    for (qvControl* child : m_controls)
        if (child && isIt(child)) return child;
    for (qvControl* child : m_controls)
        if (qvControl* found = child ? child->Find(name, controlType) : nullptr) return found;
    return nullptr;
}

qvControl* qvControl::AddControl(const ClassInfo& controlType) {
    if (!controlType.Is(ClassInfoOf<qvControl>))
        throw std::invalid_argument(
            Format("Type {0} does not inherit from {1}", controlType.name, ClassInfoOf<qvControl>.name));
    GameObject* object = GameObject::Create(controlType.name, transform());
    object->SetLayer(gameObject()->Layer());
    // Starts the child at half of this control's size in units: a size of 200 by 100 at 0.01 units
    // a pixel gives (1, 0.5).
    object->transform()->SetLocalPosition(Vector3(size) * (PixelsToUnits() * 0.5f));
    auto* child = static_cast<qvControl*>(object->AddComponent(controlType));
    Adopt(child);
    return child;
}

qvControl* qvControl::AddPrefab(GameObject* prefab) {
    if (!prefab->GetComponent<qvControl>()) throw std::invalid_argument(Format("{0} is no control", prefab->Name()));
    GameObject* object = GameObject::Instantiate(prefab, transform());
    object->SetLayer(gameObject()->Layer());
    auto* child = object->GetComponent<qvControl>();
    Adopt(child);
    return child;
}

// Puts a new control before all others.
void qvControl::Adopt(qvControl* child) {
    // With the parent set beforehand, AddControl doesn't try to take the child from another one;
    // the -1 below makes it put the child last.
    child->m_parent = this;
    child->zindex = -1;
    AddControl(child);
}

// Accepts a child that is already listed: it isn't entered twice, but the order is settled and
// OnControlAdded runs again, so overrides have to bear repeated calls.
void qvControl::AddControl(qvControl* child) {
    if (child->m_parent && child->m_parent != this) child->m_parent->RemoveControl(child);
    if (std::find(m_controls.begin(), m_controls.end(), child) == m_controls.end()) {
        m_controls.push_back(child);
        child->m_parent = this;
        if (child->transform()->Parent() != transform()) child->transform()->SetParent(transform());
        child->m_cachedManager = m_cachedManager;
        // Otherwise EachFrame would take this for a move by others, drop the manager and reset the
        // layout.
        child->m_cachedParentTransform = transform();
    }
    if (child->zindex == -1)
        SetControlIndex(child, INT32_MAX);
    else
        SortControls();
    OnControlAdded(child);
    child->Invalidate();
}

// Clears the child's parent even if it wasn't listed, but calls OnControlRemoved for a listed one
// only. The child's object isn't moved in the scene.
void qvControl::RemoveControl(qvControl* child) {
    if (m_isDisposing) return;
    if (child->m_parent == this) child->m_parent = nullptr;
    if (std::erase(m_controls, child) == 0) return;
    OnControlRemoved(child);
    child->Invalidate();
    Invalidate();
}

void qvControl::updateControlHierarchy(bool force) {
    if (!force && m_cachedChildCount == transform()->ChildCount()) return;
    // Counts all objects below, including inactive ones and those without a control, so it can
    // exceed the size of m_controls.
    m_cachedChildCount = transform()->ChildCount();
    std::vector<Ref<qvControl>> found;
    for (Transform* below : transform()->Children())
        if (auto* child = below->gameObject()->GetComponent<qvControl>(); child && below->gameObject()->IsActiveSelf())
            found.push_back(child);
    // The new list is in place before the callbacks run. With A and B before and B and C now, C is
    // added, A is removed and B hears nothing.
    std::vector<Ref<qvControl>> former = std::exchange(m_controls, found);
    for (const Ref<qvControl>& child : found) {
        if (std::ranges::find(former, child) != former.end()) continue;
        child->m_parent = this;
        child->m_cachedParentTransform = transform();
        OnControlAdded(child);
        child->updateControlHierarchy();
    }
    for (const Ref<qvControl>& child : former) {
        // An entry that no longer exists is passed on as null, so overrides of OnControlRemoved
        // must check for it.
        if (child && std::ranges::find(found, child) != found.end()) continue;
        OnControlRemoved(child);
        if (child && child->m_parent == this) child->m_parent = nullptr;
    }
    RebuildControlOrder();
}

// --- The order ---

int qvControl::CompareTo(const qvControl* other) const {
    // A negative zindex sorts behind all others, and two negative ones are equal: 2, -1, 0 becomes
    // 0, 2, -1.
    if (zindex < 0) return other->zindex < 0 ? 0 : 1;
    if (other->zindex < 0) return -1;
    return (zindex > other->zindex) - (zindex < other->zindex);
}

void qvControl::SortControls() {
    // Empty entries must go first, as the comparison dereferences both sides. The stable sort
    // keeps controls of equal zindex in their former order.
    std::erase_if(m_controls, [](const auto& control) { return !control; });
    std::ranges::stable_sort(m_controls, [](const auto& a, const auto& b) { return a->CompareTo(b) < 0; });
}

void qvControl::RenumberControls() {
    // Works on a copy, because OnZOrderChanged() may lead to changes of m_controls. Indices 0, 5,
    // 5 become 0, 1, 2, and the first control isn't notified.
    std::vector<Ref<qvControl>> controls = m_controls;
    for (int i = 0; i < static_cast<int>(controls.size()); ++i) {
        if (controls[i]->zindex == i) continue;
        controls[i]->zindex = i;
        controls[i]->OnZOrderChanged();
    }
}

void qvControl::RebuildControlOrder() {
    SortControls();
    RenumberControls();
}

void qvControl::SetControlIndex(qvControl* child, int order) {
    SortControls();
    std::erase(m_controls, child);
    // A negative order means the end. The place is limited to the list without the child: among 3
    // siblings, order 10 inserts at 3, and RenumberControls() then turns the zindex of 10 into 3.
    // When the order is in range the child's zindex already fits, so renumbering notifies just the
    // siblings that shifted; SetZOrder notifies the child itself.
    size_t index = order < 0 ? INT32_MAX : static_cast<size_t>(order);
    m_controls.insert(m_controls.begin() + static_cast<int>(std::min(index, m_controls.size())), child);
    child->zindex = static_cast<int>(index);
    RenumberControls();
}

void qvControl::SetZOrder(int order) {
    if (zindex == order) return;
    if (m_parent)
        m_parent->SetControlIndex(this, order);
    else
        zindex = std::max(-1, order);
    OnZOrderChanged();
}

void qvControl::BringToFront() {
    if (m_parent)
        m_parent->SetControlIndex(this, INT32_MAX);
    else if (GetManager())
        GetManager()->BringToFront(this);
    Invalidate();
}

void qvControl::SendToBack() {
    if (m_parent)
        m_parent->SetControlIndex(this, 0);
    else if (GetManager())
        GetManager()->SendToBack(this);
    Invalidate();
}

void qvControl::setRenderOrder(int& order) {
    // Numbers a control before its children, depth first. Starting from 0, the control gets 1, its
    // first child 2, that child's own child 3 and the second child 4. The reference carries the
    // count back to the caller.
    m_renderOrder = ++order;
    for (qvControl* child : m_controls)
        if (child) child->setRenderOrder(order);
}

void qvControl::SetTabIndex(int index) {
    index = std::max(-1, index);
    if (tabIndex == index) return;
    tabIndex = index;
    OnTabIndexChanged();
}

// --- How it shows ---

bool qvControl::IsEnabled() const {
    return Component::IsEnabled() && gameObject()->IsActive() && isEnabled && (!m_parent || m_parent->IsEnabled());
}
void qvControl::SetIsEnabled(bool value) {
    // Compares the control's own flag, so OnIsEnabledChanged() also runs when a disabled ancestor
    // keeps IsEnabled() false.
    if (isEnabled == value) return;
    isEnabled = value;
    OnIsEnabledChanged();
}

bool qvControl::IsVisible() const { return isVisible && (!m_parent || m_parent->IsVisible()); }
void qvControl::SetIsVisible(bool value) {
    if (isVisible == value) return;
    isVisible = value;
    OnIsVisibleChanged();
}

void qvControl::SetIsInteractive(bool value) {
    if (!value && HasFocus()) qvGUIManager::SetFocus(nullptr);
    isInteractive = value;
}

void qvControl::SetTooltip(std::string text) { Change(tooltip, std::move(text)); }
void qvControl::SetDisabledColor(Color32 value) { Change(disabledColor, value); }
void qvControl::SetClipChildren(bool value) { Change(clipChildren, value); }
void qvControl::SetInverseClipChildren(bool value) { Change(inverseClipChildren, value); }
// Negative parts become 0: (-1, 2) is stored as (0, 2).
void qvControl::SetHotZoneScale(Vector2 scale) { Change(hotZoneScale, Vector2::Max(scale, {})); }

void qvControl::SetOpacity(float opacity) {
    opacity = Mathf::Clamp01(opacity);
    if (Mathf::Approximately(opacity, Opacity())) return;
    // The fraction is cut off: 0.5 gives 127, which Opacity() reads back as about 0.498.
    color.a = static_cast<uint8_t>(opacity * 255);
    OnOpacityChanged();
}

void qvControl::SetColor(Color32 value) {
    // Done before the comparison, so a value that differs in alpha alone counts as no change.
    value.a = color.a;
    if (color == value) return;
    color = value;
    OnColorChanged();
}

// Multiplies the opacities up to the root. With a parent's alpha of 51 (0.2) and an own alpha of
// 255, ApplyOpacity turns an alpha of 200 into 40.
float qvControl::CalculateOpacity() const { return Opacity() * (m_parent ? m_parent->CalculateOpacity() : 1); }
Color32 qvControl::ApplyOpacity(Color32 value) const {
    value.a = static_cast<uint8_t>(CalculateOpacity() * value.a);
    return value;
}

void qvControl::setClippingState(bool isClipped) {
    if (m_isControlClipped == isClipped) return;
    m_isControlClipped = isClipped;
    OnControlClippingChanged();
}

// The counter is shared by all controls, so two controls don't get the same version until it wraps
// round.
void qvControl::updateVersion() { m_version = ++s_versionCounter; }

void qvControl::InvalidateManager() {
    if (qvGUIManager* manager = GetManager()) manager->Invalidate();
    qvRenderGroup::InvalidateGroupForControl(this);
}

void qvControl::Invalidate() {
    if (m_shutdownInProgress) return;
    updateVersion();
    m_isControlInvalidated = true;
    InvalidateManager();
}

qvRenderData* qvControl::Render() {
    // Stands before the guard below, so that a nested call can't clear the flags of the one still
    // running.
    if (m_isRendering) return m_renderData;
    struct Ending {
        qvControl& control;
        // Runs on each later way out, also when nothing shows and null is returned. A control that
        // comes back therefore needs a new Invalidate() to have its data rebuilt.
        ~Ending() { control.m_isControlInvalidated = control.m_isRendering = false; }
    } ending{*this};
    m_isRendering = true;
    if (!IsActive() || !isVisible) return nullptr;
    if (!m_renderData) {
        m_renderData = New<qvRenderData>();
        m_isControlInvalidated = true;
    }
    if (m_isControlInvalidated) {
        m_renderData->Clear();
        OnRebuildRenderData();
    }
    // Set on each rendering, so a changed matrix reaches the data without a rebuild.
    m_renderData->Transform = transform()->LocalToWorld();
    return m_renderData;
}

qvGUIManager* qvControl::GetManager() const {
    // Tries the cached manager, the parent's cached one, the nearest above in the scene, and last
    // the first active one. That last resort isn't cached, so later calls keep looking for a
    // closer manager.
    if (m_cachedManager || !gameObject()->IsActive()) return m_cachedManager;
    if (m_parent && m_parent->m_cachedManager) return m_cachedManager = m_parent->m_cachedManager;
    m_cachedManager = gameObject()->GetComponentInParent<qvGUIManager>();
    if (m_cachedManager) return m_cachedManager;
    const auto& managers = qvGUIManager::ActiveManagers();
    return managers.empty() ? nullptr : managers.front().Get();
}

Camera* qvControl::GetCamera() {
    if (GetManager()) return GetManager()->renderCamera;
    Log::Error("The Manager hosting this control could not be determined");
    return nullptr;
}

// Call after moving the object to another parent on purpose: EachFrame then sees no change, and
// the layout and cached manager stay.
void qvControl::ForceUpdateCachedParentTransform() { m_cachedParentTransform = transform()->Parent(); }

void qvControl::ChangeAtlas(Ref<qvAtlas>& own, qvAtlas* value) {
    if (qvAtlas::Equals(own, value)) return;
    own = value;
    Invalidate();
}
qvAtlas* qvControl::AtlasOrDefault(Ref<qvAtlas>& own) {
    // The default is stored in the control's own field, so a later change of the manager's default
    // doesn't reach it. FontOrDefault stores nothing and asks again each time.
    if (!own && GetManager()) own = GetManager()->DefaultAtlas();
    return own;
}
qvFontBase* qvControl::FontOrDefault(const Ref<qvFontBase>& own) const {
    return own || !GetManager() ? own.Get() : GetManager()->DefaultFont();
}

// --- Languages ---

void qvControl::SetIsLocalized(bool value) {
    isLocalized = value;
    Localize();
}

qvLanguageManager* qvControl::GetLanguageManager() {
    if (m_languageManager || m_languageManagerChecked) return m_languageManager;
    // Remembers a failed search too, so it isn't repeated on each call; Localize() lowers the flag
    // to allow another try.
    m_languageManagerChecked = true;
    if (GetManager()) m_languageManager = GetManager()->GetComponent<qvLanguageManager>();
    if (!m_languageManager) m_languageManager = qvGame::CommonLanguages();
    return m_languageManager;
}

void qvControl::Localize() {
    if (!isLocalized) return;
    m_languageManagerChecked = false;
    if (GetLanguageManager()) OnLocalize();
}

void qvControl::OnLocalize() { PerformLayout(); }

std::string qvControl::getLocalizedValue(const std::string& key) {
    if (!isLocalized || !GetLanguageManager()) return key;
    std::string text = GetLanguageManager()->GetValue(key);
    // Turns a backslash followed by the letter n into a real line break. The step after each
    // replacement moves past the one character that was put in.
    for (size_t at = 0; (at = text.find("\\n", at)) != std::string::npos; ++at) text.replace(at, 2, "\n");
    return text;
}

std::string qvControl::ForceGetLocalizedValue(const std::string& key) {
    // Ignores isLocalized and the manager's own languages, and leaves written line breaks as they
    // are.
    return qvGame::CommonLanguages()->GetValue(key);
}

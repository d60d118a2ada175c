#include "guikit/qvControl.h"

#include "engine/gfx/Camera.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFontBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLanguageManager.h"
#include "guikit/qvRectOffset.h"
#include "guikit/qvRenderData.h"

CLASS(qvControl, Component, anchorStyle, isEnabled, isVisible, isInteractive, tooltip, pivot, zindex, color,
      disabledColor, size, minSize, maxSize, clipChildren, inverseClipChildren, tabIndex, canFocus, autoFocus,
      isLocalized, hotZoneScale, allowSignalEvents, ForceSuspendLayout, PrecludeUpdateCycle);

qvControl* qvControl::GetRootContainer() { return NotBuiltYet(); }
bool qvControl::Contains(const qvControl* child) const { return NotBuiltYet(); }
bool qvControl::IsTopLevelControl(const qvGUIManager* manager) const { return NotBuiltYet(); }
qvControl* qvControl::Find(std::string_view name) { return NotBuiltYet(); }
qvControl* qvControl::AddControl(const ClassInfo& controlType) { return NotBuiltYet(); }
void qvControl::AddControl(qvControl* child) { NotBuiltYet(); }
qvControl* qvControl::AddPrefab(GameObject* prefab) { return NotBuiltYet(); }
void qvControl::RemoveControl(qvControl* child) { NotBuiltYet(); }
void qvControl::SetZOrder(int order) { NotBuiltYet(); }
void qvControl::BringToFront() { NotBuiltYet(); }
void qvControl::SendToBack() { NotBuiltYet(); }
void qvControl::RebuildControlOrder() { NotBuiltYet(); }
void qvControl::SetTabIndex(int index) { NotBuiltYet(); }
void qvControl::setRenderOrder(int& order) { NotBuiltYet(); }
int qvControl::CompareTo(const qvControl* other) const { return NotBuiltYet(); }
bool qvControl::IsEnabled() const { return NotBuiltYet(); }
void qvControl::SetIsEnabled(bool value) { NotBuiltYet(); }
bool qvControl::IsVisible() const { return NotBuiltYet(); }
void qvControl::SetIsVisible(bool value) { NotBuiltYet(); }
void qvControl::SetIsInteractive(bool value) { NotBuiltYet(); }
void qvControl::SetTooltip(std::string text) { NotBuiltYet(); }
void qvControl::SetOpacity(float opacity) { NotBuiltYet(); }
void qvControl::SetColor(Color32 value) { NotBuiltYet(); }
void qvControl::SetDisabledColor(Color32 value) { NotBuiltYet(); }
float qvControl::CalculateOpacity() const { return NotBuiltYet(); }
Color32 qvControl::ApplyOpacity(Color32 value) const { return NotBuiltYet(); }
void qvControl::SetClipChildren(bool value) { NotBuiltYet(); }
void qvControl::SetInverseClipChildren(bool value) { NotBuiltYet(); }
void qvControl::setClippingState(bool isClipped) { NotBuiltYet(); }
void qvControl::SetHotZoneScale(Vector2 scale) { NotBuiltYet(); }
float qvControl::PixelsToUnits() const { return GetManager() ? GetManager()->PixelsToUnits() : 0.0026f; }
Vector3 qvControl::Position() const { return NotBuiltYet(); }
void qvControl::SetPosition(Vector3 position) { NotBuiltYet(); }
Vector3 qvControl::RelativePosition() { return NotBuiltYet(); }
void qvControl::SetRelativePosition(Vector3 position) { NotBuiltYet(); }
Vector2 qvControl::GetAbsolutePosition() { return NotBuiltYet(); }
void qvControl::SetSize(Vector2 value) { NotBuiltYet(); }
void qvControl::SetMinimumSize(Vector2 value) { NotBuiltYet(); }
void qvControl::SetMaximumSize(Vector2 value) { NotBuiltYet(); }
void qvControl::SetPivot(qvPivotPoint value) { NotBuiltYet(); }
qvAnchorStyle qvControl::Anchor() { return NotBuiltYet(); }
void qvControl::SetAnchor(qvAnchorStyle value) { NotBuiltYet(); }
void qvControl::PerformLayout() { NotBuiltYet(); }
void qvControl::ResetLayout(bool recursive, bool force) { NotBuiltYet(); }
void qvControl::SuspendLayout() { NotBuiltYet(); }
void qvControl::ResumeLayout() { NotBuiltYet(); }
bool qvControl::IsLayoutSuspended() const { return NotBuiltYet(); }
bool qvControl::IsPerformingLayout() const { return NotBuiltYet(); }
const std::array<Vector3, 4>& qvControl::GetCorners() { return NotBuiltYet::Empty<std::array<Vector3, 4>>(); }
Vector3 qvControl::GetCenter() { return NotBuiltYet(); }
Bounds qvControl::GetBounds() { return NotBuiltYet(); }
Rect qvControl::GetScreenRect() { return NotBuiltYet(); }
const std::array<Plane, 4>& qvControl::GetClippingPlanes() { return NotBuiltYet::Empty<std::array<Plane, 4>>(); }
const qvRectOffset& qvControl::GetClipPadding() const { return NotBuiltYet::Empty<qvRectOffset>(); }
Vector3 qvControl::transformOffset(Vector3 offset) const { return NotBuiltYet(); }
Vector3 qvControl::getScaledDirection(Vector3 direction) const { return NotBuiltYet(); }
bool qvControl::HasFocus() const { return NotBuiltYet(); }
bool qvControl::ContainsFocus() const { return NotBuiltYet(); }
bool qvControl::IsCanFocus() const { return NotBuiltYet(); }
void qvControl::Focus(bool allowScrolling) { NotBuiltYet(); }
void qvControl::Unfocus() { NotBuiltYet(); }
void qvControl::SetAutoFocus(bool value) { NotBuiltYet(); }
void qvControl::DoClick() { NotBuiltYet(); }
bool qvControl::HitTest(const Ray& ray) { return NotBuiltYet(); }
Vector2 qvControl::GetHitPosition(const Ray& ray) { return NotBuiltYet(); }
bool qvControl::GetHitPosition(const Ray& ray, Vector2& position, bool clamp) { return NotBuiltYet(); }
Vector2 qvControl::GetHitPosition(const qvMouseEventArgs* args) { return NotBuiltYet(); }
void qvControl::Invalidate() { NotBuiltYet(); }
qvRenderData* qvControl::Render() { return NotBuiltYet(); }
qvGUIManager* qvControl::GetManager() const {
    if (auto* above = gameObject()->GetComponentInParent<qvGUIManager>()) return above;
    const auto& managers = qvGUIManager::ActiveManagers();
    return managers.empty() ? nullptr : managers.front().Get();
}
Camera* qvControl::GetCamera() {
    if (GetManager()) return GetManager()->renderCamera;
    Log::Error("The Manager hosting this control could not be determined");
    return nullptr;
}
void qvControl::SetIsLocalized(bool value) { NotBuiltYet(); }
void qvControl::Localize() { NotBuiltYet(); }
std::string qvControl::getLocalizedValue(const std::string& key) { return NotBuiltYet(); }
std::string qvControl::ForceGetLocalizedValue(const std::string& key) { return NotBuiltYet(); }
qvLanguageManager* qvControl::GetLanguageManager() { return NotBuiltYet(); }
void qvControl::ForceUpdateCachedParentTransform() { NotBuiltYet(); }
void qvControl::RemoveEventHandlers(const std::string& eventName) { NotBuiltYet(); }
void qvControl::RemoveAllEventHandlers() { NotBuiltYet(); }
void qvControl::OnDragStart(qvDragEventArgs* args) { NotBuiltYet(); }
void qvControl::OnDragEnd(qvDragEventArgs* args) { NotBuiltYet(); }
void qvControl::OnDragDrop(qvDragEventArgs* args) { NotBuiltYet(); }
void qvControl::OnDragEnter(qvDragEventArgs* args) { NotBuiltYet(); }
void qvControl::OnDragLeave(qvDragEventArgs* args) { NotBuiltYet(); }
void qvControl::OnDragOver(qvDragEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMultiTouchEnd() { NotBuiltYet(); }
void qvControl::OnMultiTouch(qvTouchEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMouseEnter(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMouseLeave(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMouseMove(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMouseHover(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMouseWheel(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMouseDown(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnMouseUp(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnClick(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnDoubleClick(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::OnKeyPress(qvKeyEventArgs* args) { NotBuiltYet(); }
void qvControl::OnKeyDown(qvKeyEventArgs* args) { NotBuiltYet(); }
void qvControl::OnTabKeyPressed(qvKeyEventArgs* args) { NotBuiltYet(); }
void qvControl::OnKeyUp(qvKeyEventArgs* args) { NotBuiltYet(); }
void qvControl::OnEnterFocus(qvFocusEventArgs* args) { NotBuiltYet(); }
void qvControl::OnLeaveFocus(qvFocusEventArgs* args) { NotBuiltYet(); }
void qvControl::OnGotFocus(qvFocusEventArgs* args) { NotBuiltYet(); }
void qvControl::OnLostFocus(qvFocusEventArgs* args) { NotBuiltYet(); }
void qvControl::OnLocalize() { NotBuiltYet(); }
void qvControl::OnControlAdded(qvControl* child) { NotBuiltYet(); }
void qvControl::OnControlRemoved(qvControl* child) { NotBuiltYet(); }
void qvControl::OnPositionChanged() { NotBuiltYet(); }
void qvControl::OnSizeChanged() { NotBuiltYet(); }
void qvControl::OnPivotChanged() { NotBuiltYet(); }
void qvControl::OnAnchorChanged() { NotBuiltYet(); }
void qvControl::OnOpacityChanged() { NotBuiltYet(); }
void qvControl::OnColorChanged() { NotBuiltYet(); }
void qvControl::OnZOrderChanged() { NotBuiltYet(); }
void qvControl::OnTabIndexChanged() { NotBuiltYet(); }
void qvControl::OnControlClippingChanged() { NotBuiltYet(); }
void qvControl::OnIsVisibleChanged() { NotBuiltYet(); }
void qvControl::OnIsEnabledChanged() { NotBuiltYet(); }
void qvControl::OnResolutionChanged(Vector2 previousResolution, Vector2 currentResolution) { NotBuiltYet(); }

void qvControl::ChangeAtlas(Ref<qvAtlas>& own, qvAtlas* value) {
    if (qvAtlas::Equals(own, value)) return;
    own = value;
    Invalidate();
}
qvAtlas* qvControl::AtlasOrDefault(Ref<qvAtlas>& own) {
    if (!own && GetManager()) own = GetManager()->DefaultAtlas();
    return own;
}
qvFontBase* qvControl::FontOrDefault(const Ref<qvFontBase>& own) {
    return own || !GetManager() ? own.Get() : GetManager()->DefaultFont();
}

void qvControl::raiseSizeChangedEvent() { NotBuiltYet(); }
void qvControl::raiseMouseDownEvent(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::raiseMouseMoveEvent(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::raiseMouseWheelEvent(qvMouseEventArgs* args) { NotBuiltYet(); }
void qvControl::updateCollider() { NotBuiltYet(); }
qvControl* qvControl::Find(std::string_view name, const ClassInfo& controlType) { return NotBuiltYet(); }

bool qvControl::Signal(const std::string& eventName, std::initializer_list<AnyValue> arguments) {
    return NotBuiltYet();
}
bool qvControl::Signal(GameObject* target, const std::string& eventName, std::initializer_list<AnyValue> arguments) {
    return NotBuiltYet();
}
bool qvControl::SignalHierarchy(const std::string& eventName, std::initializer_list<AnyValue> arguments) {
    return NotBuiltYet();
}

void qvControl::updateControlHierarchy(bool force) { NotBuiltYet(); }

#include "guikit/qvGUIManager.h"

#include "engine/gfx/MeshRenderer.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvFontBase.h"

CLASS(qvGUIManager, Component, overrideClearFlags, renderCamera, overrideCamera, uiScale, uiScaleLegacy, fixedWidth,
      fixedHeight, FixedAspect, pixelPerfectMode, atlas, defaultFont, mergeMaterials, generateNormals,
      consumeMouseEvents, renderQueueBase, renderQueueSecondDraw, InputOffsetScreenPercent);

void qvGUIManager::PushModal(qvControl* control, ModalPoppedCallback callback) {
    if (control)
        s_modalControlStack.push_back({control, std::move(callback)});
    else
        Log::Error("Cannot call PushModal() with a null reference");
}

void qvGUIManager::PopModal() {
    if (s_modalControlStack.empty()) {
        Log::Error("Modal stack is empty");
        return;
    }
    ModalControlReference last = std::move(s_modalControlStack.back());
    s_modalControlStack.pop_back();
    if (last.callback) last.callback(last.control);
}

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

qvControl* qvGUIManager::AddControl(const ClassInfo& controlType) { return NotBuiltYet(); }
void qvGUIManager::AddControl(qvControl* child) { NotBuiltYet(); }
qvControl* qvGUIManager::AddPrefab(GameObject* prefab) { return NotBuiltYet(); }
void qvGUIManager::BringToFront(qvControl* control) { NotBuiltYet(); }
void qvGUIManager::SendToBack(qvControl* control) { NotBuiltYet(); }
Vector2 qvGUIManager::GetScreenSize() {
    if (!renderCamera) return Vector2(fixedWidth, fixedHeight) / (uiScaleLegacy ? 1 : uiScale);
    float screenPixels = pixelPerfectMode ? 1 : renderCamera->PixelHeight() / static_cast<float>(fixedHeight);
    Vector2 size(std::ceil(renderCamera->PixelWidth() / screenPixels),
                 std::ceil(renderCamera->PixelHeight() / screenPixels));
    return uiScaleLegacy ? size * uiScale : size / uiScale;
}
const std::array<Vector3, 4>& qvGUIManager::GetCorners() { return NotBuiltYet::Empty<std::array<Vector3, 4>>(); }
Vector2 qvGUIManager::ScreenToGui(Vector2 position) { return NotBuiltYet(); }
Vector2 qvGUIManager::WorldPointToGUI(Vector3 worldPoint) { return NotBuiltYet(); }
void qvGUIManager::SetUIScale(float value) { NotBuiltYet(); }
void qvGUIManager::SetUIScaleLegacyMode(bool value) { NotBuiltYet(); }
void qvGUIManager::SetUIOffset(Vector2 value) { NotBuiltYet(); }
void qvGUIManager::SetFixedHeight(int value) { NotBuiltYet(); }
void qvGUIManager::SetFixedWidth(int value) { NotBuiltYet(); }
void qvGUIManager::SetPixelPerfectMode(bool value) { NotBuiltYet(); }
void qvGUIManager::ForceResolutionUpdates() { NotBuiltYet(); }
void qvGUIManager::SetDefaultAtlas(qvAtlas* value) { NotBuiltYet(); }
void qvGUIManager::SetDefaultFont(qvFontBase* value) { NotBuiltYet(); }
void qvGUIManager::SetRenderCamera(Camera* value) { NotBuiltYet(); }
void qvGUIManager::Invalidate() { NotBuiltYet(); }
void qvGUIManager::InvalidateAll() { NotBuiltYet(); }
void qvGUIManager::RefreshAll(bool force) { NotBuiltYet(); }
void qvGUIManager::Render() { NotBuiltYet(); }
void qvGUIManager::SuspendRendering() { NotBuiltYet(); }
void qvGUIManager::ResumeRendering() { NotBuiltYet(); }
void qvGUIManager::SetFocus(qvControl* control, bool allowScrolling) { NotBuiltYet(); }
bool qvGUIManager::ContainsFocus(const qvControl* control) { return NotBuiltYet(); }
qvControl* qvGUIManager::HitTestAll(Vector2 screenPosition) { return NotBuiltYet(); }
qvControl* qvGUIManager::HitTest(Vector2 screenPosition) { return NotBuiltYet(); }

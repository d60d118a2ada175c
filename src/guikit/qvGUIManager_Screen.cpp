/*
 * Converts between the screen, the world and GUI pixels, lays the controls out again when the size
 * changes, and sets up the camera to match. The setters and FollowScreen lead to
 * onResolutionChanged, which stores the new size in m_cachedScreenSize, informs the controls and
 * then updates the camera. FollowScreen compares against that stored size, so one change causes
 * one layout.
 */
#include <ranges>

#include "engine/math/Mathf.h"
#include "guikit/qvGUICamera.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvGame.h"

Vector2 qvGUIManager::GetScreenSize() {
    if (!renderCamera) return Vector2(fixedWidth, fixedHeight) / (uiScaleLegacy ? 1 : uiScale);
    // Screen pixels in a GUI pixel. For 1920x1200 and a fixed height of 600 this is 2, giving
    // 960x600; pixel perfect, it is 1 and the size stays 1920x1200.
    float screenPixels = pixelPerfectMode ? 1 : renderCamera->PixelHeight() / static_cast<float>(fixedHeight);
    Vector2 size(std::ceil(renderCamera->PixelWidth() / screenPixels),
                 std::ceil(renderCamera->PixelHeight() / screenPixels));
    // A scale of 2 turns 960x600 into 1920x1200 in legacy mode and into 480x300 otherwise.
    return uiScaleLegacy ? size * uiScale : size / uiScale;
}

std::array<Vector3, 4> qvGUIManager::GetCorners() {
    Vector2 half = GetScreenSize() * (PixelsToUnits() / 2);
    std::array<Vector3, 4> corners = {Vector3(-half.x, half.y), Vector3(half.x, half.y), Vector3(half.x, -half.y),
                                      Vector3(-half.x, -half.y)};
    for (Vector3& corner : corners) corner = transform()->TransformPoint(corner);
    return corners;
}

Vector2 qvGUIManager::ScreenToGui(Vector2 position) {
    Rect area = renderCamera->PixelRect();
    Vector2 size = GetScreenSize();
    // Screen y runs upward and GUI y downward. On a 1920x1200 area with a GUI of 960x600, (480,
    // 300) becomes (240, 450).
    return {(position.x - area.x) * size.x / area.width, size.y - (position.y - area.y) * size.y / area.height};
}

Vector2 qvGUIManager::WorldPointToGUI(Vector3 worldPoint) {
    Camera* world = qvGame::WorldCamera();
    Camera* camera = world ? world : renderCamera.Get();
    Vector2 place = camera->WorldToViewport(worldPoint);
    // The viewport runs from 0 to 1 with y upward, so (0.25, 0.75) on 960x600 gives (240, 150).
    return {place.x * GetScreenSize().x, (1 - place.y) * GetScreenSize().y};
}

// --- What it is laid out for ---

void qvGUIManager::SetUIScale(float value) {
    // ChangeResolution compares exactly; this keeps rounding differences from causing a layout.
    if (!Mathf::Approximately(uiScale, value)) ChangeResolution(uiScale, value);
}
void qvGUIManager::SetUIScaleLegacyMode(bool value) { ChangeResolution(uiScaleLegacy, value); }
void qvGUIManager::SetFixedWidth(int value) { ChangeResolution(fixedWidth, value); }
void qvGUIManager::SetPixelPerfectMode(bool value) { ChangeResolution(pixelPerfectMode, value); }

// Does without ChangeResolution because the controls need the former height: from 600 to 720 at an
// aspect of 1.6 they go from 960x600 to 1152x720.
void qvGUIManager::SetFixedHeight(int value) {
    int former = std::exchange(fixedHeight, value);
    if (former == value) return;
    float aspect = RenderAspect();
    onResolutionChanged(Vector2(aspect, 1) * static_cast<float>(former),
                        Vector2(aspect, 1) * static_cast<float>(value));
}

void qvGUIManager::SetUIOffset(Vector2 value) {
    if (m_uiOffset == value) return;
    // The controls stay where they are; updateRenderCamera moves the camera the opposite way.
    m_uiOffset = value;
    Invalidate();
}

void qvGUIManager::ForceResolutionUpdates() {
    std::vector<Ref<qvGUIManager>> managers = s_activeInstances;
    for (qvGUIManager* manager : managers) manager->onResolutionChanged();
}

void qvGUIManager::FollowScreen() {
    const Vector2 size = GetScreenSize();
    if (size != m_cachedScreenSize) onResolutionChanged(m_cachedScreenSize, size);
}

void qvGUIManager::onResolutionChanged() {
    if (!renderCamera) return;
    float height = static_cast<float>(fixedHeight);
    // The old size is the nominal one from the fixed height, not the one last stored.
    onResolutionChanged({height * RenderAspect(), height}, GetScreenSize());
}

void qvGUIManager::onResolutionChanged(Vector2 oldSize, Vector2 currentSize) {
    if (m_shutdownInProcess || !renderCamera) return;
    m_cachedScreenSize = currentSize;
    float aspect = RenderAspect();
    std::vector<qvControl*> controls = gameObject()->GetComponentsInChildren<qvControl>();
    std::erase_if(controls, [](const qvControl* control) { return !control->WasCreated(); });
    std::ranges::stable_sort(controls, {}, &qvControl::RenderOrder);
    ResolutionIsChanging = true;
    // Every control hears of the change, highest render order first, before any is laid out in the
    // opposite order. Widths are derived from the heights and the present aspect, so the x of both
    // arguments is not used here.
    for (qvControl* control : controls | std::views::reverse)
        control->OnResolutionChanged({oldSize.y * aspect, oldSize.y}, {currentSize.y * aspect, currentSize.y});
    for (qvControl* control : controls) control->PerformLayout();
    ResolutionIsChanging = false;
    // Set directly, since Invalidate would skip the render settings if the manager were already
    // dirty.
    m_isDirty = true;
    updateRenderSettings();
}

// --- The camera ---

void qvGUIManager::updateRenderSettings() {
    if (!renderCamera) return;
    if (!overrideCamera) updateRenderCamera();
    if (transform()->HasChanged()) {
        Vector3 scale = transform()->LocalScale();
        // The scale must be positive and uniform, and x decides: (2, 3, 2) becomes (2, 2, 2), and
        // an x of 0 becomes 0.001.
        if (scale.x <= 0 || !Mathf::Approximately(scale.y, scale.x) || !Mathf::Approximately(scale.z, scale.x))
            transform()->SetLocalScale(Vector3::One() * std::max(scale.x, 0.001f));
        transform()->ClearChanged();
    }
    if (!overrideCamera) {
        // An orthographic size is half the visible height. Pixel perfect at 1200 pixels and a
        // fixed height of 600 it is 2, so 4 units are visible, just what 1200 GUI pixels take up
        // at scale 1.
        float size = pixelPerfectMode ? renderCamera->PixelHeight() / static_cast<float>(fixedHeight) : 1;
        renderCamera->orthographicSize = size;
        renderCamera->fieldOfView = 60 * size;
    }
    if (m_cachedScreenSize == Vector2()) m_cachedScreenSize = Vector2(fixedWidth, fixedHeight);
}

void qvGUIManager::updateRenderCamera() {
    Camera& camera = *renderCamera;
    camera.clearFlags = camera.target ? CameraClearFlags::SolidColor : overrideClearFlags;
    if (camera.target) camera.backgroundColor = Color::Clear();

    auto* guiCamera = camera.GetComponent<qvGUICamera>();
    Vector3 offset = guiCamera ? guiCamera->cameraPositionOffset : Vector3();
    offset -= Vector3(m_uiOffset) * PixelsToUnits();
    if (camera.isOrthographic) {
        // The camera may lie in the plane of the controls, so the clip range has to reach behind
        // it.
        camera.nearClip = std::min(camera.nearClip, -1.0f);
        camera.farClip = std::max(camera.farClip, 1.0f);
    } else {
        std::array<Vector3, 4> corners = GetCorners();
        float height = Vector3::Distance(corners[0], corners[3]) * (uiScaleLegacy ? 1 : uiScale);
        // The distance at which the height just fills the field of view: a height of 2 at 60
        // degrees gives about 1.73.
        float distance = height / (2 * Mathf::Tan(camera.fieldOfView * Mathf::Deg2Rad / 2));
        camera.farClip = std::max(2 * distance, camera.farClip);
        offset += transform()->TransformDirection(Vector3::Back()) * (distance / uiScale);
    }
    // On screens with an odd number of pixels the middle lies within one.
    float halfPixel = 1.0f / fixedHeight;
    // One GUI pixel is 2 / fixedHeight units at scale 1, hence half of one is 1 / fixedHeight.
    if (camera.PixelWidth() % 2 != 0) offset.x += halfPixel;
    if (camera.PixelHeight() % 2 != 0) offset.y += halfPixel;
    if ((camera.transform()->LocalPosition() - offset).SqrMagnitude() > 0) camera.transform()->SetLocalPosition(offset);
}

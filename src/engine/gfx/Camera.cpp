/*
 * Turns a camera's settings into matrices, finds the renderers within its view and draws them into
 * its target. RenderAll takes the enabled cameras by depth, and Render draws one of them straight
 * into its target, or through pictures in between when components on its object work on the
 * finished image. Both ways lead to Draw, which culls, runs the callbacks of what is visible,
 * drops what these switched off and then hands a sorted list to the device. The layer lists that
 * culling reads are reset once for a whole RenderAll, but before each culling outside it.
 */
#include "engine/gfx/Camera.h"

#include "engine/gfx/DrawList.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Renderers.h"
#include "engine/math/Mathf.h"
#include "engine/platform/SystemInfo.h"
#include "engine/scene/Errors.h"
#include "engine/scene/FrameTimes.h"

CLASS(Camera, Component, isOrthographic, orthographicSize, fieldOfView, nearClip, farClip, rect, depth, cullingMask,
      clearFlags, backgroundColor, target);

void Camera::CopyFrom(const Camera* other) {
    GetClass().CopyFields(this, other);
    // These two aren't among the fields named in CLASS, so they are copied by hand.
    depthTarget = other->depthTarget;
    m_aspect = other->m_aspect;
    transform()->SetPositionAndRotation(other->transform()->Position(), other->transform()->Rotation());
}

Rect Camera::PixelRect() const {
    // Edges are rounded, not sizes, so that neighbours share theirs without a gap or an overlap.
    // On a target 1001 wide, parts that meet at 0.3 both take 300.3 to 300: one gets 300 pixels,
    // the other 701.
    auto edge = [](float part, int size) { return Mathf::Round(Mathf::Clamp01(part) * static_cast<float>(size)); };
    int width = Target()->Width(), height = Target()->Height();
    return Rect::FromMinMax({edge(rect.x, width), edge(rect.y, height)},
                            {edge(rect.XMax(), width), edge(rect.YMax(), height)});
}

float Camera::Aspect() const {
    Rect pixels = PixelRect();
    // A set aspect goes first; a rectangle without height gives 1 instead of a division by zero.
    return m_aspect > 0 ? m_aspect : pixels.height > 0 ? pixels.width / pixels.height : 1;
}

Matrix4 Camera::WorldToCamera() const {
    // The view looks along -z, the object along its forward axis.
    return Matrix4::TRS(transform()->Position(), transform()->Rotation(), {1, 1, -1}).Inverse();
}

Matrix4 Camera::Projection() const {
    float aspect = Aspect();
    if (!isOrthographic) return Matrix4::Perspective(fieldOfView, aspect, nearClip, farClip);
    float width = orthographicSize * aspect;
    return Matrix4::Ortho(-width, width, -orthographicSize, orthographicSize, nearClip, farClip);
}

Vector3 Camera::WorldToViewport(Vector3 point) const {
    Vector3 seen = WorldToCamera().MultiplyPoint(point);
    Vector3 projected = Projection().ProjectPoint(seen);
    // The projection gives -1 to 1, which becomes 0 to 1: -1 to 0, 0 to 0.5. In view space z is
    // negative before the camera, so its sign is turned to give a distance.
    return {projected.x * 0.5f + 0.5f, projected.y * 0.5f + 0.5f, -seen.z};
}

Vector3 Camera::ViewportToWorld(Vector3 point) const {
    // Half the height of the view at that distance. With 60 degrees and z = 10 it is tan(30°) *
    // 10, about 5.77; without perspective the distance doesn't matter.
    float height = isOrthographic ? orthographicSize : Mathf::Tan(fieldOfView * 0.5f * Mathf::Deg2Rad) * point.z;
    Vector3 seen((point.x * 2 - 1) * height * Aspect(), (point.y * 2 - 1) * height, point.z);
    return transform()->Position() + transform()->Rotation() * seen;
}

Vector3 Camera::ViewportToScreen(Vector3 point) const {
    Rect pixels = PixelRect();
    return {pixels.x + point.x * pixels.width, pixels.y + point.y * pixels.height, point.z};
}

Vector3 Camera::ScreenToViewport(Vector3 point) const {
    Rect pixels = PixelRect();
    return {(point.x - pixels.x) / pixels.width, (point.y - pixels.y) / pixels.height, point.z};
}

Ray Camera::ViewportToRay(Vector3 point) const {
    Vector3 near = ViewportToWorld({point.x, point.y, nearClip});
    // Without perspective all rays run parallel; with it they spread from the camera's position
    // through the point on the near plane.
    return {near, isOrthographic ? transform()->Forward() : near - transform()->Position()};
}

namespace {
// In the order in which they were switched on.
std::vector<Camera*> s_cameras;
// While it is set, FindVisible uses the layer lists as RenderAll has left them and doesn't reset
// them for each camera.
bool s_areAllDrawing = false;

// What a camera sees: the space within six planes.
class View {
public:
    // A point is in view when -w <= x <= w after the projection, and the same for y and z. So w +
    // x >= 0 and w - x >= 0 are two planes, each the matrix's last row plus or minus the row of
    // the axis. They aren't normalised, as only the sign of the result counts.
    explicit View(const Matrix4& m) : m_box(BoxAround(m.Inverse())) {
        for (int axis = 0; axis < 3; ++axis) {
            for (int side = 0; side < 2; ++side) {
                float sign = side == 0 ? 1.0f : -1.0f;
                for (int i = 0; i < 4; ++i) m_planes[axis * 2 + side][i] = m(3, i) + sign * m(axis, i);
            }
        }
    }
    bool Meets(const Bounds& bounds) const { return IsNear(bounds) && MeetsPlanes(bounds); }

private:
    // Which most aren't, and that is found soon.
    bool IsNear(const Bounds& bounds) const {
        // Boxes overlap only if on each axis their centres are no farther apart than both half
        // sizes together: 7 apart with 3 and 5 still meets, as 7 <= 8.
        Vector3 apart = bounds.center - m_box.center, reach = bounds.extents + m_box.extents;
        return std::abs(apart.x) <= reach.x && std::abs(apart.y) <= reach.y && std::abs(apart.z) <= reach.z;
    }
    bool MeetsPlanes(const Bounds& bounds) const {
        Vector3 c = bounds.center, e = bounds.extents;
        // Tests the corner that lies farthest towards the inside of each plane; the box is out
        // once even that one is behind. For the plane (1, 0, 0, 5), a centre at x = -6 and a half
        // size of 2 give -6 + 5 + 2 = 1, so it meets. A box near an edge of the view can pass
        // although it lies just outside.
        return std::ranges::all_of(m_planes, [&](const std::array<float, 4>& p) {
            return p[0] * c.x + p[1] * c.y + p[2] * c.z + p[3] + std::abs(p[0]) * e.x + std::abs(p[1]) * e.y +
                       std::abs(p[2]) * e.z >=
                   0;
        });
    }
    // A little larger, so that the planes decide about all that touches them.
    static Bounds BoxAround(const Matrix4& viewToWorld) {
        constexpr float kMargin = 1.01f;
        // Begins with a point inside the view; from the world's origin the box would stretch to
        // reach there as well.
        Bounds box(viewToWorld.ProjectPoint({}), {});
        for (int corner = 0; corner < 8; ++corner)
            box.Encapsulate(
                viewToWorld.ProjectPoint(Vector3(corner & 1 ? 1 : -1, corner & 2 ? 1 : -1, corner & 4 ? 1 : -1)));
        box.extents *= kMargin;
        return box;
    }

    std::array<std::array<float, 4>, 6> m_planes;
    Bounds m_box;
};

struct Visible {
    Renderer* renderer;
    float distance;  // along the view
    int place;       // among all renderers
};

std::vector<Visible> FindVisible(const Matrix4& worldToCamera, const Matrix4& projection, int cullingMask) {
    constexpr size_t kUsualCount = 128, kAhead = 4;
    std::vector<Visible> visible;
    if (cullingMask == 0) return visible;
    // Outside RenderAll, layers may have changed since the lists were made.
    if (!s_areAllDrawing) Renderers::ForgetLayers();
    visible.reserve(kUsualCount);
    View view(projection * worldToCamera);
    for (int layer = 0; layer < 32; ++layer) {
        if (!(cullingMask >> layer & 1)) continue;
        const std::span<const int> places = Renderers::OnLayer(layer);
        for (size_t i = 0; i < places.size(); ++i) {
            // Fetches the entry four places ahead of its turn; the last four steps have none left
            // to fetch.
            if (i + kAhead < places.size()) Renderers::All()[places[i + kAhead]].Fetch();
            const int place = places[i];
            Renderers::Entry& entry = Renderers::All()[place];
            const Bounds bounds = entry.GetBounds();
            if (view.Meets(bounds))
                visible.push_back({entry.renderer, -worldToCamera.MultiplyPoint(bounds.center).z, place});
        }
    }
    // The loop goes layer by layer; this restores the order among all renderers, in which the
    // callbacks run and which DrawList uses to settle ties.
    std::ranges::sort(visible, {}, &Visible::place);
    return visible;
}

void CallBeforeDrawn(const std::vector<Visible>& visible) {
    for (const auto& [renderer, distance, place] : visible) {
        if (!(renderer->gameObject()->Hooks() & kHasBeforeDrawn)) continue;
        const auto& components = renderer->gameObject()->Components();
        // The size is read anew at each step and no iterator is held, since a callback can change
        // the list.
        for (size_t i = 0; i < components.size(); ++i)
            if (components[i]->IsEnabled())
                GuardCallback([&] {
                    TimedWork time(FrameWork::Callbacks, components[i].Get());
                    components[i]->BeforeDrawn();
                });
    }
}

// The edges from PixelRect are whole numbers already, so the casts cut nothing off.
PixelArea AreaOf(const Rect& pixels) {
    return {static_cast<int>(pixels.x), static_cast<int>(pixels.y), static_cast<int>(pixels.width),
            static_cast<int>(pixels.height)};
}
}  // namespace

bool Camera::Sees(const Bounds& bounds) const { return View(Projection() * WorldToCamera()).Meets(bounds); }

// The given layers take the place of cullingMask; with none the answer is false.
bool Camera::SeesLayers(int layers) const { return !FindVisible(WorldToCamera(), Projection(), layers).empty(); }

void Camera::WhenEnabled() { s_cameras.push_back(this); }
void Camera::WhenDisabled() { std::erase(s_cameras, this); }

void Camera::RenderAll() {
    // Callbacks can switch cameras on and off, which changes s_cameras, so a copy is walked. One
    // switched off meanwhile is skipped below, one switched on waits for the next RenderAll. The
    // stable sort keeps equal depths in the order of switching on.
    std::vector<Ref<Camera>> cameras(s_cameras.begin(), s_cameras.end());
    std::ranges::stable_sort(cameras, {}, [](const Ref<Camera>& camera) { return camera->depth; });
    Renderers::ForgetLayers();
    s_areAllDrawing = true;
    for (Camera* camera : cameras)
        if (camera && camera->IsActive()) GuardCallback([&] { camera->Render(); });
    s_areAllDrawing = false;
}

void Camera::Render() {
    TimedWork time(FrameWork::Camera, Name());
    PixelArea area = AreaOf(PixelRect());
    std::vector<Component*> steps = ImageSteps();
    // An empty area goes to Draw too, which returns at once, so that no picture without size is
    // taken.
    if (steps.empty() || area.width <= 0 || area.height <= 0)
        Draw(Target(), area);
    else
        DrawWithSteps(steps, area);
}

void Camera::RenderWith(Shader* shader) {
    RenderWith([shader](const Renderer&, const Material&) { return shader; });
}

void Camera::RenderWith(const ShaderChoice& choose) {
    // The image steps are left out here.
    if (!SystemInfo::isUnattended) Draw(Target(), AreaOf(PixelRect()), choose);
}

void Camera::Draw(RenderTarget* into, const PixelArea& area, const ShaderChoice& choose) {
    if (area.width <= 0 || area.height <= 0) return;
    // Fixed before the callbacks run: a camera moved by one of them shows it in its next picture.
    Matrix4 worldToCamera = WorldToCamera(), projection = Projection();
    std::vector<Visible> visible = FindVisible(worldToCamera, projection, cullingMask);
    CallBeforeDrawn(visible);

    // BeforeDrawn may have switched some off; these are neither noted as seen nor drawn.
    std::erase_if(visible, [](const Visible& entry) { return !entry.renderer->IsActive(); });
    for (const Visible& entry : visible) Renderers::NoteSeen(entry.renderer);

    Device& device = Device::Current();
    // Up to here all happens without a picture as well, so the game's callbacks run the same way.
    if (!device.IsDrawing()) return;
    device.SetTarget(into, area, depthTarget);
    device.SetViewProjection(projection * worldToCamera);
    if (clearFlags != CameraClearFlags::Nothing)
        device.Clear(clearFlags == CameraClearFlags::SolidColor ? &backgroundColor : nullptr, true);
    // Kept between calls, so that its vectors hold on to their memory.
    static DrawList s_list;
    s_list.Clear();
    for (const Visible& entry : visible) s_list.Add(*entry.renderer, entry.distance);
    s_list.Sort();
    s_list.Draw(choose);
}

void Camera::FinishPicture(const std::function<void(RenderTarget*, const PixelArea&)>& draw) {
    // Tells DrawWithSteps to end after the current step and to leave out its own copy into the
    // target.
    m_isPictureFinished = true;
    draw(Target(), AreaOf(PixelRect()));
}

std::vector<Component*> Camera::ImageSteps() const {
    std::vector<Component*> steps;
    // The object's hooks are asked first, which spares most work when it has no step. The steps
    // keep the order of the components.
    if (gameObject()->Hooks() & kHasAfterImage)
        for (Component* component : gameObject()->Components())
            if (component && component->IsActive() && component->GetClass().hooks & kHasAfterImage)
                steps.push_back(component);
    return steps;
}

// Each step reads one picture and writes the next, after which the one it read is given back. With
// two steps on a whole target the camera draws into A, the first step goes from A to B and the
// second from B into the target. On a part of the target the second writes C, which is then copied
// into its place.
void Camera::DrawWithSteps(const std::vector<Component*>& steps, const PixelArea& area) {
    Ref<RenderTarget> final = Target();
    auto take = [&] { return RenderTarget::Take(area.width, area.height, 24, final->Format()); };
    const PixelArea whole = {0, 0, area.width, area.height};
    // The area lies within the target, so equal sizes also mean that it starts at 0, 0.
    bool isWhole = area.width == final->Width() && area.height == final->Height();

    Ref<RenderTarget> image = take();
    // Unless the colours are cleared, the camera draws over what the target shows already, so the
    // picture has to begin with that.
    if (clearFlags != CameraClearFlags::SolidColor) Graphics::CopyPart(final, area, image, whole);
    Draw(image, whole);
    m_isPictureFinished = false;
    for (Component* step : steps) {
        Ref<RenderTarget> next = isWhole && step == steps.back() ? final : take();
        GuardCallback([&] {
            TimedWork time(FrameWork::Callbacks, step);
            step->AfterImage(image, next);
        });
        RenderTarget::GiveBack(image);
        image = next;
        if (m_isPictureFinished) break;
    }
    if (image == final) return;
    // After FinishPicture the target has its picture, which a copy would cover; the last one taken
    // is only given back.
    if (!m_isPictureFinished) Graphics::CopyPart(image, whole, final, area);
    RenderTarget::GiveBack(image);
}

/*
 * Draws textured rectangles straight through the Device, without scene objects, and runs the
 * drawing of a whole frame. The copying functions each set a target and a 0 to 1 projection,
 * upload one rectangle and draw it with a material. DrawOnScreen only queues pictures; DrawFrame
 * draws them after the cameras and empties the queue.
 */
#include "engine/gfx/Graphics.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Renderers.h"
#include "engine/scene/FrameLoop.h"

namespace {
struct ScreenPicture {
    // Keeps the texture alive until the frame is drawn.
    Ref<Texture> texture;
    Rect rect;
    Color tint;
};
std::vector<ScreenPicture> s_screenPictures;

// Without a display, too, cameras find out what they see.
[[maybe_unused]] const bool s_isHooked = (FrameLoop::SetDrawing(Graphics::DrawFrame), true);

Ref<Material> NewMaterial(std::string_view shaderName) { return New<Material>(Shader::Find(shaderName)); }

// Corners in the order lower left, lower right, upper left, upper right.
void UploadRectangle(const Rect& at, const Rect& uv, Color32 color) {
    Vertex corners[4];
    for (int i = 0; i < 4; ++i) {
        // Bit 0 of the number means right and bit 1 means up, so corner 2 has right 0 and up 1,
        // the upper left.
        auto right = static_cast<float>(i & 1), up = static_cast<float>(i >> 1);
        corners[i].position = {at.x + at.width * right, at.y + at.height * up};
        corners[i].uv = corners[i].uv2 = {uv.x + uv.width * right, uv.y + uv.height * up};
        corners[i].color = color;
    }
    // Two triangles that share the edge between corners 1 and 2.
    static constexpr int kIndices[] = {0, 1, 2, 2, 1, 3};
    Device::Current().Upload(corners, kIndices);
}

// Has no mesh, so the device takes the six indices of the last UploadRectangle.
void DrawRectangle(Texture* texture, Material* material, int pass) {
    DrawCall call{.shader = material->shader, .material = material, .mainTexture = texture, .indexCount = 6};
    Device::Current().Draw(call, pass);
}
}  // namespace

void Graphics::Copy(Texture* source, RenderTarget* target, Material* material, int pass) {
    CopyPart(source, {0, 0, source->Width(), source->Height()}, target, {0, 0, target->Width(), target->Height()},
             material, pass);
}

void Graphics::CopyPart(Texture* source, const PixelArea& from, RenderTarget* target, const PixelArea& to,
                        Material* material, int pass) {
    static const Ref<Material> s_copy = NewMaterial("Engine/Copy");
    if (!material) material = s_copy;
    // Without a shader or such a pass the target stays as it was.
    if (!material->shader || pass >= static_cast<int>(material->shader->passes.size())) return;
    Vector2 size(static_cast<float>(source->Width()), static_cast<float>(source->Height()));
    // Pixels to texture coordinates: x = 64 in a source 256 wide gives 0.25.
    auto inSource = [&](int x, int y) {
        return Vector2(static_cast<float>(x) / size.x, static_cast<float>(y) / size.y);
    };
    Device& device = Device::Current();
    device.SetTarget(target, to);
    // The unit square fills the viewport, which SetTarget has just set to the wanted part.
    device.SetViewProjection(Matrix4::Ortho(0, 1, 0, 1, -1, 1));
    UploadRectangle({0, 0, 1, 1}, {inSource(from.x, from.y), inSource(from.width, from.height)}, {255, 255, 255, 255});
    DrawRectangle(source, material, pass);
}

// The material must not be null, as no default takes its place here.
void Graphics::CopyWithin(Texture* source, RenderTarget* target, const PixelArea& part, Vector2 min, Vector2 max,
                          Material* material, int pass) {
    const auto width = static_cast<float>(part.width), height = static_cast<float>(part.height);
    // Limits are cut to 0 to 1 and rounded outwards to whole pixels: in a part 100 wide, 0.255 to
    // 0.5 becomes pixels 25 to 50. The texture coordinates come from the rounded numbers, 0.25
    // with a size of 0.25, so the source isn't shifted against a full copy.
    const Vector2 low(std::floor(std::max(min.x, 0.0f) * width), std::floor(std::max(min.y, 0.0f) * height));
    const Vector2 high(std::ceil(std::min(max.x, 1.0f) * width), std::ceil(std::min(max.y, 1.0f) * height));
    const Vector2 size = high - low;
    if (size.x <= 0 || size.y <= 0) return;
    Device& device = Device::Current();
    device.SetTarget(target, {part.x + static_cast<int>(low.x), part.y + static_cast<int>(low.y),
                              static_cast<int>(size.x), static_cast<int>(size.y)});
    device.SetViewProjection(Matrix4::Ortho(0, 1, 0, 1, -1, 1));
    UploadRectangle({0, 0, 1, 1}, {low.x / width, low.y / height, size.x / width, size.y / height},
                    {255, 255, 255, 255});
    DrawRectangle(source, material, pass);
}

// Clears the depth along with the color.
void Graphics::Fill(RenderTarget* target, const Color& color) {
    Device::Current().SetTarget(target, {0, 0, target->Width(), target->Height()});
    Device::Current().Clear(&color, true);
}

void Graphics::DrawOnScreen(Texture* texture, const Rect& rect, const Color& tint) {
    s_screenPictures.push_back({texture, rect, tint});
}

void Graphics::DrawFrame() {
    static const ShaderProperty kTime = "_Time";
    float time = Time::GameTime();
    // Set before the cameras, whose shaders may read it. After 40 seconds it is (2, 40, 80, 120).
    GlobalShaderValues().SetVector(kTime, {time / 20, time, time * 2, time * 3});
    Camera::RenderAll();
    if (!s_screenPictures.empty()) {
        static const Ref<Material> s_picture = NewMaterial("Engine/Sprite");
        RenderTarget* screen = RenderTarget::Screen();
        auto width = static_cast<float>(screen->Width()), height = static_cast<float>(screen->Height());
        Device& device = Device::Current();
        device.SetTarget(screen, {0, 0, screen->Width(), screen->Height()});
        // Bottom and top are swapped so that y runs down from the screen's upper edge.
        device.SetViewProjection(Matrix4::Ortho(0, width, height, 0, -1, 1));
        for (const ScreenPicture& picture : s_screenPictures) {
            // With y running down, the "lower" corners land at the top of the rectangle. The
            // negative height gives them v = 1 and the others v = 0, which keeps the picture
            // upright.
            UploadRectangle(picture.rect, {0, 1, 1, -1}, picture.tint);
            DrawRectangle(picture.texture, s_picture, 0);
        }
        // A picture lasts one frame and has to be added again for the next.
        s_screenPictures.clear();
    }
    // Comes after all cameras have rendered, in frames without pictures, too.
    Renderers::UpdateVisibility();
}

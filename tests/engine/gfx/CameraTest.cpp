/*
 * Draws small scenes with cameras and compares single pixels with the expected colours. The
 * fixture opens an offscreen display of 160 by 90, AddCamera() and AddSquare() fill the scene, and
 * after RunFrames() or Camera::Render() the test reads the screen with At() or a target with
 * Pixel(). These helpers share one scale, ten pixels to a unit. Two tests do without pixels: one
 * closes the display and checks visibility alone, the other counts the draw calls in a
 * RecordingDevice.
 */
#include "engine/gfx/Camera.h"

#include <gtest/gtest.h>

#include "../../TestMain.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/LineRenderer.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/gfx/RecordingDevice.h"
#include "engine/gfx/Sprite.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/scene/Scene.h"

namespace {
constexpr Color32 kRed(255, 0, 0), kGreen(0, 255, 0), kBlue(0, 0, 255), kBlack(0, 0, 0), kWhite(255, 255, 255);

// A camera that sees one unit as ten pixels, with the origin in the middle of the picture.
Camera* AddCamera() {
    auto* camera = GameObject::Create("Camera")->AddComponent<Camera>();
    camera->transform()->SetPosition({0, 0, -10});
    // This is half the visible height in units: 90 / 20 = 4.5, so 9 units fill 90 pixels. The
    // display has to be open before, because its height is read here.
    camera->orthographicSize = static_cast<float>(Display::Height()) / 20;
    return camera;
}

SpriteRenderer* AddSquare(Vector3 position, Color color, float size = 1) {
    // One sprite for all squares, so that they share a texture and can be joined into one draw
    // call.
    static const Ref<Sprite> s_pixel = New<Sprite>(Texture::White());
    auto* renderer = GameObject::Create("Square")->AddComponent<SpriteRenderer>();
    renderer->transform()->SetPosition(position);
    // With the factor of 16 the sprite is as many units wide as size says.
    renderer->transform()->SetLocalScale({size * 16, size * 16, 1});
    renderer->sprite = s_pixel;
    renderer->color = color;
    return renderer;
}

Ref<Shader> MakeShader(std::string_view text) { return Shader::FromText(text, "Test.shader"); }

// Offscreen, drawn by software.
class CameraTest : public testing::Test {
protected:
    // Opened anew for each test, and before its body, since AddCamera() reads the height.
    CameraTest() { Display::Open({.kind = DisplayKind::Offscreen, .width = 160, .height = 90}); }
    ~CameraTest() override { Display::Close(); }

    // The pixel at a place of the world.
    static Color32 At(float x, float y) {
        RenderTarget* screen = RenderTarget::Screen();
        return screen->Pixel(screen->Width() / 2 + static_cast<int>(x * 10),
                             screen->Height() / 2 + static_cast<int>(y * 10));
    }
};

// An image step whose effect is easy to foretell: red becomes cyan, black becomes white, and two
// of them cancel each other out.
struct Inverter : Component {
    Ref<Material> material = New<Material>(MakeShader(R"(
properties: {_MainTex: black}
passes:
  - blend: None
    fragment: "void main() { fragColor = vec4(1.0 - texture(_MainTex, v_uv).rgb, 1.0); }"
)"));
    void AfterImage(RenderTarget* source, RenderTarget* target) override { Graphics::Copy(source, target, material); }
};
CLASS(Inverter, Component);
}  // namespace

TEST_F(CameraTest, DrawsInOrder) {
    AddCamera();
    // Each pair overlaps; the name says what decides, and the green one is to win.
    struct Case {
        const char* what;
        void (*favour)(SpriteRenderer* green, SpriteRenderer* red);
    };
    // From the third case on, red gets the advantage in the criterion that ranks lower, so green
    // wins only if the higher one is compared first.
    const Case cases[] = {
        {"later one", [](SpriteRenderer*, SpriteRenderer*) {}},
        {"depth", [](SpriteRenderer* green, SpriteRenderer*) { green->transform()->Translate({0, 0, -1}); }},
        {"order before depth",
         [](SpriteRenderer* green, SpriteRenderer* red) {
             green->sortingOrder = -1, red->sortingOrder = -2;
             red->transform()->Translate({0, 0, -1});
         }},
        {"layer before order",
         [](SpriteRenderer* green, SpriteRenderer* red) {
             green->sortingLayer = SortingLayer::Player;
             red->sortingOrder = 5;
         }},
        {"queue before layer",
         [](SpriteRenderer* green, SpriteRenderer* red) {
             // Changes the queue for the green square alone, not for the red one too.
             green->OwnMaterial()->queue = 3001;
             red->sortingLayer = SortingLayer::Foreground;
         }},
    };
    for (const Case& each : cases) {
        bool isFirstCase = &each == cases;
        // Without any favour the later square wins. So green comes second in the first case and
        // first in the others, where it would lose if the favour had no effect.
        SpriteRenderer* first = AddSquare({}, isFirstCase ? Color::Red() : Color::Green());
        SpriteRenderer* second = AddSquare({0.5f, 0}, isFirstCase ? Color::Green() : Color::Red());
        each.favour(isFirstCase ? second : first, isFirstCase ? first : second);
        RunFrames();
        // The squares reach from -0.5 to 0.5 and from 0 to 1, so this point lies in both.
        EXPECT_EQ(At(0.25f, 0), kGreen) << each.what;
        first->gameObject()->DestroyNow();
        second->gameObject()->DestroyNow();
    }
}

TEST_F(CameraTest, DrawsPartsOfTheScreenAndTargets) {
    Camera* camera = AddCamera();
    camera->backgroundColor = Color::Blue();
    camera->rect = {0.5f, 0, 0.5f, 1};
    SpriteRenderer* square = AddSquare({0, 0}, Color::Red());
    square->gameObject()->SetLayer(Layers::GUI);
    RunFrames();
    EXPECT_EQ(At(-1, 0), kBlack);
    EXPECT_EQ(At(1, 0), kBlue);
    EXPECT_EQ(At(4, 0), kRed);  // the middle of the right half
    EXPECT_EQ(camera->PixelWidth(), 80);
    // The camera's middle is now pixel 120, and one unit to the right adds 10. The third value is
    // the distance from the camera, from z = -10 to 0.
    EXPECT_EQ(camera->WorldToScreen({1, 0, 0}), Vector3(130, 45, 10));
    EXPECT_EQ(camera->ScreenToWorld({130, 45, 10}), Vector3(1, 0, 0));

    camera->cullingMask = ~Layers::Mask({Layers::GUI});
    RunFrames();
    EXPECT_EQ(At(4, 0), kBlue);

    camera->rect = {0, 0, 1, 1};
    camera->cullingMask = Layers::kAll;
    // The camera's 9 units now fill 9 pixels, so the square covers exactly one, the middle one at
    // (7, 4).
    Ref<RenderTarget> small = RenderTarget::Take(15, 9, 24);
    camera->target = small;
    RunFrames();
    EXPECT_EQ(small->Pixel(7, 4), kRed);
    EXPECT_EQ(small->Pixel(0, 0), kBlue);

    // A camera with a part of the screen passes it on to its steps as a whole.
    camera->target = nullptr;
    camera->rect = {0.5f, 0, 0.5f, 1};
    auto* inverter = camera->gameObject()->AddComponent<Inverter>();
    RunFrames();
    EXPECT_EQ(At(4, 0), Color32(0, 255, 255));
    // Had the step worked on the whole screen, the black beside the camera's part would have
    // turned white.
    EXPECT_EQ(At(-1, 0), kBlack);
    inverter->SetEnabled(false);

    // The next one to take it finds it clear.
    camera->gameObject()->DestroyNow();
    // Only the address is kept for comparison. Taking the same size again must bring back the same
    // target, without the red pixel it held before.
    const RenderTarget* address = small;
    RenderTarget::GiveBack(small);
    small = RenderTarget::Take(15, 9, 24);
    EXPECT_EQ(small.Get(), address);
    EXPECT_EQ(small->Pixel(7, 4), Color32(0, 0, 0, 0));
}

TEST_F(CameraTest, RunsImageSteps) {
    Camera* camera = AddCamera();
    AddSquare({0, 0}, Color::Red());
    auto* inverter = camera->gameObject()->AddComponent<Inverter>();
    RunFrames();
    EXPECT_EQ(At(0, 0), Color32(0, 255, 255));
    EXPECT_EQ(At(3, 0), kWhite);
    camera->gameObject()->AddComponent<Inverter>();
    RunFrames();
    // The second step inverts what the first one made, so the square is red again and the
    // background black.
    EXPECT_EQ(At(0, 0), kRed);
    inverter->SetEnabled(false);
    camera->clearFlags = CameraClearFlags::Depth;  // then the step works on what others have drawn
    // One step is left and the colours are no longer cleared, so each frame inverts the one
    // before: the black background turns white, then black again.
    RunFrames();
    EXPECT_EQ(At(3, 0), kWhite);
    RunFrames();
    EXPECT_EQ(At(3, 0), kBlack);
}

// A mask is drawn by another shader and by the depth of the first picture, so that only what is visible there counts.
TEST_F(CameraTest, ReplacesShadersOnTheSameDepth) {
    constexpr std::string_view kSolid = R"(
queue: 2000
tags: [Solid]
properties: {_Color: [1, 1, 1, 1]}
passes: [{blend: None, depthWrite: true, fragment: "void main() { fragColor = _Color * v_color; }"}]
)";
    Ref<Material> solid = New<Material>(MakeShader(kSolid));
    Camera* camera = AddCamera();
    // Frames would draw with it as well; here only the two calls made by hand may draw.
    camera->SetEnabled(false);
    SpriteRenderer* front = AddSquare({0, 0, 1}, Color::Red());
    SpriteRenderer* back = AddSquare({0.5f, 0, 2}, Color::Green());
    AddSquare({-2, 0, 0}, Color::Blue());
    back->transform()->SetRotation(Quaternion::AroundZ(7));
    front->sharedMaterials = back->sharedMaterials = {solid};

    Ref<RenderTarget> picture = RenderTarget::Take(160, 90, 24), mask = RenderTarget::Take(160, 90);
    camera->target = picture;
    camera->Render();
    // The front square has left its depth in the picture but must not be drawn into the mask,
    // where it would pass the test for equal depth itself.
    front->gameObject()->SetLayer(Layers::GUI);
    camera->cullingMask = ~Layers::Mask({Layers::GUI});
    camera->target = mask;
    camera->depthTarget = picture;
    // Clearing would wipe out the depth of the first picture, which the second pass compares with.
    camera->clearFlags = CameraClearFlags::Nothing;
    Ref<Shader> white =
        MakeShader("passes: [{blend: None, depthTest: Equal, fragment: 'void main() { fragColor = vec4(1); }'}]");
    // Returning null leaves a renderer out. The blue square's shader has no such tag, so nothing
    // of it may appear in the mask.
    camera->RenderWith([&](const Renderer&, const Material& material) {
        return material.shader->HasTag("Solid") ? white.Get() : nullptr;
    });
    int greenCount = 0;
    for (int y = 0; y < 90; ++y) {
        for (int x = 0; x < 160; ++x) {
            bool isGreen = picture->Pixel(x, y) == kGreen;
            greenCount += isGreen;
            ASSERT_EQ(mask->Pixel(x, y), isGreen ? kWhite : Color32(0, 0, 0, 0)) << x << "," << y;
        }
    }
    // The square is 10 by 10 pixels and about half of it is hidden behind the red one.
    EXPECT_NEAR(greenCount, 50, 5);
}

// Large meshes stay on the device, small ones are joined with others: both must look the same.
TEST_F(CameraTest, DrawsMeshesOfEverySize) {
    AddCamera();
    auto makeMaterial = [](Color color) {
        Ref<Material> material = New<Material>(Shader::Find("Engine/Sprite"));
        material->SetColor("_Color", color);
        return material;
    };
    std::vector<Color32> pictures[2];
    for (int cells : {2, 20}) {
        // A square of 4 by 4 units, its left half in the first sub-mesh, turned about its middle.
        std::vector<Vector3> corners;
        std::vector<int> halves[2];
        for (int y = 0; y <= cells; ++y)
            for (int x = 0; x <= cells; ++x) corners.push_back(Vector3(x, y) * (4.0f / cells) - Vector3(2, 2));
        for (int i = 0; i < cells * cells; ++i) {
            // A row has cells + 1 corners, so the corner above is that many further on. With 2
            // cells, cell 3 starts at corner 1 * 3 + 1 = 4 and has 7 above it.
            int corner = i / cells * (cells + 1) + i % cells, above = corner + cells + 1;
            // Sorts cells by column into the left or right half: with 20 cells column 9 gives 18 /
            // 20 = 0 and column 10 gives 20 / 20 = 1.
            std::vector<int>& half = halves[i % cells * 2 / cells];
            half.insert(half.end(), {corner, corner + 1, above, above, corner + 1, above + 1});
        }
        auto* renderer = GameObject::Create("Mesh")->AddComponent<MeshRenderer>();
        renderer->transform()->SetRotation(Quaternion::AroundZ(90));
        renderer->mesh = New<Mesh>();
        renderer->mesh->SetVertices(corners);
        renderer->mesh->SetTriangles(halves[0], 0);
        renderer->mesh->SetTriangles(halves[1], 1);
        renderer->sharedMaterials = {makeMaterial(Color::Red()), makeMaterial(Color::Green())};
        RunFrames();
        // The quarter turn brings the left half to the bottom and the right half to the top.
        EXPECT_EQ(At(0, -1), kRed);
        EXPECT_EQ(At(0, 1), kGreen);
        // Index 0 for 2 cells and 1 for 20, to be compared after the loop.
        pictures[cells / 20] = RenderTarget::Screen()->Pixels();

        // A material too many draws the last sub-mesh again, and a changed mesh is drawn as it is now.
        renderer->sharedMaterials.push_back(makeMaterial(Color::Blue()));
        // The corners move up by 4 before the turn, which on the screen means 4 to the left. The
        // triangles stay valid because the number and order of the corners don't change.
        for (Vector3& corner : corners) corner.y += 4;
        renderer->mesh->SetVertices(corners);
        RunFrames();
        EXPECT_EQ(At(-4, -1), kRed);
        EXPECT_EQ(At(-4, 1), kBlue);
        EXPECT_EQ(At(0, 1), kBlack);
        renderer->gameObject()->DestroyNow();
    }
    EXPECT_EQ(pictures[0], pictures[1]);
}

TEST_F(CameraTest, AddsLightsToOneTarget) {
    Ref<Material> light = New<Material>(MakeShader(R"(
properties: {_MainTex: black, _Color: [0, 0, 0, 0]}
passes: [{blend: Add, fragment: "void main() { fragColor = texture(_MainTex, v_uv) + _Color; }"}]
)"));
    Ref<RenderTarget> buffer = RenderTarget::Take(4, 4, 0, TargetFormat::HighRange);
    for (float red : {0.2f, 0.4f, 0.2f}) {
        light->SetColor("_Color", {red, 0.2f, 0, 0});
        // Source and target are the same, yet only _Color may be added. If the buffer were read as
        // _MainTex too, red would grow to 0.2, 0.8 and 1.8 instead of 0.8 in the end.
        Graphics::Copy(buffer, buffer, light);
    }
    Color32 sum = buffer->Pixel(2, 2);
    // Red adds up to 0.8 * 255 = 204, green to 3 * 0.2 * 255 = 153.
    EXPECT_NEAR(sum.r, 204, 1);
    EXPECT_NEAR(sum.g, 153, 1);
}

TEST_F(CameraTest, ReadsTargetsThatWereNeverDrawn) {
    Ref<Material> sum = New<Material>(MakeShader(R"(
properties: {_MainTex: black, _Other: black}
passes: [{blend: None, fragment: "void main() { fragColor = texture(_MainTex, v_uv) + texture(_Other, v_uv); }"}]
)"));
    // Nothing has been drawn into the empty one when the shader reads it as _Other; the white of
    // _MainTex must come through all the same.
    Ref<RenderTarget> empty = New<RenderTarget>(2, 2), target = New<RenderTarget>(4, 4);
    sum->SetTexture("_Other", empty);
    Graphics::Copy(Texture::White(), target, sum);
    EXPECT_EQ(target->Pixel(3, 3), kWhite);
}

TEST_F(CameraTest, DrawsRibbonsAndScreenPictures) {
    AddCamera();
    auto* line = GameObject::Create("Line")->AddComponent<LineRenderer>();
    line->sharedMaterials = {New<Material>(Shader::Find("Engine/Sprite"))};
    line->points = {{-3, 1}, {0, 1}, {0, 3}};
    line->endColor = Color::Blue();
    auto* trail = GameObject::Create("Trail")->AddComponent<TrailRenderer>();
    trail->sharedMaterials = line->sharedMaterials;
    // Six frames at 0.5 units each leave a trail of about 3 units. It ends at x = 4.5, so it
    // covers 4 but no longer reaches 1.
    trail->time = 0.1f;
    for (int i = 0; i < 20; ++i) {
        trail->transform()->SetPosition({static_cast<float>(i) * 0.5f - 5, -2});
        RunFrames();
    }
    Ref<Texture> dot = New<Texture>(1, 2, std::vector{kRed, kGreen});
    // Has to come before DrawFrame(), whose picture it becomes a part of.
    Graphics::DrawOnScreen(dot, {10, 20, 4, 4});
    Graphics::DrawFrame();
    RenderTarget* screen = RenderTarget::Screen();
    // The rectangle counts from the top of the screen but Pixel() from the bottom, hence the 90
    // minus. The texture's second pixel is its upper one, so green is above red.
    EXPECT_EQ(screen->Pixel(12, 90 - 21), kGreen);
    EXPECT_EQ(screen->Pixel(12, 90 - 23), kRed);
    EXPECT_NEAR(At(-3, 1).r, 255, 5);
    // The colour runs along the whole length of 5 units, so close to the end hardly any red is
    // left.
    EXPECT_NEAR(At(0, 2.9f).r, 0, 5);
    EXPECT_EQ(At(4, -2), kWhite);
    EXPECT_EQ(At(1, -2), kBlack);
}

namespace {
// Notes the order of the calls a renderer's visibility causes.
struct Watcher : Component {
    std::string log;
    void WhenSeen() override { log += "seen "; }
    void WhenUnseen() override { log += "unseen "; }
    void BeforeDrawn() override { log += "drawn "; }
};
CLASS(Watcher, Component);
}  // namespace

TEST_F(CameraTest, KnowsWhatItSeesWithoutADisplay) {
    Display::Close();
    Camera* camera = AddCamera();
    SpriteRenderer* square = AddSquare({0, 0}, Color::White());
    auto* watcher = square->gameObject()->AddComponent<Watcher>();
    EXPECT_FALSE(square->IsVisible());
    RunFrames(2);
    EXPECT_TRUE(square->IsVisible());
    square->transform()->SetPosition({1000, 0});
    RunFrames(2);
    EXPECT_FALSE(square->IsVisible());
    // Two frames in view give drawn, seen and drawn: seen comes only with the change, drawn with
    // each frame. After the move unseen follows once, though two frames pass.
    EXPECT_EQ(watcher->log, "drawn seen drawn unseen ");

    // A camera that is rendered by hand counts as well.
    camera->SetEnabled(false);
    camera->transform()->SetPosition({1000, 0, -10});
    // The disabled camera sees nothing in the frames themselves, so this one look keeps the square
    // visible for the next frame and no longer.
    camera->Render();
    RunFrames();
    EXPECT_TRUE(square->IsVisible());
    RunFrames();
    EXPECT_FALSE(square->IsVisible());
}

TEST_F(CameraTest, JoinsWhatLooksTheSame) {
    RecordingDevice device;
    AddCamera();
    for (int i = 0; i < 30; ++i) AddSquare({static_cast<float>(i % 6), 0}, Color::White());
    RunFrames();
    ASSERT_EQ(device.calls.size(), 1u);
    // Thirty squares of two triangles each.
    EXPECT_EQ(device.calls[0].triangleCount, 60);

    // Neither a copy parts them nor a value that the shader doesn't read; another one does.
    std::vector<SpriteRenderer*> squares = FindAll<SpriteRenderer>();
    squares[10]->OwnMaterial()->SetFloat("_Unread", 1);
    squares[20]->values.SetFloat("_Unread", 1);
    device.calls.clear();
    RunFrames();
    EXPECT_EQ(device.calls.size(), 1u);
    squares[10]->values.SetColor("_Color", Color::Red());
    device.calls.clear();
    RunFrames();
    // The tenth square now differs from its neighbours. Since the order of drawing must be kept,
    // the call splits into those before it, the square itself and those after it.
    EXPECT_EQ(device.calls.size(), 3u);
}

#include "core/OrvikCameraUtility.h"
#include "core/Vector3Extensions.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "render/spkBaseSprite.h"
#include "view/Pixelator.h"

namespace {
// Gives a camera that draws by itself the game's large pixels.
class BasicPixelator : public Component {
public:
    void AfterImage(RenderTarget* source, RenderTarget* target) override {
        constexpr float kHalfHeight = 8.4375f;  // 270 pixels of the game, 16 to a unit
        if (!m_camera) m_camera = GetComponent<Camera>();
        OrvikCameraUtility::MaintainCameraAspect(m_camera);
        m_camera->orthographicSize = kHalfHeight;
        Ref<RenderTarget> pixels = RenderTarget::Take(OrvikCameraUtility::H_PIXELS(), OrvikCameraUtility::V_PIXELS());
        Graphics::Copy(Pixelator::SmallBlackTexture(), pixels);
        source->filter = pixels->filter = TextureFilter::Point;
        Graphics::Copy(source, pixels);
        Graphics::Copy(pixels, target);
        RenderTarget::GiveBack(pixels);
    }

private:
    Ref<Camera> m_camera;
};
CLASS(BasicPixelator, Component);

// Tells the material of a god ray how large its sprite is, and keeps the ray in sight when its sprite isn't.
class ExperimentalGodrayHelper : public Component {
public:
    void WhenStarted() override { StartRoutine(SetUp()); }

private:
    Routine SetUp() {
        auto* renderer = GetComponent<MeshRenderer>();
        const Bounds sprite = GetComponent<spkBaseSprite>()->GetBounds();
        if (Material* material = renderer->SharedMaterial()) {
            material->SetVector("_MeshBoundsCenter", ToVector4(sprite.center));
            material->SetVector("_MeshBoundsExtents", ToVector4(sprite.extents));
        }
        co_await NextFrame();
        Bounds bounds = renderer->mesh->GetBounds();
        bounds.extents.y *= 7;
        renderer->mesh->SetBounds(bounds);
    }
};
CLASS(ExperimentalGodrayHelper, Component);
}  // namespace

#include "engine/gfx/Graphics.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Scene.h"

// Marks a renderer for the cameras below.
class RendererRenderer : public Component {};
CLASS(RendererRenderer, Component);

// Keeps the shaders of all marked renderers in use, so that none is made ready in the frame in which it is first seen.
class CameraRendererRenderer : public Component {
public:
    void WhenStarted() override {
        for (RendererRenderer* marker : FindAll<RendererRenderer>()) m_renderers.emplace_back(marker);
    }
    void AfterImage(RenderTarget* source, RenderTarget* target) override {
        for (RendererRenderer* marker : m_renderers)
            if (auto* renderer = marker ? marker->GetComponent<Renderer>() : nullptr)
                if (renderer->SharedMaterial()) Graphics::Copy(Texture::Clear(), m_unseen, renderer->SharedMaterial());
        Graphics::Copy(source, target);
    }

private:
    std::vector<Ref<RendererRenderer>> m_renderers;
    Ref<RenderTarget> m_unseen = New<RenderTarget>(1, 1);
};
CLASS(CameraRendererRenderer, Component);

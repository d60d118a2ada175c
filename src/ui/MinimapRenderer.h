#pragma once
#include "engine/Core.h"
#include "engine/math/Rect.h"

class Camera;
class Material;
class RenderTarget;
class Texture;

// Shows the map's camera on a quad of the GUI.
class MinimapRenderer : public Component {
public:
    Ref<Transform> QuadTransform;
    Ref<Texture> MapMaskFullscreen;
    Ref<Texture> MapMaskSmallscreen;

    // The part of the view that the map takes: the upper right corner, or all of it.
    static Rect MapRect();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDestroyed() override;

private:
    void PlaceQuad() const;
    void UpdateTarget();

    Ref<Camera> m_camera;
    Ref<Camera> m_uiCamera;
    Ref<Material> m_quadMaterial;
    Ref<RenderTarget> m_currentQuadRenderTexture;
};

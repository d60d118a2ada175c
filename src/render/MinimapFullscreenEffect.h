#pragma once
#include "engine/Core.h"

class Camera;
class Material;
class Shader;

// Lays the map over the picture of its camera.
class MinimapFullscreenEffect : public Component {
public:
    Ref<Shader> shader;  // for a material of its own
    Ref<Material> materialInstance;
    Ref<Camera> slaveCamera;  // draws the map

    void SetMaterial(Material* material);

    void WhenCreated() override;
    void AfterImage(RenderTarget* source, RenderTarget* target) override;

private:
    Ref<Camera> m_camera;
    Ref<Material> m_material;
    int m_cachedCullingMask = 0;
};

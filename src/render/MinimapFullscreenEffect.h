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
    Ref<Camera> slaveCamera;

    void SetMaterial(Material* material);
};

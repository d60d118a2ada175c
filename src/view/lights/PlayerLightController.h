#pragma once
#include "engine/Core.h"

class Material;
class Mesh;

// Darkness around a light, up to what its rays reach.
class PlayerLightController : public Component {
public:
    int resolution = 1000;  // rays
    float maxDistance = 10;
    float distortionMax = 0.5f;  // how far into a near wall one sees
    Ref<Material> shadowMaterial;
    int layerMask = -1025;

    void WhenStarted() override;
    void EachFrameLate() override;

private:
    void MoveVertices();

    std::vector<Vector3> m_directions;
    std::vector<Vector3> m_vertices;  // where each ray ends, and beyond
    Ref<Mesh> m_mesh;
};

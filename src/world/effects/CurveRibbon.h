#pragma once
#include "engine/Core.h"

class Material;
class Mesh;
class MeshRenderer;

// What a ribbon is like from its first point to its last one.
struct CurveRibbonShape {
    float startWidth = 1 / 32.0f;  // to either side
    float endWidth = 1 / 32.0f;
    float zOffset = 0;
    // It flutters the more, the further from its beginning.
    float amplitude = 0;
    float phase = 0;
    float phaseStep = 0;  // from point to point
};

// A thin strip in one colour along a curve: a string, a scarf. It stands on an object of its own; who made it shows it
// anew in each frame, and destroys the object in the end.
class CurveRibbon : public Component {
public:
    using Shape = CurveRibbonShape;

    static CurveRibbon* Create(const std::string& name, Material* material, int layer);
    void BuildMeshAlongCurve(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, const Shape& shape = {});

    Ref<MeshRenderer> renderer;

private:
    Ref<Mesh> m_mesh;
};

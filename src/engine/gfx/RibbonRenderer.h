#pragma once
#include "engine/gfx/Renderer.h"

// A band along points, flat in the plane of the game. The texture runs from its start to its end.
class RibbonRenderer : public Renderer {
public:
    float startWidth = 1;
    float endWidth = 1;
    Color startColor = Color::White();
    Color endColor = Color::White();

protected:
    struct Point {
        Vector3 position;
        float along = 0;  // 0 at the start, 1 at the end
    };
    const Mesh* BuildRibbon(std::span<const Point> points);

private:
    Ref<Mesh> m_mesh;
};

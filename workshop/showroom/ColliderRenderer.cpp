/*
 * Draws colliders as flat coloured rectangles in a mesh that is built anew whenever the renderer
 * is asked for it. MeshToDraw walks the enabled colliders, AddPixels splits each into runs of set
 * pixels, and AddRectangle turns a run into vertices and triangles. So the picture follows moves,
 * changed pixels and a changed colour without being told.
 */
#include "engine/gfx/Mesh.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"

// Shows the pixels that a body's colliders cover.
class ColliderRenderer : public Renderer {
public:
    Color color = Color::White();

    void WhenStarted() override {
        if (!SharedMaterial()) SetSharedMaterial(New<Material>(Shader::Find("Engine/Sprite")));
    }

protected:
    // The vertices already hold positions in the world, because AddRectangle starts from the
    // collider's Min.
    bool IsMeshInWorld() const override { return true; }

    const Mesh* MeshToDraw() override {
        m_vertices.clear();
        m_triangles.clear();
        for (const PixelCollider* collider : GetComponent<SpeculativeRigidbody>()->PixelColliders)
            if (collider->Enabled) AddPixels(*collider);
        // Hands over a copy, so that m_vertices keeps its memory for the next time.
        m_mesh->SetVertices(std::vector<Vertex>(m_vertices));
        m_mesh->SetTriangles(m_triangles);
        return m_mesh;
    }

private:
    // A rectangle for each run of pixels in a column.
    void AddPixels(const PixelCollider& collider) {
        for (int x = 0; x < collider.Width(); ++x)
            for (int y = 0, end; y < collider.Height(); y = end + 1) {
                // With pixels 2, 3, 4 and 6 set in a column of 8, this gives a rectangle at 2 of
                // height 3 and one at 6 of height 1. The next search starts at end + 1, since the
                // pixel at end is known to be empty or beyond the edge.
                end = y;
                while (end < collider.Height() && collider[{x, end}]) ++end;
                if (end > y) AddRectangle(collider.Min() + IntVector2(x, y), {1, end - y});
            }
    }

    void AddRectangle(IntVector2 pixel, IntVector2 size) {
        // Corners count from here: the second rectangle begins at vertex 4 and gets the triangles
        // 4, 5, 6 and 4, 6, 7.
        int first = static_cast<int>(m_vertices.size());
        for (IntVector2 corner : {IntVector2(0, 0), IntVector2(0, size.y), size, IntVector2(size.x, 0)})
            m_vertices.push_back({PixelCollider::FromCollisionVector(pixel + corner), Color32(color)});
        for (int corner : {0, 1, 2, 0, 2, 3}) m_triangles.push_back(first + corner);
    }

    Ref<Mesh> m_mesh = New<Mesh>();
    std::vector<Vertex> m_vertices;
    std::vector<int> m_triangles;
};
CLASS(ColliderRenderer, Renderer, color);

#pragma once
#include "engine/gfx/Mesh.h"
#include "engine/gfx/Renderer.h"
#include "engine/widgets/WidgetMesh.h"

class Canvas;
class Widget;

// Draws the widgets of a canvas in as few calls as their textures and materials allow. The canvas adds it by itself.
class CanvasRenderer : public Renderer {
public:
    // From back to front.
    void Show(const Canvas& canvas, std::span<const Ref<Widget>> widgets);

protected:
    const Mesh* MeshToDraw() override { return m_mesh; }
    bool IsMeshKept() const override { return true; }
    Texture* TextureToDraw(int subMesh) const override { return m_batches[subMesh].texture; }

private:
    // What one widget adds to the picture.
    struct Piece {
        Rect area;
        WidgetMesh mesh;
        int firstVertex = 0;  // among those of all
    };
    // Pieces that are drawn in one call.
    struct Batch {
        Ref<Material> material;
        Ref<Texture> texture;
        Rect area;
        std::vector<int> pieces;
    };

    Piece& NextPiece();
    bool MakePiece(const Canvas& canvas, Widget& widget, const Matrix4& worldToCanvas);
    void AddToBatch(Widget& widget);
    bool Overlaps(const Batch& batch, const Rect& area) const;
    void FillMesh();

    Ref<Mesh> m_mesh;
    std::vector<Batch> m_batches;
    std::vector<Piece> m_pieces;  // kept for their memory
    size_t m_pieceCount = 0;
    std::vector<Vertex> m_vertices;
};

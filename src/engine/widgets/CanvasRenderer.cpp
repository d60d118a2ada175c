/*
 * Turns a canvas's widgets, given from back to front, into one mesh with a submesh for each batch.
 * Show lets the widgets renew their meshes, puts a moved, tinted and clipped copy of each into a
 * piece, joins pieces of equal material and texture where the order allows it, and has FillMesh
 * write them out. Submeshes, sharedMaterials and m_batches must keep the same order, as
 * TextureToDraw looks up a batch by its submesh.
 */
#include "engine/widgets/CanvasRenderer.h"

#include "engine/gfx/Texture.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widget.h"

CLASS(CanvasRenderer, Renderer);

void CanvasRenderer::Show(const Canvas& canvas, std::span<const Ref<Widget>> widgets) {
    // The texts go first: what they ask of their fonts can move the characters of others.
    for (const Ref<Widget>& widget : widgets)
        if (widget->m_surroundings.tint.a > 0) widget->CurrentMesh();

    sortingOrder = canvas.sortingOrder;
    m_batches.clear();
    m_pieceCount = 0;
    Matrix4 worldToCanvas = transform()->WorldToLocal();
    for (const Ref<Widget>& widget : widgets)
        if (widget->m_surroundings.tint.a > 0 && MakePiece(canvas, *widget, worldToCanvas)) AddToBatch(*widget);
    FillMesh();
}

// Gives out the slot at m_pieceCount without counting it. AddToBatch does that, so a piece that
// turns out empty is overwritten by the next one. The reference holds only until m_pieces grows.
CanvasRenderer::Piece& CanvasRenderer::NextPiece() {
    if (m_pieceCount == m_pieces.size()) m_pieces.emplace_back();
    m_pieces[m_pieceCount].mesh.Clear();
    return m_pieces[m_pieceCount];
}

// False when there is nothing to be seen of it.
bool CanvasRenderer::MakePiece(const Canvas& canvas, Widget& widget, const Matrix4& worldToCanvas) {
    const WidgetMesh& source = widget.CurrentMesh();
    if (source.triangles.empty()) return false;
    Piece& piece = NextPiece();
    // A copy, since the steps below change the vertices while the widget's mesh stays in its own
    // coordinates.
    piece.mesh = source;
    Matrix4 place = worldToCanvas * widget.transform()->LocalToWorld();
    if (widget.IsOnWholePixels()) canvas.MoveToWholePixels(place);
    for (WidgetVertex& vertex : piece.mesh.vertices) vertex.position = place.MultiplyPoint(vertex.position);
    const Color& tint = widget.m_surroundings.tint;
    if (tint != Color::White())
        for (WidgetVertex& vertex : piece.mesh.vertices) vertex.color = Color(vertex.color) * tint;
    // Comes after the move, because the clip is in the canvas's coordinates.
    if (widget.m_surroundings.isClipped) piece.mesh.Clip(widget.m_surroundings.clip);
    // Clipping can leave nothing, and vertices[0] is read next.
    if (piece.mesh.triangles.empty()) return false;

    Vector2 min = piece.mesh.vertices[0].position, max = min;
    for (const WidgetVertex& vertex : piece.mesh.vertices) {
        min = Vector2::Min(min, vertex.position);
        max = Vector2::Max(max, vertex.position);
    }
    piece.area = Rect::FromMinMax(min, max);
    return true;
}

// Joins the piece to an earlier batch when nothing lies between them that it must cover.
void CanvasRenderer::AddToBatch(Widget& widget) {
    static const Ref<Material> s_usual = New<Material>(Shader::Find("Engine/Sprite"));
    Material* material = widget.material ? widget.material.Get() : s_usual.Get();
    Texture* texture = widget.TextureToDraw();
    if (!texture) texture = Texture::White();
    const Rect& area = m_pieces[m_pieceCount].area;
    Batch* batch = nullptr;
    // Goes back from the latest batch and stops at the first of another kind that the piece
    // overlaps, since joining an earlier one would draw the piece beneath it. After batches A and
    // B, a piece of A's kind joins A if it is clear of B's pieces; otherwise it starts a third
    // batch.
    for (size_t i = m_batches.size(); i-- > 0 && !batch;) {
        if (m_batches[i].material == material && m_batches[i].texture == texture)
            batch = &m_batches[i];
        else if (Overlaps(m_batches[i], area))
            break;
    }
    if (!batch) batch = &m_batches.emplace_back(Batch{material, texture, area});
    batch->area =
        Rect::FromMinMax(Vector2::Min(batch->area.Min(), area.Min()), Vector2::Max(batch->area.Max(), area.Max()));
    batch->pieces.push_back(static_cast<int>(m_pieceCount++));
}

// The batch's area is a quick first test. It also spans the gaps between its pieces, so the pieces
// themselves decide.
bool CanvasRenderer::Overlaps(const Batch& batch, const Rect& area) const {
    return batch.area.Overlaps(area) &&
           std::ranges::any_of(batch.pieces, [&](int piece) { return m_pieces[piece].area.Overlaps(area); });
}

void CanvasRenderer::FillMesh() {
    if (!m_mesh) m_mesh = New<Mesh>();
    m_vertices.clear();
    for (size_t i = 0; i < m_pieceCount; ++i) {
        m_pieces[i].firstVertex = static_cast<int>(m_vertices.size());
        for (const WidgetVertex& vertex : m_pieces[i].mesh.vertices)
            m_vertices.push_back({.position = vertex.position, .color = vertex.color, .uv = vertex.uv});
    }
    m_mesh->SetVertices(std::move(m_vertices));
    m_mesh->SetSubMeshCount(static_cast<int>(m_batches.size()));
    sharedMaterials.clear();
    std::vector<int> triangles;
    for (const Batch& batch : m_batches) {
        triangles.clear();
        // A piece's indices count from its own first vertex: index 2 of a piece that starts at
        // vertex 40 becomes 42.
        for (int piece : batch.pieces)
            for (int index : m_pieces[piece].mesh.triangles) triangles.push_back(m_pieces[piece].firstVertex + index);
        // The number of materials so far is this batch's submesh, so its material must be added
        // afterwards.
        m_mesh->SetTriangles(triangles, static_cast<int>(sharedMaterials.size()));
        sharedMaterials.push_back(batch.material);
    }
}

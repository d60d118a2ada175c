/*
 * Rebuilds the mesh of a sprite on the map so that it covers only filled cells. ForceUpdate finds
 * the sprite's box in the world, FindFilledParts cuts it along the cell grid, and each part
 * becomes a quad with the matching piece of the texture. The result is a snapshot: after the
 * sprite, its position or the map changes, ForceUpdate has to be called again.
 */
#include "render/MinimapSpriteClipper.h"

#include "core/Vector2Extensions.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Rect.h"
#include "render/spkBaseSprite.h"
#include "ui/Minimap.h"

CLASS(MinimapSpriteClipper, Component);

// The filled cells of the map, of which there are eight in a unit, each cut to the box of the sprite.
static std::vector<Rect> FindFilledParts(const Rect& box) {
    constexpr float kCellsPerUnit = 8;
    const Minimap* map = Minimap::Instance();
    Vector2 origin = map->transform()->Position();
    // Both ends are included in the loops. A box from 1 to 1.5 units right of the origin spans
    // cells 8 to 12; cell 12 starts at 1.5, so its part has no width.
    IntVector2 first = ToIntVector2((box.Min() - origin) * kCellsPerUnit);
    IntVector2 last = ToIntVector2((box.Max() - origin) * kCellsPerUnit);
    std::vector<Rect> parts;
    for (int x = first.x; x <= last.x; ++x)
        for (int y = first.y; y <= last.y; ++y) {
            if (!map->Item(x, y)) continue;
            Vector2 min = origin + IntVector2(x, y).ToVector2() / kCellsPerUnit;
            Vector2 max = origin + IntVector2(x + 1, y + 1).ToVector2() / kCellsPerUnit;
            // Cells inside the box keep their full eighth of a unit, and those across its edge are
            // trimmed to it.
            parts.push_back(Rect::FromMinMax(Vector2::Max(min, box.Min()), Vector2::Min(max, box.Max())));
        }
    return parts;
}

void MinimapSpriteClipper::ForceUpdate() {
    // Looked up at the first call and kept, so no start method has to run before.
    if (!m_baseSprite) m_baseSprite = GetComponent<spkBaseSprite>();
    Vector2 position = transform()->Position();
    Bounds bounds = m_baseSprite->GetBounds();
    Rect box = Rect::FromMinMax(position + bounds.Min(), position + bounds.Max());
    // minUV starts at the upper end of the 0 to 1 range, so that smaller coordinates pull it down.
    Vector2 minUV(1, 1), maxUV;
    for (Vector2 uv : m_baseSprite->GetCurrentSpriteDef()->uvs) {
        minUV = Vector2::Min(minUV, uv);
        maxUV = Vector2::Max(maxUV, uv);
    }

    std::vector<Vector3> positions;
    std::vector<Vector2> uvs;
    std::vector<int> triangles;
    for (const Rect& part : FindFilledParts(box)) {
        // The index of this part's first corner. Parts share no vertices, so the third one starts
        // at 8.
        auto n = static_cast<int>(positions.size());
        // Lower left, lower right, upper left, upper right; the triangles below rely on this
        // order.
        for (Vector2 corner : {part.Min(), Vector2(part.XMax(), part.y), Vector2(part.x, part.YMax()), part.Max()}) {
            // The mesh is relative to the object, so its position is taken off again.
            positions.push_back(corner - position);
            // Keeps the picture in place while it is cut: with u from 0.2 to 0.6, a corner a
            // quarter of the way across the box gets 0.2 + 0.4 * 0.25 = 0.3.
            uvs.emplace_back(minUV.x + (maxUV.x - minUV.x) * (corner.x - box.x) / box.width,
                             minUV.y + (maxUV.y - minUV.y) * (corner.y - box.y) / box.height);
        }
        // Both triangles run clockwise and share the edge between lower right and upper left.
        // Turning one round would make it face the other way.
        triangles.insert(triangles.end(), {n, n + 2, n + 1, n + 2, n + 3, n + 1});
    }
    Ref<Mesh> mesh = New<Mesh>();
    mesh->SetVertices(positions);
    mesh->SetUVs(uvs);
    mesh->SetTriangles(triangles);
    mesh->RecalculateNormals();
    // Without filled cells under the box the mesh is empty, and it replaces the old one all the
    // same.
    GetComponent<MeshRenderer>()->mesh = mesh;
}

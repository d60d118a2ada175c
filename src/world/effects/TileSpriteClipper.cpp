/*
 * Replaces the mesh of a sprite's renderer with one that holds only the parts to be seen: a
 * rectangle for each accepted dungeon cell, or a single one above clipY. DoClip chooses the
 * rectangles with the help of IsShownIn, and Clip trims them to the sprite and works out positions
 * and texture coordinates. The sprite's own mesh is remembered in m_spriteMesh and put back when
 * the component is disabled.
 */
#include "world/effects/TileSpriteClipper.h"

#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "render/spkShapedSprite.h"
#include "run/GameManager.h"

CLASS(TileSpriteClipper, OrvikBehaviour, doOptimize, updateEveryFrame, clipMode, clipY);

// Rectangles that are cut out of a sprite.
class TileSpriteClipper::Clip {
public:
    explicit Clip(const spkBaseSprite& sprite, Color32 color) : m_sprite(sprite), m_color(color) {
        const Vector3 scale = sprite.transform()->WorldScale();
        m_sign = {Mathf::Sign(scale.x), Mathf::Sign(scale.y)};
        m_place = sprite.transform()->Position();
        const Bounds bounds = sprite.GetBounds();
        const Vector2 a = ToWorld(bounds.Min()), b = ToWorld(bounds.Max());
        // A mirrored transform swaps the corners: local x from 0 to 2 with a sign of -1 becomes 0
        // and -2, so they are sorted again.
        min = {std::min(a.x, b.x), std::min(a.y, b.y)};
        max = {std::max(a.x, b.x), std::max(a.y, b.y)};
    }

    // Where the whole sprite is.
    Vector2 min, max;

    // Four corners and two triangles for each rectangle. The count is an upper limit, since cells
    // may be refused.
    void MakeRoomFor(int count) {
        m_vertices.reserve(count * 4);
        m_triangles.reserve(count * 6);
    }

    void Add(Vector2 from, Vector2 to) {
        // Cells at the edge are trimmed to the sprite: a cell from 3 to 4 under a sprite that ends
        // at 3.5 gives a rectangle from 3 to 3.5.
        from = {std::max(from.x, min.x), std::max(from.y, min.y)};
        to = {std::min(to.x, max.x), std::min(to.y, max.y)};
        const int first = static_cast<int>(m_vertices.size());
        for (Vector2 corner : {from, Vector2(to.x, from.y), Vector2(from.x, to.y), to}) AddVertex(corner);
        // The corners are lower left, lower right, upper left and upper right, and both triangles
        // wind the same way round.
        for (int index : {0, 2, 1, 2, 3, 1}) m_triangles.push_back(first + index);
    }

    // The vertices are given away here, so this is the last call on a Clip.
    void Show(Mesh& mesh) {
        mesh.SetVertices(std::move(m_vertices));
        mesh.SetTriangles(m_triangles);
        mesh.RecalculateBounds();
    }

private:
    Vector2 ToWorld(Vector2 local) const { return Vector2(local.x * m_sign.x, local.y * m_sign.y) + m_place; }

    void AddVertex(Vector2 point) {
        const Vector2 offset = point - m_place;
        Vertex vertex;
        // Undoes ToWorld, since multiplying by the same sign twice gives the local value back. The
        // mesh needs local positions because the transform mirrors them again.
        vertex.position = {offset.x * m_sign.x, offset.y * m_sign.y, 0};
        if (m_sprite.ShouldDoTilt())
            vertex.position.z = m_sprite.IsPerpendicular() ? -vertex.position.y : vertex.position.y;
        // Two flips cancel out: when the sprite's scale and the transform's are both negative in
        // x, the picture is not mirrored in the world.
        const bool isMirroredX = (m_sprite.scale().x < 0) != (m_sign.x < 0),
                   isMirroredY = (m_sprite.scale().y < 0) != (m_sign.y < 0);
        // Measured against the whole sprite and not the trimmed piece, so each piece shows its own
        // part of the picture: x 3.5 in a sprite from 3 to 5 gives 0.25.
        const float across = (point.x - min.x) / (max.x - min.x), up = (point.y - min.y) / (max.y - min.y);
        vertex.uv = UVAt(*m_sprite.CurrentSprite(), isMirroredX ? 1 - across : across, isMirroredY ? 1 - up : up);
        vertex.color = m_color;
        m_vertices.push_back(vertex);
    }

    const spkBaseSprite& m_sprite;
    Color32 m_color;
    Vector2 m_sign, m_place;
    std::vector<Vertex> m_vertices;
    std::vector<int> m_triangles;
};

bool TileSpriteClipper::IsShownIn(IntVector2 position) const {
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    const CellData* cell = data.GetCellSafe(position);
    if (!cell) return false;
    switch (clipMode) {
        case ClipMode::GroundDecal:
            // A cell whose falling is prevented counts as ground here, and for the same reason not
            // as a pit under PitBounds.
            return (cell->type == CellType::FLOOR || cell->fallingPrevented) &&
                   cell->cellVisualData.floorType != CellVisualData::CellFloorType::Water;
        case ClipMode::WallEnterer: return cell->type != CellType::WALL || data.isFaceWallLower(position.x, position.y);
        case ClipMode::PitBounds: return cell->type == CellType::PIT && !cell->fallingPrevented;
        case ClipMode::ClipBelowY: break;
    }
    return true;
}

void TileSpriteClipper::DoClip() {
    if (!sprite() || !sprite()->CurrentSprite() || !GameManager::HasInstance() ||
        GameManager::Instance()->IsLoadingLevel())
        return;
    const bool needsFloor = clipMode != ClipMode::ClipBelowY;
    if (needsFloor && (!GameManager::Instance()->Dungeon() || !GameManager::Instance()->Dungeon()->data)) return;
    m_renderer = As<MeshRenderer>(renderer());
    if (!m_renderer || !m_renderer->mesh) return;
    // Any mesh but our own comes from outside, such as one the sprite has rebuilt since the last
    // call, and is the one to restore later. Without the test the clipped mesh would be taken for
    // the original.
    if (m_renderer->mesh != m_mesh) m_spriteMesh = m_renderer->mesh;
    const auto& vertices = m_spriteMesh->Vertices();
    Clip clip(*sprite(), vertices.empty() ? Color32(Color::White()) : vertices[0].color);
    if (needsFloor) {
        const IntVector2 first = ToIntVector2(clip.min), last = ToIntVector2(clip.max);
        // Both end cells count, hence the + 1: x from 2 to 4 and y from 5 to 6 need room for 3 * 2
        // = 6 rectangles.
        clip.MakeRoomFor((last.x - first.x + 1) * (last.y - first.y + 1));
        for (int x = first.x; x <= last.x; ++x)
            for (int y = first.y; y <= last.y; ++y)
                if (IsShownIn({x, y})) clip.Add({float(x), float(y)}, {x + 1.0f, y + 1.0f});
    } else {
        // A clipY above the sprite is held at its upper edge, which gives a rectangle without
        // height instead of one turned over. A clipY below the sprite is raised to the lower edge
        // in Add.
        clip.Add({clip.min.x, std::min(clipY, clip.max.y)}, clip.max);
    }
    if (!m_mesh) m_mesh = New<Mesh>();
    clip.Show(*m_mesh);
    m_renderer->mesh = m_mesh;
}

void TileSpriteClipper::EachFrameLate() {
    if (updateEveryFrame) DoClip();
    if (sprite() && !sprite()->attachParent) sprite()->UpdateZDepth();
}

void TileSpriteClipper::WhenDisabled() {
    // A mesh that someone else has set in the meantime stays.
    if (m_renderer && m_renderer->mesh == m_mesh) m_renderer->mesh = m_spriteMesh;
    if (sprite()) sprite()->ForceBuild();
}

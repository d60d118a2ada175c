/*
 * Draws a sprite as a fan of triangles around fillOrigin and shows only the share of it given by
 * fillAmount. FanFrom lists the points in a square one unit wide; OnRebuildRenderData cuts the
 * fan, scales it to the control's size and writes vertices, texture coordinates, colors and
 * triangles.
 */
#include "guikit/qvRadialSprite.h"

#include "engine/gfx/Material.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvPivotExtensions.h"
#include "guikit/qvRenderData.h"

CLASS(qvRadialSprite, qvSprite, fillOrigin);

// The points of a fan over the sprite, which is one unit wide and high here: the origin, then along the edge.
static std::vector<Vector2> FanFrom(qvPivotPoint origin) {
    static constexpr Vector2 kEdge[] = {{0, 0.5f},  {0.5f, 0.5f},   {0.5f, 0},  {0.5f, -0.5f},
                                        {0, -0.5f}, {-0.5f, -0.5f}, {-0.5f, 0}, {-0.5f, 0.5f}};
    constexpr int kCount = std::size(kEdge);
    std::vector<Vector2> fan;
    if (origin == qvPivotPoint::MiddleCenter) {
        fan = {Vector2()};
        fan.insert(fan.end(), std::begin(kEdge), std::end(kEdge));
        fan.push_back(kEdge[0]);
        return fan;
    }
    Vector2 offset = AsOffset(origin);
    Vector2 start(offset.x - 0.5f, 0.5f - offset.y);
    int first = static_cast<int>(std::find(std::begin(kEdge), std::end(kEdge), start) - std::begin(kEdge));
    bool isCorner = start.x != 0 && start.y != 0;
    for (int i = 0; i < kCount; ++i)
        // The edges that meet in a corner have no middle of their own.
        if (!isCorner || (i != 1 && i != kCount - 1)) fan.push_back(kEdge[(first + i) % kCount]);
    return fan;
}

void qvRadialSprite::OnRebuildRenderData() {
    const qvAtlasItemInfo* sprite = SpriteInfo();
    if (!Atlas() || !sprite) return;
    m_renderData->Material = Atlas()->Material();
    std::vector<Vector2> fan = FanFrom(fillOrigin);
    // The center gives 10 points and 8 segments, the middle of an edge 8 and 6, a corner 6 and 4.
    // Each segment takes an equal share of fillAmount, whatever its area.
    int segments = static_cast<int>(fan.size()) - 2;

    // The segments from first to last are shown, the one at the open end in part.
    float shown = fillAmount * static_cast<float>(segments);
    // With 8 segments and a fillAmount of 0.3, shown is 2.4: two whole segments and 0.4 of a
    // third, so count is 3.
    int whole = static_cast<int>(shown);
    float part = shown - static_cast<float>(whole);
    int count = std::min(whole + 1, segments);
    int first = invertFill ? segments - count : 0;
    // At 1, part is 0 and the last segment would collapse, so nothing is cut.
    if (fillAmount < 1) {
        int open = invertFill ? first + 1 : count + 1, next = invertFill ? open + 1 : open - 1;
        fan[open] = Vector2::Lerp(fan[next], fan[open], part);
    }

    Rect region = sprite->region;
    // A flipped region starts at its far side and has a negative extent, so the UV formula below
    // runs backwards.
    if (HasFlag(flip, qvSpriteFlip::FlipHorizontal)) region = {region.XMax(), region.y, -region.width, region.height};
    if (HasFlag(flip, qvSpriteFlip::FlipVertical)) region = {region.x, region.YMax(), region.width, -region.height};
    Vector3 center = TransformToCenter(pivot, size);
    Color32 tint = ApplyOpacity(IsEnabled() ? color : disabledColor);
    for (Vector2 point : fan) {
        m_renderData->Vertices.push_back((center + Vector3(point * size)) * PixelsToUnits());
        m_renderData->UV.push_back(region.Min() + (point + Vector2(0.5f, 0.5f)) * region.Size());
        m_renderData->Colors.push_back(tint);
    }
    // Indices count from 0, so the buffer must hold no vertices when this method is called.
    for (int i = first; i < first + count; ++i)
        m_renderData->Triangles.insert(m_renderData->Triangles.end(), {0, i + 1, i + 2});
}

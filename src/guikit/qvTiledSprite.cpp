/*
 * Fills a control with repeated copies of a sprite, one quad for each visible tile. TilesAlong
 * cuts a single axis into stretches with their texture ranges, and OnRebuildRenderData combines
 * each row with each column. All places are in pixels, counted from the upper left corner with y
 * downward, until the quads are added.
 */
#include "guikit/qvTiledSprite.h"

#include "engine/gfx/Material.h"
#include "engine/math/Mathf.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvRenderData.h"

CLASS(qvTiledSprite, qvSprite, tileScale, tileScroll, EnableBlackLineFix);

namespace {
// A stretch of one axis, and what it shows of the texture.
struct Stretch {
    float start, end, uvStart, uvEnd;
};

// All tiles along an axis, the first and the last one cut off.
std::vector<Stretch> TilesAlong(float tileLength, float scroll, float from, float to, float uvStart, float uvEnd) {
    std::vector<Stretch> tiles;
    // Starts at or before 0, so a scrolled first tile still covers the edge: length 32 and scroll
    // 0.25 give -8, 24, 56. The length must be positive, or the loop would not end.
    for (float at = -std::abs(tileLength * std::fmod(scroll, 1.0f)); at < to; at += tileLength) {
        // Cuts the tile to the range and the texture with it. For tiles at -8, 24 and 56 in a
        // range from 0 to 60, the first shows 0.25 to 1 of the texture range and the last 0 to
        // 0.125.
        float start = std::max(at, from), end = std::min(at + tileLength, to);
        if (start >= end) continue;
        auto uv = [&](float place) { return Mathf::Lerp(uvStart, uvEnd, (place - at) / tileLength); };
        tiles.push_back({start, end, uv(start), uv(end)});
    }
    return tiles;
}
}  // namespace

void qvTiledSprite::OnRebuildRenderData() {
    const qvAtlasItemInfo* sprite = SpriteInfo();
    if (!Atlas() || !sprite) return;
    m_renderData->Material = Atlas()->Material();
    RenderOptions options = OptionsFor(sprite);
    Vector2 tile = sprite->sizeInPixels * tileScale;
    // Also protects the loop in TilesAlong, which advances by these lengths.
    if (tile.x <= 0 || tile.y <= 0) return;

    Vector2 from, to = size;
    // References to the axis being filled, so one assignment serves both directions. With a width
    // of 200 and a fill of 0.25, the end moves to 50, or, inverted, the start moves to 150.
    float &start = fillDirection == qvFillDirection::Horizontal ? from.x : from.y,
          &end = fillDirection == qvFillDirection::Horizontal ? to.x : to.y;
    (invertFill ? start : end) = end * (invertFill ? 1 - fillAmount : fillAmount);

    Rect region = sprite->region;
    // Rows run downward but the region counts upward, so the top is YMax.
    float left = region.x, right = region.XMax(), top = region.YMax(), bottom = region.y;
    // Swapping the ends mirrors the picture within the tiles; their places stay the same.
    if (HasFlag(flip, qvSpriteFlip::FlipHorizontal)) std::swap(left, right);
    if (HasFlag(flip, qvSpriteFlip::FlipVertical)) std::swap(top, bottom);
    // Tiles may overlap a little, so that no line shows between them.
    float overlap = EnableBlackLineFix ? 0.1f : 0;
    // The columns are the same for each row, so they are worked out once.
    std::vector<Stretch> columns = TilesAlong(tile.x, tileScroll.x, from.x, to.x, left, right);
    for (const Stretch& row : TilesAlong(tile.y, tileScroll.y, from.y, to.y, top, bottom)) {
        for (const Stretch& column : columns) {
            auto place = [&](float x, float y) { return (options.offset + Vector3(x, -y)) * options.pixelsToUnits; };
            // Only the lower edge is extended, never past the filled area. The texture range stays
            // as it was, so the tile is stretched by at most a tenth of a pixel.
            float lower = std::min(row.end + overlap, to.y);
            m_renderData->AddQuad({place(column.start, row.start), place(column.end, row.start),
                                   place(column.end, lower), place(column.start, lower)},
                                  {Vector2(column.uvStart, row.uvStart), Vector2(column.uvEnd, row.uvStart),
                                   Vector2(column.uvEnd, row.uvEnd), Vector2(column.uvStart, row.uvEnd)},
                                  options.color, options.color);
        }
    }
}

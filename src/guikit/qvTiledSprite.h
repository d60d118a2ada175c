/*
 * Keeps the scale and scroll of a repeated sprite and leaves the building of its render data to
 * OnRebuildRenderData.
 */
#pragma once
#include "guikit/qvSprite.h"

// A sprite that is repeated all over the control.
class qvTiledSprite : public qvSprite {
public:
    Vector2 tileScale{1, 1};
    Vector2 tileScroll;
    bool EnableBlackLineFix = false;

    Vector2 TileScale() const { return tileScale; }
    // Holds both axes at 0.1 or more: (0, 2) is stored as (0.1, 2).
    void SetTileScale(Vector2 value) { Change(tileScale, {std::max(value.x, 0.1f), std::max(value.y, 0.1f)}); }
    Vector2 TileScroll() const { return tileScroll; }
    void SetTileScroll(Vector2 value) { Change(tileScroll, value); }
    void OnRebuildRenderData() override;
};

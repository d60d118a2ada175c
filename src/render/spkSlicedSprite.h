#pragma once
#include "render/spkShapedSprite.h"

// A sprite of any size whose border keeps its own and whose middle stretches.
class spkSlicedSprite : public spkShapedSprite {
public:
    Vector2 _dimensions{50, 50};  // in pixels
    Anchor _anchor = Anchor::LowerLeft;
    Vector2 _anchorOffset;
    bool _borderOnly = false;
    bool _tileStretchedSprites = false;  // repeats the middle instead
    // Shares of the picture's width and height.
    float borderTop = 0.2f, borderBottom = 0.2f, borderLeft = 0.2f, borderRight = 0.2f;
    float borderCornerBottom = 0;  // a strip below the border that leans back, of a sprite that repeats its middle
    bool legacyMode = false;       // of older content: the size is in the scale, and the anchor in the picture

    Vector2 dimensions() const { return _dimensions; }
    void SetDimensions(Vector2 dimensions);
    Anchor anchor() const { return _anchor; }
    void SetAnchor(Anchor anchor);
    Vector2 anchorOffset() const { return _anchorOffset; }
    void SetAnchorOffset(Vector2 anchorOffset);
    bool BorderOnly() const { return _borderOnly; }
    void SetBorderOnly(bool borderOnly);
    bool TileStretchedSprites() const { return _tileStretchedSprites; }
    void SetTileStretchedSprites(bool tileStretchedSprites);
    void SetBorder(float left, float bottom, float right, float top);

protected:
    void UpdateMaterial() override;
    void Build() override;
    void MakeShape(const spkSpriteDefinition& sprite, Shape& shape) override;

private:
    // A column or row: where it begins and ends in the area and in the picture.
    struct Strip {
        float start, end, partStart, partEnd;
        bool isBorder;
    };
    static std::vector<Strip> StripsOf(float start, float size, float pictureSize, float firstBorder, float lastBorder,
                                       float firstPart);
    void MakeStretched(const spkSpriteDefinition& sprite, Shape& shape, Vector2 corner, Vector2 size) const;
    void MakeTiled(const spkSpriteDefinition& sprite, Shape& shape, Vector2 corner, Vector2 size) const;
    void ConvertLegacySize();
};

/*
 * Lays out a picture over an area given in pixels, with borders that keep the picture's own size.
 * MakeShape converts the area to units, sets the collider's box and lets MakeStretched or
 * MakeTiled add the points; scale and tilt come last, so those two work on a flat, unscaled area.
 * The setters store a value and then make the mesh again. Content in legacy mode is converted
 * once, by the first build that has a sprite definition.
 */
#include "render/spkSlicedSprite.h"

#include "engine/math/Rect.h"

CLASS(spkSlicedSprite, spkShapedSprite, _dimensions, _anchor, _anchorOffset, _borderOnly, _tileStretchedSprites,
      borderTop, borderBottom, borderLeft, borderRight, borderCornerBottom, legacyMode);

void spkSlicedSprite::SetDimensions(Vector2 dimensions) {
    if (dimensions == _dimensions) return;
    _dimensions = dimensions;
    // This must come before the collider, whose box is worked out while the shape is made.
    UpdateVertices();
    UpdateCollider();
}
void spkSlicedSprite::SetAnchor(Anchor anchor) {
    _anchor = anchor;
    Build();
}
void spkSlicedSprite::SetAnchorOffset(Vector2 anchorOffset) {
    _anchorOffset = anchorOffset;
    Build();
}
void spkSlicedSprite::SetBorderOnly(bool borderOnly) {
    _borderOnly = borderOnly;
    Build();
}
void spkSlicedSprite::SetTileStretchedSprites(bool tileStretchedSprites) {
    _tileStretchedSprites = tileStretchedSprites;
    Build();
}
void spkSlicedSprite::SetBorder(float left, float bottom, float right, float top) {
    borderLeft = left;
    borderBottom = bottom;
    borderRight = right;
    borderTop = top;
    Build();
}

void spkSlicedSprite::Build() {
    // The old size is read from the sprite's bounds, so the conversion waits for a definition, and
    // it precedes the base build so that MakeShape sees the new values.
    if (legacyMode && GetCurrentSpriteDef()) ConvertLegacySize();
    spkShapedSprite::Build();
}

void spkSlicedSprite::ConvertLegacySize() {
    const spkSpriteDefinition& sprite = *GetCurrentSpriteDef();
    Vector3 center = sprite.untrimmedBoundsDataCenter, size = sprite.untrimmedBoundsDataExtents;
    // The column or row of the anchor, or -1.
    auto place = [](float middle, float length) {
        // The middle is measured from the origin, with a tolerance of 1% of the length. For a
        // length of 2, a middle at 1 gives 0, at 0 gives 1 and at -1 gives 2.
        if (std::abs(middle - length / 2) < length * 0.01f) return 0;
        if (std::abs(middle) < length * 0.01f) return 1;
        return std::abs(middle + length / 2) < length * 0.01f ? 2 : -1;
    };
    int column = place(center.x, size.x), row = place(center.y, size.y);
    _anchor = static_cast<Anchor>(row * 3 + column);
    // The check is on column and row, not on their sum: row 1 with column -1 would give 2, which
    // looks like a real anchor.
    if (column < 0 || row < 0) {
        Log::Error(
            "spkSlicedSprite ({0}) error - Unable to determine anchor upgrading from legacy mode. Please fix this "
            "manually.",
            Name());
        _anchor = Anchor::MiddleCenter;
    }
    // The scale moves into the size and is then reset, or it would count twice. A width of 2 with
    // texels of 0.0625 and a scale of 3 becomes 32 * 3 = 96 pixels.
    _dimensions = Vector2(size.x / sprite.texelSize.x, size.y / sprite.texelSize.y) * _scale;
    _scale = {1, 1, 1};
    legacyMode = false;
}

void spkSlicedSprite::MakeShape(const spkSpriteDefinition& sprite, Shape& shape) {
    if (sprite.complexGeometry) return;
    Vector2 size = _dimensions * sprite.texelSize;
    // Puts the anchor point, moved by the offset, at the object's origin.
    Vector2 corner = (-AnchorInArea(_anchor, _dimensions) - _anchorOffset) * sprite.texelSize;
    SetBox(shape, corner, size);
    if (_tileStretchedSprites)
        MakeTiled(sprite, shape, corner, size);
    else
        MakeStretched(sprite, shape, corner, size);
    // SetBox has applied the scale to the collider's box by itself, so only the points are left to
    // scale.
    for (Vector3& position : shape.positions)
        position = {position.x * _scale.x, position.y * _scale.y, position.z * _scale.z};
    Tilt(shape.positions);
}

void spkSlicedSprite::MakeStretched(const spkSpriteDefinition& sprite, Shape& shape, Vector2 corner,
                                    Vector2 size) const {
    Vector2 picture = sprite.position3 - sprite.position0, end = corner + size;
    // Borders are shares of the picture, not of the area. With a picture 1 wide, borders of 0.2
    // and an area from 0 to 5, the columns lie at 0, 0.2, 4.8 and 5.
    float columns[] = {corner.x, corner.x + borderLeft * picture.x, end.x - borderRight * picture.x, end.x};
    float rows[] = {corner.y, corner.y + borderBottom * picture.y, end.y - borderTop * picture.y, end.y};
    float across[] = {0, borderLeft, 1 - borderRight, 1}, up[] = {0, borderBottom, 1 - borderTop, 1};
    for (int i = 0; i < 16; ++i) {
        int column = i % 4, row = i / 4;
        shape.positions.emplace_back(columns[column], rows[row]);
        shape.uvs.push_back(UVAt(sprite, across[column], up[row]));
        // Each point is also the lower left corner of a cell, except those in the last column and
        // row.
        bool isCell = column < 3 && row < 3, isMiddle = column == 1 && row == 1;
        if (!isCell || (isMiddle && _borderOnly)) continue;
        // In the grid of four by four, 1 is a step right, 4 a step up and 5 both, which gives the
        // cell's two triangles.
        for (int index : {0, 5, 1, 4, 5, 0}) shape.indices.push_back(i + index);
    }
}

// Cuts one axis into a border, repeats of the middle and a border. With size 2, a picture of 1 and
// borders of 0.2, the middle is 0.6 long and fills 0.2 to 0.8, 0.8 to 1.4 and 1.4 to 1.8. The last
// piece is cut short, and its part of the picture with it: 0.2 to 0.6.
std::vector<spkSlicedSprite::Strip> spkSlicedSprite::StripsOf(float start, float size, float pictureSize,
                                                              float firstBorder, float lastBorder, float firstPart) {
    constexpr float kSmallest = 0.0001f;
    std::vector<Strip> strips;
    float first = start + firstBorder * pictureSize, last = start + size - lastBorder * pictureSize;
    float part = firstPart + firstBorder, length = (1 - lastBorder - part) * pictureSize;
    if (firstBorder != 0) strips.push_back({start, first, firstPart, part, true});
    // Without the check on length, borders that use up the whole picture would keep this loop from
    // ending. The check on the rest drops slivers left by rounding.
    for (float at = first; length > kSmallest && last - at > kSmallest; at += length) {
        float end = std::min(at + length, last);
        strips.push_back({at, end, part, part + (end - at) / pictureSize, false});
    }
    if (lastBorder != 0) strips.push_back({last, start + size, 1 - lastBorder, 1, true});
    return strips;
}

void spkSlicedSprite::MakeTiled(const spkSpriteDefinition& sprite, Shape& shape, Vector2 corner, Vector2 size) const {
    Vector2 picture = sprite.position3 - sprite.position0;
    auto add = [&](const Strip& column, const Strip& row) {
        shape.AddRectangle(sprite, Rect::FromMinMax({column.start, row.start}, {column.end, row.end}),
                           Rect::FromMinMax({column.partStart, row.partStart}, {column.partEnd, row.partEnd}));
    };
    std::vector<Strip> columns = StripsOf(corner.x, size.x, picture.x, borderLeft, borderRight, 0);
    // The rows skip the share of the picture that belongs to the corner strip: with 0.1 for it and
    // a bottom border of 0.2, the border shows 0.1 to 0.3.
    std::vector<Strip> rows = StripsOf(corner.y, size.y, picture.y, borderBottom, borderTop, borderCornerBottom);
    for (const Strip& row : rows)
        for (const Strip& column : columns)
            if (!_borderOnly || row.isBorder || column.isBorder) add(column, row);
    if (borderCornerBottom <= 0) return;
    float height = borderCornerBottom * picture.y;
    for (const Strip& column : columns) {
        // This strip hangs below the area, so the collider's box doesn't take it in.
        add(column, {corner.y - height, corner.y, 0, borderCornerBottom, true});
        // The last four points are the rectangle just added, its lower two first. Only those get a
        // depth, while the upper two stay joined to the border.
        for (size_t i = shape.positions.size() - 4; i < shape.positions.size() - 2; ++i)
            shape.positions[i].z = 2 * height;
    }
}

void spkSlicedSprite::UpdateMaterial() { UseCollectionMaterial(); }

/*
 * Shows a rectangle cut from a picture. The setters store a corner and rebuild, and MakeShape()
 * converts both corners from shares of the untrimmed picture into shares of the trimmed one for
 * points and texture alike.
 */
#include "render/spkClippedSprite.h"

#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Rect.h"

CLASS(spkClippedSprite, spkShapedSprite, _clipBottomLeft, _clipTopRight);

void spkClippedSprite::SetClipBottomLeft(Vector2 clipBottomLeft) {
    if (clipBottomLeft == _clipBottomLeft) return;
    _clipBottomLeft = clipBottomLeft;
    Build();
}
void spkClippedSprite::SetClipTopRight(Vector2 clipTopRight) {
    if (clipTopRight == _clipTopRight) return;
    _clipTopRight = clipTopRight;
    Build();
}
void spkClippedSprite::SetClipRect(const Rect& clipRect) {
    // Each corner that differs causes its own rebuild, the first one still with the old upper
    // right corner.
    SetClipBottomLeft(clipRect.Min());
    SetClipTopRight(clipRect.Max());
}

void spkClippedSprite::MakeShape(const spkSpriteDefinition& sprite, Shape& shape) {
    Bounds whole = sprite.GetUntrimmedBounds(), trimmed = sprite.GetBounds();
    // A share of the untrimmed picture as one of the trimmed picture.
    auto shareOf = [&](Vector2 clip) {
        Vector2 point = whole.Min() + Vector3(clip * whole.Size()), size = trimmed.Size();
        Vector2 place = point - trimmed.Min();
        // With the whole from 0 to 4 and the trimmed part from 1 to 3, a clip of 0.5 is point 2
        // and gives (2 - 1) / 2 = 0.5; a clip of 0.1 falls before the part and gives 0. An empty
        // size also gives 0 instead of a division by zero.
        return Vector2(Mathf::Clamp01(size.x > 0 ? place.x / size.x : 0),
                       Mathf::Clamp01(size.y > 0 ? place.y / size.y : 0));
    };
    Vector2 first = shareOf(_clipBottomLeft), last = shareOf(_clipTopRight);
    Vector2 picture = sprite.position3 - sprite.position0;
    Vector2 corner = Vector2(sprite.position0) + picture * first, size = picture * (last - first);
    shape.AddRectangle(sprite, {corner * _scale, size * _scale}, Rect::FromMinMax(first, last));
    for (Vector3& position : shape.positions) position.z = sprite.position0.z * _scale.z;
    // SetBox() gets the unscaled corner and size, unlike AddRectangle().
    SetBox(shape, corner, size);
}

void spkClippedSprite::UpdateMaterial() {
    if (!m_renderer) return;
    // COMPLEX leaves an existing material alone, but a renderer without any gets the collection's
    // in each mode.
    if (!usesOverrideMaterial() || !m_renderer->SharedMaterial())
        UseCollectionMaterial();
    else if (OverrideMaterialMode == SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_SIMPLE)
        FeedOverrideMaterial();
}

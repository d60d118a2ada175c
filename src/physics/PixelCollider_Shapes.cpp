/*
 * Builds the pixel mask of a collider from one of five sources: a filled box, a sprite's polygon,
 * a mask kept per sprite frame, a circle or a line. Regenerate picks the source and works out
 * position, rotation and scale for it. Computed shapes are drawn into m_ownBasePixels, which
 * StartShape has to size and clear first; frame masks stay in m_cachedBasePixels, and m_basePixels
 * points to whichever is in use. Each path sets offset, dimensions and position before it ends
 * with SetRotationAndScale.
 */
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/BagelCollider.h"
#include "render/spkSlicedSprite.h"
#include "render/spkSpriteCollectionData.h"

namespace {
IntVector2 PixelOf(Vector2 position) { return PixelCollider::ToCollisionVector(position.x, position.y); }
}  // namespace

void PixelCollider::Regenerate(Transform* transform, bool allowRotation, bool allowScale) {
    // The sprite found is kept, so the children are searched only while Sprite is null.
    if (!Sprite) Sprite = transform->gameObject()->GetComponentInChildren<spkBaseSprite>();
    float rotation = allowRotation ? transform->EulerAngles().z : 0;
    Vector2 scale = allowScale ? Vector2(transform->LocalScale()) : Vector2::One();
    // Both scales multiply: a transform at 2 with a sprite at 0.5 gives 1.
    if (allowScale && Sprite) scale = scale * Vector2(Sprite->_scale);

    Vector2 position = transform->Position();
    IntVector2 manualOffset(ManualOffsetX, ManualOffsetY);
    switch (ColliderGenerationMode) {
        case PixelColliderGeneration::Manual:
            RegenerateFromManual(position, manualOffset, {ManualWidth, ManualHeight}, rotation, scale);
            break;
        case PixelColliderGeneration::SpkPolygon:
            // Without a current frame the shape becomes empty, so that none from an earlier frame
            // stays behind.
            if (const spkSpriteDefinition* frame = Sprite ? Sprite->GetTrueCurrentSpriteDef() : nullptr)
                RegenerateFrom3dCollider(frame->colliderVertices, PixelOf(position), rotation, scale, Sprite->FlipX(),
                                         Sprite->FlipY());
            else
                RegenerateEmptyCollider(transform);
            break;
        case PixelColliderGeneration::BagelCollider:
            RegenerateFromBagelCollider(Sprite, transform, rotation, scale);
            break;
        case PixelColliderGeneration::Circle:
            // A diameter that is already set wins over the radius. A radius of 4 alone is stored
            // as a diameter of 8, which later calls then use.
            if (ManualDiameter < 1 && ManualRadius > 0) ManualDiameter = 2 * ManualRadius;
            RegenerateFromCircle(position, manualOffset, ManualDiameter);
            break;
        case PixelColliderGeneration::Line:
            RegenerateFromLine(position, {ManualLeftX, ManualLeftY}, {ManualRightX, ManualRightY});
            break;
    }
}

// Has to run before any drawing, because the plotting and filling methods take their bounds from
// m_ownBasePixels. It also turns m_basePixels away from a cached frame.
BitArray2D& PixelCollider::StartShape(IntVector2 ownerPixel, IntVector2 offset, IntVector2 dimensions, bool isFull) {
    m_offset = offset;
    m_dimensions = dimensions;
    // The pixel of the mask's cell (0, 0), not of the owner: an owner at (100, 50) with an offset
    // of (-8, 0) gives (92, 50).
    m_position = ownerPixel + offset;
    m_ownBasePixels.ReinitializeWithDefault(dimensions.x, dimensions.y, isFull, 0, true);
    m_basePixels = m_bestPixels = &m_ownBasePixels;
    return m_ownBasePixels;
}

void PixelCollider::RegenerateFromManual(Vector2 position, IntVector2 offset, IntVector2 dimensions, float rotation,
                                         Vector2 scale) {
    StartShape(PixelOf(position), offset, dimensions, true);
    SetRotationAndScale(rotation, scale);
}

void PixelCollider::RegenerateFrom3dCollider(const std::vector<Vector3>& allVertices, IntVector2 pixel, float rotation,
                                             Vector2 scale, bool flipX, bool flipY) {
    std::vector<Vector2> outline;
    // Two entries are the centre and half the size of a box, not two corners: centre (0.5, 0) and
    // extents (1, 1) reach from -0.5 to 1.5 in x. The corners are listed in order round the box,
    // since PlotPixelLines joins neighbours.
    if (allVertices.size() == 2) {
        Vector2 center = allVertices[0], extents = allVertices[1];
        if (flipX) center.x = -center.x;
        if (flipY) center.y = -center.y;
        for (Vector2 corner : {Vector2(-1, 1), Vector2(-1, -1), Vector2(1, -1), Vector2(1, 1)})
            outline.push_back(center + extents * corner);
    } else {
        // An extruded shape: its front side is the outline.
        for (Vector3 vertex : allVertices) {
            // At most half of the vertices can be on the front, so 8 of them end the search at 4
            // outline points.
            if (outline.size() >= allVertices.size() / 2) break;
            auto isVertex = [&](Vector2 known) {
                return Mathf::Approximately(known.x, vertex.x) && Mathf::Approximately(known.y, vertex.y);
            };
            // A corner that is listed again is dropped, and the outline keeps the order in which
            // corners first appear.
            if (vertex.z < 0 && std::ranges::none_of(outline, isVertex)) outline.push_back(vertex);
        }
    }
    RegenerateFromVertices(outline, pixel, rotation, scale);
}

void PixelCollider::RegenerateFromVertices(const std::vector<Vector2>& vertices, IntVector2 pixel, float rotation,
                                           Vector2 scale) {
    if (vertices.empty()) {
        StartShape(pixel, {}, {});
    } else {
        // They start at the opposite extremes, so the first vertex replaces both.
        Vector2 min = Vector2Extensions::max, max = Vector2Extensions::min;
        for (Vector2 vertex : vertices) {
            min = Vector2::Min(min, vertex);
            max = Vector2::Max(max, vertex);
        }
        // Rounding outwards keeps pixels that are only partly covered: 0.1 to 0.9 units is 1.6 to
        // 14.4 pixels, which becomes 1 to 15, a width of 14.
        IntVector2 first = ToIntVector2(min * 16, VectorConversions::Floor);
        IntVector2 end = ToIntVector2(max * 16, VectorConversions::Ceil);
        StartShape(pixel, first, end - first);
        // The shift moves the lowest corner to cell (0, 0). The outline has to be closed before
        // the filling, which looks for its pixels.
        PlotPixelLines(vertices, FromCollisionVector(-first));
        FillInternalPixels();
    }
    SetRotationAndScale(rotation, scale);
}

void PixelCollider::PlotPixelLines(std::span<const Vector2> vertices, Vector2 shift) {
    auto pixelOf = [&](Vector2 vertex) {
        IntVector2 pixel = PixelOf(vertex + shift);
        // Points on the far edges belong to the last pixels.
        if (pixel.x == m_ownBasePixels.Width()) --pixel.x;
        // A box from 0 to 1 unit is 16 pixels high, so its top vertex falls on 16 and is drawn in
        // row 15.
        if (pixel.y == m_ownBasePixels.Height()) --pixel.y;
        return pixel;
    };
    for (size_t i = 0; i < vertices.size(); ++i) {
        // The modulo joins the last vertex to the first and closes the outline.
        IntVector2 from = pixelOf(vertices[i]), to = pixelOf(vertices[(i + 1) % vertices.size()]);
        PlotPixelLine(from.x, from.y, to.x, to.y);
    }
}

void PixelCollider::PlotPixelLine(int x0, int y0, int x1, int y1) {
    // Bresenham's line. It steps along the longer axis, so a steep line swaps x and y to leave no
    // gaps, and swaps them back when it sets a pixel.
    bool isSteep = std::abs(y1 - y0) > std::abs(x1 - x0);
    if (isSteep) {
        std::swap(x0, y0);
        std::swap(x1, y1);
    }
    // Always going upwards in x makes a line the same whichever end comes first.
    if (x0 > x1) {
        std::swap(x0, x1);
        std::swap(y0, y1);
    }
    int dx = x1 - x0, dy = std::abs(y1 - y0);
    // From (0, 0) to (4, 2) the error starts at 2 and falls by 2 a step; below 0 it moves y on and
    // regains 4. This sets (0, 0), (1, 0), (2, 1), (3, 1) and (4, 2).
    int error = dx / 2;
    int yStep = y0 < y1 ? 1 : -1;
    for (int x = x0, y = y0; x <= x1; ++x) {
        m_ownBasePixels.SetSafe(isSteep ? y : x, isSteep ? x : y, true);
        error -= dy;
        if (error >= 0) continue;
        y += yStep;
        error += dx;
    }
}

void PixelCollider::FillInternalPixels() {
    for (int x = 0; x < m_ownBasePixels.Width(); ++x) {
        // Each column is filled from its lowest to its highest outline pixel, gaps between them
        // included. In a column without any, low ends above high and nothing is set.
        int low = 0, high = m_ownBasePixels.Height() - 1;
        while (low <= high && !m_ownBasePixels.Get(x, low)) ++low;
        while (high > low && !m_ownBasePixels.Get(x, high)) --high;
        for (int y = low; y <= high; ++y) m_ownBasePixels.Set(x, y, true);
    }
}

void PixelCollider::RegenerateFromCircle(Vector2 position, IntVector2 offset, int diameter) {
    BitArray2D& pixels = StartShape(PixelOf(position), offset, {diameter, diameter});
    float radius = diameter / 2.0f;
    for (int x = 0; x < diameter; ++x)
        for (int y = 0; y < diameter; ++y)
            if (Vector2::Distance(IntVector2(x, y).ToVector2(), {radius, radius}) < radius) pixels.Set(x, y, true);
    // Circles and lines are neither turned nor scaled, whatever Regenerate worked out.
    SetRotationAndScale(0, Vector2::One());
}

void PixelCollider::RegenerateFromLine(Vector2 position, IntVector2 leftPoint, IntVector2 rightPoint) {
    IntVector2 first = IntVector2::Min(leftPoint, rightPoint), last = IntVector2::Max(leftPoint, rightPoint);
    // Both end points are pixels of the line, so 2 to 5 takes a width of 4.
    StartShape(PixelOf(position), first, last - first + IntVector2::One());
    std::array ends = {FromCollisionVector(leftPoint), FromCollisionVector(rightPoint)};
    PlotPixelLines(ends, FromCollisionVector(-first));
    SetRotationAndScale(0, Vector2::One());
}

void PixelCollider::RegenerateEmptyCollider(Transform* transform) {
    StartShape(PixelOf(transform->Position()), {}, {});
    SetRotationAndScale(0, Vector2::One());
}

bool PixelCollider::HasOutdatedFrame() const { return Sprite && Sprite->GetTrueCurrentSpriteDef() != m_lastSpriteDef; }

// The sprite has to be the collider's own Sprite, because MakeFrame reads that member and not this
// argument.
void PixelCollider::RegenerateFromBagelCollider(spkBaseSprite* sprite, Transform* transform, float rotation,
                                                Vector2 scale) {
    spkSpriteCollectionData* collection = sprite ? sprite->Collection() : nullptr;
    if (!collection) return RegenerateEmptyCollider(transform);
    // Tells PrepareForStep to look for frame changes on this body.
    if (auto* body = transform->gameObject()->GetComponent<SpeculativeRigidbody>()) body->m_hasMasks = true;
    bool isNamed = BagleUseFirstFrameOnly && !SpecifyBagelFrame.empty();
    m_lastSpriteDef = isNamed ? collection->GetSpriteDefinition(SpecifyBagelFrame) : sprite->GetTrueCurrentSpriteDef();
    int spriteId = m_lastSpriteDef ? sprite->GetSpriteIdByName(m_lastSpriteDef->name) : -1;

    // The ids of another collection mean other frames.
    if (BagleUseFirstFrameOnly || m_cachedCollection != collection) m_cachedBasePixels.clear();
    m_cachedCollection = collection;
    // Frames without a mask get an entry too, so each id is worked out once until the cache is
    // cleared.
    auto [cached, isNew] = m_cachedBasePixels.try_emplace(spriteId);
    PixelCache& frame = cached->second;
    if (isNew) frame = MakeFrame(collection->GetBagelColliders(spriteId));
    if (frame.basePixels.IsEmpty()) return RegenerateEmptyCollider(transform);

    // These point into the cache, which may just have been cleared, so they are set anew on both
    // ways out: here, or to the own mask by RegenerateEmptyCollider.
    m_basePixels = m_bestPixels = &frame.basePixels;
    m_dimensions = frame.dimensions;
    m_offset = frame.offset;
    m_position = PixelOf(transform->Position()) + m_offset;
    SetRotationAndScale(rotation, scale);
}

// An empty result means that there is no shape, as with a missing mask list or a number outside of
// it.
PixelCollider::PixelCache PixelCollider::MakeFrame(const std::vector<BagelCollider>* masks) const {
    if (!masks || BagelColliderNumber < 0 || BagelColliderNumber >= static_cast<int>(masks->size())) return {};
    const BagelCollider& mask = (*masks)[BagelColliderNumber];
    if (auto* slicedSprite = As<spkSlicedSprite>(Sprite)) return MakeSlicedFrame(mask, slicedSprite);

    IntVector2 min = IntVector2::MaxValue(), max = IntVector2::MinValue();
    for (int x = 0; x < mask.width; ++x)
        for (int y = 0; y < mask.height; ++y) {
            if (!mask.GetFromBottom(x, y)) continue;
            min = IntVector2::Min(min, {x, y});
            max = IntVector2::Max(max, {x, y});
        }
    // With no pixel set, min and max still have their inverted starting values.
    if (min.x > max.x) return {};

    // The mask is trimmed to its set pixels, and the offset makes up for it: columns 3 to 10 give
    // a width of 8, and with an anchor at 8 an offset of -5.
    PixelCache frame{max - min + IntVector2::One(), {}, min - Sprite->GetAnchorPixelOffset()};
    frame.basePixels.Reinitialize(frame.dimensions.x, frame.dimensions.y, true);
    for (int x = 0; x < frame.dimensions.x; ++x)
        for (int y = 0; y < frame.dimensions.y; ++y)
            frame.basePixels.Set(x, y, mask.GetFromBottom(min.x + x, min.y + y));
    return frame;
}

namespace {
// One axis of a picture whose borders keep their size while its middle is repeated.
struct SlicedAxis {
    int low, high;    // the borders
    int middleStart;  // of the rows or columns that are repeated
    // The length in the source frame, and in the picture made from it.
    int frameSize, size;

    // With low 2, high 3, middleStart 2, frameSize 10 and size 20, pixel 1 stays 1, pixel 18 reads
    // 8 and pixel 9 reads 2 + 7 % 5 = 4.
    int SourceOf(int at) const {
        if (at < low) return at;
        if (at >= size - high) return at - size + frameSize;
        int middle = frameSize - low - high;
        // Borders that fill the whole frame leave no middle, and a modulo by 0 has to be avoided.
        return middle ? middleStart + (at - low) % middle : at;
    }
};
}  // namespace

PixelCollider::PixelCache PixelCollider::MakeSlicedFrame(const BagelCollider& mask, const spkSlicedSprite* sprite) {
    const spkSpriteDefinition* definition = sprite->GetTrueCurrentSpriteDef();
    if (!definition) return {};
    auto round = [](float value) { return Mathf::RoundToInt(value); };
    Vector2 texel = definition->texelSize;
    // Units divided by the size of a texel are pixels. The borders below are fractions of this
    // size: 0.25 of 16 is 4.
    Vector2 size(definition->boundsDataExtents.x / texel.x, definition->boundsDataExtents.y / texel.y);
    int frameWidth = round((definition->position1.x - definition->position0.x) / texel.x);
    int frameHeight = round((definition->position2.y - definition->position0.y) / texel.y);
    int left = round(size.x * sprite->borderLeft), right = round(size.x * sprite->borderRight);
    int top = round(size.y * sprite->borderTop), bottom = round(size.y * sprite->borderBottom);

    // These are in pixels already, so no texel size is applied.
    IntVector2 dimensions(round(sprite->_dimensions.x), round(sprite->_dimensions.y));
    PixelCache frame{dimensions, {}, {-round(sprite->_anchorOffset.x), -round(sprite->_anchorOffset.y)}};
    frame.basePixels.Reinitialize(dimensions.x, dimensions.y, true);
    SlicedAxis columns{left, right, left, frameWidth, dimensions.x};
    SlicedAxis rows{bottom, top, top, frameHeight, dimensions.y};
    for (int x = 0; x < dimensions.x; ++x)
        for (int y = 0; y < dimensions.y; ++y)
            frame.basePixels.Set(x, y, mask.GetFromBottom(columns.SourceOf(x), rows.SourceOf(y)));
    return frame;
}

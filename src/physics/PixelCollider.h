#pragma once
#include "core/CollisionLayer.h"
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "physics/BitArray2D.h"
#include "physics/PixelBox.h"
#include "physics/PixelColliderStepData.h"
#include "physics/TriggerCollisionData.h"

class SpeculativeRigidbody;
class spkBaseSprite;
class spkSlicedSprite;
class spkSpriteCollectionData;
struct BagelCollider;
struct LinearCastResult;
struct RaycastResult;
struct spkSpriteDefinition;

// Where the shape of a collider comes from: its own rectangle, the polygon or the pixel masks of the sprite's frames, a
// circle, or a line.
ENUM(PixelColliderGeneration, Manual = 0, SpkPolygon = 1, BagelCollider = 2, Circle = 3, Line = 4);

// One shape of a body or of a tile: a grid of pixels, 16 to a unit, somewhere in the world.
class PixelCollider : public Object {
public:
    using PixelColliderGeneration = ::PixelColliderGeneration;
    using StepData = PixelColliderStepData;

private:
    // What every step reads comes first, so that it lies together.
    IntVector2 m_position, m_dimensions;
    IntVector2 m_offset, m_transformOffset;             // of the unturned shape, and what turning and scaling add
    const BitArray2D* m_bestPixels = &m_ownBasePixels;  // the base, or the modified ones

public:
    bool Enabled = true;
    bool IsTrigger = false;  // tells of what overlaps it instead of stopping it
    bool IsTileCollider = false;
    bool BagleUseFirstFrameOnly = true;
    ::CollisionLayer CollisionLayer = ::CollisionLayer::LowObstacle;
    // Masks of layers with which it collides, or doesn't, whatever the layers' own rules say.
    int CollisionLayerCollidableOverride = 0;
    int CollisionLayerIgnoreOverride = 0;
    PixelColliderGeneration ColliderGenerationMode = PixelColliderGeneration::SpkPolygon;

    // Pixel masks: whether the shape stays that of one frame (BagleUseFirstFrameOnly), by name or the current one, and
    // which of its masks it is.
    std::string SpecifyBagelFrame;
    int BagelColliderNumber = 0;
    // Rectangles and circles, in pixels; the offset is that of the lower left corner from the body's position.
    int ManualOffsetX = 0, ManualOffsetY = 0;
    int ManualWidth = 0, ManualHeight = 0;
    int ManualRadius = 0;  // for circles without a diameter
    int ManualDiameter = 0;
    // Lines: the pixels at both ends.
    int ManualLeftX = 0, ManualLeftY = 0;
    int ManualRightX = 0, ManualRightY = 0;
    Ref<spkBaseSprite> Sprite;  // looked for on the body's object when none is set

    // Moves for which the collider isn't there, and what becomes of the normals of contacts with it.
    std::function<bool(IntVector2)> DirectionIgnorer;
    std::function<Vector2(Vector2)> NormalModifier;
    bool IsSlope = false;
    float Slope = 0;
    IntVector2 UpslopeDirection;

    // A manual one, without pixels until it is regenerated.
    static Ref<PixelCollider> CreateRectangle(::CollisionLayer layer, int x, int y, int width, int height,
                                              bool enabled = true);

    // Makes the pixels from the fields above, or directly from what a step is given; all places are those of the owner.
    void Regenerate(Transform* transform, bool allowRotation = true, bool allowScale = true);
    void RegenerateFromManual(Vector2 position, IntVector2 offset, IntVector2 dimensions, float rotation = 0,
                              Vector2 scale = {1, 1});
    void RegenerateFrom3dCollider(const std::vector<Vector3>& allVertices, IntVector2 pixel, float rotation = 0,
                                  Vector2 scale = {1, 1}, bool flipX = false, bool flipY = false);
    void RegenerateFromBagelCollider(spkBaseSprite* sprite, Transform* transform, float rotation = 0,
                                     Vector2 scale = {1, 1});
    void RegenerateFromCircle(Vector2 position, IntVector2 offset, int diameter);
    void RegenerateFromLine(Vector2 position, IntVector2 leftPoint, IntVector2 rightPoint);
    void RegenerateFromVertices(const std::vector<Vector2>& vertices, IntVector2 pixel, float rotation = 0,
                                Vector2 scale = {1, 1});
    void RegenerateEmptyCollider(Transform* transform);

    float Rotation() const { return m_rotation; }
    void SetRotation(float rotation) { SetRotationAndScale(rotation, m_scale); }
    Vector2 Scale() const { return m_scale; }
    void SetScale(Vector2 scale) { SetRotationAndScale(m_rotation, scale); }
    void SetRotationAndScale(float rotation, Vector2 scale);

    // The pixels that it covers run from Min to Max, both included.
    IntVector2 Position() const { return m_position; }
    void SetPosition(IntVector2 position) { m_position = position; }
    IntVector2 Dimensions() const { return m_dimensions; }
    void SetDimensions(IntVector2 dimensions) { m_dimensions = dimensions; }
    // From the body's position.
    IntVector2 Offset() const { return m_offset + m_transformOffset; }
    Vector2 UnitOffset() const { return FromCollisionVector(Offset()); }
    int X() const { return m_position.x; }
    int Y() const { return m_position.y; }
    int MinX() const { return m_position.x; }
    int MinY() const { return m_position.y; }
    int MaxX() const { return m_position.x + m_dimensions.x - 1; }
    int MaxY() const { return m_position.y + m_dimensions.y - 1; }
    PixelBox Box() const { return {Min(), Max()}; }
    IntVector2 Min() const { return m_position; }
    IntVector2 Max() const { return {MaxX(), MaxY()}; }
    IntVector2 LowerLeft() const { return m_position; }
    IntVector2 LowerRight() const { return {MaxX(), MinY()}; }
    IntVector2 UpperLeft() const { return {MinX(), MaxY()}; }
    IntVector2 UpperRight() const { return Max(); }
    int Width() const { return m_dimensions.x; }
    int Height() const { return m_dimensions.y; }

    // The same in units. Edges and centres are those of the whole rectangle, but the corners at the top and on the
    // right are the last pixel's own, a pixel short of the edge.
    float UnitLeft() const { return UnitBottomLeft().x; }
    float UnitRight() const { return UnitCenterRight().x; }
    float UnitBottom() const { return UnitBottomLeft().y; }
    float UnitTop() const { return UnitTopCenter().y; }
    float UnitWidth() const { return UnitDimensions().x; }
    float UnitHeight() const { return UnitDimensions().y; }
    Vector2 UnitDimensions() const { return FromCollisionVector(m_dimensions); }
    Vector2 UnitBottomLeft() const { return FromCollisionVector(m_position); }
    Vector2 UnitBottomCenter() const { return UnitPoint(0.5f, 0); }
    Vector2 UnitBottomRight() const { return FromCollisionVector(LowerRight()); }
    Vector2 UnitCenterLeft() const { return UnitPoint(0, 0.5f); }
    Vector2 UnitCenter() const { return UnitPoint(0.5f, 0.5f); }
    Vector2 UnitCenterRight() const { return UnitPoint(1, 0.5f); }
    Vector2 UnitTopLeft() const { return FromCollisionVector(UpperLeft()); }
    Vector2 UnitTopCenter() const { return UnitPoint(0.5f, 1); }
    Vector2 UnitTopRight() const { return FromCollisionVector(UpperRight()); }

    // Whether a query for the layers of a mask, another collider, or a layer may meet this one.
    bool CanCollideWith(int mask, std::optional<::CollisionLayer> sourceLayer = {}) const;
    bool CanCollideWith(const PixelCollider* otherCollider, bool ignoreFrameSpecificExceptions = false) const;
    bool CanCollideWith(::CollisionLayer collisionLayer) const;

    // By the rectangles; a move stretches this one's.
    bool AABBOverlaps(const PixelCollider* otherCollider) const { return Box().Overlaps(otherCollider->Box()); }
    bool AABBOverlaps(const PixelCollider* otherCollider, IntVector2 pixelsToMove) const {
        return Box().Swept(pixelsToMove).Overlaps(otherCollider->Box());
    }
    bool AABBOverlaps(IntVector2 pos, IntVector2 dimensions) const {
        return Box().Overlaps({pos, pos + dimensions - IntVector2::One()});
    }
    bool AABBContainsPixel(IntVector2 pixel) const { return Box().Contains(pixel); }
    // By the pixels.
    bool Overlaps(const PixelCollider* otherCollider, IntVector2 otherColliderOffset = {}) const;
    bool ContainsPixel(IntVector2 pixel) const { return AABBContainsPixel(pixel) && (*this)[pixel - m_position]; }
    // A pixel of the shape, counted from its lower left corner.
    bool operator[](IntVector2 pixel) const { return m_bestPixels->Get(pixel.x, pixel.y); }

    // Whether this collider meets the other one on its way; the result tells how far it gets in either case.
    bool LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove,
                    std::unique_ptr<LinearCastResult>& result) const;
    bool LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove, std::span<const StepData> stepList,
                    std::unique_ptr<LinearCastResult>& result, bool traverseSlopes = false,
                    float currentSlope = 0) const;
    bool Raycast(Vector2 origin, Vector2 direction, float distance, std::unique_ptr<RaycastResult>& result) const;

    // Colliders that don't count until the body's next step.
    void RegisterFrameSpecificCollisionException(SpeculativeRigidbody* mySpecRigidbody, PixelCollider* pixelCollider);
    void ClearFrameSpecificCollisionExceptions();
    // But for triggers.
    void EndPushing();

    // What is inside a trigger.
    std::vector<TriggerCollisionData>& TriggerCollisions() { return m_triggerCollisions; }
    TriggerCollisionData& RegisterTriggerCollision(SpeculativeRigidbody* mySpecRigidbody,
                                                   SpeculativeRigidbody* otherSpecRigidbody,
                                                   PixelCollider* otherPixelCollider);
    // Null when it isn't inside.
    TriggerCollisionData* FindTriggerCollision(const PixelCollider* otherCollider);
    void ResetTriggerCollisionData();
    // On both sides: its events were raised, and it is over.
    static void MarkTriggerCollision(PixelCollider* a, PixelCollider* b);
    static void EndTriggerCollision(PixelCollider* a, PixelCollider* b);
    // When its body ends.
    void ForgetContacts();

    // Whether its shape follows the sprite's frames, and the sprite has come to another one.
    bool FollowsFrames() const {
        return ColliderGenerationMode == PixelColliderGeneration::BagelCollider && !BagleUseFirstFrameOnly;
    }
    bool HasOutdatedFrame() const;

    // Units to the nearest pixel, halves to the even one, and back.
    static int ToCollisionPixel(float value);
    static IntVector2 ToCollisionVector(float x, float y) { return {ToCollisionPixel(x), ToCollisionPixel(y)}; }
    static constexpr float FromCollisionPixel(int value) { return value * 0.0625f; }
    static constexpr Vector2 FromCollisionVector(IntVector2 pixel) {
        return {FromCollisionPixel(pixel.x), FromCollisionPixel(pixel.y)};
    }

private:
    // A shape that was made for a frame of the sprite.
    struct PixelCache {
        IntVector2 dimensions;
        BitArray2D basePixels;
        IntVector2 offset;
    };

    // At shares of the width and height.
    Vector2 UnitPoint(float x, float y) const {
        return {(m_position.x + m_dimensions.x * x) * 0.0625f, (m_position.y + m_dimensions.y * y) * 0.0625f};
    }

    BitArray2D& StartShape(IntVector2 ownerPixel, IntVector2 offset, IntVector2 dimensions, bool isFull = false);
    void PlotPixelLines(std::span<const Vector2> vertices, Vector2 shift);
    void PlotPixelLine(int x0, int y0, int x1, int y1);
    void FillInternalPixels();
    PixelCache MakeFrame(const std::vector<BagelCollider>* masks) const;
    static PixelCache MakeSlicedFrame(const BagelCollider& mask, const spkSlicedSprite* sprite);
    void ScanFill(std::span<const Vector2, 4> corners);
    void TransformPixels();

    Vector2 ModifiedNormal(Vector2 normal) const { return NormalModifier ? NormalModifier(normal) : normal; }
    bool HasFrameException(const PixelCollider* otherCollider) const;
    // The first pixel that both have, column by column, with this collider at another position.
    bool FindSharedPixel(const PixelCollider* otherCollider, IntVector2 position, IntVector2& pixel) const;

    float m_rotation = 0;
    Vector2 m_scale{1, 1};
    BitArray2D m_ownBasePixels, m_modifiedPixels;
    const BitArray2D* m_basePixels = &m_ownBasePixels;  // that, or one of a cached frame
    const spkSpriteDefinition* m_lastSpriteDef = nullptr;
    std::map<int, PixelCache> m_cachedBasePixels;  // by sprite id
    Ref<spkSpriteCollectionData> m_cachedCollection;
    std::vector<Ref<PixelCollider>> m_frameSpecificCollisionExceptions;
    std::vector<TriggerCollisionData> m_triggerCollisions;
};

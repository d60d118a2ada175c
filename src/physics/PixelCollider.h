#pragma once
#include "core/CollisionLayer.h"
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "physics/BitArray2D.h"
#include "physics/TriggerCollisionData.h"

class SpeculativeRigidbody;
class spkBaseSprite;
struct LinearCastResult;
struct RaycastResult;

// Where the shape of a collider comes from: its own rectangle, the polygon or the pixel masks of the sprite's frames, a
// circle, or a line.
ENUM(PixelColliderGeneration, Manual = 0, SpkPolygon = 1, BagelCollider = 2, Circle = 3, Line = 4);

// One step of a move: a pixel along one axis, and its share of the time.
struct PixelColliderStepData {
    IntVector2 deltaPos;
    float deltaTime = 0;
};

// One shape of a body or of a tile: a grid of pixels, 16 to a unit, somewhere in the world.
class PixelCollider : public Object {
public:
    using PixelColliderGeneration = ::PixelColliderGeneration;
    using StepData = PixelColliderStepData;

    bool Enabled = true;
    ::CollisionLayer CollisionLayer = ::CollisionLayer::LowObstacle;
    bool IsTrigger = false;  // tells of what overlaps it instead of stopping it
    PixelColliderGeneration ColliderGenerationMode = PixelColliderGeneration::SpkPolygon;
    // Pixel masks: whether the shape stays that of one frame, by name or the current one, and which of its masks it is.
    bool BagleUseFirstFrameOnly = true;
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
    bool IsTileCollider = false;
    // Masks of layers with which it collides, or doesn't, whatever the layers' own rules say.
    int CollisionLayerCollidableOverride = 0;
    int CollisionLayerIgnoreOverride = 0;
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
    void RegenerateFrom3dCollider(const std::vector<Vector3>& allVertices, Transform* transform, float rotation = 0,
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
    bool AABBOverlaps(const PixelCollider* otherCollider) const;
    bool AABBOverlaps(const PixelCollider* otherCollider, IntVector2 pixelsToMove) const;
    bool AABBOverlaps(IntVector2 pos, IntVector2 dimensions) const;
    bool AABBContainsPixel(IntVector2 pixel) const;
    // By the pixels.
    bool Overlaps(const PixelCollider* otherCollider, IntVector2 otherColliderOffset = {}) const;
    bool ContainsPixel(IntVector2 pixel) const;
    // A pixel of the shape, counted from its lower left corner.
    bool operator[](IntVector2 pixel) const;

    // Whether this collider meets the other one on its way; the result tells how far it gets in either case.
    bool LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove,
                    std::unique_ptr<LinearCastResult>& result) const;
    bool LinearCast(const PixelCollider* otherCollider, IntVector2 pixelsToMove, const std::vector<StepData>& stepList,
                    std::unique_ptr<LinearCastResult>& result, bool traverseSlopes = false,
                    float currentSlope = 0) const;
    bool Raycast(Vector2 origin, Vector2 direction, float distance, std::unique_ptr<RaycastResult>& result) const;

    // Colliders that don't count until the body's next step.
    void RegisterFrameSpecificCollisionException(SpeculativeRigidbody* mySpecRigidbody, PixelCollider* pixelCollider);
    void ClearFrameSpecificCollisionExceptions();

    // What is inside a trigger.
    std::vector<TriggerCollisionData>& TriggerCollisions() { return m_triggerCollisions; }
    TriggerCollisionData& RegisterTriggerCollision(SpeculativeRigidbody* mySpecRigidbody,
                                                   SpeculativeRigidbody* otherSpecRigidbody,
                                                   PixelCollider* otherPixelCollider);
    void ResetTriggerCollisionData();

    // Units to the nearest pixel, halves to the even one, and back.
    static int ToCollisionPixel(float value);
    static IntVector2 ToCollisionVector(float x, float y) { return {ToCollisionPixel(x), ToCollisionPixel(y)}; }
    static constexpr float FromCollisionPixel(int value) { return value * 0.0625f; }
    static constexpr Vector2 FromCollisionVector(IntVector2 pixel) {
        return {FromCollisionPixel(pixel.x), FromCollisionPixel(pixel.y)};
    }

private:
    // At shares of the width and height.
    Vector2 UnitPoint(float x, float y) const {
        return {(m_position.x + m_dimensions.x * x) * 0.0625f, (m_position.y + m_dimensions.y * y) * 0.0625f};
    }

    IntVector2 m_offset, m_transformOffset;  // of the unturned shape, and what turning and scaling add
    IntVector2 m_position, m_dimensions;
    float m_rotation = 0;
    Vector2 m_scale{1, 1};
    std::vector<TriggerCollisionData> m_triggerCollisions;
};

#pragma once
#include "core/CollisionLayer.h"
#include "engine/Core.h"
#include "engine/math/Bounds.h"

class Material;
class TilesetIndexMetadata;

// How a picture lies in its texture: upright, turned the kit's way, or clockwise by the packer.
ENUM(spkSpriteDefinitionFlipMode, None = 0, Spk = 1, TPackerCW = 2);
// What the collider vertices are: the centre and half the size of a box, or an outline.
ENUM(spkSpriteDefinitionColliderType, Unset = 0, None = 1, Box = 2, Mesh = 3);
// Whether sprites keep a flat collider of the engine in step with the picture, or leave a deep one alone.
ENUM(spkSpriteDefinitionPhysicsEngine, Physics3D = 0, Physics2D = 1);

// A named place on a picture, for hands, muzzles and the like.
struct spkSpriteDefinitionAttachPoint {
    std::string name;
    Vector3 position;
    float angle = 0;

    bool operator==(const spkSpriteDefinitionAttachPoint&) const = default;
};

// One picture of a collection. Places are in units, relative to the sprite's origin.
struct spkSpriteDefinition {
    using FlipMode = spkSpriteDefinitionFlipMode;
    using ColliderType = spkSpriteDefinitionColliderType;
    using PhysicsEngine = spkSpriteDefinitionPhysicsEngine;
    using AttachPoint = spkSpriteDefinitionAttachPoint;

    std::string name;
    // Centre and whole size: of what can be seen, and with the empty border of the source.
    Vector3 boundsDataCenter, boundsDataExtents;
    Vector3 untrimmedBoundsDataCenter, untrimmedBoundsDataExtents;
    Vector2 texelSize;
    // The corners: lower left, lower right, upper left, upper right, as the texture coordinates.
    Vector3 position0, position1, position2, position3;
    std::vector<Vector2> uvs;
    Ref<Material> material;      // the collection's
    Ref<Material> materialInst;  // the one to draw with
    int materialId = 0;          // among the collection's materials
    FlipMode flipped = FlipMode::None;
    bool complexGeometry = false;  // more than a rectangle
    PhysicsEngine physicsEngine = PhysicsEngine::Physics3D;
    ColliderType colliderType = ColliderType::Unset;
    ::CollisionLayer collisionLayer = ::CollisionLayer::PlayerHitBox;
    std::vector<Vector3> colliderVertices;
    Ref<TilesetIndexMetadata> metadata;  // of tiles; null for other sprites

    bool Valid() const { return !name.empty(); }
    Bounds GetBounds() const { return {boundsDataCenter, boundsDataExtents}; }
    Bounds GetUntrimmedBounds() const { return {untrimmedBoundsDataCenter, untrimmedBoundsDataExtents}; }
    std::array<Vector3, 4> ConstructExpensivePositions() const { return {position0, position1, position2, position3}; }
    // Whether its collider is the whole tile.
    bool IsTileSquare() const;

    // Two triangles over the corners.
    static constexpr std::array<int, 6> indices = {0, 3, 1, 2, 3, 0};
};

#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"
#include "engine/math/Bounds.h"
#include "render/spkSpriteDefinition.h"

class Mesh;
class MeshRenderer;
class spkSpriteAnimator;
class spkSpriteCollectionData;

ENUM(spkBaseSpriteAnchor, LowerLeft = 0, LowerCenter = 1, LowerRight = 2, MiddleLeft = 3, MiddleCenter = 4,
     MiddleRight = 5, UpperLeft = 6, UpperCenter = 7, UpperRight = 8);
// In pixels from the lower left corner of an area of that size.
Vector2 AnchorInArea(spkBaseSpriteAnchor anchor, Vector2 dimensions);
// Whether a sprite stands upright on the floor or lies on it.
ENUM(spkBaseSpritePerpendicularState, UNDEFINED = 0, PERPENDICULAR = 1, FLAT = 2);
// Who chooses the renderer's material: the collection, or the game, which puts its own there (SIMPLE) or manages it
// altogether (COMPLEX).
ENUM(spkBaseSpriteSpriteMaterialOverrideMode, NONE = 0, OVERRIDE_MATERIAL_SIMPLE = 1, OVERRIDE_MATERIAL_COMPLEX = 2);

// Shows a picture of a collection where its object is, at the depth that its place on the floor and its height above it
// give. The derived classes make the mesh.
class spkBaseSprite : public OrvikBehaviour {
public:
    using Anchor = spkBaseSpriteAnchor;
    using PerpendicularState = spkBaseSpritePerpendicularState;
    using SpriteMaterialOverrideMode = spkBaseSpriteSpriteMaterialOverrideMode;

    // As authored; at run time the methods below change them.
    Ref<spkSpriteCollectionData> collection;
    mutable int _spriteId = 0;
    mutable std::string spriteName;  // of content that names the sprite, until somebody asks for its id
    Color _color = Color::White();
    Vector3 _scale{1, 1, 1};

    bool automaticallyManagesDepth = true;  // when it wakes
    bool ignoresTiltworldDepth = false;
    bool depthUsesTrimmedBounds = false;
    float HeightOffGround = 0;  // in units; UpdateZDepth() makes it count
    float AdditionalFlatForwardPercentage = 0;
    float AdditionalPerpForwardPercentage = 0;
    mutable PerpendicularState CachedPerpState = PerpendicularState::UNDEFINED;  // until the material has told
    int renderLayer = 0;
    bool allowDefaultLayer = false;
    SpriteMaterialOverrideMode OverrideMaterialMode = SpriteMaterialOverrideMode::NONE;
    Ref<spkBaseSprite> attachParent;      // gives this sprite its depth and orientation
    bool independentOrientation = false;  // or the depth alone

    bool IsOutlineSprite = false;
    bool IsOrvikOutlineSprite = false;
    bool IsZDepthDirty = false;  // the body's next step updates the depth

    // The picture that the animation has reached while nobody saw the sprite. It shows as soon as somebody asks.
    bool hasOffScreenCachedUpdate = false;
    Ref<spkSpriteCollectionData> offScreenCachedCollection;
    int offScreenCachedID = -1;

    // After another picture, scale or mesh.
    Event<void(spkBaseSprite*)> SpriteChanged;

    template <class T>
    static T* AddComponent(GameObject* gameObject, spkSpriteCollectionData* collection, int spriteId) {
        return static_cast<T*>(AddComponent(ClassInfoOf<T>, gameObject, collection, spriteId));
    }
    // Null when the collection has no such sprite.
    template <class T>
    static T* AddComponent(GameObject* gameObject, spkSpriteCollectionData* collection, const std::string& spriteName) {
        return static_cast<T*>(AddComponent(ClassInfoOf<T>, gameObject, collection, spriteName));
    }

    spkSpriteCollectionData* Collection() const;
    int spriteId() const;
    void SetSpriteId(int spriteId);
    void SetSprite(int spriteId) { SetSpriteId(spriteId); }
    void SetSprite(spkSpriteCollectionData* newCollection, int newSpriteId);
    // False when there is none; then the sprite stays as it is.
    bool SetSprite(const std::string& spriteName);
    bool SetSprite(spkSpriteCollectionData* newCollection, const std::string& spriteName);
    // 0 when there is none.
    int GetSpriteIdByName(const std::string& name) const;
    // Null without a collection.
    const spkSpriteDefinition* CurrentSprite() const { return GetCurrentSpriteDef(); }
    const spkSpriteDefinition* GetCurrentSpriteDef() const;
    // The one that the animation has reached, which an unseen sprite doesn't show yet.
    const spkSpriteDefinition* GetTrueCurrentSpriteDef() const;

    Color color() const { return _color; }
    void SetColor(Color color);
    // Negative ones mirror.
    Vector3 scale() const { return _scale; }
    void SetScale(Vector3 scale);
    bool FlipX() const { return _scale.x < 0; }
    void SetFlipX(bool flipX);
    bool FlipY() const { return _scale.y < 0; }
    void SetFlipY(bool flipY);
    int SortingOrder() const;
    void SetSortingOrder(int sortingOrder);
    bool usesOverrideMaterial() const { return OverrideMaterialMode != SpriteMaterialOverrideMode::NONE; }
    void SetUsesOverrideMaterial(bool usesOverrideMaterial);
    bool IsPerpendicular() const;
    void SetIsPerpendicular(bool isPerpendicular);
    bool ShouldDoTilt() const;
    void SetShouldDoTilt(bool shouldDoTilt) { m_forceNoTilt = !shouldDoTilt; }

    // In the world.
    Vector2 WorldCenter() const { return WorldPositionOf(Anchor::MiddleCenter); }
    Vector2 WorldTopCenter() const { return WorldPositionOf(Anchor::UpperCenter); }
    Vector2 WorldTopLeft() const { return WorldPositionOf(Anchor::UpperLeft); }
    Vector2 WorldTopRight() const { return WorldPositionOf(Anchor::UpperRight); }
    Vector2 WorldBottomLeft() const { return WorldPositionOf(Anchor::LowerLeft); }
    Vector2 WorldBottomCenter() const { return WorldPositionOf(Anchor::LowerCenter); }
    Vector2 WorldBottomRight() const { return WorldPositionOf(Anchor::LowerRight); }
    // Relative to the object, scaled but not turned.
    Bounds GetBounds() const;
    Bounds GetUntrimmedBounds() const;
    Vector2 GetRelativePositionFromAnchor(Anchor anchor) const;
    IntVector2 GetAnchorPixelOffset() const;
    void PlaceAtPositionByAnchor(Vector3 position, Anchor anchor);
    void PlaceAtLocalPositionByAnchor(Vector3 position, Anchor anchor);

    void UpdateZDepth();
    void UpdateZDepthLater() { IsZDepthDirty = true; }
    // The attached sprite shares this one's depth and orientation.
    void AttachRenderer(spkBaseSprite* attachment);
    void DetachRenderer(spkBaseSprite* attachment);

    // Lets the render layer decide among the transparent things of a sorting order.
    static Bounds AdjustedMeshBounds(Bounds bounds, int renderLayer);

    // After changes from outside: to the rotation, to the material, to anything.
    void ForceRotationRebuild();
    void ForceUpdateMaterial();
    virtual void ForceBuild();
    virtual bool UsesSpriteCollection(spkSpriteCollectionData* spriteCollection) const;

    // Overriding methods call these.
    void WhenCreated() override;
    void OnSpawned() override;
    void OnDespawned() override;

protected:
    friend class spkSpriteAnimator;

    virtual void Build() = 0;
    virtual void UpdateMaterial() = 0;
    virtual void UpdateColors() = 0;
    virtual void UpdateVertices() = 0;
    virtual void UpdateGeometry() = 0;
    virtual void UpdateCollider();
    virtual void CreateCollider();

    // Leans points of the mesh with the world's depth: those of an upright sprite towards the viewer, those of a flat
    // one along the floor; and by the given part of it further to the front.
    void Tilt(std::span<Vector3> positions, float flatForward = 0, float perpForward = 0) const;
    Color32 VertexColor() const;
    void UseCollectionMaterial();
    // Gives the game's own material the picture's texture. False when the renderer shows the collection's material.
    bool FeedOverrideMaterial();

    Ref<MeshRenderer> m_renderer;
    Ref<Mesh> m_mesh;  // its own; null until the sprite is created

private:
    static spkBaseSprite* AddComponent(const ClassInfo& type, GameObject* gameObject,
                                       spkSpriteCollectionData* collection, int spriteId);
    static spkBaseSprite* AddComponent(const ClassInfo& type, GameObject* gameObject,
                                       spkSpriteCollectionData* collection, const std::string& spriteName);
    void FindSpriteName() const;
    void ShowHeldBackSprite() const;
    Material* ShownMaterial() const;
    Vector2 WorldPositionOf(Anchor anchor) const;
    void TakeLayers();
    void FollowParent();
    void SetDepth(float targetZ, float currentY);

    std::vector<Ref<spkBaseSprite>> m_attachedRenderers;
    Ref<spkSpriteAnimator> m_cachedAnimator;
    Quaternion m_cachedRotation;
    // How it was when it woke, for the lives that a pool gives it after the first.
    struct {
        Vector2 scale;
        float heightOffGround = 0;
        PerpendicularState perpState{};
        Ref<spkBaseSprite> attachParent;
        bool automaticallyManagesDepth = true;
    } m_firstLife;
    bool m_forceNoTilt = false;
};

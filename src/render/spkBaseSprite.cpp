/*
 * Keeps one picture of a collection on an object and turns changes of id, scale, colour or
 * orientation into calls of the update methods that derived classes supply. The orientation, read
 * from the material when first needed, steers both Tilt(), which writes depth into the mesh
 * points, and SetDepth(), which places whole objects. Sprites form trees through attachParent and
 * m_attachedRenderers: an attached sprite passes a depth update up to its parent, which then hands
 * depths down. WhenCreated() has to run first for a renderer and mesh to exist; it also records
 * the state that OnDespawned() puts back.
 */
#include "render/spkBaseSprite.h"

#include "core/GameObjectExtensions.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Pool.h"
#include "render/DepthLookupManager.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"

CLASS(spkBaseSprite, OrvikBehaviour, collection, _spriteId, spriteName, _color, _scale, automaticallyManagesDepth,
      ignoresTiltworldDepth, depthUsesTrimmedBounds, HeightOffGround, AdditionalFlatForwardPercentage,
      AdditionalPerpForwardPercentage, CachedPerpState, renderLayer, allowDefaultLayer, OverrideMaterialMode,
      attachParent, independentOrientation);
spkBaseSprite* OrvikBehaviour::sprite() const { return Sibling(&OrvikCache::sprite); }
void OrvikBehaviour::SetSprite(spkBaseSprite* component) { SetSibling(&OrvikCache::sprite, component); }

namespace {
const ShaderProperty kPerpendicular = "_Perpendicular";

// Null when there is none.
const spkSpriteDefinition* DefinitionIn(spkSpriteCollectionData* collection, int id) {
    if (!collection) return nullptr;
    const std::vector<spkSpriteDefinition>& definitions = collection->inst()->spriteDefinitions;
    // A negative id turns into a huge size_t, so the one comparison rejects it along with ids past
    // the end. The -1 used below for "no picture" therefore gives null.
    return static_cast<size_t>(id) < definitions.size() ? &definitions[id] : nullptr;
}
}  // namespace

// --- Life ---

void spkBaseSprite::WhenCreated() {
    m_renderer = GetOrAddComponent<MeshRenderer>(gameObject());
    SetRenderer(m_renderer);
    m_renderer->sortingOrder = renderLayer;
    m_cachedAnimator = GetComponent<spkSpriteAnimator>();
    // The material has to be there before the next steps, because FollowParent() and
    // UpdateZDepth() may ask IsPerpendicular(), which reads it.
    if (!m_renderer->SharedMaterial()) UseCollectionMaterial();
    // This can reach Build() through AttachRenderer() and SetIsPerpendicular() while m_mesh is
    // still null, so a derived Build() has to cope with that.
    FollowParent();
    TakeLayers();
    if (automaticallyManagesDepth) UpdateZDepth();
    m_cachedRotation = gameObject()->transform()->Rotation();

    m_renderer->mesh = m_mesh = New<Mesh>();
    if (collection) {
        // An id outside the collection falls back to the first picture, without a SpriteChanged
        // event.
        if (!DefinitionIn(collection, _spriteId)) _spriteId = 0;
        Build();
    }
    // Taken last, so it holds what the steps above have settled: an attached sprite is recorded as
    // no longer managing its own depth, and the orientation may already have been read from the
    // material.
    m_firstLife = {_scale, HeightOffGround, CachedPerpState, attachParent, automaticallyManagesDepth};
}

void spkBaseSprite::TakeLayers() {
    // Read before the layer is changed below, since the range check may replace the reflection
    // layer, which the last step then puts back.
    bool isReflected = gameObject()->Layer() == Layers::FG_Reflection || gameActor();
    if (!allowDefaultLayer) {
        if (m_renderer->sortingLayer == SortingLayer::Default) {
            renderLayer = 2;
            DepthLookupManager::ProcessRenderer(m_renderer);
        }
        constexpr int kLastOfWorld = 26;
        int layer = gameObject()->Layer();
        // Only layers from BG_Nonsense to kLastOfWorld are kept, both ends included; an object on
        // another one moves to FG_Critical.
        if (layer < Layers::BG_Nonsense || layer > kLastOfWorld) gameObject()->SetLayer(Layers::FG_Critical);
    }
    if (isReflected) gameObject()->SetLayer(Layers::FG_Reflection);
}

void spkBaseSprite::OnSpawned() {
    FollowParent();
    if (automaticallyManagesDepth) UpdateZDepth();
    m_cachedRotation = gameObject()->transform()->Rotation();
}

// What has spawned it may have attached it to somebody, who is no concern of the next one.
void spkBaseSprite::OnDespawned() {
    SetScale({m_firstLife.scale.x, m_firstLife.scale.y, 0});
    // The colour comes from the pool's original, not from m_firstLife. Without a pool, or without
    // a sprite on the original, the last colour stays.
    if (const Pool* pool = Pool::Holding(gameObject()))
        if (const auto* original = pool->Original()->GetComponent<spkBaseSprite>()) SetColor(original->color());
    HeightOffGround = m_firstLife.heightOffGround;
    // Detaching goes first because it needs the present parent and sets attachParent to null; the
    // next line then restores the first one. A parent from the first life keeps this sprite in its
    // list.
    if (attachParent && attachParent != m_firstLife.attachParent) attachParent->DetachRenderer(this);
    attachParent = m_firstLife.attachParent;
    automaticallyManagesDepth = m_firstLife.automaticallyManagesDepth;
    // exchange() returns the orientation of the life that ends. The points are made again only if
    // it differs from the restored one, because Tilt() has worked it into them.
    if (std::exchange(CachedPerpState, m_firstLife.perpState) != m_firstLife.perpState) UpdateVertices();
}

spkBaseSprite* spkBaseSprite::AddComponent(const ClassInfo& type, GameObject* gameObject,
                                           spkSpriteCollectionData* collection, int spriteId) {
    auto* sprite = static_cast<spkBaseSprite*>(gameObject->AddComponent(type));
    // With -1, a request for picture 0 isn't mistaken for "no change" in SetSpriteId(), even when
    // the collection stays the same.
    sprite->_spriteId = -1;
    sprite->SetSprite(collection, spriteId);
    sprite->Build();
    return sprite;
}

spkBaseSprite* spkBaseSprite::AddComponent(const ClassInfo& type, GameObject* gameObject,
                                           spkSpriteCollectionData* collection, const std::string& spriteName) {
    // The collection must not be null here. The -1 is the answer asked for when the name is
    // unknown, and it keeps a component from being added for nothing.
    int id = collection->GetSpriteIdByName(spriteName, -1);
    if (id >= 0) return AddComponent(type, gameObject, collection, id);
    Log::Error("Unable to find sprite named {0} in sprite collection {1}", spriteName,
               collection->spriteCollectionName);
    return nullptr;
}

// --- The picture ---

void spkBaseSprite::FindSpriteName() const {
    // Without a collection the name stays pending and is looked up by a later call.
    if (spriteName.empty() || !collection) return;
    int id = collection->GetSpriteIdByName(spriteName, -1);
    if (id < 0)
        Log::Error("The sprite of '{0}' isn't in its collection: {1}", Name(), spriteName);
    else
        _spriteId = id;
    // Cleared after a failure too, so the error is logged once and the old id remains in use.
    spriteName.clear();
}

void spkBaseSprite::ShowHeldBackSprite() const {
    // The animator applies the picture it has held back, so callers that ask for the id or
    // collection get the current one. GetCurrentSpriteDef() doesn't come through here and
    // describes what the sprite has now.
    if (hasOffScreenCachedUpdate && m_cachedAnimator) m_cachedAnimator->ForceInvisibleSpriteUpdate();
}

spkSpriteCollectionData* spkBaseSprite::Collection() const {
    ShowHeldBackSprite();
    return collection;
}

int spkBaseSprite::spriteId() const {
    ShowHeldBackSprite();
    FindSpriteName();
    return _spriteId;
}

const spkSpriteDefinition* spkBaseSprite::GetCurrentSpriteDef() const {
    FindSpriteName();
    return DefinitionIn(collection, _spriteId);
}

const spkSpriteDefinition* spkBaseSprite::GetTrueCurrentSpriteDef() const {
    return hasOffScreenCachedUpdate ? DefinitionIn(offScreenCachedCollection, offScreenCachedID)
                                    : GetCurrentSpriteDef();
}

void spkBaseSprite::SetSpriteId(int spriteId) {
    // A picture chosen here replaces the one held back. This happens even when the id turns out to
    // be the same, or the older animation picture would appear at the next question.
    offScreenCachedCollection = nullptr;
    hasOffScreenCachedUpdate = false;
    offScreenCachedID = -1;
    // A pending name has to be resolved before the comparison; otherwise a later lookup would
    // overwrite the id set here.
    FindSpriteName();
    if (spriteId == _spriteId) return;

    const spkSpriteDefinition* before = DefinitionIn(collection, _spriteId);
    // Clamps to the collection: with 10 pictures, 12 becomes 9 and -3 becomes 0. An empty
    // collection gives 0, and without a collection only negative ids are raised. The comparison
    // above used the unclamped id, so asking for 12 while 9 shows still goes through all the
    // updates.
    _spriteId = std::max(std::min(spriteId, collection ? collection->Count() - 1 : spriteId), 0);
    const spkSpriteDefinition* now = DefinitionIn(collection, _spriteId);
    // Two pictures of the same kind of geometry need only new points. If the kind differs, or
    // either is null as after a change of collection, the geometry is made anew.
    if (before && now && before->complexGeometry == now->complexGeometry)
        UpdateVertices();
    else
        UpdateGeometry();
    UpdateMaterial();
    UpdateCollider();
    SpriteChanged(this);
}

void spkBaseSprite::SetSprite(spkSpriteCollectionData* newCollection, int newSpriteId) {
    if (newCollection == collection) return SetSpriteId(newSpriteId);
    collection = newCollection;
    // A pending name belonged to the old collection and must not be looked up in the new one.
    spriteName.clear();
    // The same number means another picture in the new collection, so the old id is forgotten to
    // keep SetSpriteId() from returning early.
    _spriteId = -1;
    SetSpriteId(newSpriteId);
    // SetSpriteId() returns early when -1 is asked for, so the material update is repeated here to
    // cover that case.
    UpdateMaterial();
}

bool spkBaseSprite::SetSprite(const std::string& newSpriteName) {
    int id = collection ? collection->GetSpriteIdByName(newSpriteName, -1) : -1;
    if (id < 0) {
        Log::Warning("SetSprite - Sprite not found in collection: {0}", newSpriteName);
        return false;
    }
    SetSpriteId(id);
    return true;
}

bool spkBaseSprite::SetSprite(spkSpriteCollectionData* newCollection, const std::string& newSpriteName) {
    int id = newCollection ? newCollection->GetSpriteIdByName(newSpriteName, -1) : -1;
    if (id < 0) {
        Log::Error("SetSprite - Sprite not found in collection: {0}", newSpriteName);
        return false;
    }
    SetSprite(newCollection, id);
    return true;
}

int spkBaseSprite::GetSpriteIdByName(const std::string& name) const {
    return collection ? collection->GetSpriteIdByName(name) : 0;
}

bool spkBaseSprite::UsesSpriteCollection(spkSpriteCollectionData* spriteCollection) const {
    return Collection() == spriteCollection;
}

void spkBaseSprite::ForceBuild() {
    if (IsDestroyed() || !collection) return;
    FindSpriteName();
    // SetSpriteId() raises SpriteChanged itself, so listeners may hear of one ForceBuild() twice
    // when the id was out of range.
    if (!DefinitionIn(collection, _spriteId)) SetSpriteId(0);
    Build();
    SpriteChanged(this);
}

void spkBaseSprite::ForceRotationRebuild() {
    Quaternion rotation = gameObject()->transform()->Rotation();
    // Tilt() uses the object's rotation, so the points are out of date once it turns. The
    // remembered rotation spares a rebuild when nothing has turned.
    if (rotation != m_cachedRotation) {
        Build();
        m_cachedRotation = rotation;
    }
    // Attached sprites are visited even if this one hasn't turned, as each compares its own
    // rotation.
    for (size_t i = 0; i < m_attachedRenderers.size(); ++i)
        if (m_attachedRenderers[i]) m_attachedRenderers[i]->ForceRotationRebuild();
}

// --- Looks ---

void spkBaseSprite::SetColor(Color color) {
    if (color == _color) return;
    _color = color;
    UpdateColors();
}

void spkBaseSprite::SetScale(Vector3 scale) {
    if (scale == _scale) return;
    _scale = scale;
    UpdateVertices();
    UpdateCollider();
    SpriteChanged(this);
}

void spkBaseSprite::SetFlipX(bool flipX) {
    // The sign is set from the size alone, so repeated calls don't flip back and forth: a scale of
    // -2 with flipX false becomes 2, and stays 2.
    float width = std::abs(_scale.x);
    SetScale({flipX ? -width : width, _scale.y, _scale.z});
}

void spkBaseSprite::SetFlipY(bool flipY) {
    float height = std::abs(_scale.y);
    SetScale({_scale.x, flipY ? -height : height, _scale.z});
}

// Once there is a renderer, its order counts; before that renderLayer holds the order, which
// WhenCreated() copies over.
int spkBaseSprite::SortingOrder() const { return m_renderer ? m_renderer->sortingOrder : renderLayer; }

void spkBaseSprite::SetSortingOrder(int sortingOrder) {
    if (sortingOrder == SortingOrder()) return;
    renderLayer = sortingOrder;
    if (m_renderer) m_renderer->sortingOrder = sortingOrder;
}

void spkBaseSprite::SetUsesOverrideMaterial(bool usesOverrideMaterial) {
    // Switching on keeps a mode that is already set, so COMPLEX isn't lowered to SIMPLE.
    if (!usesOverrideMaterial)
        OverrideMaterialMode = SpriteMaterialOverrideMode::NONE;
    else if (OverrideMaterialMode == SpriteMaterialOverrideMode::NONE)
        OverrideMaterialMode = SpriteMaterialOverrideMode::OVERRIDE_MATERIAL_SIMPLE;
}

// Puts the collection's material back whatever OverrideMaterialMode says.
void spkBaseSprite::ForceUpdateMaterial() { UseCollectionMaterial(); }

void spkBaseSprite::UseCollectionMaterial() {
    const spkSpriteDefinition* definition = m_renderer ? GetCurrentSpriteDef() : nullptr;
    if (definition && m_renderer->SharedMaterial() != definition->materialInst)
        m_renderer->SetSharedMaterial(definition->materialInst);
}

bool spkBaseSprite::FeedOverrideMaterial() {
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    // The renderer must exist and have a material, which callers check first, as this one is
    // dereferenced below.
    Material* shown = m_renderer->SharedMaterial();
    if (!definition || !definition->materialInst || shown == definition->materialInst) return false;
    Texture* texture = definition->materialInst->MainTexture();
    if (shown->MainTexture() != texture) shown->SetMainTexture(texture);
    return true;
}

Color32 spkBaseSprite::VertexColor() const {
    // With premultiplied alpha the blending no longer multiplies by alpha, so the colour has to
    // carry it: (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5).
    Color tint = _color;
    if (collection && collection->inst()->premultipliedAlpha)
        tint = {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a};
    return tint;
}

// --- Upright or flat ---

// Before the sprite is created, the one that it will show.
Material* spkBaseSprite::ShownMaterial() const {
    if (m_renderer) return m_renderer->SharedMaterial();
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    return definition ? definition->materialInst.Get() : nullptr;
}

bool spkBaseSprite::IsPerpendicular() const {
    const Material* material = ShownMaterial();
    // Without a material the answer is false even if the state is known, and nothing is cached, so
    // a later call can still find out.
    if (!material) return false;
    if (CachedPerpState == PerpendicularState::UNDEFINED) {
        // A material without the property counts as upright. This isn't cached either, so the
        // warning returns with each call until a state is set.
        if (!material->HasProperty(kPerpendicular)) {
            Log::Warning("{0} <- failed to get perp", Name());
            return true;
        }
        bool isUpright = material->GetFloat(kPerpendicular) == 1;
        // From here on a change of material no longer matters; only SetIsPerpendicular() or a
        // return to the pool replaces the state.
        CachedPerpState = isUpright ? PerpendicularState::PERPENDICULAR : PerpendicularState::FLAT;
    }
    return CachedPerpState == PerpendicularState::PERPENDICULAR;
}

void spkBaseSprite::SetIsPerpendicular(bool isPerpendicular) {
    CachedPerpState = isPerpendicular ? PerpendicularState::PERPENDICULAR : PerpendicularState::FLAT;
    // The orientation is part of the points through Tilt(), so the mesh has to follow.
    ForceBuild();
}

bool spkBaseSprite::ShouldDoTilt() const {
    if (m_forceNoTilt) return false;
    // A known orientation is enough to tilt, even if the material lacks the property.
    if (CachedPerpState != PerpendicularState::UNDEFINED) return true;
    const Material* material = ShownMaterial();
    return material && material->HasProperty(kPerpendicular);
}

void spkBaseSprite::Tilt(std::span<Vector3> positions, float flatForward, float perpForward) const {
    if (!ShouldDoTilt()) return;
    const Matrix4& place = gameObject()->transform()->LocalToWorld();
    // The second row of the matrix without its translation: how far a point lies above the
    // object's origin in the world, with rotation and scale counted.
    auto heightOf = [&](Vector3 p) { return place(1, 0) * p.x + place(1, 1) * p.y + place(1, 2) * p.z; };
    if (IsPerpendicular()) {
        // A point 2 above the origin with perpForward 0.25 moves by 2 * 1.25 = 2.5 towards the
        // viewer. Negative percentages count as 0.
        for (Vector3& position : positions) position.z -= heightOf(position) * (1 + std::max(perpForward, 0.0f));
        return;
    }
    float forward = std::max(flatForward, 0.0f), farthest = 0;
    for (Vector3& position : positions) {
        float height = heightOf(position);
        farthest = std::max(farthest, height * forward);
        position.z += height - height * forward;
    }
    // Moves all points back by the largest forward shift, so none ends up in front of the plain
    // floor slope. With forward 0.25, heights 0 and 2 first give 0 and 1.5, then 0.5 and 2.
    for (Vector3& position : positions) position.z += farthest;
}

// --- Places ---

Vector2 AnchorInArea(spkBaseSpriteAnchor anchor, Vector2 dimensions) {
    // The anchors are numbered row by row from the lower left, so number % 3 is the column and
    // number / 3 the row. UpperCenter is 7, column 1 and row 2; in an area of 5 by 4 it gives (2,
    // 4), the middle rounded down to a whole pixel.
    auto place = [](int step, float size) { return step == 0 ? 0 : step == 1 ? std::floor(size / 2) : size; };
    auto number = static_cast<int>(anchor);
    return {place(number % 3, dimensions.x), place(number / 3, dimensions.y)};
}

static Bounds Scaled(Bounds bounds, Vector3 scale) {
    // The centre keeps the sign of the scale while the size must stay positive: bounds from 0 to 2
    // scaled by -1 run from -2 to 0.
    Vector3 size = bounds.Size();
    return {{bounds.center.x * scale.x, bounds.center.y * scale.y, bounds.center.z * scale.z},
            {size.x * std::abs(scale.x), size.y * std::abs(scale.y), size.z * std::abs(scale.z)}};
}

Bounds spkBaseSprite::GetBounds() const {
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    return definition ? Scaled(definition->GetBounds(), _scale) : Bounds();
}

Bounds spkBaseSprite::GetUntrimmedBounds() const {
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    return definition ? Scaled(definition->GetUntrimmedBounds(), _scale) : Bounds();
}

Bounds spkBaseSprite::AdjustedMeshBounds(Bounds bounds, int renderLayer) {
    // Layer 2 gives -0.02 and layer 1 gives -0.01, so the higher layer has its centre nearer to
    // the viewer.
    bounds.center.z = static_cast<float>(-renderLayer) * 0.01f;
    return bounds;
}

Vector2 spkBaseSprite::GetRelativePositionFromAnchor(Anchor anchor) const {
    Bounds bounds = GetBounds();
    Vector3 corner = bounds.Min();
    auto place = static_cast<int>(anchor);
    // Extents are half the size, so steps 0, 1 and 2 reach the near edge, the middle and the far
    // edge. From -1 to 3 the extent is 2, and the middle is -1 + 2 * 1 = 1.
    return {corner.x + bounds.extents.x * static_cast<float>(place % 3),
            corner.y + bounds.extents.y * static_cast<float>(place / 3)};
}

Vector2 spkBaseSprite::WorldPositionOf(Anchor anchor) const {
    const Transform* at = gameObject()->transform();
    Quaternion rotation = at->Rotation();
    Vector2 relative = GetRelativePositionFromAnchor(anchor);
    // The bounds aren't turned, so the offset is turned here, about the z axis only.
    if (rotation != Quaternion()) relative = Rotate(relative, rotation.EulerAngles().z);
    return Vector2(at->Position()) + relative;
}

IntVector2 spkBaseSprite::GetAnchorPixelOffset() const {
    constexpr float kPixels = 16;  // in a unit
    // The distance from the lower left corner to the object's origin: a corner at x -0.5 gives 8
    // pixels.
    const Vector3 corner = GetUntrimmedBounds().Min();
    return {-Mathf::TruncateToInt(corner.x * kPixels), -Mathf::TruncateToInt(corner.y * kPixels)};
}

void spkBaseSprite::PlaceAtPositionByAnchor(Vector3 position, Anchor anchor) {
    // This replaces the position directly, so UpdateZDepth() has to follow where the depth should
    // come from the floor.
    gameObject()->transform()->SetPosition(position - GetRelativePositionFromAnchor(anchor));
}

void spkBaseSprite::PlaceAtLocalPositionByAnchor(Vector3 position, Anchor anchor) {
    gameObject()->transform()->SetLocalPosition(position - GetRelativePositionFromAnchor(anchor));
}

// --- Depth ---

void spkBaseSprite::UpdateZDepth() {
    IsZDepthDirty = false;
    if (ignoresTiltworldDepth) return;
    // The parent works out the depth for its whole tree, this sprite included, so the two can't
    // disagree.
    if (attachParent) return attachParent->UpdateZDepth();
    if (!collection) return;
    float y = gameObject()->transform()->Position().y;
    float depth = depthUsesTrimmedBounds && IsPerpendicular() ? y + 2 * GetBounds().Min().y : y;
    // Things further up the floor lie deeper, and height brings them nearer: at y 10 with
    // HeightOffGround 1.5, z becomes 8.5.
    SetDepth(depth - HeightOffGround, y);
}

void spkBaseSprite::SetDepth(float targetZ, float currentY) {
    IsZDepthDirty = false;
    Transform* place = gameObject()->transform();
    Vector3 position = place->Position();
    if (position.z != targetZ) place->SetPosition({position.x, position.y, targetZ});
    for (size_t i = 0; i < m_attachedRenderers.size();) {
        Ref<spkBaseSprite> child = m_attachedRenderers[i];
        // Entries whose sprite is gone or has since taken another parent are dropped here, and i
        // stays put because the next entry moves into its place.
        if (!child || child->attachParent != this) {
            m_attachedRenderers.erase(m_attachedRenderers.begin() + static_cast<ptrdiff_t>(i));
            continue;
        }
        float childY = child->gameObject()->transform()->Position().y;
        // Keeps the child on the parent's tilted plane, as Tilt() does with points. An upright
        // parent at y 10 and z 10 gives a child at y 11 a z of 9; a flat one gives it 11, each
        // less the child's own HeightOffGround.
        float above = IsPerpendicular() ? currentY - childY : childY - currentY;
        child->SetDepth(targetZ - child->HeightOffGround + above, childY);
        if (!child->independentOrientation && child->IsPerpendicular() != IsPerpendicular())
            child->SetIsPerpendicular(IsPerpendicular());
        ++i;
    }
}

void spkBaseSprite::AttachRenderer(spkBaseSprite* attachment) {
    // A second attachment of the same sprite changes nothing. A former parent isn't told of a new
    // one; it drops the sprite at its next SetDepth(). The depth itself changes only with the next
    // update.
    if (std::ranges::find(m_attachedRenderers, Ref(attachment)) != m_attachedRenderers.end()) return;
    attachment->attachParent = this;
    if (!attachment->independentOrientation) attachment->SetIsPerpendicular(IsPerpendicular());
    m_attachedRenderers.push_back(attachment);
}

void spkBaseSprite::DetachRenderer(spkBaseSprite* attachment) {
    // The sprite doesn't get automaticallyManagesDepth back, which FollowParent() may have
    // switched off.
    if (std::erase(m_attachedRenderers, attachment) > 0) attachment->attachParent = nullptr;
}

void spkBaseSprite::FollowParent() {
    if (!attachParent) return;
    // The parent now sets the depth. Callers test this flag right after, so a sprite with a parent
    // skips its own update.
    automaticallyManagesDepth = false;
    attachParent->AttachRenderer(this);
}

// --- Colliders and effects ---

void spkBaseSprite::CreateCollider() {
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    if (definition && definition->colliderType != spkSpriteDefinition::ColliderType::Unset) UpdateCollider();
}

void spkBaseSprite::UpdateCollider() {
    using ColliderType = spkSpriteDefinition::ColliderType;
    const spkSpriteDefinition* definition = GetCurrentSpriteDef();
    if (!definition || definition->physicsEngine != spkSpriteDefinition::PhysicsEngine::Physics2D) return;
    auto* box = GetComponent<BoxCollider>();
    // The box is only disabled, so that a later picture with a box can use it again. Unset leaves
    // an existing box as it is.
    if (definition->colliderType == ColliderType::None && box) box->SetEnabled(false);
    if (definition->colliderType == ColliderType::Mesh) Log::Error("OrvikSPK does not support mesh colliders.");
    if (definition->colliderType != ColliderType::Box || definition->colliderVertices.size() < 2) return;
    if (!box) box = gameObject()->AddComponent<BoxCollider>();
    box->SetEnabled(true);
    // The first entry is the centre and the second half the size, hence the check for two. A half
    // width of 0.5 at scale -2 gives a width of 2, while the centre is mirrored.
    Vector3 center = definition->colliderVertices[0], half = definition->colliderVertices[1];
    box->center = {center.x * _scale.x, center.y * _scale.y};
    box->size = {std::abs(half.x * 2 * _scale.x), std::abs(half.y * 2 * _scale.y)};
}

/*
 * Turns and scales a collider's grid of pixels, decides what may collide with it, and keeps its
 * lists of exceptions and trigger contacts. SetRotationAndScale picks the grid that m_bestPixels
 * points to: the base itself, or m_modifiedPixels, which it sizes first and then fills through
 * ScanFill or TransformPixels. Those two rely on the dimensions and offsets being set before they
 * run. Exceptions and contacts are stored per collider, so a pair can have an entry on one side or
 * on both.
 */
#include "physics/PixelCollider.h"

#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"

using CollisionMask::LayerToMask;

CLASS(PixelCollider, Object, Enabled, CollisionLayer, IsTrigger, ColliderGenerationMode, BagleUseFirstFrameOnly,
      SpecifyBagelFrame, BagelColliderNumber, ManualOffsetX, ManualOffsetY, ManualWidth, ManualHeight, ManualRadius,
      ManualDiameter, ManualLeftX, ManualLeftY, ManualRightX, ManualRightY, Sprite, CollisionLayerCollidableOverride,
      CollisionLayerIgnoreOverride);

int PixelCollider::ToCollisionPixel(float value) { return Mathf::RoundToInt(value * 16); }

Ref<PixelCollider> PixelCollider::CreateRectangle(::CollisionLayer layer, int x, int y, int width, int height,
                                                  bool enabled) {
    Ref<PixelCollider> collider = New<PixelCollider>();
    collider->Enabled = enabled;
    collider->CollisionLayer = layer;
    collider->ColliderGenerationMode = PixelColliderGeneration::Manual;
    collider->ManualOffsetX = x;
    collider->ManualOffsetY = y;
    collider->ManualWidth = width;
    collider->ManualHeight = height;
    return collider;
}

void PixelCollider::SetRotationAndScale(float rotation, Vector2 scale) {
    bool isPlain = rotation == 0 && scale == Vector2::One();
    const BitArray2D* target = isPlain ? m_basePixels : &m_modifiedPixels;
    // The modified grid keeps its address when the base pixels change, so under the same turn and
    // scale only IsValid can tell that it must be built again. Whoever swaps the base under a turn
    // has to invalidate it.
    if (rotation == m_rotation && scale == m_scale && target == m_bestPixels && target->IsValid()) return;
    m_rotation = rotation;
    m_scale = scale;
    m_bestPixels = target;
    if (isPlain) {
        m_dimensions = {m_basePixels->Width(), m_basePixels->Height()};
        m_transformOffset = {};
        return;
    }

    // Turns the middles of the corner pixels about the body's position.
    float radians = rotation * Mathf::Deg2Rad, cosine = Mathf::Cos(radians), sine = Mathf::Sin(radians);
    Vector2 offset = m_offset.ToVector2(), low = offset + Vector2(0.5f, 0.5f);
    Vector2 high = offset + Vector2(m_basePixels->Width() - 0.5f, m_basePixels->Height() - 0.5f);
    std::array corners = {low, Vector2(high.x, low.y), high, Vector2(low.x, high.y)};
    Vector2 min = Vector2Extensions::max, max = Vector2Extensions::min;
    for (Vector2& corner : corners) {
        corner = scale * Vector2(corner.x * cosine - corner.y * sine, corner.x * sine + corner.y * cosine) - offset;
        min = Vector2::Min(min, corner);
        max = Vector2::Max(max, corner);
    }
    // A base of 4 by 2 pixels at offset 0 has its corner middles at 0.5 to 3.5 and 0.5 to 1.5. A
    // quarter turn takes them to -1.5 to -0.5 and 0.5 to 3.5, so the new grid begins at (-2, 0)
    // and is 2 by 4.
    m_transformOffset = ToIntVector2(min, VectorConversions::Floor);
    m_dimensions = ToIntVector2(max, VectorConversions::Ceil) - m_transformOffset;
    m_modifiedPixels.ReinitializeWithDefault(m_dimensions.x, m_dimensions.y, false);
    if (!m_basePixels->IsAabb()) return TransformPixels();
    // ScanFill counts cells from (0, 0), so the corners must be relative to the new grid's lower
    // left.
    for (Vector2& corner : corners) corner -= m_transformOffset.ToVector2();
    ScanFill(corners);
}

void PixelCollider::ScanFill(std::span<const Vector2, 4> corners) {
    int lastColumn = m_dimensions.x - 1;
    for (int row = 0; row < m_dimensions.y; ++row) {
        float y = static_cast<float>(row);
        std::array<int, 4> crossings;
        size_t count = 0;
        for (size_t i = 0; i < corners.size(); ++i) {
            Vector2 a = corners[i], b = corners[(i + 3) % 4];
            // An edge counts for rows above its lower end, up to and including its upper end. A
            // corner where one rising edge follows another thus counts once, and a level edge
            // never counts, which keeps the divisor from being zero. The edge from (1, 1) to (5,
            // 9) crosses row 5 at 1 + 4 * 4 / 8 = 3.
            if ((b.y < y && y <= a.y) || (a.y < y && y <= b.y))
                crossings[count++] = Mathf::TruncateToInt(a.x + (b.x - a.x) * (y - a.y) / (b.y - a.y));
        }
        // Crossings come in the order of the edges, but the fill takes them in pairs from left to
        // right. A row without crossings has no pair and stays empty.
        std::sort(crossings.begin(), crossings.begin() + count);
        for (size_t i = 0; i + 1 < count && crossings[i] < lastColumn; i += 2)
            for (int x = std::max(0, crossings[i]); x < std::min(crossings[i + 1], lastColumn); ++x)
                m_modifiedPixels.Set(x, row, true);
    }
}

// Looks up where each pixel was before the turn.
void PixelCollider::TransformPixels() {
    // Going from new cells back to old ones gives each cell its own lookup; carrying old pixels
    // forward could leave holes when the shape grows.
    float radians = -m_rotation * Mathf::Deg2Rad, cosine = Mathf::Cos(radians), sine = Mathf::Sin(radians);
    int width = m_basePixels->Width(), height = m_basePixels->Height();
    for (int i = 0; i < m_dimensions.x; ++i)
        for (int j = 0; j < m_dimensions.y; ++j) {
            Vector2 turned = (Offset() + IntVector2(i, j)).ToCenterVector2();
            float x = (turned.x * cosine - turned.y * sine) / m_scale.x - m_offset.x;
            float y = (turned.x * sine + turned.y * cosine) / m_scale.y - m_offset.y;
            // The test has to come before the cast, which would cut -0.4 to column 0. Cells that
            // come from outside the base keep the false of the fresh grid.
            if (x >= 0 && y >= 0 && x < width && y < height)
                m_modifiedPixels.Set(i, j, m_basePixels->Get(static_cast<int>(x), static_cast<int>(y)));
        }
}

bool PixelCollider::CanCollideWith(int mask, std::optional<::CollisionLayer> sourceLayer) const {
    if (!Enabled) return false;
    // One shared bit is enough here, whatever this collider's own layer is.
    // CollisionLayerIgnoreOverride has no say in this query.
    if (mask & CollisionLayerCollidableOverride) return true;
    if (sourceLayer) {
        if (CollisionLayerCollidableOverride & LayerToMask(*sourceLayer)) return true;
        if (IsTileCollider && *sourceLayer == ::CollisionLayer::TileBlocker) return true;
    }
    return mask & LayerToMask(CollisionLayer);
}

bool PixelCollider::CanCollideWith(const PixelCollider* otherCollider, bool ignoreFrameSpecificExceptions) const {
    const PixelCollider& other = *otherCollider;
    if (!Enabled || !other.Enabled) return false;
    if (IsTileCollider && other.CollisionLayer == ::CollisionLayer::TileBlocker) return true;
    int myLayer = LayerToMask(CollisionLayer), otherLayer = LayerToMask(other.CollisionLayer);
    // One side's override is enough to skip the matrix. Otherwise both must agree: each layer has
    // to be in the other side's matrix mask after the layers which that side ignores are taken
    // out.
    if (!(myLayer & other.CollisionLayerCollidableOverride) && !(otherLayer & CollisionLayerCollidableOverride)) {
        int otherMask = CollisionLayerMatrix::GetMask(other.CollisionLayer) & ~other.CollisionLayerIgnoreOverride;
        int myMask = CollisionLayerMatrix::GetMask(CollisionLayer) & ~CollisionLayerIgnoreOverride;
        if (!(myLayer & otherMask) || !(otherLayer & myMask)) return false;
    }
    // Both lists are searched because registering an exception writes to one side only.
    return ignoreFrameSpecificExceptions || (!HasFrameException(otherCollider) && !other.HasFrameException(this));
}

bool PixelCollider::CanCollideWith(::CollisionLayer collisionLayer) const {
    if (!Enabled) return false;
    if (IsTileCollider && collisionLayer == ::CollisionLayer::TileBlocker) return true;
    return CollisionLayerMatrix::CanCollide(CollisionLayer, collisionLayer);
}

bool PixelCollider::HasFrameException(const PixelCollider* otherCollider) const {
    return std::ranges::find(m_frameSpecificCollisionExceptions, otherCollider, &Ref<PixelCollider>::Identity) !=
           m_frameSpecificCollisionExceptions.end();
}

void PixelCollider::RegisterFrameSpecificCollisionException(SpeculativeRigidbody* mySpecRigidbody,
                                                            PixelCollider* pixelCollider) {
    if (!HasFrameException(pixelCollider)) m_frameSpecificCollisionExceptions.push_back(pixelCollider);
    // Raised even when the entry was already there; neither clearing the list nor EndPushing
    // lowers it.
    mySpecRigidbody->HasFrameSpecificCollisionExceptions = true;
}

void PixelCollider::ClearFrameSpecificCollisionExceptions() { m_frameSpecificCollisionExceptions.clear(); }

void PixelCollider::EndPushing() {
    std::erase_if(m_frameSpecificCollisionExceptions,
                  [&](const PixelCollider* other) { return !IsTrigger && !other->IsTrigger; });
}

// Records the contact on this side only. The reference points into the vector, so adding or ending
// another contact may leave it dangling.
TriggerCollisionData& PixelCollider::RegisterTriggerCollision(SpeculativeRigidbody* mySpecRigidbody,
                                                              SpeculativeRigidbody* otherSpecRigidbody,
                                                              PixelCollider* otherPixelCollider) {
    if (TriggerCollisionData* contact = FindTriggerCollision(otherPixelCollider)) {
        contact->ContinuedCollision = true;
        return *contact;
    }
    mySpecRigidbody->HasTriggerCollisions = SpeculativeRigidbody::s_haveTriggerCollisions = true;
    return m_triggerCollisions.emplace_back(TriggerCollisionData{otherPixelCollider, otherSpecRigidbody});
}

TriggerCollisionData* PixelCollider::FindTriggerCollision(const PixelCollider* otherCollider) {
    for (TriggerCollisionData& contact : m_triggerCollisions)
        if (contact.PixelCollider.Identity() == otherCollider) return &contact;
    return nullptr;
}

void PixelCollider::ResetTriggerCollisionData() {
    for (TriggerCollisionData& contact : m_triggerCollisions) contact.Reset();
}

void PixelCollider::MarkTriggerCollision(PixelCollider* a, PixelCollider* b) {
    for (TriggerCollisionData* contact : {a->FindTriggerCollision(b), b->FindTriggerCollision(a)})
        if (contact) contact->Notified = true;
}

// Erases from both vectors, so it can't be called from a loop that is still walking either list.
void PixelCollider::EndTriggerCollision(PixelCollider* a, PixelCollider* b) {
    std::erase_if(a->m_triggerCollisions, [&](const auto& contact) { return contact.PixelCollider == b; });
    std::erase_if(b->m_triggerCollisions, [&](const auto& contact) { return contact.PixelCollider == a; });
}

void PixelCollider::ForgetContacts() {
    // Empties this side alone; other colliders may still list this one.
    m_frameSpecificCollisionExceptions.clear();
    m_triggerCollisions.clear();
}

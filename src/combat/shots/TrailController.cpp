/*
 * Grows a ribbon of joints behind a moving body, lets its tiles play a clip and vanish, and builds
 * the mesh for what is left. The body's movement and collision events add joints at the back of
 * m_bones, while EachFrame animates and erases whole tiles. A tile spans several joints, and its
 * first one holds the animation state for all of them. Whatever changes the picture sets
 * m_isDirty; UpdateIfDirty then finds the bounds and rebuilds the sprite, which calls back into
 * MakeStrip.
 */
#include "combat/shots/TrailController.h"

#include "combat/shots/GlobalDispersalParticleManager.h"
#include "combat/shots/Projectile.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTiledSprite.h"
#include "world/SpawnManager.h"

CLASS(TrailController, OrvikBehaviour, usesStartAnimation, startAnimation, usesAnimation, animation, usesCascadeTimer,
      cascadeTimer, usesSoftMaxLength, softMaxLength, usesGlobalTimer, globalTimer, destroyOnEmpty, FlipUvsY,
      rampHeight, rampStartHeight, rampTime, boneSpawnOffset, UsesDispersalParticles, DispersalDensity,
      DispersalMinCoherency, DispersalMaxCoherency, DispersalParticleSystemPrefab);

// Both give the length of one joint, in pixels and in units, at 16 pixels a unit; they must change
// together.
static constexpr int kBonePixels = 4;
static constexpr float kBoneLength = 0.25f;

void TrailController::WhenStarted() {
    // The body has to be found before the object is moved away from its parent below.
    m_body = transform()->Parent()->GetComponent<SpeculativeRigidbody>();
    m_body->Initialize();
    if (SpawnManager::HasInstance()) transform()->SetParent(SpawnManager::Instance()->VFX);
    // The joints hold places in the world, so no rotation or offset from the body may remain.
    transform()->SetRotation({});
    transform()->SetPosition({});
    const Projectile* followed = m_body->projectile();
    if (const auto* player = followed ? As<PlayerController>(followed->Owner()) : nullptr)
        m_projectileScale = player->BulletScaleModifier();
    SetLayerRecursively(gameObject(), Layers::FG_Critical);

    if (usesStartAnimation) m_startAnimationClip = spriteAnimator()->GetClipByName(startAnimation);
    if (usesAnimation) m_animationClip = spriteAnimator()->GetClipByName(animation);
    AddFirstBones();
    // Set directly and not through Begin, so this tile, which has no length yet, sends out no
    // particles.
    if ((usesStartAnimation || usesAnimation) && usesCascadeTimer) m_bones.front().IsAnimating = true;
    if (UsesDispersalParticles)
        m_dispersalParticles = GlobalDispersalParticleManager::GetSystemForPrefab(DispersalParticleSystemPrefab);

    m_sprite = GetComponent<spkTiledSprite>();
    m_sprite->OverrideGetTiledSpriteGeomDesc = [this](int& numVertices, int& numIndices, auto...) {
        // Each quad has four corners and two triangles. MakeStrip writes four vertices for each
        // pair of neighbouring joints, so this count must agree with its loop.
        numVertices = 4 * CountQuads();
        numIndices = 6 * CountQuads();
    };
    m_sprite->OverrideSetTiledSpriteGeom = [this](std::span<Vector3> positions, std::span<Vector2> uvs, int,
                                                  Vector3& boundsCenter, Vector3& boundsExtents,
                                                  const spkSpriteDefinition* shown, auto...) {
        boundsCenter = (m_minBonePosition + m_maxBonePosition) / 2;
        boundsExtents = (m_maxBonePosition - m_minBonePosition) / 2;
        MakeStrip(positions, uvs, *shown);
    };
    m_body->OnCollision.Add<&TrailController::UpdateOnCollision>(this);
    m_body->OnPostRigidbodyMovement.Add<&TrailController::PostRigidbodyMovement>(this);
    m_isDirty = true;
}

// Only the growth stops; EachFrame goes on ageing the tiles that are there.
void TrailController::DisconnectFromSpecRigidbody() {
    if (!m_body) return;
    m_body->OnCollision.Remove<&TrailController::UpdateOnCollision>(this);
    m_body->OnPostRigidbodyMovement.Remove<&TrailController::PostRigidbodyMovement>(this);
}

void TrailController::WhenDestroyed() {
    DisconnectFromSpecRigidbody();
    OrvikBehaviour::WhenDestroyed();
}

// --- Growth ---

float TrailController::CurrentHeight() const {
    // Falls evenly with the age of the ribbon: from 2 over 1 second, it is 1.5 after 0.25 seconds.
    // A joint keeps the height that it was made with.
    return rampHeight ? Mathf::Lerp(rampStartHeight, 0, m_globalTimer / rampTime) : 0;
}

void TrailController::AddFirstBones() {
    Vector2 start = m_body->Position().UnitPosition() + boneSpawnOffset;
    // Two joints in one place, as ExtendBonesTo needs an end that slides and a fixed one before
    // it. Their posX goes on from m_maxPosX, so distances along the way stay comparable.
    for (int i = 0; i < 2; ++i) m_bones.push_back({start, m_maxPosX, rampHeight ? rampStartHeight : 0});
}

void TrailController::PostRigidbodyMovement(SpeculativeRigidbody* body, Vector2, IntVector2) {
    HandleExtension(body->Position().UnitPosition());
    UpdateIfDirty();
}

// The ribbon breaks there and begins anew.
void TrailController::UpdateOnCollision(CollisionData* collision) {
    // The pixels still to be moved are added, so that the ribbon reaches the point of contact.
    HandleExtension(m_body->Position().UnitPosition() + PhysicsEngine::PixelToUnit(collision->NewPixelsToMove));
    if (m_bones.empty()) return;
    Bone& last = m_bones.back();
    // The quad from the old end to the new start has no length, but the normals at its two ends
    // differ after a bounce, so it would show as a wedge.
    last.Hide = true;
    Bone next = {last.pos, last.posX, last.HeightOffset};
    m_bones.push_back(next);
    // The second copy is the end that slides on, while the first stays at the corner.
    m_bones.push_back(next);
}

void TrailController::HandleExtension(Vector2 specRigidbodyPosition) {
    if (!destroyOnEmpty && m_bones.empty()) AddFirstBones();
    const Projectile* followed = m_body->projectile();
    // This point, where given, replaces the body's place, at a collision too.
    if (followed && followed->OverrideTrailPoint) specRigidbodyPosition = *followed->OverrideTrailPoint;
    ExtendBonesTo(specRigidbodyPosition + boneSpawnOffset);
    m_isDirty = true;
}

void TrailController::ExtendBonesTo(Vector2 newPos) {
    if (m_bones.size() < 2) return;
    const auto last = std::prev(m_bones.end()), previous = std::prev(last);
    float distance = Vector2::Distance(newPos, previous->pos);
    if (distance < kBoneLength) {
        last->pos = newPos;
        last->posX = previous->posX + distance;
    } else {
        // The last one slides on towards the new place until it is as far from the one before it as it may be.
        Vector2 piece = last->pos - previous->pos, way = (newPos - last->pos).Normalized();
        // Solves for the distance t along way at which piece + way * t is as long as a joint. With
        // piece (0.15, 0) and way (0, 1), along is 0 and rest is 0.0625 - 0.0225 = 0.04, so the
        // end moves 0.2 to (0.15, 0.2), which is 0.25 long.
        float along = piece.x * way.x + piece.y * way.y;
        float rest = along * along + kBoneLength * kBoneLength - piece.SqrMagnitude();
        // Rounding could bring rest just below zero, where the root would be no number.
        last->pos += way * (std::sqrt(std::max(rest, 0.0f)) - along);
        last->posX = previous->posX + kBoneLength;
        AddBones(last->pos, newPos);
    }
    m_maxPosX = m_bones.back().posX;
    // Joints before this one have kept both their neighbours, so their normals still hold.
    for (auto bone = previous; std::next(bone) != m_bones.end(); ++bone)
        bone->normal = Rotate(std::next(bone)->pos - bone->pos, 90).Normalized();
    // The end has no joint after it and borrows the normal of the one before.
    m_bones.back().normal = std::prev(m_bones.end(), 2)->normal;
}

void TrailController::AddBones(Vector2 from, Vector2 to) {
    float height = CurrentHeight(), rest = Vector2::Distance(from, to);
    Vector2 step = (to - from).Normalized() * kBoneLength;
    // A rest of 0.6 gives joints after 0.25 and 0.5 and a last one at the goal, 0.1 further on,
    // which becomes the new sliding end.
    for (; rest > 0; rest -= kBoneLength) {
        bool isLast = rest < kBoneLength;
        from += step;
        m_bones.push_back({isLast ? to : from, m_bones.back().posX + std::min(rest, kBoneLength), height});
        if (!isLast && usesGlobalTimer && m_globalTimer > globalTimer)
            m_bones.back().AnimationTimer = m_globalTimer - globalTimer;
    }
}

// --- End ---

int TrailController::SubtilesOf(const spkSpriteDefinition& picture) {
    // A picture 16 pixels wide spans 4 joints, and one of 18 also 4. At least 1 is kept, as
    // MakeStrip divides by this.
    return std::max(1, Mathf::RoundToInt(picture.untrimmedBoundsDataExtents.x / picture.texelSize.x) / kBonePixels);
}

const spkSpriteAnimationClip& TrailController::ClipOf(const Bone& bone) const {
    return IsStart(bone) ? *m_startAnimationClip : *m_animationClip;
}

void TrailController::EachFrame() {
    m_globalTimer += OrvikTime::DeltaTime();
    // ClipOf needs this clip for every tile but the start, so without it nothing ages.
    if (m_animationClip) AnimateTiles();
    if (m_bones.empty()) gameObject()->Destroy();
}

void TrailController::AnimateTiles() {
    const int subtilesPerTile = SubtilesOf(*m_sprite->GetCurrentSpriteDef());
    float timer = 0;  // of the tile before
    for (auto bone = m_bones.begin(); bone != m_bones.end();) {
        auto next = bone;
        // The next tile is found before this one may be erased; erasing from a list leaves the
        // other iterators valid. As whole tiles go, the borders of later ones stay where they
        // were.
        for (int i = 0; i < subtilesPerTile && next != m_bones.end(); ++i) ++next;
        if (bone->IsAnimating) {
            bool isOver = Animate(*bone);
            // Read before the erasure, so that the next tile can still follow a tile that ends in
            // this very frame.
            timer = bone->AnimationTimer;
            if (isOver) {
                // Otherwise the next tile would come to the front and play the start clip as well.
                if (IsStart(*bone)) usesStartAnimation = false;
                m_bones.erase(bone, next);
            }
        } else if (usesGlobalTimer && m_globalTimer > globalTimer) {
            // A tile that joins late falls in step with the others: with a globalTimer of 1 it
            // starts 0.2 seconds into its clip at 1.2.
            bone->AnimationTimer = m_globalTimer - globalTimer;
            Begin(bone, subtilesPerTile);
        } else if (MustBegin(*bone, timer)) {
            Begin(bone, subtilesPerTile);
            // The tile after this one now sees an age of 0 and has to wait for its own turn.
            timer = 0;
        }
        bone = next;
    }
}

bool TrailController::Animate(Bone& bone) {
    const spkSpriteAnimationClip& clip = ClipOf(bone);
    float before = bone.AnimationTimer;
    bone.AnimationTimer += OrvikTime::DeltaTime();
    bool isOver = bone.AnimationTimer > clip.BaseClipLength();
    // A rebuild is needed only when another frame shows: at 10 frames a second, going from 0.18 to
    // 0.22 seconds does so, from 0.12 to 0.14 doesn't.
    m_isDirty |= isOver || std::floor(before * clip.fps) != std::floor(bone.AnimationTimer * clip.fps);
    return isOver;
}

bool TrailController::MustBegin(const Bone& bone, float timer) const {
    // With a soft length of 5 and the newest joint at 12, the tiles that start before 7 begin,
    // whatever the cascade says.
    return (usesCascadeTimer && (&bone == &m_bones.front() || timer >= cascadeTimer)) ||
           (usesSoftMaxLength && m_maxPosX - bone.posX > softMaxLength);
}

void TrailController::Begin(Bones::iterator bone, int subtilesPerTile) {
    bone->IsAnimating = true;
    DoDispersalParticles(bone, subtilesPerTile);
    m_isDirty = true;
}

void TrailController::DoDispersalParticles(Bones::iterator bone, int subtilesPerTile) const {
    if (!UsesDispersalParticles || !m_dispersalParticles || std::next(bone) == m_bones.end()) return;
    auto last = bone;
    for (int i = 0; i < subtilesPerTile && std::next(last) != m_bones.end(); ++i) ++last;
    Vector3 start = ToVector3ZisY(bone->pos), end = ToVector3ZisY(last->pos);
    // A tile 1 unit long at density 3 gets particles at 0, 1/3 and 2/3 of its length; its end is
    // left to the next tile.
    int count = std::max(Mathf::CeilToInt(Vector2::Distance(start, end) * DispersalDensity), 1);
    for (int i = 0; i < count; ++i) {
        Vector3 place = Vector3::Lerp(start, end, static_cast<float>(i) / static_cast<float>(count));
        GlobalDispersalParticleManager::Emit(*m_dispersalParticles, place - Vector3(0, 0, 1), DispersalMinCoherency,
                                             DispersalMaxCoherency);
    }
}

// --- Picture ---

void TrailController::UpdateIfDirty() {
    constexpr float kHeightOffset = -0.5f;
    if (!m_isDirty || m_bones.empty()) return;
    m_isDirty = false;
    // The bounds must be ready before ForceBuild, since MakeStrip places its vertices relative to
    // the lowest corner, where the object is put.
    m_minBonePosition = m_maxBonePosition = m_bones.front().pos;
    for (const Bone& bone : m_bones) {
        m_minBonePosition = {std::min(m_minBonePosition.x, bone.pos.x), std::min(m_minBonePosition.y, bone.pos.y)};
        m_maxBonePosition = {std::max(m_maxBonePosition.x, bone.pos.x), std::max(m_maxBonePosition.y, bone.pos.y)};
    }
    transform()->SetPosition(ToVector3ZisY(m_minBonePosition, kHeightOffset));
    m_sprite->ForceBuild();
    m_sprite->UpdateZDepth();
}

const spkSpriteDefinition& TrailController::PictureOf(const Bone& first, const spkSpriteDefinition& shown) const {
    // A waiting tile shows the plain sprite, but the start tile shows its own clip from the first
    // frame on.
    if (!IsStart(first) && !(m_animationClip && first.IsAnimating)) return shown;
    const spkSpriteAnimationClip& clip = ClipOf(first);
    int frame = Mathf::FloorToInt(first.AnimationTimer * clip.fps);
    // A tile that joins late may already be past the end of its clip, and then shows the last
    // frame.
    int id = clip.GetFrame(std::clamp(frame, 0, static_cast<int>(clip.frames.size()) - 1)).spriteId;
    return m_sprite->Collection()->inst()->spriteDefinitions[id];
}

void TrailController::MakeStrip(std::span<Vector3> positions, std::span<Vector2> uvs,
                                const spkSpriteDefinition& shown) const {
    // With no quads there may be no joint at all, and the loop below couldn't step past the first.
    if (positions.empty()) return;
    const int subtilesPerTile = SubtilesOf(shown);
    const spkSpriteDefinition* picture = &shown;
    float along = 0;  // in the tile, 0 to 1
    size_t vertex = 0;
    int quad = 0;
    for (auto bone = m_bones.begin(), next = std::next(bone); next != m_bones.end(); ++bone, ++next, ++quad) {
        // Tiles are counted from the oldest joint, as in AnimateTiles, so this one holds the
        // tile's animation state.
        if (quad % subtilesPerTile == 0) {
            picture = &PictureOf(*bone, shown);
            along = 0;
        }
        bool isLast = std::next(next) == m_bones.end();
        // The sliding end may be short: 0.1 units count as 0.4 of a joint, so the picture is cut
        // off there and not squeezed.
        float length = isLast ? Vector2::Distance(bone->pos, next->pos) / kBoneLength : 1;
        float end = along + length / static_cast<float>(subtilesPerTile);
        const std::array edges = {picture->position0.y, picture->position1.y, picture->position2.y,
                                  picture->position3.y};
        for (size_t i = 0; i < edges.size(); ++i) {
            // Corners 0 and 2 lie at this joint, 1 and 3 at the next. Neighbouring quads share the
            // joint and its normal, so the ribbon stays closed in bends.
            const Bone& joint = i % 2 == 0 ? *bone : *next;
            Vector2 place = joint.pos + joint.normal * (edges[i] * m_projectileScale) - m_minBonePosition;
            positions[vertex + i] = {place.x, place.y, -joint.HeightOffset};
        }
        const float left = Mathf::Clamp01(along), right = Mathf::Clamp01(end);
        std::array<Vector2, 4> quadUvs = {UVAt(*picture, left, 0), UVAt(*picture, right, 0), UVAt(*picture, left, 1),
                                          UVAt(*picture, right, 1)};
        // The quad keeps its vertices, as they were counted beforehand; only its texture shrinks
        // to a single point.
        if (bone->Hide) quadUvs.fill({});
        if (FlipUvsY) {
            std::swap(quadUvs[0], quadUvs[2]);
            std::swap(quadUvs[1], quadUvs[3]);
        }
        std::ranges::copy(quadUvs, uvs.begin() + static_cast<ptrdiff_t>(vertex));
        along = end;
        vertex += 4;
    }
}

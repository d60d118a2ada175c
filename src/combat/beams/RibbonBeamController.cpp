/*
 * Turns a chain of bones into a textured ribbon and damages what the beam reaches. In each frame
 * EachFrame drops dead targets, lets the subclass choose targets and lay bones through
 * HandleBeamFrame, and then deals damage to the targets and to the obstacle that was hit.
 * EachFrameLate measures the bones, moves the transform to their lower corner and forces a build
 * of the sprite, which calls back into BuildRibbon. Subclasses clear m_bones, add one or more
 * curves and close with FinishBones, since the ribbon needs the normals set there.
 */
#include "combat/beams/RibbonBeamController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/TargetOfAllies.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/RaycastResult.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkTiledSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"

CLASS(RibbonBeamController, BeamController, beamAnimation, usesStartAnimation, startAnimation, ImpactRenderer,
      EnemyImpactAnimation, BossImpactAnimation, OtherImpactAnimation, targetType, FlipUvsY);

constexpr float c_bonePixelLength = 4;
// 16 pixels to a unit and 4 to a bone make 4 bones per unit.
constexpr float kBonesPerUnit = 16 / c_bonePixelLength;

void RibbonBeamController::WhenStarted() {
    // Bones are in world space, so the transform starts without offset or rotation. A turned
    // transform would turn the whole ribbon.
    transform()->SetParent(SpawnManager::HasInstance() ? SpawnManager::Instance()->VFX.Get() : nullptr);
    transform()->SetPositionAndRotation({}, {});
    m_sprite = GetComponent<spkTiledSprite>();
    m_sprite->OverrideGetTiledSpriteGeomDesc = [this](int& numVertices, int& numIndices, const spkSpriteDefinition*,
                                                      Vector2) {
        // Quads lie between neighbouring bones: 5 bones give 4 quads, 16 vertices and 24 indices.
        // The cast to int comes before the subtraction, as an unsigned size of 0 would wrap around
        // instead of going to -1.
        int quads = std::max(static_cast<int>(m_bones.size()) - 1, 0);
        numVertices = 4 * quads;
        numIndices = 6 * quads;
    };
    m_sprite->OverrideSetTiledSpriteGeom =
        [this](std::span<Vector3> positions, std::span<Vector2> uvs, int, Vector3& boundsCenter, Vector3& boundsExtents,
               const spkSpriteDefinition*, Vector3, Vector2, spkBaseSprite::Anchor, float,
               float) { BuildRibbon(positions, uvs, boundsCenter, boundsExtents); };
    const spkSpriteDefinition* picture = m_sprite->GetCurrentSpriteDef();
    // Counts how many quads one picture spans at 4 texels each, so an extent of 64 texels gives
    // 16. The minimum of 1 keeps BuildRibbon from dividing by zero.
    m_spriteSubtileWidth =
        std::max(1, Mathf::RoundToInt(picture->untrimmedBoundsDataExtents.x / picture->texelSize.x) / 4);
    if (usesStartAnimation) m_startAnimationClip = spriteAnimator()->GetClipByName(startAnimation);
    m_animationClip = spriteAnimator()->GetClipByName(beamAnimation);
    // The scale is read once, so a later change of the player's bullet scale does not alter a beam
    // that is already running.
    if (const PlayerController* player = As<PlayerController>(projectile()->Owner())) {
        m_projectileScale = player->BulletScaleModifier();
        if (ImpactRenderer) ImpactRenderer->transform()->SetLocalScale({m_projectileScale, m_projectileScale, 1});
    }
}

void RibbonBeamController::EachFrame() {
    m_globalTimer += OrvikTime::DeltaTime();
    // Later steps use the targets and their health without testing them, so this has to come
    // first.
    std::erase_if(m_targets, [](const Ref<AIActor>& target) {
        return !target || !target->healthHaver() || target->healthHaver()->IsDead();
    });
    // FindObstacle sets this again only in frames that cast a ray. Without the reset, an obstacle
    // from an earlier frame would go on taking damage.
    m_hitRigidbody = nullptr;
    HandleBeamFrame(Origin, Direction.Normalized());
    if (GameManager::AUDIO_ENABLED) UpdateSound();
    DamageTargets();
}

void RibbonBeamController::UpdateSound() {
    HeldSound::Keep(this, !m_targets.empty(), "Play_WPN_shot_01", "Stop_WPN_loop_01");
}

// --- Targets ---

bool RibbonBeamController::IsTarget(const AIActor* enemy) {
    // Null is allowed and gives false, so lists can be searched without filtering them first.
    return enemy && enemy->IsNormalEnemy && enemy->renderer() && enemy->renderer()->IsVisible() &&
           enemy->healthHaver() && enemy->healthHaver()->IsAlive() && !enemy->IsGone && IsTargetOfAllies(*enemy);
}

std::vector<AIActor*> RibbonBeamController::EnemiesInRoom(Vector2 barrelPosition) const {
    // The result is a copy, so callers can sort it without disturbing the room's own list. It is
    // empty when the position lies in no room.
    std::vector<AIActor*> enemies;
    if (const RoomHandler* room = GetAbsoluteRoom(barrelPosition))
        for (AIActor* enemy : room->ActiveEnemies())
            if (enemy) enemies.push_back(enemy);
    return enemies;
}

void RibbonBeamController::SortByDistance(std::vector<AIActor*>& enemies, Vector2 position) {
    // Squared distances give the same order as real ones and need no root. Enemies at equal
    // distance keep their order.
    std::ranges::stable_sort(
        enemies, {}, [position](const AIActor* enemy) { return (enemy->CenterPosition() - position).SqrMagnitude(); });
}

Vector2 RibbonBeamController::CenterOf(const AIActor* target) {
    // The target must have a rigidbody with a hitbox collider.
    return target->specRigidbody()->HitboxPixelCollider()->UnitCenter();
}

Vector2 RibbonBeamController::FindObstacle(Vector2 barrelPosition, Vector2 direction) {
    constexpr float kRange = 30;
    using enum CollisionLayer;
    using CollisionMask::LayerToMask;
    // Takes the layers that projectiles collide with, adds those that block only beams, and
    // removes the player's colliders so that the beam passes through players.
    int mask = (CollisionLayerMatrix::GetMask(CollisionLayer::Projectile) | LayerToMask(BeamBlocker)) &
               ~LayerToMask(PlayerCollider, PlayerHitBox);
    std::unique_ptr<RaycastResult> result;
    // A miss leaves m_hitRigidbody null, and the beam ends 30 units out: from (0, 0) towards (1,
    // 0) that is (30, 0).
    if (!PhysicsEngine::Instance()->RaycastWithIgnores(barrelPosition, direction, kRange, result, true, true, mask, {},
                                                       false, {}, GetIgnoreRigidbodies()))
        return barrelPosition + direction * kRange;
    // Contact and body are copied out first, because the result goes back to the pool and may be
    // reused.
    Vector2 contact = result->Contact;
    m_hitRigidbody = result->SpeculativeRigidbody;
    RaycastResult::Pool.Free(result);
    return contact;
}

// --- Damage ---

float RibbonBeamController::DamagePerSecond() const {
    // The modifier is added before the stats multiply. A base of 10 with a modifier of 2, a rate
    // of fire of 1.5 and a damage stat of 2 gives 36, or 72 for a shadow bullet. Owners other than
    // players get no stat factors.
    float damage = projectile()->baseData.damage + DamageModifier;
    if (const PlayerController* player = As<PlayerController>(Owner))
        damage *= player->stats->GetStatValue(PlayerStatsStatType::RateOfFire) *
                  player->stats->GetStatValue(PlayerStatsStatType::Damage);
    return ChanceBasedShadowBullet ? damage * 2 : damage;
}

void RibbonBeamController::DamageTargets() {
    // The impact animation falls back in steps: the one for other things without targets,
    // otherwise that of the last target in the list, where a boss without an animation of its own
    // uses the enemy one.
    const std::string* impact = &OtherImpactAnimation;
    const float perSecond = DamagePerSecond();
    for (AIActor* target : m_targets) {
        HealthHaver* health = target->healthHaver();
        // Starts from the common value for each target, so that the factors for one boss or
        // phantom do not carry over to the next enemy.
        float damage = perSecond;
        if (health->IsBoss()) damage *= projectile()->BossDamageMultiplier;
        if (target->IsBlackPhantom()) damage *= projectile()->BlackPhantomDamageMultiplier;
        // Scaling by the frame time makes the damage independent of the frame rate: 36 per second
        // is 0.6 in a frame of 1/60 second. A beam that is not harmful yet still chooses and plays
        // its impact animation.
        if (IsHarmful()) health->ApplyDamage(damage * OrvikTime::DeltaTime(), {}, Owner.Get());
        impact = health->IsBoss() && !BossImpactAnimation.empty() ? &BossImpactAnimation : &EnemyImpactAnimation;
    }
    if (m_hitRigidbody) DamageObstacle(perSecond);
    if (ImpactRenderer && ImpactRenderer->spriteAnimator() && !impact->empty())
        ImpactRenderer->spriteAnimator()->Play(*impact);
}

void RibbonBeamController::DamageObstacle(float damage) {
    // Minor breakables break at the first touch, while major ones wear down over time.
    if (MinorBreakable* breakable = m_hitRigidbody->minorBreakable()) breakable->Break(Direction);
    if (MajorBreakable* breakable = m_hitRigidbody->majorBreakable(); breakable && !breakable->IsSafeFrom(Owner.Get()))
        breakable->ApplyDamage(damage * OrvikTime::DeltaTime(), Direction, false);
}

// --- The curve ---

void RibbonBeamController::DrawBezierCurve(Vector2 p0, Vector2 p1, Vector2 p2, Vector2 p3, float percentComplete) {
    constexpr int c_segmentCount = 20;
    const float start = 1 - percentComplete;
    // The length is estimated from 20 straight pieces and only sets the number of steps. Steps are
    // even in t, not in length, so bones stand closer together where the curve runs slowly.
    const float count = kBonesPerUnit * OrvikMathCollege::EstimateBezierPathLength(p0, p1, p2, p3, c_segmentCount);
    auto add = [&](float t) { m_bones.push_back({OrvikMathCollege::CalculateBezierPoint(t, p0, p1, p2, p3), {}}); };
    // Only the first curve adds its starting point. A further curve begins where the last one
    // ended, and a second bone there would make a segment without length or direction.
    if (m_bones.empty()) add(start);
    // For a curve 10 units long, count is 40. A percentComplete of 0.25 starts at 0.75 and then
    // adds steps 31 to 40, which makes 11 bones.
    for (float i = 1; i <= count; ++i)
        if (i / count > start) add(i / count);
}

void RibbonBeamController::FinishBones(Vector2 end) {
    constexpr float kImpactHeight = 6;
    // Each normal stands at a right angle to the segment that follows the bone. The last bone has
    // no such segment and takes the normal before it; a single bone gets none, but it makes no
    // quad either.
    for (size_t i = 0; i + 1 < m_bones.size(); ++i)
        m_bones[i].normal = Rotate((m_bones[i + 1].pos - m_bones[i].pos).Normalized(), 90);
    if (m_bones.size() >= 2) m_bones.back().normal = m_bones[m_bones.size() - 2].normal;
    // Set before the early return, so that a beam without an ImpactRenderer is still built by
    // EachFrameLate.
    m_isDirty = true;
    if (!ImpactRenderer) return;
    ImpactRenderer->transform()->SetPosition(end);
    ImpactRenderer->SetIsPerpendicular(!m_targets.empty());
    ImpactRenderer->HeightOffGround = kImpactHeight;
    ImpactRenderer->UpdateZDepth();
}

// --- The ribbon ---

void RibbonBeamController::EachFrameLate() {
    constexpr float c_trailHeightOffset = 0.5f;
    if (!m_isDirty || m_bones.empty()) return;
    // Starting from a real bone keeps the world's origin out of the box.
    m_minBonePosition = m_maxBonePosition = m_bones.front().pos;
    for (const Bone& bone : m_bones) {
        m_minBonePosition = Vector2::Min(m_minBonePosition, bone.pos);
        m_maxBonePosition = Vector2::Max(m_maxBonePosition, bone.pos);
    }
    // If the impact sprite is a child of the beam, moving the beam would drag it along, so its
    // world position is saved and put back.
    Vector3 impactPosition = ImpactRenderer ? ImpactRenderer->transform()->Position() : Vector3();
    transform()->SetPosition(m_minBonePosition);
    if (ImpactRenderer) ImpactRenderer->transform()->SetPosition(impactPosition);
    m_sprite->HeightOffGround = c_trailHeightOffset;
    // The build reads the bounds and writes vertices relative to the lower corner, so both the
    // bounds and the transform must be up to date by now.
    m_sprite->ForceBuild();
    m_sprite->UpdateZDepth();
}

const spkSpriteDefinition& RibbonBeamController::PictureOf(const spkSpriteAnimationClip& clip) const {
    // Repeat wraps the running time into the clip: at 10 frames per second, 0.75 seconds into a
    // clip of 4 frames gives 7.5, then 3.5, and so frame 3. All tiles share the timer and stay in
    // step.
    int frame = Mathf::FloorToInt(Mathf::Repeat(m_globalTimer * clip.fps, static_cast<float>(clip.frames.size())));
    return m_sprite->Collection()->inst()->spriteDefinitions[clip.GetFrame(frame).spriteId];
}

void RibbonBeamController::BuildRibbon(std::span<Vector3> positions, std::span<Vector2> uvs, Vector3& boundsCenter,
                                       Vector3& boundsExtents) const {
    // Vertices are relative to the lower corner of the box, so half its size is both the centre
    // and the extent.
    boundsCenter = (m_maxBonePosition - m_minBonePosition) * 0.5f;
    boundsExtents = (m_maxBonePosition - m_minBonePosition) * 0.5f;
    const size_t quads = positions.size() / 4, tileWidth = m_spriteSubtileWidth;
    const spkSpriteDefinition* picture = nullptr;
    float along = 0;  // in the tile of the texture
    for (size_t i = 0; i < quads; ++i) {
        // A new tile begins every tileWidth quads: with 16, at quads 0, 16 and 32. Only the tile
        // at the barrel uses the start animation.
        if (i % tileWidth == 0) {
            picture = &PictureOf(i == 0 && m_startAnimationClip ? *m_startAnimationClip : *m_animationClip);
            along = 0;
        }
        const Bone &from = m_bones[i], &to = m_bones[i + 1];
        const std::array edges = {picture->position0.y, picture->position1.y, picture->position2.y,
                                  picture->position3.y};
        for (size_t corner = 0; corner < 4; ++corner) {
            // Even corners sit on the near bone and odd ones on the far bone. The picture's own
            // heights, scaled, push them out along the normal, so neighbouring quads meet at the
            // bone they share.
            const Bone& bone = corner % 2 == 0 ? from : to;
            positions[4 * i + corner] =
                bone.pos + bone.normal * (edges[corner] * m_projectileScale) - m_minBonePosition;
        }
        const float step = (i + 1 == quads ? Vector2::Distance(from.pos, to.pos) : 1) / static_cast<float>(tileWidth);
        Vector2 a = Vector2::Lerp(picture->uvs[0], picture->uvs[1], along);
        Vector2 b = Vector2::Lerp(picture->uvs[2], picture->uvs[3], along + step);
        // Corners 0 and 3 are opposite, and the other two mix their coordinates. The order must
        // match that of the positions: near and far on one edge, then near and far on the other.
        std::array corners = {a, Vector2(b.x, a.y), Vector2(a.x, b.y), b};
        if (picture->flipped == spkSpriteDefinition::FlipMode::Spk) std::swap(corners[1], corners[2]);
        // Exchanges the two long edges, which mirrors the texture across the ribbon and not along
        // it.
        if (FlipUvsY) corners = {corners[2], corners[3], corners[0], corners[1]};
        std::ranges::copy(corners, uvs.begin() + static_cast<std::ptrdiff_t>(4 * i));
        along += step;
    }
}

/*
 * Carries a beam from its casts to its end and on into reflections. FindTargets casts again and
 * again, and HandleTarget and Filter judge what each cast finds: struck bodies go on the ignore
 * list so that the next cast gets past them, until the penetration runs out or something stops the
 * beam. The shared Search holds the last target, the hits and any reflector. EndAt then shortens
 * the beam to that target and places the impacts, and Reflect reads the same Search, so the search
 * must come first, then the cut, then the reflection.
 */
#include "actors/GameActor.h"
#include "actors/HealthHaver.h"
#include "actors/HitEffectHandler.h"
#include "combat/beams/BeamSearch.h"
#include "combat/modifiers/GoopModifier.h"
#include "combat/shots/OrbitProjectileMotionModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkTiledSprite.h"
#include "world/UltraFortunesFavor.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/TorchController.h"
#include "world/debris/DebrisObject.h"

using CollisionMask::LayerToMask;
using OrvikMathCollege::Atan2Degrees, OrvikMathCollege::DegreesToVector;

// World units in one pixel. A collisionRadius of 4 at scale 1 is thus 0.25 units.
constexpr float kPixel = 1 / 16.0f;

// --- The search outwards, through all that it passes ---

static int MaskOf(bool hitsPlayers, bool hitsEnemies) {
    // Starts from all that the projectile layer collides with and takes away the side that isn't
    // to be hit. BeamBlocker is added last, so it stays in whatever the two flags say.
    int mask = CollisionLayerMatrix::GetMask(CollisionLayer::Projectile);
    if (!hitsPlayers) mask &= ~LayerToMask(CollisionLayer::PlayerHitBox, CollisionLayer::EnemyBulletBlocker);
    if (!hitsEnemies) mask &= ~LayerToMask(CollisionLayer::EnemyHitBox);
    return mask | LayerToMask(CollisionLayer::BeamBlocker);
}

void BasicBeamController::FindTargets(Search& search) {
    // Penetration alone can't bound the loop, since bodies that are let through give theirs back.
    // This cap does.
    constexpr int kMostSearches = 100;
    // The sprites are kept from one search to the next. All are hidden first, and ShowPierceImpact
    // turns on again just those that this search needs.
    for (spkSprite* impact : m_pierceImpactSprites) impact->gameObject()->SetActive(false);
    search.mask = MaskOf(HitsPlayers, HitsEnemies);
    int impacts = 0;
    bool goesOn = true;
    for (int count = 1; goesOn; ++count) {
        // Each cast overwrites the target, so after the loop it describes the last cast: what
        // stopped the beam, or nothing found. EndAt and Reflect depend on that.
        FindBeamTarget(search.target, search.mask, false, search.ignored);
        // HandleTarget takes off the cost before the comparison, so the order matters. With a
        // penetration of 1 the first body leaves 0 and the beam goes on; the second leaves -1 and
        // it stops there.
        goesOn = search.target.isFound && HandleTarget(search, impacts) && search.penetration >= 0;
        if (count < kMostSearches) continue;
        goesOn = false;
        Log::Error("Infinite loop averted!  TELL Jorrick! {0} {1}", Owner ? Owner->gameObject()->Name() : "",
                   gameObject()->Name());
    }
}

// Whether it passes on.
bool BasicBeamController::HandleTarget(Search& search, int& impacts) {
    Target& target = search.target;
    // Something was found but it has no body, which means tiles. They end the beam whatever
    // penetration is left.
    if (!target.body) {
        constexpr float kUpwards = 0.8f;
        // Unless the surface faces almost straight up, the goop is put one unit lower. A normal of
        // (0, 1) leaves it at the point; (1, 0) moves it down.
        bool isSouthWall = target.normal.y < kUpwards;
        if (m_beamGoopModifier && !m_beamGoopModifier->OnlyGoopOnEnemyCollision)
            m_beamGoopModifier->SpawnCollisionGoop(target.point - Vector2(0, isSouthWall ? 1 : 0));
        return false;
    }
    bool goesOn = true;
    // Filter can also change the penetration, the ignore list and goesOn. Null means no hit, but
    // doesn't by itself end the search.
    SpeculativeRigidbody* hit = Filter(search, target.body, goesOn);
    if (hit) {
        search.hits.emplace_back(hit);
        search.ignored.push_back(hit);
    }
    // Taken for every body, even one that Filter let through; Filter has added one for those
    // beforehand, so they come out even.
    --search.penetration;
    if (!hit) return goesOn;
    // The body that uses up the penetration gets no pierce impact, because EndAt puts the main
    // impact there.
    if (search.penetration >= 0 && !impactAnimation.empty()) ShowPierceImpact(search, impacts++);
    if (HitEffectHandler* handler = hit->hitEffectHandler(); handler && !handler->additionalHitEffects.empty())
        handler->HandleAdditionalHitEffects(DegreesToVector(ToAngle(Direction), 8), target.collider);
    hit->OnBeamCollision(this);
    return goesOn;
}

// Null for what it doesn't hit. Whatever costs no penetration gives it back.
SpeculativeRigidbody* BasicBeamController::Filter(Search& search, SpeculativeRigidbody* body, bool& goesOn) {
    Target& target = search.target;
    search.fortune = body->ultraFortunesFavor();
    if (search.fortune) return nullptr;
    // Neither kind counts as hit, so it gets no damage or hit effects from the search, but the
    // target keeps its body and point and the beam is cut there. Only a reflecting body is
    // remembered for Reflect.
    if (body->ReflectBeams || body->BlockBeams) {
        if (body->ReflectBeams) search.reflector = body;
        target.collider = nullptr;
        goesOn = false;
        return nullptr;
    }
    // The beam stops here, yet a body with health or a major breakable goes on through the checks
    // below and can still be hit.
    if (body->PreventPiercing) {
        goesOn = false;
        if (!body->healthHaver() && !body->majorBreakable()) return nullptr;
    }
    // Lets the beam through a body as if it weren't there. Without the ignore entry the next cast
    // would find the same body again. With a penetration of 0, the increment makes it 1 and
    // HandleTarget brings it back to 0, so the search goes on.
    auto pass = [&]() -> SpeculativeRigidbody* {
        search.ignored.push_back(body);
        ++search.penetration;
        return nullptr;
    };
    // Looked up only if the beam can hit players. One who is rolling, invulnerable or ethereal is
    // told of the dodge and doesn't stop the beam.
    PlayerController* player = HitsPlayers ? body->GetComponent<PlayerController>() : nullptr;
    if (player && (player->spriteAnimator()->QueryInvulnerabilityFrame() || !player->healthHaver()->IsVulnerable() ||
                   player->IsEthereal.Value())) {
        player->HandleDodgedBeam(this);
        return pass();
    }
    if (MinorBreakable* breakable = body->minorBreakable()) {
        // The normal points out of the struck side, so its negative pushes the pieces onwards. A
        // zero normal gives no direction, hence the plain break.
        target.normal == Vector2() ? breakable->Break() : breakable->Break(-target.normal);
        if (m_beamGoopModifier && !m_beamGoopModifier->OnlyGoopOnEnemyCollision)
            m_beamGoopModifier->SpawnCollisionGoop(body->UnitBottomCenter());
        return pass();
    }
    if (target.collider && target.collider->CollisionLayer == CollisionLayer::BeamBlocker &&
        body->GetComponent<TorchController>())
        return pass();
    const Transform* parent = body->transform()->Parent();
    // The cover component sits on the parent of the body that was hit, so a breakable without a
    // parent isn't taken for a table.
    const auto* table = body->majorBreakable() && parent ? parent->GetComponent<FlippableCover>() : nullptr;
    if (table && table->IsShotOverBy(Owner)) return pass();
    // Unlike pass, this still returns the table, so it is hit and HandleTarget ignores it from
    // then on. It only costs nothing, and goesOn is set again in case PreventPiercing had cleared
    // it.
    if (table && PenetratesCover) {
        goesOn = true;
        ++search.penetration;
    }
    return body;
}

void BasicBeamController::ShowPierceImpact(const Search& search, int index) {
    // The index counts up from 0 in each search, so at most one sprite is missing at a time. If
    // three bodies were pierced before and one is now, the first sprite is used again and the
    // other two stay hidden.
    if (index == static_cast<int>(m_pierceImpactSprites.size())) {
        spkSprite* added = AddChildSprite("beam pierce impact vfx", true);
        added->transform()->SetLocalScale({m_projectileScale, m_projectileScale, 1});
        added->spriteAnimator()->Play(impactAnimation);
        m_pierceImpactSprites.emplace_back(added);
    }
    ShowImpact(m_pierceImpactSprites[index], search.target.point, search.target.normal);
}

// --- Casts ---

void BasicBeamController::FindBeamTarget(Target& target, int collisionMask, bool skipsActors,
                                         const Bodies& ignoreRigidbodies) {
    // The casts write to the target only when they find something, so what an earlier cast left
    // must go first.
    target.Clear();
    if (collisionType == BeamCollisionType::Rectangle)
        CastRectangle(target, collisionMask, ignoreRigidbodies);
    else if (UsesBones())
        CastBones(target, collisionMask, skipsActors, ignoreRigidbodies);
    else
        CastRays(target, collisionMask, skipsActors, ignoreRigidbodies);
    // Done for each cast that finds a body, also for the one that ContinueToWall makes for the
    // picture.
    if (target.body) TellOfBeam(target.body);
}

// Effects of mere contact, apart from hits and damage: they happen before Filter decides whether
// the body counts, so even one that the beam passes has been touched.
void BasicBeamController::TellOfBeam(SpeculativeRigidbody* body) {
    MinorBreakable* breakable = body->minorBreakable();
    if (breakable && !breakable->OnlyBrokenByCode) breakable->Break(Direction);
    if (DebrisObject* debris = body->debris()) debris->Trigger({Direction.x, Direction.y, 0}, 0.5f);
    if (TorchController* torch = body->GetComponent<TorchController>()) torch->BeamCollision(projectile());
    Projectile* other = body->projectile();
    if (other && other->collidesWithProjectiles) other->BeamCollision(projectile());
}

// An empty excluder leaves nothing out; otherwise bodies that belong to an actor are skipped.
static PhysicsEngine::Excluder ActorExcluder(bool skipsActors) {
    if (!skipsActors) return {};
    return [](SpeculativeRigidbody* body) { return body->gameActor() != nullptr; };
}

SpeculativeRigidbody* BasicBeamController::MakeRectangle() {
    auto* body = gameObject()->AddComponent<SpeculativeRigidbody>();
    body->CollideWithTileMap = false;
    // The rectangle begins at the origin and lies evenly about the beam's axis: a width of 16
    // pixels runs from -8 to 8. Its length is fixed at collisionLength here and doesn't follow
    // m_currentBeamDistance.
    Ref<PixelCollider> collider = PixelCollider::CreateRectangle(
        CollisionLayer::PlayerBlocker, 0, -(collisionWidth / 2), collisionLength, collisionWidth);
    collider->IsTrigger = true;
    body->PixelColliders = {collider};
    RegenerateCache();
    body->Initialize();
    return body;
}

void BasicBeamController::PlaceRectangle(SpeculativeRigidbody* body, int collisionMask) {
    PixelCollider* collider = body->PrimaryPixelCollider();
    // The collider is turned and its position updated only when the origin or direction has
    // changed since the last cast.
    if (m_rectanglePose != std::pair(Origin, Direction)) {
        m_rectanglePose = {Origin, Direction};
        body->SetPosition(Origin);
        collider->SetRotationAndScale(ToAngle(Direction), {1, 1});
        body->UpdateColliderPositions();
    }
    constexpr int kPlayers = LayerToMask(CollisionLayer::PlayerHitBox, CollisionLayer::PlayerCollider);
    int& ignored = collider->CollisionLayerIgnoreOverride;
    // The overlap cast takes no mask, so of the whole collisionMask only the player part has an
    // effect, through this override. Both player layers are ignored or let in together, and other
    // bits stay as they are.
    ignored = collisionMask & LayerToMask(CollisionLayer::PlayerHitBox) ? ignored & ~kPlayers : ignored | kPlayers;
}

void BasicBeamController::CastRectangle(Target& target, int collisionMask, const Bodies& ignoreRigidbodies) {
    SpeculativeRigidbody* body = specRigidbody() ? specRigidbody() : MakeRectangle();
    PlaceRectangle(body, collisionMask);
    PixelCollider* collider = body->PrimaryPixelCollider();
    PhysicsEngine::Collisions overlaps;
    // Enabled just for the length of the cast, so that the rectangle takes no part in other
    // collisions in between.
    collider->Enabled = true;
    PhysicsEngine::Instance()->OverlapCast(body, &overlaps, false, true, {}, {}, false, {}, {}, ignoreRigidbodies);
    collider->Enabled = false;
    if (!overlaps.empty()) {
        // The first overlap is taken as it comes, with no comparison of distances.
        const CollisionData& first = *overlaps.front();
        target.isFound = true;
        target.point = first.Contact;
        target.normal = first.Normal;
        target.body = first.OtherRigidbody;
        target.collider = first.OtherPixelCollider;
    }
    // The values have been copied out above, so the results can go back to the pool.
    for (std::unique_ptr<CollisionData>& overlap : overlaps) CollisionData::Pool.Free(overlap);
}

float BasicBeamController::CastRadius() const { return collisionRadius * m_projectileScale * kPixel; }
// Eight points for each unit of radius: 0.5 units give 4. There are at least two, one for each
// edge, and CastRays divides by the count less one.
int BasicBeamController::CastPoints() const { return std::max(2, Mathf::CeilToInt(8 * CastRadius())); }

void BasicBeamController::CastBones(Target& target, int collisionMask, bool skipsActors,
                                    const Bodies& ignoreRigidbodies) {
    // Shared buffers that keep their memory between casts. They belong to one cast at a time and
    // are cleared before use.
    static std::vector<IntVector2> s_pixelCloud, s_lastPixelCloud;
    s_pixelCloud.clear();
    s_lastPixelCloud.clear();
    int pointsBeforeTiles = -1;
    if (IgnoreTilesDistance > 0) {
        // Finds the first bone beyond the distance and turns its index into a count of points:
        // with 4 points across, bone 5 gives 20. Without such a distance it stays -1.
        auto first = std::ranges::find_if(m_bones, [this](const BeamBone& b) { return b.PosX > IgnoreTilesDistance; });
        pointsBeforeTiles = static_cast<int>(first - m_bones.begin()) * CastPoints();
    }
    const float deltaTime = OrvikTime::DeltaTime();
    ForEachPointAcross([deltaTime](const BeamBone& bone, Vector2 point) {
        s_pixelCloud.push_back(PhysicsEngine::UnitToPixel(point));
        // Where the point was a frame ago by the bone's velocity, so that a fast bone doesn't skip
        // over something thin. The two clouds must stay in step, entry for entry.
        s_lastPixelCloud.push_back(PhysicsEngine::UnitToPixel(point - bone.Velocity * deltaTime));
    });
    PhysicsEngine::Instance()->Pointcast(s_pixelCloud, s_lastPixelCloud, CastPoints(), target.boneCollisions, true,
                                         true, collisionMask, CollisionLayer::Projectile, false,
                                         ActorExcluder(skipsActors), pointsBeforeTiles, ignoreRigidbodies);
    if (target.boneCollisions.empty()) return;
    // The first place where the beam enters something beyond its first bone. An entry at bone 0
    // means that the beam starts inside, and counts only if there is nothing better. The whole
    // list stays in the target for CutBones.
    auto entry = std::ranges::find_if(target.boneCollisions, [](const std::unique_ptr<PointcastResult>& result) {
        return result->hitDirection == HitDirection::Forward && result->boneIndex > 0;
    });
    const auto& found = entry == target.boneCollisions.end() ? target.boneCollisions.front() : *entry;
    target.isFound = true;
    target.point = found->hitResult->Contact;
    target.normal = found->hitResult->Normal;
    target.body = found->hitResult->SpeculativeRigidbody;
    target.collider = found->hitResult->OtherPixelCollider;
}

void BasicBeamController::CastRays(Target& target, int collisionMask, bool skipsActors,
                                   const Bodies& ignoreRigidbodies) {
    const float radius = CastRadius(), angle = ToAngle(Direction);
    const int count = CastPoints();
    const PhysicsEngine::Excluder excluder = ActorExcluder(skipsActors);
    std::unique_ptr<RaycastResult> nearest;
    for (int i = 0; i < count; ++i) {
        // Spreads the rays evenly from edge to edge: a radius of 0.5 with 4 rays gives about -0.5,
        // -0.17, 0.17 and 0.5.
        float offset = Mathf::Lerp(-radius, radius, static_cast<float>(i) / static_cast<float>(count - 1));
        std::unique_ptr<RaycastResult> result;
        PhysicsEngine::Instance()->RaycastWithIgnores(
            Origin + Rotate(Vector2(0, offset), angle), Direction.Normalized(), m_currentBeamDistance, result, true,
            true, collisionMask, CollisionLayer::Projectile, false, excluder, ignoreRigidbodies);
        // After the swap, result holds the farther of the two, or nothing, and goes back to the
        // pool. At equal distances the earlier ray stays.
        if (result && (!nearest || result->Distance < nearest->Distance)) std::swap(nearest, result);
        RaycastResult::Pool.Free(result);
    }
    if (!nearest) return;
    target.isFound = true;
    // The distance of the nearest ray is laid along the middle of the beam, so the end stays
    // centred even if only an edge touched something.
    target.point = Origin + DegreesToVector(angle, nearest->Distance);
    target.normal = nearest->Normal;
    target.body = nearest->SpeculativeRigidbody;
    target.collider = nearest->OtherPixelCollider;
    RaycastResult::Pool.Free(nearest);
}

// --- Where it ends ---

void BasicBeamController::EndAt(Search& search) {
    Target& target = search.target;
    const HitEffectHandler* handler = target.body ? target.body->hitEffectHandler() : nullptr;
    bool goesOnToWall = ContinueBeamArtToWall && target.body && target.body->gameActor();
    // If the beam should run on behind an actor but no wall is found, it isn't cut at all and
    // keeps its length.
    if (!target.isFound || (goesOnToWall && !ContinueToWall(search))) return ShowNoImpact();
    // Only the bone cast fills boneCollisions, so an empty list means a straight or rectangular
    // cast.
    if (target.boneCollisions.empty())
        CutStraight(target.point);
    else
        CutBones(search);
    search.isHit |= target.boneCollisions.empty();
    // Pulls all bones beyond the cut back to it, from the far end inwards: with a distance of 10,
    // places 6, 9, 12 and 15 become 6, 9, 10 and 10. The walk stops at the first nearer bone, so
    // the bones must be ordered by PosX.
    for (size_t i = m_bones.size(); i-- > 0 && m_bones[i].PosX >= m_currentBeamDistance;)
        m_bones[i].PosX = m_currentBeamDistance;
    TrimFar();
    search.hasImpact = true;
    if (impactAnimation.empty()) return;
    // Only the sprites are held back; the beam is already cut and the hit still counts.
    if (State == BeamState::Telegraphing || (handler && handler->SuppressAllHitEffects))
        HideImpacts();
    else
        ShowImpacts(search);
}

// Only its picture passes the actor that it hits.
bool BasicBeamController::ContinueToWall(Search& search) {
    Target wall;
    FindBeamTarget(wall, LayerToMask(CollisionLayer::HighObstacle, CollisionLayer::BulletBlocker), true,
                   search.ignored);
    if (!wall.isFound) return false;
    // CutBones needs the collisions and the point from the same cast, so they change together. The
    // body and collider remain those of the actor.
    std::swap(search.target.boneCollisions, wall.boneCollisions);
    search.target.point = wall.point;
    search.target.normal = wall.normal;
    return true;
}

void BasicBeamController::CutStraight(Vector2 end) {
    m_currentBeamDistance = Vector2::Distance(Origin, end);
    // Two bones are just the start and the end and can be set outright. Longer chains are
    // shortened by EndAt.
    if (m_bones.size() != 2) return;
    m_bones.front().PosX = 0;
    m_bones.back().PosX = m_currentBeamDistance;
}

// How far the point lies from one place towards another, 0 to 1.
static float ShareOfWay(Vector2 from, Vector2 point, Vector2 to) {
    float length = Vector2::Distance(from, to);
    // A point 3 along a way of 4 gives 0.75. Two bones in the same place give 1 instead of a
    // division by zero.
    return length > 0 ? Mathf::Clamp01(Vector2::Distance(from, point) / length) : 1;
}

// Walks through the collisions in order along the beam: perhaps out of what it starts in, then
// into the next obstacle, then perhaps out of that. The list must not be empty, which EndAt has
// checked.
void BasicBeamController::CutBones(Search& search) {
    const auto& results = search.target.boneCollisions;
    auto isEntry = [&](size_t i) { return results[i]->hitDirection == HitDirection::Forward; };
    auto boneAt = [&](size_t i) { return std::min<size_t>(results[i]->boneIndex, m_bones.size() - 1); };
    size_t next = 0;
    if (isEntry(0) && results[0]->boneIndex == 0) {
        // With no way out, all bones fall together at the contact. It returns before isHit is set,
        // so this branch doesn't make the beam reflect.
        if (results.size() == 1) {  // all of it lies inside
            for (BeamBone& bone : m_bones) {
                bone.PosX = m_bones.front().PosX;
                bone.Position = results[0]->hitResult->Contact;
            }
            return;
        }
        next = 1;
    }
    search.isHit = isEntry(next);
    if (!search.isHit) {
        const RaycastResult& leaving = *results[next]->hitResult;
        // At least 1, because the bone before it is read as the last one inside.
        size_t after = std::max<size_t>(boneAt(next), 1);
        const BeamBone &outside = m_bones[after], &inside = m_bones[after - 1];
        // If bones 2 and 3 lie at 2 and 3 and the contact is a quarter of the way back from bone
        // 3, the visible beam starts at 2.75. Bones 0 to 2 are then gathered there.
        float start =
            Mathf::Lerp(outside.PosX, inside.PosX, ShareOfWay(outside.Position, leaving.Contact, inside.Position));
        for (size_t i = 0; i < after; ++i) {
            m_bones[i].PosX = start;
            m_bones[i].Position = leaving.Contact;
        }
        search.exit = {leaving.Contact, leaving.Normal};
        ++next;
    }
    // It only came out of something and met nothing more, so the far end stays where it is.
    if (next >= results.size()) return;
    if (!isEntry(next)) Log::Error("WTF?");
    const size_t end = boneAt(next);
    float share = end + 1 < m_bones.size()
                      ? ShareOfWay(m_bones[end].Position, search.target.point, m_bones[end + 1].Position)
                      : 1;
    // The beam comes out on the far side at a later bone. If it goes in at bone 4 and out at bone
    // 7, the bones from 7 on become a beam of their own, with the contact as its start.
    if (next + 1 < results.size() && collisionSeparation && boneAt(next + 1) > end &&
        !Is<OrbitProjectileMotionModule>(ProjectileAndBeamMotionModule.Get())) {
        const size_t after = boneAt(next + 1);
        const BeamBone &outside = m_bones[after], &inside = m_bones[after - 1];
        Vector2 contact = results[next + 1]->hitResult->Contact;
        SeparateBeam(after, contact,
                     Mathf::Lerp(outside.PosX, inside.PosX, ShareOfWay(outside.Position, contact, inside.Position)));
        search.isHit = true;
    }
    // The size is tested again because SeparateBeam may have taken bone end + 1 away; then the cut
    // falls on bone end itself. Otherwise places 4 and 5 with a share of 0.5 give 4.5.
    m_currentBeamDistance =
        end + 1 < m_bones.size() ? Mathf::Lerp(m_bones[end].PosX, m_bones[end + 1].PosX, share) : m_bones[end].PosX;
}

// --- Impacts ---

void BasicBeamController::ShowImpact(spkSprite* sprite, Vector2 position, Vector2 normal) {
    constexpr float kSouthwards = -0.5f;
    // On a surface that faces down the screen the sprite stands upright and higher. A zero normal,
    // as from ShowNoImpact, lies flat. The depth is updated last, since it follows from the
    // position and height.
    bool isPerpendicular = normal.y < kSouthwards;
    sprite->gameObject()->SetActive(true);
    sprite->transform()->SetRotation(Quaternion::AroundZ(Atan2Degrees(normal)));
    sprite->transform()->SetPosition(position);
    sprite->SetIsPerpendicular(isPerpendicular);
    sprite->HeightOffGround = isPerpendicular ? 2 : 0.05f;
    sprite->UpdateZDepth();
}

void BasicBeamController::ShowImpacts(const Search& search) {
    ShowImpact(m_impactSprite, search.target.point, search.target.normal);
    // The second sprite marks where the beam comes out of what it started in, which only CutBones
    // can report.
    if (search.exit)
        ShowImpact(m_impact2Sprite, search.exit->first, search.exit->second);
    else
        m_impact2Sprite->gameObject()->SetActive(false);
}

void BasicBeamController::HideImpacts() {
    if (m_impactSprite) m_impactSprite->gameObject()->SetActive(false);
    if (m_impact2Sprite) m_impact2Sprite->gameObject()->SetActive(false);
}

void BasicBeamController::ShowNoImpact() {
    HideImpacts();
    // A beam that ends in free air has no surface, so the normal is zero. This comes after the
    // hiding, so the second sprite stays off.
    if (ShowImpactOnMaxDistanceEnd && m_impactSprite) ShowImpact(m_impactSprite, EndPosition(), {});
}

// --- Parts and reflections ---

BasicBeamController* BasicBeamController::CopyBeam(const std::string& suffix) {
    // Clones the whole object, then hands over the owner, gun, sides and damage. State, origin and
    // direction are left to the caller, who must set them.
    GameObject* object = GameObject::Instantiate(gameObject());
    object->SetName(gameObject()->Name() + suffix);
    auto* copy = object->GetComponent<BasicBeamController>();
    copy->Owner = Owner;
    copy->Gun = Gun;
    copy->HitsPlayers = HitsPlayers;
    copy->HitsEnemies = HitsEnemies;
    copy->DamageModifier = DamageModifier;
    copy->projectile()->SetOwner(projectile()->Owner());
    return copy;
}

// The bones from startBone on go their own way.
void BasicBeamController::SeparateBeam(size_t startBone, Vector2 newOrigin, float newPosX) {
    BasicBeamController* part = CopyBeam(" (Split)");
    part->State = BeamState::Disconnected;
    part->SelfUpdate = true;
    part->Origin = newOrigin;
    part->Direction = Direction;
    part->GetComponent<spkTiledSprite>()->SetDimensions(m_beamSprite->dimensions());
    part->m_previousAngle = m_previousAngle;
    part->m_currentBeamDistance = m_currentBeamDistance;
    part->reflections = reflections;
    // The part needs a start at the contact, so it gets a copy of the bone before startBone, which
    // must therefore be at least 1. Of 10 bones with startBone 7, the part gets 4 and this beam
    // keeps 7. The copying has to come before the erase.
    BeamBone first(m_bones[startBone - 1]);
    first.HomingTarget = nullptr;
    first.Position = newOrigin;
    first.PosX = newPosX;
    auto start = m_bones.begin() + static_cast<std::ptrdiff_t>(startBone);
    part->m_bones = {first};
    part->m_bones.insert(part->m_bones.end(), start, m_bones.end());
    m_bones.erase(start, m_bones.end());
}

void BasicBeamController::Reflect(const Search& search) {
    constexpr int kMostMirrors = 20;  // those that face each other would reflect it for ever
    // Mirrors work even with no reflections left, and the count then runs below zero. Starting at
    // 0, the copies get -1, -2 and so on, and the one at -20 reflects no more.
    bool isMirrored = search.reflector && reflections > -kMostMirrors;
    if (!search.isHit || (reflections < 1 && !search.fortune && !isMirrored)) return EndReflection();
    constexpr float kOffTheSurface = 2 * kPixel;
    Vector2 point = search.target.point;
    // Some hits come without a normal; the last known one then serves in its place.
    if (search.target.normal != Vector2()) m_lastHitNormal = search.target.normal;
    float normalAngle = Atan2Degrees(m_lastHitNormal);
    if (search.fortune) {
        normalAngle = Atan2Degrees(search.fortune->GetBeamNormal(point));
        search.fortune->HitFromPoint(point);
    }
    if (search.reflector && search.reflector->ReflectProjectilesNormalGenerator)
        normalAngle = Atan2Degrees(search.reflector->ReflectProjectilesNormalGenerator(point, m_lastHitNormal));
    float incoming = OrvikMathCollege::ClampAngle360(Atan2Degrees(Direction) + 180);
    // Mirrors the way back about the normal. A beam at 0 degrees has its way back at 180; with a
    // normal at 135 the difference is -45, so it leaves at 180 - 90 = 90, straight up.
    float outgoing = incoming + 2 * OrvikMathCollege::ClampAngle180(normalAngle - incoming);
    // Two pixels off the surface, so that the new beam doesn't begin inside what it has just left.
    Vector2 start = point + m_lastHitNormal.Normalized() * kOffTheSurface;
    // An existing reflection is moved, not made anew, and keeps the reflections count from its
    // creation.
    if (m_reflectedBeam) {
        m_reflectedBeam->Origin = start;
        m_reflectedBeam->Direction = DegreesToVector(outgoing);
        m_reflectedBeam->LateUpdatePosition(start);
    } else {
        m_reflectedBeam = CreateReflectedBeam(start, DegreesToVector(outgoing), !search.fortune);
    }
    // Set on both paths, so the reflection goes on with whatever penetration this search has left.
    m_reflectedBeam->penetration = search.penetration;
    m_reflectedBeam->ReflectedFromRigidbody = search.reflector;
}

BasicBeamController* BasicBeamController::CreateReflectedBeam(Vector2 pos, Vector2 dir, bool decrementReflections) {
    BasicBeamController* beam = CopyBeam(" (Reflect)");
    beam->State = BeamState::Firing;
    beam->IsReflectedBeam = true;
    beam->Origin = pos;
    beam->Direction = dir;
    beam->usesChargeDelay = false;
    beam->muzzleAnimation.clear();
    beam->chargeAnimation.clear();
    beam->beamStartAnimation.clear();
    // CastBones heeds only distances above zero, so tiles stop the reflection from its first bone.
    beam->IgnoreTilesDistance = -1;
    // Only a reflection off ultraFortunesFavor passes false here, and so uses up none of the
    // count.
    beam->reflections = decrementReflections ? reflections - 1 : reflections;
    beam->playerStatsModified = playerStatsModified;
    return beam;
}

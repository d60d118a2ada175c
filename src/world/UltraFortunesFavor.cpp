/*
 * Holds bullets that touch the ring on a circle around the hit box, turns them about the centre
 * until it lies behind their first heading, then sends them off along the tangent. HandleTrigger()
 * passes a bullet to Catch(), which stores it in m_caughtBullets; Run() moves the stored ones
 * through Swirl() frame by frame, and LetGo() gives them back. The same routine keeps the goop
 * circle at the ring's place and lets overlapping enemies pass. Hits show as sparks, one to each
 * eighth of the circle.
 */
#include "world/UltraFortunesFavor.h"

#include "actors/AIActor.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "text/TalkDoerLite.h"
#include "world/SpawnManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

using namespace OrvikMathCollege;
using namespace Vector2Extensions;

CLASS(UltraFortunesFavor, OrvikBehaviour, sparkOctantVFX, vfxOffset, bulletRadius, bulletSpeedModifier, beamRadius,
      goopRadius);
UltraFortunesFavor* OrvikBehaviour::ultraFortunesFavor() const { return Sibling(&OrvikCache::ultraFortunesFavor); }

// The first overlap query waits a random 2 to 4 seconds, so rings made together needn't all ask in
// the same frame.
void UltraFortunesFavor::WhenCreated() { m_enemyOverlapTimer = Random::Range(2.0f, 4.0f); }

void UltraFortunesFavor::WhenStarted() {
    // Center() reads this body's hit box, so the body is set up before the circles are placed
    // around it.
    specRigidbody()->Initialize();
    if (bulletRadius > 0) {
        m_bulletBlocker = AddCircle(bulletRadius, CollisionLayer::BulletBlocker, true);
        specRigidbody()->OnTriggerCollision.Add<&UltraFortunesFavor::HandleTrigger>(this);
    }
    if (beamRadius > 0) m_beamReflector = AddCircle(beamRadius, CollisionLayer::BeamBlocker, false);
    // Once for both, after they have joined the body's colliders.
    if (m_bulletBlocker || m_beamReflector) PhysicsEngine::UpdatePosition(specRigidbody());
    if (goopRadius > 0) {
        m_goopExceptionId = DeadlyDeadlyGoopManager::RegisterUngoopableCircle(Center(), goopRadius);
        m_lastPosition = transform()->Position();
    }
}

// Its room may have slept, which ended what ran.
void UltraFortunesFavor::WhenEnabled() {
    if (m_run) StopRoutine(m_run);
    m_run = StartRoutine(Run());
}

// The object of a dead bullet waits to be another one.
static bool IsHeld(const Projectile* bullet) {
    return bullet && bullet->gameObject()->IsActive() && bullet->ManualControl;
}

void UltraFortunesFavor::WhenDestroyed() {
    if (m_bulletBlocker && specRigidbody())
        specRigidbody()->OnTriggerCollision.Remove<&UltraFortunesFavor::HandleTrigger>(this);
    // Nobody would steer these any more, so they get their own flight back.
    for (const ProjectileData& caught : m_caughtBullets)
        if (IsHeld(caught.projectile)) LetGo(caught);
    if (m_goopExceptionId >= 0) DeadlyDeadlyGoopManager::DeregisterUngoopableCircle(m_goopExceptionId);
    OrvikBehaviour::WhenDestroyed();
}

Vector2 UltraFortunesFavor::Center() const { return specRigidbody()->GetUnitCenter(ColliderType::HitBox); }
Vector2 UltraFortunesFavor::GetBeamNormal(Vector2 point) const { return (point - Center()).Normalized(); }
Vector2 UltraFortunesFavor::GetBulletPosition(float angle) const {
    return Center() + DegreesToVector(angle, bulletRadius);
}

// The manual offset is the corner of the square around the circle, counted from the transform. If
// the radius comes to 32 pixels and the centre lies at (8, 10), the offset is (-24, -22) and the
// diameter 64.
Ref<PixelCollider> UltraFortunesFavor::AddCircle(float radius, CollisionLayer layer, bool isTrigger) {
    const IntVector2 offset = PhysicsEngine::UnitToPixel(Center() - Vector2(transform()->Position()));
    const int pixels = PhysicsEngine::UnitToPixel(radius);
    auto circle = New<PixelCollider>();
    circle->ColliderGenerationMode = PixelColliderGeneration::Circle;
    circle->CollisionLayer = layer;
    circle->IsTrigger = isTrigger;
    circle->ManualOffsetX = offset.x - pixels;
    circle->ManualOffsetY = offset.y - pixels;
    circle->ManualDiameter = 2 * pixels;
    circle->Regenerate(transform());
    specRigidbody()->PixelColliders.push_back(circle);
    return circle;
}

// --- Bullets ---

void UltraFortunesFavor::HandleTrigger(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData* collision) {
    if (!IsEnabled()) return;
    // The body has other colliders too, and the ring may be on either side of the pair.
    if (collision->MyPixelCollider != m_bulletBlocker && collision->OtherPixelCollider != m_bulletBlocker) return;
    if (Projectile* bullet = other->projectile()) Catch(*bullet, collision->Contact);
}

void UltraFortunesFavor::Catch(Projectile& bullet, Vector2 contact) {
    SpeculativeRigidbody& body = *bullet.specRigidbody();
    const Vector2 wayToCenter = Center() - Vector2(bullet.transform()->Position());
    // Which way round the bullet goes. One that flies right and passes below the centre sees it
    // at, say, 14 degrees: the side is positive, the ring angle grows and the bullet goes round
    // underneath.
    const float side = Mathf::Sign(ClampAngle180(ToAngle(wayToCenter) - ToAngle(body.Velocity)));
    // Speed over radius is radians a second: 10 / 2 * 57.3 * 0.8 is about 229 degrees. The radius
    // is above 0 here, since the trigger is only hooked up for such a ring.
    const float degPerSecond = side * bullet.Speed / bulletRadius * Mathf::Rad2Deg * bulletSpeedModifier;
    m_caughtBullets.push_back({&bullet, ClampAngle360(ToAngle(contact - Center())), body.Velocity, degPerSecond});
    // Cleared only now, since the side and the stored velocity above need the flight as it was.
    body.Velocity = {};
    bullet.ManualControl = true;
    // The bullet now travels inside the ring and mustn't collide with it; LetGo() doesn't take
    // this back.
    body.RegisterSpecificCollisionException(specRigidbody());
    HitFromDirection(-wayToCenter);
    const auto* talker = GetComponent<TalkDoerLite>();
    if (!talker || !talker->IsTalking()) SendScriptrailEvent("takePlayerDamage");
}

Routine UltraFortunesFavor::Run() {
    for (;; co_await NextFrame()) {
        // Swirl() divides by the frame's time, so a frozen frame must not reach it.
        if (OrvikTime::DeltaTime() > 0) MoveBullets();
        MoveGoopCircle();
        LetEnemiesThrough();
    }
}

void UltraFortunesFavor::MoveBullets() {
    // IsHeld() is asked first, so Swirl() gets only bullets that are still there and under manual
    // control.
    std::erase_if(m_caughtBullets,
                  [this](ProjectileData& caught) { return !IsHeld(caught.projectile) || !Swirl(caught); });
}

bool UltraFortunesFavor::Swirl(ProjectileData& caught) {
    Projectile& bullet = *caught.projectile;
    caught.positionDeg += OrvikTime::DeltaTime() * caught.degPerSecond;
    HitFromDirection(DegreesToVector(caught.positionDeg));
    const Vector2 position = bullet.transform()->Position();
    const Vector2 wayToCenter = Center() - position;
    // Past the point nearest to its old path, the bullet has the centre behind it. Flying right at
    // first, it is held at 260 degrees of the ring, where the centre lies at 80, and let go at
    // 280, where it lies at 100.
    if (std::abs(ClampAngle180(ToAngle(wayToCenter) - ToAngle(caught.initialVelocity))) > 90) {
        LetGo(caught);
        return false;
    }
    const Vector2 target = GetBulletPosition(caught.positionDeg);
    // The speed that closes the gap within this frame, so the bullet also follows a ring that
    // moves.
    bullet.specRigidbody()->Velocity = (target - position) / OrvikTime::DeltaTime();
    if (bullet.shouldRotate)
        bullet.transform()->SetRotation(Quaternion::AroundZ(180 + ToAngle(Rotate(Center() - target, 90))));
    return true;
}

// The tangent in the sense of the spin: from 280 degrees a positive spin sends the bullet off at
// 370, which is 10, close to the rightward flight it came with.
void UltraFortunesFavor::LetGo(const ProjectileData& caught) {
    caught.projectile->ManualControl = false;
    caught.projectile->SendInDirection(DegreesToVector(caught.positionDeg + 90 * Mathf::Sign(caught.degPerSecond)),
                                       true);
}

// --- Goop and enemies ---

void UltraFortunesFavor::MoveGoopCircle() {
    const Vector2 position = transform()->Position();
    // Measured from the last place that was passed on, so steps too small to count add up until
    // they do.
    if (m_goopExceptionId < 0 || (position - m_lastPosition).SqrMagnitude() < 1e-10f) return;
    DeadlyDeadlyGoopManager::UpdateUngoopableCircle(m_goopExceptionId, Center(), goopRadius);
    m_lastPosition = position;
}

void UltraFortunesFavor::LetEnemiesThrough() {
    m_enemyOverlapTimer -= OrvikTime::DeltaTime();
    // Without a physics engine the timer stays run down, and the next frame asks again.
    if (m_enemyOverlapTimer > 0 || !PhysicsEngine::HasInstance()) return;
    for (SpeculativeRigidbody* other : PhysicsEngine::Instance()->GetOverlappingRigidbodies(specRigidbody())) {
        if (!other->aiActor()) continue;
        // Registered on both bodies, so the pair is excepted whichever of them moves.
        other->RegisterGhostCollisionException(specRigidbody());
        specRigidbody()->RegisterGhostCollisionException(other);
    }
    m_enemyOverlapTimer = 2;
}

// --- Sparks ---

void UltraFortunesFavor::HitFromPoint(Vector2 point) { HitFromDirection(point - Center()); }

void UltraFortunesFavor::HitFromDirection(Vector2 direction) {
    const int octant = VectorToOctant(direction);
    // Swirl() comes here for each held bullet in each frame; the filled slot keeps that from
    // piling up sparks in one octant.
    if (m_octantVfx[octant] || !sparkOctantVFX) return;
    const float angle = -45.0f * static_cast<float>(octant);
    // Octant 2 has the angle -90, and (-0.625, 0) turned by -180 becomes (0.625, 0), to the right;
    // octant 6 ends up on the left.
    GameObject* spark = PlayEffectOnActor(sparkOctantVFX, Rotate({-vfxOffset, 0}, angle - 90), true, true);
    if (!spark) return;
    spark->transform()->SetRotation(Quaternion::AroundZ(angle - 45));
    m_octantVfx[octant] = spark;
}

// The offset counts from the middle of this object's sprite. With alreadyMiddleCenter the effect's
// own origin goes there, otherwise the middle of its picture does.
GameObject* UltraFortunesFavor::PlayEffectOnActor(GameObject* effect, Vector3 offset, bool attached,
                                                  bool alreadyMiddleCenter) {
    GameObject* spawned = SpawnManager::SpawnVFX(effect, true);
    if (!spawned) return nullptr;
    auto* picture = spawned->GetComponent<spkBaseSprite>();
    const Vector3 place = Vector3(sprite()->WorldCenter()) + offset;
    if (alreadyMiddleCenter)
        spawned->transform()->SetPosition(place);
    else
        picture->PlaceAtPositionByAnchor(place, spkBaseSprite::Anchor::MiddleCenter);
    if (attached) {
        spawned->transform()->SetParent(transform());
        picture->HeightOffGround = 0.2f;
        sprite()->AttachRenderer(picture);
    }
    return spawned;
}

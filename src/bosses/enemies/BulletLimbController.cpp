/*
 * Keeps one bullet at each matching point below this object and moves them along with the body
 * that owns it. WhenStarted finds the body and the points and makes the bullets, then
 * PostBodyMovement does the work after each movement of the body: it matches their blackness,
 * fills empty slots, and follows or puts away each bullet. EachFrameLate steps in for that
 * callback while time stands still. Points and bullets are paired by index, so both lists must
 * keep the same length and order.
 */
#include "bosses/enemies/BulletLimbController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "bosses/common/BossKillCam.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Pool.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

CLASS(BulletLimbController, OrvikBehaviour, LimitPrefix, OverrideHeightOffGround, HeightOffGround, OverrideLimbName,
      OverrideFinalLimbName, CollideWithOthers, DisableTileMapCollisions, RotateToMatchTransforms, WarpBullets);

void BulletLimbController::WhenStarted() {
    const Transform* parent = transform()->Parent();
    m_body = parent ? parent->GetComponent<AIActor>() : nullptr;
    // The animator's actor is the fallback when the parent has none. Without a body no bullets are
    // made, and the later callbacks leave early.
    if (!m_body && aiAnimator()) m_body = aiAnimator()->SpecifyAiActor;
    if (!m_body) return;
    FindPoints(transform());
    for (const Transform* point : m_transforms) m_projectiles.emplace_back(CreateProjectile(point));
    std::vector<Ref<Transform>>& known = m_body->bulletBank()->transforms;
    known.insert(known.end(), m_transforms.begin(), m_transforms.end());
    m_body->specRigidbody()->CanCarry = true;
    m_body->specRigidbody()->OnPostRigidbodyMovement.Add<&BulletLimbController::PostBodyMovement>(this);
}

// Searches the whole tree, going on below points whether or not they match. A point comes before
// those beneath it, and the last one found is what IsFinalLimb recognises.
void BulletLimbController::FindPoints(Transform* parent) {
    for (Transform* point : parent->Children()) {
        if (point->Name().starts_with(LimitPrefix)) m_transforms.emplace_back(point);
        FindPoints(point);
    }
}

Projectile* BulletLimbController::CreateProjectile(const Transform* point) const {
    if (BossKillCam::BossDeathCamRunning) return nullptr;
    // The last point prefers its own name, the others use the general one, and "limb" stands in
    // when the chosen name is empty.
    const std::string& name =
        !OverrideFinalLimbName.empty() && IsFinalLimb(point) ? OverrideFinalLimbName : OverrideLimbName;
    GameObject* object =
        m_body->bulletBank()->CreateProjectileFromBank(point->Position(), 0, name.empty() ? "limb" : name);
    if (!object) return nullptr;
    Pool::Release(object);  // its end is to be noticed
    auto* bullet = object->GetComponent<Projectile>();
    bullet->ManualControl = true;
    bullet->SkipDistanceElapsedCheck = true;
    bullet->BulletScriptSettings.surviveRigidbodyCollisions = true;
    bullet->BulletScriptSettings.surviveTileCollisions = true;
    // Starts out of sight; Follow switches it on once its point is shown.
    PutAway(*bullet);
    SpeculativeRigidbody* body = bullet->specRigidbody();
    body->CanBeCarried = true;
    body->CollideWithOthers = CollideWithOthers;
    if (DisableTileMapCollisions) body->CollideWithTileMap = false;
    if (m_body->IsBlackPhantom()) bullet->SetForceBlackBullet(true);
    if (OverrideHeightOffGround) bullet->sprite()->HeightOffGround = HeightOffGround;
    return bullet;
}

void BulletLimbController::PutAway(Projectile& bullet) {
    bullet.gameObject()->SetActive(false);
    bullet.specRigidbody()->SetEnabled(false);
    bullet.specRigidbody()->Velocity = {};
}

void BulletLimbController::EachFrame() {
    // Repeated each frame, so the object's own picture stays hidden even if something turns it on
    // in between.
    if (renderer()) renderer()->SetEnabled(false);
}

// While time stands still, the body doesn't move them.
void BulletLimbController::EachFrameLate() {
    if (OrvikTime::DeltaTime() == 0 && m_body) PostBodyMovement(m_body->specRigidbody(), {}, {});
}

void BulletLimbController::PostBodyMovement(SpeculativeRigidbody*, Vector2, IntVector2) {
    if (!m_body) return;
    for (size_t i = 0; i < m_transforms.size(); ++i) {
        const Transform* point = m_transforms[i];
        Ref<Projectile>& bullet = m_projectiles[i];
        if (bullet) MatchBlackness(*bullet);
        bool isShown = point && point->gameObject()->IsActive() && !HideBullets;
        // This is how destroyed bullets come back, and how a slot that got null earlier is tried
        // again. Hidden points wait until they are shown.
        if (isShown && !bullet) bullet = CreateProjectile(point);
        if (!bullet) continue;
        if (isShown)
            Follow(*bullet, *point);
        else if (bullet->gameObject()->IsActive())
            PutAway(*bullet);
    }
}

void BulletLimbController::MatchBlackness(Projectile& bullet) const {
    // Acts only on a difference, so the change of look isn't started anew with every movement.
    if (bullet.IsBlackBullet == m_body->IsBlackPhantom()) return;
    bullet.SetForceBlackBullet(m_body->IsBlackPhantom());
    if (m_body->IsBlackPhantom())
        bullet.BecomeBlackBullet();
    else
        bullet.ReturnFromBlackBullet();
}

void BulletLimbController::Follow(Projectile& bullet, const Transform& point) const {
    SpeculativeRigidbody* body = bullet.specRigidbody();
    Vector2 place = point.Position();
    float time = OrvikTime::DeltaTime();
    // The physics body keeps its own position, so it is set up again after the transform is moved
    // directly.
    auto jump = [&](Vector3 position) {
        bullet.transform()->SetPosition(position);
        body->Reinitialize();
    };
    // Jumps to the point first; otherwise the velocity below would drag the bullet across from
    // wherever it was put away.
    if (!bullet.gameObject()->IsActive()) {
        bullet.gameObject()->SetActive(true);
        body->SetEnabled(true);
        jump(point.Position());
    }
    if (time > 0 && !WarpBullets) {
        // The speed that covers the gap within one frame: 0.5 units in 0.02 seconds gives 25 units
        // a second. Time must be above 0 for the division, so a standstill takes the other branch
        // and jumps.
        body->Velocity = (place - body->Position().UnitPosition()) / time;
    } else {
        body->Velocity = {};
        jump(time > 0 ? point.Position() : ToVector3ZisY(place));
        bullet.sprite()->UpdateZDepth();
    }
    if (RotateToMatchTransforms) bullet.transform()->SetRotation(point.Rotation());
}

void BulletLimbController::SetDoingTell(bool value) {
    m_doingTell = value;
    // Slots may be empty, and a bullet may lack an animator; both are passed over.
    for (const Projectile* bullet : m_projectiles) {
        spkSpriteAnimator* animator = bullet ? bullet->spriteAnimator() : nullptr;
        if (!animator) continue;
        if (value)
            animator->Play();
        else
            animator->StopAndResetFrameToDefault();
    }
}

void BulletLimbController::DestroyProjectiles() {
    for (Projectile* bullet : m_projectiles)
        if (bullet && bullet->gameObject()->IsActive()) PutAway(*bullet);
    // The list is swapped for one of equally many nulls before any bullet dies. The indices still
    // match the points, and code that runs during a death finds empty slots rather than dying
    // bullets.
    for (Projectile* bullet : std::exchange(m_projectiles, std::vector<Ref<Projectile>>(m_transforms.size())))
        if (bullet) bullet->DieInAir(true);
}

void BulletLimbController::WhenDestroyed() {
    DestroyProjectiles();
    OrvikBehaviour::WhenDestroyed();
}

/*
 * Ties a scripted bullet to the object that shows it. Once a frame the bullet is advanced, then
 * the body gets the velocity that takes it to the bullet's predicted position; without a body the
 * transform is set directly. Destruction is passed on to the bullet, while RemoveBullet parts the
 * two.
 */
#include "bulletscript/BulletScriptBehavior.h"

#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "physics/SpeculativeRigidbody.h"

using namespace Orvik::BulletScript;

CLASS(BulletScriptBehavior, OrvikBehaviour);

void BulletScriptBehavior::Initialize(Bullet* newBullet) {
    bullet = newBullet;
    // Lets the call below run in any frame. The frame is noted afterwards, so a regular EachFrame
    // in the same frame does not advance the bullet twice.
    m_firstFrame = -1;
    SetEnabled(true);
    if (Projectile* flying = projectile()) {
        bullet->AutoRotation = flying->shouldRotate;
        flying->orvikBulletScript = this;
    }
    EachFrame();
    m_firstFrame = Time::FrameCount();
}

void BulletScriptBehavior::EachFrame() {
    if (!bullet || m_firstFrame == Time::FrameCount()) return;
    bullet->FrameUpdate();
    if (!bullet) return;  // it vanished

    SpeculativeRigidbody* body = specRigidbody();
    if (bullet->DisableMotion) {
        if (body) body->Velocity = Vector2::Zero();
    } else if (body) {
        // The physics step of this frame carries the body to the bullet. While time stands still there is none.
        float deltaTime = OrvikTime::DeltaTime();
        Vector2 way = bullet->PredictedPosition() - body->Position().UnitPosition();
        // A way of 0.2 units in a frame of 0.02 s needs a velocity of 10.
        body->Velocity = deltaTime > 0 ? way / deltaTime : Vector2::Zero();
    } else {
        transform()->SetPosition(bullet->PredictedPosition());
    }
    if (bullet->AutoRotation) transform()->SetRotation(Quaternion::AroundZ(bullet->Direction));
}

void BulletScriptBehavior::RemoveBullet() {
    if (!bullet) return;
    bullet->Destroyed = true;
    bullet->OnForceRemoved();
    bullet->BulletManager->RemoveBullet(bullet);
    bullet = nullptr;
}

void BulletScriptBehavior::HandleBulletDestruction(DestroyType destroyType, SpeculativeRigidbody* hitRigidbody,
                                                   bool allowProjectileSpawns) {
    if (!bullet) return;
    // After a hit the bullet may be ahead of its body, so whatever it fires on destruction starts
    // from where the body is.
    if (destroyType != DestroyType::DieInAir) bullet->Position = specRigidbody()->UnitCenter();
    bullet->HandleBulletDestruction(destroyType, hitRigidbody, allowProjectileSpawns);
}

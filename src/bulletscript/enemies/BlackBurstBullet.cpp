/*
 * Fires bullets out of a black one and turns off their forced blackness, unless the owner is a
 * black phantom. Each bullet is fired first and changed afterwards; a missing owner counts as no
 * phantom.
 */
#include "bulletscript/enemies/BlackBurstBullet.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "combat/shots/Projectile.h"

namespace Orvik::BulletScript {

BlackBurstBullet::BlackBurstBullet(std::string bankName, const Script& pattern)
    : Bullet(std::move(bankName), false, false, true) {
    AIActor* owner = pattern.BulletBank() ? pattern.BulletBank()->aiActor() : nullptr;
    m_isBlackPhantom = owner && owner->IsBlackPhantom();
}

void BlackBurstBullet::FireOut(float direction, float speed, Ref<Bullet> bullet) {
    Fire(Absolute(direction), speed, bullet);
    if (m_isBlackPhantom) return;
    bullet->ForceBlackBullet = false;
    if (!bullet->Projectile) return;
    bullet->Projectile->SetForceBlackBullet(false);
    bullet->Projectile->ReturnFromBlackBullet();
}

}  // namespace Orvik::BulletScript

/*
 * Echoes the shots of a gun from a fixed spot in a room. Initialize hooks it to the gun, and each
 * shot then brings a copy from its own place or, with the synergy, a volley at the nearest enemy.
 * EachFrame ends it when the owner is gone or in another room, and m_isActive sees to it that the
 * ending runs once.
 */
#include "combat/modifiers/ShootProjectileOnGunfireDoer.h"

#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/guns/VolleyUtility.h"
#include "combat/shots/Projectile.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"

CLASS(ShootProjectileOnGunfireDoer, OrvikBehaviour, inAnimation, fireAnimation, idleAnimation, outAnimation,
      HasOverrideSynergy, OverrideSynergy, OverrideSynergyVolley);

void ShootProjectileOnGunfireDoer::Initialize(Gun* sourceGun) {
    // If the holder is no player it stays inactive and unhooked.
    m_ownerPlayer = As<PlayerController>(sourceGun->CurrentOwner());
    if (!m_ownerPlayer) return;
    if (!inAnimation.empty()) spriteAnimator()->Play(inAnimation);
    m_sourceGun = sourceGun;
    m_isActive = true;
    m_sourceGun->PostProcessProjectile.Add<&ShootProjectileOnGunfireDoer::HandleProjectileFired>(this);
    m_room = GetAbsoluteRoom(transform()->Position());
}

void ShootProjectileOnGunfireDoer::Deactivate() {
    // Switches off and tests in one step, so a second call neither unhooks nor destroys again.
    if (!std::exchange(m_isActive, false)) return;
    if (m_sourceGun)
        m_sourceGun->PostProcessProjectile.Remove<&ShootProjectileOnGunfireDoer::HandleProjectileFired>(this);
    // An empty inAnimation stands for having no clips at all, so there is no ending to play first.
    if (inAnimation.empty())
        gameObject()->Destroy();
    else
        spriteAnimator()->PlayAndDestroyObject(outAnimation);
}

void ShootProjectileOnGunfireDoer::EachFrame() {
    if (m_isActive && (!m_ownerPlayer || m_ownerPlayer->CurrentRoom() != m_room)) Deactivate();
    m_firedThisFrame = false;
}

void ShootProjectileOnGunfireDoer::HandleProjectileFired(Projectile* obj) {
    if (!m_isActive) return;
    ShowShot();
    if (HasOverrideSynergy && m_ownerPlayer->HasActiveBonusSynergy(OverrideSynergy))
        FireVolley(*obj);
    else
        FireCopy(*obj);
}

void ShootProjectileOnGunfireDoer::ShowShot() {
    // Several shots in one frame share one muzzle flash, and EachFrame clears the mark.
    if (!std::exchange(m_firedThisFrame, true))
        m_sourceGun->muzzleFlashEffects.SpawnAtPosition(sprite()->WorldCenter());
    if (!inAnimation.empty() && !spriteAnimator()->IsPlaying(fireAnimation))
        spriteAnimator()->PlayForDuration(fireAnimation, -1, idleAnimation);
}

// One a frame, however many shots the gun has fired.
void ShootProjectileOnGunfireDoer::FireVolley(const Projectile& source) {
    Vector2 center = sprite()->WorldCenter();
    const RoomHandler* room = GetAbsoluteRoom(transform()->Position());
    float distance = 0;
    const AIActor* enemy = room ? room->GetNearestEnemy(center, distance, true, false) : nullptr;
    // The frame is stored only when there is an enemy, so a shot without a target doesn't use it
    // up. In frame 200 the first shot stores 200 and fires; the next finds 200 and returns.
    if (!enemy || std::exchange(m_lastFiredFrame, Time::FrameCount()) == Time::FrameCount()) return;
    VolleyUtility::FireVolley(OverrideSynergyVolley, center, enemy->CenterPosition() - center, source.Owner());
}

void ShootProjectileOnGunfireDoer::FireCopy(const Projectile& source) const {
    // Keeps the shot's distance from the barrel, so a spread looks the same here. The rotation is
    // kept too, so the copy flies parallel to the original.
    Vector2 offset = source.transform()->Position() - m_sourceGun->barrelOffset->Position();
    GameObject* object = SpawnManager::SpawnProjectile(source.gameObject(), sprite()->WorldCenter() + offset,
                                                       source.transform()->Rotation(), true);
    auto* copy = object->GetComponent<Projectile>();
    copy->SetOwner(source.Owner());
    copy->SetShooter(source.Shooter());
    copy->PossibleSourceGun = source.PossibleSourceGun;
    copy->collidesWithPlayer = false;
    copy->collidesWithEnemies = true;
}

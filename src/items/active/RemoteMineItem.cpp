/*
 * Puts down a mine on the first use and detonates it on the second, showing the detonator's sprite
 * in between. m_isCurrentlyActive says that the item is a detonator, and m_extantEffect points to
 * the mine; TakeInHandAgain resets both.
 */
#include "items/active/RemoteMineItem.h"

#include "combat/shots/ExplosionData.h"
#include "engine/audio/Audio.h"
#include "items/active/RemoteMineController.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "world/pasts/TimeTubeCreditsController.h"

CLASS(RemoteMineItem, PlayerItem, objectToSpawn, detonatorSprite);

void RemoteMineItem::EachFrame() {
    if (m_extantEffect && TimeTubeCreditsController::IsTimeTubing) m_extantEffect->gameObject()->Destroy();
    // The base class gets no frames while a mine is out.
    if (m_extantEffect) return;
    if (m_isCurrentlyActive) TakeInHandAgain();  // it was left on another floor
    PlayerItem::EachFrame();
}

void RemoteMineItem::DoEffect(PlayerController* user) {
    Audio::Post("Play_OBJ_mine_set_01", gameObject());
    Vector3 center = user->specRigidbody()->UnitCenter();
    m_extantEffect = GameObject::Instantiate(objectToSpawn, center)->GetComponent<RemoteMineController>();
    if (ExplosionData* explosion = m_extantEffect->explosionData) explosion->attacker = user;
    spkBaseSprite* mine = m_extantEffect->sprite();
    // Keeps the mine's own depth, so that centring it moves it only in the plane.
    center.z = mine->transform()->Position().z;
    mine->PlaceAtPositionByAnchor(center, spkBaseSprite::Anchor::MiddleCenter);

    // Must be read before the detonator's sprite replaces it, as TakeInHandAgain restores it.
    m_originalSprite = sprite()->spriteId();
    sprite()->SetSprite(detonatorSprite);
    m_isCurrentlyActive = true;
}

void RemoteMineItem::DoActiveEffect(PlayerController* user) {
    if (m_extantEffect) m_extantEffect->Detonate();
    TakeInHandAgain();
}

void RemoteMineItem::TakeInHandAgain() {
    m_extantEffect = nullptr;
    sprite()->SetSprite(m_originalSprite);
    m_isCurrentlyActive = false;
}

void RemoteMineItem::OnPreDrop(PlayerController* user) {
    // A detonator can't be dropped as such: its mine goes off first.
    if (m_isCurrentlyActive) DoActiveEffect(user);
    PlayerItem::OnPreDrop(user);
}

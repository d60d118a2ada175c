/*
 * Gives the holder's blinks their looks: a scarf and an after-image trail while the item is in
 * effect, and a puff with a sound when a blink starts and again when it ends. EnableEffect creates
 * the scarf and the trail and listens for rolls and blink clones; DisableEffect destroys both
 * again.
 */
#include "items/passive/BlinkPassiveItem.h"

#include "combat/shots/AfterImageTrailController.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/effects/ScarfAttachmentDoer.h"

CLASS(BlinkPassiveItem, RollChangingItem, ScarfPrefab, BlinkpoofVfx);

void BlinkPassiveItem::Pickup(PlayerController* player) {
    if (!m_pickedUp && player->IsRizovOriving()) player->ForceStopBrindlecrest();
    FlagItem::Pickup(player);
}

void BlinkPassiveItem::EnableEffect(PlayerController* player) {
    FlagItem::EnableEffect(player);
    if (ScarfPrefab) {
        m_scarf = GameObject::Instantiate(ScarfPrefab->gameObject())->GetComponent<ScarfAttachmentDoer>();
        m_scarf->Initialize(player);
    }
    afterimage = AfterImageTrailController::AddTo(player, Color::Black());
    Subscribe<&BlinkPassiveItem::OnRollStarted>(player->OnRollStarted);
    Subscribe<&BlinkPassiveItem::OnBlinkCloneCreated>(player->OnBlinkShadowCreated);
}

void BlinkPassiveItem::DisableEffect(PlayerController* disablingPlayer) {
    // The scarf was instantiated with an object of its own, which goes as a whole; of the trail,
    // just the controller is destroyed.
    if (m_scarf) m_scarf->gameObject()->Destroy();
    if (afterimage) GameObject::Destroy(afterimage);
    FlagItem::DisableEffect(disablingPlayer);
}

void BlinkPassiveItem::OnRollStarted(PlayerController* player, Vector2) {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // A missing dungeon does not stop the effect; only one with IsEndTimes does.
    if (!dungeon || !dungeon->IsEndTimes) player->StartRoutine(HandleBlink(this, player));
}

void BlinkPassiveItem::Poof(PlayerController* player) {
    if (BlinkpoofVfx) player->PlayEffectOnActor(BlinkpoofVfx, {}, false, true);
    Audio::Post("Play_CHR_ninja_dash_01", gameObject());
}

// The item may be gone when the coroutine resumes, so it is held by a Ref and checked again before
// the second puff.
FreeRoutine BlinkPassiveItem::HandleBlink(Ref<BlinkPassiveItem> item, Ref<PlayerController> player) {
    item->Poof(player);
    // While IsRizovOriving holds, the second puff waits until ShowRoll is done; otherwise it
    // follows one frame later.
    if (player->IsRizovOriving())
        co_await AfterImageTrailController::ShowRoll(item->afterimage, player);
    else
        co_await NextFrame();
    if (item) item->Poof(player);
}

void BlinkPassiveItem::OnBlinkCloneCreated(spkSprite* cloneSprite) {
    SpawnManager::SpawnVFX(BlinkpoofVfx, cloneSprite->WorldCenter());
}

/*
 * Runs a mimic gun from the moment it is handed to a player until it is destroyed and the source
 * gun is back in hand. Initialize must come first, as it sets the references, locks the inventory
 * to this gun and subscribes to damage and ammo events. Those events lead to ForceClearMimic,
 * which goes through the outro or straight to GiveGunBack. m_isClearing marks that the end has
 * begun and stops refills, damage counting and a second outro.
 */
#include "combat/modifiers/MimicGunController.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/audio/Audio.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"

CLASS(MimicGunController, Component, DamageRequired, BecomeMimicVFX, UnbecomeMimicVfx, AcquisitionAudioEvent,
      RefillingAmmoAudioEvent);

static constexpr const char* kOutro = "mimic_gun_outro";

void MimicGunController::Initialize(PlayerController* p, Gun* sourceGun) {
    constexpr float kIntro = 1;
    m_gun = GetComponent<Gun>();
    m_player = p;
    m_sourceGun = sourceGun;
    p->inventory->GunLocked.Hold(this);
    p->OnDealtDamage.Add<&MimicGunController::HandleDealtDamage>(this);
    m_gun->OnAmmoChanged.Add<&MimicGunController::HandleAmmoChanged>(this);
    if (!AcquisitionAudioEvent.empty()) Audio::Post(AcquisitionAudioEvent, gameObject());
    ShowEffect(BecomeMimicVFX);
    PlayFor("mimic_gun_intro", kIntro);
}

void MimicGunController::WhenDestroyed() { LetGo(); }

void MimicGunController::LetGo() {
    if (m_player) {
        m_player->OnDealtDamage.Remove<&MimicGunController::HandleDealtDamage>(this);
        m_player->inventory->GunLocked.LetGo(this);
    }
    // Makes a second call do nothing, since GiveGunBack and then WhenDestroyed both come through
    // here.
    m_player = nullptr;
}

void MimicGunController::ShowEffect(GameObject* effect) const {
    if (effect) SpawnManager::SpawnVFX(effect, m_gun->GetSprite()->WorldCenter());
}

void MimicGunController::PlayFor(const std::string& clip, float seconds) {
    m_gun->OverrideAnimations = true;
    StartRoutine(HandleDeferredAnimationOverride(seconds));
    m_gun->spriteAnimator()->PlayForDuration(clip, seconds, m_gun->idleAnimation);
}

Routine MimicGunController::HandleDeferredAnimationOverride(float seconds) {
    co_await Seconds(seconds);
    // Once clearing has begun the override stays on, so that a timer left from the intro or the
    // laugh can't hand the animations back during the outro.
    if (m_gun && !m_isClearing) m_gun->OverrideAnimations = false;
}

// Dry, it laughs and fills itself.
void MimicGunController::EachFrame() {
    constexpr float kLaugh = 3;
    if (m_isClearing || !m_gun || m_gun->ammo > 0) return;
    if (!RefillingAmmoAudioEvent.empty()) Audio::Post(RefillingAmmoAudioEvent, gameObject());
    PlayFor("mimic_gun_laugh", kLaugh);
    // HandleAmmoChanged ignores what happens while this is set. Otherwise it could take the
    // mimic's own refill to the maximum for one from outside and end the mimic.
    m_selfRefilling = true;
    m_gun->GainAmmo(m_gun->AdjustedMaxAmmo());
    m_selfRefilling = false;
}

// --- Its end ---

void MimicGunController::HandleDealtDamage(PlayerController*, float dmg) {
    if (m_isClearing) return;
    m_damageDealt += dmg;
    // With 300 required, hits of 120, 120 and 80 add up to 320, and the third one starts the end.
    if (m_damageDealt >= DamageRequired) ForceClearMimic();
}

void MimicGunController::HandleAmmoChanged(PlayerController*, Gun* sourceGun) {
    if (!m_selfRefilling && sourceGun == m_gun && m_gun->ammo >= m_gun->AdjustedMaxAmmo()) ForceClearMimic();
}

void MimicGunController::ForceClearMimic(bool instant) {
    if (!instant) {
        if (!m_isClearing) StartRoutine(HandleClearMimic());
    } else if (m_gun && m_gun->CurrentOwner()) {  // also while it takes its leave
        m_isClearing = true;
        GiveGunBack();
    }
}

void MimicGunController::FreeGunsOf(PlayerController& player) {
    const Gun* held = player.CurrentGun();
    if (auto* mimic = held ? held->GetComponent<MimicGunController>() : nullptr) mimic->ForceClearMimic(true);
    player.inventory->GunLocked.ClearOverrides();
    // Walks a copy, because destroying guns can change the inventory's own list.
    for (const Ref<Gun>& gun : std::vector(player.inventory->AllGuns()))
        if (gun->PreventSaveSerialization) player.inventory->DestroyGun(gun);  // it was only lent
}

Routine MimicGunController::HandleClearMimic() {
    m_isClearing = true;
    m_gun->OverrideAnimations = true;
    m_gun->spriteAnimator()->Play(kOutro);
    while (m_gun && m_gun->spriteAnimator()->IsPlaying(kOutro)) co_await NextFrame();
    if (m_gun && m_gun->CurrentOwner()) GiveGunBack();
}

void MimicGunController::GiveGunBack() {
    ShowEffect(UnbecomeMimicVfx);
    // Kept in a local because LetGo clears m_player, while the inventory is still needed below.
    Ref<PlayerController> player = m_player;
    LetGo();
    if (!player) return;
    player->inventory->DestroyGun(m_gun);
    const std::vector<Ref<Gun>>& guns = player->inventory->AllGuns();
    // The slot is looked up after the mimic is gone, so the index fits the list as it then stands.
    // If the source gun is no longer there, no slot is chosen here.
    auto place = std::ranges::find(guns, m_sourceGun);
    if (place != guns.end()) player->ChangeToGunSlot(static_cast<int>(place - guns.begin()), true);
}

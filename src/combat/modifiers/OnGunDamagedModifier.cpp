/*
 * Keeps a gun's broken state and makes its looks, ammo, hands and its holder's flight follow it.
 * While a player owns the gun, damage leads through OnReceivedDamage to Break, and ammo or firing
 * events lead through HandleAmmoChanged to Mend. The gun's own looks are cached before broken ones
 * replace them, so that mending can put them back. Flight is worked out anew from the gun in hand
 * whenever the holder, the gun in hand or the state changes.
 */
#include "combat/modifiers/OnGunDamagedModifier.h"

#include "combat/guns/Gun.h"
#include "core/Rules.h"
#include "dungeon/Dungeon.h"
#include "engine/core/Value.h"
#include "engine/scene/Messages.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/PlayerEvent.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(OnGunDamagedModifier, Component, BrokenAnimation, DepleteAmmoOnDamage, NondepletedGunGrantsFlight,
      DisableHandsOnDepletion, PreventDepleteWithSynergy, PreventDepleteSynergy);
// Break schedules ResetGunAmmo by its name as a string, so the two must stay the same.
METHODS(OnGunDamagedModifier, ResetGunAmmo);

static constexpr const char* kFlight = "balloon gun";

void OnGunDamagedModifier::WhenCreated() {
    CacheLooks();
    // The state may already have come from InheritData, in which case the looks have to catch up
    // here.
    if (m_gunBroken && !BrokenAnimation.empty()) SetBrokenAnims();
    m_gun->OnInitializedWithOwner.Add<&OnGunDamagedModifier::OnGunInitialized>(this);
    m_gun->OnDropped.Add<&OnGunDamagedModifier::OnGunDroppedOrDestroyed>(this);
    m_gun->OnAmmoChanged.Add<&OnGunDamagedModifier::HandleAmmoChanged>(this);
    m_gun->OnPostFired.Add<&OnGunDamagedModifier::HandleAmmoChanged>(this);
    // An owner set before this point won't be announced by the event just subscribed to.
    if (m_gun->CurrentOwner()) OnGunInitialized(m_gun->CurrentOwner());
}

void OnGunDamagedModifier::WhenStarted() {
    // Takes the default sprite again in case it changed since creation. A broken gun is skipped,
    // or its broken sprite would be cached as the healthy one.
    if (!m_gunBroken) m_cachedDefaultID = m_gun->DefaultSpriteID();
}

void OnGunDamagedModifier::EachFrame() {
    // Notes the frame so that IsProtected still holds for a hit later in the same frame, after the
    // synergy has gone.
    if (m_playerOwner && PreventDepleteWithSynergy && m_playerOwner->HasActiveBonusSynergy(PreventDepleteSynergy))
        m_lastFramePlayerHadSynergy = Time::FrameCount();
}

// --- Looks ---

void OnGunDamagedModifier::CacheLooks() {
    // Runs once only. A later call could read broken looks as the gun's own, or overwrite what
    // InheritData brought in.
    if (std::exchange(m_hasAwoken, true)) return;
    m_gun = GetComponent<Gun>();
    m_cachedIdleAnimation = m_gun->idleAnimation;
    m_cachedEmptyAnimation = m_gun->emptyAnimation;
    m_cachedChargeAnimation = m_gun->chargeAnimation;
    m_cachedIntroAnimation = m_gun->introAnimation;
    m_cachedDefaultID = m_gun->DefaultSpriteID();
}

void OnGunDamagedModifier::SetBrokenAnims() {
    m_gun->CanBeDropped = false;
    m_gun->idleAnimation = m_gun->emptyAnimation = BrokenAnimation;
    m_gun->chargeAnimation.clear();
    m_gun->introAnimation.clear();
    const auto* clip = m_gun->spriteAnimator()->GetClipByName(BrokenAnimation);
    // The last frame of the clip becomes the resting sprite, so the gun stays as it looks once
    // broken.
    if (clip && !clip->Empty()) m_gun->SetDefaultSpriteID(clip->frames.back().spriteId);
}

void OnGunDamagedModifier::RestoreLooks() {
    m_gun->CanBeDropped = true;
    m_gun->idleAnimation = m_cachedIdleAnimation;
    m_gun->emptyAnimation = m_cachedEmptyAnimation;
    m_gun->chargeAnimation = m_cachedChargeAnimation;
    m_gun->introAnimation = m_cachedIntroAnimation;
    m_gun->SetDefaultSpriteID(m_cachedDefaultID);
}

// --- Who holds it ---

void OnGunDamagedModifier::OnGunInitialized(GameActor* actor) {
    // Lets go of the former player first, so that handlers aren't left on him or added twice when
    // the same player is announced again.
    OnGunDroppedOrDestroyed();
    m_playerOwner = As<PlayerController>(actor);
    if (!m_playerOwner) return;
    m_playerOwner->OnReceivedDamage.Add<&OnGunDamagedModifier::OnReceivedDamage>(this);
    m_playerOwner->GunChanged.Add<&OnGunDamagedModifier::HandleGunChanged>(this);
    CheckFlightStatus(m_playerOwner->CurrentGun());
}

void OnGunDamagedModifier::OnGunDroppedOrDestroyed() {
    if (!m_playerOwner) return;
    CheckFlightStatus(m_playerOwner->CurrentGun());  // he may have lost all at once
    m_playerOwner->OnReceivedDamage.Remove<&OnGunDamagedModifier::OnReceivedDamage>(this);
    m_playerOwner->GunChanged.Remove<&OnGunDamagedModifier::HandleGunChanged>(this);
    m_playerOwner = nullptr;
}

void OnGunDamagedModifier::HandleGunChanged(Gun*, Gun* current, bool) { CheckFlightStatus(current); }

void OnGunDamagedModifier::CheckFlightStatus(const Gun* currentGun) {
    m_gun->overrideOutOfAmmoHandedness = GunHandedness::NoHanded;
    if (!NondepletedGunGrantsFlight || !m_playerOwner) return;
    const auto* held = currentGun ? currentGun->GetComponent<OnGunDamagedModifier>() : nullptr;
    bool isCarrier = held && held->NondepletedGunGrantsFlight;
    // A broken carrier in hand grants no flight, but still keeps the second override on. With a
    // gun that is no carrier, both are turned off.
    m_playerOwner->SetIsFlying(isCarrier && !held->Broken(), kFlight, false);
    m_playerOwner->AdditionalCanBrindlecrestWhileFlying.SetOverride(kFlight, isCarrier);
}

// --- How it breaks ---

// Also in the frame in which the synergy ends.
bool OnGunDamagedModifier::IsProtected(const PlayerController& player) const {
    return PreventDepleteWithSynergy &&
           (player.HasActiveBonusSynergy(PreventDepleteSynergy) || m_lastFramePlayerHadSynergy == Time::FrameCount());
}

// His copy isn't hurt.
static const PlayerEvent<int> s_break("PlayerStateNbe.SyncPlayerGunBroken", [](PlayerController* player, int id) {
    Gun* gun = player->CurrentGun();
    // Applies only when the gun in that player's hand has the id that was sent; otherwise nothing
    // breaks.
    auto* modifier = gun && gun->PickupObjectId == id ? gun->GetComponent<OnGunDamagedModifier>() : nullptr;
    if (modifier) modifier->Break();
});

void OnGunDamagedModifier::OnReceivedDamage(PlayerController* player) {
    if (!player || player->CurrentGun() != m_gun || IsProtected(*player)) return;
    s_break.Tell(player, m_gun->PickupObjectId);
    Break();
}

bool OnGunDamagedModifier::IsKept() const {
    // Stays false unless a rule sets it through the reference.
    bool isKept = false;
    Rules::BrokenGunIsKept(isKept);
    return isKept;
}

void OnGunDamagedModifier::Break() {
    constexpr float kRefillTime = 10;
    // Breaking a broken gun again leaves the looks alone, but the ammo below is still emptied and
    // another refill may be scheduled.
    if (!std::exchange(m_gunBroken, true) && !BrokenAnimation.empty()) {
        SetBrokenAnims();
        m_gun->PlayIdleAnimation();
    }
    if (DepleteAmmoOnDamage) {
        m_gun->ammo = 0;
        if (IsKept()) Messages::CallLater(this, "ResetGunAmmo", kRefillTime);
        if (DisableHandsOnDepletion) m_gun->additionalHandState = AdditionalHandState::HideBoth;
    }
    // Comes after the flag is set, because flight depends on Broken().
    CheckFlightStatus(m_gun);
}

// He may hold another one by now.
void OnGunDamagedModifier::ResetGunAmmo() {
    m_gun->ammo = std::numeric_limits<int>::max();
    // The ammo was written straight to the field, so the mending is started by hand. It needs a
    // player as owner, or HandleAmmoChanged returns at once.
    HandleAmmoChanged(m_playerOwner, m_gun);
}

// --- How it is mended ---

void OnGunDamagedModifier::HandleAmmoChanged(PlayerController*, Gun* ammoGun) {
    if (!m_playerOwner) return;
    // Firing events arrive here too, so a gun that broke without being emptied is mended by its
    // next shot if ammunition is left.
    if (ammoGun == m_gun && m_gun->ammo > 0 && m_gunBroken) Mend();
    CheckFlightStatus(m_playerOwner->CurrentGun());
}

// Needs m_playerOwner to be set, which HandleAmmoChanged has checked.
void OnGunDamagedModifier::Mend() {
    m_gunBroken = false;
    if (DisableHandsOnDepletion) {
        m_gun->additionalHandState = AdditionalHandState::None;
        m_playerOwner->ToggleHandRenderers(true);
        m_playerOwner->ProcessHandAttachment();
        // Shows the hands once more a frame later. The player is passed along because
        // m_playerOwner may be cleared by then.
        GameManager::Instance()->Dungeon()->StartRoutine(this, FrameDelayedProcessing(m_playerOwner));
    }
    if (BrokenAnimation.empty()) return;
    RestoreLooks();
    m_gun->PlayIdleAnimation();
}

Routine OnGunDamagedModifier::FrameDelayedProcessing(Ref<PlayerController> player) {
    // Holds the gun in the routine itself, so that nothing is read from this component after the
    // wait.
    Ref<Gun> gun = m_gun;
    co_await NextFrame();
    if (!player || !gun || player->CurrentGun() != gun) co_return;
    player->ToggleHandRenderers(true);
    player->ProcessHandAttachment();
}

// --- Its state in another copy, and in a saved run ---

void OnGunDamagedModifier::InheritData(Gun* sourceGun) {
    if (!sourceGun) return;
    // This can run before WhenCreated, so m_gun and the cached looks are filled in first.
    CacheLooks();
    const auto* source = sourceGun->GetComponent<OnGunDamagedModifier>();
    if (!source) return;
    m_gunBroken = source->m_gunBroken;
    // The cached names are copied rather than the ones the source shows now, which may be the
    // broken ones. Empty names don't replace what this gun already has.
    for (auto name : {&OnGunDamagedModifier::m_cachedIdleAnimation, &OnGunDamagedModifier::m_cachedEmptyAnimation,
                      &OnGunDamagedModifier::m_cachedChargeAnimation, &OnGunDamagedModifier::m_cachedIntroAnimation})
        if (!(source->*name).empty()) this->*name = source->*name;
    if (source->m_cachedDefaultID != -1) m_cachedDefaultID = source->m_cachedDefaultID;
    m_gun->idleAnimation = m_cachedIdleAnimation;
    m_gun->emptyAnimation = m_cachedEmptyAnimation;
    m_gun->chargeAnimation = m_cachedChargeAnimation;
    m_gun->introAnimation = m_cachedIntroAnimation;
}

void OnGunDamagedModifier::MidGameSerialize(std::vector<Value>& data, int) { data.emplace_back(m_gunBroken); }

void OnGunDamagedModifier::MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) {
    // Reads the one value that MidGameSerialize appends and moves the index past it, so that the
    // next reader starts in the right place.
    m_gunBroken = data[dataIndex++].AsBool();
    if (!m_gunBroken || BrokenAnimation.empty()) return;
    SetBrokenAnims();
    m_gun->PlayIdleAnimation();
}

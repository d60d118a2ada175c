/*
 * Carries an active item through its life: taken, used, recharging, dropped. Use is the centre: it
 * picks the effect for an active, a recharging or a ready item, then spends a use or starts the
 * cooldown, and returns whether the item is used up. Three cooldowns run down separately, by time
 * in EachFrame, by damage in DidDamage and by rooms in ClearedRoom, and all must reach zero before
 * the item is ready. On a partner's copy, BecomeAsPartners has to come before each Use, which
 * consumes the flag set there.
 */
#include "items/active/PlayerItem.h"

#include "actors/StatModifier.h"
#include "core/Meanwhile.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/FlagItems.h"
#include "items/ItemState.h"
#include "items/SquishyBounceWiggler.h"
#include "items/active/ItemEvent.h"
#include "items/active/RobotUnlockTelevisionItem.h"
#include "items/loot/LootEngine.h"
#include "items/pickups/PileOfDarkSoulsPickup.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/EncounterTrackable.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "world/debris/DebrisObject.h"

CLASS(PlayerItem, HeldItem, consumable, consumableOnCooldownUse, consumableOnActiveUse, consumableHandlesOwnDuration,
      customDestroyTime, numberOfUses, UsesNumberOfUsesBeforeCooldown, canStack, roomCooldown, timeCooldown,
      damageCooldown, usableDuringBrindlecrest, useAnimation, ForceAsExtant, PreventCooldownBar, OnActivatedSprite,
      OnCooldownSprite, passiveStatModifiers);

// --- Use ---

static const ItemEvent<PlayerItem, bool, bool> s_getReady("PlayerItem.GetReady", &PlayerItem::BecomeAsPartners);

bool PlayerItem::MayBeUsed(PlayerController* user) {
    // A remote player only has to be in a room. Asking CanBeUsed here could refuse what his own
    // game has already allowed.
    return user && user->IsRemotePlayer() ? user->CurrentRoom() != nullptr : CanBeUsed(user);
}

bool PlayerItem::Use(PlayerController* user, float& destroyTime) {
    // Set before any return, so the caller always gets a defined value; below 0 means no delay.
    destroyTime = -1;
    // What he has thrown away by using it, his copy doesn't have in hand any more.
    if (user && user->IsRemotePlayer() && !std::exchange(m_isToldOf, false)) return false;
    if (m_isDestroyed || !MayBeUsed(user)) return false;
    // Sends the state from before the press, since the effects below may change it.
    s_getReady.Tell(*this, user, m_isCurrentlyActive, IsOnCooldown());  // before he hears that it is used
    // Checked before the cooldown: an item that is both active and recharging takes the active
    // path.
    if (m_isCurrentlyActive) {
        DoActiveEffect(user);
        // The order of the conditions matters, as UseConsumableStack already spends a use when it
        // is asked.
        if (consumable && consumableOnActiveUse && UseConsumableStack()) return true;
        if (!OnActivatedSprite.empty()) ShowOwnSprite();
        return false;
    }
    if (IsOnCooldown()) {
        DoOnCooldownEffect(user);
        if (consumable && consumableOnCooldownUse && UseConsumableStack()) return true;
        if (!OnCooldownSprite.empty()) ShowOwnSprite();
        return false;
    }

    // Cleared for each use, because DoEffect or DoOwnersEffect may set it through ComeToNothing.
    // The return after them then skips animation, uses and cooldown.
    m_cameToNothing = false;
    DoEffect(user);
    if (!user || !user->IsRemotePlayer()) DoOwnersEffect(user);
    if (m_cameToNothing) return false;
    if (!useAnimation.empty()) {
        spriteAnimator()->Play(useAnimation);
        const spkSpriteAnimationClip* clip = spriteAnimator()->GetClipByName(useAnimation);
        // An animation of 12 frames at 8 per second gives 1.5 seconds.
        if (clip) destroyTime = static_cast<float>(clip->frames.size()) / clip->fps;
    }
    // Of 3 uses the first leaves 2, and the item goes on to its cooldown; the last one returns
    // true and skips it. A customDestroyTime replaces the length of the animation.
    if (IsPlainConsumable()) {
        bool isUsedUp = UseConsumableStack();
        if (consumableHandlesOwnDuration) destroyTime = customDestroyTime;
        if (isUsedUp) return true;
    } else if (UsesNumberOfUsesBeforeCooldown) {
        --numberOfUses;
    }
    if (destroyTime >= 0) StartRoutine(ResetAnimation(destroyTime));
    // With 3 uses on an item that isn't consumable, the first two presses return here without a
    // cooldown. The third refills the count to 3 and lets the cooldown start.
    if (UsesNumberOfUsesBeforeCooldown) {
        if (numberOfUses > 0) return false;
        numberOfUses = m_cachedNumberOfUses;
    }
    ForceApplyCooldown(user);
    return false;
}

// Brings the copy into the state the partner's item had at his press, so that the following Use
// takes the same path. If his is active and this one isn't, the copy counts as recharging, and
// DoEffect doesn't start an effect that he is about to end.
void PlayerItem::BecomeAsPartners(PlayerController* user, bool isActive, bool isOnCooldown) {
    // Seconds, just enough for IsOnCooldown to be true. A longer cooldown that is already running
    // stays.
    constexpr float kRefused = 0.1f;
    m_isToldOf = true;
    if (m_isCurrentlyActive && !isActive) {
        OnItemSwitched(user);  // puts an end to it
        // Needed even after OnItemSwitched, whose base version does nothing.
        SetIsCurrentlyActive(false);
    }
    // What never began here can't be ended either.
    if (isOnCooldown || (isActive && !m_isCurrentlyActive))
        remainingTimeCooldown = std::max(remainingTimeCooldown, kRefused);
    else
        ClearCooldowns();
}

bool PlayerItem::UseConsumableStack() {
    // Once set, the mark stays, and Use refuses every later press.
    if (--numberOfUses <= 0) m_isDestroyed = true;
    return m_isDestroyed;
}

Routine PlayerItem::ResetAnimation(float delay) {
    co_await Seconds(delay);
    // Asked only after the wait, in which the animator may have gone.
    if (spriteAnimator()) spriteAnimator()->StopAndResetFrame();
}

void PlayerItem::SetIsCurrentlyActive(bool value) {
    // Listeners hear of real changes only; setting the same value again is silent.
    if (std::exchange(m_isCurrentlyActive, value) != value) OnActivationStatusChanged(this);
}

float PlayerItem::ActivePercentage() const {
    // Without a duration this is 0, which also avoids dividing by zero.
    return m_activeDuration > 0 ? Mathf::Clamp01(m_activeElapsed / m_activeDuration) : 0;
}

// --- Cooldowns ---

float PlayerItem::CooldownScale(PlayerController* user) const {
    // 4 points give a scale of 0.8, and 10 or more give 0.5. Points below zero are clamped, so
    // they never lengthen a cooldown.
    constexpr float kPerPoint = 0.05f, kMostSaved = 0.5f;
    if (!user) return 1;
    float points = user->stats->GetStatValue(PlayerStatsStatType::Coolness);
    // Curse then counts like Coolness: 2 and 3 points make 5, and a scale of 0.75.
    if (PassiveItem::IsFlagSetForCharacter(user, ClassInfoOf<ChamberOfEvilItem>))
        points += user->stats->GetStatValue(PlayerStatsStatType::Curse);
    return 1 - std::clamp(kPerPoint * points, 0.0f, kMostSaved);
}

// Adds to what is left instead of replacing it. Rooms aren't scaled: at a scale of 0.8, 10 seconds
// become 8, but 2 rooms stay 2.
void PlayerItem::ApplyCooldown(PlayerController* user) {
    float scale = CooldownScale(user);
    remainingRoomCooldown += roomCooldown;
    remainingTimeCooldown += timeCooldown * scale;
    remainingDamageCooldown += damageCooldown * scale;
    ShowSprite(OnCooldownSprite);
}

void PlayerItem::ForceApplyCooldown(PlayerController* user) {
    ApplyCooldown(user);
    AfterCooldownApplied(user);
}

void PlayerItem::ClearCooldowns() {
    remainingRoomCooldown = 0;
    remainingTimeCooldown = 0;
    remainingDamageCooldown = 0;
}

float PlayerItem::CooldownPercentage() const {
    // While active this is the part that has passed, so it rises; the cooldown values below fall
    // towards 0. Of several cooldowns only the first is shown: rooms, then damage, then time.
    if (m_isCurrentlyActive) return ActivePercentage();
    if (remainingRoomCooldown > 0)
        return static_cast<float>(remainingRoomCooldown) / static_cast<float>(std::max(1, roomCooldown));
    // A cooldown can be added to an item that has none of its own, as BecomeAsPartners does. Its
    // whole is then 0, and it shows as full.
    auto part = [](float remaining, float whole) { return whole > 0 ? remaining / whole : 1; };
    if (remainingDamageCooldown > 0) return part(remainingDamageCooldown, damageCooldown);
    return remainingTimeCooldown > 0 ? part(remainingTimeCooldown, timeCooldown) : 0;
}

void PlayerItem::DidDamage(PlayerController*, float damageDone) {
    if (m_isCurrentlyActive && !AllowDamageCooldownOnActive.Value()) return;
    // What is healthier further down recharges no faster.
    Ref<GameLevelDefinition> level = GameManager::Instance()->GetLastLoadedLevelDefinition();
    // At a multiplier of 1.5, 30 damage takes 20 off the cooldown. Without a level it counts in
    // full.
    float done = damageDone / (level ? level->enemyHealthMultiplier : 1);
    remainingDamageCooldown = std::max(0.0f, remainingDamageCooldown - done);
}

void PlayerItem::ClearedRoom() {
    // Counts while the item is active too, unlike time and damage.
    if (remainingRoomCooldown > 0) --remainingRoomCooldown;
}

// --- Pictures ---

void PlayerItem::ShowSprite(const std::string& name) {
    if (!name.empty() && sprite()) sprite()->SetSprite(name);
}

void PlayerItem::ShowOwnSprite() {
    // The id is -1 until WhenStarted has noted it, and until then there is nothing to go back to.
    if (sprite() && m_baseSpriteId >= 0 && sprite()->spriteId() != m_baseSpriteId) sprite()->SetSprite(m_baseSpriteId);
}

void PlayerItem::ResetSprite() {
    // EachFrame calls this in every frame in which a held item is ready. An item with neither
    // picture is left alone, so it may set its sprite itself, as LockpicksItem does.
    if (!OnCooldownSprite.empty() || !OnActivatedSprite.empty()) ShowOwnSprite();
}

// --- Taking ---

void PlayerItem::Pickup(PlayerController* player) {
    if (m_pickedUp) return;
    if (GameManager::Instance()->InTutorial) GameManager::BroadcastRoomTalkDoerFsmEvent("playerAcquiredPlayerItem");
    LeaveWorld();
    if (ShouldBeDestroyedOnExistence()) {
        gameObject()->Destroy();
        return TellPeer(player, false);
    }
    if (!PileOfDarkSoulsPickup::IsPileOfDarkSoulsPickup) {
        Audio::Post("Play_OBJ_item_pickup_01", gameObject());
        ShowPickupEffect();
    }
    // Dropped copies carry this mark, so taking an item up again doesn't run the loot mods and the
    // encounter a second time.
    if (m_pickedUpThisRun) {
        NotifyAgain(player);
    } else {
        HandleLootMods(player);
        HandleEncounterable(player);
    }
    // Set here as well as in BecomeHeld, which may work on a copy and not on this item.
    LastOwner = player;
    PlayerItem* taken = TakeOrCopy(player);
    // From here on the taken item counts, which may be a copy; listeners are told once the player
    // has it.
    player->GetEquippedWith(taken);
    taken->OnPickedUp(player);
    player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Medium);
    TellPeer(player, !GameManager::Instance()->IsFoyer());
}

// The tutorial says itself what it is.
void PlayerItem::Interact(PlayerController* interactor) {
    // The second condition keeps a suppression that was already asked for, instead of overwriting
    // it with false.
    const Meanwhile isQuiet(EncounterTrackable::SuppressNextNotification,
                            GameManager::Instance()->InTutorial || EncounterTrackable::SuppressNextNotification);
    HeldItem::Interact(interactor);
}

PlayerItem* PlayerItem::TakeOrCopy(PlayerController* player) {
    // An item that lies loose as debris is taken itself and loses just that component. Any other
    // is copied and stays where it is, unless ForceAsExtant is set.
    auto* debris = GetComponent<DebrisObject>();
    PlayerItem* taken = this;
    if (debris) {
        GameObject::Destroy(debris);
    } else if (!ForceAsExtant) {
        taken = GameObject::Instantiate(gameObject(), player->transform()->Position())->GetComponent<PlayerItem>();
        taken->NetCustomObjectId = NetCustomObjectId;
    }
    taken->BecomeHeld(player);
    return taken;
}

void PlayerItem::BecomeHeld(PlayerController* player) {
    LastOwner = player;
    m_pickedUp = true;
    m_pickedUpThisRun = true;
    if (renderer()) renderer()->SetEnabled(false);
    if (auto* wiggler = GetComponent<SquishyBounceWiggler>()) {
        GameObject::Destroy(wiggler);
        sprite()->ForceBuild();
    }
}

// --- Dropping ---

DebrisObject* PlayerItem::Drop(PlayerController* player, float overrideForce, bool needReplaceRodIzaItem) {
    constexpr float kCarefulForce = 2;
    OnPreDrop(player);
    OnPreDropEvent();
    Vector2 center = player->sprite()->WorldCenter();
    Vector2 direction = XY(player->unadjustedAimPoint) - center;
    const RoomHandler* room = player->CurrentRoom();
    // In special rooms the aim and the caller's force are ignored: the item goes straight down
    // with a force of 2.
    if (room && room->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SPECIAL) {
        direction = {0, -1};
        overrideForce = kCarefulForce;
    }
    if (Is<RobotUnlockTelevisionItem>(this)) center.y -= 0.875f;
    DebrisObject* dropped = LootEngine::SpawnItem(gameObject(), center, direction, overrideForce, true, false, false,
                                                  needReplaceRodIzaItem);
    // Spawning may give nothing, or something without a PlayerItem; then there is no state to hand
    // over.
    if (auto* copy = dropped ? dropped->GetComponent<PlayerItem>() : nullptr) copy->BecomeDroppedCopyOf(this);
    player->stats->RecalculateStats(player);
    return dropped;
}

void PlayerItem::BecomeDroppedCopyOf(PlayerItem* held) {
    m_pickedUp = false;
    m_pickedUpThisRun = true;
    // Handed over because WhenStarted would otherwise read them from the copy: a cooldown picture
    // would become its own, and an item with 1 of 3 uses left would take 1 for its full number.
    m_baseSpriteId = held->m_baseSpriteId;
    m_cachedNumberOfUses = held->m_cachedNumberOfUses;
    HasBeenStatProcessed = true;
    HasProcessedStatMods = held->HasProcessedStatMods;
    NetCustomObjectId = held->NetCustomObjectId;
    // Dropping an item and taking it up again therefore doesn't shorten its cooldowns.
    remainingRoomCooldown = held->remainingRoomCooldown;
    remainingTimeCooldown = held->remainingTimeCooldown;
    remainingDamageCooldown = held->remainingDamageCooldown;
    // Needs the base sprite id from above.
    ResetSprite();
    ItemState::Copy(*this, *held);
    CopyStateFrom(held);
}

// --- Frame ---

void PlayerItem::WhenStarted() {
    // A dropped copy knows both already.
    if (m_baseSpriteId < 0 && sprite()) m_baseSpriteId = sprite()->spriteId();
    // 0 stands for not yet noted.
    if (m_cachedNumberOfUses == 0) m_cachedNumberOfUses = numberOfUses;
    if (m_pickedUp) return;
    if (renderer()) renderer()->SetEnabled(true);
    AppearInWorld();
}

void PlayerItem::EachFrame() {
    constexpr int kFramesBetweenRatChecks = 47;
    // Returns before the cooldowns, so an item that lies in the world doesn't recharge with time.
    if (!m_pickedUp) return WaitInWorld(kFramesBetweenRatChecks);
    if (!LastOwner) LastOwner = gameObject()->GetComponentInParent<PlayerController>();
    if (!m_isCurrentlyActive || AllowDamageCooldownOnActive.Value())
        remainingTimeCooldown = std::max(0.0f, remainingTimeCooldown - OrvikTime::DeltaTime());
    if (m_isCurrentlyActive) {
        // Only counts. Nothing here ends the effect when m_activeDuration is reached; that takes a
        // call of SetIsCurrentlyActive.
        m_activeElapsed += OrvikTime::DeltaTime();
        ShowSprite(OnActivatedSprite);
    } else if (!IsOnCooldown()) {
        ResetSprite();
    }
}

void PlayerItem::WhenDestroyed() {
    GetRidOfMinimapIcon();
    HeldItem::WhenDestroyed();
}

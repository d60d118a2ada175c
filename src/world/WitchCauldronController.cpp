/*
 * Takes the player's current gun, lets it boil for three seconds and throws out another one,
 * adding a curse. TossPlayerEquippedGun chooses the result at once and keeps it in m_cooked, which
 * marks the pot as busy and is the state that is remembered; DelayedItemSpawn delivers it and
 * clears the mark. Apart from this, a background routine plays idle and bubble clips. It gives way
 * to the splash clip, which both the gun's fall and the new gun's exit start.
 */
#include "world/WitchCauldronController.h"

#include "actors/StatModifier.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/scene/Routines.h"
#include "items/Barter.h"
#include "items/ItemState.h"
#include "items/loot/LootEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "world/effects/TossedPicture.h"

CLASS(WitchCauldronController, Component, cauldronSprite, lootTableToUse, baseChanceOfImprovingItem, CurseToGive,
      cauldronIns, cauldronIdles, cauldronOuts);
STATE(WitchCauldronController, m_cooked);

constexpr const char* kIdle = "cauldron_idle";
constexpr const char* kSplash = "cauldron_splash";

spkSpriteAnimator* WitchCauldronController::Animator() const {
    return cauldronSprite->GetComponent<spkSpriteAnimator>();
}

// --- Bubbles ---

// Its room may have slept, which ended what ran.
void WitchCauldronController::WhenEnabled() {
    // An old routine is stopped first, so that two of them never drive the same animator.
    if (m_bubbling) StopRoutine(m_bubbling);
    m_bubbling = StartRoutine(HandleBackgroundBubblin());
}

static float LengthOf(const spkSpriteAnimationClip* clip) { return clip ? clip->BaseClipLength() : 0; }

Routine WitchCauldronController::HandleBackgroundBubblin() {
    co_await NextFrame();
    const float idleLength = LengthOf(Animator()->GetClipByName(kIdle));
    while (true) {
        if (IsSplashing()) {
            co_await NextFrame();
            continue;
        }
        Animator()->Play(kIdle);
        // The upper bound is left out, so the idle clip runs 4 to 11 times: a clip of half a
        // second gives 2 to 5.5 seconds.
        co_await Seconds(idleLength * static_cast<float>(Random::Range(4, 12)));
        if (cauldronIns.empty()) continue;
        // One index serves all three lists, so the other two need at least as many entries as
        // cauldronIns.
        const int kind = Random::Range(0, static_cast<int>(cauldronIns.size()));
        for (const auto* clips : {&cauldronIns, &cauldronIdles, &cauldronOuts}) {
            // Asked before each clip, as a splash may have begun during the wait; playing the next
            // clip would cut it off.
            if (IsSplashing()) break;
            const std::string clip = (*clips)[kind];
            Animator()->Play(clip);
            co_await Seconds(LengthOf(Animator()->GetClipByName(clip)));
        }
    }
}

bool WitchCauldronController::IsSplashing() const { return Animator()->IsPlaying(kSplash); }

void WitchCauldronController::Splash() {
    Animator()->Play(kSplash);
    // Removing before adding leaves one registration when a splash starts during another.
    Animator()->AnimationCompleted.Remove<&WitchCauldronController::HandleSplashed>(this);
    Animator()->AnimationCompleted.Add<&WitchCauldronController::HandleSplashed>(this);
}

void WitchCauldronController::HandleSplashed(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // Taken off at once, or the end of a later bubble clip would also lead here.
    animator->AnimationCompleted.Remove<&WitchCauldronController::HandleSplashed>(this);
    animator->Play(kIdle);
}

// --- Cooking ---

bool WitchCauldronController::TossPlayerEquippedGun(PlayerController* player) {
    using Quality = PickupObject::ItemQuality;
    if (!Barter::CanSpareLoadedGun(*player)) return false;
    Gun* gun = player->CurrentGun();
    TossObjectIntoPot(gun->sprite(), player->CenterPosition());
    player->inventory->RemoveGunFromInventory(gun);
    Quality quality = gun->quality;
    // A gun of quality A can still rise by one step; one above A keeps its quality.
    if (quality <= Quality::A && Random::Value() < baseChanceOfImprovingItem)
        quality = static_cast<Quality>(static_cast<int>(quality) + 1);
    m_cooked = LootEngine::GetItemOfTypeAndQuality<Gun>(quality, lootTableToUse);
    // If the table has nothing of that quality, the player gets back a gun of the kind he threw
    // in.
    if (!m_cooked) m_cooked = PickupObjectDatabase::GetById(gun->PickupObjectId);
    Cook();
    // Destroyed last, because its quality and its id are still read after it has left the
    // inventory.
    gun->gameObject()->Destroy();
    return true;
}

// Also if the player goes away meanwhile.
void WitchCauldronController::Cook() {
    GameManager::Instance()->Dungeon()->StartRoutine(this, DelayedItemSpawn(m_cooked));
}

void WitchCauldronController::GoOnAsRemembered() {
    // What was in the pot boils for the full three seconds again, since the time already spent
    // isn't stored.
    if (m_cooked) Cook();
}

void WitchCauldronController::TossObjectIntoPot(spkBaseSprite* spriteSource, Vector3 startPosition) {
    StartRoutine(HandleTossObjectIntoPot({*spriteSource, XY(startPosition)}));
}

Routine WitchCauldronController::HandleTossObjectIntoPot(TossedPicture tossed) {
    constexpr float kFlight = 0.4f, kSinking = 0.25f;
    const Ref<spkSprite> picture = tossed.Appear();
    co_await FlyInto(picture, cauldronSprite, kFlight);
    Audio::Post("Play_OBJ_cauldron_use_01", gameObject());
    Splash();
    // The picture shrinks from full size to nothing: at 0.6 of the time its scale is 0.4.
    co_await During(kSinking, [&](float part) {
        const float size = 1 - part;
        picture->SetScale({size, size, size});
    });
    picture->gameObject()->Destroy();
}

Routine WitchCauldronController::DelayedItemSpawn(Ref<PickupObject> item) {
    // The cauldron can be gone after the wait, so it is held by a reference that is checked before
    // any member is used.
    const Ref self = this;
    co_await Seconds(3);
    if (!self) co_return;
    Splash();
    Audio::Post("Play_OBJ_cauldron_splash_01", gameObject());
    if (item) SpawnFromPot(item->gameObject());
    // The curse goes to the player found now, who need not be the one who threw the gun.
    PlayerController* player = GameManager::Instance()->BestActivePlayer();
    if (CurseToGive > 0 && player) {
        player->ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::Curse, StatModifier::ModifyMethod::ADDITIVE, CurseToGive));
        // The new modifier is in the list by now, so the recalculation takes it into account.
        player->stats->RecalculateStats(player);
    }
    if (m_cooked == item) m_cooked = nullptr;  // else the next one boils already
}

void WitchCauldronController::SpawnFromPot(GameObject* item) {
    const auto* picture = item->GetComponent<spkBaseSprite>();
    // Subtracting the offset of the picture's middle puts that middle, not the item's origin, over
    // the cauldron. An item without a sprite gets no offset.
    const Vector2 middle =
        picture ? picture->GetRelativePositionFromAnchor(spkBaseSprite::Anchor::MiddleCenter) : Vector2();
    LootEngine::SpawnItem(item, cauldronSprite->WorldCenter() - middle, Vector2::Down(), 2);
}

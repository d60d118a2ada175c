// Chests that give a dead player back; and the zevora, who sits on them when the rainbow rules.
#include "actors/HealthHaver.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/Dungeon.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/loot/ChestFuseController.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/OwedHealth.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/ResourceCache.h"
#include "run/StaticReferenceManager.h"
#include "world/breakables/MajorBreakable.h"
#include "world/effects/GlobalSparksDoer.h"

// The collider that goes with the coop look, in pixels. ShiftFor measures other chests against
// this width.
static constexpr IntVector2 kCoopOffset{3, 0};
static constexpr IntVector2 kCoopDimensions{25, 14};

void Chest::ToggleCoopChests(bool coopDead) {
    m_IsCoopMode = coopDead;
    // A copy, because the list of all chests may change while the looks are being switched.
    for (Chest* chest : std::vector(StaticReferenceManager::AllChests)) {
        if (!chest) continue;
        if (coopDead)
            chest->BecomeCoopChest();
        else
            chest->UnbecomeCoopChest();
    }
}

// Starts the change to the coop look. A callback means that the look is just the prelude to a
// revival: the knock then plays once and the callback follows.
void Chest::BecomeCoopChest(std::function<void()> overCallback) {
    if (ChestIdentifier == SpecialChestIdentifier::RAT) return;
    Dungeon* floor = GameManager::Instance()->Dungeon();
    if (!floor) return;
    // A change that still waits for an animation would otherwise finish beside the new one and
    // could call its callback too.
    if (m_lastCoroutine) floor->StopRoutine(m_lastCoroutine);
    m_onlyShowsRevival = static_cast<bool>(overCallback);
    m_lastCoroutine = floor->StartRoutine(TransformForCoop(this, false, std::move(overCallback)));
}

void Chest::UnbecomeCoopChest() {
    if (m_onlyShowsRevival) return;  // it opens as it is
    Dungeon* floor = GameManager::Instance()->Dungeon();
    if (floor) floor->StartRoutine(TransformForCoop(this, true, {}));
}

// Waits until the chest is done with its present animation, then puts the coop look on or takes it
// off. It runs on the floor and not on the chest, so the chest may vanish during any wait and is
// tested after each one. The callback is not called if the chest is open, broken or gone.
FreeRoutine Chest::TransformForCoop(Ref<Chest> chest, bool reverse, std::function<void()> overCallback) {
    if (!chest || chest->IsOpen || chest->IsBroken || chest->ChestIdentifier == SpecialChestIdentifier::RAT) co_return;
    // The knock is left out of the wait because it repeats: waiting for its end would never finish
    // when the look is to be removed.
    Ref<spkSpriteAnimator> animator = chest->spriteAnimator();
    while (animator && animator->Playing() && !animator->IsPlaying("coop_chest_knock")) co_await NextFrame();
    if (!chest) co_return;
    if (reverse) {
        chest->LeaveCoopLook();
    } else {
        // With a callback the idle picture is not forced, so that the knock stays visible for the
        // length of one clip.
        chest->TakeCoopLook(!overCallback);
        if (overCallback && animator && animator->IsPlaying("coop_chest_knock"))
            co_await Seconds(animator->currentClip->BaseClipLength());  // it would knock for ever
    }
    if (!chest) co_return;
    if (overCallback) overCallback();
    chest->m_lastCoroutine = nullptr;
}

// Moves the chest, so that its middle stays.
void Chest::SetColliderBox(IntVector2 offset, IntVector2 dimensions, float shift) {
    // Offsets and sizes are in pixels, the shift is in units. The body is rebuilt after both have
    // changed, so that it matches the new box and the new position.
    PixelCollider* box = specRigidbody()->PrimaryPixelCollider();
    box->ManualOffsetX = offset.x;
    box->ManualOffsetY = offset.y;
    box->ManualWidth = dimensions.x;
    box->ManualHeight = dimensions.y;
    transform()->SetPosition(transform()->Position() + Vector3(shift, 0, 0));
    specRigidbody()->ForceRegenerate();
    specRigidbody()->Reinitialize();
}

static float ShiftFor(IntVector2 dimensions) {
    // Half the difference in width, rounded to whole pixels so that the picture stays on the grid.
    // A chest 29 wide gives 4 * 0.5 = 2 pixels, or 0.125 units; one narrower than 25 gives a
    // negative shift.
    return std::nearbyint(static_cast<float>(dimensions.x - kCoopDimensions.x) * 0.5f) / 16;
}

// Undoes TakeCoopLook from the values stored there. The override of the opening animation serves
// as the mark that the look is on, which makes a second call harmless.
void Chest::LeaveCoopLook() {
    if (m_overrideOpenAnimName.empty()) return;  // it never had it
    m_overrideSpawnAnimName.clear();
    m_overrideOpenAnimName.clear();
    m_overrideBreakAnimName.clear();
    if (majorBreakable()) majorBreakable()->overrideSpriteNameToUseAtZeroHP.clear();
    // The clip is stopped and cleared before the sprite is set below, or the knock would paint
    // over it with its next frame.
    spriteAnimator()->Stop();
    spriteAnimator()->ForceClearCurrentClip();
    IsLocked = std::exchange(m_cachedLockedState, false);
    // The lock's picture comes back only if the chest was locked before. A mirror chest keeps it
    // hidden.
    if (IsLocked && LockAnimator && !IsMirrorChest) LockAnimator->renderer()->SetEnabled(true);
    if (ShadowSprite && m_cachedShadowSpriteID >= 0) ShadowSprite->SetSpriteId(m_cachedShadowSpriteID);
    // The last frame of the spawn animation is how the chest looks at rest. The sprite stored
    // earlier serves chests without such a clip.
    const spkSpriteAnimationClip* clip =
        spawnAnimName.empty() ? nullptr : spriteAnimator()->GetClipByName(spawnAnimName);
    if (clip && !clip->Empty())
        sprite()->SetSprite(clip->frames.back().spriteCollection, clip->frames.back().spriteId);
    else if (m_cachedSpriteForCoop >= 0)
        sprite()->SetSpriteId(m_cachedSpriteForCoop);
    // Zero means that the box was never exchanged, so there is neither a size to restore nor a
    // shift to take back.
    if (m_cachedCoopManualDimensions == IntVector2::Zero()) return;
    // The same width gives the same shift with the opposite sign, so the chest returns to exactly
    // where it stood.
    SetColliderBox(m_cachedCoopManualOffset, m_cachedCoopManualDimensions, -ShiftFor(m_cachedCoopManualDimensions));
    m_cachedCoopManualOffset = m_cachedCoopManualDimensions = {};
}

void Chest::TakeCoopLook(bool isPosed) {
    // On a second call the present values already belong to the coop look. Storing them would
    // overwrite the originals, and a locked chest would come back unlocked.
    const bool isNew = m_overrideOpenAnimName.empty();  // the other player may have fallen before
    m_overrideSpawnAnimName = "coop_chest_appear";
    m_overrideOpenAnimName = "coop_chest_open";
    m_overrideBreakAnimName = "coop_chest_break";
    if (isNew) m_cachedLockedState = IsLocked;
    if (ShadowSprite) {
        if (isNew) m_cachedShadowSpriteID = ShadowSprite->spriteId();
        ShadowSprite->SetSprite("low_chest_shadow_001");
    }
    IsLocked = false;
    if (LockAnimator) LockAnimator->renderer()->SetEnabled(false);
    if (majorBreakable()) majorBreakable()->overrideSpriteNameToUseAtZeroHP = "coop_chest_break001";
    // Negative means nothing stored yet, so the very first sprite is kept.
    if (m_cachedSpriteForCoop < 0) m_cachedSpriteForCoop = sprite()->spriteId();
    if (!m_temporarilyUnopenable) spriteAnimator()->Play("coop_chest_knock");
    // Has to follow Play, which would otherwise replace the idle picture with the first frame of
    // the knock.
    if (isPosed) sprite()->SetSprite("coop_chest_idle_001");

    const PixelCollider* box = specRigidbody()->PrimaryPixelCollider();
    IntVector2 offset(box->ManualOffsetX, box->ManualOffsetY), dimensions(box->ManualWidth, box->ManualHeight);
    // The box is already the right one. Going on would store the coop size as the original.
    if (offset == kCoopOffset && dimensions == kCoopDimensions) return;
    m_cachedCoopManualOffset = offset;
    m_cachedCoopManualDimensions = dimensions;
    // The shift is worked out from the old width, which is why it is read before the box changes.
    SetColliderBox(kCoopOffset, kCoopDimensions, ShiftFor(dimensions));
}

void Chest::HandleCoopChestAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    // The clip can carry other events, and those yield null and spawn nothing.
    GameObject* effect = clip->GetFrame(frame).eventInfo == "coopchestvfx"
                             ? ResourceCache::Acquire("Global VFX/VFX_ChestKnock_001")
                             : nullptr;
    if (effect) GameObject::Instantiate(effect, sprite()->WorldCenter() + Vector2(0, 0.3125f));
}

// Who comes out of it stands so close that it would cover him.
static void MoveBack(spkBaseSprite& chest) {
    constexpr float kWay = 0.75f;  // less than it is deep: it still covers who is behind it
    chest.HeightOffGround -= kWay;
    // The height alone does not move the picture in the drawing order until the depth is worked
    // out from it again.
    chest.UpdateZDepth();
}

// Brings the first fallen player back at the foot of the chest. A player counts as fallen both
// while dying and as a ghost, but the revival itself waits for the ghost.
Routine Chest::GiveCoopPartnerBack(bool doDelay) {
    const auto& players = GameManager::Instance()->AllPlayers();
    const auto isFallen = [](const PlayerController* player) {
        return player && (player->IsGhost || player->healthHaver()->IsDead());
    };
    const auto found = std::ranges::find_if(players, isFallen);
    // Held as a reference of its own across the waits, and null if nobody has fallen; then the
    // sounds play and nothing else happens.
    const Ref<PlayerController> player = found != players.end() ? found->Get() : nullptr;
    const OwedHealth owed(player);
    if (doDelay) co_await Seconds(0.7f);
    Audio::Post("Play_OBJ_chest_open_01", gameObject());
    Audio::Post("Stop_OBJ_fuse_loop_01", gameObject());
    while (isFallen(player) && !player->IsGhost) co_await NextFrame();  // his death first comes to its end
    // The player may have left, or have been revived in another way while this waited, and must
    // not be revived twice.
    if (!player || !player->IsGhost) co_return;
    // Body, object and picture are switched on before the revival, so that it starts with a player
    // who is there and visible.
    player->specRigidbody()->SetEnabled(true);
    player->gameObject()->SetActive(true);
    player->sprite()->renderer()->SetEnabled(true);
    MoveBack(*sprite());
    player->ResurrectFromChest(sprite()->WorldBottomCenter());
}

// --- The zevora ---

static bool IsOnlyPlainChestOf(const Chest* chest) {
    const RoomHandler* room = chest->GetAbsoluteParentRoom();
    // Rainbow chests do not count as company, so a single plain chest beside one still qualifies.
    return std::ranges::none_of(StaticReferenceManager::AllChests, [&](const Chest* other) {
        return other && other != chest && !other->IsRainbowChest && other->GetAbsoluteParentRoom() == room;
    });
}

void Chest::PossiblyCreateZevora(bool mightBeActive) {
    // The exchange stands first, so the check is used up even if a later condition fails. A chest
    // that has company now will not get the figure when that company is gone.
    if (std::exchange(m_hasCheckedZevora, true) || IsRainbowChest || !GameStatsManager::Instance()->IsRainbowRun() ||
        !IsOnlyPlainChestOf(this))
        return;
    GameObject* prefab = ResourceCache::Acquire("Global VFX/VFX_ZevoraSit");
    if (!prefab) return;
    m_zevoraInstance = GameObject::Instantiate(prefab, transform());
    auto* figure = m_zevoraInstance->GetComponent<spkBaseSprite>();
    if (figure) SpriteOutlineManager::AddOutlineToSprite(figure, Color::Black(), 0.05f);
    bool isRaised = IsGrand();
    // One in a hundred salutes, and these are the ones that can catch fire.
    bool salutes = Random::Value() < 0.01f;
    if (auto* animator = m_zevoraInstance->GetComponent<spkSpriteAnimator>())
        animator->Play(salutes ? "salute_right" : "sit_right");
    // A raised place wins over the salute, for the position as well as for the height below.
    Vector3 place = isRaised ? Vector3(0, 0.625f) : salutes ? Vector3(-0.4375f, 0.125f) : Vector3(-0.25f, -0.3125f);
    m_zevoraInstance->transform()->SetLocalPosition(place);
    if (figure) figure->HeightOffGround = isRaised ? 0.5f : salutes ? -0.75f : -1.5f;
    // Ready waits for a player to come near, Complete burns, and Unready never changes, so a
    // sitting figure stays as it is.
    m_zevoraFireStatus = salutes ? Tribool::Ready() : Tribool::Unready();
    // Comes after the figure has been placed, because the puff takes its position from the
    // figure's centre.
    if (figure && mightBeActive) LootEngine::DoDefaultPurplePoof(figure->WorldCenter());
}

static void BurnAlong(const spkBaseSprite* picture, int count) {
    // The area is drawn in a little from the edges of the picture, so that flames do not rise from
    // its empty border.
    Vector3 min = ToVector3ZisY(picture->WorldBottomLeft() + Vector2(0.125f, 0.1875f));
    Vector3 max = ToVector3ZisY(picture->WorldTopRight() - Vector2(0.125f, 0.125f));
    GlobalSparksDoer::DoRandomParticleBurst(count, min, max, Vector3::Up(), 0, 0, {}, {}, {},
                                            GlobalSparksDoer::SparksType::STRAIGHT_UP_FIRE);
}

// Lights a saluting figure when a player comes within 5 units and then keeps it and the chest
// burning. The change to Complete happens once, so the sounds start once as well.
void Chest::UpdateZevora() {
    constexpr float kDistance = 5, kParticlesPerSecond = 15;
    auto* figure = m_zevoraInstance ? m_zevoraInstance->GetComponent<spkBaseSprite>() : nullptr;
    if (!figure) return;
    if (m_zevoraFireStatus == Tribool::Ready()) {
        bool isNear = std::ranges::any_of(GameManager::Instance()->AllPlayers(), [&](const PlayerController* player) {
            return player && Vector2::Distance(player->CenterPosition(), figure->WorldCenter()) < kDistance;
        });
        if (!isNear) return;
        m_zevoraFireStatus = Tribool::Complete();
        Audio::Post("Play_obj_zevora_ignite_01", gameObject());
        Audio::Post("Play_obj_zevora_burn_01", gameObject());
    }
    if (m_zevoraFireStatus != Tribool::Complete()) return;
    // Gathers 15 particles a second. At 30 frames a second the timer passes 0.5 and 1 without
    // effect; at 1.5 the figure gets one flame and the chest four, from 4.5 rounded down, and 0.5
    // is carried on.
    m_zevoraFireTimer += kParticlesPerSecond * OrvikTime::DeltaTime();
    if (m_zevoraFireTimer <= 1) return;
    BurnAlong(figure, Mathf::FloorToInt(m_zevoraFireTimer));
    BurnAlong(sprite(), Mathf::FloorToInt(m_zevoraFireTimer * 3));
    m_zevoraFireTimer -= std::floor(m_zevoraFireTimer);
}

// Does nothing without a figure, so both ways of breaking can call it freely. The puff is made
// first, while the figure still has a position.
void Chest::GetRidOfZevora() {
    if (!m_zevoraInstance) return;
    if (auto* figure = m_zevoraInstance->GetComponent<spkBaseSprite>())
        LootEngine::DoDefaultPurplePoof(figure->WorldCenter());
    m_zevoraInstance->Destroy();
    // Cleared at once, so that UpdateZevora does not go on burning a figure that is being
    // destroyed.
    m_zevoraInstance = nullptr;
    Audio::Post("Stop_SND_OBJ", gameObject());
}

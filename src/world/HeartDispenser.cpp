/*
 * Gives out half hearts from one static stock that all dispensers share. Each frame a dispenser
 * compares the stock with its cached count, picks the matching idle clip and shows itself for good
 * once there has been something to give. Interact takes from the stock at once, while the heart
 * itself appears only after a wait in Dispense.
 */
#include "world/HeartDispenser.h"

#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Routines.h"
#include "items/ItemState.h"
#include "items/loot/LootEngine.h"
#include "items/loot/OwedItems.h"
#include "physics/BecomeSolid.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunStatic.h"

CLASS(HeartDispenser, DungeonPlaceableBehaviour, halfHeartId, dustVFX);
STATE(HeartDispenser, m_hasEverBeenRevealed);
RUN_STATIC(HeartDispenser::CurrentHalfHeartsStored);

constexpr const char* kIdleEmpty = "heart_dispenser_idle_empty";
constexpr const char* kIdleFull = "heart_dispenser_idle_full";

// Static, so a single dispenser sets it for the whole floor, until ClearPerLevelData resets it.
void HeartDispenser::WhenCreated() { DispenserOnFloor = true; }

void HeartDispenser::WhenStarted() { SetOutline(Color::Black()); }

// --- Its looks ---

void HeartDispenser::EachFrame() {
    ShowFill();
    // The |= latches: a stock that goes from 1 back to 0 doesn't hide the dispenser again.
    m_hasEverBeenRevealed |= CurrentHalfHeartsStored > 0;
    // m_isVisible starts as true, so a dispenser that was never revealed is hidden on its first
    // frame. Later SetVisible runs only on a change.
    if (m_isVisible != m_hasEverBeenRevealed) SetVisible(m_hasEverBeenRevealed);
}

void HeartDispenser::ShowFill() {
    if (m_cachedStored != CurrentHalfHeartsStored) {
        m_cachedStored = CurrentHalfHeartsStored;
        m_currentBaseAnimation = m_cachedStored < 1 ? kIdleEmpty : kIdleFull;
    }
    spkSpriteAnimator& animator = *spriteAnimator();
    const bool isIdle = animator.IsPlaying(kIdleEmpty) || animator.IsPlaying(kIdleFull);
    // One-off clips may finish, as only an idle clip is replaced. When the last half heart goes,
    // PlayOnce still names the full idle as the clip to follow; once that plays, this line swaps
    // it for the empty one.
    if (isIdle && !animator.IsPlaying(m_currentBaseAnimation)) animator.Play(m_currentBaseAnimation);
}

void HeartDispenser::SetVisible(bool isVisible) {
    m_isVisible = isVisible;
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), isVisible);
    sprite()->GetComponent<Renderer>()->SetEnabled(isVisible);
    if (Transform* shadow = transform()->Find("shadow"))
        if (auto* picture = shadow->GetComponent<Renderer>()) picture->SetEnabled(isVisible);
    isVisible ? BecomeSolid(specRigidbody()) : specRigidbody()->SetEnabled(false);
}

void HeartDispenser::SetOutline(Color color) {
    SpriteOutlineManager::AddOutlineToSprite(sprite(), color, 0.1f);
    sprite()->UpdateZDepth();
}

void HeartDispenser::PlayOnce(const std::string& clip) {
    spriteAnimator()->PlayForDuration(clip, -1, m_currentBaseAnimation);
}

// --- For players ---

static bool IsHealthy(const PlayerController& player) {
    return player.healthHaver()->GetCurrentHealthPercentage() >= 1;
}

float HeartDispenser::GetDistanceToPoint(Vector2 point) {
    return Vector2::Distance(specRigidbody()->UnitBottomCenter(), point);
}

void HeartDispenser::OnEnteredRange(PlayerController* interactor) {
    // White only when Interact would really give something.
    if (!IsHealthy(*interactor) && CurrentHalfHeartsStored > 0) SetOutline(Color::White());
}

void HeartDispenser::OnExitRange(PlayerController*) { SetOutline(Color::Black()); }

void HeartDispenser::Interact(PlayerController* interactor) {
    // The stock counts here too, so a healthy player at an empty dispenser gets the empty clip,
    // not the refusal.
    if (CurrentHalfHeartsStored > 0 && IsHealthy(*interactor)) return PlayOnce("heart_dispenser_no");
    if (CurrentHalfHeartsStored < 1) return PlayOnce("heart_dispenser_empty");
    // Lowered before the wait begins: with 1 stored, a second press during the wait already finds
    // 0.
    --CurrentHalfHeartsStored;
    PlayOnce("heart_dispenser_dispense");
    if (dustVFX) GameObject::Instantiate(dustVFX, transform()->Position());
    GameManager::Instance()->Dungeon()->StartRoutine(this, Dispense());
}

// The room may fall asleep meanwhile.
Routine HeartDispenser::Dispense() {
    const Ref self = this;
    PickupObject* heart = PickupObjectDatabase::GetById(halfHeartId);
    // Sits in an optional so that the debt can end right after the wait, before the heart is
    // spawned, and also when the dispenser is gone by then.
    std::optional<OwedItems> owed(std::in_place, std::vector<Ref<PickupObject>>{heart});
    co_await Seconds(1.125f);
    owed.reset();
    if (!self || !heart) co_return;
    // Extents are half the size: with (0.5, 0.25), a heart for the centre (10, 4) is spawned at
    // (9.5, 3.75).
    const Vector3 halfSize = heart->sprite() ? heart->sprite()->GetBounds().extents : Vector3();
    LootEngine::SpawnItem(heart->gameObject(),
                          Vector3(specRigidbody()->PrimaryPixelCollider()->UnitCenter()) - halfSize, Vector2::Down(),
                          1);
}

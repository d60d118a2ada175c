/*
 * Decides what a press of the interact button means for a player and carries it out.
 * HandleInteractiveAction drives it: it remembers the press, looks for a target, moves
 * lastInteractionTarget to it, and then uses or shares it, or turns to petting when nothing is in
 * reach. lastInteractionTarget names the thing that was last told this player is near, so leaving
 * and entering calls must stay paired with it. Two timers, findFlight and eagerness, let a press
 * count a little later for chests and pickups; RememberPress updates them before FindInteractable
 * reads the first.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/shown/Hud.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/input/TouchButtonControl.h"
#include "input/AimDevice.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/ShareItem.h"
#include "input/TombrelActions.h"
#include "input/UseItemAndShareBtn.h"
#include "items/IPlayerInteractable.h"
#include "items/IShareItem.h"
#include "items/PickupObject.h"
#include "items/allies/CompanionController.h"
#include "items/loot/Chest.h"
#include "items/shops/ShopItemController.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "net/PlayerService.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"

// --- The button that shows what it would do ---

static void ShowOnButton(const PlayerController& player, InputFunctionInteractKeyType type, bool isShared = false) {
    // The button belongs to the player at this screen, so a target of the other player must not
    // change it.
    if (OrvikInput::PlayerAtScreen() != &player) return;
    if (auto* key = InputFunctionInteractKeyController::Instance()) key->UpdateView(type);
    if (InputManagerEx* touch = InputManagerEx::Instance())
        touch->SetShareItemButtonActive(isShared);
    else if (UseItemAndShareBtn* buttons = UseItemAndShareBtn::Instance())
        buttons->SetShareBtnShow(isShared);  // for the mouse, keys and pads
}

// What somebody has dropped or offered lies there for both.
static bool IsShared(IPlayerInteractable* target, PlayerController* player) {
    // The casts give null for a missing target or one of another kind, and the test then ends with
    // false. A pickup that has a NetCustomObjectId isn't offered for sharing.
    auto* item = dynamic_cast<IShareItem*>(target);
    const auto* pickup = dynamic_cast<PickupObject*>(target);
    return item && GameNetPortal::IsMultiplayerMode() && item->IsCanShare(player) &&
           !(pickup && !pickup->NetCustomObjectId.empty());
}

bool PlayerController::IsShareItemActionTriggered() const {
    const UseItemAndShareBtn* buttons = UseItemAndShareBtn::Instance();
    return buttons && buttons->shareBtn->IsNeedShare;
}

// --- What the player stands before ---

static constexpr float kReach = 1;

static IPlayerInteractable* NearestFind(Vector2 place) {
    IPlayerInteractable* nearest = nullptr;
    float distance = kReach;
    // The comparison is strict and starts from kReach: something exactly 1 away is not found, and
    // of two at equal distance the first in the list stays.
    for (IPlayerInteractable* thing : RoomHandler::unassignedInteractableObjects)
        if (dynamic_cast<PickupObject*>(thing) && thing->GetDistanceToPoint(place) < distance) {
            nearest = thing;
            distance = thing->GetDistanceToPoint(place);
        }
    return nearest;
}

// Asks the room for the nearest thing, then overrules it in two cases. While findFlight runs, a
// chest gives way to the nearest loose pickup, or to null if none lies within reach.
// ChangeInteractable also calls this for the partner, with his own timers.
IPlayerInteractable* PlayerInteraction::FindInteractable() const {
    if (!m_player->m_currentRoom) return nullptr;
    const Vector2 place = m_player->CenterPosition();
    auto* self = const_cast<PlayerController*>(m_player);
    IPlayerInteractable* nearest = m_player->m_currentRoom->GetNearestInteractable(place, kReach, self);
    // Whoever has just bought something, and presses once more, doesn't mean the ware beside it.
    if (Time::UnscaledTime() < nextWareFrom && dynamic_cast<ShopItemController*>(nearest)) return nullptr;
    // Whoever has just opened a chest means what comes out of it, not the chest beside it.
    return findFlight > 0 && dynamic_cast<Chest*>(nearest) ? NearestFind(place) : nearest;
}

// Does nothing unless the given thing is the current target. It looks for no replacement: the next
// search that finds something differs from null and so enters it.
void PlayerController::RemoveBrokenInteractable(IPlayerInteractable* interactable) {
    if (!m_own->interaction.lastInteractionTarget || m_own->interaction.lastInteractionTarget.Get() != interactable)
        return;
    m_own->interaction.lastInteractionTarget->OnExitRange(this);
    m_own->interaction.lastInteractionTarget = nullptr;
    ShowOnButton(*this, InputFunctionInteractKeyType::Default);
}

// Leaves the old target before entering the new one. Given the same target, as on a forced
// refresh, it leaves and enters again, so that the button asks anew for the key type and whether
// it can be shared.
void PlayerInteraction::ChangeInteractable(IPlayerInteractable* target) {
    if (IPlayerInteractable* last = lastInteractionTarget) {
        last->OnExitRange(m_player);
        ShowOnButton(*m_player, InputFunctionInteractKeyType::Default);
        // It may shine on for the partner.
        PlayerController* partner = m_player->Partner();
        // The partner's own target hasn't changed, so his HandleInteractiveAction would not enter
        // it again without a forced refresh. That is why it is done here.
        if (partner && partner->healthHaver()->IsAlive() && partner->m_own->interaction.FindInteractable() == last)
            last->OnEnteredRange(partner);
    }
    if (target) {
        target->OnEnteredRange(m_player);
        ShowOnButton(*m_player, target->GetInteractKeyType(), IsShared(target, m_player));
    }
    // Set last, so during the calls above GetLastInteractable still gives the old target.
    lastInteractionTarget = target;
}

void PlayerInteraction::LetGo() {
    // With no previous target this leaves the button alone, hence the second reset, which also
    // clears a label set by HandlePetAction.
    ChangeInteractable(nullptr);
    ShowOnButton(*m_player, InputFunctionInteractKeyType::Default);
}

void PlayerController::SetCapableOfStealing(bool value, const std::string& reason, std::optional<float> duration) {
    m_own->interaction.capableOfStealing.SetOverride(reason, value, duration);
    // The target may well stay the same, and without this flag HandleInteractiveAction would see
    // no change and leave the button as it was.
    ForceRefreshInteractable = true;
}

// --- Using it ---

bool PlayerInteraction::IsUsePressed() const {
    return m_own.commands.IsFunctionKeyCanInteract() || m_player->m_activeActions->InteractAction.WasPressed();
}

// Fingers reload with the same button while nothing is in reach.
static bool Reloads(const PlayerController& player) {
    const auto* key = InputFunctionInteractKeyController::Instance();
    return InputManagerEx::UsedBy(player) && key && key->CurrentKeyType() == InputFunctionInteractKeyType::Default;
}

// Whoever presses while a find still flies gets it as soon as it can be taken.
void PlayerInteraction::RememberPress(PlayerInputState state) {
    constexpr float kMemory = 0.5f, kFlight = 1.2f;  // from when he ceases to marvel at an open chest
    constexpr float kStep = 1;                       // who has gone further means something else
    const Vector2 place = m_player->CenterPosition();
    auto isNear = [&](Vector2 other) { return Vector2::Distance(other, place) <= kStep; };
    // Held at 1.2 while the find is held up, then counted down. It may run below zero, since its
    // readers ask whether it is above zero or take the larger value.
    findFlight = m_own.items.holdsUpFind ? kFlight : findFlight - OrvikTime::DeltaTime();
    // Follows the player during the pose, so the one step allowed is measured from where the pose
    // ended.
    if (m_own.items.holdsUpFind) findPlace = place;
    if (!isNear(findPlace)) findFlight = 0;
    const bool counts = state == PlayerInputState::AllInput || m_own.items.holdsUpFind;
    const bool isPressed = IsUsePressed() && !Reloads(*m_player);
    if (isPressed) pressPlace = place;
    // A press 0.3 seconds after the pose finds findFlight at 0.9 and is remembered for 0.9. One
    // after 1 second finds 0.2 and gets the usual 0.5.
    eagerness = isPressed ? std::max(kMemory, findFlight) : eagerness - OrvikTime::DeltaTime();
    if (!counts || !isNear(pressPlace)) eagerness = 0;
}

void PlayerInteraction::HandleInteractiveAction() {
    PlayerInputState state = m_player->CurrentInputState();
    bool refreshes = std::exchange(m_player->ForceRefreshInteractable, false);
    // Stands before the check of the state, so that the timers run on and a press made during the
    // pose is kept although the method then returns.
    RememberPress(state);
    if (state != PlayerInputState::AllInput && state != PlayerInputState::FoyerInputOnly) return;
    IPlayerInteractable* target = FindInteractable();
    // Without this comparison the target would be left and entered again in each call.
    if (refreshes || lastInteractionTarget.Get() != target) ChangeInteractable(target);
    if (!target) return HandlePetAction();

    // A chest that has just come down can only be opened when it has settled.
    const bool isFind = dynamic_cast<Chest*>(target) || dynamic_cast<PickupObject*>(target);
    // Only chests and pickups can be had by a remembered press; anything else needs a press in
    // this very call.
    const bool isOwed = eagerness > 0 && isFind && Chest::RainbowGifts.empty();
    if (IsUsePressed() || isOwed) Interact(target);  // of those that one chooses from, he gets none by itself
    auto* item = dynamic_cast<IShareItem*>(target);
    if (!item || !m_player->IsShareItemActionTriggered()) return;
    GameWindows::Tell({.text = PlayerService::Instnace()->TextAboutPartner("#T_NEW_FLY_TIPS_45")});
    item->Share(m_player);
}

void PlayerInteraction::Interact(IPlayerInteractable* target) {
    // Cleared first, so one remembered press is spent on one interaction.
    eagerness = 0;
    // The find has been taken, so a chest nearby may be the target again.
    if (dynamic_cast<PickupObject*>(target)) findFlight = 0;
    if (m_player->IsRizovOriving()) m_own.roll.ShowHands();
    Hud::OnPictureNeeded();
    bool isFlipped = false;
    // Asked before the interaction, which may change the target's state, but played after it.
    std::string clip = target->GetAnimationState(m_player, isFlipped);
    constexpr float kTimeToSeeTheNext = 0.4f;
    const Ref<ShopItemController> ware = dynamic_cast<ShopItemController*>(target);
    target->Interact(m_player);
    if (!ware) m_player->DidUnstealthyAction();
    // For 0.4 seconds FindInteractable passes over wares. Unscaled time keeps that span the same
    // when the game runs slower.
    if (ware && ware->Acquired()) nextWareFrom = Time::UnscaledTime() + kTimeToSeeTheNext;
    if (!clip.empty() && !m_own.roll.isSlidingOverSurface) PlayInteraction(clip, isFlipped);
}

// Prefers the clip with a hand: for "open" without a gun and without ForceHandless that is
// "open_twohands", otherwise "open_hand". If no body hand is drawn or that clip is missing, it
// takes the plain one, and if that is missing too, nothing changes.
void PlayerInteraction::PlayInteraction(const std::string& clip, bool isFlipped) {
    const char* hand = !m_player->CurrentGun() && !m_player->ForceHandless ? "_twohands" : "_hand";
    std::string withHand = m_player->ArmorClip(clip + hand), plain = m_player->ArmorClip(clip);
    const spkSpriteAnimator* animator = spriteAnimator();
    const std::string& name = m_own.hands.RenderBodyHand() && animator->GetClipByName(withHand) ? withHand : plain;
    if (!animator->GetClipByName(name)) return;
    m_player->HandleFlipping(isFlipped ? 180 : 0);
    m_player->m_handlingQueuedAnimation = true;
    spriteAnimator()->Play(name);
    m_own.aim.overrideGunAngle = isFlipped ? 180 : 0;
}

void PlayerController::DidUnstealthyAction() {
    OnDidUnstealthyAction(this);
    // Interact comes here for everything but shop wares, so using something else ends the petting.
    if (m_own->interaction.pettingTarget) m_own->interaction.pettingTarget->StopPet();
}

// --- Petting ---

static CompanionController* FindPet(const PlayerController& player, float reach) {
    // Returns the first pet within reach, not the nearest, and doesn't compare its owner with the
    // player.
    for (AIActor* actor : StaticReferenceManager::AllEnemies) {
        if (!actor || actor->IsNormalEnemy || !actor->CompanionOwner) continue;
        auto* companion = actor->GetComponent<CompanionController>();
        const PixelCollider* hitBox = actor->specRigidbody()->HitboxPixelCollider();
        if (companion && companion->CanBePet && hitBox &&
            Vector2::Distance(hitBox->UnitCenter(), player.CenterPosition()) <= reach)
            return companion;
    }
    return nullptr;
}

// A petting told by the other side is checked against the positions here, which may differ a
// little. A pet 3 away is refused to a local press but accepted for a told one.
static constexpr float kPetReach = 2.5f, kRemotePetReach = 3.5f;

bool PlayerInteraction::CheckRangeHavePet() const {
    return GameManager::Instance()->IsFoyer() && FindPet(*m_player, kPetReach);
}

void PlayerInteraction::HandlePetAction() {
    bool isPetNear = CheckRangeHavePet();
    if (isPetNear && !m_player->IsInCombat()) {
        ShowOnButton(*m_player, InputFunctionInteractKeyType::Do);
        // While he is petting already or another clip is being handled, control falls through and
        // the button goes back to its default.
        if (!pettingTarget && !m_player->IsRizovOriving() && !m_player->m_handlingQueuedAnimation) {
            if (IsUsePressed()) m_player->PetInteraction(true);
            return;
        }
    }
    const auto* key = InputFunctionInteractKeyController::Instance();
    if (!key || !key->GetIsShowRecordView()) ShowOnButton(*m_player, InputFunctionInteractKeyType::Default);
}

// Passes false, so that a petting told from elsewhere is played but not told back.
static const PlayerEvent<> s_pet({2803980693, 4040784055},
                                 [](PlayerController* player) { player->PetInteraction(false); });

void PlayerController::PetInteraction(bool needSync) {
    CompanionController* pet = FindPet(*this, needSync ? kPetReach : kRemotePetReach);
    if (!pet) return;
    pet->DoPet(this);
    Audio::Post("Play_CHR_pet_01", gameObject());
    spriteAnimator()->Play("pet");
    m_own->hands.ToggleWithGun(false, PlayerInteraction::kPetting);
    // 0 when the pet is to the right, 180 when it is to the left or at the same x.
    m_own->interaction.petDirection = pet->specRigidbody()->UnitCenter().x > specRigidbody()->UnitCenter().x ? 0 : 180;
    m_own->interaction.pettingTarget = pet;
    if (needSync) s_pet.Tell(this);
}

// --- What others ask ---

IPlayerInteractable* PlayerController::GetLastInteractable() const { return m_own->interaction.lastInteractionTarget; }
bool PlayerController::WasTalkingThisFrame() const { return m_own->interaction.wasTalkingThisFrame; }
bool PlayerController::IsCapableOfStealing() const { return m_own->interaction.capableOfStealing.Value(); }
CompanionController* PlayerController::PettingTarget() const { return m_own->interaction.pettingTarget; }

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "core/StaticReferenceManager.h"
#include "dungeon/RoomHandler.h"
#include "engine/input/TouchButtonControl.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/TombrelActions.h"
#include "items/CompanionController.h"
#include "items/IPlayerInteractable.h"
#include "items/IShareItem.h"
#include "items/ShopItemController.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "online/ShareItem.h"
#include "online/UIBattleWindow.h"
#include "online/UseItemAndShareBtn.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"
#include "ui/LevelNameUIManager.h"

// --- The button that shows what it would do ---

static void ShowOnButton(InputFunctionInteractKeyType type, bool isShared = false) {
    if (auto* key = InputFunctionInteractKeyController::Instance()) key->UpdateView(type);
    if (InputManagerEx* touch = InputManagerEx::Instance()) touch->SetShareItemButtonActive(isShared);
}

static bool IsShared(IPlayerInteractable* target, PlayerController* player) {
    auto* item = dynamic_cast<IShareItem*>(target);
    return item && GameNetPortal::IsMultiplayerMode() && item->IsCanShare(player);
}

bool PlayerController::IsShareItemActionTriggered() const {
    const UIBattleWindow* window = UIBattleWindow::Instance();
    return window && window->useItemAndShareBtn->shareBtn->IsNeedShare;
}

// --- What the player stands before ---

IPlayerInteractable* PlayerController::FindInteractable() const {
    constexpr float kReach = 1;
    auto* self = const_cast<PlayerController*>(this);
    return m_currentRoom ? m_currentRoom->GetNearestInteractable(CenterPosition(), kReach, self) : nullptr;
}

void PlayerController::RemoveBrokenInteractable(IPlayerInteractable* interactable) {
    if (!m_own->lastInteractionTarget || m_own->lastInteractionTarget.Get() != interactable) return;
    m_own->lastInteractionTarget->OnExitRange(this);
    m_own->lastInteractionTarget = nullptr;
    ShowOnButton(InputFunctionInteractKeyType::Default);
}

void PlayerController::ChangeInteractable(IPlayerInteractable* target) {
    if (IPlayerInteractable* last = m_own->lastInteractionTarget) {
        last->OnExitRange(this);
        ShowOnButton(InputFunctionInteractKeyType::Default);
        // It may shine on for the partner.
        PlayerController* partner = Partner();
        if (partner && partner->healthHaver()->IsAlive() && partner->FindInteractable() == last)
            last->OnEnteredRange(partner);
    }
    if (target) {
        target->OnEnteredRange(this);
        ShowOnButton(target->GetInteractKeyType(), IsShared(target, this));
    }
    m_own->lastInteractionTarget = target;
}

void PlayerController::SetCapableOfStealing(bool value, const std::string& reason, std::optional<float> duration) {
    m_own->capableOfStealing.SetOverride(reason, value, duration);
    ForceRefreshInteractable = true;
}

// --- Using it ---

void PlayerController::HandleInteractiveAction() {
    PlayerInputState state = CurrentInputState();
    bool refreshes = std::exchange(ForceRefreshInteractable, false);
    if (state != PlayerInputState::AllInput && state != PlayerInputState::FoyerInputOnly) return;
    IPlayerInteractable* target = FindInteractable();
    if (refreshes || m_own->lastInteractionTarget.Get() != target) ChangeInteractable(target);
    if (!target) return HandlePetAction();

    if (IsFunctionKeyCanInteract() || m_activeActions->InteractAction.WasPressed()) Interact(target);
    auto* item = dynamic_cast<IShareItem*>(target);
    if (!item || !IsShareItemActionTriggered()) return;
    UIComponent* ui = GameEntry::UI();
    UIExtension::OpenFlyTextWindow(ui, UIExtension::GetLocalString(ui, "#T_NEW_FLY_TIPS_45"));
    item->Share(this);
}

void PlayerController::Interact(IPlayerInteractable* target) {
    if (IsRizovOriving()) {
        ToggleGunRenderers(true, "rizovoriv");
        ToggleHandRenderers(true, "rizovoriv");
    }
    if (Hud() && Hud()->levelNameUI) Hud()->levelNameUI->BanishLevelNameText();
    bool isFlipped = false;
    std::string clip = target->GetAnimationState(this, isFlipped);
    bool isPurchase = dynamic_cast<ShopItemController*>(target);
    target->Interact(this);
    if (!isPurchase) DidUnstealthyAction();
    if (!clip.empty() && !m_own->roll.isSlidingOverSurface) PlayInteraction(clip, isFlipped);
}

void PlayerController::PlayInteraction(const std::string& clip, bool isFlipped) {
    const char* hand = !CurrentGun() && !ForceHandless ? "_twohands" : "_hand";
    std::string withHand = ArmorClip(clip + hand), plain = ArmorClip(clip);
    const spkSpriteAnimator* animator = spriteAnimator();
    const std::string& name = RenderBodyHand() && animator->GetClipByName(withHand) ? withHand : plain;
    if (!animator->GetClipByName(name)) return;
    HandleFlipping(isFlipped ? 180 : 0);
    m_handlingQueuedAnimation = true;
    spriteAnimator()->Play(name);
    m_own->overrideGunAngle = isFlipped ? 180 : 0;
}

void PlayerController::DidUnstealthyAction() {
    OnDidUnstealthyAction(this);
    if (m_own->pettingTarget) m_own->pettingTarget->StopPet();
}

// --- Petting ---

static CompanionController* FindPet(const PlayerController& player, float reach) {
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

static constexpr float kPetReach = 2.5f, kRemotePetReach = 3.5f;

bool PlayerController::CheckRangeHavePet() const {
    return GameManager::Instance()->IsFoyer() && FindPet(*this, kPetReach);
}

void PlayerController::HandlePetAction() {
    bool isPetNear = CheckRangeHavePet();
    if (isPetNear && !IsInCombat()) {
        ShowOnButton(InputFunctionInteractKeyType::Do);
        if (!m_own->pettingTarget && !IsRizovOriving() && !m_handlingQueuedAnimation) {
            if (IsFunctionKeyCanInteract()) PetInteraction(true);
            return;
        }
    }
    const auto* key = InputFunctionInteractKeyController::Instance();
    if (key && !key->GetIsShowRecordView()) ShowOnButton(InputFunctionInteractKeyType::Default);
}

static const PlayerEvent<> s_pet({2803980693, 4040784055},
                                 [](PlayerController* player) { player->PetInteraction(false); });

void PlayerController::PetInteraction(bool needSync) {
    CompanionController* pet = FindPet(*this, needSync ? kPetReach : kRemotePetReach);
    if (!pet) return;
    pet->DoPet(this);
    spriteAnimator()->Play("pet");
    ToggleGunRenderers(false, "petting");
    ToggleHandRenderers(false, "petting");
    m_own->petDirection = pet->specRigidbody()->UnitCenter().x > specRigidbody()->UnitCenter().x ? 0 : 180;
    m_own->pettingTarget = pet;
    if (needSync) s_pet.Tell(this);
}

// --- What others ask ---

IPlayerInteractable* PlayerController::GetLastInteractable() const { return m_own->lastInteractionTarget; }
bool PlayerController::WasTalkingThisFrame() const { return m_own->wasTalkingThisFrame; }
bool PlayerController::IsCapableOfStealing() const { return m_own->capableOfStealing.Value(); }
CompanionController* PlayerController::PettingTarget() const { return m_own->pettingTarget; }

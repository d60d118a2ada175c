/*
 * Turns the player's presses into boxing moves and takes the opponent's blows. ManualUpdate sets
 * the order of a frame: presses age, breath recovers, the current state runs and is dropped when
 * done, and then UpdateState may begin a new one. A press is kept as an age in seconds, so one
 * made slightly early still counts, and WasPressed uses it up. Missed punches raise
 * CurrentExhaust, and at the limit the boxer must rest. Hit and Win can replace the state outside
 * that order.
 */
#include "modes/PunchoutPlayerController.h"

#include "actors/AIAnimator.h"
#include "core/OrvikTime.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Members.h"
#include "engine/scene/Scene.h"
#include "guikit/qvSprite.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "modes/PunchoutController.h"
#include "modes/PunchoutGameActorStates.h"
#include "modes/PunchoutPlayerControllerStates.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

CLASS(PunchoutPlayerController, PunchoutGameActor, PlayerUiSprite, CoopAnimator, starRemovedAnimationPrefab,
      starRemovedOffset, waitPlayerFaceBase, waitLabel, InputBufferTime, MaxExhaust, ExhauseRecoveryRate,
      BlockStickyFriction, DuckCameraSway, DodgeCameraSway, PunchCameraSway, SuperBackCameraSway,
      SuperForwardCameraSway, CosmicTex);
METHODS(PunchoutPlayerController, DelaySetHp);

// Must be above InputBufferTime, so that a used press reads as too old.
static constexpr float kUsedUp = 100;
static constexpr int kActions = 7;
static constexpr int kMaxStars = 3;

// Goes by the state and not by Health, so the pretended fall at a change of boxers doesn't count.
bool PunchoutPlayerController::IsDead() const { return As<PunchoutPlayerControllerDeathState>(State()) != nullptr; }

void PunchoutPlayerController::WhenStarted() {
    PunchoutGameActor::WhenStarted();
    m_inputLastPressed.assign(kActions, kUsedUp);
    spriteAnimator()->AnimationCompleted.Add<&PunchoutPlayerController::HandleAnimationCompleted>(this);
    WaitFace();
}

void PunchoutPlayerController::ManualUpdate() {
    PunchoutGameActor::ManualUpdate();
    if (!IsBoxingHere()) {
        // When he isn't boxing here, the change of boxers is the one state that still moves on.
        if (const Ref lying = As<PunchoutPlayerControllerFakeDeathState>(State())) lying->Update();
        return;
    }
    UpdateInput();
    CurrentExhaust = std::max(0.0f, CurrentExhaust - ExhauseRecoveryRate * OrvikTime::DeltaTime());
    // The Ref keeps the state alive if its own Update replaces it, which is also why State() is
    // asked again afterwards.
    if (const Ref<PunchoutGameActorState> current = State()) {
        current->Update();
        if (State() && State()->IsDone) SetState(nullptr);
    }
    UpdateState();
}

// --- Input ---

bool PunchoutPlayerController::WasPressedRaw(Action action) {
    if (IsTouched(action)) return true;

    const OrvikInput* input = OrvikInput::HasInstanceForPlayer(0) ? OrvikInput::GetInstanceForPlayer(0) : nullptr;
    TombrelActions* actions = input ? input->ActiveActions() : nullptr;
    if (!actions) return false;
    // The order must match the values of Action, which index this table.
    const PlayerAction* bound[kActions] = {
        &actions->PunchoutDodgeLeft, &actions->PunchoutDodgeRight, &actions->PunchoutBlock, &actions->PunchoutDuck,
        &actions->PunchoutPunchLeft, &actions->PunchoutPunchRight, &actions->PunchoutSuper};
    return bound[static_cast<int>(action)]->IsPressed();
}

void PunchoutPlayerController::UpdateInput() {
    const bool isPlaying = GameManager::HasInstance() && !GameManager::Instance()->IsPaused();
    for (size_t i = 0; i < m_inputLastPressed.size(); ++i) {
        float& age = m_inputLastPressed[i];
        // A held button keeps the age at 0, so it can count again on the next frame even after
        // WasPressed used it up.
        age = isPlaying && WasPressedRaw(static_cast<Action>(i)) ? 0 : age + OrvikTime::DeltaTime();
    }
}

bool PunchoutPlayerController::WasPressed(Action action) {
    const size_t index = static_cast<size_t>(action);
    // With a buffer of 0.1, a press 0.08 seconds old counts and one of 0.1 doesn't. Before
    // WhenStarted the list is empty and nothing counts.
    if (index >= m_inputLastPressed.size() || m_inputLastPressed[index] >= InputBufferTime) return false;
    m_inputLastPressed[index] = kUsedUp;
    if (PunchoutController::InTutorial) PunchoutController::InputWasPressed(action);
    return true;
}

bool PunchoutPlayerController::StartPunch() {
    const bool isLeft = WasPressed(Action::PunchLeft);
    // Left goes first; if both are down, the right press stays unused and can still count later.
    if (!isLeft && !WasPressed(Action::PunchRight)) return false;
    SetState(New<PunchoutPlayerControllerPunchState>(isLeft));
    return true;
}

void PunchoutPlayerController::UpdateState() {
    // A miss adds 1 and 0.2 drains per second. With the defaults, three misses reach 2.9 if at
    // most 0.5 seconds have passed since the first, four if at most 5.5 have.
    if (!State() && CurrentExhaust >= MaxExhaust) return Exhaust();
    if (!State() || As<PunchoutGameActorBlockState>(State())) {
        if (StartPunch()) return;
        // The press is used up even when there are no stars.
        if (WasPressed(Action::Super) && Stars > 0) {
            SetState(New<PunchoutPlayerControllerSuperState>(Stars));
            // Cleared after the state was given its own count.
            Stars = 0;
            return;
        }
    }
    constexpr int kRisingFrame = 6;
    // The frame is tested before StartPunch, so a press made too early isn't used up and may still
    // count at frame 6.
    if (As<PunchoutGameActorDuckState>(State()) && CurrentFrame() >= kRisingFrame && StartPunch()) return;
    if (State()) return;
    if (WasPressed(Action::DodgeLeft))
        SetState(New<PunchoutPlayerControllerDodgeState>(true));
    else if (WasPressed(Action::DodgeRight))
        SetState(New<PunchoutPlayerControllerDodgeState>(false));
    else if (WasPressed(Action::Block))
        SetState(New<PunchoutPlayerControllerBlockState>());
    else if (WasPressed(Action::Duck))
        SetState(New<PunchoutPlayerControllerDuckState>());
}

// --- The fight ---

void PunchoutPlayerController::Hit(bool isLeft, float damage, int starsUsed, bool skipProcessing) {
    if (IsDead()) return;
    constexpr float kStarLossDamage = 4;
    if (damage >= kStarLossDamage && Stars > 0) RemoveStars();
    bool isIgnored = false;  // the rat has asked before
    // The old state hears of the blow before it is replaced, so a guard can show that it breaks.
    if (const Ref<PunchoutGameActorState> current = State()) current->OnHit(isIgnored, isLeft, starsUsed);
    Audio::Post("Play_CHR_general_hurt_01", gameObject());
    Audio::Post("Play_BOSS_Punchout_Crowd_01", gameObject());
    if (CoopAnimator && !CoopAnimator->IsPlaying("alarm")) CoopAnimator->PlayUntilFinished("alarm");

    // Damage equal to the health left is enough: 4 against 4 is a knockout.
    if (Health - damage <= 0) {
        Health = 0;
        UpdateUI();
        // The death state later brings time back to its normal speed.
        if (!GameNetPortal::IsMultiplayerMode()) OrvikTime::RegisterTimeScaleMultiplier(0.25f, gameObject());
        constexpr int kRobot = 5;
        FlashDamage(m_playerId == kRobot ? 0.25f : 0.66f);
        SetState(New<PunchoutPlayerControllerDeathState>(isLeft));
        return;
    }
    SetState(New<PunchoutGameActorHitState>(isLeft));
    aiAnimator()->PlayVfx("normal_hit");
    FlashDamage(0.04f);
    Health -= damage;
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
        player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Hard);
    UpdateUI();
    CurrentExhaust = 0;
}

void PunchoutPlayerController::Exhaust(std::optional<float> time) {
    if (IsDead()) return;  // who lies down stays there
    SetState(New<PunchoutPlayerControllerExhaustState>(time));
}

void PunchoutPlayerController::Win() {
    SetState(New<PunchoutPlayerControllerWinState>());
    if (auto* match = FindFirst<PunchoutController>()) match->DoWinFade(false);
    PunchoutController::TellEnd(1);
}

// --- Stars ---

void PunchoutPlayerController::AddStar() {
    Stars = std::min(Stars + 1, kMaxStars);
    SetVfxIsAboveCharacter(true);
    EffectAnimator()->PlayUntilFinished(Stars == 3 ? "get_star_three" : Stars == 2 ? "get_star_two" : "get_star_one");
}

void PunchoutPlayerController::RemoveStars() {
    // Runs while Stars still holds the number to drop, and never past the icons there are.
    for (int i = 0; i < std::min(Stars, static_cast<int>(StarsUI.size())); ++i) {
        qvControl* star = StarsUI[i];
        GameObject* copy = GameObject::Instantiate(starRemovedAnimationPrefab->gameObject());
        copy->transform()->SetParent(star->transform()->Parent());
        copy->SetLayer(star->gameObject()->Layer());
        copy->transform()->SetLocalScale({1, 1, 1});
        auto* lost = copy->GetComponent<qvControl>();
        star->Parent()->AddControl(lost);
        lost->BringToFront();
        star->Parent()->BringToFront();
        lost->SetZOrder(star->ZOrder() - 1);
        lost->SetRelativePosition(star->RelativePosition() + starRemovedOffset);
    }
    Stars = 0;
    SetVfxIsAboveCharacter(true);
    EffectAnimator()->PlayUntilFinished("lose_stars");
}

// Needs two animators below the boxer's own; the effects are on the second.
AIAnimator* PunchoutPlayerController::EffectAnimator() const { return aiAnimator()->ChildAnimator->ChildAnimator; }

void PunchoutPlayerController::SetVfxIsAboveCharacter(bool value) {
    spkBaseSprite* effects = EffectAnimator()->sprite();
    effects->HeightOffGround = value ? 0.05f : -0.05f;
    effects->UpdateZDepth();
}

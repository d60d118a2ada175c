/*
 * Runs the intro phase by phase in real time while game time stands still. Each InvariantUpdate
 * moves the animators and the camera, looks for a skip, starts a phase that is due and then checks
 * whether the present one is over. A phase ends when its motion arrives, its countdown runs out,
 * the boss card closes or the specific intro reports that it is done; each of these calls
 * NextPhase. m_phaseComplete means that the phase in m_currentPhase still has to be started.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "bosses/common/BossRoomBounds.h"
#include "bosses/common/CutsceneMotion.h"
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/common/PortraitSlideSettings.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "core/Overlays.h"
#include "core/shown/BossBars.h"
#include "engine/audio/Audio.h"
#include "input/CommonHelper.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/Presses.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/OrvikMemory.h"
#include "view/camera/CameraController.h"

static constexpr float kForever = std::numeric_limits<float>::max();

void GenericIntroDoer::InvariantUpdate(float realDeltaTime) {
    // The skip mark is looked at last, so only an intro that is running uses it up.
    if (!m_isRunning || !IsEnabled() || std::exchange(SkipFrame, false)) return;
    // Goes over a copy, so that an animation's callback may change the list meanwhile.
    for (spkSpriteAnimator* animator : std::vector(m_animators))
        if (animator) animator->UpdateAnimation(realDeltaTime);
    AdvanceMotions(realDeltaTime);
    // Comes before StartPhase, so that after a skip the camera outro starts in the same frame.
    UpdateSkip();
    if (m_phaseComplete) StartPhase();
    if (m_phaseComplete) return;  // it had nothing to do

    // Also moves on when SkipBossCard is set, because then nobody has set the waiting flag.
    if (m_currentPhase == Phase::BossCard && !m_waitingForBossCard) NextPhase();
    if (m_currentPhase == Phase::PreIntroAnim) {
        // NextPhase sets the countdown to 0, so the timer check below can't move on a second time
        // in the same frame.
        if (m_waitingForSpecificIntroCompletion && m_specificIntroDoer->IsIntroFinished()) NextPhase();
        if (!preIntroDirectionalAnim.empty()) IntroAnimator()->EndAnimationIf(preIntroDirectionalAnim);
    }
    // Zero means no timer: the camera phases are ended by their motion instead.
    if (m_phaseCountdown <= 0) return;
    m_phaseCountdown -= realDeltaTime;
    if (m_phaseCountdown <= 0) NextPhase();
}

void GenericIntroDoer::AdvanceMotions(float realDeltaTime) {
    std::erase_if(activeMotions, [&](const Ref<CutsceneMotion>& motion) {
        if (!motion->Advance(realDeltaTime)) return false;
        // NextPhase leaves activeMotions alone, which it must, because the list is being gone
        // through here.
        NextPhase();
        return true;
    });
}

void GenericIntroDoer::NextPhase() {
    m_phaseCountdown = 0;
    m_phaseComplete = true;
    // Relies on the phases being numbered without gaps. Cleanup sets neither a motion nor a
    // countdown, so nothing moves on past it.
    m_currentPhase = static_cast<Phase>(static_cast<int>(m_currentPhase) + 1);
}

void GenericIntroDoer::SetCountdown(float seconds) {
    // A length of zero can't be stored, since it would mean no timer and the phase would never
    // end; so the phase is over at once and the next starts in the next frame.
    if (seconds > 0)
        m_phaseCountdown = seconds;
    else
        NextPhase();
}

// --- Skipping ---

bool GenericIntroDoer::WasSkipPressed() {
    constexpr KeyCode kKeys[] = {KeyCode::Return, KeyCode::PadEnter, KeyCode::Space, KeyCode::Escape, KeyCode::E};
    if (!Overlays::Hears(OverlayPlace::Speech)) return false;
    return Presses::OfAll(OverlayPlace::Speech).HasAny(kKeys) ||
           (CommonHelper::Fingers().empty() && CommonHelper::GetMouseButtonDown(0)) ||
           std::ranges::any_of(GameManager::Instance()->AllPlayers(), [](const Ref<PlayerController>& player) {
               return player && OrvikInput::GetInstanceForPlayer(player->PlayerIDX)->MenuInteractPressed();
           });
}

void GenericIntroDoer::UpdateSkip() {
    // Who came in fighting still presses buttons while the camera leaves him.
    bool isWanted =
        std::exchange(InputManagerEx::isNeedSkip, false) || (m_currentPhase != Phase::CameraIntro && WasSkipPressed());
    // A skip takes two frames: the first marks it Ready, the next carries it out and marks it
    // Complete, after which no further press is taken. A request made while SuppressSkipping is
    // set is lost, because the flag has been read and cleared already.
    if (isWanted && !SuppressSkipping && m_singleFrameSkipDelay == Tribool::Unready()) {
        OrvikMemory::HandleBossCardSkip();
        m_singleFrameSkipDelay = Tribool::Ready();
    } else if (m_singleFrameSkipDelay == Tribool::Ready()) {
        m_singleFrameSkipDelay = Tribool::Complete();
        Skip();
    }
}

void GenericIntroDoer::Skip() {
    // The phase that does this otherwise, InitialDelay, may be jumped over.
    m_entrance.MaybeTeleportCoopPlayers();
    Audio::Post("STOP_SND_Diagetic", gameObject());
    // Goes to the outro and not to the end, so the camera still glides back while the game stands.
    m_currentPhase = Phase::CameraOutro;
    m_phaseComplete = true;
    m_phaseCountdown = 0;
    BossBars::OnPresentationOver(healthHaver());
    // An old glide left in the list would arrive later and end the wrong phase.
    activeMotions.clear();
    LetBodiesCollide();
    if (aiActor()) aiActor()->State = AIActor::ActorState::Normal;
    if (InvisibleBeforeIntroAnim) ShowBoss(true);
    if (!preIntroDirectionalAnim.empty()) IntroAnimator()->EndAnimationIf(preIntroDirectionalAnim);
    if (m_specificIntroDoer) m_specificIntroDoer->EndIntro();
    for (auto* animator : gameObject()->GetComponentsInChildren<spkSpriteAnimator>())
        animator->alwaysUpdateOffscreen = true;
}

// --- Phase by phase ---

void GenericIntroDoer::StartPhase() {
    // Cleared before the switch, because a phase with nothing to do calls NextPhase, which sets it
    // again; the other way round that would be lost.
    m_phaseComplete = false;
    switch (m_currentPhase) {
        case Phase::CameraIntro: return StartCameraIntro();
        case Phase::InitialDelay: m_entrance.MaybeTeleportCoopPlayers(); return SetCountdown(initialDelay);
        case Phase::PreIntroAnim: return StartPreIntroAnim();
        case Phase::BossCard: return StartBossCard();
        case Phase::CameraOutro: return StartCameraOutro();
        case Phase::Cleanup: return StartCleanup();
    }
}

void GenericIntroDoer::StartCameraIntro() {
    if (auto* button = InputFunctionInteractKeyController::Instance())
        button->RecordAndUpdateView(InputFunctionInteractKeyType::Do);
    activeMotions = {CutsceneMotion::Of(m_camera, BossCenter(), cameraMoveSpeed)};
    // Animators taken here are disabled and updated by hand in InvariantUpdate, since time stands
    // still. GiveAnimatorsBack enables them again.
    auto take = [this](spkSpriteAnimator* animator) {
        if (!animator) return;
        m_animators.emplace_back(animator);
        animator->SetEnabled(false);
    };
    take(spriteAnimator());
    if (aiAnimator() && aiAnimator()->ChildAnimator) take(aiAnimator()->ChildAnimator->spriteAnimator());
    if (m_specificIntroDoer) m_specificIntroDoer->OnCameraIntro();
}

void GenericIntroDoer::StartPreIntroAnim() {
    if (InvisibleBeforeIntroAnim) ShowBoss(true);
    m_waitingForSpecificIntroCompletion = false;
    if (m_specificIntroDoer) {
        m_specificIntroDoer->StartIntro(m_animators);
        // If the specific intro is finished right away, the ordinary intro animation plays;
        // otherwise it is left out, and InvariantUpdate asks each frame whether the specific one
        // is done.
        m_waitingForSpecificIntroCompletion = !m_specificIntroDoer->IsIntroFinished();
    }
    if (m_waitingForSpecificIntroCompletion)
        SetCountdown(kForever);
    else
        PlayIntroAnimation();
}

static float LengthOf(const spkSpriteAnimationClip* clip) {
    // 24 frames at 12 a second last 2 seconds; no clip lasts 0.
    return clip ? static_cast<float>(clip->frames.size()) / clip->fps : 0;
}

void GenericIntroDoer::PlayIntroAnimation() {
    constexpr float kPause = 0.25f;
    if (!introAnim.empty()) {
        spriteAnimator()->Play(introAnim);
        // The pause holds the last picture for a moment: a clip of 2 seconds gives 2.25.
        return SetCountdown(LengthOf(spriteAnimator()->GetClipByName(introAnim)) + kPause);
    }
    if (introDirectionalAnim.empty()) return SetCountdown(0);
    AIAnimator* animator = IntroAnimator();
    animator->PlayUntilFinished(introDirectionalAnim);
    AIAnimator* child = animator->ChildAnimator;
    // A child that has the animation as well sets the length, measured by its own clip.
    if (child && child->HasDirectionalAnimation(introDirectionalAnim)) animator = child;
    SetCountdown(LengthOf(animator->spriteAnimator()->currentClip) + kPause);
}

void GenericIntroDoer::StartBossCard() {
    if (SkipBossCard) return;
    Audio::Post("Play_UI_boss_intro_01", gameObject());
    // The largest float doesn't shrink when a frame's time is taken off it, so this never runs
    // out; the card's waiting flag ends the phase.
    SetCountdown(kForever);
    StartRoutine(WaitForBossCard());
    if (m_specificIntroDoer) m_specificIntroDoer->OnBossCard();
}

Routine GenericIntroDoer::WaitForBossCard() {
    // Has to be set before the first wait, because InvariantUpdate reads it right after the phase
    // has started and would move on at once.
    m_waitingForBossCard = true;
    co_await BossBars::Present(healthHaver(), portraitSlideSettings, Name() == "VareDezudad(Clone)");
    m_waitingForBossCard = false;
}

// For the fight; a second time it changes nothing.
void GenericIntroDoer::HoldViewAndPlayers() {
    if (cameraFocus || roomPositionCameraFocus != Vector2() || zovedoduLock) ModifyCamera(true);
    if (restrictPlayerMotionToRoom) BossRoomBounds::Hold(m_room);
}

void GenericIntroDoer::StartCameraOutro() {
    // Comes first, so the fight's focus points are in place when the glide, if it has no place of
    // its own, heads for the camera's ideal position.
    HoldViewAndPlayers();
    m_camera->ForceUpdateControllerCameraState(CameraController::ControllerCameraState::RoomLock);
    std::optional<Vector2> place = m_specificIntroDoer ? m_specificIntroDoer->OverrideOutroPosition() : std::nullopt;
    activeMotions = {CutsceneMotion::Of(m_camera, place, cameraMoveSpeed)};
    if (!continueAnimDuringOutro) FinishAnimation();
    if (m_specificIntroDoer) m_specificIntroDoer->OnCameraOutro();
}

void GenericIntroDoer::LowerSprites() {
    RaiseSprites(-AdditionalHeightOffset);
    if (!introDirectionalAnim.empty()) IntroAnimator()->EndAnimationIf(introDirectionalAnim);
}

void GenericIntroDoer::FinishAnimation() {
    constexpr float kDown = -90;
    LowerSprites();
    if (!aiAnimator() || SkipFinalizeAnimation) return;
    // Bosses without an idle animation fall back on their move animation, facing down.
    DirectionalAnimation* idle =
        aiAnimator()->IdleAnimation->HasAnimation() ? aiAnimator()->IdleAnimation : aiAnimator()->MoveAnimation;
    if (idle->HasAnimation()) spriteAnimator()->Play(idle->GetInfo(kDown)->name);
}

void GenericIntroDoer::StartCleanup() {
    if (continueAnimDuringOutro) FinishAnimation();
    GiveAnimatorsBack();
    if (m_specificIntroDoer) m_specificIntroDoer->OnCleanup();
    // Told before EndSequence, so the peer can end its own intro even if it is still behind.
    TellEnd(Name());
    EndSequence(false);
    if (auto* button = InputFunctionInteractKeyController::Instance()) button->UpdateToRecordView();
}

void GenericIntroDoer::GiveAnimatorsBack() {
    // Out of the list, so it isn't updated by hand on top of its own updates once it is enabled.
    std::erase(m_animators, spriteAnimator());
    if (spriteAnimator()) spriteAnimator()->SetEnabled(true);
    AIAnimator* child = aiAnimator() ? aiAnimator()->ChildAnimator.Get() : nullptr;
    if (child && child->spriteAnimator()) child->spriteAnimator()->SetEnabled(true);
}

/*
 * Turns the cart's state into what is seen and heard: clips, draw heights, the rolling sound and
 * the sparks. SetAnimation is the one way to a clip: on the host it also tells the other peer,
 * then it plays the clip and its twin on the child sprite. Two flags keep the clips in order:
 * m_handlingQueuedAnimation holds the straight clips back while a turn plays, and
 * m_hasHandledCornerAnimation marks a turn begun before the corner, so that reaching the corner
 * does not start it again.
 */
#include "core/OrvikUtility.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/net/Network.h"
#include "net/GameNetPortal.h"
#include "net/MineCartNbe.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"

// --- Clips ---

static void PlayAtSpeed(spkSpriteAnimator& animator, const std::string& name, float fraction) {
    constexpr float kSlowest = 4;
    spkSpriteAnimationClip* clip = animator.GetClipByName(name);
    if (!clip) return;
    if (!animator.IsPlaying(clip)) animator.Play(clip);
    // The fraction scales the part of the clip's own speed above 4. For a clip of 12 frames a
    // second, 0.5 gives 4 + 8 * 0.5 = 8 and 2 gives 20, while zero and negative fractions end at
    // 4.
    animator.SetClipFps(std::max(kSlowest, kSlowest + (clip->fps - kSlowest) * fraction));
}

void MineCartController::SetAnimation(const std::string& animationName, float clipFpsFraction) {
    if (animationName.empty()) return;
    if (MineCartNbe* record = GameNetPortal::IsHostClient() ? Record() : nullptr)
        record->SendMineCartAniSync(animationName, clipFpsFraction);
    PlayAtSpeed(*spriteAnimator(), animationName, clipFpsFraction);
    std::string twin = animationName;
    // Each match is overwritten, so the next search from the same place moves on and the loop
    // ends. minecart_turn_TL_VH_A becomes minecart_turn_TL_VH_B; a name without _A is played
    // unchanged on both sprites.
    for (size_t at = 0; (at = twin.find("_A", at)) != std::string::npos;) twin[at + 1] = 'B';
    PlayAtSpeed(*childAnimator, twin, clipFpsFraction);
}

// The corner of the track, and whether it is entered along the vertical or the horizontal part.
void MineCartController::HandleTurnAnimation(Vector2 directionFromPreviousNode, Vector2 directionToNextNode) {
    struct Turn {
        IntVector2 from, to;
        const char* clip;
    };
    static constexpr IntVector2 kNorth{0, 1}, kEast{1, 0}, kSouth{0, -1}, kWest{-1, 0};
    // Only the eight right-angled turns are listed. Going straight on or turning back matches no
    // row, and then no clip is set.
    static constexpr Turn kTurns[] = {
        {kNorth, kEast, "minecart_turn_TL_VH_A"}, {kNorth, kWest, "minecart_turn_TR_VH_A"},
        {kEast, kNorth, "minecart_turn_BR_HV_A"}, {kEast, kSouth, "minecart_turn_TR_HV_A"},
        {kSouth, kEast, "minecart_turn_BL_VH_A"}, {kSouth, kWest, "minecart_turn_BR_VH_A"},
        {kWest, kNorth, "minecart_turn_BL_HV_A"}, {kWest, kSouth, "minecart_turn_TL_HV_A"},
    };
    IntVector2 from = OrvikUtility::GetIntMajorAxis(directionFromPreviousNode);
    IntVector2 to = OrvikUtility::GetIntMajorAxis(directionToNextNode);
    for (const Turn& turn : kTurns)
        if (turn.from == from && turn.to == to) SetAnimation(turn.clip, 2);
    m_handlingQueuedAnimation = true;
}

void MineCartController::TurnBeforeCorner() {
    constexpr float kNear = 0.5f;
    if (m_hasHandledCornerAnimation || m_handlingQueuedAnimation) return;
    Vector2 corner = PhysicsEngine::PixelToUnit(specRigidbody()->PathTarget);
    Vector2 way = corner - specRigidbody()->Position().UnitPosition();
    if (way.Magnitude() >= kNear) return;
    // HandleCornerReached reads this flag, resets it and then leaves out its own turn.
    m_hasHandledCornerAnimation = true;
    HandleTurnAnimation(way, m_pathMover->GetNextTargetPosition() - corner);
}

static void SetHeight(spkBaseSprite& sprite, float height) {
    if (sprite.HeightOffGround == height) return;
    sprite.HeightOffGround = height;
    sprite.UpdateZDepth();
}

void MineCartController::UpdateAnimations() {
    spkSpriteAnimator* animator = spriteAnimator();
    // The other peer's cart only follows, and hears of the host which clips to play.
    const MineCartNbe* followed = GameNetPortal::IsViceClient() ? Record() : nullptr;
    Vector2 velocity = followed ? followed->Gap(*this) : specRigidbody()->Velocity;
    float across = std::abs(velocity.x), along = std::abs(velocity.y);
    // This can only clear the flag, once the turn has ended or its clip has no speed. If it stayed
    // set, the straight clips would not come back.
    m_handlingQueuedAnimation &=
        animator->currentClip && animator->IsPlaying(animator->currentClip) && animator->clipFps > 0;
    if (velocity == Vector2::Zero()) {
        animator->Stop();
        childAnimator->Stop();
    } else if (!followed && across != along && !m_handlingQueuedAnimation) {
        // A velocity with equal parts across and along keeps the clip that is playing.
        SetAnimation(across < along ? VerticalAnimationName : HorizontalAnimationName,
                     m_pathMover->PathSpeed() / MaxSpeed);
    }

    bool isEmpty = occupation == CartOccupationState::EMPTY;
    if (childAnimator->Sprite()->IsPerpendicular() == isEmpty) childAnimator->Sprite()->SetIsPerpendicular(!isEmpty);
    // An occupied cart standing still takes -0.6, as a sideways one does, because along must
    // exceed across for -1.25.
    SetHeight(*sprite(), isEmpty ? -1 : along > across ? -1.25f : -0.6f);
    SetHeight(*childAnimator->Sprite(), isEmpty ? 0.125f : -2.5f);
}

// --- Sound ---

void MineCartController::UpdateSound(bool isPlayerNear) {
    float speed = m_pathMover->AbsPathSpeed();
    if (speed <= 0 || !isPlayerNear) return StopSound();
    HeldSound::Begin(this, "Play_OBJ_minecart_loop_01");
    // The ratio passes 1 when the speed is above MaxSpeed, as it may be after a corner: 10.5 of 10
    // gives 1.05.
    Audio::SetParameter("Pitch_Minecart", speed / MaxSpeed);
}

void MineCartController::StopSound() { HeldSound::End(this, "Play_OBJ_minecart_loop_01", "Stop_OBJ_minecart_loop_01"); }

// --- Sparks under the wheels ---

void MineCartController::UpdateSparksTransforms() {
    constexpr float kLeastSpeed = 2;
    if (!Sparks_A) return;
    Vector2 velocity = specRigidbody()->Velocity;
    bool areShown = velocity.Magnitude() >= kLeastSpeed && Network::IsServer();  // of a session
    for (const Transform* sparks : {Sparks_A.Get(), Sparks_B.Get()}) {
        sparks->gameObject()->SetActive(areShown);
        // Switched on again at every call that gets here, since the branches below switch
        // renderers off for some directions.
        sparks->GetComponent<Renderer>()->SetEnabled(true);
    }
    if (!areShown) return;
    auto turn = [this](Vector3 angles) {
        for (const Transform* sparks : {Sparks_A.Get(), Sparks_B.Get()})
            sparks->gameObject()->GetComponentInChildren<ParticleSystem>()->transform()->SetLocalRotation(
                Quaternion::Euler(angles.x, angles.y, angles.z));
    };
    // Any vertical part selects this layout, however small beside the horizontal one.
    if (velocity.y != 0) {
        Sparks_A->SetLocalPosition({0.625f, 0.125f, -1.375f});
        Sparks_B->SetLocalPosition({1.3125f, 0.125f, -1.375f});
        turn({-45, 0, -45});
        for (const Transform* sparks : {Sparks_A.Get(), Sparks_B.Get()})
            sparks->GetComponent<Renderer>()->SetEnabled(velocity.y > 0);
        return;
    }
    bool isRight = velocity.x > 0;
    Sparks_A->SetLocalPosition({1.4375f, 0.375f, -1.125f});
    Sparks_B->SetLocalPosition({0.5f, 0.375f, -1.125f});
    turn({-30, -125.25f, 55});
    Transform* front = isRight ? Sparks_A : Sparks_B;
    // The one named front is set above the other at the same x: both are at 0.5 when moving right
    // and at 1.4375 when moving left. Its renderer is then hidden while its object stays active.
    front->SetLocalPosition({isRight ? 0.5f : 1.4375f, 1.0625f, -0.4375f});
    front->GetComponent<Renderer>()->SetEnabled(false);
    if (Sparks_A->gameObject()->GetComponentInChildren<ParticleSystem>()->space == ParticleSpace::Local)
        turn(isRight ? Vector3(-10, -125.25f, 55) : Vector3(-10, 90, 0));
}

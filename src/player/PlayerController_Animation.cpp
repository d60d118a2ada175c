/*
 * Chooses how the player's body is shown: which clip plays, which way the sprite is mirrored, and
 * what lies before or behind it. An angle, from the gun or from the direction of movement, is
 * sorted into front, back and straight, and GetBaseAnimationName builds the clip's name from that
 * and from the state of the hands and armor. HandleAnimations plays the clip unless a queued one
 * is running; AnimationCompleteDelegate clears that flag and so hands control back. HandleFlipping
 * does the mirroring on its own, so names for the left side are needed only for ghosts.
 */
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "core/OrvikMathCollege.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "engine/audio/Audio.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"

bool PlayerController::ArmorlessAnimations() const {
    return hasArmorlessAnimations && !GameManager::Instance()->IsFoyer();
}

bool PlayerController::UseArmorlessAnim() const {
    // An override library turns the suffix off, so its clips are asked for by their plain names.
    return ArmorlessAnimations() && healthHaver()->Armor() == 0 && !OverrideAnimationLibrary;
}

std::string PlayerController::ArmorClip(std::string name) const {
    return UseArmorlessAnim() ? name + "_armorless" : name;
}

// --- Which way the body faces ---

static bool IsBack(float angle) {
    return angle >= GameActor::BACKFACING_ANGLE_MIN && angle <= GameActor::BACKFACING_ANGLE_MAX;
}
static bool IsStraightUp(float angle) {
    // The upper end is left out here, while IsBack and IsStraightDown include theirs.
    return angle >= GameActor::BACKWARDS_ANGLE_MIN && angle < GameActor::BACKWARDS_ANGLE_MAX;
}
static bool IsStraightDown(float angle) {
    return angle >= GameActor::FORWARDS_ANGLE_MIN && angle <= GameActor::FORWARDS_ANGLE_MAX;
}

// While a queued clip plays during a roll, the body faces the way of the roll and the gun's aim
// doesn't count. IsBackfacing and GetBaseAnimationSuffix both ask here, so they agree.
float PlayerPoses::BodyAngle() const {
    return m_player->IsRizovOriving() && m_player->m_handlingQueuedAnimation
               ? ToAngle(m_player->lockedBrindlecrestDirection)
               : m_player->m_currentGunAngle;
}

bool PlayerController::IsBackfacing() const { return IsBack(m_own->poses.BodyAngle()); }

std::string PlayerController::GetBaseAnimationSuffix(bool useCardinal) const {
    float angle = m_own->poses.BodyAngle();
    if (IsBack(angle)) {
        if (IsStraightUp(angle)) return useCardinal ? "_north" : "_back";
        return useCardinal ? "_north_east" : "_back_right";
    }
    if (IsStraightDown(angle)) return useCardinal ? "_south" : "_front";
    return useCardinal ? "_south_east" : "_front_right";
}

void PlayerController::HandleFlipping(float gunAngle) {
    if (!IsRemotePlayer() && !CurrentGun()) gunAngle = ToAngle(NonZeroLastCommandedDirection());
    // A ghost starts from 0 whatever the gun does, since his left side has clips of its own and
    // needs no mirror.
    float angle = IsGhost ? 0 : gunAngle;
    if (!m_own->roll.isSlidingOverSurface) {
        if (IsRizovOriving()) {
            // Only the side matters here. A roll almost straight up or down has none, so the gun's
            // angle decides.
            if (std::abs(lockedBrindlecrestDirection.x) > 0.1f) angle = lockedBrindlecrestDirection.x < 0 ? 180 : 0;
        } else if (m_own->interaction.pettingTarget) {
            angle = m_own->interaction.petDirection;
        } else if ((m_handlingQueuedAnimation || m_own->roll.IsGettingUp()) && !m_own->aim.overrideGunAngle) {
            // A queued clip keeps the side on which it began, with depth and lastFlippingAngle
            // unchanged, unless an angle is forced on the gun.
            return;
        }
    }
    lastFlippingAngle = angle;
    bool wasFlipped = SpriteFlipped();
    // The two directions have separate thresholds, so between them the answer depends on how the
    // sprite stands now.
    bool isFlipped =
        wasFlipped ? std::abs(angle) >= FLIP_RIGHT_THRESHOLD_FRONT : std::abs(angle) > FLIP_LEFT_THRESHOLD_FRONT;
    if (isFlipped != wasFlipped) {
        sprite()->SetFlipX(isFlipped);
        // Mirroring needs a shift by the sprite's width to keep the body in place. ShakeBody works
        // out the same offset, so a change here has to be made there too.
        sprite()->transform()->SetLocalPosition({isFlipped ? m_own->setUp.spriteDimensions.x : 0, 0, 0});
        for (Gun* gun : {CurrentGun(), CurrentSecondaryGun()})
            if (gun) gun->HandleSpriteFlip(isFlipped);
    }
    // Depth is set even when the side stays the same, since the angle may have gone from front to
    // back.
    if (Gun* gun = CurrentGun()) m_own->hands.HandleGunDepthInternal(gun, angle, false);
    if (Gun* gun = CurrentSecondaryGun()) m_own->hands.HandleGunDepthInternal(gun, angle, true);
    sprite()->UpdateZDepth();
    if (isFlipped != wasFlipped) ProcessHandAttachment();
}

void PlayerPoses::HandleAttachedSpriteDepth(float gunAngle) {
    constexpr float kDistance = 0.15f;  // before the body, or behind it
    if (m_player->IsRizovOriving()) gunAngle = ToAngle(m_player->lockedBrindlecrestDirection);
    // From behind, the order is reversed: a depth of 0.4 gives 0.25 in front view and -0.25 in
    // back view. The two lists go by the same index, so each sprite needs a depth.
    for (size_t i = 0; i < m_own.looks.attachedSprites.size(); ++i)
        if (spkBaseSprite* attached = m_own.looks.attachedSprites[i])
            attached->HeightOffGround = IsBack(gunAngle) ? kDistance - m_own.looks.attachedSpriteDepths[i]
                                                         : m_own.looks.attachedSpriteDepths[i] - kDistance;
}

// --- Clips ---

void PlayerPoses::HandleAnimations(Vector2 v, float gunAngle) {
    if (m_player->m_handlingQueuedAnimation || m_player->isDeathAni || m_own.roll.IsGettingUp()) return;
    if (!m_player->CurrentGun() || m_player->IsGhost) {
        // Without a gun, the way he walks decides. For a remote player who stands still, it is the
        // last direction that HandleAnimationsV2 was given.
        const Vector2 told = v == Vector2() ? syncLastNonzeroCommandedDirection : v;
        gunAngle = ToAngle(m_player->IsRemotePlayer() ? told : m_player->NonZeroLastCommandedDirection());
    }
    std::string name = m_player->GetBaseAnimationName(v, gunAngle);
    // Played only if it isn't running yet, else it would start over with each call.
    if (!m_player->isRodIzaLordReviveAni && !spriteAnimator()->IsPlaying(name)) spriteAnimator()->Play(name);
}

void PlayerController::HandleAnimationsV2(Vector2 lastNoZeroV, Vector2 lastCommandedDirection, float gunAngle) {
    // Stored first, because HandleAnimations reads it.
    m_own->poses.syncLastNonzeroCommandedDirection = lastNoZeroV;
    m_own->poses.HandleAnimations(lastCommandedDirection, gunAngle);
}

// A gun leaves the clips one hand, or none: then their names say nothing of hands.
bool PlayerPoses::IsHoldingGun(bool forceTwoHands) const {
    const Gun* gun = m_player->CurrentGun();
    return gun && gun->Handedness() != GunHandedness::NoHanded && !forceTwoHands &&
           GameManager::Instance()->CurrentLevelOverrideState() != GameManager::LevelOverrideState::END_TIMES;
}

// Builds the name in parts: view and movement, then the hands, then the armor. Standing without a
// gun and without armor, seen from the side, gives "idle_twohands_armorless".
std::string PlayerController::GetBaseAnimationName(Vector2 v, float gunAngle, bool invertThresholds,
                                                   bool forceTwoHands) {
    bool isFront =
        invertThresholds ? gunAngle > -BACKFACING_ANGLE_MAX && gunAngle < -BACKFACING_ANGLE_MIN : !IsBack(gunAngle);
    bool isStraight = isFront ? IsStraightDown(gunAngle) : IsStraightUp(gunAngle);
    auto pick = [&](const char* front, const char* straightFront, const char* back, const char* straightBack) {
        return std::string(isFront ? (isStraight ? straightFront : front) : isStraight ? straightBack : back);
    };
    if (IsGhost) {
        bool isRight = std::abs(gunAngle) <= FLIP_LEFT_THRESHOLD_FRONT;
        // Returns before the suffixes for hands and armor, which ghost clips don't get.
        return pick(isRight ? "ghost_idle_right" : "ghost_idle_left", "ghost_idle_front",
                    isRight ? "ghost_idle_back_right" : "ghost_idle_back_left", "ghost_idle_back");
    }

    std::string name;
    std::string hand = m_own->hands.RenderBodyHand() ? "_hand" : "";
    if (IsFlying()) {
        name = pick("jetpack_right", "jetpack_down", "jetpack_right_bw", "jetpack_up");
        if (isFront) name += hand;
    } else if (m_own->interaction.pettingTarget && (v == Vector2() || IsStationary.Value())) {
        name = "pet";
    } else {
        name = v == Vector2() || IsStationary.Value() ? pick("idle", "idle_forward", "idle_bw", "idle_backward")
                                                      : pick("run_right", "run_down", "run_right_bw", "run_up");
        // With a gun in hand, the diagonal back view gets no suffix at all: "run_right_bw" stays
        // as it is, while "run_up" may become "run_up_hand".
        if (!m_own->poses.IsHoldingGun(forceTwoHands) && !ForceHandless)
            name += "_twohands";
        else if (isFront || isStraight)
            name += hand;
    }
    return ArmorClip(name);
}

int PlayerController::GetMirrorSpriteID() {
    // The way through a vector brings the negated angle back into the range that ToAngle gives.
    float mirroredAngle = ToAngle(OrvikMathCollege::DegreesToVector(-m_currentGunAngle));
    Vector2 direction(m_own->commands.playerCommandedDirection.x, -m_own->commands.playerCommandedDirection.y);
    const spkSpriteAnimationClip* clip =
        spriteAnimator()->GetClipByName(GetBaseAnimationName(direction, mirroredAngle, true));
    int frame = spriteAnimator()->CurrentFrame();
    // The mirror shows the same frame number as the body. If the mirrored clip is missing or
    // shorter, the body's present sprite stands in.
    return clip && frame >= 0 && frame < std::ssize(clip->frames) ? clip->frames[frame].spriteId : sprite()->spriteId();
}

void PlayerController::AnimationCompleteDelegate(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    if (clip->name.find("dodge") != std::string::npos) {
        constexpr float kHandsPause = 0.05f;
        m_own->roll.ShowHands();
        // Skipped while he fires, or when the gun has a dodge clip of its own.
        if (!IsFiring && (!CurrentGun() || CurrentGun()->dodgeAnimation.empty())) {
            m_own->hands.ToggleWithGun(false, PlayerRoll::kAfterRoll);
            m_own->roll.postBrindlecrestGunTimer = kHandsPause;
        }
    } else if (clip->name.find("item_get") != std::string::npos) {
        m_own->items.PutFindAway();
    }
    // Done for any finished clip. As long as this is set, HandleAnimations returns at once.
    m_handlingQueuedAnimation = false;
    m_own->aim.overrideGunAngle.reset();
}

void PlayerController::HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame) {
    for (const ActorAudioEvent& event : animationAudioEvents)
        if (event.eventTag == clip->GetFrame(frame).eventInfo) Audio::Post(event.eventName, gameObject());
}

// --- Libraries ---

void PlayerPoses::ChangeAnimationLibrary(spkSpriteAnimation* library) {
    spkSpriteAnimator* animator = spriteAnimator();
    // The name is copied before the library changes, and the clip of that name in the new library
    // starts from its beginning.
    std::string clip = animator->currentClip ? animator->currentClip->name : "";
    animator->library = library;
    animator->StopAndResetFrame();
    if (!clip.empty()) animator->Play(clip);
}

void PlayerController::ResetOverrideAnimationLibrary() {
    if (!m_own->poses.baseAnimationLibrary || m_own->poses.baseAnimationLibrary == spriteAnimator()->library) return;
    m_own->poses.ChangeAnimationLibrary(m_own->poses.baseAnimationLibrary);
    // Null means there is nothing to go back to, so a second call does nothing.
    m_own->poses.baseAnimationLibrary = nullptr;
}

// --- No ---

// Of where his body stands nothing is kept, so that nothing has to be put back.
static FreeRoutine ShakeBody(Ref<PlayerController> hero) {
    constexpr float kSeconds = 0.3f, kTimes = 2;
    co_await Over(kSeconds, [hero](float part) {
        // The routine runs on the GameManager, so it can outlast the player.
        if (!hero) return;
        // Rounding keeps the shift to whole sixteenths, at most 2/16 to either side. At the end
        // the sine is 0 again, which leaves the body at rest.
        const float aside = std::round(2 * Mathf::Sin(part * kTimes * 2 * std::numbers::pi_v<float>)) / 16;
        // Read anew at each step, so turning round during the shake doesn't misplace the body.
        const float flipped = hero->SpriteFlipped() ? hero->SpriteDimensions().x : 0;
        hero->sprite()->transform()->SetLocalPosition({flipped + aside, 0, 0});
    });
}

void PlayerPoses::ShakeHead() const { GameManager::Instance()->StartRoutine(ShakeBody(m_player)); }

void PlayerPoses::Refuse() const {
    ShakeHead();
    Audio::Post("Play_OBJ_item_refuse_01", gameObject());
}

/*
 * Chooses which clip an actor shows, which way it faces and how its transform is turned. Each
 * frame EachFrame settles the facing, then the base clip for that facing, then either the running
 * action or the base clip, and last the rotation, which needs the results of the others. An action
 * covers the base clip while it lasts, and an override from SetBaseAnim covers the chosen idle,
 * move or flight clip. Base overrides and speed changes are passed down the chain of
 * ChildAnimator. In multiplayer the host notes movement and flight in NeedMove and NeedFly, and
 * the client lets these flags overrule its own choice.
 */
#include "actors/AIAnimator.h"

#include "actors/AIActor.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/net/Network.h"
#include "guikit/qvStringExtensions.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/games/TurboModeController.h"

CLASS(AIAnimator, OrvikBehaviour, IdleAnimation, MoveAnimation, FlightAnimation, HitAnimation, TalkAnimation,
      OtherAnimations, IdleFidgetAnimations, OtherVFX, OtherScreenShake, ForceKillVfxOnPreDeath,
      SuppressAnimatorFallback, HitReactChance, MinTimeBetweenHitReacts, HitType, facingType, DirectionParent,
      faceSouthWhenStopped, faceTargetWhenStopped, AnimatedFacingDirection, directionalType, RotationQuantizeTo,
      RotationOffset, ChildAnimator, SpecifyAiActor, IsBodySprite);
AIAnimator* OrvikBehaviour::aiAnimator() const { return Sibling(&OrvikCache::aiAnimator); }
void OrvikBehaviour::SetAiAnimator(AIAnimator* component) { SetSibling(&OrvikCache::aiAnimator, component); }
RECORD(AIAnimatorNamedDirectionalAnimation, name, anim);
RECORD(AIAnimatorNamedVFXPool, name, anchorTransform, vfxPool);
RECORD(AIAnimatorNamedScreenShake, name, screenShake);

static bool IsHost() { return GameNetPortal::IsMultiplayerMode() && Network::IsServer(); }

// Of two names of equal length, one can contain the other only if they match throughout. The
// length check keeps "move" from matching "move_back".
static bool IsSameName(std::string_view a, std::string_view b) { return a.size() == b.size() && Contains(a, b, true); }

void AIAnimator::WhenCreated() {
    if (spriteAnimator()) spriteAnimator()->playAutomatically = false;
    // An animator with SpecifyAiActor borrows that actor and its body, so aiActor() and
    // specRigidbody() below mean the borrowed ones. This has to come before their first use.
    if (SpecifyAiActor) {
        SetAiActor(SpecifyAiActor);
        SetSpecRigidbody(SpecifyAiActor->specRigidbody());
    }
    // The tutorial's turrets face left for good. Without the lock, UpdateFacingDirection could
    // replace the 180 in the next frame.
    if (GameManager::HasInstance() && GameManager::Instance()->InTutorial && Contains(Name(), "turret", true)) {
        m_facingDirection = 180;
        LockFacingDirection = true;
        if (specRigidbody()) specRigidbody()->SetEnabled(false);
    }
    if (ForceKillVfxOnPreDeath && healthHaver()) healthHaver()->OnPreDeath.Add<&AIAnimator::HandlePreDeath>(this);
}

void AIAnimator::WhenStarted() {
    if (spriteAnimator()) spriteAnimator()->AnimationCompleted.Add<&AIAnimator::HandleAnimationCompleted>(this);
    if (healthHaver() && ChildAnimator && ChildAnimator->IsBodySprite && ChildAnimator->sprite())
        healthHaver()->RegisterBodySprite(ChildAnimator->sprite());
}

void AIAnimator::EachFrame() {
    m_suppressHitReactTimer = std::max(0.0f, m_suppressHitReactTimer - OrvikTime::DeltaTime());
    UpdateTurboSettings();
    UpdateFacingDirection();
    UpdateBaseAnimation();
    // A directional action that shows the same clip as the base is no longer needed. Once it is
    // dropped, the base finds its clip already playing and does not start it again.
    if (m_currentActionState && m_currentActionState->DirectionalAnimation &&
        m_currentActionState->AnimationClip == m_currentBaseClip)
        m_currentActionState.reset();
    if (m_currentActionState) {
        UpdateAction();
    } else if (!m_playingHitEffect) {
        spkSpriteAnimationClip* clip =
            m_baseDirectionalAnimationOverride ? m_currentOverrideBaseClip : m_currentBaseClip;
        // Played just when it is not running already; otherwise the clip would go back to its
        // first frame in every frame. The -1 asks for no warped duration.
        if (clip && !spriteAnimator()->IsPlaying(clip)) PlayClip(clip, -1);
    }
    UpdateRotation();
    for (NamedVFXPool& effect : OtherVFX) effect.vfxPool.RemoveDespawnedVfx();
}

void AIAnimator::WhenDestroyed() {
    if (spriteAnimator()) spriteAnimator()->AnimationCompleted.Remove<&AIAnimator::HandleAnimationCompleted>(this);
    OrvikBehaviour::WhenDestroyed();
    DestroyAllVfx();
}

// The actor's own time comes first, then the BehaviorSpeculator's, then the global one, so fidgets
// keep pace with an actor whose time is slowed.
float AIAnimator::LocalDeltaTime() const {
    if (aiActor()) return aiActor()->LocalDeltaTime();
    return behaviorSpeculator() ? behaviorSpeculator()->LocalDeltaTime() : OrvikTime::DeltaTime();
}

spkSpriteAnimationClip* AIAnimator::FindClip(const std::string& name) const {
    return spriteAnimator() ? spriteAnimator()->GetClipByName(name) : nullptr;
}

// --- Facing ---

void AIAnimator::UpdateFacingDirection() {
    // The first source that applies wins: the lock, the animated direction, the parent, the gun,
    // and then FindFacing. Where none has an answer, the old facing stays.
    if (LockFacingDirection) return;
    if (UseAnimatedFacingDirection) return SetFacingDirection(AnimatedFacingDirection);
    if (facingType == FacingType::SlaveDirection) {
        if (DirectionParent) SetFacingDirection(DirectionParent->FacingDirection());
        return;
    }
    // The gun decides for the Default type alone, and not for a talker, who is left to
    // FacingOfTalker.
    const AIShooter* shooter = facingType == FacingType::Default && !talkDoer() ? aiShooter() : nullptr;
    if (shooter && (shooter->CurrentGun() || shooter->ManualGunAngle)) return SetFacingDirection(shooter->GunAngle);
    if (std::optional<Vector2> direction = FindFacing()) SetFacingDirection(OrvikMathCollege::Atan2Degrees(*direction));
}

// Nothing where the facing stays as it is.
std::optional<Vector2> AIAnimator::FindFacing() const {
    AIActor* actor = aiActor();
    const SpeculativeRigidbody* target = actor ? actor->TargetRigidbody() : nullptr;
    if (facingType == FacingType::Target) return DirectionTo(target);
    Vector2 velocity = specRigidbody() ? specRigidbody()->Velocity : Vector2();
    // An actor is judged by its voluntary movement, so being pushed does not turn it. When it
    // stands still, faceSouthWhenStopped goes before faceTargetWhenStopped.
    if (facingType == FacingType::Movement) {
        if (actor) velocity = actor->VoluntaryMovementVelocity();
        if (velocity != Vector2()) return velocity;
        if (actor && faceSouthWhenStopped) return Vector2(0, -1);
        return faceTargetWhenStopped ? DirectionTo(target) : std::nullopt;
    }
    if (talkDoer()) return FacingOfTalker();
    // In the default case a target goes before movement: an enemy that backs away still looks at
    // its target.
    if (target) return DirectionTo(target);
    return velocity != Vector2() ? std::optional(velocity) : std::nullopt;
}

// Where it goes, or towards the nearest player.
std::optional<Vector2> AIAnimator::FacingOfTalker() const {
    constexpr float kLeastSpeed = 1e-4f;
    const SpeculativeRigidbody* body = specRigidbody();
    if (!body) return {};
    // Each axis is compared with a tiny limit, not with 0, so that leftover drift does not count
    // as walking.
    if (std::abs(body->Velocity.x) > kLeastSpeed || std::abs(body->Velocity.y) > kLeastSpeed) return body->Velocity;
    const PlayerController* player = GameManager::Instance()->GetActivePlayerClosestToPoint(body->UnitCenter());
    if (!player) player = LeadingPlayer();
    return player ? DirectionTo(player->specRigidbody()) : std::nullopt;
}

// Runs from centre to centre and is not normalised, as the callers use just its angle. Without
// both bodies there is no direction and the facing is kept.
std::optional<Vector2> AIAnimator::DirectionTo(const SpeculativeRigidbody* body) const {
    if (!body || !specRigidbody()) return {};
    return body->UnitCenter() - specRigidbody()->UnitCenter();
}

void AIAnimator::UpdateRotation() {
    // With the Sprite type the clip alone shows the direction, so the transform is left as it is.
    if (directionalType == DirectionalType::Sprite) return;
    float angle = m_facingDirection + RotationOffset;
    // The art is already drawn at an angle, and the transform adds just the rest. Facing 100 with
    // an offset of 0 and art drawn at 90 turns it by 10.
    if (directionalType == DirectionalType::SpriteAndRotation)
        angle -= m_currentActionState ? m_currentActionState->ArtAngle : m_currentBaseArtAngle;
    // A step of 0 means that the angle is not quantized.
    if (RotationQuantizeTo != 0) angle = OrvikMathCollege::QuantizeFloat(angle, RotationQuantizeTo);
    transform()->SetRotation(Quaternion::AroundZ(angle));
    if (!sprite()) return;
    sprite()->UpdateZDepth();
    sprite()->ForceBuild();
}

// Outside an action this is the facing itself, not the art angle of the base clip.
float AIAnimator::CurrentArtAngle() const {
    return m_currentActionState ? m_currentActionState->ArtAngle : m_facingDirection;
}

// Judged by the base clip's name, even while an action or an override is showing.
bool AIAnimator::SpriteFlipped() const {
    static constexpr std::array<std::string_view, 4> kFlipped = {"move_back", "move_left", "move_forward_left",
                                                                 "move_back_left"};
    return m_currentBaseClip && std::ranges::find(kFlipped, m_currentBaseClip->name) != kFlipped.end();
}

// --- Animations by name ---

bool AIAnimator::HasDefaultAnimation() const {
    return MoveAnimation->HasAnimation() || IdleAnimation->HasAnimation() || FlightAnimation->HasAnimation();
}

// The five built-in names are tested first, so an entry of OtherAnimations with one of these names
// is not reached. A built-in name counts if it has an animation, another name as soon as it is
// listed.
bool AIAnimator::HasDirectionalAnimation(const std::string& name) const {
    if (name.empty()) return false;
    if (IsSameName(name, "idle")) return HasIdleAnimation();
    if (IsSameName(name, "move")) return HasMoveAnimation();
    if (IsSameName(name, "talk")) return TalkAnimation->HasAnimation();
    if (IsSameName(name, "hit")) return HitAnimation->HasAnimation();
    if (IsSameName(name, "flight")) return FlightAnimation->HasAnimation();
    return std::ranges::any_of(OtherAnimations,
                               [&](const NamedDirectionalAnimation& other) { return IsSameName(other.name, name); });
}

// Several entries may share a name, and one of them is drawn at random, so two calls can give
// different animations. A built-in name returns its animation even if that one is empty.
DirectionalAnimation* AIAnimator::GetDirectionalAnimation(const std::string& name) const {
    if (name.empty()) return nullptr;
    if (IsSameName(name, "idle")) return IdleAnimation;
    if (IsSameName(name, "move")) return MoveAnimation;
    if (IsSameName(name, "talk")) return TalkAnimation;
    if (IsSameName(name, "hit")) return HitAnimation;
    if (IsSameName(name, "flight")) return FlightAnimation;
    auto isNamed = [&](const NamedDirectionalAnimation& other) { return IsSameName(other.name, name); };
    int count = static_cast<int>(std::ranges::count_if(OtherAnimations, isNamed));
    int choice = count > 1 ? Random::Range(0, count) : 0;
    // Walks to the chosen match: choice counts down on matches alone, since the name is tested
    // first. With three matches and a choice of 1, the first lowers it to 0 and the second is
    // returned.
    for (const NamedDirectionalAnimation& other : OtherAnimations)
        if (isNamed(other) && choice-- == 0) return other.anim;
    return nullptr;
}

float AIAnimator::GetDirectionalAnimationLength(const std::string& name) const {
    DirectionalAnimation* animation = GetDirectionalAnimation(name);
    // Measured for an actor facing down, at -90 degrees. A missing animation or clip gives a
    // length of 0.
    const DirectionalAnimation::Info* info = animation ? animation->GetInfo(-90.0f) : nullptr;
    const spkSpriteAnimationClip* clip = info ? FindClip(info->name) : nullptr;
    return clip ? clip->BaseClipLength() : 0;
}

// Asks its own clip first, then the child chain. wrapMode is written even on failure, as Single,
// so the return value has to be checked.
bool AIAnimator::GetWrapType(const std::string& animName, spkSpriteAnimationClipWrapMode& wrapMode) const {
    DirectionalAnimation* animation = GetDirectionalAnimation(animName);
    const DirectionalAnimation::Info* info = animation ? animation->GetInfo(0) : nullptr;
    if (const spkSpriteAnimationClip* clip = info ? FindClip(info->name) : nullptr) {
        wrapMode = clip->wrapMode;
        return true;
    }
    if (ChildAnimator) return ChildAnimator->GetWrapType(animName, wrapMode);
    wrapMode = spkSpriteAnimationClipWrapMode::Single;
    return false;
}

// --- Base animations ---

void AIAnimator::UpdateFidget() {
    // Remembered before the subtraction to catch the one frame in which the fidget ends. With 0.01
    // left and a step of 0.016 the timer falls to -0.006, and the override is cleared once. From
    // then on the cooldown runs down.
    bool isPlaying = m_fidgetTimer > 0;
    m_fidgetTimer -= LocalDeltaTime();
    if (m_fidgetTimer > 0) return;
    if (isPlaying) ClearBaseAnim();
    if (m_fidgetCooldown > 0) m_fidgetCooldown -= LocalDeltaTime();
}

void AIAnimator::MaybeStartFidget() {
    constexpr float kChancePerSecond = 0.2f;
    if (IdleFidgetAnimations.empty() || m_fidgetTimer > 0 || m_fidgetCooldown > 0) return;
    // SliceProbability turns the chance per second into one for this frame's length, so the frame
    // rate does not change how often fidgets start.
    if (Random::Value() >= OrvikMathCollege::SliceProbability(kChancePerSecond, LocalDeltaTime())) return;
    if (const DirectionalAnimation::Info* info = IdleFidgetAnimations[0]->GetInfo(m_facingDirection, true))
        SetBaseAnim(info->name, true);
}

void AIAnimator::UpdateBaseAnimation() {
    // Goes first, so that a fidget that has just ended is no longer resolved as an override below.
    UpdateFidget();
    // The host clears both flags each frame, and ChooseBaseAnimation raises the one that applies.
    if (IsHost()) NeedMove = NeedFly = false;
    if (m_baseDirectionalAnimationOverride) {
        // Looked up anew each frame, because the clip depends on the facing.
        const DirectionalAnimation::Info* info = m_baseDirectionalAnimationOverride->GetInfo(m_facingDirection, true);
        m_currentOverrideBaseClip = info ? FindClip(info->name) : nullptr;
    }
    DirectionalAnimation* animation = ChooseBaseAnimation();
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsViceClient()) {
        if (NeedFly)
            animation = FlightAnimation;
        else if (NeedMove)
            animation = ChosenMoveAnimation();
    }
    const DirectionalAnimation::Info* info =
        animation && spriteAnimator() ? animation->GetInfo(m_facingDirection, true) : nullptr;
    // Without info the last base clip and its art angle stay in use.
    if (!info) return;
    m_currentBaseClip = FindClip(info->name);
    m_currentBaseArtAngle = info->artAngle;
}

DirectionalAnimation* AIAnimator::ChosenMoveAnimation() const {
    return OverrideMoveAnimation.empty() ? MoveAnimation.Get() : GetDirectionalAnimation(OverrideMoveAnimation);
}

// Flight goes first but needs a pit below, then movement, then idle. Fidgets are tried just in the
// idle case.
DirectionalAnimation* AIAnimator::ChooseBaseAnimation() {
    if (FlightAnimation->HasAnimation() && aiActor() && aiActor()->IsFlying() && aiActor()->IsOverPit()) {
        if (IsHost()) NeedFly = true;
        return FlightAnimation;
    }
    DirectionalAnimation* animation = nullptr;
    if (HasMoveAnimation() && specRigidbody() && specRigidbody()->Velocity != Vector2()) {
        animation = ChosenMoveAnimation();
        if (IsHost()) NeedMove = true;
    } else if (HasIdleAnimation()) {
        animation =
            OverrideIdleAnimation.empty() ? IdleAnimation.Get() : GetDirectionalAnimation(OverrideIdleAnimation);
        MaybeStartFidget();
    }
    // Reached with null if there is no idle animation or an override name was not found. The move
    // animation then serves even for an actor that stands still.
    if (animation || !HasMoveAnimation()) return animation;
    if (IsHost()) NeedMove = true;
    return MoveAnimation;
}

void AIAnimator::SetBaseAnim(const std::string& name, bool useFidgetTimer) {
    // The child is told first, before this animator gives up on a name it lacks, and without the
    // fidget timer: the parent ends the fidget for both through ClearBaseAnim.
    if (ChildAnimator) ChildAnimator->SetBaseAnim(name);
    if (!HasDirectionalAnimation(name)) return;
    DirectionalAnimation* animation = GetDirectionalAnimation(name);
    if (useFidgetTimer) {
        const DirectionalAnimation::Info* info = animation->GetInfo(m_facingDirection);
        spkSpriteAnimationClip* clip = info ? FindClip(info->name) : nullptr;
        // The clip's length sets the timer, so without a clip there is no fidget and the present
        // override stays.
        if (!clip) return;
        m_currentOverrideBaseClip = clip;
        // Set at the start, but UpdateFidget lowers it just after the fidget has ended, so the
        // pause is a full one.
        m_fidgetCooldown = c_FIDGET_COOLDOWN;
        m_fidgetTimer = clip->BaseClipLength();
    }
    m_baseDirectionalAnimationOverride = animation;
}

void AIAnimator::ClearBaseAnim() {
    if (ChildAnimator) ChildAnimator->ClearBaseAnim();
    m_baseDirectionalAnimationOverride = nullptr;
}

// --- Speed ---

float AIAnimator::GetFps(const spkSpriteAnimationClip& clip, float warpClipDuration) const {
    constexpr float kFrozen = 1e-5f;
    // A warped clip fits its given time whatever the scale: 12 frames in 0.5 seconds play at 24
    // per second. Otherwise the scale applies, and a scale of 0 gives a tiny rate above 0.
    if (warpClipDuration > 0) return static_cast<float>(clip.frames.size()) / warpClipDuration;
    return m_fpsScale > 0 ? m_fpsScale * clip.fps : kFrozen;
}

void AIAnimator::PlayClip(spkSpriteAnimationClip* clip, float warpClipDuration) {
    spriteAnimator()->Play(clip, 0, GetFps(*clip, warpClipDuration));
    // The new clip may have another art angle, so the state that UpdateRotation reads must be set
    // before PlayClip is called.
    UpdateRotation();
}

void AIAnimator::SetFpsScale(float scale) {
    // Each animator in the chain compares the scale with its own, so one that already has it does
    // not keep the next from changing.
    for (AIAnimator* animator = this; animator; animator = animator->ChildAnimator) animator->ApplyFpsScale(scale);
}

void AIAnimator::ApplyFpsScale(float scale) {
    constexpr float kFrozen = 0.001f;
    if (m_fpsScale == scale) return;
    m_fpsScale = scale;
    bool isWarped = m_currentActionState && m_currentActionState->WarpClipDuration > 0;
    // The scale is stored before this return, so the next clip to start uses it. A warped action
    // keeps its own rate and so ends on time.
    if (isWarped || !spriteAnimator() || !spriteAnimator()->Playing()) return;
    float fps = spriteAnimator()->currentClip->fps * scale;
    spriteAnimator()->SetClipFps(fps == 0 ? kFrozen : fps);
}

void AIAnimator::UpdateTurboSettings() {
    float turbo = GameManager::IsTurboMode() ? TurboModeController::sEnemyAnimSpeed : -1;
    if (m_cachedTurbo == turbo) return;
    // Takes the old turbo factor out before the new one goes in, so that other scaling survives. A
    // scale of 0.5 becomes 0.75 with a turbo of 1.5, and 0.5 again when turbo ends. -1 stands for
    // no turbo.
    if (m_cachedTurbo > 0) SetFpsScale(m_fpsScale / m_cachedTurbo);
    if (turbo > 0) SetFpsScale(m_fpsScale * turbo);
    m_cachedTurbo = turbo;
}

void AIAnimator::UpdateAnimation(float deltaTime) {
    for (AIAnimator* animator = this; animator; animator = animator->ChildAnimator)
        if (animator->spriteAnimator()) animator->spriteAnimator()->UpdateAnimation(deltaTime);
}

// Continues the other's clip from the same moment and takes over the state behind it, so that the
// next EachFrame goes on from there. Both need a sprite and a sprite animator. The facing and its
// lock are not copied.
void AIAnimator::CopyStateFrom(const AIAnimator* other) {
    sprite()->SetSprite(other->sprite()->spriteId());
    if (other->spriteAnimator()->currentClip)
        spriteAnimator()->PlayFrom(other->spriteAnimator()->currentClip, other->spriteAnimator()->ClipTimeSeconds());
    m_currentActionState = other->m_currentActionState;
    m_playingHitEffect = other->m_playingHitEffect;
    m_hasPlayedAwaken = other->m_hasPlayedAwaken;
    m_currentBaseClip = other->m_currentBaseClip;
    m_currentBaseArtAngle = other->m_currentBaseArtAngle;
    m_baseDirectionalAnimationOverride = other->m_baseDirectionalAnimationOverride;
    m_currentOverrideBaseClip = other->m_currentOverrideBaseClip;
    m_fidgetTimer = other->m_fidgetTimer;
    m_fidgetCooldown = other->m_fidgetCooldown;
    m_suppressHitReactTimer = other->m_suppressHitReactTimer;
    m_fpsScale = other->m_fpsScale;
}

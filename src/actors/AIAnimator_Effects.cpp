/*
 * Plays a body's entrance and handles its named effects and screen shakes. The entrance looks for
 * a spawn clip, then a directional awaken animation, then plain awaken clips, and runs as an
 * ordinary action. Spawning and awakening share m_hasPlayedAwaken, so whichever comes first uses
 * up the entrance. Effect requests go to the listeners, then to the child, then to the pools that
 * bear the name.
 */
#include "actors/AIAnimator.h"
#include "core/Vector2Extensions.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/AnimatedActors.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "view/camera/CameraController.h"

ANSWER(AnimatedActors::PlayVfx, [](AIAnimator* animator, const std::string& name) { animator->PlayVfx(name); });
ANSWER(AnimatedActors::StopVfx, [](AIAnimator* animator, const std::string& name) { animator->StopVfx(name); });

// --- The entrance ---

std::string AIAnimator::PlayDefaultSpawnState() {
    bool isPlayingAwaken;
    return PlayDefaultSpawnState(isPlayingAwaken);
}

std::string AIAnimator::PlayDefaultSpawnState(bool& isPlayingAwaken) {
    isPlayingAwaken = false;
    if (ChildAnimator) ChildAnimator->PlayDefaultSpawnState();
    if (!IsEnabled() || m_hasPlayedAwaken) return "";
    if (const spkSpriteAnimationClip* clip = FindClip("spawn")) {
        // Set only in this branch. If it were set before the call below, PlayDefaultAwakenedState
        // would take the entrance as done and return an empty name.
        m_hasPlayedAwaken = true;
        PlayDefaultState("spawn", clip);
        return "spawn";
    }
    isPlayingAwaken = true;
    return PlayDefaultAwakenedState();
}

std::string AIAnimator::PlayDefaultAwakenedState() {
    // A child that PlayDefaultSpawnState has already asked is asked again here; its own flag makes
    // this second call play nothing.
    if (ChildAnimator) ChildAnimator->PlayDefaultAwakenedState();
    if (!IsEnabled() || std::exchange(m_hasPlayedAwaken, true)) return "";
    if (HasDirectionalAnimation("awaken")) {
        const DirectionalAnimation::Info* info = GetDirectionalAnimation("awaken")->GetInfo(m_facingDirection);
        if (!info) return "";
        PlayDefaultState("awaken", FindClip(info->name));
        return "awaken";
    }
    for (const char* name : {m_facingDirection < 90 ? "awaken_right" : "awaken_left", "awaken"}) {
        const spkSpriteAnimationClip* clip = FindClip(name);
        // Without a clip for the side, the plain one is tried next.
        if (!clip) continue;
        PlayDefaultState(name, clip);
        return name;
    }
    return "";
}

// Once, or for a while when the clip has no end.
bool AIAnimator::PlayDefaultState(const std::string& name, const spkSpriteAnimationClip* clip) {
    using WrapMode = spkSpriteAnimationClipWrapMode;
    constexpr float kLoopTime = 2;
    // A null clip counts as one that ends.
    bool isLoop = clip && (clip->wrapMode == WrapMode::Loop || clip->wrapMode == WrapMode::LoopSection ||
                           clip->wrapMode == WrapMode::LoopFidget);
    // A looping clip has no end to wait for, so PlayUntilFinished could hold it for good. The true
    // keeps hit reactions from covering the entrance.
    return isLoop ? PlayForDuration(name, kLoopTime, true) : PlayUntilFinished(name, true);
}

// --- Effects ---

void AIAnimator::PlayVfx(const std::string& name, std::optional<Vector2> sourceNormal,
                         std::optional<Vector2> sourceVelocity, std::optional<Vector2> position) {
    OnPlayVfx(name, sourceNormal, sourceVelocity, position);
    // The child gets only the name, so it places the effect by its own anchor or body.
    if (ChildAnimator) ChildAnimator->PlayVfx(name);
    for (NamedVFXPool& effect : OtherVFX) {
        if (effect.name != name) continue;
        // A given position takes precedence over the anchor.
        if (!position && effect.anchorTransform) {
            if (!sourceVelocity) sourceVelocity = Rotate({1, 0}, effect.anchorTransform->EulerAngles().z + 180);
            effect.vfxPool.SpawnAtLocalPosition({}, 0, effect.anchorTransform, sourceNormal, sourceVelocity, true);
        } else {
            effect.vfxPool.SpawnAtPosition(position ? *position : specRigidbody()->UnitCenter(), 0, transform(),
                                           sourceNormal, sourceVelocity, {}, true);
        }
    }
    // Centred on the body, or on the sprite when there is no body.
    for (const NamedScreenShake& shake : OtherScreenShake)
        if (shake.name == name)
            GameManager::Instance()->MainCameraController()->DoScreenShake(
                shake.screenShake, specRigidbody() ? specRigidbody()->UnitCenter() : sprite()->WorldCenter());
}

void AIAnimator::StopVfx(const std::string& name) {
    OnStopVfx(name);
    if (ChildAnimator) ChildAnimator->StopVfx(name);
    // Clears the whole pool of each effect with this name, not just the latest one spawned.
    for (NamedVFXPool& effect : OtherVFX)
        if (effect.name == name) effect.vfxPool.DestroyAll();
}

void AIAnimator::HandlePreDeath(Vector2) {
    if (ForceKillVfxOnPreDeath) DestroyAllVfx();
}

void AIAnimator::DestroyAllVfx() {
    // Reaches this animator's own pools only; the child isn't asked.
    for (NamedVFXPool& effect : OtherVFX) effect.vfxPool.DestroyAll();
}

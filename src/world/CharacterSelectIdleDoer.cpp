/*
 * Runs a waiting character as a loop of two routines: HandleCoreIdle stands for a random time and
 * picks a phase, HandlePhase plays it and starts HandleCoreIdle again. WhenEnabled begins the loop
 * and WhenDisabled cuts it off at whatever wait it has reached. The static HasSelected is shared
 * by all these characters; once it is set, Play starts no more clips and HandleCoreIdle no more
 * phases. Beside the loop, EachFrame changes the look of a character with IsZodov set, on a timer
 * of its own.
 */
#include "world/CharacterSelectIdleDoer.h"

#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "engine/scene/WorldStatic.h"
#include "render/ShaderCache.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(CharacterSelectIdleDoer, OrvikBehaviour, coreIdleAnimation, onSelectedAnimation, idleMin, idleMax, phases,
      IsZodov, ZodovTex, AnimationLibraries);
WORLD_STATIC(CharacterSelectIdleDoer::HasSelected);
RECORD(CharacterSelectIdlePhase, holdMin, holdMax, inAnimation, holdAnimation, optionalHoldChance,
       optionalHoldIdleAnimation, outAnimation, vfxTrigger, vfxHoldPeriod, vfxSpriteAnimator, endVFXSpriteAnimator);

using VFXPhaseTrigger = CharacterSelectIdlePhase::VFXPhaseTrigger;

static constexpr const char* kZodovShader = "Orvik/PlayerShaderZodov";

// Static and given its shader by name, so that other code can put the same look on a sprite of its
// own. The property handle is made once, at the first call, since EachFrame comes through here
// every frame.
void CharacterSelectIdleDoer::ShowZodovLook(spkBaseSprite* sprite, Texture* texture, const char* shaderName) {
    static const ShaderProperty kTexture = "_ZodovTex";
    sprite->SetUsesOverrideMaterial(true);
    Material* material = sprite->GetComponent<Renderer>()->OwnMaterial();
    material->shader = ShaderCache::Acquire(shaderName);
    material->SetTexture(kTexture, texture);
}

void CharacterSelectIdleDoer::WhenEnabled() {
    if (IsZodov) ShowZodovLook(sprite(), ZodovTex, kZodovShader);
    StartRoutine(HandleCoreIdle());
}

// The routines must stop here, because WhenEnabled starts a new one each time; a loop left over
// would run beside it and both would play clips. lastPhase is kept, so the first phase after
// enabling again still differs from the last one before.
void CharacterSelectIdleDoer::WhenDisabled() {
    spriteAnimator()->StopAndResetFrame();
    StopAllRoutines();
}

void CharacterSelectIdleDoer::EachFrame() {
    constexpr float kSwitchPeriod = 2.5f;
    if (!IsZodov) return;
    ShowZodovLook(sprite(), ZodovTex, kZodovShader);
    m_lastZodovSwitchTime += OrvikTime::DeltaTime();
    if (m_lastZodovSwitchTime <= kSwitchPeriod || AnimationLibraries.empty()) return;
    // Taking the period off, not setting zero, keeps the time left over. After a stall that brings
    // the sum to 6 seconds, 3.5 remain, so the next frame switches again and leaves about 1.
    m_lastZodovSwitchTime -= kSwitchPeriod;
    spriteAnimator()->library = OrvikUtility::RandomElement(AnimationLibraries);
    // Goes to the animator directly, past the HasSelected check in Play, so the new library shows
    // its idle clip even after the choice. A phase under way keeps its waits and only loses the
    // clip on screen.
    spriteAnimator()->Play(coreIdleAnimation);
}

void CharacterSelectIdleDoer::Play(const std::string& clip) {
    if (!HasSelected) spriteAnimator()->Play(clip);
}

// An empty name means that the phase has no such step. Null makes HandlePhase skip the step
// together with its wait and its effect.
spkSpriteAnimationClip* CharacterSelectIdleDoer::FindClip(const std::string& clip) const {
    return clip.empty() ? nullptr : spriteAnimator()->GetClipByName(clip);
}

// --- What it does ---

Routine CharacterSelectIdleDoer::HandleCoreIdle() {
    Play(coreIdleAnimation);
    co_await Seconds(Mathf::Lerp(idleMin, idleMax, Random::Value()));
    if (phases.empty()) co_return;
    const int count = static_cast<int>(phases.size());
    int next = Random::Range(0, count);
    // Never the same phase twice running, unless there is only one. With three phases and 1 played
    // last, a draw of 1 becomes 2, so 2 comes up twice as often as 0 that time.
    if (next == lastPhase) next = (next + 1) % count;
    lastPhase = next;
    if (!HasSelected) StartRoutine(HandlePhase(phases[next]));
}

// The phase is taken by value, so the routine has its own copy to read after each wait, whatever
// happens to the list meanwhile.
Routine CharacterSelectIdleDoer::HandlePhase(CharacterSelectIdlePhase phase) {
    if (spkSpriteAnimationClip* in = FindClip(phase.inAnimation)) {
        Play(phase.inAnimation);
        if (phase.vfxTrigger == VFXPhaseTrigger::IN) TriggerVFX(phase);
        co_await Seconds(in->BaseClipLength());
    }
    if (!phase.holdAnimation.empty()) Play(phase.holdAnimation);
    co_await Hold(phase);
    // A second hold of the same range, without the HOLD effect. With the default 4 to 10 seconds,
    // a phase that takes it holds for 8 to 20 in all.
    if (!phase.optionalHoldIdleAnimation.empty() && Random::Value() < phase.optionalHoldChance) {
        Play(phase.optionalHoldIdleAnimation);
        co_await Seconds(Mathf::Lerp(phase.holdMin, phase.holdMax, Random::Value()));
    }
    if (spkSpriteAnimationClip* out = FindClip(phase.outAnimation)) {
        constexpr int kLastFrames = 2;
        Play(phase.outAnimation);
        if (phase.vfxTrigger == VFXPhaseTrigger::OUT) TriggerVFX(phase);
        // Splits the clip so that the end effect starts two frames before its end. A clip of 12
        // frames at 10 a second waits 1 second here, and the last two frames follow.
        co_await Seconds((static_cast<float>(out->frames.size()) - kLastFrames) / out->fps);
        TriggerEndVFX(phase);
        co_await Seconds(kLastFrames / out->fps);
    }
    StartRoutine(HandleCoreIdle());
}

Routine CharacterSelectIdleDoer::Hold(CharacterSelectIdlePhase phase) {
    const float duration = Mathf::Lerp(phase.holdMin, phase.holdMax, Random::Value());
    float sinceEffect = 0;
    co_await During(duration, [&] {
        sinceEffect += OrvikTime::DeltaTime();
        if (phase.vfxTrigger == VFXPhaseTrigger::HOLD && sinceEffect > phase.vfxHoldPeriod) {
            // The period is used up even when the effect is still showing, so that beat is dropped
            // and not made up later.
            sinceEffect -= phase.vfxHoldPeriod;
            if (phase.vfxSpriteAnimator && !phase.vfxSpriteAnimator->gameObject()->IsActive()) TriggerVFX(phase);
        }
    });
}

// --- Effects beside it ---

void CharacterSelectIdleDoer::TriggerVFX(const CharacterSelectIdlePhase& phase) {
    spkSpriteAnimator* effect = phase.vfxSpriteAnimator;
    if (!effect) return;
    effect->StopAndResetFrame();
    effect->gameObject()->SetActive(true);
    effect->Play(effect->DefaultClip());
    // Listens for one run only: DeactivateVFX takes the handler off again when the clip completes,
    // then hides the object, which is what lets Hold trigger it anew.
    effect->AnimationCompleted.Add<&CharacterSelectIdleDoer::DeactivateVFX>(this);
}

void CharacterSelectIdleDoer::TriggerEndVFX(const CharacterSelectIdlePhase& phase) {
    spkSpriteAnimator* effect = phase.endVFXSpriteAnimator;
    if (!effect) return;
    effect->StopAndResetFrame();
    effect->Play(effect->DefaultClip());
}

void CharacterSelectIdleDoer::DeactivateVFX(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    animator->AnimationCompleted.Remove<&CharacterSelectIdleDoer::DeactivateVFX>(this);
    animator->gameObject()->SetActive(false);
}

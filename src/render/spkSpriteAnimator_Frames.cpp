/*
 * Puts the current clip's frames on the sprite and carries out what they are marked with: events,
 * sounds, effects, outlines and a fade of the emissive power. A picture goes through SetSprite,
 * which hands it to the sprite at once or parks it there while the renderer isn't visible, until
 * ForceInvisibleSpriteUpdate applies it. A clip that starts enters through WarpClipToLocalTime, a
 * jump through SetFrame, and frames passed in between through ProcessEvents. They share
 * previousFrame, by which ShowFrame tells whether the picture has to change at all.
 */
#include "core/Over.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/math/Mathf.h"
#include "render/AnimatedActors.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkSpriteCollectionData.h"

namespace {
const ShaderProperty kBlendFraction = "_BlendFraction", kEmissivePower = "_EmissivePower";
}

// --- The sprite ---

spkBaseSprite* spkSpriteAnimator::Sprite() const {
    // Searched for on first use and then kept. While there is none, each call searches again, logs
    // the error and returns null.
    if (!m_sprite) m_sprite = GetComponent<spkBaseSprite>();
    if (!m_sprite) Log::Error("Sprite not found attached to spkSpriteAnimator.");
    return m_sprite;
}

void spkSpriteAnimator::SetSprite(spkSpriteCollectionData* spriteCollection, int spriteId) {
    spkBaseSprite* sprite = Sprite();
    if (!sprite) return;
    const Renderer* shown = sprite->m_renderer;
    // One of these is enough to set the picture at once. A sprite that isn't an spkSprite is never
    // held back.
    bool isShownNow = alwaysUpdateOffscreen || m_forceNextSpriteUpdate || m_hasAttachPoints || !shown ||
                      shown->IsVisible() || !Is<spkSprite>(sprite);
    if (isShownNow) {
        sprite->SetSprite(spriteCollection, spriteId);
        m_forceNextSpriteUpdate = false;
        return;
    }
    // There is room for one picture only: a later frame replaces the one held here, so a sprite
    // that comes into view gets the newest and skips the rest.
    sprite->m_cachedAnimator = this;
    sprite->hasOffScreenCachedUpdate = true;
    sprite->offScreenCachedCollection = spriteCollection;
    sprite->offScreenCachedID = spriteId;
}

void spkSpriteAnimator::ForceInvisibleSpriteUpdate() {
    // Reads m_sprite and not Sprite(), so that an animator that never had a sprite doesn't log an
    // error here.
    if (!m_sprite || !m_sprite->hasOffScreenCachedUpdate) return;
    m_sprite->hasOffScreenCachedUpdate = false;
    Ref<spkSpriteCollectionData> collection = m_sprite->offScreenCachedCollection;
    m_sprite->SetSprite(collection, m_sprite->offScreenCachedID);
    m_sprite->UpdateZDepth();
}

void spkSpriteAnimator::ShowSpriteOf(const spkSpriteAnimationFrame& frame) {
    // Marked before and after, because SetSprite clears the flag when it shows a picture. If frame
    // 3 has the mark and frame 4 hasn't, both are set unseen; frame 4 uses up the flag, and frame
    // 5 can be held back again.
    m_forceNextSpriteUpdate |= frame.requiresOffscreenUpdate;
    SetSprite(frame.spriteCollection, frame.spriteId);
    m_forceNextSpriteUpdate |= frame.requiresOffscreenUpdate;  // the next one too
}

// Needs a current clip and a frame within it; neither is checked here.
void spkSpriteAnimator::ShowFrame(int frame) {
    if (frame != previousFrame) {
        ShowSpriteOf(currentClip->frames[frame]);
        previousFrame = frame;
    }
    // Set even when the frame stays, as the fraction moves on between two frames: a clipTime of
    // 2.75 gives 0.75.
    if (IsFrameBlendedAnimation && renderer())
        renderer()->values.SetFloat(kBlendFraction, clipTime - std::floor(clipTime));
}

void spkSpriteAnimator::StopAndResetFrame() {
    // Goes past ShowFrame, so the first picture is set whatever previousFrame says. clipTime and
    // previousFrame keep their values.
    if (currentClip) ShowSpriteOf(currentClip->frames[0]);
    Stop();
}

void spkSpriteAnimator::StopAndResetFrameToDefault() {
    if (currentClip) SetSprite(m_startingSpriteCollection, m_startingSpriteId);
    Stop();
}

void spkSpriteAnimator::SetFrame(int currFrame, bool triggerEvent) {
    if (!currentClip) currentClip = DefaultClip();
    if (!currentClip) return;
    // Numbers beyond the end wrap round: with 4 frames, 5 shows frame 1. A negative number shows
    // frame 0 and triggers nothing. The clip must have frames, since their count is the divisor.
    int frame = std::max(currFrame, 0) % static_cast<int>(currentClip->frames.size());
    ShowFrame(frame);
    // The start is left out by ProcessEvents, so frame - 1 makes it handle just this one frame,
    // also for frame 0, where the start is -1.
    if (triggerEvent && currFrame >= 0) ProcessEvents(frame - 1, frame);
}

const std::vector<Vector2>& spkSpriteAnimator::GetNextFrameUVs() const {
    static const std::vector<Vector2> none;
    // The answer while nothing plays: the picture that shows now.
    const spkSpriteDefinition* definition = Sprite() ? Sprite()->GetCurrentSpriteDef() : nullptr;
    if (m_isPlaying && !m_isPaused && currentClip) {
        int next = CurrentFrame() + 1, count = static_cast<int>(currentClip->frames.size());
        // After the last of 6 frames with a loopStart of 2 comes frame 2; with the other wrap
        // modes this function gives frame 0 there.
        bool returns = next >= count && currentClip->wrapMode == spkSpriteAnimationClip::WrapMode::LoopSection;
        const spkSpriteAnimationFrame& frame = currentClip->frames[returns ? currentClip->loopStart : next % count];
        definition = &frame.spriteCollection->inst()->spriteDefinitions[frame.spriteId];
    }
    return definition ? definition->uvs : none;
}

// --- What a frame says ---

bool spkSpriteAnimator::QueryGroundedFrame() const {
    int frame = CurrentFrame();
    bool isFrame = currentClip && frame >= 0 && frame < static_cast<int>(currentClip->frames.size());
    // Without a valid frame the answer is grounded, whereas the invulnerability queries below
    // answer false.
    return !isFrame || currentClip->frames[frame].groundedFrame;
}

bool spkSpriteAnimator::QueryInvulnerabilityFrame() const { return QueryPreviousInvulnerabilityFrame(0); }

bool spkSpriteAnimator::QueryPreviousInvulnerabilityFrame(int framesBack) const {
    int frame = CurrentFrame();
    // Doesn't reach back over the start of the clip: at frame 5, 2 frames back is frame 3, but at
    // frame 1 the answer is false.
    bool isFrame = currentClip && frame >= framesBack && frame < static_cast<int>(currentClip->frames.size());
    return isFrame && currentClip->frames[frame - framesBack].invulnerableFrame;
}

// Places the clip at a time counted in frames. Only the frame it lands on is shown and triggered,
// not those before it.
void spkSpriteAnimator::WarpClipToLocalTime(spkSpriteAnimationClip* clip, float time, bool skipEvents) {
    clipTime = time;
    // With 5 frames, a time of 7.4 lands on frame 2, while clipTime stays 7.4.
    int place = Mathf::TruncateToInt(time) % static_cast<int>(clip->frames.size());
    const spkSpriteAnimationFrame& frame = clip->frames[place];
    // Not through ShowFrame: the same frame number in another clip can be another picture, which
    // the comparison with previousFrame would skip.
    ShowSpriteOf(frame);
    if (frame.triggerEvent && !skipEvents) {
        // Holds on to the clip while the handlers run: they may play another one, and frame still
        // refers into this one.
        Ref<spkSpriteAnimationClip> kept = clip;
        AnimationEventTriggered(this, clip, place);
        if (!aiActor()) ChangeOutline(frame);
        PostAudio(frame);
        PlayEffects(frame);
        bool keepsMaterial = aiActor() && AnimatedActors::KeepsMaterial(aiActor());
        if (frame.forceMaterialUpdate && !keepsMaterial && Sprite()) Sprite()->ForceUpdateMaterial();
    }
    previousFrame = place;
}

// Leaves out start and includes last: 2 to 5 handles 3, 4 and 5; 5 to 2 with direction -1 handles
// 4, 3 and 2.
void spkSpriteAnimator::ProcessEvents(int start, int last, int direction) {
    // A range that runs against the direction has to be turned away here, because the loop ends
    // only when it meets last.
    if (start == last || (last > start) != (direction > 0)) return;
    // A handler may change currentClip midway. The remaining events still come from the clip the
    // range was meant for, but its pictures are no longer shown.
    Ref<spkSpriteAnimationClip> clip = currentClip;
    for (int i = start + direction;; i += direction) {
        const spkSpriteAnimationFrame& frame = clip->frames[i];
        if (ForceSetEveryFrame && currentClip == clip) ShowFrame(i);
        if (frame.triggerEvent) {
            AnimationEventTriggered(this, clip, i);
            PostAudio(frame);
        }
        // Unlike the sound, effects don't need triggerEvent here; in WarpClipToLocalTime they do.
        PlayEffects(frame);
        if (i == last) return;
    }
}

void spkSpriteAnimator::PostAudio(const spkSpriteAnimationFrame& frame) {
    if (!frame.eventAudio.empty() && !MuteAudio) Audio::Post(frame.eventAudio, AudioBaseObject());
}

void spkSpriteAnimator::PlayEffects(const spkSpriteAnimationFrame& frame) {
    if (!frame.eventVfx.empty() && aiAnimator()) AnimatedActors::PlayVfx(aiAnimator(), frame.eventVfx);
    if (!frame.eventStopVfx.empty() && aiAnimator()) AnimatedActors::StopVfx(aiAnimator(), frame.eventStopVfx);
    // Runs on as a routine over the following frames, and needs no aiAnimator, unlike the effects
    // above.
    if (frame.eventLerpEmissive)
        StartRoutine(HandleEmissivePowerLerp(frame.eventLerpEmissiveTime, frame.eventLerpEmissivePower));
}

void spkSpriteAnimator::ChangeOutline(const spkSpriteAnimationFrame& frame) {
    using OutlineModifier = spkSpriteAnimationFrame::OutlineModifier;
    // Asked once, so that an outline isn't added twice or removed where there is none. Other
    // values of eventOutline leave it as it is.
    bool hasOutline = SpriteOutlineManager::HasOutline(Sprite());
    if (frame.eventOutline == OutlineModifier::TurnOn && !hasOutline)
        SpriteOutlineManager::AddOutlineToSprite(Sprite(), Color::Black(), 0.1f);
    if (frame.eventOutline == OutlineModifier::TurnOff && hasOutline)
        SpriteOutlineManager::RemoveOutlineFromSprite(Sprite());
}

Routine spkSpriteAnimator::HandleEmissivePowerLerp(float duration, float targetPower) {
    Ref<Renderer> shown = renderer();
    const Material* material = shown ? shown->SharedMaterial() : nullptr;
    if (!material || !material->HasProperty(kEmissivePower)) co_return;
    Sprite()->SetUsesOverrideMaterial(true);
    // Read from the shared material, while the fade writes to the renderer's own values; each fade
    // therefore begins at the material's value.
    float start = material->GetFloat(kEmissivePower);
    co_await Over(
        duration, [this] { return BaseDeltaTime(); },
        [&](float part) { shown->values.SetFloat(kEmissivePower, Mathf::Lerp(start, targetPower, part)); });
    // Without a duration the target is set directly.
    if (duration <= 0) shown->values.SetFloat(kEmissivePower, targetPower);
}

GameObject* spkSpriteAnimator::AudioBaseObject() const {
    // Only the direct parent is looked at, and the answer is kept: a later change of parent has no
    // effect until SetAudioBaseObject is called, where null brings a new search.
    if (!m_cachedAudioBaseObject) {
        const Transform* parent = gameObject()->transform()->Parent();
        bool isPlayer = parent && AnimatedActors::IsPlayer(parent->gameObject());
        m_cachedAudioBaseObject = isPlayer ? parent->gameObject() : gameObject();
    }
    return m_cachedAudioBaseObject;
}

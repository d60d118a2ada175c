#pragma once
#include "core/OrvikBehaviour.h"

class spkSpriteAnimation;
class spkSpriteAnimationClip;
struct spkSpriteAnimationFrame;
class spkSpriteCollectionData;

// Plays clips on the sprite of its object.
class spkSpriteAnimator : public OrvikBehaviour {
public:
    Ref<spkSpriteAnimation> library;
    int defaultClipId = 0;
    std::string defaultClip;  // of content that names the clip
    bool playAutomatically = false;
    bool AnimateDuringBossIntros = false;
    bool AlwaysIgnoreTimeScale = false;
    bool ForceSetEveryFrame = false;
    bool alwaysUpdateOffscreen = false;
    bool maximumDeltaOneFrame = false;
    bool IsFrameBlendedAnimation = false;
    bool MuteAudio = false;

    Ref<spkSpriteAnimationClip> currentClip;  // stays when it has ended
    float clipTime = 0;                       // in frames
    float clipFps = -1;
    int previousFrame = -1;  // the last one that was shown; -1 after the end
    bool ignoreTimeScale = false;
    float OverrideTimeScale = -1;  // counts when it is above 0
    bool deferNextStartClip = false;

    // At every request to play; the clip may be null.
    Event<void(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip)> OnPlayAnimationCalled;
    // When a clip that doesn't loop has ended.
    Event<void(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip)> AnimationCompleted;
    // For frames with an event; clip->GetFrame(frame).eventInfo tells which.
    Event<void(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame)> AnimationEventTriggered;

    // Where the camera is in this frame, and whether the scene is a floor of the dungeon: what isn't seen there is not
    // updated.
    static inline Vector2 CameraPositionThisFrame;
    static inline bool InDungeonScene = false;

    static spkSpriteAnimator* AddComponent(GameObject* gameObject, spkSpriteAnimation* library, int clipId);

    // The current clip, else the default one. A clip that plays already goes on.
    void Play();
    void Play(const std::string& name);
    // Without a clip, the current one completes. The speed is the clip's own unless overrideFps is above 0.
    void Play(spkSpriteAnimationClip* clip) { Play(clip, 0, 0, false); }
    void Play(spkSpriteAnimationClip* clip, float clipStartTime, float overrideFps, bool skipEvents = false);
    // From a time in seconds, or a frame.
    void PlayFrom(float clipStartTime);
    void PlayFrom(const std::string& name, float clipStartTime);
    void PlayFrom(spkSpriteAnimationClip* clip, float clipStartTime) { Play(clip, clipStartTime, 0, false); }
    void PlayFromFrame(int frame);
    void PlayFromFrame(const std::string& name, int frame);
    void PlayFromFrame(spkSpriteAnimationClip* clip, int frame);
    // As fast as it takes for the whole clip to last that long.
    void PlayAndForceTime(const std::string& clipName, float forceTime);
    void PlayAndForceTime(spkSpriteAnimationClip* clip, float forceTime);
    // For a time, or its own length when that is below 0; then the clip from before, or the named one.
    void PlayForDuration(const std::string& name, float duration);
    void PlayForDuration(const std::string& name, float duration, const std::string& revertAnimName,
                         bool returnToLoopSection = false);
    void PlayForDurationForceLoop(spkSpriteAnimationClip* clip, float duration);
    // When the current clip has ended.
    void QueueAnimation(const std::string& animationName);
    // At the end of the clip, the current or default one when the name is empty, the object or its renderer goes.
    void PlayAndDestroyObject(const std::string& clipName = {}, std::function<void()> onDestroy = {});
    void PlayAndDisableObject(const std::string& clipName = {}, GameObject* overrideTargetObject = nullptr);
    void PlayAndDisableRenderer(const std::string& clipName = {});

    // The frame stays, becomes the clip's first one, or the sprite that was there at the beginning.
    void Stop() { m_isPlaying = false; }
    void StopAndResetFrame();
    void StopAndResetFrameToDefault();
    void ForceClearCurrentClip() { currentClip = nullptr; }
    void Pause() { m_isPaused = true; }
    void Resume() { m_isPaused = false; }
    bool Paused() const { return m_isPaused; }
    static bool g_Paused() { return s_areAllPaused; }
    static void SetG_Paused(bool isPaused) { s_areAllPaused = isPaused; }  // all animators

    // Also while it is paused.
    bool Playing() const { return m_isPlaying; }
    bool IsPlaying(const std::string& name) const;
    bool IsPlaying(const spkSpriteAnimationClip* clip) const;
    int CurrentFrame() const;
    void SetFrame(int currFrame, bool triggerEvent = true);
    float ClipTimeSeconds() const;
    void SetClipFps(float fps);  // the clip's own when it isn't above 0

    // Null when there is none.
    spkSpriteAnimationClip* DefaultClip() const;
    spkSpriteAnimationClip* GetClipById(int id) const;
    spkSpriteAnimationClip* GetClipByName(const std::string& name) const;
    // For who is about to play it: an error tells of a picture that should be a clip.
    spkSpriteAnimationClip* GetClipByNameVerbose(const std::string& name) const;
    int GetClipIdByName(const std::string& name) const;

    // What is marked on the frame that shows, or showed some frames ago.
    bool QueryGroundedFrame() const;
    bool QueryInvulnerabilityFrame() const;
    bool QueryPreviousInvulnerabilityFrame(int framesBack) const;

    // The texture coordinates of the picture that comes next.
    const std::vector<Vector2>& GetNextFrameUVs() const;

    virtual spkBaseSprite* Sprite() const;
    virtual void SetSprite(spkSpriteCollectionData* spriteCollection, int spriteId);
    // Where the clips' sounds come from: the player who carries the object, else the object itself.
    GameObject* AudioBaseObject() const;
    void SetAudioBaseObject(GameObject* object) { m_cachedAudioBaseObject = object; }

    void UpdateAnimation(float deltaTime);
    // Shows the frame that was held back while the sprite wasn't seen.
    void ForceInvisibleSpriteUpdate();

    void WhenCreated() override;
    void WhenEnabled() override;
    void WhenStarted() override;
    void EachFrameLate() override;
    void WhenDisabled() override;
    void WhenSeen() override { ForceInvisibleSpriteUpdate(); }
    void OnSpawned() override;
    void OnDespawned() override;

private:
    spkSpriteAnimationClip* CurrentOrDefaultClip() const { return currentClip ? currentClip.Get() : DefaultClip(); }
    static void ClipNameError(const std::string& name);
    void PlayNamedOrCurrent(const std::string& clipName);
    void PlayDefaultClip();
    void Complete();

    float GetDeltaTime() const;
    float BaseDeltaTime() const;
    void AdvanceClipTime(float deltaTime);
    void StepLoop(int time);
    void StepLoopSection(int time);
    void StepOnce(int time);
    void StepPingPong(int time);
    void ShowFrame(int frame);
    void ShowSpriteOf(const spkSpriteAnimationFrame& frame);
    void WarpClipToLocalTime(spkSpriteAnimationClip* clip, float time, bool skipEvents);

    // What the frames after the first one mean, up to the last one.
    void ProcessEvents(int start, int last, int direction = 1);
    void PostAudio(const spkSpriteAnimationFrame& frame);
    void PlayEffects(const spkSpriteAnimationFrame& frame);
    void ChangeOutline(const spkSpriteAnimationFrame& frame);
    Routine HandleEmissivePowerLerp(float duration, float targetPower);

    Routine RevertToClip(Ref<spkSpriteAnimationClip> played, Ref<spkSpriteAnimationClip> revertClip, float duration,
                         bool returnToLoopSection);
    Routine RevertToClipForceLoop(Ref<spkSpriteAnimationClip> played, float duration);
    void StartQueuedAnimationSimple(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void StopAndDestroyObject(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void StopAndDisableObject(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void StopAndDisableRenderer(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void ForgetWhatFollows();

    static inline bool s_areAllPaused = false;

    mutable Ref<spkBaseSprite> m_sprite;
    Ref<spkSpriteCollectionData> m_startingSpriteCollection;
    int m_startingSpriteId = 0;
    bool m_isPlaying = false;
    bool m_isPaused = false;
    bool m_hasAttachPoints = false;
    bool m_forceNextSpriteUpdate = false;  // even when nobody sees it
    float m_fidgetDuration = 0, m_fidgetElapsed = 0;
    std::string m_queuedAnimationName;
    std::function<void()> m_onDestroyAction;
    Ref<GameObject> m_overrideTargetDisableObject;
    mutable Ref<GameObject> m_cachedAudioBaseObject;
};

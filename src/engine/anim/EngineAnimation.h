#pragma once
#include "engine/anim/AnimationClip.h"

ENUM(AnimationCulling, AlwaysAnimate = 0, BasedOnRenderers = 1);

// Plays clips on its object and what is below it, one at a time, in game time and before the ordinary late callbacks.
class EngineAnimation : public Component {
public:
    std::vector<Ref<AnimationClip>> clips;
    bool playAutomatically = false;  // the first clip
    // Based on renderers, the motion stands still while no camera sees the hierarchy.
    AnimationCulling culling = AnimationCulling::AlwaysAnimate;

    // From its beginning, in place of the one that plays. False when there is none of the name.
    bool Play(std::string_view clipName);
    bool Play();
    // Leaves the hierarchy as it is.
    void Stop();
    bool IsPlaying() const { return static_cast<bool>(m_playing); }
    bool IsPlaying(std::string_view clipName) const;
    // Null when there is none.
    AnimationClip* GetClip(std::string_view clipName) const;

    void WhenCreated() override;
    void EachFrameLate() override;
    void WhenDisabled() override { Stop(); }

private:
    void Play(AnimationClip* clip);
    bool IsSeen() const;
    void CallEvents(const AnimationClip& clip, float from, float to);

    Ref<AnimationClip> m_playing;
    float m_time = 0;
    float m_lastEventTime = 0;  // up to which events have been called
    int m_playCount = 0;
};

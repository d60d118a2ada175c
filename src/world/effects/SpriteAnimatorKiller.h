#pragma once
#include "engine/Core.h"

class Renderer;
class qvSpriteAnimation;
class qvTweenPlayableBase;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// Ends an effect when its animation does: the object goes back to its pool, or is disabled.
class SpriteAnimatorKiller : public Component {
public:
    bool onlyDisable = false;
    bool deparentOnStart = false;
    std::vector<Ref<GameObject>> childObjectToDisable;
    Ref<spkSpriteAnimator> animator;  // its own unless another one is set
    Ref<qvSpriteAnimation> qvAnimation;
    bool deparentAllChildren = false;
    bool disableRendererOnDelay = false;
    float delayDestructionTime = 0;
    float fadeTime = 0;

    // Plays a disabled effect again.
    void Restart();
    void Disable();
    void BeginDeath();

    void WhenCreated() override;
    void WhenStarted() override { Begin(); }
    void EachFrame() override;
    void OnSpawned() override { Begin(); }
    void OnDespawned() override { Cleanup(); }

private:
    void Begin();
    void Cleanup();
    void OnAnimationCompleted(spkSpriteAnimator* completed, spkSpriteAnimationClip* clip);
    void qvAnimationComplete(qvTweenPlayableBase* completed);
    void SetAlpha(float alpha);
    void SetShown(bool isShown);
    void FinishDeath();

    Ref<Renderer> m_renderer;
    bool m_initialized = false;
    float m_killTimer = 0, m_fadeTimer = 0;
};

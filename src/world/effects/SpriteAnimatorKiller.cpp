/*
 * Waits for an animation to complete and then removes the effect in up to two timed stages, a
 * delay and a fade of the sprite's alpha. Begin subscribes to the completion events and Cleanup
 * unsubscribes. An event starts m_killTimer or goes straight to BeginDeath, which starts
 * m_fadeTimer or goes straight to FinishDeath, while EachFrame counts the timers down. FinishDeath
 * either hides the object where it is or hands it to the SpawnManager.
 */
#include "world/effects/SpriteAnimatorKiller.h"

#include "core/OrvikTime.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "guikit/qvSpriteAnimation.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "world/SpawnManager.h"

CLASS(SpriteAnimatorKiller, Component, onlyDisable, deparentOnStart, childObjectToDisable, animator, qvAnimation,
      deparentAllChildren, disableRendererOnDelay, delayDestructionTime, fadeTime);

void SpriteAnimatorKiller::WhenCreated() {
    if (!animator) animator = GetComponent<spkSpriteAnimator>();
    if (!qvAnimation) qvAnimation = GetComponent<qvSpriteAnimation>();
    m_renderer = (animator ? animator->gameObject() : gameObject())->GetComponent<Renderer>();
}

void SpriteAnimatorKiller::Begin() {
    // WhenStarted and OnSpawned both lead here, so the flag keeps the handlers from being added
    // twice in one life. Cleanup clears it for the next spawn.
    if (m_initialized || !IsEnabled()) return;
    m_initialized = true;
    if (onlyDisable || disableRendererOnDelay) SetShown(true);
    if (animator) animator->AnimationCompleted.Add<&SpriteAnimatorKiller::OnAnimationCompleted>(this);
    if (qvAnimation) qvAnimation->AnimationCompleted.Add<&SpriteAnimatorKiller::qvAnimationComplete>(this);
    if (deparentOnStart && SpawnManager::HasInstance()) transform()->SetParent(SpawnManager::Instance()->VFX);
}

void SpriteAnimatorKiller::Cleanup() {
    if (animator) animator->AnimationCompleted.Remove<&SpriteAnimatorKiller::OnAnimationCompleted>(this);
    if (qvAnimation) qvAnimation->AnimationCompleted.Remove<&SpriteAnimatorKiller::qvAnimationComplete>(this);
    m_killTimer = m_fadeTimer = 0;
    m_initialized = false;
}

void SpriteAnimatorKiller::OnAnimationCompleted(spkSpriteAnimator* completed, spkSpriteAnimationClip* clip) {
    // The picture vanishes for the length of the delay, while the object itself lives on until
    // m_killTimer runs out.
    if (delayDestructionTime > 0 && disableRendererOnDelay && m_renderer) m_renderer->SetEnabled(false);
    qvAnimationComplete(nullptr);
}
void SpriteAnimatorKiller::qvAnimationComplete(qvTweenPlayableBase* completed) {
    if (delayDestructionTime > 0)
        m_killTimer = delayDestructionTime;
    else
        BeginDeath();
}

void SpriteAnimatorKiller::BeginDeath() {
    if (fadeTime > 0)
        m_fadeTimer = fadeTime;
    else
        FinishDeath();
}

void SpriteAnimatorKiller::EachFrame() {
    float time = OrvikTime::DeltaTime();
    // The stages run one after the other: a delay of 1 and a fade of 0.5 end the object about 1.5
    // seconds after its animation.
    if (m_killTimer > 0) {
        m_killTimer -= time;
        if (m_killTimer <= 0) BeginDeath();
    } else if (m_fadeTimer > 0) {
        m_fadeTimer -= time;
        // With a fadeTime of 0.5 and 0.2 left, alpha is 0.4. The clamp catches the last step,
        // which usually takes the timer below 0.
        SetAlpha(Mathf::Clamp01(m_fadeTimer / fadeTime));
        if (m_fadeTimer <= 0) FinishDeath();
    }
}

void SpriteAnimatorKiller::SetAlpha(float alpha) {
    spkBaseSprite* sprite = animator ? animator->Sprite() : nullptr;
    if (!sprite) return;
    Color color = sprite->color();
    sprite->SetColor({color.r, color.g, color.b, alpha});
}

void SpriteAnimatorKiller::FinishDeath() {
    if (IsDestroyed()) return;
    // Child 0 is taken again and again because each move shortens the list. The children pass to
    // this object's parent and so outlast it.
    while (deparentAllChildren && transform()->ChildCount() > 0)
        transform()->Child(0)->SetParent(transform()->Parent());
    // The fade has left alpha at 0, and an object that is reused or restarted would otherwise come
    // back invisible.
    if (fadeTime > 0) SetAlpha(1);
    // This way out keeps the handlers and m_initialized, so after a Restart the next completion
    // ends the effect again.
    if (onlyDisable) return Disable();
    Cleanup();
    SpawnManager::Despawn(gameObject());
}

void SpriteAnimatorKiller::SetShown(bool isShown) {
    if (animator) animator->SetEnabled(isShown);
    if (m_renderer) m_renderer->SetEnabled(isShown);
}

void SpriteAnimatorKiller::Disable() {
    SetShown(false);
    if (qvAnimation) qvAnimation->SetEnabled(false);
    for (GameObject* child : childObjectToDisable)
        if (child) child->SetActive(false);
}

void SpriteAnimatorKiller::Restart() {
    SetShown(true);
    if (animator) animator->PlayFrom(0);
    if (qvAnimation) Log::Warning("unsupported");
    for (GameObject* child : childObjectToDisable)
        if (child) child->SetActive(true);
}

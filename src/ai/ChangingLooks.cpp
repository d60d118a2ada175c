/*
 * Helpers for a creature's shadow and for swapping the shader of its sprite. ActorShadow does
 * nothing where the sprite, animator or clip it needs is missing, while BlendShader keeps the old
 * shader between Apply and Restore, which belong in pairs.
 */
#include "ai/ChangingLooks.h"

#include "actors/AIActor.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/gfx/Shader.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

void ActorShadow::Find(const AIActor& actor) {
    // Keeps a sprite once found, so it can be called again until the shadow exists.
    if (!m_sprite && actor.ShadowObject) m_sprite = actor.ShadowObject->GetComponent<spkBaseSprite>();
}

void ActorShadow::SetVisible(bool value) const {
    if (m_sprite) m_sprite->renderer()->SetEnabled(value);
}

void ActorShadow::SetAlpha(float alpha) const {
    if (!m_sprite) return;
    Color color = m_sprite->color();
    color.a = alpha;
    m_sprite->SetColor(color);
}

void ActorShadow::Play(const std::string& clipName, float seconds) const {
    spkSpriteAnimator* animator = m_sprite ? m_sprite->spriteAnimator() : nullptr;
    spkSpriteAnimationClip* clip = animator ? animator->GetClipByName(clipName) : nullptr;
    // The rate follows from the duration: 12 frames in 0.5 seconds play at 24 per second.
    if (clip) animator->Play(clip, 0, static_cast<float>(clip->frames.size()) / seconds);
}

void ActorShadow::ShowEndOf(const std::string& clipName) const {
    spkSpriteAnimator* animator = m_sprite ? m_sprite->spriteAnimator() : nullptr;
    spkSpriteAnimationClip* clip = animator ? animator->GetClipByName(clipName) : nullptr;
    // Starts at the last frame's time, 0.9 seconds for 10 frames at 10 per second.
    if (clip) animator->PlayFrom(clip, static_cast<float>(clip->frames.size() - 1) / clip->fps);
}

void BlendShader::Apply(const OrvikBehaviour& owner) {
    Renderer* renderer = owner.sprite()->renderer();
    // Must be read before the blend shader replaces it.
    m_cachedShader = renderer->sharedMaterials.at(0)->shader;
    owner.sprite()->SetUsesOverrideMaterial(true);
    renderer->OwnMaterial()->shader = Shader::Find("Orvik/LitBlendUber");
}

void BlendShader::Restore(const OrvikBehaviour& owner) {
    if (!m_cachedShader) return;
    owner.sprite()->SetUsesOverrideMaterial(false);
    // Emptying the cache makes a second Restore do nothing.
    owner.sprite()->renderer()->OwnMaterial()->shader = std::exchange(m_cachedShader, nullptr);
}

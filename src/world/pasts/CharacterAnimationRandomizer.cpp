/*
 * Gives a player a randomly chosen sprite library when one of its animations completes, and
 * recolours the shared material to go with it. WhenStarted finds the player and the material and
 * subscribes the handler, which then acts as long as the list has entries and the player is
 * visible. Other code fills that list through the two override methods.
 */
#include "world/pasts/CharacterAnimationRandomizer.h"

#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimation.h"
#include "render/spkSpriteAnimator.h"

CLASS(CharacterAnimationRandomizer, Component, AnimationLibraries, PrimaryColors, CosmicTex);

static const ShaderProperty kTexture = "_ZodovTex", kColor = "_ZodovColor";

void CharacterAnimationRandomizer::WhenStarted() {
    m_player = GetComponent<PlayerController>();
    m_material = m_player->sprite()->GetComponent<Renderer>()->SharedMaterial();
    if (m_material) m_material->SetTexture(kTexture, CosmicTex);
    m_player->spriteAnimator()->AnimationCompleted.Add<&CharacterAnimationRandomizer::HandleAnimationCompleted>(this);
}

void CharacterAnimationRandomizer::HandleAnimationCompleted(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip) {
    if (!m_player->IsVisible() || AnimationLibraries.empty()) return;
    size_t index = static_cast<size_t>(Random::Range(0, static_cast<int>(AnimationLibraries.size())));
    animator->library = AnimationLibraries[index];
    if (!m_material) return;
    // A short colour list will do: with three libraries and two colours, index 2 takes the colour
    // at 1. An empty one leaves the colour as it was.
    if (!PrimaryColors.empty()) m_material->SetColor(kColor, PrimaryColors[std::min(index, PrimaryColors.size() - 1)]);
    m_material->SetTexture(kTexture, CosmicTex);
}

void CharacterAnimationRandomizer::AddOverrideAnimLibrary(spkSpriteAnimation* library) {
    if (std::ranges::none_of(AnimationLibraries, [&](const auto& known) { return known == library; }))
        AnimationLibraries.emplace_back(library);
}

void CharacterAnimationRandomizer::RemoveOverrideAnimLibrary(spkSpriteAnimation* library) {
    std::erase(AnimationLibraries, library);
}

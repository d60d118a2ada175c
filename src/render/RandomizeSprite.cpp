/*
 * Gives an object one of several sprites and clips when it starts, either by a seed made from its
 * place or in turn with the others.
 */
#include "render/RandomizeSprite.h"

#include "core/OrvikRandom.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

CLASS(RandomizeSprite, OrvikBehaviour, spriteNames, animationNames, UseStaticIndex);

void RandomizeSprite::WhenStarted() {
    // By chance, but by the same for all who stand before it.
    const Vector3 place = transform()->Position();
    // The casts drop fractions: a random seed of 123456 at (2.7, 3.1) gives 23456 + 15838 + 314187
    // = 353481.
    const int seed =
        OrvikRandom::OrvikRandomSeed % 100000 + static_cast<int>(place.x) * 7919 + static_cast<int>(place.y) * 104729;
    auto choose = [&](const std::vector<std::string>& names) {
        // The list must not be empty, or the remainder would divide by 0; both callers test this.
        const int count = static_cast<int>(names.size());
        return names[UseStaticIndex ? s_index % count : OrvikRandom::GetTempEngineRandomValue(seed, 0, count)];
    };
    if (!spriteNames.empty()) sprite()->SetSprite(choose(spriteNames));
    if (!animationNames.empty()) spriteAnimator()->Play(choose(animationNames));
    // Counts once per object, after both choices, so that sprite and clip share an index.
    if (UseStaticIndex) ++s_index;
}

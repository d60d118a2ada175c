#include "render/RandomizeSprite.h"

#include "core/OrvikUtility.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"

CLASS(RandomizeSprite, OrvikBehaviour, spriteNames, animationNames, UseStaticIndex);

void RandomizeSprite::WhenStarted() {
    auto choose = [this](const std::vector<std::string>& names) {
        return UseStaticIndex ? names[s_index % names.size()] : OrvikUtility::RandomElement(names);
    };
    if (!spriteNames.empty()) sprite()->SetSprite(choose(spriteNames));
    if (!animationNames.empty()) spriteAnimator()->Play(choose(animationNames));
    if (UseStaticIndex) ++s_index;
}

#pragma once
#include "engine/Core.h"

class AIActor;
class spkSpriteAnimator;

// An effect above a creature's head that tells what ails it, such as the stars of the stunned.
namespace HeadSign {
// Null when it can't be shown.
spkSpriteAnimator* Show(AIActor* actor, std::string_view effectName);
void Follow(const AIActor* actor, const spkSpriteAnimator* sign);
void Remove(Ref<spkSpriteAnimator>& sign);
}  // namespace HeadSign

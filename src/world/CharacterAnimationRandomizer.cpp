/*
 * Lists the component's libraries, colours and texture; the first two lists belong together entry
 * by entry, so keep them equally long.
 */
#include "world/CharacterAnimationRandomizer.h"

CLASS(CharacterAnimationRandomizer, Component, AnimationLibraries, PrimaryColors, CosmicTex);

void CharacterAnimationRandomizer::AddOverrideAnimLibrary(spkSpriteAnimation* library) { NotBuiltYet(); }
void CharacterAnimationRandomizer::RemoveOverrideAnimLibrary(spkSpriteAnimation* library) { NotBuiltYet(); }

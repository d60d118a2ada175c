#pragma once
#include "engine/Core.h"

class GameActorEffect;
class OrvikBehaviour;
class spkBaseSprite;

// The picture that a status effect shows above the head, or at the feet, of whoever carries it. Who has no picture
// himself shows none.
namespace EffectMarker {
spkBaseSprite* Create(const OrvikBehaviour& carrier, const GameActorEffect& effect, bool isVisible);
void Follow(spkBaseSprite* marker, const OrvikBehaviour& carrier, const GameActorEffect& effect);
}  // namespace EffectMarker

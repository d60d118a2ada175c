#pragma once
#include "engine/Core.h"

class spkBaseSprite;

// A sprite of the game on a card of the HUD.
namespace HudPicture {
// The floor's light doesn't reach it, and the card lies behind it.
void Prepare(spkBaseSprite* picture);
void Show(spkBaseSprite* picture, spkBaseSprite* source, int spriteId);
// From a point to where a sprite with this picture has to stand to be centred on it.
Vector3 ToMiddle(spkBaseSprite* source, int spriteId, Vector3 scale);
}  // namespace HudPicture

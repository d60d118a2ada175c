#pragma once
#include "engine/Core.h"

class Transform;
class spkBaseSprite;
class spkClippedSprite;
class spkSpriteCollectionData;

// A sprite of the game on a card of the HUD.
namespace HudPicture {
enum class Place { BehindCards, OnCard, BeforeAll };

// Made on a card, to be prepared or to fade.
spkClippedSprite* Add(Transform* card, spkSpriteCollectionData* collection, int spriteId, Vector3 scale);
// The floor's light doesn't reach it, and the card lies behind it.
void PutOverCard(spkBaseSprite* picture);
void Outline(spkBaseSprite* picture, Color color);
// For scaled pictures, in place of an earlier one. What is darker than the cutoff gets none.
void OutlineScaled(spkBaseSprite* picture, Color color, float luminanceCutoff = 0);
// Both, in white.
void Prepare(spkBaseSprite* picture);
void Show(spkBaseSprite* picture, spkSpriteCollectionData* collection, int spriteId);
// With its outline.
void SetVisible(spkBaseSprite* picture, bool isVisible);
// From a point to where a sprite with this picture has to stand to be centred on it.
Vector3 ToMiddle(spkBaseSprite* source, int spriteId, Vector3 scale);
// Of a gun without ammunition: grey, without an outline.
void SetSpent(spkBaseSprite* picture, bool isSpent);
// With its card. The outline can't.
void Fade(spkBaseSprite* picture, float opacity, bool isSpent = false);
void SetPlace(spkBaseSprite* picture, Place place);
}  // namespace HudPicture

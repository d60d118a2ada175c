#pragma once
#include "engine/Core.h"

class qvControl;
class qvLabel;
class qvSprite;

// What the rows of hearts and of blanks have in common: their sprites stand one pixel of the game apart, and each
// slides off the screen by itself.
namespace HudRow {
// A pixel of the game, in those of the GUI.
float Pixel();
void FitSize(qvSprite* sprite);
// Adds a copy to the row that is already there: at the distance from the panel, or growing to the left from it.
qvSprite* Add(qvControl* panel, qvSprite* prefab, bool isRightAligned, float distance);
void Remove(std::vector<Ref<qvSprite>>& row);
// Also while the HUD is hidden.
void Shift(const std::vector<Ref<qvSprite>>& row, float distance);
// Of a new card, the edge shows beside the one to which it belongs.
void PutBehind(qvControl* card, bool toTheLeft);
// On the side of the card that is farther from the edge of the screen.
void PutNameBeside(qvControl& card, qvLabel& name);
}  // namespace HudRow

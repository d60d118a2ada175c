#pragma once
#include "engine/math/Rect.h"

class Label;
class LayoutRect;

// How large things must be in pixels on a screen that is held in the hand; 0 while nobody uses fingers.
namespace InHand {
float SmallestButton();
float SmallestCapitals();
// Of the fonts of windows.
int SmallestFont();
// So many pixels in units of what a rectangle of a canvas lies in; 0 while nothing shows it.
float InUnitsOf(const LayoutRect& rect, float pixels);
// The size of a label's letters when they can be read there, and the width of all of its text then, in its units.
float LettersOf(const Label& label);
float WidthOf(Label& label);
}  // namespace InHand

// Where thumbs don't lie over the fight.
namespace ThumbRoom {
// How far to the left and to the right of the picture's middle the controls on the screen begin; 1 is the edge.
struct Reach {
    float left = 1, right = 1;
};
// To the edges for players who don't use fingers.
Reach Find();
// Where the fight's controls lie, in pixels of the screen.
std::vector<Rect> Controls();
// The small map and the way to pause, which stay where they are.
std::vector<Rect> FixedControls();
// The parts of the picture below them; its middle is 0, and its edges are 1.
std::vector<Rect> HiddenPlaces();
}  // namespace ThumbRoom

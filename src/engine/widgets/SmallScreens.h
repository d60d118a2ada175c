#pragma once

// How far beside a control a finger still presses it, in pixels, where nothing else is to be pressed: a fingertip is
// broad and covers what it aims at.
float FingerReach();

// Labels whose texts would be hard to read on a small screen make them larger, as far as their rectangles have room.
namespace ReadableText {
// Of a font, in pixels; 0 for texts as they are written.
int SmallestSize();
void SetSmallestSize(int pixels);
}  // namespace ReadableText

#pragma once
#include "core/IntVector2.h"

enum class PlayableCharacters : int;

// How much further out one character carries a gun.
struct CharacterCarryPixelOffset {
    PlayableCharacters character{};
    IntVector2 carryPixelOffset;
};

/*
 * Hands the record's two fields, the character and the offset in pixels, to the RECORD macro.
 */
#include "combat/CharacterCarryPixelOffset.h"

#include "player/PlayableCharacters.h"

RECORD(CharacterCarryPixelOffset, character, carryPixelOffset);

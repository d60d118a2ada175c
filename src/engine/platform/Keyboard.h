#pragma once
#include <string>

#include "engine/input/KeyCode.h"

// The keys of the keyboard, which go by their places, and what its layout writes on them.
namespace Keyboard {
KeyCode KeyAt(int scancode);
// Upper-case, where it is a letter or sign of Latin script; empty where the key's own name says it as well.
std::string LabelOf(KeyCode key);
// Where the sign is that this key has on an American keyboard: for shortcuts, which people know by their letters.
KeyCode KeyThatWrites(KeyCode sign);
}  // namespace Keyboard

#pragma once
#include <string>

// The text that other programs see too. Without a window, or in runs that can be repeated, it is the game's own.
namespace Clipboard {
std::string Text();
void SetText(const std::string& text);
}  // namespace Clipboard

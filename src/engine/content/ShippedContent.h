#pragma once
#include <string>

// The content that was installed with the game.
namespace ShippedContent {
// A file or folder that is missing or damaged, and without which nobody can play; empty when all is there.
std::string FindLack();
}  // namespace ShippedContent

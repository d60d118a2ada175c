#pragma once
#include <string>

namespace CommonTool {
// Names as the servers keep them: the numbers of their bytes. What isn't written so reads as an empty name.
std::string EncodePlayerName(const std::string& playerName);
std::string DecodePlayerName(const std::string& playerName);
}  // namespace CommonTool

#pragma once
#include <array>
#include <string>

// Which devices two on one device had in a run that goes on later.
namespace KeptDevices {
constexpr const char* kKeys = "keys";  // and the mouse, or the touch screen

// The name of his pad, or kKeys.
std::string Of(int playerId);
// Each has his own again, or another pad in its place; where it is missing, he gets it as soon as it is switched on.
// False when nobody can tell whose was which.
bool GiveBack(const std::array<std::string, 2>& had);
}  // namespace KeptDevices

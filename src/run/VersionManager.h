#pragma once
#include <string>

// What the game tells of its version.
namespace VersionManager {
// The application's version with the code of the build.
const std::string& DisplayVersionNumber();
inline const std::string& UniqueVersionNumber() { return DisplayVersionNumber(); }
}  // namespace VersionManager

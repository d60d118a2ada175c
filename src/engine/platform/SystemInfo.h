#pragma once
#include <string>

#include "engine/platform/SystemLanguage.h"

// What the game runs on. Runs that can be repeated are told the same everywhere.
namespace SystemInfo {
const std::string& ApplicationVersion();
// "Linux", "Android", "iOS", "Windows" or "Mac OS X".
std::string OperatingSystem();
SystemLanguage Language();
// Asked for by the command line; empty for the system's own.
inline std::string languageCode;
// Made up at the first start, and the same from then on for as long as the game's files are kept.
std::string DeviceId();
// Whether a program with input from a script plays together with another one: it has a network and an id of its own.
inline bool isPaced = false;
bool IsNetworkReachable();
// Whether nobody sees or hears this run, so that pictures needn't be drawn nor sounds mixed.
inline bool isUnattended = false;

// In megabytes: what the machine has, what its graphics may use, and what the game takes now.
int SystemMemory();
int GraphicsMemory();
int UsedMemory();
// In bytes: what the game has set aside for its objects, and what they take of it now.
size_t HeapSize();
size_t UsedHeapSize();
// Empty while nothing is drawn.
std::string GraphicsDeviceName();
std::string GraphicsDeviceVendor();
}  // namespace SystemInfo

#pragma once
#include <string>
#include "engine/core/Enum.h"

// The numbers are stored in preferences.
ENUM(SystemLanguage, Afrikaans = 0, Arabic = 1, Basque = 2, Belarusian = 3, Bulgarian = 4, Catalan = 5, Chinese = 6,
     Czech = 7, Danish = 8, Dutch = 9, English = 10, Estonian = 11, Faroese = 12, Finnish = 13, French = 14,
     German = 15, Greek = 16, Hebrew = 17, Hungarian = 18, Icelandic = 19, Indonesian = 20, Italian = 21, Japanese = 22,
     Korean = 23, Latvian = 24, Lithuanian = 25, Norwegian = 26, Polish = 27, Portuguese = 28, Romanian = 29,
     Russian = 30, SerboCroatian = 31, Slovak = 32, Slovenian = 33, Spanish = 34, Swedish = 35, Thai = 36, Turkish = 37,
     Ukrainian = 38, Vietnamese = 39, ChineseSimplified = 40, ChineseTraditional = 41, Unknown = 42);

// What the game runs on. Runs that can be repeated are told the same everywhere.
namespace SystemInfo {
// What players know it by, and so the desktop, its task list and its sound mixer.
const std::string& ApplicationName();
const std::string& ApplicationVersion();
// "Linux", "Android", "iOS", "Windows" or "Mac OS X".
std::string OperatingSystem();
// Or a tablet, also before the first finger has touched it.
bool IsPhone();
SystemLanguage Language();
// Asked for by the command line; empty for the system's own.
inline std::string languageCode;
// Made up at the first start, and the same from then on for as long as the game's files are kept: 32 letters and
// digits.
std::string DeviceId();
// Asked where there is none, or it is damaged: what the game's saves know of it, or nothing.
inline std::string (*deviceIdOfSaves)() = [] { return std::string(); };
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

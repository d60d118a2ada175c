#pragma once
#include "engine/Core.h"

// The ways in which a run ends well: with the shot at the past, with a past won, with the very last enemy, in the book.
enum class GoodEnding { PastShot = 1, PastWon, LastWon, InBook };

// What happens around a run, for those who show it, count it or keep copies of it.
namespace RunEvents {
// A level is there, and nobody has been told yet; then the players stand in it.
inline constinit Event<void()> LevelLoaded;
inline constinit Event<void(bool isHub)> LevelBegun;
inline constinit Event<void()> Leaving;  // the picture gets dark, and another level will come
inline constinit Event<void()> LeftForTitle;
// Its file was written, or will be deleted now; one for two goes on.
inline constinit Event<void()> Saved, Deleted, Continued;
inline constinit Event<void(GoodEnding ending)> EndedWell;
inline constinit Event<void(bool isFocused)> FocusChanged;  // of the program
// What the player has achieved was read, maybe from another save than before.
inline constinit Event<void()> StatisticsRead;
}  // namespace RunEvents

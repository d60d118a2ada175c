#pragma once
#include "engine/Core.h"

class PlayerController;

// A hero whose pad is gone can't play on until it is back.
namespace LostPad {
void PauseFor(const PlayerController& player);
// For a run that goes on: as soon as he has arrived.
FreeRoutine PauseOnArrival(Ref<PlayerController> player);
// In the menu of the pause.
void Say(const std::string& text);
}  // namespace LostPad

#pragma once
#include "engine/Core.h"

class PlayerController;

// The lesson in the hall that names the keys.
namespace KeysLesson {
// Whether somebody has read it on this computer, in whichever mode.
bool WasRead();
void NoteRead();
// The page of that device.
bool WasReadWith(const PlayerController& player);
// Whether he holds a pad.
bool HasPad(const PlayerController& player);
// Page by page, for the device that the player has in his hands, who reads them himself.
Routine Teach(Ref<PlayerController> player);
bool IsShown();
}  // namespace KeysLesson

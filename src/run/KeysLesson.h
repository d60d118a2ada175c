#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class PlayerController;

// The lesson in the hall that names the keys.
namespace KeysLesson {
// Whether somebody has read it on this computer, in whichever mode.
bool WasRead();
void NoteRead();
// The page of that device.
bool WasReadWith(const PlayerController& player);
void NoteReadWith(const PlayerController& player);
// Whether he holds a pad.
bool HasPad(const PlayerController& player);
// Page by page, for the device that the player has in his hands, who reads them himself.
inline constinit Question<Routine(Ref<PlayerController> player)> Teach{
    [](Ref<PlayerController>) -> Routine { co_return; }};
inline constinit Question<bool()> IsShown{[] { return false; }};
}  // namespace KeysLesson

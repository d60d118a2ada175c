#pragma once
#include "engine/Core.h"

class InputDevice;
class PlayerController;

// Who plays beside the first one on this device.
namespace SecondPlayer {
// With that hero, whose template this is. Whoever he was before is gone.
PlayerController* Become(const std::string& heroPath, Vector3 place);
// Whether somebody may still join the first one, who is in the hub already or on his way there.
bool IsAwaited();
// In the hub. The first one keeps the device that he has in his hands; null stands for the keyboard.
Routine Join(std::string heroPath, Vector3 place, Ref<InputDevice> deviceOfFirst);
void Leave();
// In a run, outside fights. What he had lies there for the other one, for whom the run is kept; he goes on as who he
// is, and is the first one then.
void GoHome(PlayerController* leaving);
// In the next run.
void BeUsualHero();
// While the first one chooses a hero anew there is no second. Then he is back beside him, with his device and as who he
// was, unless the first is that one now or he costs something.
void WaitInHub();
// The first one has gone back to the title, and says there with whom he plays.
void WaitNoLonger();
// With what the first one chooses meanwhile: his pad, or null for keys. Nothing when nobody waits.
std::optional<InputDevice*> PadInChoice();
Routine ComeBack(Ref<PlayerController> first);
}  // namespace SecondPlayer

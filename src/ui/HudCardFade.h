#pragma once

class qvControl;

// The cards of the gun and the item lie over the game.
namespace HudCardFade {
// Lets the panel fade while its card hides the hero or shots at him.
void StepAside(qvControl& panel, qvControl& card);
}  // namespace HudCardFade

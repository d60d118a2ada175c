#pragma once

class AIActor;

// The helicopter keeps above the players.
namespace HelicopterHeight {
// 0 when nobody lives.
float OfUpperPlayer();
// Not so high that it would leave its room, where no shot reaches it: whoever flies to the upper wall drives it there.
float InRoom(const AIActor& helicopter, float height);
}  // namespace HelicopterHeight

#pragma once
#include "engine/Core.h"

class PlayerController;

// What doors and ladders to other places of the floor do with a player: the picture goes dark for a moment.
namespace FloorWarp {

constexpr float kFadeTime = 0.1f;
constexpr const char* kInputOverride = "arbitrary warp";

// On one device the partner comes along, so that a ghost leads nobody; online each goes by himself, or both when they
// stand there.
bool MayLead(const PlayerController* player);

void Fade(bool isBack, float time = kFadeTime);
// With the partner on the same device. The camera comes along, and keeps its distance when it is told where the player
// was.
void Move(PlayerController& player, Vector2 target, std::optional<Vector3> previousPosition = {});

}  // namespace FloorWarp

#pragma once
#include "engine/Core.h"

class Object;

// A pause stops time only where nobody else plays: online the game goes on around whoever has a menu open.
namespace GamePause {
bool HoldsTime();
// Neither in a scene, nor on the way to a floor, nor over the last page.
bool MayBegin();
// A scene has the game to itself until it gives it back, or is gone.
void Forbid(const Object* scene);
void Allow(const Object* scene);
void FollowScenes();  // each frame

// Who shows the menu hears when a player wants it, when a pause hides the HUD and brings it back, and once a frame when
// to look at what the players press.
inline Event<void()> OnMenuWanted;
inline Event<void(bool isWanted)> OnHudWanted;
inline Event<void()> OnPresses;
}  // namespace GamePause

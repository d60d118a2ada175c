#pragma once

// A pause stops time only where nobody else plays: online the game goes on around whoever has a menu open.
namespace GamePause {
bool HoldsTime();
// Neither in a scene, nor on the way to a floor, nor over the last page.
bool MayBegin();
}  // namespace GamePause

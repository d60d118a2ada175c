#pragma once

class PlayerController;
class spkSpriteAnimation;

// A player looks like somebody else, with the animations of the library.
namespace Disguise {
void PutOn(PlayerController* player, spkSpriteAnimation* library);
void TakeOff(PlayerController* player, spkSpriteAnimation* library);
}  // namespace Disguise

#pragma once
#include "engine/math/Vector.h"

class CameraController;
class PlayerController;

// Of two players on one device the picture shows both.
namespace SharedView {
// Once a frame, before the camera is placed.
void Update(const CameraController& camera);
// What comes has nothing to do with what was in the picture.
void Forget();
// From the followed player to the middle between both, as long as both fit into the picture; elsewhere none. When they
// part and nobody fights, it goes along with the one who leads.
Vector2 ToMiddle();
// Who fights a boss from afar sees himself, too, and what comes at him: the nearest such place.
Vector2 KeepInView(Vector2 middle, Vector2 halfView);
}  // namespace SharedView

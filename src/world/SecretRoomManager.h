#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"

class Renderer;
class RoomHandler;
class SecretRoomDoorBeer;

// By a thing on a wall, a puzzle, shots and an explosion, or the fireplace.
ENUM(SecretRoomManagerSecretRoomRevealStyle, Simple = 0, ComplexPuzzle = 1, ShootToBreak = 2, FireplacePuzzle = 3);

// Hides a secret room until players find a way in.
class SecretRoomManager : public Component {
public:
    using SecretRoomRevealStyle = SecretRoomManagerSecretRoomRevealStyle;

    SecretRoomRevealStyle revealStyle = SecretRoomRevealStyle::ShootToBreak;
    Ref<Renderer> ceilingRenderer;
    Ref<Renderer> borderRenderer;
    Ref<Renderer> aoRenderer;
    Ref<RoomHandler> room;
    std::vector<Ref<SecretRoomDoorBeer>> doorObjects;
    std::vector<IntVector2> ceilingCells;

    bool IsOpen() const { return m_isOpen; }
    // Counts the room as found.
    void SetIsOpen(bool isOpen);

    // The wall slides aside; the next one is for a wall that broke.
    void OpenDoor();
    void HandleDoorBrokenOpen(SecretRoomDoorBeer* doorBroken);
    // With the rooms around it.
    void DoSeal();
    void DoUnseal();

private:
    bool m_isOpen = false;
};

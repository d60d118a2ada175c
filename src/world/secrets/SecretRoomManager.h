#pragma once
#include "core/IntVector2.h"
#include "engine/Core.h"
#include "state/IRemembers.h"

class Renderer;
class RoomHandler;
class SecretRoomDoorBeer;
class SimpleSecretRoomTrigger;

// By a thing on a wall, a puzzle, shots and an explosion, or the fireplace.
ENUM(SecretRoomManagerSecretRoomRevealStyle, Simple = 0, ComplexPuzzle = 1, ShootToBreak = 2, FireplacePuzzle = 3);

// Hides a secret room until players find a way in.
class SecretRoomManager : public Component, public IRemembers {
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
    bool OpenedByExplosion() const { return revealStyle != SecretRoomRevealStyle::ComplexPuzzle; }

    // Once all of the above is set.
    void InitializeForStyle();

    // The wall slides aside; the next one is for a wall that broke.
    void OpenDoor();
    void HandleDoorBrokenOpen(SecretRoomDoorBeer* doorBroken);
    // What one player opens, his partner finds open: a wall that he has broken, else all.
    void TellOpened(const SecretRoomDoorBeer* brokenDoor = nullptr) const;
    void OpenForPartner(int brokenDoor);
    // With the rooms around it.
    void DoSeal();
    void DoUnseal();
    void GoOnAsRemembered() override;

private:
    // --- What opens it ---

    void InitializeSimple();
    void InitializeSecretRoomPuzzle();
    // On the wall above a cell.
    static GameObject* PlaceTrigger(const GameObject* original, RoomHandler* outside, IntVector2 floorCell,
                                    IntVector2 offset);

    // --- How it opens ---

    void Uncover();
    void RevealOnMap();
    Routine HandleDoorOpening(bool openState, Ref<SecretRoomDoorBeer> doorObject);
    using Parts = std::vector<Ref<GameObject>>;
    void SpawnDust(const SecretRoomDoorBeer& door, Parts& moving, Parts& passing) const;
    void DoSparkAtPoint(Vector3 position, Parts& moving) const;
    static GameObject* SpawnVFXAtPoint(GameObject* effect, Vector3 position);
    static void ShowOutside(const SecretRoomDoorBeer& door);
    void OnFinishedOpeningDoors();

    Ref<SimpleSecretRoomTrigger> m_simpleTrigger;
    bool m_isOpen = false;
};

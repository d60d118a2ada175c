/*
 * Declares the arriving elevator as a placeable that is told its room on placement, with its scene
 * parts and animations as public fields and DoArrival as the entry for a given player and delay.
 */
#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "render/ScreenShakeSettings.h"

// Declarations are enough here, because the header uses these types only as pointers or inside
// Ref.
class BreakableChunk;
class PlayerController;
class spkSprite;

// Brings the players to a floor.
class ElevatorArrivalController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    Ref<spkSpriteAnimator> elevatorAnimator;
    Ref<spkSpriteAnimator> floorAnimator;
    Ref<SpeculativeRigidbody> elevatorCollider;
    std::vector<Ref<spkSprite>> priorSprites;  // before it has landed
    std::vector<Ref<spkSprite>> postSprites;   // and afterwards
    Ref<BreakableChunk> chunker;
    std::vector<Ref<GameObject>> poofObjects;
    Ref<Transform> spawnTransform;  // of the players
    Ref<GameObject> elevatorFloor;
    Ref<spkSpriteAnimator> crumblyBumblyAnimator;
    Ref<spkSpriteAnimator> smokeAnimator;
    // The animations are chosen by name, one for each stage of the ride, and the names are empty
    // by default.
    std::string elevatorDescendAnimName;
    std::string elevatorOpenAnimName;
    std::string elevatorCloseAnimName;
    std::string elevatorDepartAnimName;
    // One shake for each stage, held by value, which is why the header includes the full type.
    ScreenShakeSettings arrivalShake;
    ScreenShakeSettings doorOpenShake;
    ScreenShakeSettings doorCloseShake;
    ScreenShakeSettings departureShake;

    void DoArrival(PlayerController* player, float initialDelay);

    void ConfigureOnPlacement(RoomHandler* room) override;
};

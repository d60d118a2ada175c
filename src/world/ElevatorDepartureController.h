#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "render/ScreenShakeSettings.h"

class BreakableChunk;
class spkSprite;
enum class GlobalDungeonDataValidTilesets : int;

// Takes the players to the next floor. On the way they may also save the run and leave.
class ElevatorDepartureController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    Ref<spkSpriteAnimator> elevatorAnimator;
    Ref<spkSpriteAnimator> ceilingAnimator;
    Ref<spkSpriteAnimator> facewallAnimator;
    Ref<spkSpriteAnimator> floorAnimator;
    std::vector<Ref<spkSprite>> priorSprites;  // before it has landed
    std::vector<Ref<spkSprite>> postSprites;   // and afterwards
    Ref<BreakableChunk> chunker;
    Ref<Transform> spawnTransform;  // it comes when players are near
    Ref<GameObject> elevatorFloor;
    Ref<spkSpriteAnimator> crumblyBumblyAnimator;
    Ref<spkSpriteAnimator> smokeAnimator;
    std::string elevatorDescendAnimName;
    std::string elevatorOpenAnimName;
    std::string elevatorCloseAnimName;
    std::string elevatorDepartAnimName;
    ScreenShakeSettings arrivalShake;
    ScreenShakeSettings doorOpenShake;
    ScreenShakeSettings doorCloseShake;
    ScreenShakeSettings departureShake;
    bool ReturnToFoyerWithNewInstance = false;
    bool UsesOverrideTargetFloor = false;
    GlobalDungeonDataValidTilesets OverrideTargetFloor{};

    // Back to the hub; the second one because the other peer did so.
    void DoRenturnMainMenu();
    void NetReturnMain();

    void ConfigureOnPlacement(RoomHandler* room) override;
};

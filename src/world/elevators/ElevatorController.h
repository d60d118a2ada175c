#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "view/ScreenShakeSettings.h"

class BreakableChunk;
class CellData;
class PlayerController;
class spkSprite;
class spkSpriteAnimationClip;

// What the elevators at both ends of a floor have in common: a car that drops into its shaft, opens, and leaves again.
// The shaft is six cells wide and six deep; the wall behind it is two more rows high.
class ElevatorController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    Ref<spkSpriteAnimator> elevatorAnimator;  // the car; its default clip is the landing
    Ref<spkSpriteAnimator> floorAnimator;
    std::vector<Ref<spkSprite>> priorSprites;  // before it has landed
    std::vector<Ref<spkSprite>> postSprites;   // and afterwards
    Ref<BreakableChunk> chunker;
    Ref<Transform> spawnTransform;
    Ref<GameObject> elevatorFloor;  // of the car, while the doors are open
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

    void ConfigureOnPlacement(RoomHandler* room) override;

    // Whether everybody who lives stands on it.
    static bool HoldsAll(const SpeculativeRigidbody& floor, const std::vector<Ref<PlayerController>>& players);

protected:
    static constexpr float kDepartureShakeDelay = 0.25f;

    // Calls doThis for the cells of so many rows, the lowest of which is the shaft's own.
    void ForShaftCells(int rows, const std::function<void(CellData& cell)>& doThis) const;
    // With what the material of another sprite says, or its own.
    static void UseCutoutShader(spkSprite* sprite, const spkSprite* source = nullptr);
    void ShowBeforeLanding(bool isBefore);

    Routine Drop(float duration);
    void OpenDoors();
    void CloseDoors();
    // The car's object goes with the end of the clip.
    void SendCarAway();
    // What stands around the car and moves when it lands.
    virtual std::vector<spkSpriteAnimator*> ShaftProps() const;
    virtual void WhenCarMoves() {}
    virtual void WhenDoorsAreOpen() {}
    virtual void WhenDoorsAreClosed() = 0;

    static void Shake(const ScreenShakeSettings& settings, float delay = 0, std::optional<Vector2> origin = {});

private:
    void HandleLanded(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void HandleOpened(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
    void HandleClosed(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip);
};

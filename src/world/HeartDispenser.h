#pragma once
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "items/UsualInteractable.h"

// Keeps the hearts that players don't need until they do. All dispensers of a floor share them, and hide until there is
// one.
class HeartDispenser : public DungeonPlaceableBehaviour, public UsualInteractable {
public:
    int halfHeartId = -1;  // the pickup that it gives
    Ref<GameObject> dustVFX;

    static inline bool DispenserOnFloor = false;
    static inline int CurrentHalfHeartsStored = 0;
    static void ClearPerLevelData() {
        DispenserOnFloor = false;
        CurrentHalfHeartsStored = 0;
    }

    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;

private:
    void SetOutline(Color color);
    void SetVisible(bool isVisible);
    void ShowFill();
    void PlayOnce(const std::string& clip);
    Routine Dispense();

    bool m_isVisible = true;
    bool m_hasEverBeenRevealed = false;
    int m_cachedStored = 0;
    std::string m_currentBaseAnimation = "heart_dispenser_idle_empty";
};

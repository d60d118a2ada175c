#pragma once
#include "items/IPlayerInteractable.h"

class spkBaseSprite;

// The usual answers: it is as far away as its sprite, which has a white outline while a player may use it. Derived
// classes, which are components, say only what differs.
class UsualInteractable : public IPlayerInteractable {
public:
    float GetDistanceToPoint(Vector2 point) override;
    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    InputFunctionInteractKeyType GetInteractKeyType() override;

protected:
    static constexpr float kOutOfReach = 1000;

    // While this is false nobody can use it.
    virtual bool IsInReach() const { return true; }
    // What has the outline; null for none.
    virtual spkBaseSprite* Picture() const;
    // How far the outline lies behind the picture.
    virtual float OutlineDepth() const { return 0.4f; }
    // Things that one may take have a black outline while nobody is near.
    virtual bool HasBlackOutline() const { return false; }

    void ShowOutline(Color color);
};

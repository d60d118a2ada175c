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
    // Whether its outline invites him.
    virtual bool Invites(PlayerController* player) const { return true; }
    // What has the outline; null for none.
    virtual spkBaseSprite* Picture() const;
    // How far the outline lies behind the picture.
    virtual float OutlineDistance() const { return 0.4f; }
    // Things that one may take have a black outline while nobody is near.
    virtual bool HasBlackOutline() const { return false; }
    virtual void ShowOutline(Color color);
    void HideOutline();

    // What lies about can be used in whatever room it is.
    bool LiesAbout() const;
    void LieAbout();
    void CeaseToLieAbout();
};

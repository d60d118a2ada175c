#pragma once
#include "items/IShareItem.h"
#include "items/MapIcon.h"
#include "items/PickupObject.h"
#include "items/UsualInteractable.h"

class RoomHandler;

// What passive and active items have in common: they lie in the world, outlined and shown on the minimap, until a
// player takes them.
class HeldItem : public PickupObject, public UsualInteractable, public IShareItem {
public:
    Ref<GameObject> minimapIcon;  // without one, that of all items

    bool PickedUp() const { return m_pickedUp; }
    void RegisterMinimapIcon();
    void GetRidOfMinimapIcon() { m_mapIcon.Hide(); }

    void OnEnteredRange(PlayerController* interactor) override;
    void OnExitRange(PlayerController* interactor) override;
    void Interact(PlayerController* interactor) override;
    bool IsCanShare(PlayerController* interactor) override { return true; }
    void Share(PlayerController* interactor) override;

protected:
    // The outline and the icon; and the ways out of the world again.
    void AppearInWorld();
    void LeaveWorld();
    void ShowPickupEffect();
    // Whoever had it before in this run only hears of a synergy that it completes.
    void NotifyAgain(const PlayerController* player);
    // The other peer removes the copy that lay there, and gives its image of the player one when it has none yet.
    void TellPeer(const PlayerController* player, bool isGiven = true);
    virtual bool HasOutline() const { return true; }
    // Each frame in the world: curses smoke, and every few frames the thieving rat may come.
    void WaitInWorld(int framesBetweenRatChecks);

    bool m_pickedUp = false;
    bool m_pickedUpThisRun = false;  // first benefits are given once

private:
    RoomHandler* FindRoom() const;
    bool IsInReach() const override { return !IsBeingSold; }
    bool Invites(PlayerController*) const override { return LiesAbout(); }
    float OutlineDistance() const override { return 0.1f; }
    bool HasBlackOutline() const override { return !m_pickedUp; }
    void ShowOutline(Color color) override;
    void Wiggle(bool isHeld) const;

    MapIcon m_mapIcon;
};

#pragma once
#include "playtest/PlaytestRoller.h"
#include "playtest/PlaytestSideWay.h"

class FireplaceController;
class SecretFloorInteractableController;

// A barrel of water puts the castle's fire out; behind it is a switch, and behind that a hatch with two locks.
class PlaytestSewerWay : public PlaytestSideWay {
public:
    const char* Name() const override { return "the sewer"; }
    bool Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const override;
    bool SparesRoom(const PlaytestSight& sight) const override;

private:
    bool Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) override;
    bool PutOut(const FireplaceController& fireplace, const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool GoDown(const SecretFloorInteractableController& hatch, const PlaytestSight& sight, PlaytestPad& pad,
                PlaytestWay& way);

    PlaytestRoller m_roller;
};

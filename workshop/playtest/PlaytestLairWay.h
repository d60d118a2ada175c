#pragma once
#include "playtest/PlaytestSideWay.h"

class RedudizaruzIvuMinesHiddenTrapdoor;

// Somewhere in the mines a trapdoor lies below the dirt. Behind the rooms to which it leads, behind two walls, is the
// rat's own door, for which a shop sells the key.
class PlaytestLairWay : public PlaytestSideWay {
public:
    const char* Name() const override { return "the rat's lair"; }
    bool Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const override;
    bool SparesBlanks() const override;
    bool IsPressing(const PlaytestSight& sight) const override;

private:
    bool Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) override;
    bool ClimbBack(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    bool FindTrapdoor(const RedudizaruzIvuMinesHiddenTrapdoor& door, const PlaytestSight& sight, PlaytestPad& pad,
                      PlaytestWay& way);
    // Behind the rooms below. False when he can't get on.
    bool GoToDoor(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);

    int m_corner = 0;  // of the dirt, to which he walks
};

#pragma once
#include "playtest/PlaytestSideWay.h"

// The crest lies in the sewer, and is lost with the first hit. On the floor below, a door asks for it.
class PlaytestCathedralWay : public PlaytestSideWay {
public:
    const char* Name() const override { return "the cathedral"; }
    bool Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const override;
    bool IsPressing(const PlaytestSight& sight) const override;

private:
    bool Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) override;

    bool m_hadCrest = false;
};

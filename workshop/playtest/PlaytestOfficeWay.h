#pragma once
#include "playtest/PlaytestSideWay.h"

// The toad in the catacombs' shop buys what is dropped into its pit. A seal and two other things are too much for the
// pit's floor.
class PlaytestOfficeWay : public PlaytestSideWay {
public:
    const char* Name() const override { return "the office"; }
    bool IsReadingMap() const override;

private:
    bool Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) override;
    void DropSomething(const PlaytestSight& sight, PlaytestPad& pad);

    int m_mapFrame = -10;  // the last one in which he needed the map
    bool m_hadSeal = false;
};

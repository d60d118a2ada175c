#pragma once
#include "playtest/PlaytestSideWay.h"

// Tries all ways beside the main road that a floor offers, before he leaves it, and remembers where they have led.
class PlaytestSideWays {
public:
    PlaytestSideWays() : m_ways(PlaytestSideWay::MakeAll()) {}

    void BeginFloor();
    bool Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const;
    bool IsReadingMap() const;
    bool SparesBlanks() const;
    bool SparesRoom(const PlaytestSight& sight) const;
    // One frame on a way that can't wait until the floor is explored. False when there is none.
    bool Hurry(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    // One frame. False when nothing is left to try on this floor.
    bool Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    // The side floors that were reached, and what was in the way of others.
    std::string Summary() const;

private:
    void NoteObstacle(const PlaytestSideWay& sideWay, const std::string& obstacle, const PlaytestWay& way,
                      const PlaytestSight& sight);

    std::vector<std::unique_ptr<PlaytestSideWay>> m_ways;
    size_t m_next = 0;  // of the ways, on this floor
    int m_frames = 0;   // on the present one
    int m_framesHeldUp = 0;
    int m_framesInHurry = 0;  // on this floor
    std::vector<std::string> m_reached, m_obstacles;
};

#pragma once
#include "playtest/PlaytestSight.h"

class PickupObject;
class PlaytestPad;
class PlaytestWay;
struct IPlayerInteractable;

// One way beside the main road, as somebody takes it who has heard of it.
class PlaytestSideWay {
public:
    virtual ~PlaytestSideWay() = default;

    virtual const char* Name() const = 0;
    // He keeps it for this way, and uses it for nothing else.
    virtual bool Spares(const PlaytestSight& sight, IPlayerInteractable& thing) const { return false; }
    // Not only when all else is done.
    virtual bool IsPressing(const PlaytestSight& sight) const { return false; }
    virtual bool SparesBlanks() const { return false; }
    // Something there mustn't be hit by chance.
    virtual bool SparesRoom(const PlaytestSight& sight) const { return false; }
    // He needs the map that is open, and nobody is to close it.
    virtual bool IsReadingMap() const { return false; }
    // One frame. False when the floor has no such way, or when it can't be taken; then Obstacle() says why.
    bool Take(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
        m_obstacle.clear();
        return Go(sight, pad, way);
    }
    const std::string& Obstacle() const { return m_obstacle; }

    static std::vector<std::unique_ptr<PlaytestSideWay>> MakeAll();

protected:
    virtual bool Go(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) = 0;
    bool GiveUp(const std::string& obstacle) {
        m_obstacle = obstacle;
        return false;
    }
    // Walks up to the thing and presses the button. False when no way leads there.
    static bool Use(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, IPlayerInteractable& thing);
    // Any such thing that a shop of the floor has. Gives up when none can be paid for.
    bool Buy(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, bool (*isWanted)(const PickupObject*),
             const char* name);
    bool BuyKey(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way);
    // Into the middle of a hole.
    static bool JumpInto(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 hole);

private:
    std::string m_obstacle;
};

#pragma once
#include "playtest/PlaytestSight.h"

class Gun;
class PassiveItem;
class PickupObject;
class PlayerItem;
class PlaytestPad;

// What the playtester does with one thing to see all that it can: he fires, reloads, empties and throws a gun, uses an
// item twice, and drops what he wears.
class PlaytestTrial : public Object {
public:
    // What he doesn't part with he neither empties, throws nor drops.
    void Begin(PlayerController& hero, PickupObject& thing, bool mayPartWithIt);
    // One frame. True when he is through with it.
    bool GoOn(const PlaytestSight& sight, PlaytestPad& pad);
    bool IsUsed() const { return m_isUsed; }

private:
    bool Fire(PlaytestPad& pad, const PlayerController& hero, Gun& gun);
    bool Use(const PlaytestSight& sight, PlaytestPad& pad, PlayerItem& item);
    bool Wear(PlaytestPad& pad, PlayerController& hero, PassiveItem& item);
    void HandleUsed(PlayerController*, PlayerItem* item);

    Ref<PickupObject> m_thing;
    bool m_mayPartWithIt = false;
    int m_frame = 0;      // with it in hand
    int m_allFrames = 0;  // since it was its turn
    bool m_isUsed = false;
};

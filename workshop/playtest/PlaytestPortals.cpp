#include "playtest/PlaytestPortals.h"

#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestSight.h"
#include "playtest/PlaytestWay.h"
#include "world/elevators/WarpWingPortalController.h"

bool PlaytestPortals::Enter(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, bool isShutUp) {
    constexpr int kPatience = 1500, kTurn = 400, kBack = 40, kJourney = 150;
    constexpr float kNear = 2.5f, kThere = 0.7f;
    if (m_frames > kPatience) return false;
    for (const WarpWingPortalController* portal : m_portals.All()) {
        const WarpWingPortalController* other = portal ? portal->pairedPortal.Get() : nullptr;
        if (!other || other == portal || !portal->specRigidbody()) continue;
        const bool isNew = other->parentRoom && !other->parentRoom->hasEverBeenVisited;
        const Vector2 place = portal->specRigidbody()->UnitCenter();
        const std::optional<IntVector2> cell = isNew || isShutUp ? way.NearestCell(place, kNear) : std::nullopt;
        if (!cell) continue;
        ++m_frames;
        const Vector2 before = cell->ToCenterVector2();
        // Who came out of it has to step back first: it takes only those who step in.
        const bool stepsBack = Time::FrameCount() % kTurn < kBack && sight.room;
        if (Vector2::Distance(sight.feet, before) > kThere && Vector2::Distance(sight.feet, place) > kThere)
            way.Walk(sight, pad, before);
        else if (stepsBack)
            way.Walk(sight, pad, sight.room->GetCenterCell().ToCenterVector2());
        else
            pad.Walk((place - sight.feet).Normalized());
        m_arrival = Time::FrameCount() + kJourney;
        return true;
    }
    return Time::FrameCount() < m_arrival;
}

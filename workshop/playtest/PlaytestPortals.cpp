/*
 * Walks the hero into a portal or a door in a wall, one frame per call, and tells when he has come
 * out of it. Enter gathers the ways anew in each call, takes the first one worth it that has a
 * cell near, and goes to that cell and then straight on. Its frames add up until BeginFloor, and
 * past the limit it gives up.
 */
#include "playtest/PlaytestPortals.h"

#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestSight.h"
#include "playtest/PlaytestWay.h"
#include "world/elevators/WarpPointHandler.h"
#include "world/elevators/WarpWingPortalController.h"

bool PlaytestPortals::Portal::IsNew() const {
    return roomBeyond && roomBeyond->visibility() != RoomHandlerVisibilityStatus::CURRENT &&
           !roomBeyond->hasEverBeenVisited;
}

// Those that lead to new rooms first.
std::vector<PlaytestPortals::Portal> PlaytestPortals::FindPortals() {
    std::vector<Portal> portals;
    for (const WarpWingPortalController* portal : m_found.All<WarpWingPortalController>()) {
        const WarpWingPortalController* other = portal ? portal->pairedPortal.Get() : nullptr;
        if (other && other != portal && portal->specRigidbody())
            portals.push_back({portal->specRigidbody()->UnitCenter(), other->parentRoom});
    }
    for (const WarpPointHandler* door : m_found.All<WarpPointHandler>())
        if (door && door->AssignedTarget())
            portals.push_back({door->specRigidbody()->UnitCenter(), GetAbsoluteRoom(door->GetTargetPoint())});
    // Stable, so that ways of equal worth keep the order in which they were found and he doesn't
    // waver between them.
    std::ranges::stable_partition(portals, &Portal::IsNew);
    return portals;
}

bool PlaytestPortals::Enter(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, bool isShutUp) {
    constexpr int kPatience = 4000, kTurn = 400, kBack = 40, kJourney = 150;
    constexpr float kNear = 2.5f, kThere = 0.7f;
    if (m_frames > kPatience) return false;
    for (const Portal& portal : FindPortals()) {
        const Vector2 place = portal.place;
        const std::optional<IntVector2> cell =
            portal.IsNew() || isShutUp ? way.NearestCell(place, kNear) : std::nullopt;
        if (!cell) continue;
        ++m_frames;
        const Vector2 before = cell->ToCenterVector2();
        // Who came out of it has to step back first: it takes only those who step in.
        const bool stepsBack = PlaytestClock::Now() % kTurn < kBack && sight.room;
        if (Vector2::Distance(sight.feet, before) > kThere && Vector2::Distance(sight.feet, place) > kThere)
            way.Walk(sight, pad, before);
        else if (stepsBack)
            way.Walk(sight, pad, sight.room->GetCenterCell().ToCenterVector2());
        else
            pad.Walk((place - sight.feet).Normalized());
        // Once he is through, the room beyond no longer counts as new and the loop may find
        // nothing, so he still counts as on the way for 150 frames after his last step.
        m_arrival = PlaytestClock::Now() + kJourney;
        return true;
    }
    return PlaytestClock::Now() < m_arrival;
}

bool PlaytestPortals::HasArrived(const PlaytestSight& sight) {
    constexpr float kLeap = 10;
    // Walking doesn't cover ten tiles between two calls in successive frames, so it has to be
    // asked regularly.
    return Vector2::Distance(std::exchange(m_feet, sight.feet), sight.feet) > kLeap;
}

/*
 * Gathers what leads off a floor and gives for each way a place before it and one inside, so that
 * a walker can go to the first and step north into the second. Find takes the first one whose near
 * side can be reached.
 */
#include "playtest/PlaytestExits.h"

#include "physics/SpeculativeRigidbody.h"
#include "playtest/PlaytestWay.h"
#include "run/FoyerTombrelDoor.h"
#include "world/elevators/ElevatorDepartureController.h"
#include "world/traps/BulletVeilController.h"

static Vector2 PlaceBefore(const SpeculativeRigidbody& body) {
    constexpr float kDistance = 1.5f;
    // For a body whose bottom centre is at (10, 20) this is (10, 18.5).
    return body.UnitBottomCenter() - Vector2(0, kDistance);
}

std::vector<PlaytestExit> PlaytestExits::All() {
    std::vector<PlaytestExit> exits;
    for (const ElevatorDepartureController* elevator : m_elevators.All())
        if (elevator && elevator->elevatorFloor)
            if (const auto* floor = elevator->elevatorFloor->GetComponent<SpeculativeRigidbody>())
                exits.push_back({PlaceBefore(*floor), floor->UnitCenter()});
    // Below the last boss.
    for (const BulletVeilController* veil : m_veils.All())
        if (const SpeculativeRigidbody* gate = veil ? veil->specRigidbody() : nullptr)
            exits.push_back({PlaceBefore(*gate), gate->UnitBottomCenter() + Vector2::Up(), true});
    // After the last lesson.
    for (const FoyerTombrelDoor* door : m_doors.All())
        if (door && door->ReturnToFoyerFromTutorial)
            exits.push_back({PlaceBefore(*door->specRigidbody()), door->specRigidbody()->UnitCenter()});
    // The order counts: elevators come first, then gates, then the door of the lessons.
    return exits;
}

std::optional<PlaytestExit> PlaytestExits::Find(const PlaytestWay& way) {
    constexpr float kNear = 1.5f;
    // The first match wins, not the nearest. Reachable means that a cell within 1.5 of the place
    // before it is found on the way.
    for (const PlaytestExit& exit : All())
        if (way.NearestCell(exit.before, kNear)) return exit;
    return std::nullopt;
}

/*
 * Brings players into the hub's elevator for a wanted floor. Each frame looks at the elevator
 * afresh and picks one goal: the plate that turns it, the place between the plates, or the cabin.
 * The clock alone sets the rhythm, so nothing is stored between calls.
 */
#include "playtest/PlaytestLift.h"

#include "engine/Core.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestSight.h"
#include "playtest/PlaytestWay.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "showroom/TestAccount.h"
#include "world/elevators/ShortcutElevatorController.h"
#include "world/traps/PressurePlate.h"

// Step by step: whoever stands on a plate, or before somebody who wants money, has to go and come again.
void PlaytestLift::Ride(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, const std::string& floor) {
    constexpr int kStep = 240;
    constexpr float kFee = 3;
    const auto* lift = FindFirst<ShortcutElevatorController>();
    if (!lift) return;
    if (GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::META_CURRENCY) < kFee)
        TestAccount::Achieve({}, {}, kFee);
    way.Search(sight);
    const Vector2 plate = lift->RotateRightPlate->specRigidbody()->UnitCenter();
    // Plates at (10, 4) and (16, 4) give (13, 4), which is on neither.
    const Vector2 outside = (plate + lift->RotateLeftPlate->specRigidbody()->UnitCenter()) / 2;
    const bool isThere = lift->definedShortcuts[ShortcutElevatorController::CurrentIndex].targetLevelName == floor;
    const bool isOpen = !lift->PlayerBlocker->IsEnabled() && lift->ElevatorFloor->IsEnabled();
    // While it has to be turned, the host is sent to the plate in frames 0 to 239 and 480 to 719,
    // and outside in between. The fourth step is spent outside even when the cabin is open.
    if (PlaytestClock::Now() / kStep % 4 == 3)
        way.Walk(sight, pad, outside);
    else if (isThere && isOpen)
        way.Walk(sight, pad, lift->ElevatorFloor->GetComponent<SpeculativeRigidbody>()->UnitCenter(), 0.2f);
    else if (!isThere && !GameNetPortal::IsViceClient() && PlaytestClock::Now() / kStep % 2 == 0)
        way.Walk(sight, pad, plate);
    else
        way.Walk(sight, pad, outside);
}

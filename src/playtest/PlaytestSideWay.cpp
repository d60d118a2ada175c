/*
 * Holds what side ways share: the list of them, and two moves to be called repeatedly, one to use
 * a thing and one to enter a hole. Both refresh the search before asking for a place, and return
 * whether one was found, not whether the move is finished.
 */
#include "playtest/PlaytestSideWay.h"

#include "playtest/PlaytestExplorer.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestSewerWay.h"
#include "playtest/PlaytestWay.h"

std::vector<std::unique_ptr<PlaytestSideWay>> PlaytestSideWay::MakeAll() {
    std::vector<std::unique_ptr<PlaytestSideWay>> ways;
    ways.push_back(std::make_unique<PlaytestSewerWay>());
    return ways;
}

bool PlaytestSideWay::Use(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, IPlayerInteractable& thing) {
    constexpr int kPressTime = 15;
    way.Search(sight);
    const std::optional<Vector2> place = PlaytestExplorer::PlaceToUse(sight, way, thing);
    // Taps on every fifteenth frame only, so that the button is released between presses.
    if (place && way.Walk(sight, pad, *place) && Time::FrameCount() % kPressTime == 0)
        pad.Tap(InputControlType::Action1);
    return place.has_value();
}

bool PlaytestSideWay::JumpInto(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 hole) {
    constexpr float kNear = 3.5f;
    way.Search(sight);
    const std::optional<IntVector2> edge = way.NearestCell(hole, kNear);
    // Within 3.5 units the pad steers straight at the hole, as the path would only lead to a cell
    // near it.
    if (Vector2::Distance(sight.feet, hole) < kNear)
        pad.Walk((hole - sight.feet).Normalized());
    else if (edge)
        way.Walk(sight, pad, edge->ToCenterVector2());
    return edge.has_value();
}

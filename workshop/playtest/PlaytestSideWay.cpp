/*
 * Holds the steps from which the side ways are built: using a thing, buying one and jumping into a
 * hole. Each call plays one frame, and its result says whether there is a way, not whether the
 * deed is done. The caller therefore has to look at the world for success and call again until it
 * shows.
 */
#include "playtest/PlaytestSideWay.h"

#include "core/Vector2Extensions.h"
#include "engine/scene/Scene.h"
#include "items/pickups/DuzEvudirPickup.h"
#include "items/shops/ShopItemController.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestCathedralWay.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestLairWay.h"
#include "playtest/PlaytestOfficeWay.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestSewerWay.h"
#include "playtest/PlaytestWay.h"

// The order matters: PlaytestSideWays tries them from first to last.
std::vector<std::unique_ptr<PlaytestSideWay>> PlaytestSideWay::MakeAll() {
    std::vector<std::unique_ptr<PlaytestSideWay>> ways;
    ways.push_back(std::make_unique<PlaytestSewerWay>());
    ways.push_back(std::make_unique<PlaytestCathedralWay>());
    ways.push_back(std::make_unique<PlaytestLairWay>());
    ways.push_back(std::make_unique<PlaytestOfficeWay>());
    return ways;
}

bool PlaytestSideWay::Use(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, IPlayerInteractable& thing) {
    // He presses only on clock frames that 15 divides, such as 30 and 45, and keeps walking
    // meanwhile.
    constexpr int kPressTime = 15;
    constexpr float kReach = 0.9f, kNear = 0.1f;
    way.Search(sight);
    // As near as he can get, since there may be other things beside it.
    const std::optional<Vector2> place = way.PlaceToUse(sight, thing, true);
    if (place)
        way.Walk(sight, pad, *place, kNear);
    else
        way.ForgetObstacles();  // such as the counter itself
    // A counter may keep him from the place itself.
    if (thing.GetDistanceToPoint(sight.hero->CenterPosition()) < kReach && PlaytestClock::Now() % kPressTime == 0)
        pad.Tap(InputControlType::Action1);
    // Depends on the place alone. He may have pressed the button in this very frame though it is
    // false, as the reach is measured apart from it.
    return place.has_value();
}

bool PlaytestSideWay::Buy(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way,
                          bool (*isWanted)(const PickupObject*), const char* name) {
    const int coins = sight.hero->carriedConsumables.Currency();
    // The first ware that fits is taken, be it near or far, cheap or dear. A price equal to his
    // coins will do: 30 coins pay for 30, but not for 31.
    for (ShopItemController* ware : FindAll<ShopItemController>(true))
        if (!ware->Acquired() && isWanted(ware->item) && ware->ModifiedPrice() <= coins)
            return Use(sight, pad, way, *ware) || GiveUp(Format("no way to the {0}", name));
    return GiveUp(Format("no {0} is to be had for {1} coins", name, coins));
}

bool PlaytestSideWay::BuyKey(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    return Buy(sight, pad, way, [](const PickupObject* thing) { return Is<DuzEvudirPickup>(thing); }, "key");
}

bool PlaytestSideWay::JumpInto(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way, Vector2 hole) {
    constexpr float kNear = 3.5f;
    way.Search(sight);
    // The cell to walk to is sought within the same 3.5 at which he leaves the path and heads
    // straight for the middle, so arriving there lets the second part begin.
    const std::optional<IntVector2> edge = way.NearestCell(hole, kNear);
    if (Vector2::Distance(sight.feet, hole) < kNear)
        pad.Walk((hole - sight.feet).Normalized());
    else if (edge)
        way.Walk(sight, pad, edge->ToCenterVector2());
    return edge.has_value();
}

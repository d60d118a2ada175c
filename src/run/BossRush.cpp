/*
 * Numbers the floors of a boss rush. Both directions filter RunFloor::All() in the same way and
 * keep its order, so a number and its floor agree as long as isSuper is the same.
 */
#include "run/BossRush.h"

#include "run/RunFloor.h"

static std::vector<const RunFloor*> Floors(bool isSuper) {
    std::vector<const RunFloor*> floors = RunFloor::All();
    std::erase_if(floors, [isSuper](const RunFloor* floor) {
        const bool isOnlyInSuper = floor->IsSideFloor() || floor->Has(FloorTrait::LastBoss);
        return floor->bossRushFlow.empty() || (isOnlyInSuper && !isSuper);
    });
    return floors;
}

const RunFloor* BossRush::FloorAt(bool isSuper, int number) {
    const std::vector<const RunFloor*> floors = Floors(isSuper);
    // Number 1 is index 0. The signed size lets zero and negative numbers be compared correctly
    // and give null.
    return number >= 1 && number <= std::ssize(floors) ? floors[number - 1] : nullptr;
}

int BossRush::NumberOf(bool isSuper, const RunFloor& floor) {
    const std::vector<const RunFloor*> floors = Floors(isSuper);
    const auto found = std::ranges::find(floors, &floor);
    // A floor outside the rush gives 1, just as the first floor does.
    return found == floors.end() ? 1 : static_cast<int>(found - floors.begin()) + 1;
}

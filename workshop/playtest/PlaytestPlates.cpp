/*
 * Walks the hero to one pressure plate after another. FindNext picks one in his room that players
 * can trigger and that isn't done yet, and Press keeps it as the goal over the frames until he is
 * there or his patience ends.
 */
#include "playtest/PlaytestPlates.h"

#include "core/Vector2Extensions.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/SpeculativeRigidbody.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"
#include "world/traps/PressurePlate.h"

PressurePlate* PlaytestPlates::FindNext(const PlaytestSight& sight, const PlaytestWay& way) {
    constexpr float kNear = 1;
    for (PressurePlate* plate : m_plates.All()) {
        if (!plate || !plate->PlayersCanTrigger || !plate->gameObject()->IsActive()) continue;
        const Vector2 place = plate->specRigidbody()->UnitCenter();
        if (sight.room && sight.room->ContainsPosition(ToIntVector2(place)) && way.NearestCell(place, kNear) &&
            std::ranges::count(m_done, Ref<PressurePlate>(plate)) == 0)
            return plate;
    }
    return nullptr;
}

bool PlaytestPlates::Press(const PlaytestSight& sight, PlaytestPad& pad, PlaytestWay& way) {
    constexpr int kPatience = 600;
    if (!m_goal) m_goal = FindNext(sight, way);
    if (!m_goal) return false;
    // Either way the plate counts as done, or one that he can't reach would be chosen again and
    // again.
    if (way.Walk(sight, pad, m_goal->specRigidbody()->UnitCenter()) || ++m_frames > kPatience) {
        m_done.push_back(std::exchange(m_goal, nullptr));
        m_frames = 0;
    }
    return true;
}

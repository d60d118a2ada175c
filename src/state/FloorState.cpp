/*
 * Lists the fields and upper limits of a floor's records, and looks up a changed thing by id and
 * kind.
 */
#include "state/FloorState.h"

#include <algorithm>

#include "engine/core/Limits.h"

RECORD(ThingId, room, number, part);
RECORD(ThingState, id, kind, isUsedUp, isGone, memory);
RECORD(FloorState, things);
LIMITS(ThingState, AT_MOST(kind, 100), AT_MOST(memory, 100));
LIMITS(FloorState, AT_MOST(things, 5000));

// The pointer leads into things, so it lasts until that vector changes.
const ThingState* FloorState::Find(const ThingId& id, std::string_view kind) const {
    const auto found =
        std::ranges::find_if(things, [&](const ThingState& each) { return each.id == id && each.kind == kind; });
    return found != things.end() ? &*found : nullptr;
}

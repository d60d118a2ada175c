/*
 * Turns the floor lists of an older save, which know things by place, into a FloorState that knows
 * them by id and kind. NameThings runs three passes over the saved lists, and FindAt picks the
 * matching thing for each entry. StateOf then finds or adds its record. Entries that find a match
 * leave the floor's lists, and the others stay there.
 */
#include "run/OlderRuns.h"

#include "items/FloorThings.h"
#include "run/MidGameFloorData.h"

using End = FloorThings::End;
using Thing = FloorThings::Thing;

// The nearest to the place. Null when it isn't there.
static const Thing* FindAt(const std::vector<Thing>& things, Vector2 place, auto isMeant) {
    // Starts as the greatest distance allowed, then shrinks to the best so far. A thing exactly 1
    // away still counts, and of two equally near the earlier one wins.
    constexpr float kSamePlace = 1;
    const Thing* nearest = nullptr;
    float least = kSamePlace;
    for (const Thing& each : things) {
        const float distance = Vector2::Distance(each.place, place);
        if (distance > least || (nearest && distance == least) || !isMeant(each)) continue;
        nearest = &each;
        least = distance;
    }
    return nearest;
}

// The reference points into state.things, so use it before the next call, which may add a record
// and move the others.
static ThingState& StateOf(FloorState& state, const Thing& thing) {
    if (const ThingState* known = state.Find(thing.id, thing.kind)) return const_cast<ThingState&>(*known);
    return state.things.emplace_back(ThingState{thing.id, thing.kind});
}

// Which of those of its class at its place.
static int NumberOf(const std::vector<Thing>& things, const Thing& thing) {
    // The span ends just before thing, so thing must be an element of the list itself, not a copy.
    // Two alike at one place get 0 and 1.
    return static_cast<int>(std::ranges::count_if(std::span(things.data(), &thing), [&](const Thing& each) {
        return each.remembers && each.kind == thing.kind && each.place == thing.place;
    }));
}

FloorState OlderRuns::NameThings(MidGameFloorData& floor, const FloorThings& floorThings) {
    const std::vector<Thing>& things = floorThings.All();
    FloorState state;
    const auto end = [&](Vector2 place, End how) {
        const Thing* found = FindAt(things, place, [&](const Thing& each) {
            // Skips what is already used up, so two entries for one place mark two things.
            const ThingState* known = state.Find(each.id, each.kind);
            return each.end == how && each.thing && !(known && known->isUsedUp);
        });
        if (found) StateOf(state, *found).isUsedUp = true;
        return found != nullptr;
    };
    std::erase_if(floor.beaten, [&](Vector2 place) { return end(place, End::Beaten); });
    std::erase_if(floor.usedUp, [&](Vector2 place) { return end(place, End::UsedUp) || end(place, End::Taken); });
    std::erase_if(floor.things, [&](const MidGameThingData& saved) {
        const Thing* found = FindAt(things, saved.place, [&](const Thing& each) {
            return each.remembers && each.thing && each.kind == saved.kind && NumberOf(things, each) == saved.number;
        });
        if (!found) return false;
        ThingState& known = StateOf(state, *found);
        known.isGone = saved.isGone;
        known.memory = saved.memory;
        return true;
    });
    return state;
}

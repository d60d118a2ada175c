#pragma once
#include "state/FloorState.h"

class FloorThings;
class MidGameFloorData;

// Runs that were saved before things had names know them by the places where they stood at first.
namespace OlderRuns {
// The names of what is there. It goes from the lists of places; the rest may be in rooms that aren't dug yet.
FloorState NameThings(MidGameFloorData& floor, const FloorThings& things);
}  // namespace OlderRuns

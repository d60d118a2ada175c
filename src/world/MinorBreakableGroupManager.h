#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

// What the others do when one of the group breaks: they fall, they break too, or nothing.
ENUM(MinorBreakableGroupManagerMinorBreakableGroupBehavior, TRIGGERS_DEBRIS = 0, TRIGGERS_BREAK = 1, NONE = 2);

// Small things that stand together, as the bottles on a table.
class MinorBreakableGroupManager : public OrvikBehaviour {
public:
    using MinorBreakableGroupBehavior = MinorBreakableGroupManagerMinorBreakableGroupBehavior;

    MinorBreakableGroupBehavior behavior = MinorBreakableGroupBehavior::TRIGGERS_DEBRIS;
    bool autodetectDimensions = true;
    IntVector2 overridePixelDimensions;

    void DeregisterDebris(DebrisObject* debris);
};

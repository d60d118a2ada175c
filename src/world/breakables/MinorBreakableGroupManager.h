#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

// What the others do when one of the group breaks: they fall, they break too, or nothing.
ENUM(MinorBreakableGroupManagerMinorBreakableGroupBehavior, TRIGGERS_DEBRIS = 0, TRIGGERS_BREAK = 1, NONE = 2);

// Small things that stand together, as the bottles on a table. Each leaves the group when it breaks or falls.
class MinorBreakableGroupManager : public OrvikBehaviour {
public:
    using MinorBreakableGroupBehavior = MinorBreakableGroupManagerMinorBreakableGroupBehavior;

    MinorBreakableGroupBehavior behavior = MinorBreakableGroupBehavior::TRIGGERS_DEBRIS;
    bool autodetectDimensions = true;
    IntVector2 overridePixelDimensions;

    // Takes in all that stands below it.
    void Initialize();
    void RegisterMinorBreakable(MinorBreakable* breakable);
    void RegisterDebris(DebrisObject* debris);
    void DeregisterMinorBreakable(MinorBreakable* breakable);
    void DeregisterDebris(DebrisObject* debris);

    void InformBroken(MinorBreakable* breakable, Vector2 breakForce, float breakHeight);
    // What they stand on is knocked over: all fall.
    void Destabilize(Vector3 force, float height);
    // In units.
    Vector2 GetDimensions() const;

private:
    std::vector<Ref<MinorBreakable>> registeredBreakables;
    std::vector<Ref<DebrisObject>> registeredDebris;
};

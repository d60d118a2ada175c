#pragma once
#include "core/IntVector2.h"
#include "core/OrvikBehaviour.h"

class SpeculativeRigidbody;

// A boss fights where the doors have shut, and goes into none of the doorways, whatever moves him.
class StaysInRoom : public OrvikBehaviour {
public:
    // Whether his path may lead over the cell; it is the lower left one of those that he stands on. Whoever is none of
    // them may go anywhere, and so may he while he stands outside.
    static bool MayStandOn(const AIActor& actor, IntVector2 cell);
    // Whether a step leads his feet out of these bounds, in pixels, or further out.
    static bool LeadsOut(const SpeculativeRigidbody& body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                         IntVector2 min, IntVector2 max);

    void WhenStarted() override;

private:
    static bool IsHeld(const AIActor& actor);
    void HoldBack(SpeculativeRigidbody* body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                  bool& validLocation);
};

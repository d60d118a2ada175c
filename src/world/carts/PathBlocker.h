#pragma once
#include "core/OrvikBehaviour.h"

class OccupiedCells;

// Keeps paths, and perhaps goop, off the cells below its object.
class PathBlocker : public OrvikBehaviour {
public:
    bool BlocksGoopsToo = false;

    static void BlockRigidbody(SpeculativeRigidbody* rigidbody, bool blockGoopsToo);

    void WhenStarted() override;
    void WhenDestroyed() override;

private:
    std::vector<Ref<OccupiedCells>> m_cells;  // which the room's path finder marks again when something else has moved
};

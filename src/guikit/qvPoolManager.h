#pragma once
#include "engine/Core.h"
#include "run/ILevelLoadedListener.h"

// Keeps copies of the GUI's templates ready.
class qvPoolManager : public Component, public ILevelLoadedListener {
public:
    void OrvikOnLevelWasLoaded() override;
};

#pragma once
#include "engine/scene/Task.h"

// Rids the cloud of saves that nobody needs: surplus copies, and what is shown of saves that are gone.
struct SaveNeedlessHandler {
    static Task<> DeleteNeedlessSaves();
};

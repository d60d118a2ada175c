#pragma once
#include <functional>

// Rids the cloud of saves that nobody needs: surplus copies, and what is shown of saves that are gone.
struct SaveNeedlessHandler {
    static void DeleteNeedlessSaves(std::function<void()> callback);
};

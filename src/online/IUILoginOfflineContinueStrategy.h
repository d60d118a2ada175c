#pragma once
#include "engine/core/Object.h"

// Offers a player to go back into the run that a crash or a lost connection ended, after the login.
class IUILoginOfflineContinueStrategy : public Object {
public:
    virtual void Init() {}
    virtual void Clear() {}
    // May answer later.
    virtual void IsNeedOfflineContinue(std::function<void(bool)> callback) = 0;
    virtual void HandleOfflineContinue() = 0;
};

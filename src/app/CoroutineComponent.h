#pragma once
#include "app/ComponentBase.h"

// Runs routines that outlive the objects that start them.
class CoroutineComponent : public ComponentBase {
public:
    // One that runs under the same name already is stopped.
    RunningRoutine* Run(Routine function, const std::string& trackingName = "");
    void Stop(const std::string& trackingName);
    void Stop(RunningRoutine* routine) { StopRoutine(routine); }
    bool IsRunning(const std::string& trackingName) const;
};

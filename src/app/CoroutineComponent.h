#pragma once
#include "app/ComponentBase.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/Routines.h"

// Runs routines that outlive the objects that start them.
class CoroutineComponent : public ComponentBase {
public:
    // One that runs under the same name already is stopped.
    RunningRoutine* Run(Routine function, const std::string& trackingName = "");
    void Stop(const std::string& trackingName);
    void Stop(RunningRoutine* routine) { StopRoutine(routine); }
    bool IsRunning(const std::string& trackingName) const;

private:
    struct Tracked {
        int number = 0;
        Ref<RunningRoutine> routine;
    };
    Routine Carry(Routine function, std::string trackingName, int number);

    Dictionary<std::string, Tracked> m_tracking;
    int m_currentUuid = 0;
};

#pragma once
#include "core/ComponentBase.h"
#include "engine/core/Dictionary.h"
#include "engine/scene/Routines.h"

// Runs routines that outlive the objects that start them.
class CoroutineComponent : public ComponentBase {
public:
    // Null until the shell starts.
    static inline constinit Question<CoroutineComponent*()> Instance{[]() -> CoroutineComponent* { return nullptr; }};

    // One that runs under the same name already is stopped. Whose method it is, he is kept until it ends.
    RunningRoutine* Run(FreeRoutine function, const std::string& trackingName = "") {
        return Run({}, std::move(function), trackingName);
    }
    RunningRoutine* Run(Ref<Object> whose, Routine function, const std::string& trackingName = "");
    // It ends with its owner, but goes on while that is switched off.
    void RunFor(Component* owner, Routine function);
    // By the shell, or by its owner where a scene has none.
    static void RunAnywhere(Component* owner, Routine function);
    void Stop(const std::string& trackingName);
    void Stop(RunningRoutine* routine) { StopRoutine(routine); }
    bool IsRunning(const std::string& trackingName) const;

    void OnUpdate(float deltaTime, float realDeltaTime) override;

private:
    struct Tracked {
        int number = 0;
        Ref<RunningRoutine> routine;
    };
    Routine Carry(Routine function, std::string trackingName, int number);

    struct Owned {
        Ref<Component> owner;
        Ref<RunningRoutine> routine;
    };

    Dictionary<std::string, Tracked> m_tracking;
    std::vector<Owned> m_owned;
    int m_currentUuid = 0;
};

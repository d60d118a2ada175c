#pragma once
#include "core/Question.h"
#include "engine/Core.h"

// A part of the application's shell, on a child of the entry object. Others reach it through GameEntry.
class ComponentBase : public Component {
public:
    // When the object wakes, when the shell starts, and once a frame, each in this order.
    virtual void OnAwake() {}
    virtual void OnStart() {}
    virtual void OnUpdate(float deltaTime, float realDeltaTime) {}
    virtual void OnClear() {}

    void WhenCreated() override;

    static inline constinit Question<void(ComponentBase* component)> Register{[](ComponentBase*) {}};
};

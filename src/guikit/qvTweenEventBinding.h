#pragma once
#include "engine/Core.h"

class qvEventBinding;

// Lets events of a component play, stop and reset a tween.
//     qvTweenEventBinding: {Tween: ./Beat, EventSource: ., StartEvent: MouseEnter, StopEvent: MouseLeave}
class qvTweenEventBinding : public Component {
public:
    Ref<Component> Tween;
    Ref<Component> EventSource;
    std::string StartEvent, StopEvent, ResetEvent;  // those that are empty do nothing

    void Bind();
    void Unbind();
    bool IsValid() const;

    void WhenEnabled() override;
    void WhenStarted() override { WhenEnabled(); }
    void WhenDisabled() override { Unbind(); }

private:
    std::vector<Ref<qvEventBinding>> m_bindings;
};

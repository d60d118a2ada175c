#pragma once
#include "guikit/qvPropertyBinding.h"

class qvEventBinding;

// Copies a value only when an event of its component tells of it.
class qvEventDrivenPropertyBinding : public qvPropertyBinding {
public:
    std::string SourceEventName;
    std::string TargetEventName;  // none for one way

    static qvEventDrivenPropertyBinding* Bind(Component* sourceComponent, const std::string& sourceProperty,
                                              const std::string& sourceEvent, Component* targetComponent,
                                              const std::string& targetProperty, const std::string& targetEvent);
    static qvEventDrivenPropertyBinding* Bind(GameObject* hostObject, Component* sourceComponent,
                                              const std::string& sourceProperty, const std::string& sourceEvent,
                                              Component* targetComponent, const std::string& targetProperty,
                                              const std::string& targetEvent);

    // Without a source event the value is copied once, and nothing is bound.
    void Bind() override;
    void Unbind() override;
    void EachFrame() override {}

    // What the events call.
    void MirrorSourceProperty();
    void MirrorTargetProperty();

private:
    qvEventBinding* Listen(Component* source, const std::string& eventName, const char* handler);

    Ref<qvEventBinding> m_sourceEventBinding;
    Ref<qvEventBinding> m_targetEventBinding;
};

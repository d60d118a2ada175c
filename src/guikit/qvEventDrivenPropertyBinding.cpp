/*
 * Keeps two properties equal by listening to events instead of working each frame. The static Bind
 * adds the component and fills its fields, then the member Bind creates up to two helper
 * qvEventBinding components on the same object, one for each event. Their handlers are called by
 * name, which is why both mirror methods are registered here. Unbind removes the helpers again.
 */
#include "guikit/qvEventDrivenPropertyBinding.h"

#include "guikit/qvEventBinding.h"

CLASS(qvEventDrivenPropertyBinding, qvPropertyBinding, SourceEventName, TargetEventName);
METHODS(qvEventDrivenPropertyBinding, MirrorSourceProperty, MirrorTargetProperty);

qvEventDrivenPropertyBinding* qvEventDrivenPropertyBinding::Bind(
    Component* sourceComponent, const std::string& sourceProperty, const std::string& sourceEvent,
    Component* targetComponent, const std::string& targetProperty, const std::string& targetEvent) {
    // Checked here already, because the source's own object becomes the host.
    if (!sourceComponent) throw std::invalid_argument("sourceComponent");
    return Bind(sourceComponent->gameObject(), sourceComponent, sourceProperty, sourceEvent, targetComponent,
                targetProperty, targetEvent);
}

qvEventDrivenPropertyBinding* qvEventDrivenPropertyBinding::Bind(GameObject* hostObject, Component* sourceComponent,
                                                                 const std::string& sourceProperty,
                                                                 const std::string& sourceEvent,
                                                                 Component* targetComponent,
                                                                 const std::string& targetProperty,
                                                                 const std::string& targetEvent) {
    CheckEnds(hostObject, sourceComponent, sourceProperty, targetComponent, targetProperty);
    if (sourceEvent.empty()) throw std::invalid_argument("sourceEvent");
    auto* binding = hostObject->AddComponent<qvEventDrivenPropertyBinding>();
    binding->DataSource = {sourceComponent, sourceProperty};
    binding->DataTarget = {targetComponent, targetProperty};
    binding->SourceEventName = sourceEvent;
    binding->TargetEventName = targetEvent;
    // Reads the fields set above, so it must come last.
    binding->Bind();
    return binding;
}

qvEventBinding* qvEventDrivenPropertyBinding::Listen(Component* source, const std::string& eventName,
                                                     const char* handler) {
    // An empty or blank name means no listener; for the target that makes the binding one way.
    if (eventName.find_first_not_of(" \t\r\n") == std::string::npos) return nullptr;
    auto* binding = gameObject()->AddComponent<qvEventBinding>();
    binding->DataSource = {source, eventName};
    binding->DataTarget = {this, handler};
    binding->Bind();
    return binding;
}

void qvEventDrivenPropertyBinding::Bind() {
    if (m_isBound || !FindProperties()) return;
    Unbind();  // one without a source event may still listen to the target
    m_sourceEventBinding = Listen(DataSource.Component, SourceEventName, "MirrorSourceProperty");
    m_targetEventBinding = Listen(DataTarget.Component, TargetEventName, "MirrorTargetProperty");
    if (!m_targetEventBinding) ChooseFormat();
    // The two begin equal, with the source's value; whatever the target held is overwritten.
    MirrorSourceProperty();
    // Only the source listener counts. With just a target event this stays false, and a later Bind
    // starts over.
    m_isBound = m_sourceEventBinding;
}

void qvEventDrivenPropertyBinding::Unbind() {
    m_isBound = false;
    for (Ref<qvEventBinding>* binding : {&m_sourceEventBinding, &m_targetEventBinding}) {
        if (!*binding) continue;
        (*binding)->Unbind();
        GameObject::Destroy(*binding);
        *binding = nullptr;
    }
}

void qvEventDrivenPropertyBinding::MirrorSourceProperty() { CopyToTarget(); }
void qvEventDrivenPropertyBinding::MirrorTargetProperty() { CopyToSource(); }

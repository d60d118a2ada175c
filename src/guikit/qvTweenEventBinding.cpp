/*
 * Ties events of one component to Play, Stop and Reset of a tween by adding a qvEventBinding for
 * each event named. Enabling settles the two references and binds if they are valid; disabling
 * takes the bindings down and destroys them.
 */
#include "guikit/qvTweenEventBinding.h"

#include "guikit/qvEventBinding.h"
#include "guikit/qvTweenComponentBase.h"

CLASS(qvTweenEventBinding, Component, Tween, EventSource, StartEvent, StopEvent, ResetEvent);

void qvTweenEventBinding::WhenEnabled() {
    // Content names the objects alone.
    if (Tween && !As<qvTweenComponentBase>(Tween)) Tween = Tween->GetComponent<qvTweenComponentBase>();
    // The first name that isn't empty decides which component is the source, so the other events
    // must belong to it as well.
    for (const std::string& name : {StartEvent, StopEvent, ResetEvent}) {
        if (name.empty()) continue;
        qvComponentMemberInfo source{EventSource, name};
        source.FindOwner();
        EventSource = source.Component;
        break;
    }
    if (IsValid()) Bind();
}

bool qvTweenEventBinding::IsValid() const {
    if (!Tween || !EventSource || (StartEvent.empty() && StopEvent.empty() && ResetEvent.empty())) return false;
    return std::ranges::all_of(std::array{StartEvent, StopEvent, ResetEvent}, [&](const std::string& name) {
        return name.empty() || Members::FindEvent(EventSource->GetClass(), name);
    });
}

void qvTweenEventBinding::Bind() {
    // WhenStarted runs WhenEnabled again; without this check a second set of bindings would be
    // added.
    if (!m_bindings.empty()) return;
    const std::pair<std::string, const char*> ends[] = {
        {StartEvent, "Play"}, {StopEvent, "Stop"}, {ResetEvent, "Reset"}};
    for (const auto& [event, handler] : ends) {
        if (event.empty()) continue;
        auto* binding = gameObject()->AddComponent<qvEventBinding>();
        binding->DataSource = {EventSource, event};
        binding->DataTarget = {Tween, handler};
        binding->Bind();
        m_bindings.push_back(binding);
    }
}

void qvTweenEventBinding::Unbind() {
    // The list is emptied first, so a later Bind can fill it again.
    for (qvEventBinding* binding : std::exchange(m_bindings, {})) {
        if (!binding) continue;
        binding->Unbind();
        GameObject::Destroy(binding);
    }
}

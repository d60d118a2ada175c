/*
 * Connects an event of one component to a method of another, found by the names in DataSource and
 * DataTarget. Bind checks both ends, keeps them and adds itself as listener; HearEvent then passes
 * the arguments of each event on to the kept target until Unbind.
 */
#include "guikit/qvEventBinding.h"

#include "engine/scene/Messages.h"

CLASS(qvEventBinding, EventListener, DataSource, DataTarget, AutoBind, AutoUnbind);

void qvEventBinding::BindByItself() {
    if (!AutoBind || IsBound()) return;
    DataSource.FindOwner();
    DataTarget.FindOwner();
    // Tried at enabling and again at start, quietly: Bind would log an error for ends that aren't
    // valid yet.
    if (DataSource.IsValid() && DataTarget.IsValid()) Bind();
}

void qvEventBinding::WhenDisabled() {
    if (AutoUnbind) Unbind();
}

void qvEventBinding::Bind() {
    if (IsBound()) return;
    if (!DataSource.IsValid() || !DataTarget.IsValid()) {
        Log::Error("Invalid event binding configuration - Source:{0}, Target:{1}", DataSource.ToString(),
                   DataTarget.ToString());
        return;
    }
    if (!DataTarget.GetMethod()) {
        Log::Error("Event handler not found: {0}.{1}", DataTarget.Component->GetClass().name, DataTarget.MemberName);
        return;
    }
    m_event = Members::FindEvent(DataSource.Component->GetClass(), DataSource.MemberName);
    if (!m_event) return;
    m_source = DataSource.Component;
    m_target = DataTarget.Component;
    m_handler = DataTarget.MemberName;
    m_event->Add(m_source.Get(), this);
}

void qvEventBinding::Unbind() {
    if (!IsBound()) return;
    // A source that is gone has no listener to remove, but the fields are still cleared, since
    // IsBound looks at m_event.
    if (m_source) m_event->Remove(m_source.Get(), this);
    m_event = nullptr;
    m_source = m_target = nullptr;
}

void qvEventBinding::HearEvent(std::span<const AnyValue> arguments) {
    if (m_target) Messages::Call(m_target, m_handler, arguments);
}

std::string qvEventBinding::ToString() const {
    return Format("Bind {0} -> {1}", DataSource.ToEndText(), DataTarget.ToEndText());
}

#include "net/EventComponent.h"

CLASS(EventComponent, ComponentBase);

void EventComponent::Fire(Object* sender, Ref<EventBase> event) { m_frameEventPool.push_back({sender, event, {}}); }

void EventComponent::FireNow(Object* sender, EventBase* event) {
    const Handlers* found = m_eventPool.Find(event->Id());
    if (!found) return;
    Handlers handlers = *found;  // they may subscribe others, which moves the table
    handlers(sender, event);
}

void EventComponent::OnUpdate(float, float) {
    // Who hears an event is settled before the first handler runs, and what they fire waits for the next frame.
    std::vector<EventInfo> events = std::exchange(m_frameEventPool, {});
    for (EventInfo& info : events)
        if (const Handlers* found = m_eventPool.Find(info.event->Id())) info.handlers = *found;
    for (const EventInfo& info : events) info.handlers(info.sender, info.event);
}

void EventComponent::Clear() {
    m_eventPool.Clear();
    m_frameEventPool.clear();
}

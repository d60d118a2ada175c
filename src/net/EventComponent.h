#pragma once
#include "core/ComponentBase.h"
#include "engine/core/Dictionary.h"
#include "net/EventBase.h"

// The bus on which the shell and the online layer tell each other of events, by their ids:
//     EventComponent::Instance()->Subscribe<&MyWindow::OnLoadNextLevel>(LoadNextLevelEvent::EvtId, this);
// Handlers take the sender and the event.
class EventComponent : public ComponentBase {
public:
    // Null until the shell starts.
    static inline constinit Question<EventComponent*()> Instance{[]() -> EventComponent* { return nullptr; }};

    template <auto Method>
    void Subscribe(int id, OwnerOf<Method>* target) {
        m_eventPool[id].template Add<Method>(target);
    }
    template <auto Method>
    void Unsubscribe(int id, OwnerOf<Method>* target) {
        if (Handlers* handlers = m_eventPool.Find(id)) handlers->template Remove<Method>(target);
    }
    // Whether anybody has ever subscribed.
    bool Check(int id) const { return m_eventPool.Find(id) != nullptr; }

    // In the next frame, or inside the call.
    void Fire(Object* sender, Ref<EventBase> event);
    void FireNow(Object* sender, EventBase* event);

    void OnUpdate(float deltaTime, float realDeltaTime) override;
    void WhenDestroyed() override { Clear(); }
    void Clear();

private:
    using Handlers = ::Event<void(Object* sender, EventBase* event)>;
    struct EventInfo {
        Ref<Object> sender;
        Ref<EventBase> event;
        Handlers handlers;
    };

    Dictionary<int, Handlers> m_eventPool;
    std::vector<EventInfo> m_frameEventPool;
};

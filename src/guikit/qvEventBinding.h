#pragma once
#include "engine/scene/Members.h"
#include "guikit/qvComponentMemberInfo.h"

// Lets an event of one component call a method of another, both named in content. The method takes what the event
// tells, or nothing.
class qvEventBinding : public EventListener, public IDataBindingComponent {
public:
    qvComponentMemberInfo DataSource;  // the event
    qvComponentMemberInfo DataTarget;  // the method
    bool AutoBind = true;
    bool AutoUnbind = true;

    bool IsBound() const override { return m_event; }
    void Bind() override;
    void Unbind() override;
    std::string ToString() const;

    void WhenEnabled() override { BindByItself(); }
    void WhenStarted() override { BindByItself(); }
    void WhenDisabled() override;
    void WhenDestroyed() override { Unbind(); }
    void HearEvent(std::span<const AnyValue> arguments) override;

private:
    void BindByItself();

    // As they were when it was bound.
    Ref<Component> m_source;
    Ref<Component> m_target;
    std::string m_handler;
    const EventMember* m_event = nullptr;
};

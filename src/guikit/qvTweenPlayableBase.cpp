/*
 * Tells the components of the own object first, then the listeners of the event.
 */
#include "guikit/qvTweenPlayableBase.h"

#include "engine/scene/Messages.h"

CLASS(qvTweenPlayableBase, Component);

void qvTweenPlayableBase::Notify(const char* name, Event<TweenNotification>& event) {
    Messages::Send(gameObject(), name, {static_cast<Object*>(this)});
    event(this);
}

/*
 * Enters a new component in GameEntry before its own OnAwake runs, so OnAwake can already look it
 * up.
 */
#include "app/ComponentBase.h"

#include "app/GameEntry.h"

CLASS(ComponentBase, Component);

void ComponentBase::WhenCreated() {
    GameEntry::RegisterComponent(this);
    OnAwake();
}

/*
 * Hands each new component to Register before its OnAwake runs.
 */
#include "core/ComponentBase.h"

CLASS(ComponentBase, Component);

void ComponentBase::WhenCreated() {
    Register(this);
    OnAwake();
}

/*
 * Reads a panel's own active flag, whatever its parents' state, and hands commands to
 * CommandComponent.
 */
#include "app/UIElementBase.h"

#include "app/CommandComponent.h"
#include "app/GameEntry.h"

CLASS(UIElementBase, Component);

bool UIElementBase::IsShow() const { return gameObject()->IsActiveSelf(); }

void UIElementBase::SendCommand(ICommand&& cmd) { GameEntry::Command()->SendCommand(std::move(cmd)); }

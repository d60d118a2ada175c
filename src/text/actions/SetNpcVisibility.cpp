#include "text/actions/SetNpcVisibility.h"

CLASS(SetNpcVisibility, ScriptAction, visible);

void SetNpcVisibility::OnEnter() { NotBuiltYet(); }
void SetNpcVisibility::SetVisible(TalkDoerLite* talkDoer, bool visible) { NotBuiltYet(); }

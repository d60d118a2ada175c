#include "text/actions/EndConversation.h"

CLASS(EndConversation, ScriptAction, killZombieTextBoxes, doNotLerpCamera, suppressReinteractDelay,
      suppressFurtherInteraction);

void EndConversation::OnEnter() { NotBuiltYet(); }
void EndConversation::ForceEndConversation(TalkDoerLite* talkDoer) { NotBuiltYet(); }

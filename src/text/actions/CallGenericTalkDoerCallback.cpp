#include "engine/fsm/ScriptAction.h"
#include "text/TalkDoerLite.h"

// Calls what somebody has hooked up to the character.
class CallGenericTalkDoerCallback : public ScriptAction {
public:
    ScriptBool CallCallbackA, CallCallbackB, CallCallbackC, CallCallbackD;
    bool everyFrame = false;  // holds the state and calls nothing

    void OnEnter() override;
};

CLASS(CallGenericTalkDoerCallback, ScriptAction, CallCallbackA, CallCallbackB, CallCallbackC, CallCallbackD,
      everyFrame);

void CallGenericTalkDoerCallback::OnEnter() {
    if (everyFrame) return;
    // The first may change what the others depend on.
    const bool calls[] = {CallCallbackA, CallCallbackB, CallCallbackC, CallCallbackD};
    if (Ref talker = Owner()->GetComponent<TalkDoerLite>()) {
        if (calls[0]) talker->OnGenericFSMActionA();
        if (calls[1] && talker) talker->OnGenericFSMActionB();
        if (calls[2] && talker) talker->OnGenericFSMActionC();
        if (calls[3] && talker) talker->OnGenericFSMActionD();
    }
    Finish();
}

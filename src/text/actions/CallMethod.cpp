#include "engine/scene/Messages.h"
#include "text/actions/NpcAction.h"

// Calls a method of whatever else the character has, by its name.
class CallMethod : public NpcAction {
public:
    std::string method;

    void OnEnter() override {
        if (!Messages::Send(Fsm()->gameObject(), method)) Log::Error("Nobody has the method {0}.", method);
        Finish();
    }
};
CLASS(CallMethod, NpcAction, method);

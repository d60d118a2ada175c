#pragma once
#include "app/ComponentBase.h"
#include "app/ICommand.h"

// Does what the windows want: SendCommand(CmdEnterSingleMode());
class CommandComponent : public ComponentBase {
public:
    void SendCommand(ICommand&& cmd) { cmd.Execute(); }
};

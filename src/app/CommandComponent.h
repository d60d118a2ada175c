#pragma once
#include "app/ComponentBase.h"
#include "app/ICommand.h"

// Does what the windows want: SendCommand(CmdEnterSingleMode());
class CommandComponent : public ComponentBase {
public:
    std::string storeAddress;  // of the game's page, where new versions are

    void SendCommand(ICommand&& cmd) { cmd.Execute(); }
};

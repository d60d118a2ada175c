#pragma once
#include "core/ComponentBase.h"

// What a window wants done.
struct ICommand {
    virtual ~ICommand() = default;
    virtual void Execute() = 0;
};

// Does what the windows want: SendCommand(CmdEnterSingleMode());
class CommandComponent : public ComponentBase {
public:
    std::string storeAddress;  // of the game's page, where new versions are

    void SendCommand(ICommand&& cmd) { cmd.Execute(); }
};

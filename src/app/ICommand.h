#pragma once

// What a window wants done.
struct ICommand {
    virtual ~ICommand() = default;
    virtual void Execute() = 0;
};

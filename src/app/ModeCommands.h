#pragma once
#include <string>

#include "app/CommandComponent.h"

enum class NetGameModeEnum : int;

// Begin to play in a mode.

struct CmdEnterSingleMode : ICommand {
    void Execute() override;
};

struct CmdEnterDoubleMode : ICommand {
    void Execute() override;
};

// Without a room: the second player sits beside the first.
struct CmdPlayOnThisDevice : ICommand {
    void Execute() override;
};

struct CmdEnterWeekMode : ICommand {
    void Execute() override;
};

// In a friend's room.
struct CmdEnterBeInvite : ICommand {
    CmdEnterBeInvite(std::string lobbyId, std::string lobbyPassword, NetGameModeEnum gameMode)
        : lobbyId(std::move(lobbyId)), lobbyPassword(std::move(lobbyPassword)), gameMode(gameMode) {}
    void Execute() override;

    std::string lobbyId;
    std::string lobbyPassword;
    NetGameModeEnum gameMode;
};

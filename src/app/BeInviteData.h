/*
 * Keeps a lobby's id, password and game mode together in one object, moving both strings in from
 * the constructor's arguments.
 */
#pragma once
#include "engine/Core.h"

// With its underlying type fixed, the enum can be held by value without its list of values.
enum class NetGameModeEnum : int;

// The room that a friend invites to.
class BeInviteData : public Object {
public:
    BeInviteData(std::string lobbyId, std::string lobbyPassword, NetGameModeEnum gameMode)
        : LobbyId(std::move(lobbyId)), LobbyPassword(std::move(lobbyPassword)), GameMode(gameMode) {}

    std::string LobbyId;
    std::string LobbyPassword;
    NetGameModeEnum GameMode;
};

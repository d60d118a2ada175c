#pragma once
#include "engine/core/Enum.h"

// How an attempt to connect, or a session, ended.
ENUM(ConnectStatus, Undefined = 0, Success = 1, ServerFull = 2, LoggedInAgain = 3, UserRequestedDisconnect = 4,
     GenericDisconnect = 5, IncompatibleBuildType = 6, HostEndedSession = 7, PasswordErr = 8, ServerLobbyFull = 9,
     DungeonRefuseNewPlayer = 10);

#pragma once
#include "engine/core/Enum.h"

// How joining a room has ended.
ENUM(ConnectResult, UnDefine = 0, Success = 1, PasswordError = 2, RoomNotFound = 3, RoomFull = 4, NetError = 5,
     Battle = 6);

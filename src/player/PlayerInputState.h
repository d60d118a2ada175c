#pragma once
#include "engine/Core.h"

// What a player's input may do. Scripted sequences set NoInput at their start and AllInput at their end.
ENUM(PlayerInputState, AllInput = 0, NoInput = 1, OnlyMovement = 2, FoyerInputOnly = 3, NoMovement = 4);

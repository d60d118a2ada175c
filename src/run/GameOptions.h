#pragma once
#include "engine/Core.h"

class GameOptions : public Object {};

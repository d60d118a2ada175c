#pragma once
#include "engine/Core.h"

class RoomHandler : public Object {};

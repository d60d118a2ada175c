#pragma once
#include "engine/Core.h"

class GameActorEffect : public Object {};

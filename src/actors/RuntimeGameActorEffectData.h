#pragma once
#include "engine/Core.h"

class RuntimeGameActorEffectData : public Object {};

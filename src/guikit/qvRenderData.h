#pragma once
#include "engine/Core.h"

class qvRenderData : public Object {};

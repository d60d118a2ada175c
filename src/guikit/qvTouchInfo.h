#pragma once
#include "engine/Core.h"

class qvTouchInfo : public Object {};

#pragma once
#include "engine/Core.h"

class qvGUIManager : public Component {};

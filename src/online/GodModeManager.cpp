#include "online/GodModeManager.h"

CLASS(GodModeManager, Component);

#include "world/SynercacheManager.h"

CLASS(SynercacheManager, OrvikBehaviour, TriggersOnMinimapVisibility);

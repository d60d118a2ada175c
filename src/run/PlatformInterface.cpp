#include "run/PlatformInterface.h"

#include "run/TrackedStats.h"

CLASS(PlatformInterface, Object);

void PlatformInterface::AchievementUnlock(Achievement achievement, int playerIndex) { NotBuiltYet(); }
std::string PlatformInterface::GetTrackedStatEventString(TrackedStats stat) { return NotBuiltYet(); }

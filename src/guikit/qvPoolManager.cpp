#include "guikit/qvPoolManager.h"

CLASS(qvPoolManager, Component);

void qvPoolManager::OrvikOnLevelWasLoaded() { NotBuiltYet(); }

#include "render/ObjectVisibilityManager.h"

CLASS(ObjectVisibilityManager, OrvikBehaviour);

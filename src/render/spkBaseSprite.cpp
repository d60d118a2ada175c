#include "render/spkBaseSprite.h"

CLASS(spkBaseSprite, OrvikBehaviour);

#include "render/MinimapSpriteClipper.h"

CLASS(MinimapSpriteClipper, Component);

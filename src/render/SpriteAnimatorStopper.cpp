#include "render/SpriteAnimatorStopper.h"

CLASS(SpriteAnimatorStopper, Component, duration);

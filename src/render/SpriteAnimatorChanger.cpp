#include "render/SpriteAnimatorChanger.h"

CLASS(SpriteAnimatorChanger, Component, time, newAnimation);

#pragma once
#include "engine/Core.h"

// On the bullets of the shooting gallery.
class ViveviVezuriProjectileController : public Component {};

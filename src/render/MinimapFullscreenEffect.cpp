#include "render/MinimapFullscreenEffect.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"

CLASS(MinimapFullscreenEffect, Component, shader, materialInstance, slaveCamera);

void MinimapFullscreenEffect::SetMaterial(Material* material) { NotBuiltYet(); }

/*
 * Lists the component's two shaders and its camera by name.
 */
#include "render/Pixelator_Simple.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Material.h"

CLASS(Pixelator_Simple, Component, renderShader, upsideDownShader, slaveCamera);

void Pixelator_Simple::Initialize() { NotBuiltYet(); }

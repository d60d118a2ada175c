/*
 * Registers the light manager component with its list of valid colours.
 */
#include "render/SceneLightManager.h"

CLASS(SceneLightManager, Component, validColors);

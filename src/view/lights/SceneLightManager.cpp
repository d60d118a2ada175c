/*
 * Makes the list of colours known as a field of the component.
 */
#include "view/lights/SceneLightManager.h"

CLASS(SceneLightManager, Component, validColors);

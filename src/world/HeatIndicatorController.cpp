/*
 * Registers the ring component with its radius, colour and fire setting.
 */
#include "world/HeatIndicatorController.h"

CLASS(HeatIndicatorController, Component, CurrentRadius, CurrentColor, IsFire);

void HeatIndicatorController::EndEffect() { NotBuiltYet(); }

/*
 * Names a component with a synergy and two gun ids to the CLASS macro.
 */
#include "items/TransformGunSynergyProcessor.h"

#include "items/CustomSynergyType.h"
CLASS(TransformGunSynergyProcessor, Component, SynergyToCheck, NonSynergyGunId, SynergyGunId);

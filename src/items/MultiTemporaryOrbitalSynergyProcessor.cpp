/*
 * Declares the component's two settings, a required synergy and an orbital prefab.
 */
#include "items/MultiTemporaryOrbitalSynergyProcessor.h"

#include "items/CustomSynergyType.h"
// The header only declares CustomSynergyType, so its definition is included first.
CLASS(MultiTemporaryOrbitalSynergyProcessor, Component, RequiredSynergy, OrbitalPrefab);

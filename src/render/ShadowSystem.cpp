/*
 * Registers the shadow light with the fields that describe it: its colour, range and cookie, when
 * its shadows are drawn again, and the camera, shaders and map size they use.
 */
#include "render/ShadowSystem.h"

#include "engine/gfx/Camera.h"
#include "engine/gfx/Renderer.h"

CLASS(ShadowSystem, OrvikBehaviour, IsDirty, IsDynamic, lightRadius, ignoreEngineLight, uLightColor, uLightIntensity,
      uLightRange, uLightCookie, uLightCookieAngle, ignoreCustomFloorLight, minLuminance, shadowBias, shadowCamera,
      highQuality, lightDistanceShader, casterShader, shadowMapSize, PersonalCookies);

void ShadowSystem::ForceAllLightsUpdate() { NotBuiltYet(); }
void ShadowSystem::ForceRoomLightsUpdate(RoomHandler* room, float duration) { NotBuiltYet(); }
void ShadowSystem::TriggerTemporalUpdate(float duration) { NotBuiltYet(); }

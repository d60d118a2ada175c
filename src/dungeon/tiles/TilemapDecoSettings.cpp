/*
 * Names the fields of the decoration settings for RECORD, in the order in which the struct
 * declares them, and draws a light cookie at random from the list, leaving the choice to the
 * shared helper.
 */
#include "dungeon/tiles/TilemapDecoSettings.h"

#include "core/OrvikUtility.h"

RECORD(TilemapDecoSettings, standardRoomVisualSubtypes, decalLayerStyle, decalSize, decalSpacing, decalExpansion,
       patternLayerStyle, patternSize, patternSpacing, patternExpansion, decoPatchFrequency, ambientLightColor,
       ambientLightColorTwo, lowQualityAmbientLightColor, lowQualityAmbientLightColorTwo, lowQualityCheapLightVector,
       generateLights, lightCullingPercentage, lightOverlapRadius, nearestAllowedLight, minLightExpanseWidth,
       lightHeight, lightCookies);

Texture* TilemapDecoSettings::GetRandomLightCookie() const { return OrvikUtility::RandomElement(lightCookies); }

/*
 * Holds the values that steer a floor's decal and pattern layers and its lighting, each group with
 * its own defaults; the one method draws from the cookies listed here.
 */
#pragma once
#include "dungeon/WeightedIntCollection.h"
#include "dungeon/tiles/TilemapDecoSettingsDecoStyle.h"
#include "engine/Core.h"

class Texture;

// How a floor is lit and decorated.
struct TilemapDecoSettings {
    using DecoStyle = TilemapDecoSettingsDecoStyle;

    WeightedIntCollection standardRoomVisualSubtypes;
    // Empty braces give the value 0, which is GROW_FROM_WALLS. A floor without decals has to say
    // NONE, which is 99.
    DecoStyle decalLayerStyle{};
    int decalSize = 1;
    int decalSpacing = 1;
    int decalExpansion = 0;
    // Starts as GROW_FROM_WALLS too, independently of the decal layer.
    DecoStyle patternLayerStyle{};
    int patternSize = 1;
    int patternSpacing = 1;
    int patternExpansion = 0;
    float decoPatchFrequency = 0.01f;

    Color ambientLightColor{0, 0, 0, 1};
    Color ambientLightColorTwo{0, 0, 0, 0};
    Color lowQualityAmbientLightColor{1, 1, 1, 1};
    Color lowQualityAmbientLightColorTwo{1, 1, 1, 1};
    Vector4 lowQualityCheapLightVector{1, 0, -1, 0};

    bool generateLights = true;
    float lightCullingPercentage = 0.2f;
    int lightOverlapRadius = 5;
    float nearestAllowedLight = 5;
    int minLightExpanseWidth = 4;
    float lightHeight = 1.5f;
    std::vector<Ref<Texture>> lightCookies;

    Texture* GetRandomLightCookie() const;
};

/*
 * Describes the scale of a texture as an orthographic size and a target height, whichever way it
 * was given; a pixel then measures 2 * OrthoSize() / TargetHeight() units.
 */
#pragma once
#include "engine/Core.h"

ENUM(spkSpriteCollectionSizeType, Explicit = 0, PixelsPerMeter = 1);

// How large a texture's pixels are in the world.
struct spkSpriteCollectionSize {
    using Type = spkSpriteCollectionSizeType;

    Type type = Type::PixelsPerMeter;
    float orthoSize = 10;
    float pixelsPerMeter = 100;
    float width = 960, height = 640;

    static spkSpriteCollectionSize Default() { return {}; }
    // Explicit(10, 640) makes a pixel 2 * 10 / 640 = 0.03125 units. The 100 only fills
    // pixelsPerMeter, which this type doesn't read.
    static spkSpriteCollectionSize Explicit(float orthoSize, float targetHeight) {
        return {Type::Explicit, orthoSize, 100, targetHeight, targetHeight};
    }
    // Half a unit against pixelsPerMeter as the height makes a pixel exactly 1 / pixelsPerMeter
    // units.
    float OrthoSize() const { return type == Type::PixelsPerMeter ? 0.5f : orthoSize; }
    float TargetHeight() const { return type == Type::PixelsPerMeter ? pixelsPerMeter : height; }
};

#pragma once
#include "engine/Core.h"

class Texture;

// A picture of the book's animation: its layers, and how its pages bend. The impending pages are those turned to.
struct DezavazovivFrameDefinition {
    Ref<Texture> DezavazovivTopLayerTexture;
    Ref<Texture> DezavazovivBottomLayerTexture;
    Ref<Texture> DezavazovivToppestLayerTexture;
    float frameTime = 0;
    bool CurrentLeftVisible = true;
    Vector3 CurrentLeftOffset;
    std::array<Vector4, 4> CurrentLeftMatrix;
    bool CurrentRightVisible = true;
    Vector3 CurrentRightOffset;
    std::array<Vector4, 4> CurrentRightMatrix;
    bool ImpendingLeftVisible = true;
    Vector3 ImpendingLeftOffset;
    std::array<Vector4, 4> ImpendingLeftMatrix;
    bool ImpendingRightVisible = true;
    Vector3 ImpendingRightOffset;
    std::array<Vector4, 4> ImpendingRightMatrix;
};

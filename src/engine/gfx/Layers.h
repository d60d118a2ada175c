#pragma once
#include <initializer_list>
#include <string_view>

#include "engine/core/Enum.h"

// The sprites of the world are on 13 to 26 and, where reflections show them, on 28.
#define LAYER_NUMBERS                                                                                          \
    Default = 0, Water = 4, GUI = 8, SecondaryGUI = 9, TouchControls = 10, BG_Nonsense = 13, BG_Critical = 14, \
    ShadowCaster = 15, PlayerAndProjectiles = 16, Unpixelated = 17, Unoccluded = 18, Unfaded = 19,             \
    OcclusionRenderPartition = 20, FG_Nonsense = 21, FG_Critical = 22, FG_Reflection = 28

// The layers of objects, 0 to 31, by which cameras choose what they draw.
//     object->SetLayer(Layers::GUI);
//     camera->cullingMask = Layers::Mask({Layers::BG_Nonsense, Layers::BG_Critical});
namespace Layers {
enum Number : int { LAYER_NUMBERS };

constexpr int Mask(std::initializer_list<int> layers) {
    uint32_t mask = 0;
    for (int layer : layers) mask |= 1u << layer;
    return static_cast<int>(mask);
}
constexpr int kAll = -1;

// For names that are data; -1 when no layer has this one.
int Find(std::string_view name);
// Empty for a number without a name.
std::string_view Name(int layer);
}  // namespace Layers

// From back to front: all renderers of one are drawn before those of the next.
ENUM(SortingLayer, Default, Background, Player, Foreground);

#include "actors/DirectionalAnimation.h"

CLASS(DirectionalAnimation, Object, Type, Prefix, AnimNames, Flipped);

namespace {

struct Direction {
    std::string suffix;
    float minAngle;  // both ends belong to it
    float maxAngle;
    float artAngle;
    std::optional<int> mirrorIndex;
};

using Directions = std::vector<Direction>;

Directions SixteenDirections(float minAngleOfEast) {
    return {{"north", 78.75f, 101.25f, 90, {}},       {"north_northeast", 56.25f, 78.75f, 67.5f, 15},
            {"northeast", 33.75f, 56.25f, 45, 14},    {"east_northeast", 11.25f, 33.75f, 22.5f, 13},
            {"east", minAngleOfEast, 11.25f, 0, 12},  {"east_southeast", 326.25f, 348.75f, -22.5f, 11},
            {"southeast", 303.75f, 326.25f, -45, 10}, {"south_southeast", 281.25f, 303.75f, -67.5f, 9},
            {"south", 258.75f, 281.25f, -90, {}},     {"south_southwest", 236.25f, 258.75f, -112.5f, 7},
            {"southwest", 213.75f, 236.25f, -135, 6}, {"west_southwest", 191.25f, 213.75f, -157.5f, 5},
            {"west", 168.75f, 191.25f, 180, 4},       {"west_northwest", 146.25f, 168.75f, 157.5f, 3},
            {"northwest", 123.75f, 146.25f, 135, 2},  {"north_northwest", 101.25f, 123.75f, 112.5f, 1}};
}

// By DirectionType.
const std::array<Directions, 11> kDirections = {{
    {},
    {{"", 0, 360, -90, {}}},
    {{"right", -90, 90, 0, 1}, {"left", 90, 270, 180, 0}},
    {{"back", 0, 180, 90, {}}, {"front", 180, 360, -90, {}}},
    {{"back_right", 25, 90, 45, 3},
     {"front_right", -90, 25, -45, 2},
     {"front_left", 155, 270, -135, 1},
     {"back_left", 90, 155, 135, 0}},
    {{"back", 60, 120, 90, {}},
     {"back_right", 25, 60, 45, 5},
     {"front_right", -60, 25, -45, 4},
     {"front", 240, 300, -90, {}},
     {"front_left", 155, 240, -135, 2},
     {"back_left", 120, 155, 135, 1}},
    {{"back", 67.5f, 112.5f, 90, {}},
     {"back_right", 22.5f, 67.5f, 45, 7},
     {"right", -22.5f, 22.5f, 0, 6},
     {"front_right", 292.5f, 337.5f, -45, 5},
     {"front", 247.5f, 292.5f, -90, {}},
     {"front_left", 202.5f, 247.5f, -135, 3},
     {"left", 157.5f, 202.5f, 180, 2},
     {"back_left", 112.5f, 157.5f, 135, 1}},
    SixteenDirections(-11.25f),
    SixteenDirections(348.75f),
    {{"north", 45, 135, 90, {}}, {"east", -45, 45, 0, 3}, {"south", 225, 315, -90, {}}, {"west", 135, 225, 180, 1}},
    {{"north", 67.5f, 112.5f, 90, {}},
     {"northeast", 22.5f, 67.5f, 45, 7},
     {"east", -22.5f, 22.5f, 0, 6},
     {"southeast", 292.5f, 337.5f, -45, 5},
     {"south", 247.5f, 292.5f, -90, {}},
     {"southwest", 202.5f, 247.5f, -135, 3},
     {"west", 157.5f, 202.5f, 180, 2},
     {"northwest", 112.5f, 157.5f, 135, 1}},
}};

const Directions& DirectionsOf(DirectionalAnimation::DirectionType type) { return kDirections[static_cast<int>(type)]; }

}  // namespace

float DirectionalAnimation::GetArtAngle(int index) const { return DirectionsOf(Type)[index].artAngle; }

int DirectionalAnimation::GetNumAnimations(DirectionType type) { return static_cast<int>(DirectionsOf(type).size()); }

const std::string& DirectionalAnimation::GetSuffix(DirectionType type, int index) {
    return DirectionsOf(type)[index].suffix;
}

std::optional<int> DirectionalAnimation::GetMirrorIndex(DirectionType type, int index) {
    return DirectionsOf(type)[index].mirrorIndex;
}

const DirectionalAnimationInfo* DirectionalAnimation::GetInfo(float angleDegrees, bool frameUpdate) {
    return NotBuiltYet();
}
const DirectionalAnimationInfo* DirectionalAnimation::GetInfo(Vector2 direction, bool frameUpdate) {
    return NotBuiltYet();
}
const DirectionalAnimationInfo* DirectionalAnimation::GetInfo(int index) { return NotBuiltYet(); }
const std::string& DirectionalAnimation::GetName(int index) { return NotBuiltYet::Empty<std::string>(); }
std::string DirectionalAnimation::GetDefaultName(const std::string& prefix, DirectionType type, int index) {
    return NotBuiltYet();
}

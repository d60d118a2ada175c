#pragma once
#include "engine/gfx/Texture.h"
#include "engine/scene/Component.h"

// What a light is like. Nothing is lit by the engine itself: the game's renderer draws the lights that it finds.
class Light : public Component {
public:
    Color color = Color::White();
    float range = 10;
    float intensity = 1;
    float spotAngle = 30;  // degrees, of a cone
    Ref<Texture> cookie;  // shapes the light
};

// Falls on everything.
namespace AmbientLight {
// Shaders read it as "_AmbientLight".
Color GetColor();
void SetColor(const Color& color);
// For whoever computes the colour; it isn't applied to it.
inline float s_intensity = 1;
}  // namespace AmbientLight

#pragma once
#include "engine/gfx/Texture.h"
#include "engine/scene/Component.h"

// What a light is like. Nothing is lit by the engine itself: the game's renderer draws the lights that it finds.
class Light : public Component {
public:
    Color color = Color::White();
    float range = 10;
    float intensity = 1;
    bool isSpot = false;   // shines along its forward axis alone, in a cone
    float spotAngle = 30;  // degrees
    Ref<Texture> cookie;   // shapes the light

    // Those that are on.
    static const std::vector<Light*>& All() { return s_all; }

    void WhenEnabled() override { s_all.push_back(this); }
    void WhenDisabled() override { std::erase(s_all, this); }

private:
    static inline std::vector<Light*> s_all;
};

// Falls on everything.
namespace AmbientLight {
// Shaders read it as "_AmbientLight".
Color GetColor();
void SetColor(const Color& color);
// For whoever computes the colour; it isn't applied to it.
inline float s_intensity = 1;
}  // namespace AmbientLight

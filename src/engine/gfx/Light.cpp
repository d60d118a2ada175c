/*
 * Registers the light's fields and keeps the ambient colour among the global shader values, its
 * only storage.
 */
#include "engine/gfx/Light.h"

#include "engine/gfx/Shader.h"

CLASS(Light, Component, color, range, intensity, isSpot, spotAngle, cookie);

// Must stand before the initializer below, which uses it: statics of one file are made in order.
static const ShaderProperty s_ambientLight = "_AmbientLight";
// White until somebody says otherwise.
[[maybe_unused]] static const bool s_isAmbientLightSet = (AmbientLight::SetColor(Color::White()), true);

Color AmbientLight::GetColor() {
    Vector4 color = GlobalShaderValues().Find(s_ambientLight)->numbers;
    return {color.x, color.y, color.z, color.w};
}

void AmbientLight::SetColor(const Color& color) { GlobalShaderValues().SetColor(s_ambientLight, color); }

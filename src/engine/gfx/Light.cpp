#include "engine/gfx/Light.h"

#include "engine/gfx/Shader.h"

CLASS(Light, Component, color, range, intensity, cookie);

static const ShaderProperty s_ambientLight = "_AmbientLight";

Color AmbientLight::GetColor() {
    const PropertyValues::Entry* entry = GlobalShaderValues().Find(s_ambientLight);
    return entry ? Color(entry->numbers.x, entry->numbers.y, entry->numbers.z, entry->numbers.w) : Color::White();
}

void AmbientLight::SetColor(const Color& color) { GlobalShaderValues().SetColor(s_ambientLight, color); }

#pragma once
#include <string>

#include "engine/gfx/Shader.h"

// What a pass finds declared, in GLSL ES 3.00:
//
// - the properties of its shader as uniforms; a macro HAS_Fade for a property _Fade; each enabled keyword as a macro
// - _Time: the game's time in seconds, times 1/20, 1, 2 and 3
// - in the vertex stage: position, normal, tangent, color, uv and uv2 of the vertex; WorldPosition() and ClipPosition()
// - from the vertex to the fragment stage: v_position (as the vertex stage got it), v_world, v_color, v_uv, v_uv2
// - in the fragment stage: fragColor, which it must set; ScreenPlace(), 0 to 1 within the target
//
// Other uniforms that it declares are looked up among the global shader values by their names.
struct ShaderSource {
    std::string vertex, fragment;

    ShaderSource(const Shader& shader, const ShaderPass& pass, const std::vector<std::string>& enabledKeywords);
};

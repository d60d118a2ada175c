/*
 * Builds the complete GLSL text of the two stages of a pass. Both stages start with the same head:
 * version, precision and time, then a macro for each enabled keyword, then the shader's
 * properties. The declarations of the stage follow, and the pass's own code comes last, so it can
 * use all that stands before it.
 */
#include "engine/gfx/ShaderSource.h"

namespace {
// GLSL ES accepts the version directive only at the very start of the text, so the raw string
// opens without a line break and this part must stay in front.
constexpr std::string_view kCommon = R"(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
uniform vec4 _Time;
)";
constexpr std::string_view kVertex = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec2 uv2;
layout(location = 4) in vec3 normal;
layout(location = 5) in vec4 tangent;
out vec3 v_position;
out vec3 v_world;
out vec4 v_color;
out vec2 v_uv;
out vec2 v_uv2;
uniform mat4 engineViewProjection;
uniform mat4 engineObjectToWorld;
// Drawn again by another shader, the same vertex has exactly the same depth.
invariant gl_Position;
vec3 WorldPosition() { return (engineObjectToWorld * vec4(position, 1.0)).xyz; }
vec4 ClipPosition() { return engineViewProjection * vec4(WorldPosition(), 1.0); }
)";
// Stands in for a pass without vertex code. A pass that brings its own has to fill the v_ outputs
// that its fragment code reads.
constexpr std::string_view kPlainVertex = R"(
void main() {
    v_position = position;
    v_world = WorldPosition();
    v_color = color;
    v_uv = uv;
    v_uv2 = uv2;
    gl_Position = ClipPosition();
}
)";
// EvenPixel blends the four pixels around the nearest seam by the share of the screen pixel that
// each covers. At pixel 3.9 with 0.5 picture pixels per screen pixel, the seam is 4 and part is
// -0.1 / 0.5 + 0.5 = 0.3: 70% of pixel 3 and 30% of pixel 4. Colors are weighted by alpha and
// divided by the sum again, so clear pixels don't tint the edges.
constexpr std::string_view kFragment = R"(
in vec3 v_position;
in vec3 v_world;
in vec4 v_color;
in vec2 v_uv;
in vec2 v_uv2;
out vec4 fragColor;
uniform vec2 engineTargetSize;
vec2 ScreenPlace() { return gl_FragCoord.xy / engineTargetSize; }
// Pixels of the picture look equally large at any scale: those of the screen between two of them show a part of both.
vec4 EvenPixel(sampler2D picture, vec2 place) {
    vec2 size = vec2(textureSize(picture, 0)), pixel = place * size, seam = floor(pixel + 0.5);
    vec2 part = clamp((pixel - seam) / max(fwidth(pixel), vec2(0.0001)) + 0.5, 0.0, 1.0), rest = 1.0 - part;
    vec2 near = (seam - 0.5) / size, far = (seam + 0.5) / size;
    vec4 a = texture(picture, near), b = texture(picture, vec2(far.x, near.y));
    vec4 c = texture(picture, vec2(near.x, far.y)), d = texture(picture, far);
    vec4 covers = vec4(rest.x * rest.y * a.a, part.x * rest.y * b.a, rest.x * part.y * c.a, part.x * part.y * d.a);
    float alpha = dot(covers, vec4(1.0));
    vec3 color = a.rgb * covers.x + b.rgb * covers.y + c.rgb * covers.z + d.rgb * covers.w;
    return vec4(color / max(alpha, 0.0001), alpha);
}
)";

// A list becomes a vector by its length: none or one item gives float, three give vec3, and more
// than four are cut to vec4. Whatever is neither text nor list is a float.
std::string_view UniformType(const Value& property) {
    constexpr std::string_view kVectors[] = {"float", "float", "vec2", "vec3", "vec4"};
    if (property.IsText()) return "sampler2D";
    return property.IsList() ? kVectors[std::min<size_t>(property.Items().size(), 4)] : "float";
}
}  // namespace

ShaderSource::ShaderSource(const Shader& shader, const ShaderPass& pass,
                           const std::vector<std::string>& enabledKeywords) {
    std::string head(kCommon);
    for (const std::string& keyword : enabledKeywords) head += Format("#define {0}\n", keyword);
    // The HAS macro tells that the shader has the property, whatever its value is.
    for (const auto& [name, value] : shader.properties.Entries())
        head += Format("uniform {0} {1};\n#define HAS{1}\n", UniformType(value), name);
    // The line directive restarts the count, so that the compiler's messages give lines of the
    // pass's own code and not of the joined text.
    vertex =
        head + std::string(kVertex) + "#line 1\n" + (pass.vertex.empty() ? std::string(kPlainVertex) : pass.vertex);
    fragment = head + std::string(kFragment) + shader.functions + "#line 1\n" + pass.fragment;
}

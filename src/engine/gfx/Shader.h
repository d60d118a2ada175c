#pragma once
#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Class.h"
#include "engine/gfx/DeviceObject.h"
#include "engine/gfx/PropertyValues.h"

// How a pass joins what is there already. Alpha: by the colour's alpha; Premultiplied: the same for colours that hold
// it already.
ENUM(BlendMode, None, Alpha, Premultiplied, Add, Multiply, Screen);
ENUM(CompareMode, Always, Never, Less, LessEqual, Equal, NotEqual, GreaterEqual, Greater);
ENUM(StencilAction, Keep, Zero, Replace, Increment, Decrement, Invert);

// One run over what is drawn. The sources are the bodies of the two stages; what the engine puts before them is listed
// in ShaderSource.h.
struct ShaderPass {
    std::string vertex;  // none: positions, colours and texture coordinates are passed on
    std::string fragment;
    BlendMode blend = BlendMode::Alpha;
    CompareMode depthTest = CompareMode::LessEqual;
    bool depthWrite = false;
    std::string colorMask = "rgba";
    CompareMode stencilTest = CompareMode::Always;
    StencilAction stencilAction = StencilAction::Keep;  // where both tests pass
    std::string stencilValue;                           // a number, or the name of the property that holds it
};

// How a material's surface is computed. Written in *.shader files, which are YAML. One may begin as another and change
// some of it; its properties and functions are added to those of the other:
//     from: spk/BlendVertexColor
//     queue: 3000
//     tags: [UnlitTilted]
//     keywords: [LOWLIGHT_ON]
//     properties: {_MainTex: white, _Color: [1, 1, 1, 1], _Fade: 1}
//     passes:
//       - blend: Alpha
//         fragment: |
//           void main() { fragColor = texture(_MainTex, v_uv) * v_color * _Color * _Fade; }
class Shader : public Asset {
public:
    // Properties have a number, a list of up to four numbers, or a texture: white, black or clear.
    Value properties;
    int queue = 3000;  // up to 2500 it is solid and drawn in any order; above, from back to front
    std::vector<std::string> tags;
    std::vector<std::string> keywords;
    std::string functions;  // for the fragment stages of all passes
    std::vector<ShaderPass> passes;
    // Positions reach the vertex stage relative to the object. That costs a draw call for each object.
    bool isInObjectSpace = false;

    // Throws DataError, whose text names the file and the place.
    static Ref<Shader> FromText(std::string_view text, std::string_view fileName);
    // One of the engine's, or the shader in the common pack whose path is the name. Null when there is none.
    static Shader* Find(std::string_view name);

    bool HasTag(std::string_view tag) const { return std::ranges::find(tags, tag) != tags.end(); }
    // The properties with their first values.
    const PropertyValues& Defaults() const { return m_defaults; }

private:
    friend class GlesDevice;

    void ReadDefaults();

    PropertyValues m_defaults;
    std::unique_ptr<DeviceObject> m_device;
};

// A number or a list of up to four.
Vector4 ReadShaderNumbers(const Value& value);

// Values that every shader can read by declaring a uniform of that name; those of the material go before them.
PropertyValues& GlobalShaderValues();

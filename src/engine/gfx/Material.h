#pragma once
#include "engine/gfx/Shader.h"

// A texture of a material as content writes it.
struct MaterialTexture {
    std::string property = "_MainTex";
    Ref<Texture> texture;
    Vector2 scale = {1, 1};
    Vector2 offset;
};

// A shader with the values that it is to read. A material without a shader draws nothing.
//     type: Material
//     shader: Orvik/LitTilted
//     values: {_Perpendicular: 1, _OverrideColor: [1, 1, 1, 0]}
//     textures: [{texture: Characters/Kin}]
class Material : public Asset {
public:
    Ref<Shader> shader;
    int queue = -1;                     // below 0: that of the shader
    std::vector<std::string> keywords;  // those that are enabled
    Value values;                       // as content writes them; later they are found through the methods alone
    std::vector<MaterialTexture> textures;

    Material() : Material(nullptr) {}
    explicit Material(Shader* shader);
    Ref<Material> Copy() const;
    void WhenLoaded() override;

    int RenderQueue() const { return queue >= 0 ? queue : shader ? shader->queue : 3000; }

    // Whether the shader reads a value of this name.
    bool HasProperty(ShaderProperty property) const;
    // What was set, else the shader's first value, else 0, white or nothing.
    float GetFloat(ShaderProperty property) const { return GetVector(property).x; }
    int GetInt(ShaderProperty property) const { return static_cast<int>(GetFloat(property)); }
    Vector4 GetVector(ShaderProperty property) const;
    Color GetColor(ShaderProperty property) const;
    Texture* GetTexture(ShaderProperty property) const;
    void SetFloat(ShaderProperty property, float value) { Change().SetFloat(property, value); }
    void SetInt(ShaderProperty property, int value) { Change().SetInt(property, value); }
    void SetVector(ShaderProperty property, const Vector4& value) { Change().SetVector(property, value); }
    void SetColor(ShaderProperty property, const Color& value) { Change().SetColor(property, value); }
    void SetTexture(ShaderProperty property, Texture* value) { Change().SetTexture(property, value); }

    // "_MainTex"; shaders find its scale and offset in "_MainTexScaleOffset" and may use them as they like.
    Texture* MainTexture() const;
    void SetMainTexture(Texture* texture);
    Vector2 MainTextureScale() const;
    void SetMainTextureScale(Vector2 scale);
    Vector2 MainTextureOffset() const;
    void SetMainTextureOffset(Vector2 offset);

    bool IsKeywordEnabled(std::string_view keyword) const;
    void EnableKeyword(std::string_view keyword);
    void DisableKeyword(std::string_view keyword);

    const PropertyValues& Values() const { return m_values; }

    // The same for materials that are drawn alike; by a rare chance for others too.
    size_t Look() const;

private:
    const PropertyValues::Entry* Find(ShaderProperty property) const;

    PropertyValues& Change() {
        m_look = 0;
        return m_values;
    }

    PropertyValues m_values;
    mutable size_t m_look = 0;  // 0 until somebody asks
};

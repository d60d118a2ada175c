/*
 * Holds shader values of its own over those of its shader. WhenLoaded turns the content's `values`
 * and `textures` into m_values; the getters then look there first and among the shader's defaults
 * second. The setters go through Change, which drops the number that Look caches.
 */
#include "engine/gfx/Material.h"

#include "engine/gfx/Texture.h"

RECORD(MaterialTexture, property, texture, scale, offset);
CLASS(Material, Asset, shader, queue, keywords, values, textures);

namespace {
const ShaderProperty kMainTexture = "_MainTex", kMainTextureScaleOffset = "_MainTexScaleOffset";
}

Material::Material(Shader* shader) : shader(shader) {}

// The content fields `values` and `textures` stay empty in the copy; what WhenLoaded made of them
// comes along in m_values.
Ref<Material> Material::Copy() const {
    Ref<Material> copy = New<Material>(shader.Get());
    copy->SetName(Name());
    copy->queue = queue;
    copy->keywords = keywords;
    copy->m_values = m_values;
    return copy;
}

void Material::WhenLoaded() {
    for (const auto& [name, value] : values.Entries()) m_values.SetVector(name, ReadShaderNumbers(value));
    for (const MaterialTexture& entry : textures) {
        m_values.SetTexture(entry.property, entry.texture);
        Vector2 scale = entry.scale, offset = entry.offset;
        // Scale 2, 2 and offset 0.5, 0 become 2, 2, 0.5, 0; for other properties they aren't
        // stored.
        if (entry.property == "_MainTex")
            m_values.SetVector(kMainTextureScaleOffset, {scale.x, scale.y, offset.x, offset.y});
    }
}

const PropertyValues::Entry* Material::Find(ShaderProperty property) const {
    if (const PropertyValues::Entry* own = m_values.Find(property)) return own;
    return shader ? shader->Defaults().Find(property) : nullptr;
}

// A value set here that the shader has no default for doesn't count.
bool Material::HasProperty(ShaderProperty property) const { return shader && shader->Defaults().Find(property); }

size_t Material::Look() const {
    // 0 means not yet computed, and without a shader nothing is computed.
    if (m_look != 0 || !shader) return m_look;
    auto add = [this](auto value) {
        m_look = std::rotl(m_look ^ std::hash<decltype(value)>()(value), 23) * 0x9e3779b97f4a7c15;
    };
    add(shader.Get());
    for (const std::string& keyword : keywords) add(std::string_view(keyword));
    // Going through the shader's entries leaves out what it doesn't read and makes the order in
    // which values were set irrelevant.
    for (const PropertyValues::Entry& read : shader->Defaults().Entries()) {
        const PropertyValues::Entry* own = m_values.Find(read.property);
        if (!own) continue;
        // The entry's address tells which property the numbers belong to, so that 1 for one
        // property differs from 1 for another.
        add(&read);
        for (float number : {own->numbers.x, own->numbers.y, own->numbers.z, own->numbers.w}) add(number);
        add(own->texture.Get());
    }
    return m_look;
}

Vector4 Material::GetVector(ShaderProperty property) const {
    const PropertyValues::Entry* entry = Find(property);
    return entry ? entry->numbers : Vector4();
}

Color Material::GetColor(ShaderProperty property) const {
    Vector4 v = GetVector(property);
    return {v.x, v.y, v.z, v.w};
}

Texture* Material::GetTexture(ShaderProperty property) const {
    const PropertyValues::Entry* entry = Find(property);
    return entry ? entry->texture.Get() : nullptr;
}

Texture* Material::MainTexture() const { return GetTexture(kMainTexture); }

void Material::SetMainTexture(Texture* texture) { SetTexture(kMainTexture, texture); }

// Asks m_values alone, not the shader. The setters below replace two numbers and keep the others:
// offset 0.5, 0 on an untouched material stores 1, 1, 0.5, 0.
static Vector4 ScaleOffsetOf(const PropertyValues& values) {
    const PropertyValues::Entry* entry = values.Find(kMainTextureScaleOffset);
    return entry ? entry->numbers : Vector4(1, 1, 0, 0);
}

Vector2 Material::MainTextureScale() const {
    Vector4 v = ScaleOffsetOf(m_values);
    return {v.x, v.y};
}

void Material::SetMainTextureScale(Vector2 scale) {
    Vector4 v = ScaleOffsetOf(m_values);
    SetVector(kMainTextureScaleOffset, {scale.x, scale.y, v.z, v.w});
}

Vector2 Material::MainTextureOffset() const {
    Vector4 v = ScaleOffsetOf(m_values);
    return {v.z, v.w};
}

void Material::SetMainTextureOffset(Vector2 offset) {
    Vector4 v = ScaleOffsetOf(m_values);
    SetVector(kMainTextureScaleOffset, {v.x, v.y, offset.x, offset.y});
}

bool Material::IsKeywordEnabled(std::string_view keyword) const {
    return std::ranges::find(keywords, keyword) != keywords.end();
}

void Material::EnableKeyword(std::string_view keyword) {
    if (!IsKeywordEnabled(keyword)) keywords.emplace_back(keyword);
}

void Material::DisableKeyword(std::string_view keyword) { std::erase(keywords, keyword); }

#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Object.h"
#include "engine/math/Color.h"
#include "engine/math/Vector.h"

class Texture;

// The name of a value that shaders read. Made from a text on the spot, or kept, which saves the search for the name.
class ShaderProperty {
public:
    ShaderProperty(std::string_view name);
    ShaderProperty(const char* name) : ShaderProperty(std::string_view(name)) {}
    ShaderProperty(const std::string& name) : ShaderProperty(std::string_view(name)) {}

    std::string_view Name() const;
    bool operator==(const ShaderProperty&) const = default;
    auto operator<=>(const ShaderProperty&) const = default;

private:
    int m_id;
};

// Values for shaders by name: those of a material, of one renderer, or of everything that is drawn.
class PropertyValues {
public:
    struct Entry {
        ShaderProperty property;
        Vector4 numbers;  // a single number is the x
        Ref<Texture> texture;
        bool operator==(const Entry& other) const;
    };

    void SetFloat(ShaderProperty property, float value) { SetVector(property, {value, 0, 0, 0}); }
    void SetInt(ShaderProperty property, int value) { SetFloat(property, static_cast<float>(value)); }
    void SetVector(ShaderProperty property, const Vector4& value);
    void SetColor(ShaderProperty property, const Color& value) {
        SetVector(property, {value.r, value.g, value.b, value.a});
    }
    void SetTexture(ShaderProperty property, Texture* value);

    // Null when it was never set.
    const Entry* Find(ShaderProperty property) const;
    std::span<const Entry> Entries() const { return m_entries; }
    bool IsEmpty() const { return m_entries.empty(); }
    void Clear() { m_entries.clear(); }
    // Exactly the same values.
    bool operator==(const PropertyValues& other) const { return m_entries == other.m_entries; }

private:
    Entry& EntryFor(ShaderProperty property);

    std::vector<Entry> m_entries;  // in the order of the properties
};

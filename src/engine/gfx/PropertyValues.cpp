/*
 * Gives each property name a number and keeps values sorted by it. ShaderProperty looks its name
 * up in one table for the whole program and adds it at first use; PropertyValues then finds
 * entries by binary search, without comparing text.
 */
#include "engine/gfx/PropertyValues.h"

#include <cstring>
#include <unordered_map>

#include "engine/gfx/Texture.h"

namespace {
struct NameHash : std::hash<std::string_view> {
    using is_transparent = void;
};
struct NameTable {
    std::unordered_map<std::string, int, NameHash, std::equal_to<>> ids;
    // Indexed by id. These point at the keys in ids, which stay where they are when the map grows.
    std::vector<const std::string*> names;
};
NameTable& Names() {
    static NameTable table;
    return table;
}
}  // namespace

ShaderProperty::ShaderProperty(std::string_view name) {
    NameTable& table = Names();
    auto found = table.ids.find(name);
    if (found == table.ids.end()) {
        found = table.ids.emplace(name, static_cast<int>(table.names.size())).first;
        table.names.push_back(&found->first);
    }
    m_id = found->second;
}

std::string_view ShaderProperty::Name() const { return *Names().names[m_id]; }

bool PropertyValues::Entry::operator==(const Entry& other) const {
    // The numbers are compared bit by bit: 0 and -0 differ, while a NaN equals the same NaN.
    return property == other.property && texture.Identity() == other.texture.Identity() &&
           std::memcmp(&numbers, &other.numbers, sizeof(numbers)) == 0;
}

void PropertyValues::SetVector(ShaderProperty property, const Vector4& value) { EntryFor(property).numbers = value; }

void PropertyValues::SetTexture(ShaderProperty property, Texture* value) { EntryFor(property).texture = value; }

const PropertyValues::Entry* PropertyValues::Find(ShaderProperty property) const {
    auto found = std::ranges::lower_bound(m_entries, property, {}, &Entry::property);
    return found != m_entries.end() && found->property == property ? &*found : nullptr;
}

// Inserting at the place found keeps the order that the search needs. The reference holds only
// until the next insertion.
PropertyValues::Entry& PropertyValues::EntryFor(ShaderProperty property) {
    auto found = std::ranges::lower_bound(m_entries, property, {}, &Entry::property);
    if (found == m_entries.end() || found->property != property)
        found = m_entries.insert(found, Entry{property, {}, {}});
    return *found;
}

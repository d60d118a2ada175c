/*
 * Keeps a list of named colours in the order they were added and puts the last one into the
 * sprite's own material. Set and Remove change only the list, so a caller must call ShowOn
 * afterwards for the change to be seen.
 */
#include "actors/OverrideColors.h"

#include "engine/gfx/Renderer.h"
#include "render/spkBaseSprite.h"

void OverrideColors::Set(const std::string& source, Color color) {
    // With "base", "a" and "b" in the list, setting "a" again changes nothing visible until "b" is
    // removed.
    auto known = std::ranges::find(m_layers, source, &Layer::source);
    if (known != m_layers.end())
        known->color = color;
    else
        m_layers.push_back({source, color});
}

void OverrideColors::Remove(std::string_view source) {
    auto known = std::ranges::find(m_layers, source, &Layer::source);
    if (known != m_layers.end()) m_layers.erase(known);
}

bool OverrideColors::Contains(std::string_view source) const {
    return std::ranges::find(m_layers, source, &Layer::source) != m_layers.end();
}
bool OverrideColors::HasOnlyBase() const {
    return m_layers.empty() || (m_layers.size() == 1 && m_layers[0].source == "base");
}

Color OverrideColors::Current() {
    if (m_layers.empty()) Set("base", {1, 1, 1, 0});
    return m_layers.back().color;
}

void OverrideColors::ShowOn(spkBaseSprite* sprite) {
    static const ShaderProperty kOverrideColor = "_OverrideColor";
    sprite->SetUsesOverrideMaterial(true);
    sprite->GetComponent<Renderer>()->OwnMaterial()->SetColor(kOverrideColor, Current());
}

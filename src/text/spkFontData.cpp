/*
 * Keeps glyphs in a list and finds them by character through m_charDict. inst() has to come before
 * drawing: it picks the font for the platform, if there is one, and on first use fills the
 * dictionary and settles the material. Subclasses add glyphs with SetChar and put their picture on
 * the material with SetTexture.
 */
#include "text/spkFontData.h"

#include "engine/gfx/Material.h"
#include "render/spkSpriteCollectionData.h"
#include "render/spkSystem.h"

RECORD(spkFontChar, p0, p1, uv0, uv1, flipped, gradientUv, advance, channel);
RECORD(spkFontKerning, c0, c1, amount);
CLASS(spkFontData, Asset, lineHeight, charDictKeys, chars, kerning, texelSize, material, needMaterialInstance,
      spriteCollection, isPacked, premultipliedAlpha, textureGradients, gradientCount, hasPlatformData, fontPlatforms,
      fontPlatformGUIDs);

spkFontData* spkFontData::inst() {
    if (hasPlatformData && !m_platformSpecificData) {
        const std::string& guid = spkSystem::inst()->ChooseGUID(fontPlatforms, fontPlatformGUIDs);
        m_platformSpecificData = spkSystem::LoadResourceByGUID<spkFontData>(guid);
    }
    spkFontData* used = m_platformSpecificData ? m_platformSpecificData.Get() : this;
    if (!used->m_isInitialized) used->Init();
    return used;
}

void spkFontData::ResetPlatformData() {
    if (hasPlatformData) m_platformSpecificData = nullptr;
    m_materialInst = nullptr;
    m_isInitialized = false;
}

void spkFontData::Init() {
    m_isInitialized = true;
    // Glyphs added through SetChar have their entries already, so the sizes match and nothing is
    // done. Without keys, glyph 65 is that of 'A'.
    for (size_t i = 0; m_charDict.size() < chars.size() && i < chars.size(); ++i)
        m_charDict[charDictKeys.empty() ? i : static_cast<char32_t>(charDictKeys[i])] = static_cast<int>(i);
    FindMaterial();
}

void spkFontData::FindMaterial() {
    if (!spriteCollection) {
        m_materialInst = needMaterialInstance && material ? material->Copy() : material;
        return;
    }
    m_materialInst = spriteCollection->inst()->GetMaterialInst(material);
    if (!m_materialInst) Log::Error("Fatal error - font from sprite collection is has an invalid material");
}

// The reference points into chars, so it holds until SetChar adds a glyph.
const spkFontChar& spkFontData::GetChar(char32_t character) const {
    static const spkFontChar nothing;
    auto found = m_charDict.find(character);
    if (found == m_charDict.end()) found = m_charDict.find(0);
    return found == m_charDict.end() ? nothing : chars[found->second];
}

void spkFontData::SetChar(char32_t character, const spkFontChar& glyph) {
    // A new entry's index is the old size of chars, the place that emplace_back then fills.
    auto [found, isNew] = m_charDict.try_emplace(character, static_cast<int>(chars.size()));
    if (isNew) chars.emplace_back();
    chars[found->second] = glyph;
}

void spkFontData::SetTexture(Texture* texture) {
    if (!material) material = New<Material>(Shader::Find("spk/BlendVertexColor"));
    material->SetMainTexture(texture);
    // The instance may be a copy, which wouldn't see the change to material.
    if (m_materialInst) m_materialInst->SetMainTexture(texture);
}

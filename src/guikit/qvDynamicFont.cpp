/*
 * Wraps an engine font so that texts can be measured and drawn at any pixel size. Loading fills in
 * the size, baseline and line height that were left out, and subscribes to the base font's
 * texture, whose rebuilding has all texts drawn anew. Characters must be requested at a size and
 * style before their glyphs are looked up, either at once or gathered in m_requests until they are
 * flushed. Scales become pixel sizes in SizeAt alone, so that requests and lookups agree on the
 * size.
 */
#include "guikit/qvDynamicFont.h"

#include "engine/content/Resources.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Shader.h"
#include "engine/math/Mathf.h"
#include "engine/scene/WorldStatic.h"
#include "engine/text/Utf8.h"
#include "guikit/qvDynamicFontRenderer.h"
#include "guikit/qvFontManager.h"
#include "guikit/qvGUIManager.h"

CLASS(qvDynamicFont, qvFontBase, baseFont, material, shader, baseFontSize, baseline, lineHeight);

static std::vector<Ref<qvDynamicFont>> s_loadedFonts;
WORLD_STATIC(s_loadedFonts);

qvDynamicFont* qvDynamicFont::FindByName(const std::string& name) {
    const std::string wanted = Utf8::LowerCase(name);
    // Fonts found earlier are compared by their own names in lower case; Resources is asked only
    // when none of them fits.
    for (qvDynamicFont* font : s_loadedFonts)
        if (Utf8::LowerCase(font->Name()) == wanted) return font;
    auto* font = Resources::Load<qvDynamicFont>(name);
    // A failed load isn't remembered, so the next call with that name tries again.
    if (font) s_loadedFonts.push_back(font);
    return font;
}

void qvDynamicFont::WhenLoaded() {
    if (!baseFont) return;
    // Has to come first, as the ascent and line height below are asked for at this size.
    if (baseFontSize <= 0) baseFontSize = 16;
    // Below 0 means left out here, while the line height uses 0 for that. Rounded up: an ascent of
    // 14.2 gives 15.
    if (baseline < 0) baseline = Mathf::CeilToInt(baseFont->Ascent(baseFontSize));
    if (lineHeight == 0) lineHeight = Mathf::CeilToInt(baseFont->LineHeight(baseFontSize));
    if (!material) material = New<::Material>(Shader());
    // Drawn texts hold copies of the glyphs' texture coordinates, which have to be fetched again
    // when the texture is rebuilt.
    baseFont->OnTextureRebuilt.Add<&qvDynamicFont::HandleChange>(this);
}

// All texts are drawn anew.
void qvDynamicFont::HandleChange() { qvGUIManager::RefreshAll(); }

void qvDynamicFont::SetBaseFont(Font* value) {
    // Both subscriptions are changed while baseFont still names the old font, since Change
    // overwrites it. The size, baseline and line height aren't worked out again.
    if (baseFont) baseFont->OnTextureRebuilt.Remove<&qvDynamicFont::HandleChange>(this);
    if (value) value->OnTextureRebuilt.Add<&qvDynamicFont::HandleChange>(this);
    Change(baseFont, Ref<Font>(value));
}

::Texture* qvDynamicFont::Texture() const { return baseFont ? baseFont->GetTexture() : nullptr; }

::Shader* qvDynamicFont::Shader() const {
    return shader ? shader.Get() : ::Shader::Find("Lantern Work/Dynamic Font Shader");
}

::Material* qvDynamicFont::Material() const {
    if (baseFont && material) {
        // Set at each call, so the material follows a new shader or texture without being told.
        // Without a base font it is returned untouched.
        material->shader = Shader();
        material->SetMainTexture(Texture());
    }
    return material;
}

void qvDynamicFont::SetMaterial(::Material* value) { Change(material, Ref<::Material>(value)); }
void qvDynamicFont::SetShader(::Shader* value) { Change(shader, Ref<::Shader>(value)); }

Ref<qvFontRendererBase> qvDynamicFont::ObtainRenderer() { return New<qvDynamicFontRenderer>(this); }

// --- Letters ---

void qvDynamicFont::RequestCharacters(const std::string& text, float scale) {
    RequestCharacters(text, SizeAt(scale), FontStyle::Normal);
}

void qvDynamicFont::RequestCharacters(const std::string& text, int size, FontStyle style) {
    // Thrown rather than ignored, because no glyph can come from a missing font.
    if (!baseFont) throw std::logic_error("Base Font not assigned: " + Name());
    baseFont->RequestCharacters(text, size, style);
}

void qvDynamicFont::AddCharacterRequest(const std::string& characters, int fontSize, FontStyle style) {
    // The request is only stored here; nothing reaches the base font until FlushCharacterRequests.
    qvFontManager::FlagPendingRequests(this);
    m_requests.push_back({characters, fontSize, style});
}

void qvDynamicFont::FlushCharacterRequests() {
    // The list is emptied before the loop, so a request added while the font works goes into the
    // new list and doesn't disturb this one.
    for (const FontCharacterRequest& request : std::exchange(m_requests, {}))
        RequestCharacters(request.characters, request.fontSize, request.fontStyle);
}

int qvDynamicFont::SizeAt(float scale) const { return Mathf::CeilToInt(scale * static_cast<float>(baseFontSize)); }

int qvDynamicFont::BaselineAt(int size) const {
    // With a baseline of 12 at base size 16, size 25 gives 300 / 16 = 18.75, rounded up to 19.
    return Mathf::CeilToInt(static_cast<float>(size * baseline) / static_cast<float>(baseFontSize));
}

int qvDynamicFont::AdvanceOf(char32_t character, int size, FontStyle style) const {
    const Glyph* glyph = baseFont->FindGlyph(character, size, style);
    return glyph ? Mathf::CeilToInt(glyph->advance) : 0;
}

Vector2 qvDynamicFont::MeasureText(const std::string& text, int size, FontStyle style) {
    // Needed before the loop, as AdvanceOf counts 0 for a glyph that can't be found.
    RequestCharacters(text, size, style);
    int width = 0;
    for (size_t at = 0; at < text.size();) {
        const char32_t character = Utf8::Next(text, at);
        width += character == '\t' ? 4 * size : AdvanceOf(character, size, style);
    }
    // The height reaches from the upper edge to the baseline, so what hangs below it isn't
    // counted.
    return {static_cast<float>(width), static_cast<float>(BaselineAt(size))};
}

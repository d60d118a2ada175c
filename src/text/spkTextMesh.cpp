/*
 * Shows a text as a mesh, with separate objects for the pictures in it. Changes collect in
 * m_updateFlags and put the text in the update manager's queue; CommitNow then does as much as the
 * flags ask for: everything, the layout, or just the colours. FormatAndLayOut fills m_quads, and
 * the upload methods copy them to the mesh. m_fontInst is the font ready for drawing; FindFont
 * must have found it before anything is laid out or uploaded. The font in use may be replaced by
 * one for the player's language.
 */
#include "text/spkTextMesh.h"

#include "core/GameObjectExtensions.h"
#include "engine/gfx/Mesh.h"
#include "engine/gfx/MeshRenderer.h"
#include "engine/text/Utf8.h"
#include "render/DepthLookupManager.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/ResourceCache.h"
#include "text/spkFontData.h"
#include "text/spkUpdateManager.h"

class spkFontData;

// Makes a font known as a template: those that stand in for others in some languages are found so.
class spkFont : public Component {
public:
    Ref<spkFontData> data;
};
CLASS(spkFont, Component, data);

RECORD(spkTextMeshData, font, text, color, color2, useGradient, textureGradient, anchor, renderLayer, scale, kerning,
       maxChars, inlineStyling, formatting, wordWrapWidth, spacing, lineSpacing);
CLASS(spkTextMesh, Component, data, supportsWooblyText, visibleCharacters);

void spkTextMesh::WhenCreated() {
    m_renderer = GetOrAddComponent<MeshRenderer>(gameObject());
    m_renderer->sortingOrder = data.renderLayer;
    m_renderer->mesh = m_mesh = New<Mesh>();
    if (FindFont()) BuildAll();
}

void spkTextMesh::EachFrame() {
    if (supportsWooblyText) MoveCharacters();
}

// --- Changes ---

void spkTextMesh::NoteChange(int flags) {
    // Flags that are still set mean that the text has been queued, so further changes just add
    // theirs. Without a mesh there is nothing to commit yet.
    const bool isNew = m_updateFlags == UpdateNone;
    m_updateFlags |= flags;
    if (isNew && m_mesh) spkUpdateManager::QueueCommit(this);
}

void spkTextMesh::SetFont(spkFontData* font) {
    // Remembered apart from data.font, which CheckFontsForLanguage may replace, so that the text
    // can return to it in another language.
    m_defaultAssignedFont = font;
    UseFont(font);
}

void spkTextMesh::UseFont(spkFontData* font) {
    // Must come first: FindFont keeps an instance it already has, and the old font would go on
    // calling this text.
    ForgetFont();
    data.font = font;
    m_updateFlags |= UpdateText;
    // Queued whatever the flags were: they may still be set from a commit that found no font.
    if (m_mesh) spkUpdateManager::QueueCommit(this);
    if (FindFont()) ShowMaterial();
}

void spkTextMesh::SetTextureGradient(int textureGradient) {
    // Keeps the number within the font's gradients: 6 of 4 becomes 2. Without a font it becomes 0.
    int count = m_fontInst ? std::max(m_fontInst->gradientCount, 1) : 1;
    Change(data.textureGradient, textureGradient % count, UpdateText);
}

int spkTextMesh::SortingOrder() const { return m_renderer ? m_renderer->sortingOrder : data.renderLayer; }
void spkTextMesh::SetSortingOrder(int sortingOrder) {
    data.renderLayer = sortingOrder;
    if (m_renderer) m_renderer->sortingOrder = sortingOrder;
}

void spkTextMesh::Commit() {
    // Catches a changed visibleCharacters that nobody noted, by comparing it with what the last
    // layout used.
    if (visibleCharacters != m_shownCharacters) NoteChange(UpdateText);
    spkUpdateManager::FlushQueues();
}

void spkTextMesh::ForceBuild() {
    ForgetFont();
    if (m_mesh && FindFont()) BuildAll();
}

// --- Fonts ---

bool spkTextMesh::FindFont() {
    // Returning early for a known instance also keeps the listener from being added twice.
    if (m_fontInst || !data.font) return static_cast<bool>(m_fontInst);
    m_fontInst = data.font->inst();
    m_fontInst->OnCharactersMoved.Add<&spkTextMesh::HandleCharactersMoved>(this);
    return true;
}

void spkTextMesh::ForgetFont() {
    // The listener must be removed while the instance is still known.
    if (m_fontInst) m_fontInst->OnCharactersMoved.Remove<&spkTextMesh::HandleCharactersMoved>(this);
    m_fontInst = nullptr;
}

void spkTextMesh::ShowMaterial() {
    if (m_renderer && m_renderer->SharedMaterial() != m_fontInst->materialInst())
        m_renderer->SetSharedMaterial(m_fontInst->materialInst());
}

static const char* FontOfLanguage(StringTableManagerTombrelSupportedLanguages language) {
    using Language = StringTableManagerTombrelSupportedLanguages;
    switch (language) {
        case Language::JAPANESE: return "Alternate Fonts/MirelleFont_SPK";
        case Language::KOREAN: return "Alternate Fonts/NanumGothic16SPK";
        case Language::RUSSIAN: return "Alternate Fonts/PixelaCYR_15_SPK";
        case Language::CHINESE: return "Alternate Fonts/SimSun12_SPK";
        default: return nullptr;
    }
}

void spkTextMesh::CheckFontsForLanguage() {
    // The first call comes before any font has been replaced, so data.font is still the text's
    // own.
    if (!m_defaultAssignedFont) m_defaultAssignedFont = data.font;
    const GameOptions* options = GameManager::Options();
    const char* name = options ? FontOfLanguage(options->m_currentLanguage) : nullptr;
    const GameObject* object = name ? ResourceCache::Acquire(name) : nullptr;
    const auto* alternate = object ? object->GetComponent<spkFont>() : nullptr;
    spkFontData* chosen = alternate ? alternate->data : m_defaultAssignedFont;
    // The usual case, as each commit asks. When the alternate isn't found, the text's own font is
    // chosen.
    if (!chosen || chosen == data.font) return;
    UseFont(chosen);
    if (m_mesh) BuildAll();
}

// --- The mesh ---

void spkTextMesh::CommitNow() {
    // Comes before FindFont, since it may change the font. In that case BuildAll has already
    // cleared the flags, and below only the colours are uploaded once more.
    CheckFontsForLanguage();
    if (!FindFont()) return;
    // BuildAll also sizes the quads and makes the triangles, which a new layout alone leaves as
    // they are.
    if (m_updateFlags & UpdateBuffers) return BuildAll();
    if (m_updateFlags & UpdateText) {
        FormatAndLayOut();
        UploadShape();
    }
    UploadColors();
    m_updateFlags = UpdateNone;
}

void spkTextMesh::BuildAll() {
    ShowMaterial();
    // The layout writes into these by index, so they need their size first. It stops at maxChars
    // as well.
    m_quads.Resize(data.maxChars);
    FormatAndLayOut();
    m_mesh->Clear();
    UploadShape();
    std::vector<int> indices;
    // The corners are upper left, upper right, lower left and lower right. Both triangles share
    // the diagonal from 0 to 3: the second character gets 4, 5, 7 and 6, 4, 7.
    for (int vertex = 0; vertex < data.maxChars * 4; vertex += 4)
        for (int corner : {0, 1, 3, 2, 0, 3}) indices.push_back(vertex + corner);
    m_mesh->SetTriangles(indices);
    UploadColors();
    m_updateFlags = UpdateNone;
}

void spkTextMesh::FormatAndLayOut() {
    std::u32string text = Utf8::ToCharacters(data.text);
    // Must come before formatting, which needs the widths: a character not yet drawn would be
    // measured as the font's missing one.
    m_fontInst->Request(text);
    spkTextGeomGen generator(data, *m_fontInst);
    m_formattedText = generator.FormatText(text);
    if (supportsWooblyText) {
        // The layout reads the movement by place in the formatted text, so the buffers are
        // prepared after the line breaks are in.
        InitWooblyTextBuffers();
        UpdateRainbowStatus();
    }
    spkTextGeomGen::Movement movement;
    if (supportsWooblyText) movement = {m_woobleBuffer, m_woobleRainbowBuffer};
    generator.SetTextMeshGeom(m_formattedText, visibleCharacters, movement, m_quads);
    UpdateInlineSprites(generator.InlineSpriteOffsets());
    m_shownCharacters = visibleCharacters;
}

void spkTextMesh::UploadShape() {
    m_mesh->SetVertices(m_quads.positions);
    m_mesh->SetUVs(m_quads.uvs);
    if (m_fontInst->textureGradients) m_mesh->SetUV2s(m_quads.uv2s);
    m_mesh->RecalculateBounds();
    m_mesh->SetBounds(spkBaseSprite::AdjustedMeshBounds(m_mesh->GetBounds(), data.renderLayer));
}

void spkTextMesh::UploadColors() {
    // Here the colours say which channel holds the glyph, and a tint would spoil that.
    if (m_fontInst->isPacked) return m_mesh->SetColors(m_quads.colors);
    // 255 changes nothing, and 128 times 128 gives 64. The product is an int, so it doesn't
    // overflow.
    auto times = [](uint8_t a, uint8_t b) { return static_cast<uint8_t>(a * b / 255); };
    Color32 top = data.color, bottom = data.useGradient ? data.color2 : data.color;
    // A copy, so that m_quads keeps the plain style colours and a new tint needs no new layout.
    std::vector<Color32> colors = m_quads.colors;
    for (size_t i = 0; i < colors.size(); ++i) {
        Color32& color = colors[i];
        Color32 tint = i % 4 < 2 ? top : bottom;
        color = {times(color.r, tint.r), times(color.g, tint.g), times(color.b, tint.b), times(color.a, tint.a)};
        // Uses the alpha that is already tinted, so a faded text loses its colour in the same
        // measure.
        if (m_fontInst->premultipliedAlpha)
            color = {times(color.r, color.a), times(color.g, color.a), times(color.b, color.a), color.a};
    }
    m_mesh->SetColors(colors);
}

// --- Pictures in the text ---

GameObject* spkTextMesh::MakeInlineSprite() const {
    GameObject* original = ResourceCache::Acquire("ControllerButtonSprite");
    if (!original) return nullptr;
    GameObject* object = GameObject::Instantiate(original);
    object->GetComponent<spkBaseSprite>()->HeightOffGround = 3;
    DepthLookupManager::AssignRendererToSortingLayer(object->GetComponent<Renderer>(),
                                                     DepthLookupManager::TombrelSortingLayer::FOREGROUND);
    SetLayerRecursively(object, gameObject()->Layer());
    object->transform()->SetParent(transform());
    return object;
}

// The offsets come in the order of the marks, so the two are matched by counting. Marks beyond
// maxChars have no offset and get no object.
void spkTextMesh::UpdateInlineSprites(const std::vector<Vector3>& offsets) {
    size_t count = 0;
    int skipped = 0;
    for (size_t i = 0; i < m_formattedText.size() && count < offsets.size(); ++i) {
        size_t end = spkTextGeomGen::FindInlineSpriteEnd(m_formattedText, i);
        if (!end) continue;
        // Objects of the last layout are used again, and new ones are made when they run out.
        // Without a template the entry stays, with a null object.
        if (count == m_inlineSprites.size()) m_inlineSprites.push_back({MakeInlineSprite(), 0});
        InlineSprite& sprite = m_inlineSprites[count];
        // Counts as the layout does, with each earlier picture as one character, so that a picture
        // appears together with the letters around it.
        sprite.index = static_cast<int>(i) - skipped;
        if (sprite.object) {
            auto* shown = sprite.object->GetComponent<spkBaseSprite>();
            shown->SetSprite(shown->GetSpriteIdByName(spkTextGeomGen::InlineSpriteName(m_formattedText, i)));
            sprite.object->transform()->SetLocalPosition(offsets[count]);
            sprite.object->GetComponent<Renderer>()->SetEnabled(sprite.index <= visibleCharacters);
        }
        skipped += static_cast<int>(end - i) - 1;
        i = end - 1;
        ++count;
    }
    // Destroyed before the list is cut, as their pointers are lost with it.
    for (size_t i = count; i < m_inlineSprites.size(); ++i)
        if (m_inlineSprites[i].object) m_inlineSprites[i].object->Destroy();
    m_inlineSprites.resize(count);
}

// --- Questions ---

std::string spkTextMesh::FormattedText() const { return Utf8::FromCharacters(m_formattedText); }

Bounds spkTextMesh::GetTrueBounds() const { return m_mesh ? m_mesh->GetBounds() : Bounds(); }

Vector2 spkTextMesh::GetMeshDimensionsForString(const std::string& str) const {
    if (!data.font) return {};
    std::u32string text = Utf8::ToCharacters(str);
    // The font is taken from data.font, not from m_fontInst, so measuring adds no listener. The
    // text is measured without word wrapping, unlike in GetEstimatedMeshBoundsForString.
    data.font->inst()->Request(text);
    return spkTextGeomGen(data, *data.font->inst()).GetMeshDimensionsForString(text);
}

Bounds spkTextMesh::GetEstimatedMeshBoundsForString(const std::string& str) const {
    if (!data.font) return {};
    std::u32string text = Utf8::ToCharacters(str);
    data.font->inst()->Request(text);
    spkTextGeomGen generator(data, *data.font->inst());
    Vector2 size = generator.GetMeshDimensionsForString(generator.FormatText(text));
    // The anchors give the left edge and the first line's pen, one step below the upper edge. Two
    // lines with a step of 1 hanging from the anchor have the pen at -1 and a height of -2: the
    // centre is -1 - 1 + 1 = -1.
    Vector3 center(generator.GetXAnchorForWidth(size.x) + size.x / 2,
                   generator.GetYAnchorForHeight(size.y) + size.y / 2 + generator.LineStep());
    return {center, {size.x, -size.y}};
}

int spkTextMesh::NumTotalCharacters() {
    if (!FindFont()) return 0;
    spkTextGeomGen generator(data, *m_fontInst);
    // The formatted text is out of date until the commit, so it is made here. The flags stay set,
    // as the mesh still has to follow.
    if (m_updateFlags & (UpdateText | UpdateBuffers)) {
        std::u32string text = Utf8::ToCharacters(data.text);
        m_fontInst->Request(text);
        m_formattedText = generator.FormatText(text);
    }
    int count = 0;
    for (size_t i = 0; i < m_formattedText.size(); ++i) {
        // Neither commands nor line breaks count, and a doubled caret counts once.
        if (size_t command = generator.FindStyleCommand(m_formattedText, i)) {
            i += command - 1;
            continue;
        }
        i += generator.IsDoubledCaret(m_formattedText, i);
        count += m_formattedText[i] != '\n';
    }
    return count;
}

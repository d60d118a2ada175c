#pragma once
#include "engine/Core.h"
#include "engine/math/Bounds.h"
#include "text/spkTextGeomGen.h"
#include "text/spkTextMeshData.h"

class Mesh;
class MeshRenderer;

// How the characters of a marked range move.
ENUM(spkTextMeshWoobleStyle, SEQUENTIAL = 0, SIMULTANEOUS = 1, RANDOM_JITTER = 2, RANDOM_SEQUENTIAL = 3,
     SEQUENTIAL_RAINBOW = 4);

// A text in the world. Changes show at the end of the frame, or at once after Commit().
//
// Ranges that move are marked by a letter for the style, "a {wq}bouncing{w} word": q SEQUENTIAL, s SIMULTANEOUS,
// j RANDOM_JITTER, r RANDOM_SEQUENTIAL, b SEQUENTIAL_RAINBOW.
class spkTextMesh : public Component {
public:
    using WoobleStyle = spkTextMeshWoobleStyle;

    spkTextMeshData data;
    bool supportsWooblyText = false;
    int visibleCharacters = INT32_MAX;  // the index of the last one that is drawn

    const std::string& text() const { return data.text; }
    void SetText(std::string text) { Change(data.text, std::move(text), UpdateText); }
    spkFontData* font() const { return data.font; }
    void SetFont(spkFontData* font);
    Color color() const { return data.color; }
    void SetColor(Color color) { Change(data.color, color, UpdateColors); }
    Color color2() const { return data.color2; }
    void SetColor2(Color color2) { Change(data.color2, color2, UpdateColors); }
    bool useGradient() const { return data.useGradient; }
    void SetUseGradient(bool useGradient) { Change(data.useGradient, useGradient, UpdateColors); }
    int textureGradient() const { return data.textureGradient; }
    void SetTextureGradient(int textureGradient);
    TextAnchor anchor() const { return data.anchor; }
    void SetAnchor(TextAnchor anchor) { Change(data.anchor, anchor, UpdateText); }
    Vector3 scale() const { return data.scale; }
    void SetScale(Vector3 scale) { Change(data.scale, scale, UpdateText); }
    bool kerning() const { return data.kerning; }
    void SetKerning(bool kerning) { Change(data.kerning, kerning, UpdateText); }
    bool inlineStyling() const { return data.inlineStyling; }
    void SetInlineStyling(bool inlineStyling) { Change(data.inlineStyling, inlineStyling, UpdateText); }
    bool formatting() const { return data.formatting; }
    void SetFormatting(bool formatting) { Change(data.formatting, formatting, UpdateText); }
    int wordWrapWidth() const { return data.wordWrapWidth; }
    void SetWordWrapWidth(int wordWrapWidth) { ChangeIfNew(data.wordWrapWidth, wordWrapWidth); }
    int maxChars() const { return data.maxChars; }
    void SetMaxChars(int maxChars) { Change(data.maxChars, maxChars, UpdateBuffers); }
    float Spacing() const { return data.spacing; }
    void SetSpacing(float spacing) { ChangeIfNew(data.spacing, spacing); }
    float LineSpacing() const { return data.lineSpacing; }
    void SetLineSpacing(float lineSpacing) { ChangeIfNew(data.lineSpacing, lineSpacing); }
    int SortingOrder() const;
    void SetSortingOrder(int sortingOrder);

    // Builds all texts that were changed.
    void Commit();
    void ForceBuild();
    // Takes the font of the player's language.
    void CheckFontsForLanguage();
    std::string FormattedText() const;

    // Take the marks of moving ranges out of a text; the first one remembers the ranges for this text.
    std::string PreprocessWoobleSignifiers(const std::string& text);
    std::string GetStrippedWoobleString(const std::string& text) const;

    // Of the mesh as it is, and as it would be for another text.
    Bounds GetTrueBounds() const;
    Bounds GetEstimatedMeshBoundsForString(const std::string& str) const;
    Vector2 GetMeshDimensionsForString(const std::string& str) const;
    int NumTotalCharacters();
    int NumDrawnCharacters() { return std::min(NumTotalCharacters(), data.maxChars); }

    void WhenCreated() override;
    void EachFrame() override;

private:
    void UseFont(spkFontData* font);
    friend class spkUpdateManager;

    enum UpdateFlags { UpdateNone = 0, UpdateText = 1, UpdateColors = 2, UpdateBuffers = 4 };
    // The last character belongs to it.
    struct WoobleRange {
        int start, end;
        WoobleStyle style;
    };
    // A picture in the text.
    struct InlineSprite {
        Ref<GameObject> object;
        int index;  // among the characters
    };

    template <class T>
    void Change(T& field, T value, UpdateFlags flag) {
        field = std::move(value);
        NoteChange(flag);
    }
    template <class T>
    void ChangeIfNew(T& field, T value) {
        if (field != value) Change(field, value, UpdateText);
    }
    void NoteChange(int flags);
    bool FindFont();
    void ForgetFont();
    void ShowMaterial();
    void HandleCharactersMoved() { NoteChange(UpdateText); }

    void CommitNow();
    void BuildAll();
    void FormatAndLayOut();
    void UploadShape();
    void UploadColors();
    void UpdateInlineSprites(const std::vector<Vector3>& offsets);
    GameObject* MakeInlineSprite() const;

    static std::u32string StripWoobles(std::u32string text, std::vector<WoobleRange>* ranges);
    void InitWooblyTextBuffers();
    void UpdateRainbowStatus();
    void MoveCharacters();
    void Jitter(const WoobleRange& range, int place);

    Ref<spkFontData> m_fontInst, m_defaultAssignedFont;
    Ref<MeshRenderer> m_renderer;
    Ref<Mesh> m_mesh;
    int m_updateFlags = UpdateBuffers;
    int m_shownCharacters = INT32_MAX;  // what visibleCharacters was at the last layout
    std::u32string m_formattedText;
    spkTextGeomGen::Quads m_quads;
    std::vector<InlineSprite> m_inlineSprites;

    std::vector<WoobleRange> m_woobles;
    // By character of the formatted text.
    std::vector<Vector2> m_woobleBuffer;
    std::vector<float> m_woobleTimes;
    std::vector<uint8_t> m_woobleRainbowBuffer;
};

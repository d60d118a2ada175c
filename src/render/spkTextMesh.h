#pragma once
#include "engine/Core.h"
#include "engine/math/Bounds.h"
#include "render/spkTextMeshData.h"

// How the characters of a marked range move.
ENUM(spkTextMeshWoobleStyle, SEQUENTIAL = 0, SIMULTANEOUS = 1, RANDOM_JITTER = 2, RANDOM_SEQUENTIAL = 3,
     SEQUENTIAL_RAINBOW = 4);

// A text in the world. Changes show at the end of the frame, or at once after Commit().
class spkTextMesh : public Component {
public:
    using WoobleStyle = spkTextMeshWoobleStyle;

    spkTextMeshData data;
    bool supportsWooblyText = false;
    int visibleCharacters = INT32_MAX;  // the index of the last one that is drawn

    const std::string& text() const { return data.text; }
    void SetText(std::string text);
    spkFontData* font() const { return data.font; }
    void SetFont(spkFontData* font);
    Color color() const { return data.color; }
    void SetColor(Color color);
    Color color2() const { return data.color2; }
    void SetColor2(Color color2);
    bool useGradient() const { return data.useGradient; }
    void SetUseGradient(bool useGradient);
    TextAnchor anchor() const { return data.anchor; }
    void SetAnchor(TextAnchor anchor);
    Vector3 scale() const { return data.scale; }
    void SetScale(Vector3 scale);
    bool inlineStyling() const { return data.inlineStyling; }
    void SetInlineStyling(bool inlineStyling);
    bool formatting() const { return data.formatting; }
    void SetFormatting(bool formatting);
    int wordWrapWidth() const { return data.wordWrapWidth; }
    void SetWordWrapWidth(int wordWrapWidth);
    int maxChars() const { return data.maxChars; }
    void SetMaxChars(int maxChars);
    float Spacing() const { return data.spacing; }
    void SetSpacing(float spacing);
    float LineSpacing() const { return data.lineSpacing; }
    void SetLineSpacing(float lineSpacing);
    int SortingOrder() const;
    void SetSortingOrder(int sortingOrder);

    void Commit();
    void ForceBuild();
    // Takes the font of the player's language.
    void CheckFontsForLanguage();
    const std::string& FormattedText() const;

    // Take the marks of moving ranges out of a text; the first one remembers the ranges for this text.
    std::string PreprocessWoobleSignifiers(const std::string& text);
    std::string GetStrippedWoobleString(const std::string& text);

    // Of the mesh as it is, and as it would be for another text.
    Bounds GetTrueBounds() const;
    Bounds GetEstimatedMeshBoundsForString(const std::string& str) const;
    Vector2 GetMeshDimensionsForString(const std::string& str) const;
    int NumTotalCharacters();
    int NumDrawnCharacters();
};

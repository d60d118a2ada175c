/*
 * Lists the fields of a text mesh and its data, and defines the methods that the header doesn't
 * define inline. Each of these passes control straight to NotBuiltYet and touches no member. The
 * inline getters, by contrast, read data directly.
 */
#include "render/spkTextMesh.h"

#include "render/spkFontData.h"

// The settings of the text form a record of their own, which the component below includes as its
// single field data.
RECORD(spkTextMeshData, font, text, color, color2, useGradient, textureGradient, anchor, renderLayer, scale, kerning,
       maxChars, inlineStyling, formatting, wordWrapWidth, spacing, lineSpacing);
CLASS(spkTextMesh, Component, data, supportsWooblyText, visibleCharacters);

// The setters don't use their argument or write to data, so text(), font() and the other getters
// go on reporting what data held before.
void spkTextMesh::SetText(std::string text) { NotBuiltYet(); }
void spkTextMesh::SetFont(spkFontData* font) { NotBuiltYet(); }
void spkTextMesh::SetColor(Color color) { NotBuiltYet(); }
void spkTextMesh::SetColor2(Color color2) { NotBuiltYet(); }
void spkTextMesh::SetUseGradient(bool useGradient) { NotBuiltYet(); }
void spkTextMesh::SetAnchor(TextAnchor anchor) { NotBuiltYet(); }
void spkTextMesh::SetScale(Vector3 scale) { NotBuiltYet(); }
void spkTextMesh::SetInlineStyling(bool inlineStyling) { NotBuiltYet(); }
void spkTextMesh::SetFormatting(bool formatting) { NotBuiltYet(); }
void spkTextMesh::SetWordWrapWidth(int wordWrapWidth) { NotBuiltYet(); }
void spkTextMesh::SetMaxChars(int maxChars) { NotBuiltYet(); }
void spkTextMesh::SetSpacing(float spacing) { NotBuiltYet(); }
void spkTextMesh::SetLineSpacing(float lineSpacing) { NotBuiltYet(); }
// The same NotBuiltYet() serves as an int, a string, Bounds and a Vector2, so it has to convert to
// each return type used here.
int spkTextMesh::SortingOrder() const { return NotBuiltYet(); }
void spkTextMesh::SetSortingOrder(int sortingOrder) { NotBuiltYet(); }
void spkTextMesh::Commit() { NotBuiltYet(); }
void spkTextMesh::ForceBuild() { NotBuiltYet(); }
void spkTextMesh::CheckFontsForLanguage() { NotBuiltYet(); }
// Returns a reference, which needs a string that outlives the call; Empty names the type to get
// one, where a converted temporary would be gone.
const std::string& spkTextMesh::FormattedText() const { return NotBuiltYet::Empty<std::string>(); }
std::string spkTextMesh::PreprocessWoobleSignifiers(const std::string& text) { return NotBuiltYet(); }
std::string spkTextMesh::GetStrippedWoobleString(const std::string& text) { return NotBuiltYet(); }
Bounds spkTextMesh::GetTrueBounds() const { return NotBuiltYet(); }
Bounds spkTextMesh::GetEstimatedMeshBoundsForString(const std::string& str) const { return NotBuiltYet(); }
Vector2 spkTextMesh::GetMeshDimensionsForString(const std::string& str) const { return NotBuiltYet(); }
int spkTextMesh::NumTotalCharacters() { return NotBuiltYet(); }
int spkTextMesh::NumDrawnCharacters() { return NotBuiltYet(); }

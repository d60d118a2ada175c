#include "guikit/qvFont.h"

#include "guikit/qvAtlas.h"
#include "guikit/qvFontRendererBase.h"

CLASS(qvFont, qvFontBase, atlas, sprite, face, size, bold, italic, padding, spacing, outline, lineHeight, glyphs,
      kerning);
RECORD(qvFontGlyphDefinition, id, x, y, width, height, xoffset, yoffset, xadvance, rotated);
RECORD(qvFontGlyphKerning, first, second, amount);

Material* qvFont::Material() const { return atlas->Material(); }
Texture* qvFont::Texture() const { return atlas->Texture(); }
bool qvFont::IsValid() const { return atlas && atlas->Item(sprite); }

const qvFont::GlyphDefinition* qvFont::GetGlyph(int id) const { return NotBuiltYet(); }
int qvFont::GetKerning(int previousChar, int currentChar) const { return NotBuiltYet(); }
void qvFont::SetMaterial(::Material* value) { NotBuiltYet(); }
void qvFont::SetFontSize(int value) { NotBuiltYet(); }
Ref<qvFontRendererBase> qvFont::ObtainRenderer() { return NotBuiltYet(); }

#include "guikit/qvDynamicFont.h"

#include "engine/gfx/Material.h"
#include "guikit/qvFontRendererBase.h"

CLASS(qvDynamicFont, qvFontBase, baseFont, material, baseFontSize, baseline, lineHeight);

qvDynamicFont* qvDynamicFont::FindByName(const std::string& name) { return NotBuiltYet(); }
void qvDynamicFont::AddCharacterRequest(const std::string& characters, int fontSize, FontStyle style) { NotBuiltYet(); }
void qvDynamicFont::FlushCharacterRequests() { NotBuiltYet(); }
::Material* qvDynamicFont::Material() const { return NotBuiltYet(); }
void qvDynamicFont::SetMaterial(::Material* value) { NotBuiltYet(); }
::Texture* qvDynamicFont::Texture() const { return NotBuiltYet(); }
bool qvDynamicFont::IsValid() const { return NotBuiltYet(); }
void qvDynamicFont::SetFontSize(int size) { NotBuiltYet(); }
void qvDynamicFont::SetLineHeight(int height) { NotBuiltYet(); }
Ref<qvFontRendererBase> qvDynamicFont::ObtainRenderer() { return NotBuiltYet(); }

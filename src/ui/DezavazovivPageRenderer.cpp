#include "ui/DezavazovivPageRenderer.h"

CLASS(DezavazovivPageRenderer, Component, pageType, HeaderBGSprite, discardButton, wikiButton, EnglishFont,
      OtherLanguageFont, BaseAlagardFont, OtherAlagardFont);

void DezavazovivPageRenderer::Initialize(MeshRenderer* ts) { NotBuiltYet(); }
void DezavazovivPageRenderer::EnableRendering() { NotBuiltYet(); }
void DezavazovivPageRenderer::Disable(bool isPrecache) { NotBuiltYet(); }
void DezavazovivPageRenderer::Dispose() { NotBuiltYet(); }
void DezavazovivPageRenderer::DoRefreshData() { NotBuiltYet(); }
void DezavazovivPageRenderer::UpdateOnBecameActive() { NotBuiltYet(); }
void DezavazovivPageRenderer::ForceUpdateLanguageFonts() { NotBuiltYet(); }
void DezavazovivPageRenderer::ReturnFocusToBookmarks() { NotBuiltYet(); }
bool DezavazovivPageRenderer::IsCanBeDropGun(Gun* gun) { return NotBuiltYet(); }
bool DezavazovivPageRenderer::IsCanBeDropItem(PlayerItem* item) { return NotBuiltYet(); }

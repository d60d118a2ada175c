#include "guikit/qvFontManager.h"

void qvFontManager::Invalidate(qvFontBase* font) { NotBuiltYet(); }
bool qvFontManager::IsDirty(qvFontBase* font) { return NotBuiltYet(); }
void qvFontManager::FlagPendingRequests(qvFontBase* font) { NotBuiltYet(); }
bool qvFontManager::RebuildDynamicFonts() { return NotBuiltYet(); }

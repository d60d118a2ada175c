#include "guikit/qvFontManager.h"

#include "engine/scene/WorldStatic.h"
#include "guikit/IRendersText.h"
#include "guikit/qvControl.h"
#include "guikit/qvFontBase.h"

static std::vector<Ref<qvFontBase>> s_dirty;
WORLD_STATIC(s_dirty);

void qvFontManager::Invalidate(qvFontBase* font) {
    if (font && !IsDirty(font)) s_dirty.push_back(font);
}

bool qvFontManager::IsDirty(qvFontBase* font) {
    return std::find(s_dirty.begin(), s_dirty.end(), font) != s_dirty.end();
}

void qvFontManager::RebuildDynamicFonts() {
    if (s_dirty.empty()) return;
    std::vector<Ref<qvControl>> controls = qvControl::ActiveInstances();
    for (qvControl* control : controls)
        if (auto* text = dynamic_cast<IRendersText*>(control)) text->UpdateFontInfo();
    s_dirty.clear();
}

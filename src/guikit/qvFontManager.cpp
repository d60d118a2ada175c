/*
 * Collects fonts whose characters must be asked for again, and dynamic fonts with open requests,
 * each listed once. RebuildDynamicFonts first lets all active texts state their needs and then
 * flushes the requests together.
 */
#include "guikit/qvFontManager.h"

#include "engine/scene/WorldStatic.h"
#include "guikit/IRendersText.h"
#include "guikit/qvControl.h"
#include "guikit/qvDynamicFont.h"

static std::vector<Ref<qvFontBase>> s_dirty;
static std::vector<Ref<qvDynamicFont>> s_pending;
WORLD_STATIC(s_dirty);
WORLD_STATIC(s_pending);

void qvFontManager::Invalidate(qvFontBase* font) {
    if (font && !IsDirty(font)) s_dirty.push_back(font);
}

bool qvFontManager::IsDirty(qvFontBase* font) {
    return std::find(s_dirty.begin(), s_dirty.end(), font) != s_dirty.end();
}

void qvFontManager::FlagPendingRequests(qvDynamicFont* font) {
    if (std::find(s_pending.begin(), s_pending.end(), font) == s_pending.end()) s_pending.push_back(font);
}

void qvFontManager::RebuildDynamicFonts() {
    if (s_dirty.empty()) return;
    std::vector<Ref<qvControl>> controls = qvControl::ActiveInstances();
    for (qvControl* control : controls)
        if (auto* text = As<IRendersText>(control)) text->UpdateFontInfo();
    s_dirty.clear();
    // The list is emptied before the flush, so a font flagged during it waits for a later rebuild.
    for (qvDynamicFont* font : std::exchange(s_pending, {})) font->FlushCharacterRequests();
}

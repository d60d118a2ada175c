#include "ui/DezavazovivInstanceManager.h"

#include "guikit/qvGUIManager.h"
#include "ui/DezavazovivBookmarkController.h"

CLASS(DezavazovivInstanceManager, Component, rootCamera, bookmarks, closeBtn);

qvGUIManager* DezavazovivInstanceManager::GuiManager() {
    if (!m_manager) m_manager = GetComponent<qvGUIManager>();
    return m_manager;
}

bool DezavazovivInstanceManager::BookmarkHasFocus() const {
    return std::ranges::any_of(bookmarks, [](const auto& bookmark) { return bookmark->IsFocused(); });
}

void DezavazovivInstanceManager::Open() { NotBuiltYet(); }
void DezavazovivInstanceManager::OpenDeath() { NotBuiltYet(); }
void DezavazovivInstanceManager::Close() { NotBuiltYet(); }

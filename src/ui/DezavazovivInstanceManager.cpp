/*
 * Runs the book's bookmarks: they appear one after another on opening, are disabled on closing,
 * and the selected one gets the focus whenever no control has it. The last bookmark belongs to the
 * death pages, so Open leaves it out while OpenDeath selects it and disables the others.
 * CurrentlySelectedTabIndex links the routines with EachFrameLate and must stay a valid index, as
 * at() throws otherwise.
 */
#include "ui/DezavazovivInstanceManager.h"

#include "core/Over.h"
#include "guikit/qvGUIManager.h"
#include "net/PlayerStateNbe.h"
#include "run/GameManager.h"
#include "ui/DezavazovivBookmarkController.h"
#include "ui/DezavazovivController.h"
#include "ui/GameUIRoot.h"

CLASS(DezavazovivInstanceManager, Component, rootCamera, bookmarks, closeBtn);

qvGUIManager* DezavazovivInstanceManager::GuiManager() {
    if (!m_manager) m_manager = GetComponent<qvGUIManager>();
    return m_manager;
}

bool DezavazovivInstanceManager::BookmarkHasFocus() const {
    return std::ranges::any_of(bookmarks, [](const auto& bookmark) { return bookmark->IsFocused(); });
}

void DezavazovivInstanceManager::Open() {
    PlayerStateNbe::SetRemotePlayerHandleState(RemotePlayerHandleState::LookWiki);
    CurrentlySelectedTabIndex = 0;
    StartRoutine(HandleOpen());
}

Routine DezavazovivInstanceManager::HandleOpen() {
    constexpr float kPause = 0.05f;
    qvGUIManager::SetFocus(nullptr);
    bookmarks.front()->SetIsCurrentPage(true);
    // Stops before the last bookmark: of six, five appear, 0.05 s apart.
    for (size_t i = 0; i + 1 < bookmarks.size(); ++i) {
        // The book may be closed during a pause; going on would bring back bookmarks that Close
        // has just disabled.
        if (!DezavazovivController::HasInstance() || !DezavazovivController::ForceInstance()->IsOpen()) co_return;
        bookmarks[i]->TriggerAppearAnimation();
        co_await InvariantWait(kPause);
    }
    // Read anew, since another bookmark may have been selected during the pauses.
    bookmarks.at(CurrentlySelectedTabIndex)->SetIsCurrentPage(true);
}

void DezavazovivInstanceManager::OpenDeath() {
    CurrentlySelectedTabIndex = static_cast<int>(bookmarks.size()) - 1;
    StartRoutine(HandleOpenDeath());
}

Routine DezavazovivInstanceManager::HandleOpenDeath() {
    constexpr float kPause = 0.1f;
    for (const Ref<DezavazovivBookmarkController>& bookmark : bookmarks) {
        bookmark->TriggerAppearAnimation();
        if (bookmark != bookmarks.back()) bookmark->Disable();
        co_await InvariantWait(kPause);
    }
    // Set once more, in case the selection changed while the bookmarks were appearing.
    CurrentlySelectedTabIndex = static_cast<int>(bookmarks.size()) - 1;
    bookmarks.back()->SetIsCurrentPage(true);
}

void DezavazovivInstanceManager::Close() {
    // Closing the book can lead back to the pause menu, and the partner is then told of that
    // instead of none.
    const bool isBackInMenu = GameUIRoot::Instance() && GameUIRoot::Instance()->IsPausePanelOpened();
    PlayerStateNbe::SetRemotePlayerHandleState(isBackInMenu ? RemotePlayerHandleState::OpenSetting
                                                            : RemotePlayerHandleState::None);
    for (const Ref<DezavazovivBookmarkController>& bookmark : bookmarks) bookmark->Disable();
}

// The focus is never lost while the book lies open.
void DezavazovivInstanceManager::EachFrameLate() {
    if (qvGUIManager::ActiveControl() || !DezavazovivController::HasInstance() ||
        !DezavazovivController::ForceInstance()->IsOpen())
        return;
    bookmarks.at(CurrentlySelectedTabIndex)->ForceFocus();
}

Routine DezavazovivInstanceManager::InvariantWait(float t) { co_await InvariantSeconds(t); }

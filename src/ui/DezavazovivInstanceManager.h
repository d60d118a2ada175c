#pragma once
#include "engine/Core.h"

class Camera;
class DezavazovivBookmarkController;
class qvButton;
class qvGUIManager;

// The book on the screen, with its tabs.
class DezavazovivInstanceManager : public Component {
public:
    Ref<Camera> rootCamera;
    std::vector<Ref<DezavazovivBookmarkController>> bookmarks;  // the last one leads to the page of the death
    Ref<qvButton> closeBtn;

    int CurrentlySelectedTabIndex = 0;
    qvGUIManager* GuiManager();
    bool BookmarkHasFocus() const;
    void Open();
    void OpenDeath();
    void Close();

    void EachFrameLate() override;

private:
    // The tabs appear one after another.
    Routine HandleOpen();
    Routine HandleOpenDeath();
    static Routine InvariantWait(float t);

    Ref<qvGUIManager> m_manager;
};

/*
 * Marks by two static flags whether the helper exists and whether the application is quitting, and
 * keeps its object across scene changes so that the flags hold between scenes.
 */
#include "engine/scene/WorldStatic.h"

// Remembers that the application is about to end.
class ApplicationQuitHelper : public Component {
public:
    static inline bool Exist = false;
    static inline bool IsQuiting = false;
    static inline Ref<ApplicationQuitHelper> Instance;

    void WhenCreated() override;
    void WhenDestroyed() override;
    void WhenQuitting() override;
};

CLASS(ApplicationQuitHelper, Component);
WORLD_STATIC(ApplicationQuitHelper::Exist);
WORLD_STATIC(ApplicationQuitHelper::IsQuiting);

void ApplicationQuitHelper::WhenCreated() {
    Exist = true;
    Instance = this;
    gameObject()->KeepAcrossScenes();
}

void ApplicationQuitHelper::WhenDestroyed() {
    if (!Exist) return;
    Exist = false;
    Instance = nullptr;
}

void ApplicationQuitHelper::WhenQuitting() {
    if (!Exist) return;
    // This lowers Exist first, so a destruction that follows the quitting returns at once.
    WhenDestroyed();
    IsQuiting = true;
}

#include "net/ApplicationQuitHelper.h"

#include "engine/scene/WorldStatic.h"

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
    WhenDestroyed();
    IsQuiting = true;
}

#pragma once
#include "engine/Core.h"

class qvLabel;
class qvSpriteAnimation;

// The panel that covers the screen while a level loads.
class LoadingPanelManager : public Component {
public:
    // Null when there is none.
    static LoadingPanelManager* Instance() { return s_instance; }

    Ref<GameObject> loadingObj;
    std::vector<Ref<qvSpriteAnimation>> ani;
    Ref<qvLabel> demoPassShowLabel;
    bool needShowPassLabel = false;  // the next time

    void ShowLoadingPanel();
    void HideLoadingPanel();
    bool IsLoading() const;

    void WhenCreated() override;

private:
    static inline Ref<LoadingPanelManager> s_instance;
};

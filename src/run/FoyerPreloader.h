#pragma once
#include "engine/Core.h"

class qvLabel;
class qvLanguageManager;
class qvSprite;

// The loading screen. The first of all, before the hub, brings in what the game needs at all times.
class FoyerPreloader : public Component {
public:
    static inline bool IsFirstLoadScreen = true;
    static inline bool IsRatLoad = false;  // the next one belongs to the rat's lair

    Ref<qvLabel> LoadingLabel;
    Ref<qvLanguageManager> LanguageManager;
    Ref<qvSprite> Throbber;
    Ref<qvSprite> RatThrobber;

    Routine AsyncLoadFoyer();

    void WhenEnabled() override;
    void EachFrame() override;

private:
    bool m_wasFirstLoadScreen = false;
    bool m_isLoading = false;
};

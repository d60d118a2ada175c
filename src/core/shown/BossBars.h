#pragma once
#include "core/Question.h"
#include "engine/Core.h"

class HealthHaver;
class PortraitSlideSettings;

// What a boss tells whoever shows its health, and presents it before the fight.
struct BossBars {
    static inline Event<void(HealthHaver* boss, const std::string& name)>
        OnFightBegun;                                                // the name may be known already
    static inline Event<void(const std::string& name)> OnFightNear;  // stands full already
    static inline Event<void(HealthHaver* boss)> OnBossGone;
    static inline Event<void()> OnFightOver;  // also without a winner
    static inline constinit Question<bool()> AreShown{[] { return false; }};

    // Shows its card until it has been read.
    static inline constinit Question<Routine(HealthHaver* boss, Ref<PortraitSlideSettings> card, bool hidesPlayer)>
        Present{[](HealthHaver*, Ref<PortraitSlideSettings>, bool) -> Routine { co_return; }};
    static inline Event<void(HealthHaver* boss)> OnPresentationOver;
};

#pragma once
#include "engine/Core.h"

class Gun;

// Beside a gun: what it does for its holder besides shooting.
class GunGifts : public Component {
public:
    bool KeepsHolderDry = false;        // he lands softly in pits, and liquids do nothing to him
    bool OpensLocks = false;            // they take no keys while it is held
    bool IsHeardWhileCharging = false;  // shopkeepers take that for a shot, too
    float SlashReflectChance = 0;       // of turning a bullet around instead of ending it
    std::string ReloadPrompt;           // a key in place of the usual one, for those who read English

    // False without a gun, and for most.
    static bool Has(const Gun* gun, bool GunGifts::* gift);
};

#pragma once
#include "core/OverridableBool.h"

class PlayerController;

// Whether something has a hero, as a fall, a lift or his own death, so that his player's input does nothing. Each holds
// it in its own name, and he obeys again when the last one lets go. On the next floor nothing of the old one holds him.
//
//     IsHelpless(*hero).Hold(this);
OverridableBool& IsHelpless(PlayerController& hero);

// By what leads off the floor.
void HoldUntilNextFloor(PlayerController& hero);

// For as long as this lives, so also when the routine that has it is cut short.
class HelplessWhile {
public:
    HelplessWhile(PlayerController* hero, std::string_view reason);
    HelplessWhile(const HelplessWhile&) = delete;
    ~HelplessWhile();

private:
    Ref<PlayerController> m_hero;
    std::string m_name;
};

#pragma once
#include "engine/Core.h"

// What a boss says: lines with their texts at the beginning and the end of the fight, barks in between. The texts are
// keys of the string table, one for each event; an empty one leaves its line without a text.
class VoiceOverer : public Component {
public:
    std::vector<std::string> IntroEvents;
    std::vector<std::string> IntroKeys;
    std::vector<std::string> DefeatedPlayerEvents;
    std::vector<std::string> DefeatedPlayerKeys;
    std::vector<std::string> KilledByPlayerEvents;
    std::vector<std::string> KilledByPlayerKeys;
    std::vector<std::string> DamageBarkEvents;
    std::vector<std::string> AttackBarkEvents;

    Routine HandleIntroVO();
    Routine HandlePlayerWonVO(float maxDuration);
    Routine HandlePlayerLostVO();
};

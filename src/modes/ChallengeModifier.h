#pragma once
#include "engine/Core.h"

class RoomHandler;

// One change to the rules of fights. Its template is chosen from; a copy lives as long as the fight (in a weekly
// challenge, as the floor).
class ChallengeModifier : public Component {
public:
    std::string DisplayName;                   // no two of the same name at once
    std::string AlternateLanguageDisplayName;  // a key of the table of enemies, for all languages but English
    std::string AtlasSpriteName;
    bool ValidInBossChambers = true;
    std::vector<Ref<ChallengeModifier>> MutuallyExclusive;  // templates

    virtual bool IsValid(RoomHandler* room) const { return true; }
};

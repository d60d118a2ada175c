#pragma once
#include "engine/Core.h"

class PlayerController;
class RoomHandler;
class qvAnimationClip;
class qvLabel;
class qvSprite;

// One change to the rules of fights. Its template is chosen from; a copy lives as long as the fight (in a weekly
// challenge, most live as long as the floor).
class ChallengeModifier : public Component {
public:
    std::string DisplayName;                   // no two of the same name at once
    std::string AlternateLanguageDisplayName;  // a key of the table of enemies, for all languages but English
    std::string AtlasSpriteName;
    bool ValidInBossChambers = true;
    std::vector<Ref<ChallengeModifier>> MutuallyExclusive;  // templates

    virtual bool IsValid(RoomHandler* room) const { return true; }
    // Begins anew with each fight where others last for the floor: what is made for one room and whoever is in it, and
    // what would be unfair to those who only talk.
    virtual bool BelongsToFight() const { return false; }
    // Whether this template may join those that are there.
    bool GoesWith(const std::vector<Ref<ChallengeModifier>>& active) const;
    ChallengeModifier* MakeCopy() const;

    Ref<qvSprite> IconSprite;
    Ref<qvLabel> IconLabel;
    bool IconShattered = false;
    void ShatterIcon(qvAnimationClip* clip);

protected:
    // Whose doings count here: online, each peer cares for its own player.
    static std::vector<Ref<PlayerController>> OwnPlayers();
};

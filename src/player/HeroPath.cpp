/*
 * Maps each playable character to the name of its hero template by a plain switch, with no state
 * of its own.
 */
#include "player/HeroPath.h"

#include "player/PlayableCharacters.h"

std::string HeroPathOf(PlayableCharacters character) {
    switch (character) {
        case PlayableCharacters::Convict: return "PlayerConvict";
        case PlayableCharacters::Robot: return "PlayerRobot";
        case PlayableCharacters::Soldier: return "PlayerMarine";
        case PlayableCharacters::Guide: return "PlayerGuide";
        case PlayableCharacters::CoopCultist: return "PlayerCoopCultist";
        case PlayableCharacters::Bullet: return "PlayerBullet";
        case PlayableCharacters::Zodov: return "PlayerZodov";
        case PlayableCharacters::Zoruvezade: return "PlayerZoruvezade";
        case PlayableCharacters::RodIza: return "PlayerRodIza";
        // Pilot ends here, and so do Ninja, Cosmonaut and a number outside the enum, so the result
        // is never empty.
        default: return "PlayerRogue";
    }
}

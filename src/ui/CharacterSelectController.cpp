#include "ui/CharacterSelectController.h"

#include "engine/widgets/Image.h"
#include "player/PlayableCharacters.h"

CLASS(CharacterSelectController, Component, startCharacter, playerArrows, playerPrefabPaths, uiCamera, pterodactylVFX,
      groundWinds, skyWinds, FadeImage);

std::string CharacterSelectController::GetCharacterPathFromIdentity(PlayableCharacters character) {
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
        default: return "PlayerRogue";
    }
}

std::string CharacterSelectController::GetCharacterPathFromQuickStart() { return NotBuiltYet(); }

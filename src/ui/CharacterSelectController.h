#pragma once
#include "engine/Core.h"

class Camera;
class Image;
class qvSprite;
enum class PlayableCharacters : int;

// The screen on which a character is chosen.
class CharacterSelectController : public Component {
public:
    int startCharacter = 1;
    std::vector<Ref<GameObject>> playerArrows;  // one a character, from left to right
    std::vector<std::string> playerPrefabPaths;
    Ref<Camera> uiCamera;
    Ref<Transform> pterodactylVFX;
    std::vector<Ref<qvSprite>> groundWinds;
    std::vector<Ref<qvSprite>> skyWinds;
    Ref<Image> FadeImage;

    static inline bool HasSelected = false;
    // Paths of the players' templates.
    static std::string GetCharacterPathFromIdentity(PlayableCharacters character);
    static std::string GetCharacterPathFromQuickStart();
};

/*
 * Finds name, description and picture of a challenge word by its number, each with a fallback:
 * word 7 looks for #T_WORD_7, else the enum's text; a missing description becomes the name, a
 * missing picture ChallengeBuff_Test.
 */
#include "online/ChallengeWords.h"

#include "app/UIExtension.h"
#include "cloud/WordChallengeWordType.h"
#include "run/ResourceManager.h"

std::string ChallengeWords::NameOf(int word) {
    return UIExtension::TextOf(Format("#T_WORD_{0}", word),
                               std::string(ToText(static_cast<WordChallengeWordType>(word))));
}

std::string ChallengeWords::DescriptionOf(int word) {
    return UIExtension::TextOf(Format("#T_WORD_{0}_DESC", word), NameOf(word));
}

Sprite* ChallengeWords::PictureOf(int word) {
    Sprite* own = ResourceManager::GetPlayerSkinUISprite(Format("ChallengeBuff_{0}", word));
    return own ? own : ResourceManager::GetPlayerSkinUISprite("ChallengeBuff_Test");
}

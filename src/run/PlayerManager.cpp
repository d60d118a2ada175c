/*
 * Creates player objects from template paths and shows or hides the hub figures that carry the
 * same path. Path strings must match exactly, as they are the only link between a player and its
 * figure.
 */
#include "run/PlayerManager.h"

#include "engine/scene/Scene.h"
#include "player/PlayerController.h"
#include "run/OrvikResources.h"
#include "world/FoyerCharacterSelectFlag.h"

CLASS(PlayerManager, Component);

bool PlayerManager::IsPlayer(const std::string& prefabPath) {
    return OrvikResources::Load<PlayerController>(prefabPath);
}

PlayerController* PlayerManager::CreatePlayer(const std::string& characterPrefabPath, Vector3 bornPos,
                                              uint64_t clientId, int randomSeed) {
    // The path must name a player template, which IsPlayer can tell beforehand, as the result is
    // used unchecked.
    GameObject* object = GameObject::Instantiate(OrvikResources::Load(characterPrefabPath), bornPos);
    object->SetActive(true);
    auto* player = object->GetComponent<PlayerController>();
    player->CharacterPrefabPath = characterPrefabPath;
    player->ClientId = clientId;
    // A seed of 0 or below leaves the template's equipment as it is.
    if (randomSeed > 0) player->SetUpRandomStartingEquipment(randomSeed);
    return player;
}

static void ShowFigures(const std::string& prefabPath, bool isShown) {
    for (FoyerCharacterSelectFlag* figure : FindAll<FoyerCharacterSelectFlag>(true))
        if (figure->CharacterPrefabPath == prefabPath) figure->SetActiveNPC(isShown);
}

void PlayerManager::ClearPlayerNPC(const std::string& playerPrefabPath) { ShowFigures(playerPrefabPath, false); }
void PlayerManager::ResetPlayerNPC(const std::string& playerPrefabPath) { ShowFigures(playerPrefabPath, true); }

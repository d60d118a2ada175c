#include "modes/NewChallengeManager.h"

#include "engine/scene/Scene.h"
#include "run/OrvikResources.h"

CLASS(NewChallengeManager, Component, PossibleChallenges);

NewChallengeManager* NewChallengeManager::Instance() {
    if (!s_instance) s_instance = FindFirst<NewChallengeManager>();
    if (!s_instance)
        s_instance = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/_NewChallengeManager"))
                         ->GetComponent<NewChallengeManager>();
    return s_instance;
}
void NewChallengeManager::TriggerNewChallenges(const std::vector<int>& allID) { NotBuiltYet(); }
void NewChallengeManager::ForceStop() { NotBuiltYet(); }

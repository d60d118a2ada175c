#include "modes/NewChallengeManager.h"

#include "engine/scene/Scene.h"
#include "run/OrvikResources.h"

CLASS(NewChallengeManager, OrvikBehaviour);

NewChallengeManager* NewChallengeManager::Instance() {
    if (!m_instance) m_instance = FindFirst<NewChallengeManager>();
    if (!m_instance)
        m_instance = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/_NewChallengeManager"))
                         ->GetComponent<NewChallengeManager>();
    return m_instance;
}

void NewChallengeManager::TriggerNewChallenges(const std::vector<int>& allID) { NotBuiltYet(); }
void NewChallengeManager::ForceStop() { NotBuiltYet(); }

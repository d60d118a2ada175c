#include "modes/ChallengeManager.h"

#include "engine/scene/Scene.h"
#include "engine/scene/WorldStatic.h"

CLASS(ChallengeManager, OrvikBehaviour, ChallengeInSFX, FloorData, PossibleChallenges, BossChallenges);
WORLD_STATIC(ChallengeManager::CHALLENGE_MODE_ACTIVE);

ChallengeManager* ChallengeManager::Instance() {
    if (!s_instance) s_instance = FindFirst<ChallengeManager>();
    return s_instance;
}
::ChallengeModeType ChallengeManager::ChallengeModeType() {
    const ChallengeManager* manager = Instance();
    return manager ? manager->ChallengeMode : ::ChallengeModeType::None;
}
void ChallengeManager::SetChallengeModeType(::ChallengeModeType type) { NotBuiltYet(); }
void ChallengeManager::EnteredCombat() { NotBuiltYet(); }
void ChallengeManager::ForceStop() { NotBuiltYet(); }
void ChallengeManager::TriggerNewChallengesForNet(int randomID, int numToAdd) { NotBuiltYet(); }
void ChallengeManager::CleanupChallengesForNet() { NotBuiltYet(); }

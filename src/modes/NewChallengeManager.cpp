#include "modes/NewChallengeManager.h"

#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "modes/ChallengeModifier.h"
#include "online/WordChallengeWordType.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/WhoPlays.h"

CLASS(NewChallengeManager, Component, PossibleChallenges);

NewChallengeManager* NewChallengeManager::Instance() {
    if (!s_instance) s_instance = FindFirst<NewChallengeManager>();
    if (!s_instance)
        s_instance = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/_NewChallengeManager"))
                         ->GetComponent<NewChallengeManager>();
    return s_instance;
}

void NewChallengeManager::WhenStarted() {
    s_instance = this;
    CHALLENGE_MODE_ACTIVE = true;
    gameObject()->KeepAcrossScenes();
    if (GameManager::HasInstance()) transform()->SetParent(GameManager::Instance()->transform());
}
void NewChallengeManager::WhenDestroyed() {
    ForceStop();
    if (s_instance.Get() && s_instance.Get() != this) return;
    s_instance = nullptr;
    CHALLENGE_MODE_ACTIVE = false;
}

const ChallengeDataEntry* NewChallengeManager::FindEntry(int word) const {
    const std::string name = ToText(static_cast<WordChallengeWordType>(word));
    const auto found = std::ranges::find(PossibleChallenges, name, &ChallengeDataEntry::Annotation);
    return found == PossibleChallenges.end() ? nullptr : &*found;
}

void NewChallengeManager::TriggerNewChallenges(const std::vector<int>& allID) {
    GameManager* game = GameManager::Instance();
    if (game->CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST || game->InTutorial)
        return;
    ForceStop();
    if (allID.empty()) return;
    RoomHandler* room = PlayerInAction()->CurrentRoom();
    const GlobalDungeonDataValidTilesets tileset = game->Dungeon()->tileIndices.tilesetId;
    for (int word : allID) {
        const ChallengeDataEntry* entry = FindEntry(word);
        if (!entry || !entry->MayJoin(m_activeChallenges, room, tileset)) continue;
        m_activeChallenges.push_back(entry->challenge->MakeCopy());
        Log::Message("添加挑战:{0}", entry->Annotation);
    }
}

void NewChallengeManager::ForceStop() {
    for (const Ref<ChallengeModifier>& challenge : std::exchange(m_activeChallenges, {}))
        if (challenge) challenge->gameObject()->Destroy();
}

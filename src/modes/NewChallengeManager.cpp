/*
 * Turns the words of a weekly challenge into running copies of its modifiers. TriggerNewChallenges
 * stores the words and begins what lasts for the floor. EachFrame then watches the room the player
 * fights in, and on a change EndFight removes the copies that belong to the old fight before Begin
 * adds those for the new one. ForceStop forgets words, fight and copies together.
 */
#include "modes/NewChallengeManager.h"

#include "cloud/WordChallengeWordType.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/scene/Scene.h"
#include "modes/ChallengeModifier.h"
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
    // Another manager that goes away must not clear the state of the current one. The flag falls
    // only when the instance is this one or is already gone.
    if (s_instance.Get() && s_instance.Get() != this) return;
    s_instance = nullptr;
    CHALLENGE_MODE_ACTIVE = false;
}

// The word is compared as text, so an Annotation must match the name of its enumerator exactly.
// The pointer leads into PossibleChallenges and holds only while that list is unchanged.
const ChallengeDataEntry* NewChallengeManager::FindEntry(int word) const {
    const std::string name = ToText(static_cast<WordChallengeWordType>(word));
    const auto found = std::ranges::find(PossibleChallenges, name, &ChallengeDataEntry::Annotation);
    return found == PossibleChallenges.end() ? nullptr : &*found;
}

void NewChallengeManager::TriggerNewChallenges(const std::vector<int>& allID) {
    GameManager* game = GameManager::Instance();
    if (game->CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST || game->InTutorial)
        return;
    // This must come before the words are stored, as it clears them. It also clears m_fight, so a
    // fight already going on looks new to the next EachFrame and gets its own challenges.
    ForceStop();
    m_words = allID;
    Begin(PlayerInAction()->CurrentRoom(), false);
}

void NewChallengeManager::Begin(RoomHandler* room, bool isFight) {
    const GlobalDungeonDataValidTilesets tileset = GameManager::Instance()->Dungeon()->tileIndices.tilesetId;
    for (int word : m_words) {
        // MayJoin sees the list as it grows, with the copies made for earlier words in it, so the
        // order of the words can matter.
        const ChallengeDataEntry* entry = FindEntry(word);
        // Others last for the floor, from the first fight on that they fit: who arrives with one gun may find more.
        if (!entry || !entry->challenge || (entry->challenge->BelongsToFight() && !isFight) ||
            !entry->MayJoin(m_activeChallenges, room, tileset))
            continue;
        m_activeChallenges.push_back(entry->challenge->MakeCopy());
        Log::Message("添加挑战:{0}", entry->Annotation);
    }
}

void NewChallengeManager::EachFrame() {
    const PlayerController* player = m_words.empty() ? nullptr : PlayerInAction();
    RoomHandler* fight = player && player->IsInCombat() ? player->CurrentRoom() : nullptr;
    // Rooms are compared, not just combat on or off: going straight from one fight into another
    // room's fight ends the first. Without words there is no fight here.
    if (fight == m_fight.Get()) return;
    // The old copies leave first, or MayJoin would still count them.
    EndFight();
    m_fight = fight;
    if (fight) Begin(fight, true);
}

void NewChallengeManager::EndFight() {
    std::erase_if(m_activeChallenges, [](const Ref<ChallengeModifier>& challenge) {
        if (!challenge || !challenge->BelongsToFight()) return false;
        challenge->gameObject()->Destroy();
        return true;
    });
}

void NewChallengeManager::ForceStop() {
    m_words.clear();
    m_fight = nullptr;
    for (const Ref<ChallengeModifier>& challenge : std::exchange(m_activeChallenges, {}))
        if (challenge) challenge->gameObject()->Destroy();
}

#pragma once
#include "modes/ChallengeDataEntry.h"

// The challenges of a weekly challenge. They are named by its words, and last for a whole floor; those that belong to a
// fight come with each.
class NewChallengeManager : public Component {
public:
    static NewChallengeManager* Instance();  // made when there is none
    static inline bool CHALLENGE_MODE_ACTIVE = false;

    std::vector<ChallengeDataEntry> PossibleChallenges;

    const std::vector<Ref<ChallengeModifier>>& ActiveChallenges() const { return m_activeChallenges; }
    // In place of those before. Takes values of WordChallengeWordType.
    void TriggerNewChallenges(const std::vector<int>& allID);
    void ForceStop();

    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    const ChallengeDataEntry* FindEntry(int word) const;
    void Begin(RoomHandler* room, bool isFight);
    void EndFight();
    static inline Ref<NewChallengeManager> s_instance;

    std::vector<int> m_words;
    Ref<RoomHandler> m_fight;  // where it goes on
    std::vector<Ref<ChallengeModifier>> m_activeChallenges;
};

#pragma once
#include "core/OrvikBehaviour.h"

// The rules that the weekly challenge adds to its floors.
class NewChallengeManager : public OrvikBehaviour {
public:
    // Made from its template when there is none.
    static NewChallengeManager* Instance();

    // In place of those that hold; by the numbers of the challenge's words.
    void TriggerNewChallenges(const std::vector<int>& allID);
    void ForceStop();

private:
    static inline Ref<NewChallengeManager> m_instance;
};

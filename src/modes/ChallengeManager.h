#pragma once
#include "core/OrvikBehaviour.h"
#include "modes/BossChallengeData.h"
#include "modes/ChallengeDataEntry.h"
#include "modes/ChallengeFloorData.h"
#include "modes/ChallengeModeType.h"

class RoomHandler;

// Adds challenges to each fight of a run. It exists only while a challenge mode is on.
class ChallengeManager : public OrvikBehaviour {
public:
    static ChallengeManager* Instance();  // may be null
    static bool HasInstance() { return Instance() != nullptr; }

    // The mode of the run. A mode is switched on by making its manager, and off by destroying it.
    static ::ChallengeModeType ChallengeModeType();
    static void SetChallengeModeType(::ChallengeModeType type);
    // Not in the mode for a single room.
    static inline bool CHALLENGE_MODE_ACTIVE = false;

    ::ChallengeModeType ChallengeMode = ::ChallengeModeType::ChallengeMode;
    Ref<RoomHandler> GunduelTargetRoom;   // the only one with challenges in the mode for a single room
    bool SuppressChallengeStart = false;  // fights begin without challenges

    std::string ChallengeInSFX = "Play_UI_menu_pause_01";
    std::vector<ChallengeFloorData> FloorData;
    std::vector<ChallengeDataEntry> PossibleChallenges;
    std::vector<BossChallengeData> BossChallenges;

    const std::vector<Ref<ChallengeModifier>>& ActiveChallenges() const { return m_activeChallenges; }
    // The primary player begins a fight. Bosses that change their shape call it again.
    void EnteredCombat();
    void ForceStop();
    // What the host has chosen: the same seed leads to the same challenges.
    void TriggerNewChallengesForNet(int randomID, int numToAdd);
    void CleanupChallengesForNet();

private:
    static inline Ref<ChallengeManager> s_instance;

    std::vector<Ref<ChallengeModifier>> m_activeChallenges;
};

#pragma once
#include "core/OrvikBehaviour.h"
#include "engine/Core.h"
#include "engine/core/Enum.h"
#include "modes/ChallengeDataEntry.h"

// The last one is for a single room.
ENUM(ChallengeModeType, None = 0, ChallengeMode = 1, ChallengeMegaMode = 2, DezezoroDeroTemporary = 3);

class ChallengeModifier;
class PlayerController;
class RoomHandler;
class qvAnimationClip;
class qvControl;

// The challenges of the fights with some bosses.
struct BossChallengeData {
    std::string Annotation;
    std::vector<std::string> BossGuids;
    int NumToSelect = 0;
    std::vector<Ref<ChallengeModifier>> Modifiers;
};

// Adds challenges to each fight of a run. It exists only while a challenge mode is on.
class ChallengeManager : public OrvikBehaviour {
public:
    static ChallengeManager* Instance() { return s_instance; }  // may be null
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
    Ref<qvAnimationClip> ChallengeBurstClip;  // of the icons, when a fight is over
    std::vector<ChallengeDataEntry> PossibleChallenges;
    std::vector<BossChallengeData> BossChallenges;

    const std::vector<Ref<ChallengeModifier>>& ActiveChallenges() const { return m_activeChallenges; }
    // The primary player begins a fight. Bosses that change their shape call it again.
    void EnteredCombat();
    void ForceStop();
    // What the host has chosen: the same seed leads to the same challenges.
    void TriggerNewChallengesForNet(int randomID, int numToAdd);
    void CleanupChallengesForNet();

    void WhenCreated() override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    static inline Ref<ChallengeManager> s_instance;

    Routine WaitForPlayer();
    void Watch(PlayerController* player);

    static int CountForFight();
    void TriggerNewChallenges(int numToAdd, bool needSendSync);
    const BossChallengeData* FindBossChallenges(const RoomHandler& room) const;
    void AddBossChallenges(const BossChallengeData& boss, RoomHandler* room);
    void AddPossibleChallenges(int budget, RoomHandler* room);
    bool Fits(const ChallengeDataEntry& entry, int budget, RoomHandler* room) const;
    void CleanupChallenges(bool needSync);

    void Announce();
    Routine HandleNewChallengeAnnouncements();
    void MakeIcon(ChallengeModifier& challenge, float y, const qvControl& reference);
    void SetLabelOpacity(float opacity);

    Ref<PlayerController> m_primaryPlayer;
    bool m_init = false;  // the player is known
    std::vector<Ref<ChallengeModifier>> m_activeChallenges;
    Ref<RunningRoutine> m_announcement;
};

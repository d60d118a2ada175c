#pragma once
#include "core/OrvikBehaviour.h"
#include "core/Overlays.h"

class PlayerController;
class SpeculativeRigidbody;
struct CollisionData;

// A door out of the hub or the tutorial: once the players walk in, it leads to the next level, to a named one, or back.
class FoyerTombrelDoor : public OrvikBehaviour {
public:
    bool LoadsCustomLevel = false;
    std::string LevelNameToLoad;
    bool LoadsCharacterSelect = false;
    bool ReturnToFoyerFromTutorial = false;
    bool southernDoor = false;  // leads to the choice of a mode

    Routine HandleLoading(Ref<PlayerController> player);
    // The players walk in, and are gone.
    static inline Event<void()> OnDeparting, OnDeparted;
    // The guards of the story for two step back.
    void StartGameAni();

    void WhenStarted() override;
    void EachFrame() override;

private:
    void HandleEnter(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collision);
    void HandleStay(SpeculativeRigidbody* body, SpeculativeRigidbody* source, CollisionData* collision);
    void HandleTouch(SpeculativeRigidbody* body, bool isEnter);
    void HandleTouchAlone(PlayerController* player);
    void AskToLeave(PlayerController* player);
    void HandleTouchOnline(PlayerController* player, bool isEnter);
    // True once both stand at the door together.
    bool AreBothHere(PlayerController* player, bool isEnter) const;
    bool IsTimeToTellAgain(float pause);
    bool IsReachedBy(const PlayerController& player) const;
    void WatchForPartner();
    Routine LoadWithPrimaryPlayer();
    Routine HandleCoopAnimation(Ref<PlayerController> player);
    static void Hold(PlayerController& player);
    Routine WalkIn(Ref<PlayerController> player);
    void LoadLevel() const;

    bool m_triggered = false;  // once is enough
    bool m_coopTriggered = false;
    Ref<PlayerController> m_waiting;
    float m_secondsWaited = 0;
    bool m_isPartnerHere = false;
    std::vector<Ref<PlayerController>> m_asked;  // who have said no, until they have left the stairs
    Overlay m_departure;
};

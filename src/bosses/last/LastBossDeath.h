#pragma once
#include "core/OrvikBehaviour.h"
#include "state/IRemembers.h"

class PlayerController;
class RoomHandler;

// The last boss has three forms, each a boss of its own in a room of its own, and all of them wait on the floor from
// the beginning. The death of one of the first two takes the players to the next. The routines are the game manager's,
// and end by themselves when the floor is left.
class LastBossDeath : public OrvikBehaviour, public IRemembers {
public:
    void WhenStarted() override;
    void WhenDestroyed() override;
    // It was beaten before the run was saved: whoever comes to where it stood goes on to the next form.
    void GoOnAsRemembered() override;

protected:
    // A frame after the floor is complete.
    virtual void TakeOver() = 0;
    virtual void OnBossDeath(Vector2 direction) = 0;
    virtual OrvikBehaviour* NextForm() const = 0;
    // To its room.
    virtual Routine Transition() = 0;
    // The players fall to the next form that lives, and its intro begins.
    Routine Descend();
    virtual void LeadOn() {}

    // A reset of the next form's room begins with this one.
    void ResetBefore(const OrvikBehaviour* nextForm) const;
    void ExplodeAnywhere(GameObject* vfx, float untilLastBlast) const;

    static void EndChallenges();
    void SuppressChallenges();
    void ResumeChallenges(bool isCombat);

    static RoomHandler* FindRoom(std::string_view name);
    static void HoldPlayers();
    static void ReleasePlayers();
    // Nobody sees them meanwhile.
    static void DropPlayers(Vector2 place, float invisibleDelay);
    static std::optional<Vector2> CenterOf(const OrvikBehaviour* form);

private:
    static FreeRoutine Begin(Ref<LastBossDeath> self);
    void HandleEntered(PlayerController* player);
    void GiveWay();
    void GoOnWith(const OrvikBehaviour* nextForm);
    bool m_isBeaten = false;
    bool m_challengesSuppressed = false;
};

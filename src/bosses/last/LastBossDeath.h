#pragma once
#include "core/OrvikBehaviour.h"

class RoomHandler;

// The last boss has three forms, each a boss of its own in a room of its own, and all of them wait on the floor from
// the beginning. The death of one of the first two takes the players to the next. The routines are the game manager's,
// and end by themselves when the floor is left.
class LastBossDeath : public OrvikBehaviour {
public:
    void WhenStarted() override;
    void WhenDestroyed() override;

protected:
    // A frame after the floor is complete.
    virtual void TakeOver() = 0;
    virtual void OnBossDeath(Vector2 direction) = 0;

    // A reset of the next form's room begins with this one.
    void ResetBefore(const OrvikBehaviour* nextForm) const;
    void ExplodeAnywhere(GameObject* vfx) const;

    static void EndChallenges();
    void SuppressChallenges();
    void ResumeChallenges(bool isCombat);

    static RoomHandler* FindRoom(std::string_view name);
    static void HoldPlayers();
    // Nobody sees them meanwhile.
    static void DropPlayers(Vector2 place, float invisibleDelay);
    static void HideUntilIntro(const OrvikBehaviour* nextForm);
    // The players can act again, and its intro begins.
    void GoOnWith(const OrvikBehaviour* nextForm);
    static std::optional<Vector2> CenterOf(const OrvikBehaviour* form);

private:
    void GoOnUnsaved(Vector2 direction);
    static FreeRoutine Begin(Ref<LastBossDeath> self);
    bool m_challengesSuppressed = false;
};

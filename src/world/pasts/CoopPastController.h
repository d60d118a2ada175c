#pragma once
#include "engine/Core.h"

class PlayerController;

// The past of the second player's character: the two players fight each other. It stands in the middle of the arena.
// Online, both peers wait for each other after the talk and after the outro.
class CoopPastController : public Component {
public:
    Ref<Transform> Chairs;  // that the two talk about

    void HandlePlayerOneVictory() { StartRoutine(HandleOutro(false)); }
    void HandlePlayerTwoVictory() { StartRoutine(HandleOutro(true)); }

    // Tells whoever comes back to a past that has ended without him.
    void AnswerArrival() const;
    void TalkCompletedSync() { talkCompleted = true; }
    void OutroCompletedSync() { outroCompleted = true; }
    void EndDuel(bool coopPlayerWon);
    // Null where nobody has fought to the end.
    static const PlayerController* Winner();

    void WhenStarted() override { StartRoutine(HandleIntro()); }
    void EachFrame() override;

private:
    enum class Side { Left, Right };  // the second player's character stands on the right
    // Whose button goes on after a line: that of the one who speaks.
    struct Line {
        Side speaker;
        const char* key;
        int variant = -1;  // any
    };

    PlayerController* Speaker(Side side) const;
    Vector2 Middle() const;

    // For this peer: the partner has left, or has it behind him.
    bool IsOver() const;

    Routine HandleIntro();
    Routine PlayersArrived();
    void TakePlaces();
    void FaceEachOther();
    Routine ShowChairs();
    Routine HoldView();
    Routine WaitForPartner();
    void BeginDuel();

    Routine HandleOutro(bool coopPlayerWon);
    Routine GatherPlayers();
    Routine SayFarewell(bool coopPlayerWon);
    Routine RollCredits(bool coopPlayerWon);
    Routine EndOnline();

    Routine Say(Line line);
    // The partner has left the room.
    void OpenDezavazoviv();

    static inline Ref<const PlayerController> s_winner;
    Vector2 startingP1Position, startingP2Position;
    Vector2 startingP1Face, startingP2Face;
    bool primaryIsCoopCultist = false;
    bool stopCoopPast = false;
    bool talkCompleted = false;
    bool outroCompleted = false;
};

#pragma once
#include "engine/Core.h"

class PunchoutAIActor;
class PunchoutPlayerController;

// The boxing match against the rat, in a ring of its own.
class PunchoutController : public Component {
public:
    static PunchoutController* Instance() { return instance; }  // null when there is no match
    static inline Ref<PunchoutController> instance;
    static inline bool IsActive = false;
    static inline bool OverrideControlsButton = false;  // a pause opens the page of the controls

    Ref<PunchoutPlayerController> Player;
    Ref<PunchoutAIActor> Opponent;

    void Init();  // once, after the ring is made

    float TimerStartTime = 120;
    float Timer = 0;     // seconds left
    void UpdateTimer();  // shows it

    // The ends of the match: the rat is beaten, or the time is over and it escapes.
    void DoWinFade(bool skipDelay);
    void DoBombFade();

    // With two players one boxes at a time: 0 the host, 1 the other.
    void ChangePlayerForNet(int playerFlag, bool needAni);
    bool CheackHaveHeretic() const;  // whether one of them is the cultist
};

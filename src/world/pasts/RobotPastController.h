#pragma once
#include "engine/math/Rect.h"
#include "world/SleepingCrowd.h"
#include "world/pasts/PastDirector.h"

class HealthHaver;
class TalkDoerLite;
class TerminatorPanelController;
class spkSprite;

// Directs the robot's past: the hall of the machines that wait for its signal, their Regent, and the last man who comes
// to prevent it.
class RobotPastController : public PastDirector {
public:
    bool InstantBossFight = false;
    bool DoWavesOfEnemies = false;
    Ref<TalkDoerLite> WelcomeBot;
    Ref<TalkDoerLite> EmperorBot;  // its eye; has a pet below it
    Ref<spkSprite> EmperorSprite;  // its throne
    Ref<SleepingCrowd> Crowd;
    Ref<GameObject> WarpVFX;
    std::vector<std::string> CritterIds;

    void OnBossKilled(Transform* bossTransform);
    void TurnRobotsOff();

    void WhenStarted() override;

private:
    Routine HandlePastIntro();
    Routine WarpIn();
    static TerminatorPanelController* HandleTerminatorUIOverlay();
    static FreeRoutine HandleTerminatorUIOverlay_CR(Ref<TerminatorPanelController> panel);
    Routine HearEmperor();
    static Routine LaunchRecenter(Vector2 targetPosition);
    static Routine FightWaves();
    Routine StartBossFight(Ref<HealthHaver> boss);

    Routine OnBossKilled_CR();
    void LeaveThrone() const;
    void ReleaseCritters() const;
    Routine TurnRobotsOffCR();
    Vector2 BelowThrone() const;
};

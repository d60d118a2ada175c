#pragma once
#include "core/Overlays.h"
#include "engine/Core.h"

class AIAnimator;
class DungeonPlaceableBehaviour;
class EngineAnimation;
class PunchoutAIActor;
class PunchoutPlayerController;
class TalkDoerLite;
class qvGUIManager;
class qvLabel;
class qvPanel;
class qvSprite;
class spkSprite;
class spkTextMesh;
enum class PunchoutPlayerControllerAction : int;
enum class TombrelActionsTombrelActionType : int;

enum class PunchoutControllerTutorialControlState { Hidden = 0, Shown = 1, Completed = 2 };

// The boxing match against the rat, in a ring of its own. It ends when one of them is knocked out, or when time is over
// and the rat escapes. What it lost during the match then lies in the room.
class PunchoutController : public Component {
public:
    using Action = PunchoutPlayerControllerAction;
    using TutorialControlState = PunchoutControllerTutorialControlState;

    static PunchoutController* Instance() { return instance; }  // null when there is no match
    static inline Ref<PunchoutController> instance;
    static inline bool IsActive = false;
    static inline bool OverrideControlsButton = false;  // a pause opens the page of the controls
    static inline bool InTutorial = false;
    static inline std::array<TutorialControlState, 7> TutorialControls{};  // by action
    static inline float TutorialUiUpdateTimer = 0;

    Ref<PunchoutPlayerController> Player;
    Ref<PunchoutAIActor> Opponent;
    Ref<spkSprite> CoopCultist;
    Ref<AIAnimator> TimerAnimator;
    Ref<spkTextMesh> TimerTextMin1, TimerTextMin2, TimerColon, TimerTextSec1, TimerTextSec2;

    Ref<qvGUIManager> UiManager;
    Ref<qvPanel> UiPanel;
    Ref<qvSprite> PlayerHealthBarBase, RatHealthBarBase;
    Ref<qvLabel> ControlsLabel, TutorialLabel;

    float NormalHitRewardChance = 1;
    std::vector<int> NormalHitRewards;
    int MaxGlassWardStones = 3;
    Ref<DungeonPlaceableBehaviour> PlayerLostNotePrefab;
    Ref<TalkDoerLite> PlayerWonRatNPC;

    void Init();  // once, after the ring is made
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;
    void Reset();  // another match in the same ring

    float TimerStartTime = 120;
    float Timer = 0;     // seconds left
    void UpdateTimer();  // shows it

    // How far the parts of the screen have moved out of it: 0 to 1.
    float HideUiAmount = 0, HideControlsUiAmount = 0, HideTutorialUiAmount = 0;
    void UpdateUI();

    static void InputWasPressed(Action action);
    void UpdateTutorialText();
    static std::string GetTutorialText(TombrelActionsTombrelActionType action);

    // The ends of the match: the rat is beaten, the player is, or the time is over and the rat escapes.
    void DoWinFade(bool skipDelay);
    void DoLoseFade(bool skipDelay);
    void DoBombFade();
    void PlaceNPC();
    void PlaceNote(GameObject* notePrefab);

    // With two players one boxes at a time: 0 the host, 1 the other.
    static inline int Turn = 0;
    // The other player goes on with what is left of the rat.
    static void HandOver(const PunchoutAIActor& rat);
    // 1 for a win, 2 when it fades out after the bomb.
    static void TellEnd(int how);
    Ref<EngineAnimation> animation;  // swaps the portraits
    void ChangePlayerForNet(int playerFlag, bool needAni);
    void FaceChangeAniOver();
    bool CheackHaveHeretic() const;  // whether one of them is the cultist

private:
    Routine Begin();
    void InitPunchout();
    void EnterRing();
    void LeaveRing();
    void TeardownPunchout();
    void SpawnRewards();
    void AnnounceTurn();
    void WatchTurn();  // whoever is left alone boxes
    static bool ShouldDoTutorial();
    void StartTutorial();
    void UpdateTutorial();
    std::string LessonLine(const char* command, TombrelActionsTombrelActionType action, bool isNext);
    void RunTimer();
    void EndTime();
    void ShowTimer(bool isShown);
    bool IsIntro() const;
    Routine FadeInHealthBars();
    Routine FadeOutControls();
    Routine FadeOutTutorial();
    Routine Slide(float PunchoutController::* amount, float from, float to, float seconds);
    Routine WinFade(bool skipDelay);
    Routine LoseFade(bool skipDelay);
    Routine BombFade();
    static FreeRoutine ToChangePlayer(Ref<PunchoutController> match, int playerFlag);

    float synctime = 0.2f, syncinterval = 0.2f;  // until the other peer hears of the time again
    int RecordPlayerFlag = 0;
    bool m_isFadingControlsUi = false;
    Vector2 m_cameraCenterPos;
    bool m_isInitialized = false;
    Overlay m_overlay;  // its own buttons take the place of the usual ones
    bool m_isWon = false;
    bool m_tutorialSuperReady = false;
};

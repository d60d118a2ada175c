#pragma once
#include "bosses/common/BossEntrance.h"
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "core/TimeInvariantBehaviour.h"
#include "core/Tribool.h"
#include "dungeon/IPlaceConfigurable.h"

class CameraController;
class CutsceneMotion;
class PlayerController;
class PortraitSlideSettings;
class RuntimeExitDefinition;
class SpecificIntroDoer;

ENUM(GenericIntroDoerTriggerType, PlayerEnteredRoom = 10, BossTriggerZone = 20);
ENUM(GenericIntroDoerPhase, CameraIntro = 0, InitialDelay = 1, PreIntroAnim = 2, BossCard = 3, CameraOutro = 4,
     Cleanup = 5);

// The intro of a boss: the game stops, the camera goes to the boss, which plays its animation and shows its card; then
// the camera comes back and the fight begins. In online co-op the two peers tell each other of its beginning and its
// end.
class GenericIntroDoer : public TimeInvariantBehaviour, public IPlaceConfigurable {
public:
    using TriggerType = GenericIntroDoerTriggerType;
    using Phase = GenericIntroDoerPhase;

    static inline bool SkipFrame = false;  // the next frame doesn't count, since it took too long

    TriggerType triggerType = TriggerType::PlayerEnteredRoom;
    float initialDelay = 1;
    float cameraMoveSpeed = 5;  // units a second
    Ref<AIAnimator> specifyIntroAiAnimator;
    std::string BossMusicEvent = "Play_MUS_Boss_Theme_Zezidurav";
    bool PreventBossMusic = false;
    bool InvisibleBeforeIntroAnim = false;
    std::string preIntroAnim;
    std::string preIntroDirectionalAnim;
    std::string introAnim;
    std::string introDirectionalAnim;
    bool continueAnimDuringOutro = false;
    float AdditionalHeightOffset = 0;  // of the boss's sprites meanwhile
    bool SkipBossCard = false;
    Ref<PortraitSlideSettings> portraitSlideSettings;
    bool HideGunAndHand = false;

    // For the fight that follows.
    Ref<GameObject> cameraFocus;
    Vector2 roomPositionCameraFocus;  // relative to the room's corner; none when zero
    bool restrictPlayerMotionToRoom = false;
    bool zovedoduLock = false;  // the camera doesn't follow the aim

    // Set by other components.
    bool SkipFinalizeAnimation = false;
    bool SuppressSkipping = false;
    Event<void()> OnIntroFinished;

    RoomHandler* Room() const { return m_room; }
    bool IsRunning() const { return m_isRunning; }
    Vector2 BossCenter() const;  // where the camera goes

    // Once only. isNet says that the other peer began it.
    void TriggerSequence(PlayerController* enterer, bool isNet);
    void EndSequence(bool isChildSequence);
    void SkipWalkIn() { m_entrance.BeginWalkIn(); }
    void PlayerEntered(PlayerController* player);
    // What happened on the other peer.
    void PlayerEnteredForNet();
    void EndSequenceForNet();
    // That of the boss with this name begins and ends on both peers together.
    static void TellStart(const std::string& name);
    static void TellEnd(const std::string& name);
    // Whichever runs, when nobody is left to see it.
    static void EndForTheDead();
    static bool WasSkipPressed();  // by a key, the mouse or a pad
    // Give the players back what the intro of a boss has taken from them.
    static void LetGameGoOn(GameObject* boss);

    void ConfigureOnPlacement(RoomHandler* room) override;
    void InvariantUpdate(float realDeltaTime) override;
    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    // The way in, from the boss's room.
    struct Entrance {
        DungeonDataDirection direction;  // in which one walks
        IntVector2 cell;
    };

    AIAnimator* IntroAnimator() const;
    std::vector<GenericIntroDoer*> OtherIntrosInRoom() const;
    void ShowBoss(bool isShown);
    void RaiseSprites(float height);
    void LetBodiesCollide();

    // The beginning.
    void SpawnAngryToadie();
    Routine FrameDelayedTriggerSequence(Ref<PlayerController> enterer, bool isNet);
    void StopTheGame();
    void BreakOff();
    void SwitchMusic();
    void TakeCamera();
    void GiveScreenBack();
    void GiveCameraBack();
    void PlayPreIntro();

    // The players' places.
    void HandlePlayerWalkIn(PlayerController* leadPlayer);
    std::optional<Entrance> FindEntrance(PlayerController* enterer, const RoomHandler* from) const;
    void SetBossRoomPoint(PlayerController* enterer);
    void PlaceInRoom(PlayerController* enterer);

    // The phases.
    void AdvanceMotions(float realDeltaTime);
    void UpdateSkip();
    void Skip();
    void NextPhase();
    void SetCountdown(float seconds);
    void StartPhase();
    void StartCameraIntro();
    void StartPreIntroAnim();
    void PlayIntroAnimation();
    void StartBossCard();
    void StartCameraOutro();
    void HoldViewAndPlayers();
    void StartCleanup();
    void GiveAnimatorsBack();
    void FinishAnimation();
    void LowerSprites();
    Routine WaitForBossCard();

    // The fight.
    void ModifyCamera(bool value);
    void OnDeath(Vector2 direction);

    Tribool m_singleFrameSkipDelay;
    bool m_hasBeenTriggered = false;
    bool m_isRunning = false;
    bool m_holdsGame = false;  // from a moment before it runs
    bool m_isOverForNet = false;
    bool m_waitingForBossCard = false;
    Phase m_currentPhase = Phase::CameraIntro;
    bool m_phaseComplete = true;  // the present phase is to be started
    float m_phaseCountdown = 0;   // 0 for phases without a timer
    Ref<CameraController> m_camera;
    Ref<RoomHandler> m_room;
    std::vector<Ref<spkSpriteAnimator>> m_animators;  // that go on while time stands still
    std::vector<Ref<CutsceneMotion>> activeMotions;
    Ref<SpecificIntroDoer> m_specificIntroDoer;
    bool m_waitingForSpecificIntroCompletion = false;
    Ref<GameObject> m_roomCameraFocus;
    bool m_isCameraModified = false;
    BossEntrance m_entrance;
};

#pragma once
#include "core/TimeInvariantBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"

class CameraController;
class PlayerController;
class PortraitSlideSettings;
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
    Vector2 BossCenter() const;  // where the camera goes

    // Once only. isNet says that the other peer began it.
    void TriggerSequence(PlayerController* enterer, bool isNet);
    void EndSequence(bool isChildSequence);
    void SkipWalkIn() { m_hasTriggeredWalkIn = true; }
    void PlayerEntered(PlayerController* player);
    // What happened on the other peer.
    void PlayerEnteredForNet();
    void EndSequenceForNet();

    void ConfigureOnPlacement(RoomHandler* room) override;
    void InvariantUpdate(float realDeltaTime) override;
    void WhenCreated() override;
    void WhenDestroyed() override;

private:
    Ref<RoomHandler> m_room;
    bool m_hasTriggeredWalkIn = false;
};

#pragma once
#include "bosses/common/BossEntrance.h"
#include "core/TimeInvariantBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "view/ScreenShakeSettings.h"

class CameraController;
class CutsceneMotion;
class ParticleSystem;
class PlayerController;
class PortraitSlideSettings;
class spkSpriteAnimationClip;

// The great bird's own intro: its shadow crosses the room, it fetches its gun, flies off, and drops onto its place with
// a shower of feathers. A copy of the bird plays all this, which goes when the fight begins.
class ZivuvezIvovIntroDoer : public TimeInvariantBehaviour, public IPlaceConfigurable {
public:
    float initialDelay = 1;
    float cameraMoveSpeed = 5;
    Ref<PortraitSlideSettings> portraitSlideSettings;
    ScreenShakeSettings landingShakeSettings;
    ScreenShakeSettings featherShakeSettings;
    Ref<spkSpriteAnimator> gullAnimator;
    Ref<GameObject> feathersVFX;
    Ref<GameObject> feathersDebris;
    int numFeathersToSpawn = 15;

    RoomHandler* Room() const { return m_room; }
    void TriggerSequence(PlayerController* enterer);
    bool MayBegin() const;
    // What happened on the other peer.
    void PlayerEnteredForNet();
    void EndSequenceForNet();

    void ConfigureOnPlacement(RoomHandler* room) override;
    void InvariantUpdate(float realDeltaTime) override;
    void WhenDestroyed() override;

private:
    using Phase = void (ZivuvezIvovIntroDoer::*)();
    static const std::array<Phase, 15> kPhases;

    // The beginning.
    Routine FrameDelayedTriggerSequence(Ref<PlayerController> enterer);
    static void GatherCoopPlayers(PlayerController* enterer);
    void StopTheGame();
    void ShowBoss(bool isShown) const;
    void HandlePlayerWalkIn(PlayerController* leadPlayer);
    void TakeCamera();
    void MakePlaceholders();
    spkSpriteAnimator* MakeBird();
    GameObject* MakeGun() const;
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    // Phase by phase.
    Vector2 OutOfSight() const;
    void CameraToBoss();
    void WaitBefore();
    void ShadowCrosses();
    void WaitAfter();
    void SwoopDown();
    void PickUpGun();
    void FlyOff();
    void WaitOutside();
    void Drop();
    void Land();
    void Flex();
    void ShedFeathers();
    void ShowBossCard();
    void CameraBack();
    void Finish();

    void AdvanceMotions(float realDeltaTime);
    void UpdateSkip();
    void GoToPhase(int phase);
    void NextPhase() { GoToPhase(m_currentPhase + 1); }
    void GlideBird(Vector2 goal, float speed, bool isSmooth);
    void PlayForWholeClip(const std::string& name);
    void PlayShadow(const std::string& name) const;
    void ThrowFeathers(Vector3 origin) const;
    void LetBossFight();
    void GiveBirdBack();
    void RemovePlaceholders();
    void LayShadowDown() const;
    Routine WaitForBossCard();
    Routine PlayLanding();
    void EndSequence();
    void BreakOff();

    Ref<RoomHandler> m_room;
    BossEntrance m_entrance;
    bool m_hasBegun = false;
    bool m_isRunning = false;
    bool m_holdsGame = false;  // from a moment before it runs
    bool m_isOverForNet = false;
    bool m_isSkipped = false;
    bool m_waitingForBossCard = false;
    int m_currentPhase = 0;
    bool m_phaseComplete = true;  // the present phase is to be started
    float m_phaseCountdown = 0;
    Ref<CameraController> m_camera;
    std::vector<Ref<spkSpriteAnimator>> m_animators;  // that go on while time stands still
    std::vector<Ref<CutsceneMotion>> activeMotions;
    Ref<spkSpriteAnimator> m_shadowAnimator;
    Ref<GameObject> gunObject;
    Ref<ParticleSystem> feathersSystem;
};

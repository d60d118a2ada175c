#pragma once
#include "world/pasts/PastDirector.h"

class NightclubCrowdController;
class PlayerController;
class SpeculativeRigidbody;
class TalkDoerLite;
class qvControl;
class spkSprite;
class spkSpriteAnimator;

// Directs the convict's past: a night club whose owner let her go to prison for him, and the car that takes her away.
class ConvictPastController : public PastDirector {
public:
    // How long the last picture of a past stands still.
    static constexpr float FREEZE_FRAME_DURATION = 2;

    bool InstantBossFight = false;
    Ref<TalkDoerLite> InitialTalkDoer;  // the flunky
    Ref<TalkDoerLite> ZarodTalkDoer;
    Ref<TalkDoerLite> ZarodBossTalkDoer;  // where he fights, and dies
    Ref<NightclubCrowdController> crowdController;
    std::vector<Ref<TalkDoerLite>> HmonSoldiers;  // four at most
    Ref<spkSpriteAnimator> DeskAnimator;
    Ref<GameObject> DeskAnimatorPoof;
    Ref<TalkDoerLite> PhantomEndTalkDoer;  // optional
    Ref<spkSpriteAnimator> Car;
    Ref<spkSprite> CarHeadlightsRenderer;
    Ref<SpeculativeRigidbody> ExitDoorRigidbody;
    Ref<SpeculativeRigidbody> MainDoorBlocker;

    void OnBossKilled(Transform* bossTransform);

    void WhenStarted() override { StartRoutine(Begin()); }
    void WhenDestroyed() override;

private:
    Routine Begin();
    void BeginAtOnce();
    void PrepareSoldiers();
    Routine TellOpening();
    Routine WalkIn();
    void BreakDesk();
    Routine WaitForBossDoor();
    bool IsAtBoss(const PlayerController& player) const;

    void HandlePrematurePanic();
    Routine HandleBossStart(float initialDelay);
    void ReunitePlayers() const;
    void PutBossInPlace() const;

    static Routine Walk(std::vector<Ref<TalkDoerLite>> walkers);
    static Routine DoPath(Ref<TalkDoerLite> walker, bool destroysAtEnd);
    static Routine DoAmbientTalk(Ref<Transform> base, Vector2 offset, std::string stringKey, bool isThoughtBubble);

    Routine HandleBossKilled(Ref<Transform> boss);
    void LayZarodDown(const Transform& boss) const;
    qvControl* ShowPanel() const;
    Routine WaitForPassengers(Ref<qvControl> panel);
    Routine EnableHeadlights();
    Routine Drive();

    bool m_hasStartedBossSequence = false;
    bool m_isPartnerRiding = false;
};

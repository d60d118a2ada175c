#pragma once
#include "engine/Core.h"

class AIActor;
class HealthHaver;
class PlayerCommentInteractable;
class PlayerController;
class SpeculativeRigidbody;
class TalkDoerLite;
class spkSprite;

// The guide's past: she brings the dog up the valley to what Dr. Vare has had her look for, and he comes after her.
class GuidePastController : public Component {
public:
    Ref<PlayerCommentInteractable> TargetInteractable;
    Ref<spkSprite> ArtifactSprite;
    Ref<TalkDoerLite> DrVareTalkDoer;
    Ref<SpeculativeRigidbody> DrVareEnemyRigidbody;
    Ref<TalkDoerLite> PhantomEndTalkDoer;
    Ref<spkSprite> SpinnyGreenMachinePart;

    // As he fights; null when there is none.
    static HealthHaver* FindDoctor();

    void OnBossKilled() { StartRoutine(HandleBossKilled()); }

    void WhenStarted() override { StartRoutine(Begin()); }
    void EachFrame() override;

private:
    Routine Begin();
    void MakeSparks(float time) const;
    void MakeSmoke(float time) const;

    // On the way.
    void MakeDogTalk(const std::string& key, float seconds) const;
    Routine HandleIntroConversation();
    Routine HandleAntechamberConversation();

    // At the artifact.
    void SetupCutscene();
    void HandleBossCutscene() { StartRoutine(BossCutscene_CR()); }
    Routine BossCutscene_CR();
    Routine WalkDoctorTo(Vector2 offset, int threshold, bool keepsOff);
    Routine HandleBulletTrap();
    void BurstTrap(float part);
    Routine HandleDogGoingNuts();
    void TriggerBoss();

    Routine HandleBossKilled();
    Routine ShowPhantom();

    Ref<PlayerController> m_guide;
    Ref<PlayerController> m_coop;
    Ref<AIActor> m_dog;
    std::vector<Ref<GameObject>> m_fakeBullets;
    bool m_hasTriggeredBoss = false;
    bool m_trapActive = false;
    bool m_hasTriggeredInitial = false;
    bool m_hasTriggeredAntechamber = false;
};

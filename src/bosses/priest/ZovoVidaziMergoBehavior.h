#pragma once
#include "ai/ChangingLooks.h"
#include "ai/LongAttack.h"
#include "bulletscript/BulletScriptSelector.h"

class BulletScriptSource;

ENUM(ZovoVidaziMergoBehaviorState, Idle = 0, OutAnim = 1, Fading = 2, Firing = 3, Unfading = 4, InAnim = 5);

// The priest melts into the darkness, and shots come out of it.
class ZovoVidaziMergoBehavior : public LongAttack {
public:
    using State = ZovoVidaziMergoBehaviorState;

    BulletScriptSelector shootBulletScript;
    BulletScriptSelector wallBulletScript;
    float darknessFadeTime = 1;
    float fireTime = 8;
    float fireMainMidTime = 0.8f;  // between two shots
    float fireMainDist = 16;
    float fireMainDistVariance = 3;
    float fireWallMidTime = 0.5f;
    std::string teleportOutAnim;
    std::string teleportInAnim;

    void Upkeep() override;
    void BeginAttack() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    void OnActorPreDeath() override;
    bool IsOverridable() const override { return false; }

    // The steps that the other peer repeats by their names.
    void UseSkill();               // begins to vanish
    void UseSkill26();             // his shadow fades
    void UseSkill2();              // darkness falls
    void ShootBulletScript();      // a shot from within the room
    void ShootWallBulletScript();  // one from behind its walls
    void UseSkill3();              // the light returns
    void UseSkill4();              // begins to appear
    void UseSkill5();              // his shadow returns
    void UseSkill6();              // is back

private:
    void UpdateShots();
    void BringLight() const;
    void Appear();

    State m_state = State::Idle;
    ActorShadow m_shadow;
    BlendShader m_blendShader;
    float m_timer = 0;
    float m_mainShotTimer = 0, m_wallShotTimer = 0;
    std::vector<Ref<BulletScriptSource>> m_shootBulletSources;  // used again when their shots have ended
    Ref<BulletScriptSource> m_wallBulletSource;
};

#pragma once
#include "ai/BasicAttackBehavior.h"
#include "ai/ChangingLooks.h"
#include "bulletscript/BulletScriptSelector.h"
#include "core/IntVector2.h"

class spkSpriteAnimationClip;
class spkSpriteAnimator;

// What the creature's shadow does meanwhile.
ENUM(TeleportBehaviorShadowSupport, None = 0, Fade = 1, Animate = 2);
ENUM(TeleportBehaviorTeleportState, None = 0, TeleportOut = 1, Gone = 2, GoneBehavior = 3, TeleportIn = 4);

// Vanishes, and appears elsewhere.
class TeleportBehavior : public BasicAttackBehavior {
public:
    using ShadowSupport = TeleportBehaviorShadowSupport;
    using TeleportState = TeleportBehaviorTeleportState;

    bool AttackableDuringAnimation = false;
    bool AvoidWalls = false;
    bool StayOnScreen = true;
    float MinDistanceFromPlayer = 4;  // none when not above 0
    float MaxDistanceFromPlayer = -1;
    float GoneTime = 1;
    bool OnlyTeleportIfPlayerUnreachable = false;
    BulletScriptSelector teleportOutBulletScript;
    BulletScriptSelector teleportInBulletScript;
    Ref<AttackBehaviorBase> goneAttackBehavior;  // runs while it is away
    bool AllowCrossRoomTeleportation = false;
    std::string teleportOutAnim = "teleport_out";
    std::string teleportInAnim = "teleport_in";
    bool teleportRequiresTransparency = false;
    bool hasOutlinesDuringAnim = true;
    ShadowSupport shadowSupport = ShadowSupport::None;
    std::string shadowOutAnim;
    std::string shadowInAnim;
    bool ManuallyDefineRoom = false;
    Vector2 roomMin;
    Vector2 roomMax;

    AttackBehaviorBase* Inner() const override { return goneAttackBehavior.Get(); }

    void Init(GameObject* gameObject, AIActor* aiActor, AIShooter* aiShooter) override;
    void SetDeltaTime(float deltaTime) override;
    void Start() override;
    void Upkeep() override;
    BehaviorResult Update() override;
    ContinuousBehaviorResult ContinuousUpdate() override;
    void EndContinuousUpdate() override;
    bool UpdateEveryFrame() const override;
    bool IsReady() override;
    // By which the other peer tells several leaps of one attack apart.
    std::string AdditionalContrastParameter() const override { return teleportInBulletScript.scriptTypeName; }

    // The steps of an attack that the other peer repeats by their names.
    void UseSkill6();   // looks for its shadow
    void WithAlpha();   // fades the shadow
    void UseSkill7();   // hides the gun
    void UseSkill8();   // fires on its arrival
    void UseSkill9();   // fires when it leaves
    void UseSkill10();  // can't be touched any more
    void UseSkill11();  // begins to leave
    void UseSkill12();  // is gone
    void UseSkill14();  // begins to arrive
    void UseSkill15();  // has left
    void UseSkill16();  // has arrived

protected:
    virtual void DoTeleport() const;

private:
    void SetState(TeleportState state);
    void BeginState();
    void SetIsGone(bool value) const;
    void ToggleGun(bool value) const;
    void ToggleOutlines(bool value) const;
    void Fire(const BulletScriptSelector& script) const;
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);
    bool IsPlaceGood(IntVector2 cell) const;
    bool IsDistanceGood(IntVector2 cell) const;
    bool IsAtWall(IntVector2 cell) const;

    TeleportState m_state = TeleportState::None;
    ActorShadow m_shadow;
    BlendShader m_blendShader;
    float m_timer = 0;
    bool m_shouldFire = false;
};

/*
 * Declares a hammer trap built around a single state, m_state, with a timer and the other private
 * fields carrying what must last from one frame to the next. A player coming into the room leads
 * to Activate, while Deactivate and ForceStop are two separate ways of ending the attack. The
 * target part and the stroke part meet in m_targetOffset, from which StrikePlace is worked out.
 */
#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "view/ScreenShakeSettings.h"

class GoopDefinition;
class PlayerController;
class spkSpriteAnimationClip;
class spkSpriteAnimator;

// Gone is the last value and not the zero one, so a zeroed state would read as InitialDelay. That
// is why m_state is given Gone explicitly.
ENUM(ForgeHammerControllerHammerState, InitialDelay = 0, PreSwing = 1, Swing = 2, Grounded = 3, UpSwing = 4, Gone = 5);

// A hammer that swings down on players while their room is fought in.
class ForgeHammerController : public DungeonPlaceableBehaviour, public IPlaceConfigurable {
public:
    bool TracksPlayer = true;
    bool DeactivateOnEnemiesCleared = true;
    bool ForceLeft = false;
    bool ForceRight = false;
    float FlashDurationBeforeAttack = 0.5f;
    float AdditionalTrackingTime = 0.25f;
    float DamageToEnemies = 30;
    float KnockbackForcePlayers = 50;
    float KnockbackForceEnemies = 50;
    float InitialDelay = 1;
    // This pair spans 2 to 4 by default, whereas the rest on the ground below has 1 at both ends
    // and so no spread until one of them is changed.
    float MinTimeBetweenAttacks = 2;
    float MaxTimeBetweenAttacks = 4;
    float MinTimeToRestOnGround = 1;
    float MaxTimeToRestOnGround = 1;
    bool DoScreenShake = false;
    ScreenShakeSettings ScreenShake;
    std::string Hammer_Anim_In_Left;
    std::string Hammer_Anim_Out_Left;
    std::string Hammer_Anim_In_Right;
    std::string Hammer_Anim_Out_Right;
    Ref<spkSpriteAnimator> HitEffectAnimator;
    Ref<spkSpriteAnimator> TargetAnimator;
    Ref<spkSpriteAnimator> ShadowAnimator;
    bool DoGoopOnImpact = false;
    Ref<GoopDefinition> GoopToDo;
    bool DoesBulletsOnImpact = false;
    BulletScriptSelector BulletScript;
    Ref<Transform> ShootPoint;

    using HammerState = ForgeHammerControllerHammerState;
    HammerState State() const { return m_state; }
    // Where the head comes down.
    Vector2 StrikePlace() const { return Vector2(transform()->Position()) + m_targetOffset; }

    float LocalTimeScale() const { return m_localTimeScale; }
    // Of the animation too.
    void SetLocalTimeScale(float timeScale);

    // While it is active it strikes again and again; a stroke that has begun is always finished.
    void Activate();
    void Deactivate();
    // At once.
    void ForceStop();

    void ConfigureOnPlacement(RoomHandler* room) override;
    void WhenStarted() override;
    void EachFrame() override;
    void WhenDestroyed() override;

private:
    // Which player came in makes no difference: each entry leads to the same call.
    void HandlePlayerEntered(PlayerController*) { Activate(); }
    Routine FrameDelayedConfigure();
    void DoRealConfigure(bool activateNow);
    float LocalDeltaTime() const;

    void SetState(HammerState newState);
    void BeginState();
    void UpdateState();
    void HandleAnimationEvent(spkSpriteAnimator* animator, spkSpriteAnimationClip* clip, int frame);

    // --- Its target ---

    std::vector<PlayerController*> PlayersAround() const;
    void ChooseTarget();
    bool IsLeftWallNearer() const;
    void FollowTarget();

    // --- Its stroke ---

    void BeginSwing();
    void Impact();
    void ShootBullets();

    float m_localTimeScale = 1;
    HammerState m_state = HammerState::Gone;
    float m_timer = 0;
    Ref<PlayerController> m_targetPlayer;
    // Relative to the hammer and not a place in the world: with the transform at (10, 4) and an
    // offset of (2, -1), StrikePlace gives (12, 3).
    Vector2 m_targetOffset;
    float m_additionalTrackTimer = 0;
    Ref<RoomHandler> m_room;
    bool m_isActive = false;
    bool m_attackIsLeft = false;
};

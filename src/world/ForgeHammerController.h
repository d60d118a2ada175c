/*
 * Holds the settings of a hammer trap together with the one value it keeps for itself, its time
 * scale. The settings are public and have defaults, while the time scale is private and is read
 * through LocalTimeScale().
 */
#pragma once
#include "bulletscript/BulletScriptSelector.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/IPlaceConfigurable.h"
#include "render/ScreenShakeSettings.h"

// These two are held here through Ref alone, so their names are enough. Code that uses what the
// refs point to needs the full headers.
class GoopDefinition;
class spkSpriteAnimator;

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
    // Ranges come as a pair of fields, and Min should not exceed Max. Equal values, as for the
    // rest on the ground below, leave no spread.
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

    float LocalTimeScale() const { return m_localTimeScale; }
    // Of the animation too.
    void SetLocalTimeScale(float timeScale);

    void ConfigureOnPlacement(RoomHandler* room) override;

private:
    // It is 1 until something sets it.
    float m_localTimeScale = 1;
};

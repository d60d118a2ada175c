#pragma once
#include "core/OrvikBehaviour.h"
#include "items/MapIcon.h"
#include "items/loot/ChestForesight.h"

class CompanionItem;
class HeatRingModule;
class HologramDoer;
class PixelCollider;
class PlayerOrbitalItem;
class PlayerController;
class PlayerItem;
class StatModifier;
enum class CustomSynergyType : int;
struct HealthHaverModifyDamageEventArgs;

ENUM(CompanionControllerCompanionIdentifier, NONE = 0, SUPER_SPACE_TURTLE = 1, PAYDAY_SHOOT = 2, PAYDAY_BLOCK = 3,
     PAYDAY_STUN = 4, BABY_GOOD_MIMIC = 5, PHOENIX = 6, PIG = 7, DEZUVERED = 8, GATLING_GULL = 9);

// An actor that follows a player and fights at its side. Some can be petted.
class CompanionController : public OrvikBehaviour {
public:
    using CompanionIdentifier = CompanionControllerCompanionIdentifier;

    bool CanInterceptBullets = false;
    bool IsCop = false;
    Ref<StatModifier> CopDeathStatModifier;
    int CurseOnCopDeath = 2;
    bool CanCrossPits = false;
    bool BlanksOnActiveItemUsed = false;
    float InternalBlankCooldown = 10;
    bool HasStealthMode = false;
    bool PredictsChests = false;
    CustomSynergyType PredictsChestSynergy{};
    bool CanBePet = false;
    CompanionIdentifier companionID{};

    // A new one beside its owner, of the enemy with this id. Null when there is no such enemy.
    static CompanionController* Create(std::string_view enemyGuid, PlayerController* owner, Vector2 offset = {});
    // In the hub, those whom items bring stand a little to the side.
    static Vector2 OffsetInHub();
    // What the owner's items do to the shots of all his allies.
    static void PostProcessShot(Projectile* projectile, PlayerController* owner);

    // Makes an ally of the enemy that it is; once, right after it was made.
    void Initialize(PlayerController* owner);
    PlayerController* Owner() const { return m_owner; }

    void DoPet(PlayerController* player);
    void StopPet();
    bool IsBeingPet() const { return static_cast<bool>(m_pettingDoer); }
    PlayerController* PettingDoer() const { return m_pettingDoer; }
    // Where it stands, from the centre of who pets it.
    Vector2 PetOffset() const { return m_petOffset; }

    bool IsCopDead = false;

    virtual void HandleRoomCleared(PlayerController* callingPlayer) {}
    // Overriding methods call these.
    void EachFrame() override;
    void WhenDestroyed() override;

protected:
    // Looks as stealthy as its owner is.
    void UpdateStealthAnimations();

    Ref<PlayerController> m_owner;
    Ref<PlayerController> m_pettingDoer;
    Vector2 m_petOffset;

private:
    void BecomeAlly();
    void ListenToOwner();
    Routine LearnToCrossPits();
    void KeepPetting();

    // Each frame, what only some companions can do, or only with a synergy.
    void UseAbilities();
    void BlankOnEmptyClip();
    void SpreadHeat();
    void UpdateSkeleton();
    void UpdateBuffEffect();
    void HandleBabyGoodMimic();
    Routine HandleBabyMimicTransform(Ref<CompanionItem> sourceItem, std::string targetGuid,
                                     Ref<PlayerOrbitalItem> orbitalItemTarget);

    // The cop, who can't survive the forge.
    void UpdateCopInForge();
    void HandleCopModifyDamage(HealthHaver* source, HealthHaverModifyDamageEventArgs& args);
    void HandleCopDeath(Vector2 direction) { StartRoutine(DoCopDeath()); }
    Routine DoCopDeath();
    Routine WaitForEndOfFight();
    bool PlayerRoomHasActiveEnemies() const;
    void RewardOwner();

    void HandlePreCollision(SpeculativeRigidbody* myBody, PixelCollider*, SpeculativeRigidbody* otherBody,
                            PixelCollider*);
    void HandlePitDeath(AIActor* actor, bool& suppressDamage);
    Routine ComeBackFromPit();
    void HandleCompanionPostProcessProjectile(Projectile* projectile);
    void HandleItemUsed(PlayerController* player, PlayerItem* item);
    void FireBlank(PlayerController* player);
    static FreeRoutine FireBlankLater(Ref<CompanionController> companion, Ref<PlayerController> player);

    float m_internalBlankCooldown = 0;
    bool m_hasDoneDezizaCheck = false;
    bool m_hasAttemptedSynergy = false;  // for the clip that is empty now
    bool m_isStealthed = false;
    float m_timeInDeadlyRoom = 0;
    MapIcon m_lastWordsIcon;
    Ref<HeatRingModule> m_teaSynergyHeatRing;
    Ref<HologramDoer> m_hologram;
    ChestForesight m_foresight;
    bool m_hasLuteBuff = false;
    Ref<GameObject> m_luteOverheadVfx;
    bool m_isMimicTransforming = false;
};

/*
 * Turns an ordinary enemy object into an ally of a player. Initialize stores the owner, changes
 * sides, layers and handlers, and enters the companion with its owner; WhenDestroyed takes back
 * what was entered there. After that EachFrame looks after petting, the blank cooldown and the
 * abilities, while contacts, pits, shots and used items arrive through the handlers.
 */
#include "items/allies/CompanionController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/shots/Projectile.h"
#include "core/CollisionLayer.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/DungeonDoorSubsidiaryBlocker.h"
#include "items/active/BattleStandardItem.h"
#include "items/active/HeatRingModule.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "text/TalkDoerLite.h"
#include "world/effects/HologramDoer.h"

CLASS(CompanionController, OrvikBehaviour, CanInterceptBullets, IsCop, CopDeathStatModifier, CurseOnCopDeath,
      CanCrossPits, BlanksOnActiveItemUsed, InternalBlankCooldown, HasStealthMode, PredictsChests, PredictsChestSynergy,
      CanBePet, companionID);

// --- Becoming an ally ---

CompanionController* CompanionController::Create(std::string_view enemyGuid, PlayerController* owner, Vector2 offset) {
    AIActor* original = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
    // An unknown guid gives no companion, and the caller gets null.
    if (!original) return nullptr;
    GameObject* object =
        GameObject::Instantiate(original->gameObject(), owner->transform()->Position() + Vector3(offset));
    // A controller that the prefab already has is kept with its settings.
    auto* companion = GetOrAddComponent<CompanionController>(object);
    companion->Initialize(owner);
    // Comes after Initialize, which has set the collision layers by then.
    if (SpeculativeRigidbody* body = companion->specRigidbody())
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
    return companion;
}

Vector2 CompanionController::OffsetInHub() {
    return GameManager::Instance()->IsFoyer() ? Vector2(1.125f, -0.3125f) : Vector2();
}

void CompanionController::Initialize(PlayerController* owner) {
    // Must come first: BecomeAlly passes the owner on to the actor, and ListenToOwner uses it
    // without a check, so it can't be null.
    m_owner = owner;
    BecomeAlly();
    ListenToOwner();
    StartRoutine(LearnToCrossPits());
}

void CompanionController::BecomeAlly() {
    using enum CollisionLayer;
    AIActor* actor = aiActor();
    actor->ImmuneToAllEffects = true;
    for (EffectResistanceType type : {EffectResistanceType::Poison, EffectResistanceType::Fire,
                                      EffectResistanceType::Freeze, EffectResistanceType::Charm})
        actor->SetResistance(type, 1);
    actor->IsNormalEnemy = false;
    actor->CompanionOwner = m_owner;
    actor->SetCanTargetPlayers(false);
    actor->SetCanTargetEnemies(true);
    actor->CustomPitDeathHandling.Add<&CompanionController::HandlePitDeath>(this);
    actor->State = AIActor::ActorState::Normal;

    SpeculativeRigidbody* body = specRigidbody();
    body->AddCollisionLayerIgnoreOverride(CollisionMask::LayerToMask(PlayerHitBox, PlayerCollider));
    // The identifier must be set by now. The layer lets it touch enemies, and HandlePreCollision
    // then drops the contact with those that have health and aren't bosses.
    if (companionID == CompanionIdentifier::GATLING_GULL)
        body->AddCollisionLayerOverride(CollisionMask::LayerToMask(EnemyCollider));
    body->OnPreRigidbodyCollision.Add<&CompanionController::HandlePreCollision>(this);
    PixelCollider* hitBox = body->HitboxPixelCollider();
    // One that intercepts bullets is hit by those of enemies. For the others the hit box becomes a
    // trigger and ignores projectiles, so shots pass through.
    if (CanInterceptBullets) {
        actor->HitByEnemyBullets = true;
        hitBox->CollisionLayerCollidableOverride |= CollisionMask::LayerToMask(CollisionLayer::Projectile);
    } else {
        hitBox->IsTrigger = true;
        hitBox->CollisionLayerIgnoreOverride |= CollisionMask::LayerToMask(CollisionLayer::Projectile);
    }
    if (IsCop) {
        // The usual death is switched off, as HandleCopDeath takes its place.
        healthHaver()->ManualDeathHandling = true;
        healthHaver()->OnPreDeath.Add<&CompanionController::HandleCopDeath>(this);
        healthHaver()->ModifyDamage.Add<&CompanionController::HandleCopModifyDamage>(this);
    }
    if (PredictsChests) m_hologram = gameObject()->GetComponentInChildren<HologramDoer>();
    // Shots can come from a bullet bank or from a shooter, and both lead to the same handler.
    if (bulletBank())
        bulletBank()->OnProjectileCreated.Add<&CompanionController::HandleCompanionPostProcessProjectile>(this);
    if (aiShooter())
        aiShooter()->PostProcessProjectile.Add<&CompanionController::HandleCompanionPostProcessProjectile>(this);
}

void CompanionController::ListenToOwner() {
    if (BlanksOnActiveItemUsed) m_owner->OnUsedPlayerItem.Add<&CompanionController::HandleItemUsed>(this);
    m_owner->OnRoomClearEvent.Add<&CompanionController::HandleRoomCleared>(this);
    // EachFrame counts this list, and WhenDestroyed takes the entry out again.
    m_owner->companions.emplace_back(aiActor());
}

Routine CompanionController::LearnToCrossPits() {
    co_await NextFrame();
    // Read a frame later, so a value that is set right after Create still counts.
    if (!CanCrossPits) co_return;
    // The pits are added to the tiles it could already walk on.
    aiActor()->PathableTiles = aiActor()->PathableTiles | CellTypes::PIT;
    aiActor()->SetIsFlying(true, "innate", false);
}

void CompanionController::WhenDestroyed() {
    m_lastWordsIcon.Hide();
    // The owner may be gone first. If he lives on, his events must not keep handlers of a
    // destroyed companion.
    if (m_owner) {
        m_owner->OnUsedPlayerItem.Remove<&CompanionController::HandleItemUsed>(this);
        m_owner->OnRoomClearEvent.Remove<&CompanionController::HandleRoomCleared>(this);
        std::erase(m_owner->companions, aiActor());
    }
    OrvikBehaviour::WhenDestroyed();
}

// --- Frame ---

void CompanionController::EachFrame() {
    if (!GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel()) return;
    KeepPetting();
    // exchange returns the old value and sets the flag, so this is checked once for each
    // companion. The owner is tested first, so a frame without one doesn't use up the check.
    // Destroyed companions may still be in the list and aren't counted; more than 1 means this one
    // and at least another.
    if (m_owner && !std::exchange(m_hasDoneDezizaCheck, true) &&
        std::ranges::count_if(m_owner->companions, [](const auto& actor) { return static_cast<bool>(actor); }) > 1)
        GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_SER_DEZIZA_MAXLVL, true);
    // Runs on below zero, which does no harm, as FireBlank only asks whether it is above.
    m_internalBlankCooldown -= OrvikTime::DeltaTime();
    if (m_owner) UseAbilities();
}

// --- Contacts and pits ---

void CompanionController::HandlePreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* otherBody,
                                             PixelCollider*) {
    const Transform* parent = otherBody->transform()->Parent();
    // The colliding body is a part of the door, so the component is looked for on its parent.
    bool isDoor = parent && (parent->GetComponent<DungeonDoorController>() ||
                             parent->GetComponent<DungeonDoorSubsidiaryBlocker>());
    bool isPerson = GameManager::Instance()->IsFoyer() && otherBody->talkDoer();
    const HealthHaver* health = otherBody->aiActor() ? otherBody->healthHaver() : nullptr;
    // Health is taken only from bodies with an actor; other things that it meets still collide.
    bool isOverlooked = companionID == CompanionIdentifier::GATLING_GULL && health && !health->IsBoss();
    if (isDoor || isPerson || isOverlooked || (IsCop && IsCopDead)) PhysicsEngine::SkipCollision = true;
}

void CompanionController::HandlePitDeath(AIActor*, bool& suppressDamage) {
    // The fall costs no health. The return is a routine because it may have to wait.
    suppressDamage = true;
    StartRoutine(ComeBackFromPit());
}

Routine CompanionController::ComeBackFromPit() {
    while (m_owner && m_owner->IsInMinecart()) co_await NextFrame();
    // The wait also ends when the owner disappears, and then there is nobody to come back to.
    if (!m_owner) co_return;
    transform()->SetPosition(m_owner->transform()->Position());
    // Only after the move, so that the body starts from the new place, and before the actor
    // recovers.
    specRigidbody()->Reinitialize();
    aiActor()->RecoverFromFall();
}

// --- Shots and blanks ---

void CompanionController::HandleCompanionPostProcessProjectile(Projectile* projectile) {
    PostProcessShot(projectile, m_owner);
}

void CompanionController::PostProcessShot(Projectile* projectile, PlayerController* owner) {
    // These two hold for each shot, even without an owner; all the rest depends on him.
    projectile->collidesWithPlayer = false;
    projectile->TreatedAsNonProjectileForChallenge = true;
    if (!owner) return;
    // Both buffs multiply, so with the standard and the lute together their factors are applied
    // one after the other.
    if (PassiveItem::IsFlagSetForCharacter(owner, ClassInfoOf<BattleStandardItem>))
        projectile->baseData.damage *= BattleStandardItem::BattleStandardCompanionDamageMultiplier;
    if (owner->CurrentGun() && owner->CurrentGun()->LuteCompanionBuffActive()) {
        projectile->baseData.damage *= Gun::c_LuteCompanionDamageMultiplier;
        // Takes back the additional scale first, 2 by a factor of 0.5 for instance, so that the
        // lute's scale replaces it instead of adding to it.
        projectile->RuntimeUpdateScale(1 / projectile->AdditionalScaleMultiplier);
        projectile->RuntimeUpdateScale(Gun::c_LuteCompanionScaleMultiplier);
    }
    // Last, so that the owner's own effects meet the damage and scale set above.
    owner->DoPostProcessProjectile(projectile);
}

void CompanionController::HandleItemUsed(PlayerController* player, PlayerItem*) {
    if (player->HasActiveBonusSynergy(CustomSynergyType::ELDER_AND_YOUNGER))
        GameManager::Instance()->Dungeon()->StartRoutine(FireBlankLater(this, player));
    else
        FireBlank(player);
}

FreeRoutine CompanionController::FireBlankLater(Ref<CompanionController> companion, Ref<PlayerController> player) {
    co_await Seconds(1);
    if (companion && player) companion->FireBlank(player);
}

void CompanionController::FireBlank(PlayerController* player) {
    // Tested here and not when the item is used, so a delayed blank is judged at the moment it
    // would go off.
    if (m_internalBlankCooldown > 0) return;
    // Goes off around the companion and not around the player who used the item.
    player->ForceBlank(25, 0.5f, false, true, sprite()->WorldCenter());
    m_internalBlankCooldown = InternalBlankCooldown;
}

// --- Petting ---

void CompanionController::DoPet(PlayerController* player) {
    // A companion to the right of the player looks left, at 180 degrees, and one to the left looks
    // right, so it faces him.
    bool isRight = specRigidbody()->UnitCenter().x > player->specRigidbody()->UnitCenter().x;
    aiAnimator()->LockFacingDirection = true;
    aiAnimator()->SetFacingDirection(isRight ? 180 : 0);
    m_petOffset = {isRight ? 0.3125f : -0.8125f, -0.625f};
    const Vector2 place = player->specRigidbody()->UnitCenter() + m_petOffset;
    // The offset points below the player. If there is a wall, -0.625 becomes 0.625 and it stands
    // above him instead.
    if (GameManager::Instance()->Dungeon()->data->isWall(IntVector2(place))) m_petOffset.y *= -1;  // where it is seen
    aiAnimator()->PlayUntilCancelled("pet");
    m_pettingDoer = player;
}

void CompanionController::StopPet() {
    // Asks whether a player was ever set, not whether he still exists. So the pose also ends for
    // one who has been destroyed, and a call without petting changes nothing.
    if (!m_pettingDoer.Identity()) return;
    aiAnimator()->EndAnimationIf("pet");
    aiAnimator()->LockFacingDirection = false;
    m_pettingDoer = nullptr;
}

void CompanionController::KeepPetting() {
    constexpr float kReach = 3;
    if (!m_pettingDoer.Identity()) return;
    // Must come before his body is used below: he was set, but is gone.
    if (!m_pettingDoer) return StopPet();
    Vector2 center = m_pettingDoer->specRigidbody()->UnitCenter();
    // Petting ends when the player turns to another, when a different animation has replaced the
    // pose, or when the two are more than kReach apart.
    if (m_pettingDoer->PettingTarget() != this || !aiAnimator()->IsPlaying("pet") ||
        Vector2::Distance(specRigidbody()->UnitCenter(), center) > kReach)
        StopPet();
}

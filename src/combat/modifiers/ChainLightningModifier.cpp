/*
 * Ties a projectile to a partner with a line of lightning that hurts whoever stands across it.
 * Once physics has moved the bodies, each modifier takes its forced partner or looks for the
 * nearest, stretches the visible link between the two centres and tests the same line for victims.
 * The frame update forgets the last partner and lets the cooldowns of enemies run down. On despawn
 * or destruction it leaves the chain, and also cuts the link of the projectile behind it.
 */
#include "combat/modifiers/ChainLightningModifier.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/GlobalDispersalParticleManager.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "render/spkTiledSprite.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

CLASS(ChainLightningModifier, OrvikBehaviour, LinkVFXPrefab, damageTypes, RequiresSameProjectileClass,
      maximumLinkDistance, damagePerHit, damageCooldown, CanChainToAnyProjectile, UseForcedLinkProjectile,
      ForcedLinkProjectile, BackLinkProjectile, DamagesPlayers, DamagesEnemies, UsesDispersalParticles,
      DispersalDensity, DispersalMinCoherency, DispersalMaxCoherency, DispersalParticleSystemPrefab);

void ChainLightningModifier::WhenStarted() {
    // Run after the movement, so the link joins the places where the bodies are now and not those
    // of the step before.
    PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&ChainLightningModifier::PostRigidbodyUpdate>(this);
}
// Bullets are used again.
void ChainLightningModifier::OnDespawned() {
    // WhenDestroyed does this once more later; by then the link is gone, so the second call has
    // nothing left to remove.
    LeaveChain();
    GameObject::Destroy(this);
}
void ChainLightningModifier::WhenDestroyed() {
    LeaveChain();
    OrvikBehaviour::WhenDestroyed();
}

void ChainLightningModifier::LeaveChain() {
    // Asks first, as the engine may already be gone when everything is torn down.
    if (PhysicsEngine::HasInstance())
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&ChainLightningModifier::PostRigidbodyUpdate>(this);
    ClearLink();
    // The one behind would otherwise keep a link to a projectile that is no longer there. With its
    // forced partner set to null, a forced link stays off from its next update on.
    if (auto* back = BackLinkProjectile ? BackLinkProjectile->GetComponent<ChainLightningModifier>() : nullptr) {
        back->ClearLink();
        back->ForcedLinkProjectile = nullptr;
    }
}

void ChainLightningModifier::EachFrame() {
    // The mark must go before the next choice, or a projectile that had a partner once would stay
    // closed to the others.
    m_frameLinkProjectile = nullptr;
    for (auto& [enemy, seconds] : m_damagedEnemies) seconds -= OrvikTime::DeltaTime();
    // An enemy whose time has run out leaves the list, and can be hurt again.
    std::erase_if(m_damagedEnemies, [](const auto& spared) { return spared.second <= 0; });
}

void ChainLightningModifier::PostRigidbodyUpdate() {
    // A forced link doesn't fall back to the search: if its partner is gone, there is no link.
    Projectile* partner = !projectile()             ? nullptr
                          : UseForcedLinkProjectile ? ForcedLinkProjectile.Get()
                                                    : GetLinkProjectile();
    partner && partner->specRigidbody() ? UpdateLinkToProjectile(partner) : ClearLink();
}

// --- The partner ---

// Whoever has a link is no partner any more, so that chains come about instead of pairs.
Projectile* ChainLightningModifier::GetLinkProjectile() const {
    if (!specRigidbody()) return nullptr;
    // Distances are compared squared, which saves the roots: a limit of 7 becomes 49. A partner at
    // exactly the limit is too far.
    float least = maximumLinkDistance * maximumLinkDistance;
    Projectile* nearest = nullptr;
    for (Projectile* other : StaticReferenceManager::AllProjectiles()) {
        if (!other || other == projectile() || !other->specRigidbody()) continue;
        // With the free choice all these tests fall away, so the partner may have another owner,
        // no modifier, or a link of its own.
        if (!CanChainToAnyProjectile) {
            if (other->Owner() != projectile()->Owner() || (RequiresSameProjectileClass && !IsAlike(*other))) continue;
            const auto* modifier = other->GetComponent<ChainLightningModifier>();
            // Take A, B and C in a row, updated in that order. A picks B; B may not pick A and so
            // picks C; C finds both taken and gets no link. The result is A to B to C.
            if (!modifier || modifier->m_frameLinkProjectile) continue;
        }
        float distance = SqrDistance(specRigidbody()->UnitCenter(), other->specRigidbody()->UnitCenter());
        if (distance >= least) continue;
        least = distance;
        nearest = other;
    }
    return nearest;
}

// Alike means the same look: the same current clip and the same sprite of the same collection.
bool ChainLightningModifier::IsAlike(const Projectile& other) const {
    auto clipOf = [](const spkSpriteAnimator* animator) { return animator ? animator->currentClip.Get() : nullptr; };
    const spkBaseSprite *mine = sprite(), *its = other.sprite();
    // The negations turn the pointers into yes or no, so this asks whether just one of the two has
    // the part. If both lack it, they still count as alike.
    if (!spriteAnimator() != !other.spriteAnimator() || !mine != !its) return false;
    return clipOf(spriteAnimator()) == clipOf(other.spriteAnimator()) &&
           (!mine || (mine->Collection() == its->Collection() && mine->spriteId() == its->spriteId()));
}

// --- The link ---

void ChainLightningModifier::ShowLink() {
    GameObject* link = SpawnManager::SpawnVFX(LinkVFXPrefab);
    m_extantLink = link ? link->GetComponent<spkTiledSprite>() : nullptr;
    if (!m_extantLink || m_hasSetBlackBullet) return;
    auto setLook = [this](float blackBullet, float emissiveColorPower) {
        Material* material = m_extantLink->renderer()->OwnMaterial();
        material->SetFloat("_BlackBullet", blackBullet);
        material->SetFloat("_EmissiveColorPower", emissiveColorPower);
    };
    // Asked for by the call below; the number isn't used.
    int count = 0;
    // A link that hurts players gets its look first, so the synergy can't hide it.
    if (DamagesPlayers) {
        m_hasSetBlackBullet = true;
        setLook(0.995f, 4.9f);
    } else if (PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::TESLA_UNBOUND, count)) {
        setLook(0.15f, 0.1f);
    }
}

void ChainLightningModifier::UpdateLinkToProjectile(Projectile* targetProjectile) {
    constexpr float kPixelsPerUnit = 16;
    if (!m_extantLink) ShowLink();
    // Set during the step, so that modifiers updated after this one see it as taken.
    m_frameLinkProjectile = targetProjectile;
    Vector2 start = specRigidbody()->UnitCenter(), end = targetProjectile->specRigidbody()->UnitCenter();
    // Without a sprite there is nothing to stretch, but the line further down still hurts.
    if (m_extantLink) {
        // The sprite is measured in pixels: 2.5 units become 40. Rounding keeps the length to
        // whole pixels.
        float length = std::round(Vector2::Distance(start, end) * kPixelsPerUnit);
        m_extantLink->transform()->SetPosition(start);
        m_extantLink->SetDimensions({length, m_extantLink->dimensions().y});
        m_extantLink->transform()->SetEulerAngles({0, 0, ToAngle(end - start)});
        m_extantLink->UpdateZDepth();
    }
    // Particles show only in steps in which somebody was hurt, not all along the life of the link.
    if (ApplyLinearDamage(start, end) && UsesDispersalParticles) DoDispersalParticles(end, start);
}

// May be called with no link, as happens in each step without a partner.
void ChainLightningModifier::ClearLink() {
    if (m_extantLink) SpawnManager::Despawn(m_extantLink->gameObject());
    m_extantLink = nullptr;
}

void ChainLightningModifier::DoDispersalParticles(Vector2 posStart, Vector2 posEnd) {
    using Quality = GameOptions::GenericHighMedLowOption;
    Quality quality = GameManager::Options()->m_shaderQuality;
    if (quality == Quality::LOW || quality == Quality::VERY_LOW) return;
    // Fetched at the first use and then kept.
    if (!m_dispersalParticles)
        m_dispersalParticles = GlobalDispersalParticleManager::GetSystemForPrefab(DispersalParticleSystemPrefab);
    if (!m_dispersalParticles) return;
    // A length of 3 at a density of 2.5 gives 7.5, and so 8 particles. At least one is emitted,
    // even when both ends meet, which also keeps the division below from being by zero.
    int count = std::max(1, Mathf::CeilToInt(Vector2::Distance(posStart, posEnd) * DispersalDensity));
    for (int i = 0; i < count; ++i) {
        // With 8 particles the shares run from 0 to 7/8, so the first sits on the start and none
        // on the end.
        Vector2 position = Vector2::Lerp(posStart, posEnd, static_cast<float>(i) / static_cast<float>(count));
        GlobalDispersalParticleManager::Emit(*m_dispersalParticles, ToVector3ZUp(position, -1), DispersalMinCoherency,
                                             DispersalMaxCoherency);
    }
}

// --- Who is in the way ---

static bool IsCrossed(const SpeculativeRigidbody* body, Vector2 p1, Vector2 p2) {
    // A body that is missing or has no hitbox is never crossed.
    const PixelCollider* box = body ? body->HitboxPixelCollider() : nullptr;
    Vector2 crossing;
    return box && OrvikUtility::LineIntersectsAABB(p1, p2, box->UnitBottomLeft(), box->UnitDimensions(), crossing);
}

bool ChainLightningModifier::ApplyLinearDamage(Vector2 p1, Vector2 p2) {
    // Two separate values, so that a hit on an enemy doesn't keep the players from being tested.
    bool hasHitEnemy = DamagesEnemies && HurtEnemies(p1, p2), hasHitPlayer = DamagesPlayers && HurtPlayers(p1, p2);
    return hasHitEnemy || hasHitPlayer;
}

bool ChainLightningModifier::HurtEnemies(Vector2 p1, Vector2 p2) {
    bool hasHit = false;
    // Some die of it.
    for (size_t i = 0; i < StaticReferenceManager::AllEnemies.size(); ++i) {
        // Fetched by index, with the size read again each turn, because a death may shrink the
        // list while the loop runs.
        AIActor* enemy = StaticReferenceManager::AllEnemies[i];
        if (!enemy || !enemy->HasBeenEngaged() || !enemy->IsNormalEnemy || !enemy->healthHaver()) continue;
        auto isIt = [enemy](const auto& spared) { return spared.first == enemy; };
        // The cooldown belongs to this modifier alone, so another link of the chain can hurt the
        // same enemy meanwhile.
        if (std::ranges::any_of(m_damagedEnemies, isIt) || !IsCrossed(enemy->specRigidbody(), p1, p2)) continue;
        // Entered before the damage, while the enemy is surely there. With a cooldown of 0.5
        // seconds, one who stays on the line is hurt about twice a second.
        m_damagedEnemies.emplace_back(enemy, damageCooldown);
        enemy->healthHaver()->ApplyDamage(damagePerHit, {}, "Chain Lightning", damageTypes);
        hasHit = true;
    }
    return hasHit;
}

bool ChainLightningModifier::HurtPlayers(Vector2 p1, Vector2 p2) const {
    // Players take this fixed amount; damagePerHit counts for enemies only.
    constexpr float kDamage = 0.5f;
    bool hasHit = false;
    for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers()) {
        // There is no list of cooldowns for players. What spares one from damage in each step is
        // that he isn't vulnerable at the time.
        if (!player || player->IsGhost || !player->healthHaver() || player->healthHaver()->IsDead() ||
            !player->healthHaver()->IsVulnerable() || !IsCrossed(player->specRigidbody(), p1, p2))
            continue;
        player->healthHaver()->ApplyDamage(kDamage, {}, DamageSource::Of(*projectile()), damageTypes);
        hasHit = true;
    }
    return hasHit;
}

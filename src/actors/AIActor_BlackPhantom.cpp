/*
 * Turns enemies into jammed ones and back, and gives them their look. CheckForBlackPhantomness
 * rolls the chance, BecomeBlackPhantom raises health, speed and cooldown scale, and
 * UnbecomeBlackPhantom works the same sums backwards, so a change to one needs its inverse in the
 * other. Both go through SetChampionType, which forces the shaders to be set again. The smoke is
 * drawn apart from this, a little on each call.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/dragon/VivOdiDeathController.h"
#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Rules.h"
#include "core/Vector2Extensions.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerStats.h"
#include "render/AnimatedActors.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/effects/GlobalSparksDoer.h"

ANSWER(AnimatedActors::KeepsMaterial, [](const AIActor* enemy) { return enemy->IsBlackPhantom(); });

// Reads the chance from a table whose index is held between 0 and 10: curse 9 gives 0.25, 14
// counts as 10 and gives 0.5, and a negative curse gives 0. Bosses have steps of their own and
// stay at 0 up to curse 6.
static float ChanceOf(int curse, bool isBoss) {
    if (isBoss) return curse >= 10 ? 0.5f : curse == 9 ? 0.3f : curse >= 7 ? 0.2f : 0;
    static constexpr std::array<float, 11> kChances = {0,     0.01f, 0.01f, 0.02f, 0.02f, 0.05f,
                                                       0.05f, 0.1f,  0.1f,  0.25f, 0.5f};
    return kChances[Mathf::Clamp(curse, 0, 10)];
}

void AIActor::CheckForBlackPhantomness() {
    if (CompanionOwner || !IsNormalEnemy || PreventBlackPhantom) return;
    float chance = ChanceOf(PlayerStats::GetTotalCurse(), healthHaver()->IsBoss());
    Rules::ChanceOfJammed(chance);
    // ForceBlackPhantom needs no luck, but the exclusions above come before it. The comparison is
    // strict, so a chance of 0 can't win.
    if (ForceBlackPhantom || chance > Random::Value()) BecomeBlackPhantom();
}

void AIActor::BecomeBlackPhantom() {
    // The factors below would be applied twice without this.
    if (IsBlackPhantom()) return;
    SetChampionType(EnemyChampionType::JAMMED);
    const ::BlackPhantomProperties& gain = BlackPhantomProperties;
    // Health that counts hits is left as it is, here and on the way back.
    if (!healthHaver()->healthIsNumberOfHits) {
        // With a maximum of 20, a factor of 1.5 and a bonus of 10, the result is 40. A cap of 30
        // at a level modifier of 1 makes it 30. Bosses have no cap, nor does a MaxTotalHealth of 0
        // or less.
        float maximum = healthHaver()->maximumHealth * BlackPhantomHealthFactor() + BlackPhantomHealthBonus();
        if (!healthHaver()->IsBoss() && gain.MaxTotalHealth > 0)
            maximum = std::min(maximum, gain.MaxTotalHealth * BaseLevelHealthModifier());
        healthHaver()->SetHealthMaximum(maximum, {}, true);
    }
    MovementSpeed *= gain.MovementSpeedMultiplier;
    // A CooldownMultiplier of 0.5 doubles the scale here, and UnbecomeBlackPhantom halves it
    // again.
    if (BehaviorSpeculator* speculator = behaviorSpeculator())
        speculator->MultiplyCooldownScale(1 / gain.CooldownMultiplier);
}

void AIActor::UnbecomeBlackPhantom() {
    constexpr float kLeastHealth = 10;
    if (!IsBlackPhantom()) return;
    SetChampionType(EnemyChampionType::NORMAL);
    const ::BlackPhantomProperties& gain = BlackPhantomProperties;
    if (!healthHaver()->healthIsNumberOfHits) {
        // The inverse in reverse order: the bonus goes first, then the factor, so (40 - 10) / 1.5
        // gives 20 again.
        float maximum = (healthHaver()->maximumHealth - BlackPhantomHealthBonus()) / BlackPhantomHealthFactor();
        // A maximum that was capped can come out very small or negative: (12 - 10) / 1.5 is only
        // 1.33. At least 10 remains.
        if (!healthHaver()->IsBoss() && gain.MaxTotalHealth > 0) maximum = std::max(maximum, kLeastHealth);
        healthHaver()->SetHealthMaximum(maximum, {}, true);
    }
    MovementSpeed /= gain.MovementSpeedMultiplier;
    if (BehaviorSpeculator* speculator = behaviorSpeculator())
        speculator->MultiplyCooldownScale(gain.CooldownMultiplier);
}

void AIActor::SetChampionType(EnemyChampionType type) {
    m_championType = type;
    // No list has -1 sprites, so UpdateBlackPhantomShaders can't take its early way out. The type
    // must be set before, as the painting depends on it.
    m_cachedBodySpriteCount = -1;
    UpdateBlackPhantomShaders();
}

float AIActor::BlackPhantomHealthFactor() const {
    using Gain = ::BlackPhantomProperties;
    // The increases are fractions added to 1, so 0.25 and 0.5 make a factor of 1.75.
    return 1 + BlackPhantomProperties.BonusHealthPercentIncrease +
           (healthHaver()->IsBoss() ? Gain::GlobalBossPercentIncrease : Gain::GlobalPercentIncrease);
}
float AIActor::BlackPhantomHealthBonus() const {
    using Gain = ::BlackPhantomProperties;
    return BlackPhantomProperties.BonusHealthFlatIncrease +
           (healthHaver()->IsBoss() ? Gain::GlobalBossFlatIncrease : Gain::GlobalFlatIncrease);
}

// --- Looks ---

void AIActor::UpdateBlackPhantomShaders() {
    int count = static_cast<int>(healthHaver()->bodySprites.size());
    // Repaints only when the number of body sprites has changed since the last call, which makes
    // frequent calls cheap.
    if (std::exchange(m_cachedBodySpriteCount, count) == count) return;
    // The enemy's main sprite gets no fade value, its other body sprites get 0 and the gun 0.3.
    for (spkBaseSprite* body : healthHaver()->bodySprites)
        if (body)
            ShowBlackPhantom(body, m_cachedBodySpriteShader, body == sprite() ? std::nullopt : std::optional(0.0f));
    if (CurrentGun() && CurrentGun()->sprite()) ShowBlackPhantom(CurrentGun()->sprite(), m_cachedGunSpriteShader, 0.3f);
}

// Puts the jammed shader on a part, or the part's former one back. ownShader serves both as the
// shader to restore and as the sign that the part was painted before.
void AIActor::ShowBlackPhantom(spkBaseSprite* part, Ref<Shader>& ownShader, std::optional<float> fade) {
    // Those who were never jammed keep the material that they share.
    if (!IsBlackPhantom() && !ownShader) return;
    part->SetUsesOverrideMaterial(true);
    // A material of its own, so that other enemies who share the old one don't change with it.
    Material* material = part->GetComponent<Renderer>()->OwnMaterial();
    // Taken only the first time, because later the material may already carry the jammed shader.
    if (!ownShader) ownShader = material->shader;
    if (!IsBlackPhantom()) {
        material->shader = ownShader;
    } else if (OverrideBlackPhantomShader) {
        material->shader = OverrideBlackPhantomShader;
    } else {
        material->shader = Shader::Find("Orvik/LitCutoutUberPhantom");
        material->SetFloat("_PhantomGradientScale", BlackPhantomProperties.GradientScale);
        material->SetFloat("_PhantomContrastPower", BlackPhantomProperties.ContrastPower);
        if (fade) material->SetFloat("_ApplyFade", *fade);
    }
}

bool AIActor::ShowsSmoke() {
    using Quality = GameOptionsGenericHighMedLowOption;
    Quality quality = GameManager::Options()->m_shaderQuality;
    return quality != Quality::LOW && quality != Quality::VERY_LOW;
}

void AIActor::UpdateBlackPhantomParticles() {
    constexpr float kParticlesPerSecond = 40;  // and square unit
    constexpr float kGround = 0.1f;
    if (!IsBlackPhantom() && !ForceBlackPhantomParticles) return;
    // Looked up at the first need and then remembered, empty meaning not yet asked.
    if (!m_shouldDoBlackPhantomParticles) m_shouldDoBlackPhantomParticles = !GetComponent<VivOdiDeathController>();
    if (!*m_shouldDoBlackPhantomParticles || !m_hasBeenEngaged || !ShowsSmoke()) return;
    if (!sprite()->GetComponent<Renderer>()->IsEnabled()) return;

    const PixelCollider* collider = OverrideBlackPhantomParticlesCollider
                                        ? specRigidbody()->PixelColliders[BlackPhantomParticlesCollider].Get()
                                        : specRigidbody()->HitboxPixelCollider();
    Vector3 min = ToVector3ZisY(collider->UnitBottomLeft()), max = ToVector3ZisY(collider->UnitTopRight());
    auto smoke = [this](int count, Vector3 from, Vector3 to, Vector3 direction, float angleVariance) {
        GlobalSparksDoer::DoRandomParticleBurst(
            count, from, to, direction * 0.5f, angleVariance, 0.2f, {}, Random::Range(1.0f, 1.65f), {},
            ForceBlackPhantomParticles ? GlobalSparksDoer::SparksType::DARK_MAGICKS
                                       : GlobalSparksDoer::SparksType::BLACK_PHANTOM_SMOKE);
    };
    // A body of 1 by 2 units at 60 frames per second gives 2 * 40 / 60 = 1.33, rounded up to 2. At
    // least one particle comes with each call.
    float amount = (max.x - min.x) * (max.y - min.y) * kParticlesPerSecond * OrvikTime::DeltaTime();
    smoke(Mathf::CeilToInt(std::max(1.0f, amount)), min, max, Vector3::Up(), 120);
    // A strip 0.1 units high along the bottom of the collider, from which one particle drifts left
    // or right.
    Vector3 ground(max.x, min.y + kGround, min.z + kGround);
    smoke(1, min, ground, Vector3::Right() * (Random::Value() > 0.5f ? 1 : -1), 25);
}

Routine AIActor::BurnBlackPhantomCorpse() {
    constexpr float kSeconds = 0.5f;
    // The reference holds the material while the routine waits, even if the sprite goes in the
    // meantime.
    Ref<Material> material = sprite()->GetComponent<Renderer>()->OwnMaterial();
    co_await Over(kSeconds, [&](float part) { material->SetFloat("_BurnAmount", part); });
}

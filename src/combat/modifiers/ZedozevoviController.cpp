/*
 * Lets a gun change its form as its holder kills enemies. Kills add to one number in the game's
 * statistics, so guns of this kind share their progress; tier and level are worked out from it
 * anew whenever they are needed. Each frame follows the current owner, compares the tier with the
 * form the gun has and changes it if they differ, with sparks at the top tier.
 */
#include "combat/modifiers/ZedozevoviController.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/GunIdleVFX.h"
#include "core/OrvikTime.h"
#include "engine/math/Mathf.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/PickupObjectDatabase.h"
#include "world/effects/GlobalSparksDoer.h"

RECORD(ZedozevoviTier, GunID, IdleVFX);
CLASS(ZedozevoviController, Component, tiers, idleVFX);

static constexpr int kTopTier = static_cast<int>(ZedozevoviController::expTiers.size()) - 1;

// --- Experience ---

static int& Experience() { return GameStatsManager::Instance()->CurrentAccumulatedZedozevoviExperience; }

// Counts the thresholds that have been reached. At 800 the first one above is 2100 at index 2, so
// the tier is 1; at 799 it is 0. A number below zero also gives 0.
int ZedozevoviController::GetCurrentTier() {
    auto above = std::ranges::upper_bound(expTiers, Experience());
    return std::max(static_cast<int>(above - expTiers.begin()) - 1, 0);
}

// Ten levels to a tier, starting at 10. With 1450 the tier is 1, which begins at 20, and 650 of
// the 1300 points to the next add 5, making 25. The top tier has no next threshold and stays at
// 60.
int ZedozevoviController::GetCurrentLevel() {
    constexpr int kLevelsPerTier = 10;
    int tier = GetCurrentTier(), first = (tier + 1) * kLevelsPerTier;
    if (tier == kTopTier) return first;
    return first + (Experience() - expTiers[tier]) * kLevelsPerTier / (expTiers[tier + 1] - expTiers[tier]);
}

void ZedozevoviController::HandleKilledEnemy(PlayerController*, HealthHaver* killedEnemy) {
    constexpr int kMost = 10'000'000;
    constexpr float kHealthPerPoint = 10;
    // Gains stop once the total has passed this, which keeps it far from overflowing.
    if (Experience() > kMost) return;
    float health = killedEnemy ? killedEnemy->GetMaxHealth() : 0;
    // Rounded up and at least 1: a maximum health of 25 gives 3 points, and an unknown enemy gives
    // 1.
    Experience() += std::max(1, Mathf::CeilToInt(health / kHealthPerPoint));
}

// --- The gun ---

void ZedozevoviController::WhenCreated() {
    m_gun = GetComponent<Gun>();
    if (idleVFX) idleVFX->gameObject()->SetActive(false);
}

// Moves the kill listener from the old owner to the new one. The early return matters because this
// is called each frame and would otherwise subscribe over and over; null just lets go.
void ZedozevoviController::SetOwner(PlayerController* player) {
    if (m_player == player) return;
    if (m_player) m_player->OnKilledEnemyContext.Remove<&ZedozevoviController::HandleKilledEnemy>(this);
    m_player = player;
    if (m_player) m_player->OnKilledEnemyContext.Add<&ZedozevoviController::HandleKilledEnemy>(this);
}

void ZedozevoviController::EachFrame() {
    SetOwner(As<PlayerController>(m_gun->CurrentOwner()));
    int tier = GetCurrentTier();
    if (tier != m_currentTier) ChangeToTier(tier);
    if (tier == kTopTier && GameManager::Options()->m_shaderQuality == GameOptions::GenericHighMedLowOption::HIGH)
        EmitSparks();
    if (idleVFX && idleVFX->gameObject()->IsActive() && m_gun->GetSprite()) GunIdleVFX::Follow(*m_gun, *idleVFX);
}

void ZedozevoviController::ChangeToTier(int tier) {
    // Stored before the check, so a tier without an entry is not tried again each frame.
    m_currentTier = tier;
    if (tier >= std::ssize(tiers)) return;
    m_gun->CeaseAttack();
    if (auto* form = As<Gun>(PickupObjectDatabase::GetById(tiers[tier].GunID))) m_gun->TransformToTargetGun(form);
    if (!idleVFX) return;
    const std::string& clip = tiers[tier].IdleVFX;
    // A tier without a clip hides the effect of the tier before. Otherwise the object is switched
    // on before its clip is played.
    idleVFX->gameObject()->SetActive(!clip.empty());
    if (!clip.empty()) idleVFX->Play(clip);
}

void ZedozevoviController::EmitSparks() {
    constexpr float kPerSecond = 30, kAllAround = 360, kMagnitude = 4, kLifetime = 0.5f;
    // Gathers fractions of sparks, so the rate doesn't depend on the frame rate. Frames of 0.02
    // seconds add 0.6 each: the first gives none, the second reaches 1.2, gives one and keeps 0.2.
    m_sparkTimer += OrvikTime::DeltaTime() * kPerSecond;
    int count = Mathf::FloorToInt(m_sparkTimer);
    if (count <= 0) return;
    m_sparkTimer -= static_cast<float>(count);
    GlobalSparksDoer::DoRadialParticleBurst(count, m_gun->PrimaryHandAttachPoint()->Position(),
                                            m_gun->barrelOffset->Position(), kAllAround, kMagnitude, kMagnitude, {},
                                            kLifetime, Color::White(), GlobalSparksDoer::SparksType::DARK_MAGICKS);
}

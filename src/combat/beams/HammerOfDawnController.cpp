/*
 * Moves a column of light after the player's aim and burns the ground where it stands. AssignOwner
 * ties it to a player and a projectile, and from then on each frame either tracks and burns or,
 * once one of the two is gone, begins the end. Two static collections are shared by all hammers: a
 * map from projectile to hammer, which allows one for each, and a list that spreads several
 * hammers around the aim. Forget takes a hammer out of both, at the latest when it is destroyed.
 */
#include "combat/beams/HammerOfDawnController.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "input/AimDevice.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/AimedPlace.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "view/camera/CameraController.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/explosions/Exploder.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(HammerOfDawnController, OrvikBehaviour, BeamSections, BurstSprite, SectionStartAnimation, SectionAnimation,
      SectionEndAnimation, CapAnimation, CapEndAnimation, TrackingSpeed, InitialDamage, DamagePerSecond, OverlapRadius,
      DamageRadius, RotationSpeed, FireGoop, FireGoopRadius);

// --- Its projectile ---

void HammerOfDawnController::AssignOwner(PlayerController* p, Projectile* beam) {
    // Has to run before the hammer starts, because the first blow already uses the scale and the
    // owner set here.
    m_owner = p;
    m_projectile = beam;
    if (beam && m_projectileHammerMap.Contains(beam)) {
        Audio::Post("Play_WPN_zuvizuvori_charge_01", gameObject());
        Ref<HammerOfDawnController> former = m_projectileHammerMap[beam];
        // The former hammer goes before this one is entered, so it has left the list and the
        // circle is not divided for both.
        if (former) former->Dispose();
        m_projectileHammerMap.Remove(beam);
    }
    if (beam) m_projectileHammerMap[beam] = this;
    if (p) InputScale = p->BulletScaleModifier();
    TakeLooks(beam);
    m_extantHammers.emplace_back(this);
}

// As wide and of the colour as the owner's bullets.
void HammerOfDawnController::TakeLooks(const Projectile* beam) {
    std::optional<Color> tint;
    const Renderer* shown = beam && beam->sprite() ? beam->sprite()->GetComponent<Renderer>() : nullptr;
    if (shown && shown->SharedMaterial() && shown->SharedMaterial()->HasProperty("_OverrideColor")) {
        constexpr float kVisible = 0.1f;
        tint = shown->SharedMaterial()->GetColor("_OverrideColor");
        // A tint that is visible at all becomes opaque: an alpha of 0.3 turns into 1, while 0.05
        // stays.
        if (tint->a > kVisible) tint->a = 1;
    }
    // Without a tint, a scale of 1 or less leaves the sprites alone.
    if (InputScale <= 1 && !tint) return;
    for (spkBaseSprite* part : gameObject()->GetComponentsInChildren<spkBaseSprite>(true)) {
        // Only the width grows; the column keeps its height.
        part->SetScale({InputScale, 1, 1});
        if (!tint) continue;
        part->SetUsesOverrideMaterial(true);
        if (Material* material = part->GetComponent<Renderer>()->OwnMaterial())
            material->SetColor("_OverrideColor", *tint);
    }
}

bool HammerOfDawnController::HasExtantHammer(Projectile* p) {
    if (!p || !m_projectileHammerMap.Contains(p)) return false;
    // An entry can outlast its hammer, so a dead one is removed on the way. A hammer that is
    // playing its end has already left the map and no longer counts.
    if (m_projectileHammerMap[p]) return true;
    m_projectileHammerMap.Remove(p);
    return false;
}

// --- Its life ---

void HammerOfDawnController::WhenStarted() {
    for (spkBaseSprite* section : BeamSections) {
        spkSpriteAnimator* animator = section->spriteAnimator();
        if (!animator) continue;
        // The column may stand outside the view, and its animations have to go on there.
        animator->alwaysUpdateOffscreen = true;
        animator->Play(SectionStartAnimation);
        animator->QueueAnimation(SectionAnimation);
        HeldSound::Begin(this, "Play_WPN_zuvizuvori_loop_01");
        HeldSound::Begin(this, "Play_State_Volume_Lower_01");
    }
    spriteAnimator()->alwaysUpdateOffscreen = true;
    BurstSprite->UpdateZDepth();
    // The cap stays hidden until the burst is over; EachFrameLate shows it.
    sprite()->renderer()->SetEnabled(false);
    // With a pad the aim wanders from where the hammer appeared.
    m_currentAimPoint = transform()->Position();
    Exploder::DoRadialDamage(InitialDamage, transform()->Position(), ModifiedDamageRadius(), false, true);
    Exploder::DoRadialMajorBreakableDamage(InitialDamage, transform()->Position(), ModifiedDamageRadius(), m_owner);
}

void HammerOfDawnController::EachFrame() {
    if (!m_hasDisposed) {
        // An inactive projectile counts as gone, just like a destroyed one.
        if (m_owner && m_projectile && m_projectile->gameObject()->IsActive())
            Track();
        else
            Dispose();
    }
    // Done after the move, and also during the end, when the sprites are still seen.
    sprite()->UpdateZDepth();
    for (spkBaseSprite* section : BeamSections) section->UpdateZDepth();
    BurstSprite->UpdateZDepth();
}

void HammerOfDawnController::EachFrameLate() {
    // After disposal the cap plays its end animation, which must not be replaced here.
    if (m_hasDisposed || BurstSprite->renderer()->IsEnabled()) return;
    sprite()->renderer()->SetEnabled(true);
    spriteAnimator()->Play(CapAnimation);
}

void HammerOfDawnController::Track() {
    constexpr float kTimeToFullSpeed = 3, kOffScreen = 15;
    m_lifeElapsed += OrvikTime::DeltaTime();
    const OrvikInput* input = OrvikInput::GetInstanceForPlayer(m_owner->PlayerIDX);
    // Other devices name a place directly. A pad only pushes the aim point along, at the speed of
    // the frame before and however far the stick is tilted.
    if (!AimDevice::IsPad(*input))
        m_currentAimPoint = PlaceAimedAt(*m_owner);
    else
        m_currentAimPoint +=
            input->ActiveActions()->Aim.Value().Normalized() * (m_currentTrackingSpeed * OrvikTime::DeltaTime());
    // Full speed is reached after 3 seconds; with a TrackingSpeed of 5, the hammer makes 2.5 units
    // a second after 1.5.
    m_currentTrackingSpeed = TrackingSpeed * Mathf::Clamp01(m_lifeElapsed / kTimeToFullSpeed);
    const Vector2 position = transform()->Position();
    Vector2 moved =
        position + (ChaseTarget() - position).Normalized() * (m_currentTrackingSpeed * OrvikTime::DeltaTime());
    if (const CameraController* camera = GameManager::Instance()->MainCameraController()) {
        constexpr Vector2 kMargin(kOffScreen, kOffScreen);
        // The hammer may leave the view by 15 units at most, so it can always be brought back
        // soon.
        moved = Clamp(moved, camera->MinVisiblePoint() - kMargin, camera->MaxVisiblePoint() + kMargin);
    }
    transform()->SetPosition(ToVector3ZisY(moved));
    // Burns where the hammer stood at the beginning of the frame, not where it has just gone.
    Burn(position);
}

Vector2 HammerOfDawnController::ChaseTarget() const {
    if (m_extantHammers.size() <= 1) return m_currentAimPoint;
    auto place = std::ranges::find_if(m_extantHammers, [this](const auto& hammer) { return hammer == this; });
    // Three hammers stand at 0, 120 and 240 degrees, and at a RotationSpeed of 60 the circle turns
    // once in 6 seconds. When one leaves, the places are dealt out anew and the rest close the
    // gap. Hammers of other players count too.
    float angle =
        360.0f / static_cast<float>(m_extantHammers.size()) * static_cast<float>(place - m_extantHammers.begin()) +
        Mathf::Repeat(Time::GameTime() * RotationSpeed, 360);
    return m_currentAimPoint + Rotate(Vector2::Up(), angle) * OverlapRadius;
}

void HammerOfDawnController::Burn(Vector2 position) {
    // A share for this frame: 20 a second at 60 frames makes about 0.33.
    float damage = DamagePerSecond * OrvikTime::DeltaTime();
    Exploder::DoRadialDamage(damage, position, ModifiedDamageRadius(), false, true);
    Exploder::DoRadialMajorBreakableDamage(damage, position, ModifiedDamageRadius(), m_owner);
    ApplyBeamTickToEnemiesInRadius(position);
    EmitEmbers();
    if (FireGoop)
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(FireGoop)->AddGoopCircle(
            position, InputScale * FireGoopRadius, -1, true);
}

void HammerOfDawnController::ApplyBeamTickToEnemiesInRadius(Vector2 position) {
    const RoomHandler* room = GetAbsoluteRoom(position);
    // Outside of any room there are no enemies to look through.
    if (!room) return;
    for (AIActor* enemy : room->GetActiveEnemies(RoomHandler::ActiveEnemyType::All))
        if (enemy && enemy->specRigidbody() && enemy->healthHaver() &&
            Vector2::Distance(enemy->CenterPosition(), position) < ModifiedDamageRadius())
            m_owner->DoPostProcessBeamTick(nullptr, enemy->specRigidbody(), 1);
}

void HammerOfDawnController::EmitEmbers() {
    using enum GameOptionsGenericHighMedLowOption;
    const GameOptionsGenericHighMedLowOption quality = GameManager::Options()->m_shaderQuality;
    if (quality != HIGH && quality != MEDIUM) return;
    // The fraction is carried over to the next frame. At 125 a second and 60 frames, about 2.08
    // come together, 2 are emitted and 0.08 stays; without this, the rate would depend on the
    // frame rate.
    m_particleCounter += (quality == HIGH ? 125 : 50) * OrvikTime::DeltaTime();
    if (m_particleCounter <= 1) return;
    int count = Mathf::FloorToInt(m_particleCounter);
    m_particleCounter -= static_cast<float>(count);
    GlobalSparksDoer::DoRadialParticleBurst(count, sprite()->WorldBottomLeft(), sprite()->WorldTopRight(), 30, 2, 1, {},
                                            {}, {}, GlobalSparksDoer::SparksType::EMBERS_SWIRLING);
}

// --- Its end ---

void HammerOfDawnController::Dispose() {
    // Both the hammer itself and its successor can call this; only the first call does anything.
    if (std::exchange(m_hasDisposed, true)) return;
    // The burst may still be hiding the cap, whose end animation is to be seen.
    sprite()->renderer()->SetEnabled(true);
    // Has to come before the projectile is cleared, since that is the key in the map.
    Forget();
    m_owner = nullptr;
    m_projectile = nullptr;
    // Only new particles stop; those already out may fade.
    if (auto* particles = gameObject()->GetComponentInChildren<ParticleSystem>()) particles->emits = false;
    for (spkBaseSprite* section : BeamSections)
        if (section->spriteAnimator()) section->spriteAnimator()->Play(SectionEndAnimation);
    spriteAnimator()->PlayAndDestroyObject(CapEndAnimation);
    gameObject()->Destroy(1);
    HeldSound::End(this, "Play_WPN_zuvizuvori_loop_01", "Stop_WPN_gun_loop_01");
    HeldSound::End(this, "Play_State_Volume_Lower_01", "Stop_State_Volume_Lower_01");
}

void HammerOfDawnController::Forget() {
    // Dead entries go as well, as they would take up places on the circle.
    std::erase_if(m_extantHammers, [this](const auto& hammer) { return !hammer || hammer == this; });
    Object* projectile = m_projectile.Identity();
    // The entry is removed only if it is still this hammer's own, for a successor may have taken
    // it over.
    if (projectile && m_projectileHammerMap.Contains(m_projectile) && m_projectileHammerMap[m_projectile] == this)
        m_projectileHammerMap.Remove(m_projectile);
}

void HammerOfDawnController::WhenDestroyed() {
    // Covers a hammer destroyed without Dispose. After Dispose the projectile is already cleared,
    // and only the list is gone through again.
    Forget();
    OrvikBehaviour::WhenDestroyed();
}

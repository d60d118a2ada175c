/*
 * Measures a gun by stands: one distance, one side of the hero, twenty numbered shots. Shoot runs
 * every frame and places the target, moves it, aims, pulls the trigger and closes the stand when
 * the shots have landed or time is up. The handlers hooked up in the first stand number the shots
 * and collect the numbers that hit. EndStand turns these into a count and moves on through the
 * sides, then the distances, then from standing to walking.
 */
#include "playtest/PlaytestRange.h"

#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "engine/input/Input.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestPad.h"
#include "playtest/ScreenEnemies.h"

CLASS(PlaytestRange, Object);

static constexpr std::array kDistances = {2, 4, 6, 8};  // tiles
static constexpr int kSides = 8, kShots = 20;
static constexpr int kSettled = 30;  // frames until the crosshair lies on him

static float DistanceOf(int index) { return static_cast<float>(kDistances[static_cast<size_t>(index)]); }
// Side 1 lies at 45 degrees, side 2 at 90.
static Vector2 WayTo(int side) { return OrvikMathCollege::DegreesToVector(360.0f / kSides * static_cast<float>(side)); }

bool PlaytestRange::Shoot(const PlaytestSight& sight, PlaytestPad& pad) {
    constexpr int kLongest = 3000;
    // Without an enemy or a gun it waits, and the stand's frames don't go on.
    if (sight.enemies.empty() || !sight.hero->CurrentGun()) return true;
    AIActor& target = *sight.enemies[0];
    if (m_frame++ == 0) BeginStand(sight, target);
    Stroll(sight, target);
    Aim(sight, target, pad);
    m_gun->GainAmmo(m_gun->AdjustedMaxAmmo());  // some change as they run dry
    const bool hasFired = m_shots >= kShots;
    Pull(pad, m_frame > kSettled && !hasFired);
    // The limit ends a stand even when the gun doesn't get through its twenty shots.
    if ((hasFired && AreShotsOver()) || m_frame > kLongest) EndStand();
    // The distance runs past its end for good only in the walking round, since EndStand sets it
    // back to 0 after the standing one.
    return !m_stand.walks || m_stand.distance < std::ssize(kDistances);
}

void PlaytestRange::BeginStand(const PlaytestSight& sight, AIActor& target) {
    PlayerController& hero = *sight.hero;
    // Once for the whole measurement: hooked up again at each stand, the handlers would count a
    // shot several times.
    if (!m_gun) {
        m_gun = hero.CurrentGun();
        m_gun->PostProcessProjectile.Add<&PlaytestRange::HandleShot>(this);
        if (m_gun->IsHeroSword) target.healthHaver()->OnHealthChanged.Add<&PlaytestRange::HandleSlash>(this);
        hero.knockbackDoer()->SetImmobile(true, "range");
        target.knockbackDoer()->SetImmobile(true, "range");
        target.healthHaver()->minimumHealth = 1;
    }
    const Vector2 place = hero.CenterPosition() + WayTo(m_stand.side) * DistanceOf(m_stand.distance);
    target.transform()->SetPosition(target.transform()->Position() + Vector3(place - target.CenterPosition()));
    target.specRigidbody()->Reinitialize();
    target.BehaviorVelocity = {};
}

void PlaytestRange::Stroll(const PlaytestSight& sight, AIActor& target) const {
    constexpr float kSpeed = 2.5f, kReach = 0.5f;
    if (!m_stand.walks) return;
    // Two sides on is a quarter turn, so who stands in the east walks north and south.
    const Vector2 across = WayTo(m_stand.side + kSides / 4);
    const float offset = Vector2::Dot(target.CenterPosition() - sight.hero->CenterPosition(), across);
    // He turns at half the distance, at 4 tiles that is 2 to either side, and sets out when he has
    // no speed yet, as at the start of a stand.
    if (std::abs(offset) > kReach * DistanceOf(m_stand.distance) || target.BehaviorVelocity == Vector2())
        target.BehaviorVelocity = across * (offset > 0 ? -kSpeed : kSpeed);
}

// With the mouse he aims ahead of who walks, as one learns to.
void PlaytestRange::Aim(const PlaytestSight& sight, const AIActor& target, PlaytestPad& pad) const {
    const Vector2 way = target.CenterPosition() - sight.hero->CenterPosition();
    if (!m_hasMouse) return pad.Aim(way.Normalized());
    const Projectile* shot = m_gun->DefaultModule()->GetCurrentProjectile();
    // At 8 tiles and a speed of 20 the flight takes 0.4 seconds, in which he walks 1 tile at 2.5.
    // A shot without speed is aimed at where he is now.
    const float flightTime = shot && shot->baseData.speed > 0 ? way.Magnitude() / shot->baseData.speed : 0;
    InputFeed::MoveMouse(ScreenEnemies::PlaceOnScreen(target.CenterPosition() + target.BehaviorVelocity * flightTime));
}

void PlaytestRange::Pull(PlaytestPad& pad, bool isPulled) const {
    // The mouse button is told of its release, too; the pad hears only of a pull.
    if (m_hasMouse)
        InputFeed::MouseButton(0, isPulled);
    else if (isPulled)
        pad.Hold(InputControlType::RightBumper);
}

bool PlaytestRange::AreShotsOver() const {
    constexpr int kSlash = 20, kLongestFlight = 180;
    const int age = PlaytestClock::Now() - m_lastShot;
    const bool isFlying =
        std::ranges::any_of(m_flying, [](const auto& shot) { return shot.first && shot.first->IsActive(); });
    // A slash has 20 frames to take effect. Shots still in the air are waited for, but not beyond
    // 180 frames after the last one.
    return age > kSlash && (!isFlying || age > kLongestFlight);
}

void PlaytestRange::EndStand() {
    // The set holds numbers of shots, so several hits by one burst count once.
    m_row += Format(" {0}", m_hits.size());
    m_hits.clear();
    m_flying.clear();
    m_frame = m_shots = 0;
    if (++m_stand.side < kSides) return;
    Log::Message("Playtest: range: {0} tiles, he {1}, hits of {2} from the east round by the north:{3}",
                 DistanceOf(m_stand.distance), m_stand.walks ? "walks" : "stands", kShots, m_row);
    m_row.clear();
    m_stand.side = 0;
    if (++m_stand.distance == std::ssize(kDistances) && !m_stand.walks) m_stand = {.walks = true};
}

void PlaytestRange::HandleShot(Projectile* shot) {
    // Projectiles of the same frame share one number; the first of them raises it.
    if (std::exchange(m_lastShot, PlaytestClock::Now()) != PlaytestClock::Now()) ++m_shots;
    if (m_shots > kShots) return;  // the rest of a burst
    m_flying.emplace_back(shot, m_shots);
    shot->OnHitEnemy.Add<&PlaytestRange::HandleHit>(this);
}

void PlaytestRange::HandleHit(Projectile* shot, SpeculativeRigidbody*, bool) {
    for (const auto& [flying, number] : m_flying)
        if (flying == shot) m_hits.insert(number);
}

// A slash has no projectile to look up, so the hit goes to the latest number.
void PlaytestRange::HandleSlash(float, float) { m_hits.insert(m_shots); }

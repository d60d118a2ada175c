/*
 * Runs an attack in which the room goes dark, the skull vanishes, shots come from points on a
 * circle, and the skull returns. ContinuousUpdate drives m_state from Fading through OutAnim and
 * Firing to Unfading, each change made by a UseSkill step that also tells the other peer. m_timer,
 * run down in Upkeep, is shared by the phases that last a set time, so a step into such a phase
 * must set both state and timer. EndContinuousUpdate puts back health, looks, body, powder and
 * light, whichever phase was reached.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "ai/ChangingLooks.h"
#include "ai/LongAttack.h"
#include "bosses/priest/MergoPoints.h"
#include "bosses/skull/SkullPowder.h"
#include "bulletscript/BulletScriptSource.h"
#include "combat/shots/Projectile.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"

ENUM(DorezAzuvuvUzavaMergoBehaviorState, Idle = 0, Fading = 1, OutAnim = 2, Firing = 3, Unfading = 4, InAnim = 5);

// The skull dissolves into powder that fills the dark room, and strikes from all sides.
class DorezAzuvuvUzavaMergoBehavior : public LongAttack {
public:
    using State = DorezAzuvuvUzavaMergoBehaviorState;

    BulletScriptSelector shootBulletScript;
    BulletScriptSelector changeBulletScript;  // from the skull, as it dissolves and when it is whole again
    float darknessFadeTime = 1;
    float darknessAmount = 0.3f;
    float playerLightAmount = 0.5f;
    float fireTime = 8;
    float fireMainMidTime = 0.8f;  // between two strikes
    float fireMainDist = 16;
    float fireMainDistVariance = 3;
    std::string teleportOutAnim;
    std::string teleportInAnim;
    Ref<ParticleSystem> roomParticleSystem;

    void Start() override {
        BasicAttackBehavior::Start();
        m_powder = SkullPowder::Of(*m_aiActor);
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_timer);
    }

    void BeginAttack() override { UseSkill(); }

    ContinuousBehaviorResult ContinuousUpdate() override {
        UpdateRoomParticles();
        if (m_state == State::Fading && m_timer <= 0) {
            UseSkill2();
            ShootChange();
        } else if (m_state == State::OutAnim && !m_aiAnimator->IsPlaying(teleportOutAnim)) {
            UseSkill3();
        } else if (m_state == State::Firing) {
            // The end of the phase is tested first, so no strike falls in the update that ends it.
            m_timer <= 0 ? UseSkill4() : UpdateShots();
        } else if (m_state == State::Unfading && !m_aiAnimator->IsPlaying(teleportInAnim)) {
            // The disabled body marks that the skull isn't whole yet: UseSkill2 turned it off and
            // UseSkill5 turns it on, so this block runs once. The end then waits for the timer
            // too: a 1.5 second animation with a 1 second fade ends at about 1.5, a shorter one at
            // 1.
            if (!m_aiActor->specRigidbody()->IsEnabled()) {
                UseSkill5();
                ShootChange();
            }
            if (m_timer <= 0) return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        RemoveCannonBalls();
        // Undoes the floor of 1 from UseSkill, which kept the skull from dying in the middle of
        // the attack.
        m_aiActor->healthHaver()->minimumHealth = 0;
        m_aiAnimator->EndAnimationIf(teleportInAnim);
        m_aiAnimator->EndAnimationIf(teleportOutAnim);
        ShowSkull(true);
        // Matters for an attack cut short before UseSkill5, when the body and the powder would
        // otherwise stay off.
        Reform();
        BringLight();
        m_state = State::Idle;
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void OnActorPreDeath() override {
        if (m_state == State::Fading || m_state == State::Firing) BringLight();
        BasicAttackBehavior::OnActorPreDeath();
    }

    bool IsOverridable() const override { return false; }

    // --- The steps that the other peer repeats by their names ---

    // Darkness falls.
    void UseSkill() {
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::UseSkill>();
        m_shadow.Find(*m_aiActor);
        m_state = State::Fading;
        m_aiActor->healthHaver()->minimumHealth = 1;
        m_timer = darknessFadeTime;
        m_aiActor->parentRoom->BecomeTerrifyingDarkRoom(darknessFadeTime, darknessAmount, playerLightAmount,
                                                        "Play_ENM_darken_world_01");
        m_powder.SetEmits(false);
        m_aiActor->ClearPath();
        m_aiActor->knockbackDoer()->SetImmobile(true, "CrosshairBehavior");
    }

    // The skull dissolves.
    void UseSkill2() {
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::UseSkill2>();
        m_state = State::OutAnim;
        m_aiAnimator->PlayUntilCancelled(teleportOutAnim);
        // With its body off the skull can't be struck while it is away, and ContinuousUpdate reads
        // the same switch later.
        m_aiActor->specRigidbody()->SetEnabled(false);
    }

    // It is gone.
    void UseSkill3() {
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::UseSkill3>();
        m_state = State::Firing;
        m_timer = fireTime;
        // The first strike comes after one full interval: with 8 seconds and 0.8 between, strikes
        // fall at about 0.8, 1.6 and so on to 7.2.
        m_mainShotTimer = fireMainMidTime;
        ShowSkull(false);
    }

    void ShootBulletScript() {
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::ShootBulletScript>();
        const std::optional<Vector2> place =
            MergoPoints::OnCircle(*m_aiActor->parentRoom, fireMainDist, fireMainDistVariance);
        // Without a place on the circle the strike is dropped. The source is made at the first
        // strike that has one, and used again after that.
        if (!place) return;
        if (!m_shootBulletSource) m_shootBulletSource = MergoPoints::CreateSource("Mergo shoot point");
        MergoPoints::Shoot(*m_shootBulletSource, *place, 0, m_aiActor->bulletBank(), shootBulletScript);
    }

    void ShootChange() {
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::ShootChange>();
        if (!changeBulletScript.IsNull()) SpawnManager::SpawnBulletScript(m_aiActor, changeBulletScript);
    }

    // The light returns, and the skull elsewhere.
    void UseSkill4() {
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::UseSkill4>();
        m_state = State::Unfading;
        // The host alone picks the place; a peer choosing for itself could put the skull somewhere
        // else.
        if (!RepeatsHost()) m_aiActor->TeleportSomewhere(IntVector2(5, 5));
        m_timer = darknessFadeTime;
        BringLight();
        ShowSkull(true);
        m_aiAnimator->PlayUntilFinished(teleportInAnim);
    }

    void UseSkill5() {
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::UseSkill5>();
        Reform();
    }

    // Powder, first in a ring that widens, then everywhere.
    void UseSkill11() {
        constexpr float kParticlesPerSecond = 200, kMaxRadius = 15, kRingWidth = 2;
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::UseSkill11>();
        // UpdateRoomParticles calls this while more than half of the fade is left. With a fade of
        // 1 second the radius is 0 at the start, 7.5 after a quarter second and 15 after half, and
        // powder falls in the outer 2 units.
        const float radius = (1 - m_timer / darknessFadeTime) * 2 * kMaxRadius;
        Spread(kParticlesPerSecond, [&] {
            return Vector2(roomParticleSystem->transform()->Position()) +
                   OrvikMathCollege::DegreesToVector(static_cast<float>(Random::Range(0, 360)),
                                                     Random::Range(radius - kRingWidth, radius));
        });
    }
    void UseSkill12() {
        constexpr float kParticlesPerSecond = 840;
        TellPeer<&DorezAzuvuvUzavaMergoBehavior::UseSkill12>();
        const CellArea& area = *m_aiActor->parentRoom->area;
        Spread(kParticlesPerSecond,
               [&] { return OrvikUtility::RandomVector2(area.UnitBottomLeft(), area.UnitTopRight(), {0.5f, 0.5f}); });
    }

private:
    void UpdateShots() {
        m_mainShotTimer -= m_deltaTime;
        if (m_mainShotTimer >= 0) return;
        ShootBulletScript();
        // Adding keeps the overshoot: a timer at -0.05 goes to 0.75, so late frames don't slow the
        // rhythm. One update gives one strike at most.
        m_mainShotTimer += fireMainMidTime;
    }

    void UpdateRoomParticles() {
        if (m_state == State::Idle || m_state == State::Unfading) return;
        // The ring takes the first half of the fade, and the whole room is filled from then until
        // the skull returns.
        m_timer > darknessFadeTime / 2 && m_state == State::Fading ? UseSkill11() : UseSkill12();
    }

    template <class Place>
    void Spread(float particlesPerSecond, Place place) const {
        if (!roomParticleSystem) return;
        // Rounded for each frame: at 0.016 seconds, 200 a second gives 3 particles and 840 gives
        // 13.
        const int count = Mathf::RoundToInt(m_aiActor->LocalDeltaTime() * particlesPerSecond);
        for (int i = 0; i < count; ++i) {
            Particle particle = roomParticleSystem->NewParticle();
            const Vector2 start = place();
            // z takes the value of y, so a particle's depth goes with its height in the room.
            particle.position = Vector3(start.x, start.y, start.y);
            const ParticleRange speed = roomParticleSystem->startSpeed;
            particle.velocity = OrvikMathCollege::DegreesToVector(static_cast<float>(Random::Range(0, 360)),
                                                                  Random::Range(speed.min, speed.max));
            roomParticleSystem->Emit(particle);
        }
    }

    // The powder in the room hangs on the skull, but is to be seen all the same.
    void ShowSkull(bool value) const {
        m_shadow.SetVisible(value);
        m_aiActor->ToggleRenderers(value);
        if (roomParticleSystem) roomParticleSystem->GetComponent<Renderer>()->SetEnabled(true);
    }

    void Reform() const {
        m_aiActor->specRigidbody()->SetEnabled(true);
        m_powder.SetEmits(true);
    }

    void BringLight() const {
        m_aiActor->parentRoom->EndTerrifyingDarkRoom(1, darknessAmount, playerLightAmount, "Play_ENM_lighten_world_01");
    }

    static void RemoveCannonBalls() {
        // Goes over a copy, because DieInAir may take the projectile out of the shared list during
        // the loop.
        for (Projectile* projectile : std::vector(StaticReferenceManager::AllProjectiles())) {
            std::string name = projectile->gameObject()->Name();
            // Lower case makes the search below ignore case. tolower needs the unsigned type, as a
            // negative char is out of its range.
            std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
            // Both tests must hold, so shots whose owner isn't an AIActor stay.
            if (Is<AIActor>(projectile->Owner()) && name.find("cannon") != std::string::npos) projectile->DieInAir();
        }
    }

    State m_state = State::Idle;
    ActorShadow m_shadow;
    SkullPowder m_powder;
    float m_timer = 0, m_mainShotTimer = 0;
    Ref<BulletScriptSource> m_shootBulletSource;
};
CLASS(DorezAzuvuvUzavaMergoBehavior, LongAttack, shootBulletScript, changeBulletScript, darknessFadeTime,
      darknessAmount, playerLightAmount, fireTime, fireMainMidTime, fireMainDist, fireMainDistVariance, teleportOutAnim,
      teleportInAnim, roomParticleSystem);

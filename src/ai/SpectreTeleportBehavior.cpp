/*
 * Runs an attack as a chain of states: the creature vanishes, appears with its copies in a ring
 * around the target, fires, vanishes again and returns alone to a place in its room.
 * ContinuousUpdate decides when a state is over, and SetState then runs the closing steps of the
 * old state and the opening steps of the new one. Each step also tells the other peer, so the
 * steps themselves keep m_state right there. They work on m_allSpectres, which must be gathered
 * first, with the creature at index 0 and the copies behind it.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIBulletBank.h"
#include "actors/AIShooter.h"
#include "actors/HealthHaver.h"
#include "ai/Footprint.h"
#include "ai/TeleportBehavior.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Random.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "render/SpriteOutlineManager.h"
#include "run/GameManager.h"

ENUM(SpectreTeleportBehaviorTeleportState, None = 0, TeleportOut = 1, Gone1 = 2, HauntIn = 3, Haunt = 4, HauntOut = 5,
     Gone2 = 6, TeleportIn = 7);

// Vanishes, haunts its target in a ring of copies of itself, and comes back alone.
class SpectreTeleportBehavior : public BasicAttackBehavior {
public:
    using ShadowSupport = TeleportBehaviorShadowSupport;
    using TeleportState = SpectreTeleportBehaviorTeleportState;

    bool AttackableDuringAnimation = false;
    bool AvoidWalls = false;
    float GoneTime = 1;
    float HauntTime = 1;
    float HauntDistance = 5;
    std::vector<Ref<AIAnimator>> HauntCopies;  // parts of the creature, which share its health
    Ref<GameObject> ShootPoint;
    BulletScriptSelector hauntBulletScript;
    std::string teleportOutAnim = "teleport_out";
    std::string teleportInAttackAnim = "teleport_in";
    std::string teleportOutAttackAnim = "teleport_out";
    std::string teleportInAnim = "teleport_in";
    bool teleportRequiresTransparency = false;
    ShadowSupport shadowSupport = ShadowSupport::None;
    std::string shadowOutAnim;
    std::string shadowInAnim;

    bool IsOverridable() const override { return false; }

    void Start() override {
        BasicAttackBehavior::Start();
        // Moving the ring after the physics step, and not in ContinuousUpdate, keeps it at the
        // target's newest position. LetGo must take the handler off before this object is gone.
        PhysicsEngine::Instance()->OnPostRigidbodyMovement.Add<&SpectreTeleportBehavior::FollowTarget>(this);
        for (AIAnimator* copy : HauntCopies) {
            copy->SetAiActor(m_aiActor);
            copy->SetHealthHaver(m_aiActor->healthHaver());
        }
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_timer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        // Gathered once, even before the attack is ready, because every later step loops over the
        // list. It holds the creature itself even without copies, so it is not empty again.
        if (m_allSpectres.empty()) UseSkill();
        // The ring is built around the target, so the attack does not begin without one.
        if (!IsReady() || !m_aiActor->TargetRigidbody()) return BehaviorResult::Continue;
        SetState(TeleportState::TeleportOut);
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        BasicAttackBehavior::ContinuousUpdate();
        switch (m_state) {
            case TeleportState::None: break;
            case TeleportState::TeleportOut:
                FadeShadowSupport1();
                // A GoneTime of 0 leaves out the pause and StateGone1 with it, and the ring forms
                // as soon as the animation is over.
                if (!m_aiAnimator->IsPlaying(teleportOutAnim))
                    SetState(GoneTime > 0 ? TeleportState::Gone1 : TeleportState::HauntIn);
                break;
            case TeleportState::Gone1:
                if (m_timer <= 0) SetState(TeleportState::HauntIn);
                break;
            case TeleportState::HauntIn:
                FadeShadowSupport2();
                ToggleGunAndHandRenderers();
                if (!m_aiAnimator->IsPlaying(teleportInAttackAnim)) SetState(TeleportState::Haunt);
                break;
            case TeleportState::Haunt:
                if (m_timer <= 0) SetState(TeleportState::HauntOut);
                break;
            case TeleportState::HauntOut:
                FadeShadowSupport1();
                if (!m_aiAnimator->IsPlaying(teleportOutAttackAnim))
                    SetState(GoneTime > 0 ? TeleportState::Gone2 : TeleportState::TeleportIn);
                break;
            case TeleportState::Gone2:
                if (m_timer <= 0) SetState(TeleportState::TeleportIn);
                break;
            case TeleportState::TeleportIn:
                FadeShadowSupport1();
                ToggleGunAndHandRenderers();
                if (m_aiAnimator->IsPlaying(teleportInAnim)) break;
                // Runs the closing steps of TeleportIn and leaves m_state at None, so
                // EndContinuousUpdate finds nothing to break off.
                SetState(TeleportState::None);
                return ContinuousBehaviorResult::Finished;
        }
        return ContinuousBehaviorResult::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // A state other than None means that the attack was cut short. A dead creature is not
        // brought back, since its copies are to play the death that OnActorPreDeath gives them.
        if (m_state != TeleportState::None && m_aiActor->healthHaver()->IsAlive()) BreakOff();
        m_updateEveryFrame = false;
        UpdateCooldowns();
    }

    void OnActorPreDeath() override {
        for (AIAnimator* copy : HauntCopies) copy->PlayUntilCancelled("die", true);
        // From here on the ring no longer follows the target, and the spectres die where they are.
        LetGo();
        BasicAttackBehavior::OnActorPreDeath();
    }

    // Whom the partner has killed may go without a word.
    void Destroy() override {
        LetGo();
        BasicAttackBehavior::Destroy();
    }

    // --- The steps of an attack that the other peer repeats by their names ---

    // Gathers the spectres, with a shadow for each.
    void UseSkill() {
        TellPeer<&SpectreTeleportBehavior::UseSkill>();
        m_allSpectres = {{m_aiAnimator, {}, {}}};
        m_allSpectres[0].shadow.Find(*m_aiActor);
        // If the creature has no shadow, its copies get none either.
        const spkBaseSprite* shadow = m_allSpectres[0].shadow.Sprite();
        for (AIAnimator* copy : HauntCopies)
            m_allSpectres.push_back({copy, ActorShadow(shadow ? CopyShadow(*shadow, *copy) : nullptr), {}});
    }

    // Begins to vanish.
    void UseSkill6() {
        TellPeer<&SpectreTeleportBehavior::UseSkill6>();
        // The other peer has only the steps to go by.
        if (m_state == TeleportState::None) m_state = TeleportState::TeleportOut;
        // Where the attack is decided, SetState has already stored the new state and neither test
        // holds. On the other peer None turns into TeleportOut and Haunt into HauntOut, and the
        // animation is chosen by the result.
        if (m_state == TeleportState::Haunt) m_state = TeleportState::HauntOut;
        const std::string& animation = m_state == TeleportState::TeleportOut ? teleportOutAnim : teleportOutAttackAnim;
        for (Spectre& spectre : m_allSpectres) {
            // After EndHauntOut the copies sleep until HauntIn, so the first vanishing passes them
            // over and the second takes the whole ring.
            if (!spectre.IsAwake()) continue;
            if (teleportRequiresTransparency) spectre.blendShader.Apply(*spectre.animator);
            spectre.animator->PlayUntilCancelled(animation, true);
            // The creature comes first in the list, so its new clip is already playing when the
            // length is asked for, and all shadows are timed by that clip.
            if (shadowSupport == ShadowSupport::Animate)
                spectre.shadow.Play(shadowOutAnim, m_aiAnimator->CurrentClipLength());
            if (!AttackableDuringAnimation) spectre.SetCollides(false);
        }
    }

    void ToggleGunAndHandRenderers() {
        TellPeer<&SpectreTeleportBehavior::ToggleGunAndHandRenderers>();
        ToggleGunOf(false);
    }

    void FadeShadowSupport1() {
        TellPeer<&SpectreTeleportBehavior::FadeShadowSupport1>();
        // The shadow fades against the clip: at a progress of 0.25 its alpha is 0.75.
        FadeShadows(1 - m_aiAnimator->CurrentClipProgress());
    }

    void FadeShadowSupport2() {
        TellPeer<&SpectreTeleportBehavior::FadeShadowSupport2>();
        FadeShadows(m_aiAnimator->CurrentClipProgress());
    }

    void StateGone1() {
        TellPeer<&SpectreTeleportBehavior::StateGone1>();
        // Serves both pauses, Gone1 and Gone2. Collisions go off here even with
        // AttackableDuringAnimation, which covers the animations but not the time unseen.
        m_timer = GoneTime;
        for (Spectre& spectre : m_allSpectres) {
            if (!spectre.IsAwake()) continue;
            spectre.SetCollides(false);
            spectre.animator->sprite()->renderer()->SetEnabled(false);
        }
    }

    // Closes the ring.
    void HauntIn() {
        TellPeer<&SpectreTeleportBehavior::HauntIn>();
        m_state = TeleportState::HauntIn;
        m_aiActor->IsCarriedOverPits.Hold(this);  // until he has come back
        m_hauntAngle = static_cast<float>(Random::Range(0, 360));
        // The transform need not lie in the middle of the hitbox. FormRing adds this difference to
        // each place, so that the hitbox's centre and not the transform lies on the ring; the
        // copies use the creature's offset as well.
        m_centerOffset = Vector2(m_aiActor->transform()->Position()) -
                         m_aiActor->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
        // Starts at 1 because the creature itself is awake. The copies must wake before
        // ShowSpectres, which passes over sleepers.
        for (size_t i = 1; i < m_allSpectres.size(); ++i) {
            m_allSpectres[i].animator->gameObject()->SetActive(true);
            m_allSpectres[i].animator->specRigidbody()->SetEnabled(true);
            if (teleportRequiresTransparency) m_allSpectres[i].blendShader.Apply(*m_allSpectres[i].animator);
        }
        FormRing();
        for (Spectre& spectre : m_allSpectres) spectre.animator->PlayUntilFinished(teleportInAttackAnim, true);
        // Comes after the animations have begun, because the shadows take their length from the
        // clip that is playing.
        ShowSpectres();
    }

    void StateHaunt() {
        constexpr float kDown = -90;
        TellPeer<&SpectreTeleportBehavior::StateHaunt>();
        m_state = TeleportState::Haunt;
        Fire();
        m_timer = HauntTime;
        for (Spectre& spectre : m_allSpectres) {
            spectre.SetCollides(true);
            // The ring is put in place around a moving target, so walls must not hold its members
            // back until EndHaunt.
            spectre.animator->specRigidbody()->CollideWithTileMap = false;
            spectre.animator->LockFacingDirection = true;
            spectre.animator->SetFacingDirection(kDown);
        }
    }

    void EndHaunt() {
        TellPeer<&SpectreTeleportBehavior::EndHaunt>();
        for (Spectre& spectre : m_allSpectres) {
            spectre.animator->specRigidbody()->CollideWithTileMap = true;
            spectre.animator->LockFacingDirection = false;
        }
    }

    void EndTeleportOut() {
        TellPeer<&SpectreTeleportBehavior::EndTeleportOut>();
        for (Spectre& spectre : m_allSpectres) {
            // Shadow and outline are switched apart from the sprite's renderer, so both would
            // remain to be seen while the creature is gone.
            spectre.shadow.SetVisible(false);
            SpriteOutlineManager::ToggleOutlineRenderers(spectre.animator->sprite(), false);
        }
    }

    void EndHauntOut() {
        TellPeer<&SpectreTeleportBehavior::EndHauntOut>();
        // The creature at index 0 must stay awake, since it is the one that comes back.
        for (size_t i = 1; i < m_allSpectres.size(); ++i) {
            m_allSpectres[i].animator->specRigidbody()->SetEnabled(false);
            m_allSpectres[i].animator->gameObject()->SetActive(false);
        }
    }

    void TeleportIn() {
        TellPeer<&SpectreTeleportBehavior::TeleportIn>();
        m_state = TeleportState::TeleportIn;
        // The move comes first, so that he appears at the new place. The copies are asleep by now,
        // which leaves ShowSpectres with the creature alone.
        DoTeleport();
        m_aiAnimator->PlayUntilFinished(teleportInAnim, true);
        ShowSpectres();
    }

    void EndTeleportIn() {
        TellPeer<&SpectreTeleportBehavior::EndTeleportIn>();
        for (Spectre& spectre : m_allSpectres) {
            // Closes HauntIn as well as TeleportIn. It takes off the shader that the animations
            // needed and turns on collisions, which ShowSpectres does earlier only with
            // AttackableDuringAnimation.
            spectre.blendShader.Restore(*spectre.animator);
            if (shadowSupport == ShadowSupport::Fade) spectre.shadow.SetAlpha(1);
            spectre.SetCollides(true);
        }
    }

    void ToggleGun() {
        TellPeer<&SpectreTeleportBehavior::ToggleGun>();
        m_state = TeleportState::None;
        // Gives back the hold that HauntIn took. As the gun returns here too, a living creature's
        // attack must end with this step, whether it runs to its end or is broken off.
        m_aiActor->IsCarriedOverPits.LetGo(this);
        ToggleGunOf(true);
    }

private:
    struct Spectre {
        Ref<AIAnimator> animator;
        ActorShadow shadow;
        BlendShader blendShader;

        bool IsAwake() const { return animator->gameObject()->IsActive(); }
        void SetCollides(bool value) const { animator->specRigidbody()->CollideWithOthers = value; }
    };

    void SetState(TeleportState state) {
        if (m_state == state) return;
        // The old state must be closed while m_state still names it, or EndState would pick the
        // wrong steps. Closing also has to come before opening: EndTeleportOut hides the very
        // shadows and outlines that HauntIn then shows.
        EndState();
        m_state = state;
        BeginState();
    }
    void BeginState() {
        switch (m_state) {
            case TeleportState::TeleportOut:
            case TeleportState::HauntOut:
                UseSkill6();
                ToggleGunAndHandRenderers();
                m_aiActor->ClearPath();
                break;
            case TeleportState::Gone1:
            case TeleportState::Gone2: StateGone1(); break;
            case TeleportState::HauntIn: HauntIn(); break;
            case TeleportState::Haunt: StateHaunt(); break;
            case TeleportState::TeleportIn: TeleportIn(); break;
            case TeleportState::None: break;
        }
    }
    void EndState() {
        switch (m_state) {
            case TeleportState::TeleportOut: EndTeleportOut(); break;
            case TeleportState::HauntIn: EndTeleportIn(); break;
            case TeleportState::Haunt: EndHaunt(); break;
            case TeleportState::HauntOut:
                EndTeleportOut();
                EndHauntOut();
                break;
            case TeleportState::TeleportIn:
                EndTeleportIn();
                ToggleGun();
                break;
            default: break;
        }
    }

    // He gives up in the middle of it: the others go, and he comes back at once.
    void BreakOff() {
        // The attack may be in any state, so the steps are called directly and not through
        // SetState. The copies go to sleep before TeleportIn shows whoever is awake, and ToggleGun
        // comes last because it sets the state to None, which TeleportIn has just changed.
        EndHaunt();
        EndHauntOut();
        TeleportIn();
        EndTeleportIn();
        ToggleGun();
    }

    void ToggleGunOf(bool value) const {
        if (m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, "SpectreTeleportBehavior");
    }
    void FadeShadows(float alpha) const {
        // The steps call this whatever the setting, and only Fade works through alpha; Animate
        // plays clips of its own.
        if (shadowSupport != ShadowSupport::Fade) return;
        for (const Spectre& spectre : m_allSpectres) spectre.shadow.SetAlpha(alpha);
    }
    spkBaseSprite* CopyShadow(const spkBaseSprite& shadow, const AIAnimator& copy) const {
        // Made a child of the copy, with the local position that the original has under the
        // creature, so that it moves along with the copy.
        GameObject* object = GameObject::Instantiate(shadow.gameObject(), copy.transform());
        object->transform()->SetLocalPosition(shadow.transform()->LocalPosition());
        auto* sprite = object->GetComponent<spkBaseSprite>();
        copy.sprite()->AttachRenderer(sprite);
        sprite->UpdateZDepth();
        return sprite;
    }
    void ShowSpectres() const {
        for (const Spectre& spectre : m_allSpectres) {
            if (!spectre.IsAwake()) continue;
            if (shadowSupport == ShadowSupport::Animate)
                spectre.shadow.Play(shadowInAnim, m_aiAnimator->CurrentClipLength());
            spectre.shadow.SetVisible(true);
            if (AttackableDuringAnimation) spectre.SetCollides(true);
            spectre.animator->sprite()->renderer()->SetEnabled(true);
            SpriteOutlineManager::ToggleOutlineRenderers(spectre.animator->sprite(), true);
        }
    }

    void LetGo() {
        // The physics engine may be gone before the creature when everything is torn down.
        if (PhysicsEngine::HasInstance())
            PhysicsEngine::Instance()->OnPostRigidbodyMovement.Remove<&SpectreTeleportBehavior::FollowTarget>(this);
    }
    // After each step of the physics the ring follows its target; without one it stays.
    void FollowTarget() {
        if (!m_aiActor) return;
        // The steps set m_state on the other peer too, so the ring follows the target on both
        // sides.
        if (m_state == TeleportState::HauntIn || m_state == TeleportState::Haunt || m_state == TeleportState::HauntOut)
            FormRing();
    }
    void FormRing() const {
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return;
        const Vector2 center = target->GetUnitCenter(ColliderType::HitBox);
        for (size_t i = 0; i < m_allSpectres.size(); ++i) {
            // Spreads the spectres evenly: the creature and three copies with a haunt angle of 30
            // stand at 30, 120, 210 and 300 degrees.
            float angle = 360.0f / m_allSpectres.size() * i + m_hauntAngle;
            AIAnimator* spectre = m_allSpectres[i].animator;
            spectre->transform()->SetPosition(WithinWalls(center, OrvikMathCollege::DegreesToVector(angle)) +
                                              m_centerOffset);
            // The transform was set directly, so the body has to take over the new place.
            spectre->specRigidbody()->Reinitialize();
        }
    }

    // On the ring, or nearer to its middle where a wall is in the way.
    Vector2 WithinWalls(Vector2 center, Vector2 direction) const {
        constexpr float kNearest = 2, kStep = 0.25f;
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        // Goes outwards as long as the next step is not in a wall. With a HauntDistance of 5 and a
        // wall that begins 3.6 away, 3.5 is still free and 3.75 is not, so the result is 3.5. The
        // first 2 units are not tested, and a HauntDistance below 2 is kept by the minimum at the
        // end.
        float distance = kNearest;
        while (distance < HauntDistance && !floor.isWall(IntVector2(center + direction * (distance + kStep))))
            distance += kStep;
        return center + direction * std::min(distance, HauntDistance);
    }

    void Fire() const {
        if (ShootPoint) BulletScriptSource::Run(ShootPoint, m_aiActor->bulletBank(), hauntBulletScript);
    }

    void DoTeleport() const {
        const IntVector2 size = m_aiActor->Clearance();
        const Footprint::ScreenCells screen = Footprint::ScreenCells::Of(*m_aiActor);
        std::optional<IntVector2> cell =
            m_aiActor->parentRoom->GetRandomAvailableCell(size, m_aiActor->PathableTiles, false, [&](IntVector2 place) {
                return !Footprint::HasTopWall(place, size) && IsFarFromTarget(place, size) &&
                       screen.Contain(place, size) && !(AvoidWalls && IsAtWall(place, size));
            });
        // Without a fitting cell he stays where he is, and the steps that follow go on all the
        // same.
        if (!cell) return Log::Warning("TELEPORT FAILED!");
        // Cell (10, 4) with a size of 2 by 2 has its centre at (11, 5). If the body's centre is at
        // (7, 5), the transform moves by 4 to the right, wherever it lies relative to the body.
        const Vector2 center = cell->ToVector2() + size.ToVector2() / 2;
        m_aiActor->transform()->SetPosition(Vector2(m_aiActor->transform()->Position()) + center -
                                            m_aiActor->specRigidbody()->UnitCenter());
        m_aiActor->specRigidbody()->Reinitialize();
    }
    bool IsFarFromTarget(IntVector2 cell, IntVector2 size) const {
        constexpr int kMinDistance = 4;
        const SpeculativeRigidbody* target = m_aiActor->TargetRigidbody();
        if (!target) return true;
        const IntVector2 targetCell(target->UnitCenter());
        return !Footprint::IsAny(cell, size, [&](int x, int y) {
            IntVector2 way = IntVector2(x, y) - targetCell;
            // Compares squares, which spares the root: a cell 3 and 2 away gives 13, less than 16,
            // and rules the place out, while one exactly 4 away passes. One cell too near is
            // enough to refuse the whole footprint.
            return way.x * way.x + way.y * way.y < kMinDistance * kMinDistance;
        });
    }
    static bool IsAtWall(IntVector2 cell, IntVector2 size) {
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        // Widens the footprint by one cell on each side: (10, 4) with 2 by 2 becomes (9, 3) with 4
        // by 4, so walls that merely touch it count, corners included.
        return Footprint::IsAny(cell - IntVector2::One(), size + IntVector2(2, 2),
                                [&](int x, int y) { return floor.isWall(x, y); });
    }

    TeleportState m_state = TeleportState::None;
    std::vector<Spectre> m_allSpectres;  // the creature first
    // Times the pauses and the haunting in turn, which works because their states never overlap.
    float m_timer = 0;
    float m_hauntAngle = 0;
    Vector2 m_centerOffset;
};
CLASS(SpectreTeleportBehavior, BasicAttackBehavior, AttackableDuringAnimation, AvoidWalls, GoneTime, HauntTime,
      HauntDistance, HauntCopies, ShootPoint, hauntBulletScript, teleportOutAnim, teleportInAttackAnim,
      teleportOutAttackAnim, teleportInAnim, teleportRequiresTransparency, shadowSupport, shadowOutAnim, shadowInAnim);

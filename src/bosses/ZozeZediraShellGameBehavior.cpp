/*
 * Turns the states of a sinking attack into steps that the other peer repeats. While the boss is
 * gone, the host spawns a group of bells and picks one at random; if that one dies, the boss rises
 * at once, otherwise MaxGoneTime is the time away that the base class is given. To rise, it moves
 * to the picked bell, kills the bells still alive and, where the spot is blocked, slides to a free
 * one during the animation. m_correctBellHit carries the outcome from the bell's death to the
 * removal of the others.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "ai/Footprint.h"
#include "ai/Pathfinder.h"
#include "bosses/common/SinkingBehavior.h"
#include "core/OrvikUtility.h"
#include "dungeon/rooms/RoomHandler.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/EnemyDatabase.h"

// The great bell sinks, and hides below one of many. Who finds it in time is spared what the others have in store.
class ZozeZediraShellGameBehavior : public SinkingBehavior {
public:
    float MaxGoneTime = 5;
    int enemiesToSpawn = 0;
    std::string enemyGuid;

    // Clears what one use leaves behind, so that the next starts with no bells and no hit.
    // Arriving here as well finishes a slide that was cut short; after a normal end there is no
    // goal left and the call does nothing.
    void EndContinuousUpdate() override {
        SinkingBehavior::EndContinuousUpdate();
        m_spawnedActors.clear();
        m_correctBellHit = false;
        ArriveAtReappearPosition();
    }

    // --- The steps that the other peer repeats by their names ---

    void UseSkill() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill>();
        m_aiActor->healthHaver()->minimumHealth = 1;
    }
    void UseSkill0() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill0>();
        m_shadow.Find(*m_aiActor);
    }

    void UseSkill4() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill4>();
        Sink();
    }
    void UseSkill2() {
        // Returns before TellPeer, so nothing is sent for a shadow that doesn't fade.
        if (shadowSupport != ShadowSupport::Fade) return;
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill2>();
        // The shadow goes as the clip runs: at progress 0.25 it is given 0.75. UseSkill3 uses the
        // progress itself and so brings it back.
        FadeShadow(1 - m_aiAnimator->CurrentClipProgress());
    }
    void UseSkill12() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill12>();
        Fire(disappearBulletScript);
    }
    void UseSkill7() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill7>();
        HaveSunk();
    }

    void UseSkill5() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill5>();
        Vanish();
        if (!RepeatsHost()) HideBelowBells();  // enemies come from the host
    }
    void UseSkill8() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill8>();
        m_aiActor->BehaviorOverridesVelocity = false;
    }

    void UseSkill6() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill6>();
        // Must come before RemoveBells, which kills the very bell whose body is used to find the
        // place. Where HideBelowBells hasn't run there is no bell, and the boss rises where it is.
        if (m_myBell) GoToMyBell();
        RemoveBells();
        Rise();
    }
    void UseSkill3() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill3>();
        FadeShadow(m_aiAnimator->CurrentClipProgress());
        ToggleGun(false);
        // Runs on each update of the rise, so the speed is worked out anew from the distance and
        // time still left.
        if (m_reappearPosition) SlideToReappearPosition();
    }
    void UseSkill11() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill11>();
        Fire(reappearInBulletScript);
    }
    void UseSkill9() {
        TellPeer<&ZozeZediraShellGameBehavior::UseSkill9>();
        HaveRisen();
        ArriveAtReappearPosition();
    }

protected:
    void BeginState(State state) override {
        if (state == State::Disappear) UseSkill4();
        if (state == State::Gone) UseSkill5();
        if (state == State::Reappear) UseSkill6();
    }
    void UpdateState(State state) override {
        if (state == State::Disappear) UseSkill2();
        if (state == State::Reappear) UseSkill3();
    }
    void EndState(State state) override {
        if (state == State::Disappear) UseSkill7();
        if (state == State::Gone) UseSkill8();
        if (state == State::Reappear) UseSkill9();
    }
    void FireAtEvent(State state) override { state == State::Disappear ? UseSkill12() : UseSkill11(); }
    void FindShadow() override { UseSkill0(); }
    void KeepAlive() override { UseSkill(); }
    float TimeAway() const override { return MaxGoneTime; }

    // The collider events count only in the state they belong to, so an event from a clip of
    // another state can't switch IsGone.
    void HandleAnimationEvent(const std::string& event) override {
        if (event == "collider_off" && m_state == State::Disappear) SetIsGone(true);
        if (event == "collider_on" && m_state == State::Reappear) SetIsGone(false);
    }

private:
    // All begin at one place, and part then.
    void HideBelowBells() {
        const Vector2 place = m_aiActor->specRigidbody()->UnitCenter() + Vector2(1, 0);
        m_spawnedActors.clear();
        AIActor* prefab = EnemyDatabase::GetOrLoadByGuid(enemyGuid);
        for (int i = 0; prefab && i < enemiesToSpawn; ++i)
            if (AIActor* bell = AIActor::Spawn(prefab, place, m_aiActor->parentRoom, true))
                m_spawnedActors.emplace_back(bell);
        // Stays null when nothing was spawned, because the list was empty or the prefab wasn't
        // found. The attack then goes on without a bell to hit, and only the time away is left to
        // end it.
        m_myBell = m_spawnedActors.empty() ? nullptr : OrvikUtility::RandomElement(m_spawnedActors).Get();
        if (!m_myBell) return Log::Error("m_myBell is null");
        // The handler is added to the picked bell alone, so the death of another one doesn't end
        // the wait.
        m_myBell->healthHaver()->OnPreDeath.Add<&ZozeZediraShellGameBehavior::OnMyBellDeath>(this);
        m_myBell->CorpseObject = nullptr;
        // The picked bell never fires its death script, not even when RemoveBells kills it after
        // the time has run out.
        m_myBell->healthHaver()->spawnBulletScript = false;
    }

    void OnMyBellDeath(Vector2) {
        // RemoveBells kills this bell too when nobody found it. Outside Gone a death is ignored,
        // so it can neither count as a hit nor start the rise again.
        if (m_state != State::Gone) return;
        m_correctBellHit = true;
        SetState(State::Reappear);
    }

    void RemoveBells() {
        // Walks a copy, so the loop stays valid even if a death changes m_spawnedActors on the
        // way.
        for (const Ref<AIActor>& bell : std::vector(m_spawnedActors)) {
            if (!bell || !bell->healthHaver()->IsAlive()) continue;
            // This is the reward for the right choice: the rest die without their bullet script.
            // After a timeout the flag is false and they keep it.
            if (m_correctBellHit) bell->healthHaver()->spawnBulletScript = false;
            bell->healthHaver()->ApplyDamage(1e10f, {}, "Bell Death", CoreDamageTypes::None,
                                             DamageCategory::Unstoppable);
        }
    }

    void GoToMyBell() {
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        body->AlignWithRigidbodyBottomCenter(m_myBell->specRigidbody(), IntVector2(-6, -2));
        // An empty goal means that the place is free: UseSkill3 then doesn't slide and
        // ArriveAtReappearPosition returns at once. Only an overlap leads to a search for another
        // place.
        m_reappearPosition.reset();
        if (PhysicsEngine::Instance()->OverlapCast(body)) DoReposition();
    }

    // To the nearest place where it isn't in the way of a wall.
    void DoReposition() {
        const IntVector2 size = m_aiActor->Clearance();
        const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
        const std::optional<IntVector2> cell = m_aiActor->parentRoom->GetNearestAvailableCell(
            body.UnitBottomLeft(), size, m_aiActor->PathableTiles, false,
            [&](IntVector2 place) { return !Footprint::HasTopWall(place, size); });
        // Turns the cell into a lower left corner: with a clearance offset x of 10 and a body 4
        // wide, x becomes 10 - 2 = 8, while y is the cell's own. If no cell is found the goal
        // stays empty and it rises where it stands.
        if (cell)
            m_reappearPosition = Vector2(Pathfinder::GetClearanceOffset(*cell, size).x - body.UnitDimensions().x / 2,
                                         static_cast<float>(cell->y));
    }

    // So that it is there when it has risen, whatever is between.
    void SlideToReappearPosition() {
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        body->CollideWithTileMap = false;
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
        // For a clip of 2 seconds at progress 0.75, 0.5 seconds are left, so a way of 1 unit needs
        // a speed of 2. At the end of the clip the velocity is zero, which avoids a division by
        // zero.
        const float timeLeft = m_aiAnimator->CurrentClipLength() * (1 - m_aiAnimator->CurrentClipProgress());
        m_aiActor->BehaviorOverridesVelocity = true;
        m_aiActor->BehaviorVelocity =
            timeLeft > 0 ? (*m_reappearPosition - body->UnitBottomLeft()) / timeLeft : Vector2();
    }

    void ArriveAtReappearPosition() {
        if (!m_reappearPosition) return;
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        // Taking the goal out with exchange makes a second call harmless to the position. The rest
        // of the way is added to the transform, as the corner and the transform's origin needn't
        // be the same point.
        const Vector2 way = *std::exchange(m_reappearPosition, std::nullopt) - body->UnitBottomLeft();
        // Undoes what SlideToReappearPosition switched off; without it the body would go on
        // passing through walls.
        body->CollideWithTileMap = true;
        m_aiActor->transform()->SetPosition(m_aiActor->transform()->Position() + Vector3(way.x, way.y, 0));
        body->Reinitialize();
        m_aiActor->BehaviorOverridesVelocity = false;
    }

    std::vector<Ref<AIActor>> m_spawnedActors;
    Ref<AIActor> m_myBell;
    bool m_correctBellHit = false;
    std::optional<Vector2> m_reappearPosition;  // of its lower left corner, when the place isn't free
};
CLASS(ZozeZediraShellGameBehavior, SinkingBehavior, MaxGoneTime, enemiesToSpawn, enemyGuid);

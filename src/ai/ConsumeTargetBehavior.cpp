/*
 * Runs a grab attack as a state machine: Tell, Path, Track and GrabBegin, then GrabSuccess or
 * Miss, and in some clips WaitingForFinish and GrabFinish. ContinuousUpdate moves it on by timers,
 * distance and finished animations, while animation events close the mouth, release the player and
 * bring the colliders back. On its way the body lies flat and ignores players. EndContinuousUpdate
 * undoes this and frees a swallowed player in whatever state the attack ends. Its public steps
 * tell the other peer to repeat them.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/StatModifier.h"
#include "ai/BasicAttackBehavior.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/EnemyGrip.h"
#include "ai/Footprint.h"
#include "combat/guns/Gun.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/PickupObject.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/TrackedStats.h"
#include "world/games/TurboModeController.h"

ENUM(ConsumeTargetBehaviorState, Idle = 0, Tell = 1, Path = 2, Track = 3, GrabBegin = 4, GrabSuccess = 5, Miss = 6,
     WaitingForFinish = 7, GrabFinish = 8);

// Slides flat over the floor to its target, swallows it, and spits it out poorer.
class ConsumeTargetBehavior : public BasicAttackBehavior {
public:
    using State = ConsumeTargetBehaviorState;
    using Result = ContinuousBehaviorResult;

    float PathInterval = 0.2f;
    float PathMoveSpeed = 7;
    float MaxPathTime = 3;
    float TrackTime = 0.25f;  // in which it closes the last gap
    float PlayerClipSizePenalty = 0.15f;
    std::string TellAnim;
    std::string MoveAnim;
    std::string GrabAnim;
    std::string MissAnim;
    std::string GrabFinishAnim;

    void Start() override {
        BasicAttackBehavior::Start();
        m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&ConsumeTargetBehavior::AnimationEventTriggered>(
            this);
        // Measured once, so that a place for the middle of the hit box can later be turned into
        // one for the transform.
        m_posOffset = Place() - HitboxCenter(*m_aiActor->specRigidbody());
    }

    void Upkeep() override {
        BasicAttackBehavior::Upkeep();
        DecrementTimer(m_repathTimer);
        DecrementTimer(m_timer);
    }

    BehaviorResult Update() override {
        if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
        if (!IsReady() || !m_behaviorSpeculator->TargetRigidbody()) return BehaviorResult::Continue;
        m_state = State::Tell;
        m_aiAnimator->PlayUntilCancelled(TellAnim);
        m_aiActor->ClearPath();
        m_updateEveryFrame = true;
        return BehaviorResult::RunContinuous;
    }

    ContinuousBehaviorResult ContinuousUpdate() override {
        constexpr float kTrackDistance = 1.5f;
        BasicAttackBehavior::ContinuousUpdate();
        switch (m_state) {
            case State::Idle: break;
            case State::Tell:
                if (!m_aiAnimator->IsPlaying(TellAnim)) Tell();
                break;
            case State::Path:
                // Path gives -1 without a target, which is also below the limit, so losing the
                // target leads on to Track. If the target stays out of reach for MaxPathTime, it
                // bites where it is.
                if (Path() < kTrackDistance)
                    StartTrack();
                else if (m_timer <= 0)
                    StartGrab();
                break;
            case State::Track:
                Track();
                if (m_timer <= 0) StartTrackingGrab();
                break;
            case State::GrabBegin:
                GrabBegin();
                // The "hit" event leaves this state through UseSkill3. If the animation ends
                // without it, the attack finishes here, and GetSafeEndPoint leaves a place for
                // EndContinuousUpdate to move to.
                if (m_aiAnimator->IsPlaying(GrabAnim)) break;
                GetSafeEndPoint();
                return Result::Finished;
            case State::GrabSuccess:
                // Frees a player whom no "release" event has let out. After UseSkill5 there is
                // nobody left inside, so he is not punished twice.
                if (!m_aiAnimator->IsPlaying(GrabAnim)) {
                    LetOut();
                    return Result::Finished;
                }
                GrabSuccess();
                break;
            case State::Miss:
                if (!m_aiAnimator->IsPlaying(MissAnim)) return Result::Finished;
                Miss();
                break;
            case State::WaitingForFinish:
                // Waits until the target's feet are off the body, since WaitingForFinish makes it
                // solid again.
                if (!IsSteppedOn()) WaitingForFinish();
                break;
            case State::GrabFinish:
                return m_aiAnimator->IsPlaying(GrabFinishAnim) ? Result::Continue : Result::Finished;
        }
        return Result::Continue;
    }

    void EndContinuousUpdate() override {
        BasicAttackBehavior::EndContinuousUpdate();
        // An attack that is cut short lets the player out without punishment; that belongs to
        // LetOut and UseSkill5.
        UnconsumePlayer(false);
        m_state = State::Idle;
        SetPlayerCollision(true);
        m_aiActor->specRigidbody()->ClearSpecificCollisionExceptions();
        // The speed was stored only if Tell was reached. The exchange empties it, so the next
        // attack stores it afresh.
        if (m_usualSpeed) m_aiActor->MovementSpeed = *std::exchange(m_usualSpeed, std::nullopt);
        SetPitfallPrefix("pitfall");
        Flatten(false);
        m_aiAnimator->EndAnimationIf(MoveAnim);  // when it was stunned on its way
        m_aiActor->knockbackDoer()->SetImmobile(false, kReason);
        // Completes a slide out of a wall even if its animation was cut short. It must come before
        // the overlaps are registered, because they depend on the final place.
        if (m_resetEndPos) MoveTo(*m_resetEndPos);
        // Who still stands in it would be held for ever.
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(m_aiActor->specRigidbody());
        m_updateEveryFrame = false;
        m_resetStartPos = m_resetEndPos = std::nullopt;
        UpdateCooldowns();
    }

    void Destroy() override {
        // Otherwise a player inside would stay hidden, helpless and invulnerable when this
        // behaviour goes.
        UnconsumePlayer(false);
        BasicAttackBehavior::Destroy();
    }

    // --- The steps of an attack that the other peer repeats by their names ---

    // It lies down and slides.
    void Tell() {
        TellPeer<&ConsumeTargetBehavior::Tell>();
        Audio::Post("Play_ENM_Zevorarar_Seeking_01", m_gameObject);
        m_state = State::Path;
        m_aiAnimator->PlayUntilCancelled(MoveAnim);
        SetPitfallPrefix("pitfall_attack");
        // At 0 the first call of Path seeks a way at once.
        m_repathTimer = 0;
        m_timer = MaxPathTime;
        // The test keeps a repeated Tell from storing the sliding speed as the usual one.
        if (!m_usualSpeed) m_usualSpeed = m_aiActor->MovementSpeed;
        m_aiActor->MovementSpeed = TurboModeController::MaybeModifyEnemyMovementSpeed(PathMoveSpeed);
        SetPlayerCollision(false);
        Flatten(true);
    }

    // Gives the distance that is left.
    float Path() {
        TellPeer<&ConsumeTargetBehavior::Path>();
        return PathToTarget();
    }

    void StartTrack() {
        TellPeer<&ConsumeTargetBehavior::StartTrack>();
        m_state = State::Track;
        m_timer = TrackTime;
        const SpeculativeRigidbody* target = Target();
        // The gap between the two hit boxes at this moment, which Track then closes. Without a
        // target there is no gap and it tracks its own place.
        m_trackOffset = target ? HitboxCenter(*m_aiActor->specRigidbody()) - HitboxCenter(*target) : Vector2();
        m_targetPosition = GroundCenter(target ? *target : *m_aiActor->specRigidbody());
    }

    void Track() {
        TellPeer<&ConsumeTargetBehavior::Track>();
        // The gap shrinks with the time that is left: with 0.1 of 0.25 seconds to go, 0.4 of it
        // remains, so 1.5 has become 0.6. The clamp keeps the share between 0 and 1.
        TrackToTarget(m_trackOffset * Mathf::Clamp01(m_timer / TrackTime));
    }

    // It bites where it is, or where the target goes.
    void StartGrab() {
        TellPeer<&ConsumeTargetBehavior::StartGrab>();
        BeginGrab(false);
    }
    void StartTrackingGrab() {
        TellPeer<&ConsumeTargetBehavior::StartTrackingGrab>();
        BeginGrab(true);
        SetPitfallPrefix("pitfall");
    }

    void GrabBegin() {
        TellPeer<&ConsumeTargetBehavior::GrabBegin>();
        if (m_trackDuringGrab) TrackToTarget({});
    }

    // Closes its mouth.
    void UseSkill3() {
        TellPeer<&ConsumeTargetBehavior::UseSkill3>();
        EnemyGrip::ForceBlank(*m_aiActor);
        // Only a player can be caught; with any other target the bite ends in a miss.
        auto* player = As<PlayerController>(m_behaviorSpeculator->PlayerTarget());
        bool isCaught = false;
        if (player) {
            SpeculativeRigidbody* body = m_aiActor->specRigidbody();
            // Registered even if he is not caught, because the body becomes solid again below
            // while he may still stand in it. UnconsumePlayer and EndContinuousUpdate clear it.
            body->RegisterSpecificCollisionException(player->specRigidbody());
            isCaught = player->CanBeGrabbed() &&
                       body->HitboxPixelCollider()->Overlaps(player->specRigidbody()->HitboxPixelCollider());
        }
        if (isCaught) {
            ConsumePlayer(*player);
            m_state = State::GrabSuccess;
        }
        Flatten(false);
        // It stays immobile until EndContinuousUpdate, which has to give the same reason.
        m_aiActor->knockbackDoer()->SetImmobile(true, kReason);
        if (!isCaught) {
            m_state = State::Miss;
            m_aiAnimator->PlayUntilFinished(MissAnim);
        }
        // Needed after a catch and after a miss: both states slide to this place while their
        // animation plays.
        GetSafeEndPoint();
    }

    void GrabSuccess() {
        TellPeer<&ConsumeTargetBehavior::GrabSuccess>();
        TrackToSafeEndPoint();
    }
    void LetOut() {
        TellPeer<&ConsumeTargetBehavior::LetOut>();
        UnconsumePlayer(true);
    }

    void Miss() {
        TellPeer<&ConsumeTargetBehavior::Miss>();
        TrackToSafeEndPoint();
    }

    void UseSkill4() {
        TellPeer<&ConsumeTargetBehavior::UseSkill4>();
        SetPlayerCollision(true);
        Flatten(false);
    }

    // Opens it again.
    void UseSkill5() {
        TellPeer<&ConsumeTargetBehavior::UseSkill5>();
        // He is punished at the moment of release. Then the body lies flat again, so that he can
        // walk off it.
        UnconsumePlayer(true);
        Flatten(true);
    }

    // The player has stepped off it.
    void WaitingForFinish() {
        TellPeer<&ConsumeTargetBehavior::WaitingForFinish>();
        m_aiAnimator->PlayUntilFinished(GrabFinishAnim);
        m_state = State::GrabFinish;
        Flatten(false);
    }

private:
    static inline const std::string kReason = "ConsumeTargetBehavior";

    static Vector2 HitboxCenter(const SpeculativeRigidbody& body) { return body.GetUnitCenter(ColliderType::HitBox); }
    static Vector2 GroundCenter(const SpeculativeRigidbody& body) { return body.GetUnitCenter(ColliderType::Ground); }
    SpeculativeRigidbody* Target() const { return m_behaviorSpeculator->TargetRigidbody(); }

    bool IsSteppedOn() const {
        const SpeculativeRigidbody &body = *m_aiActor->specRigidbody(), *target = Target();
        // With no target, or one without a ground collider, nobody counts as standing on it, so
        // the attack cannot wait for ever.
        const PixelCollider* feet = target ? target->GroundPixelCollider() : nullptr;
        return feet && (feet->Overlaps(body.GroundPixelCollider()) || feet->Overlaps(body.HitboxPixelCollider()));
    }

    void AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
        if (RepeatsHost()) return;  // who tells what it does then
        const std::string& event = clip->GetFrame(frame).eventInfo;
        // An event counts only in the state for which it is meant, so one that comes late, after
        // the state has changed, does nothing.
        if (event == "hit" && m_state == State::GrabBegin) UseSkill3();
        if (event == "enable_colliders" && (m_state == State::GrabSuccess || m_state == State::Miss)) UseSkill4();
        if (m_state != State::GrabSuccess) return;
        if (event == "release") UseSkill5();
        // From here the end depends on the player stepping off. A clip without this event stays in
        // GrabSuccess and ends through LetOut.
        if (event == "static") m_state = State::WaitingForFinish;
    }

    // --- The body ---

    void BeginGrab(bool tracksTarget) {
        m_state = State::GrabBegin;
        m_aiActor->ClearPath();
        m_aiAnimator->PlayUntilFinished(GrabAnim, true);  // whoever shoots at it must not prolong it
        m_trackDuringGrab = tracksTarget;
    }
    void SetPitfallPrefix(const char* prefix) const {
        if (DirectionalAnimation* fall = m_aiAnimator->GetDirectionalAnimation("pitfall")) fall->Prefix = prefix;
    }
    void SetPlayerCollision(bool collision) const {
        const int players = CollisionMask::LayerToMask(CollisionLayer::PlayerCollider, CollisionLayer::PlayerHitBox);
        SpeculativeRigidbody* body = m_aiActor->specRigidbody();
        // This override concerns players only and is separate from Flatten, which switches off
        // collisions with all others. For players to collide with it, both have to be undone.
        if (collision)
            body->RemoveCollisionLayerIgnoreOverride(players);
        else
            body->AddCollisionLayerIgnoreOverride(players);
    }
    void Flatten(bool flatten) {
        constexpr float kFlatHeight = -1.5f;
        spkBaseSprite* sprite = m_aiActor->sprite();
        sprite->SetIsPerpendicular(!flatten);
        m_aiActor->specRigidbody()->CollideWithOthers = !flatten;
        m_aiActor->IsGone = flatten;
        // The stored height also marks that it is flat. With a height of 0.5, a first call stores
        // 0.5 and a second leaves it alone, so -1.5 is never taken for the usual height; rising
        // restores 0.5 once.
        if (flatten && !m_startingHeightOffGround)
            m_startingHeightOffGround = std::exchange(sprite->HeightOffGround, kFlatHeight);
        if (!flatten && m_startingHeightOffGround) {
            sprite->HeightOffGround = *m_startingHeightOffGround;
            m_startingHeightOffGround = std::nullopt;
        }
        sprite->UpdateZDepth();
    }

    Vector2 Place() const { return m_aiActor->transform()->Position(); }
    void MoveTo(Vector2 place) const {
        m_aiActor->transform()->SetPosition(place);
        // The body has to be set up again after the transform has moved, so that its colliders are
        // at the new place.
        m_aiActor->specRigidbody()->Reinitialize();
    }
    // Gives the distance, or -1 without a target.
    float PathToTarget() {
        const SpeculativeRigidbody* target = Target();
        if (!target) return -1;
        // Only the search for a path waits for the timer; the distance is measured anew in each
        // call.
        if (m_repathTimer <= 0) {
            m_aiActor->PathfindToPosition(target->UnitCenter(), {}, true, {}, {}, {}, true);
            m_repathTimer = PathInterval;
        }
        return Vector2::Distance(HitboxCenter(*m_aiActor->specRigidbody()), HitboxCenter(*target));
    }
    void TrackToTarget(Vector2 additionalOffset) {
        constexpr float kTrackSpeed = 10;
        // The followed point moves at no more than 10 units per second, 0.2 in an update of 0.02
        // seconds, so a faster target can outrun the bite. Without a target it stays where it was
        // last.
        if (const SpeculativeRigidbody* target = Target())
            m_targetPosition = Vector2::MoveTowards(m_targetPosition, GroundCenter(*target),
                                                    kTrackSpeed * m_aiActor->LocalDeltaTime());
        MoveTo(m_targetPosition + m_posOffset + additionalOffset);
    }

    // --- Out of walls, if it has slid into one ---

    bool IsInFreeCells() const {
        const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
        const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
        // The corners and middles of the bottom and top edges stand for the whole body; one of
        // them in a wall or an occupied cell is enough to move it. The bounds are tested first
        // because the later tests look into the cell.
        const Vector2 points[] = {body.UnitBottomLeft(), body.UnitBottomCenter(), body.UnitBottomRight(),
                                  body.UnitTopLeft(),    body.UnitTopCenter(),    body.UnitTopRight()};
        return std::ranges::all_of(points, [&](Vector2 point) {
            const IntVector2 cell(point);
            return floor.CheckInBoundsAndValid(cell) && !floor.isWall(cell) && !floor.isTopWall(cell.x, cell.y) &&
                   !floor.GetCellSafe(cell)->isOccupied;
        });
    }
    void GetSafeEndPoint() {
        // When the body already stands free, no places are set here, and so the attack ends
        // without a slide.
        if (!GameManager::HasInstance() || !GameManager::Instance()->Dungeon() || IsInFreeCells()) return;
        const SpeculativeRigidbody& body = *m_aiActor->specRigidbody();
        const IntVector2 size = m_aiActor->Clearance();
        const RoomHandler* room =
            GameManager::Instance()->Dungeon()->GetRoomFromPosition(IntVector2(body.UnitCenter()));
        std::optional<IntVector2> cell;
        if (room)
            cell = room->GetNearestAvailableCell(body.UnitCenter(), size, m_aiActor->PathableTiles, false,
                                                 [&](IntVector2 place) { return !Footprint::HasTopWall(place, size); });
        // Old places are dropped before the result is known, so without a free cell it stays where
        // it is.
        m_resetStartPos = m_resetEndPos = std::nullopt;
        if (!cell) return;
        // The cell is the lower left corner of the space found, and the feet go to the middle of
        // its lower edge: cell (4, 7) with a size of (2, 2) gives (5, 7).
        const Vector2 feet(static_cast<float>(cell->x) + static_cast<float>(size.x) / 2, static_cast<float>(cell->y));
        m_resetStartPos = Place();
        // Shifts the transform by as much as the feet have to move, which keeps the offset between
        // the two.
        m_resetEndPos = Place() + feet - body.UnitBottomCenter();
    }
    void TrackToSafeEndPoint() const {
        if (!m_resetStartPos || !m_resetEndPos) return;
        // The start stays fixed, so the place depends only on the progress of the clip: at 0.5 it
        // is halfway, however many updates there were.
        MoveTo(Vector2::Lerp(*m_resetStartPos, *m_resetEndPos, m_aiAnimator->CurrentClipProgress()));
    }

    // --- The player inside ---

    static inline const std::string kConsumed = "consumed";

    // Hiding and showing use the same key, so whoever hides the player here has to bring him back
    // here as well.
    static void Conceal(PlayerController& player, bool isConcealed) {
        player.ToggleRenderer(!isConcealed, kConsumed);
        player.ToggleHandRenderers(!isConcealed, kConsumed);
        player.ToggleGunRenderers(!isConcealed, kConsumed);
        IsHelpless(player).SetOverride(kConsumed, isConcealed);
    }
    void ConsumePlayer(PlayerController& player) {
        player.specRigidbody()->Velocity = Vector2::Zero();
        player.knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
        Conceal(player, true);
        player.healthHaver()->SetIsVulnerable(false, kConsumed);
        // Must be set before the routine starts, which runs only as long as somebody is inside.
        m_affectedPlayer = &player;
        // Runs on the player and not on this actor, because it has to notice when this actor
        // becomes inactive and still let him out.
        player.StartRoutine(LetOutOfSleeper(this));
    }
    // Somebody may take the player along with his partner, and then the room sleeps.
    static FreeRoutine LetOutOfSleeper(Ref<ConsumeTargetBehavior> self) {
        while (self->m_affectedPlayer && self->m_gameObject->IsActive()) co_await NextFrame();
        if (self->m_affectedPlayer) self->UnconsumePlayer(false);
    }
    void UnconsumePlayer(bool punishPlayer) {
        // The blow may end this attack, which lets him out as well.
        if (const Ref<PlayerController> player = std::exchange(m_affectedPlayer, nullptr)) {
            // He has to be vulnerable again before the punishment, or its damage would be held
            // off. He is shown only after it.
            player->healthHaver()->SetIsVulnerable(true, kConsumed);
            if (punishPlayer) PunishPlayer(*player);
            Conceal(*player, false);
            player->DoSpitOut();
        }
        // The actor may be gone when this is called, so it is tested. The exceptions are cleared
        // even if nobody was inside.
        if (m_aiActor && m_aiActor->specRigidbody()) m_aiActor->specRigidbody()->ClearSpecificCollisionExceptions();
    }
    void PunishPlayer(PlayerController& player) const {
        constexpr float kAmmoKept = 0.85f;
        if (!m_aiActor) return;
        // The shield takes the whole punishment: he loses it to the actor's drops, and damage,
        // clip penalty, lost ammo and the statistic are all skipped.
        if (player.HasActiveItem(GlobalItemIds::EitrShield)) {
            player.RemoveActiveItem(GlobalItemIds::EitrShield);
            m_aiActor->AdditionalSafeItemDrops.push_back(PickupObjectDatabase::GetById(GlobalItemIds::EitrShield));
            return;
        }
        player.healthHaver()->ApplyDamage(m_aiActor->IsBlackPhantom() ? 1 : 0.5f, {}, m_aiActor.Get());
        // The modifiers add up: after being swallowed twice he has -0.15 two times, -0.3 together.
        // They take effect through RecalculateStats.
        player.ownerlessStatModifiers.push_back(
            StatModifier::Create(PlayerStatsStatType::ZevorararClipCapacityMultiplier,
                                 StatModifier::ModifyMethod::ADDITIVE, -PlayerClipSizePenalty));
        player.stats->RecalculateStats(&player);
        Gun* gun = player.CurrentGun();
        // 100 rounds become 85. A single round gives 0.85, which is rounded back to 1, so the last
        // one is not lost. Ammo of 0 or below is left alone.
        if (gun && gun->ammo > 0) gun->ammo = Mathf::RoundToInt(static_cast<float>(gun->ammo) * kAmmoKept);
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TIMES_TARNISHED, 1);
    }

    State m_state = State::Idle;
    std::optional<float> m_startingHeightOffGround;  // while it is flat
    std::optional<float> m_usualSpeed;               // while it slides
    Vector2 m_posOffset;                             // from the middle of its hit box
    Vector2 m_targetPosition, m_trackOffset;
    // m_timer first limits the slide with MaxPathTime and then measures the tracking with
    // TrackTime.
    float m_repathTimer = 0, m_timer = 0;
    bool m_trackDuringGrab = false;
    // Set together, and only when the body has to get out of a wall; empty means that it stays
    // where it is.
    std::optional<Vector2> m_resetStartPos, m_resetEndPos;
    // Whoever is inside at present. UnconsumePlayer empties it before doing anything else, so that
    // each catch is undone only once.
    Ref<PlayerController> m_affectedPlayer;
};
CLASS(ConsumeTargetBehavior, BasicAttackBehavior, PathInterval, PathMoveSpeed, MaxPathTime, TrackTime,
      PlayerClipSizePenalty, TellAnim, MoveAnim, GrabAnim, MissAnim, GrabFinishAnim);

/*
 * Runs a grab attack in which a hovering hand glides over its target, strikes, and sends a caught
 * player back through earlier rooms. Update starts it with UseSkill, and ContinuousUpdate then
 * moves from Tell to Grab. The clip's "hit" event calls AniEvent, which decides between
 * BanishPlayer and the Miss state, and "lift" raises the hand again. The steps that call TellPeer
 * are repeated by the other peer. EndContinuousUpdate resets the state for the next attack, while
 * after a catch ForceAnimateCR plays the hand out and destroys it.
 */
#include "ai/GraspMasterBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/KnockbackDoer.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/EnemyGrip.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TrackedStats.h"
#include "world/shrines/GraspMasterController.h"

CLASS(GraspMasterBehavior, BasicAttackBehavior, TrackTime, TellTime, RoomsToSendBackward, TellAnim, GrabAnim, MissAnim,
      ShadowAnim);

static constexpr float kHoverHeight = 4;

static Vector2 GroundCenter(const SpeculativeRigidbody& body) { return body.GetUnitCenter(ColliderType::Ground); }

void GraspMasterBehavior::Start() {
    BasicAttackBehavior::Start();
    // The distance from the ground collider's centre to the transform. PlaceAt adds it back, so
    // that the ground centre and not the transform's origin lands on the point.
    m_posOffset = Vector2(m_aiActor->transform()->Position()) - GroundCenter(*m_aiActor->specRigidbody());
    m_aiAnimator->spriteAnimator()->AnimationEventTriggered.Add<&GraspMasterBehavior::AnimationEventTriggered>(this);
    m_graspMasterController = m_aiActor->GetComponent<GraspMasterController>();
}

void GraspMasterBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    DecrementTimer(m_timer);
}

BehaviorResult GraspMasterBehavior::Update() {
    if (BehaviorResult result = BasicAttackBehavior::Update(); result != BehaviorResult::Continue) return result;
    if (!IsReady() || !m_behaviorSpeculator->TargetRigidbody()) return BehaviorResult::Continue;
    UseSkill();
    m_updateEveryFrame = true;
    return BehaviorResult::RunContinuous;
}

ContinuousBehaviorResult GraspMasterBehavior::ContinuousUpdate() {
    const bool hasTarget = static_cast<bool>(m_aiActor->TargetRigidbody());
    switch (m_state) {
        case State::Idle: break;
        case State::Tell:
            if (hasTarget) {
                UpdateTargetPosition();
                // Glides from the start to the tracked point in the first TrackTime seconds of the
                // tell. With TellTime 2 and TrackTime 1, a timer at 1.5 gives 0.5, half of the
                // way.
                PlaceAt(SmoothStep(m_startPos, m_targetPosition, (TellTime - m_timer) / TrackTime));
            }
            if (m_timer > 0) break;
            m_state = State::Grab;
            m_aiAnimator->PlayUntilFinished(GrabAnim);
            UseSkill3();
            break;
        case State::Grab:
            // The hand follows until it strikes; from then on it stays where it hit.
            if (hasTarget && !m_hasHit) {
                UpdateTargetPosition();
                PlaceAt(m_targetPosition);
            }
            // On a miss AniEvent changes the state together with the clip, so the end of GrabAnim
            // is not mistaken for the end of the attack.
            if (!m_aiAnimator->IsPlaying(GrabAnim)) return ContinuousBehaviorResult::Finished;
            break;
        case State::Miss:
            if (!m_aiAnimator->IsPlaying(MissAnim)) return ContinuousBehaviorResult::Finished;
            break;
    }
    return ContinuousBehaviorResult::Continue;
}

void GraspMasterBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    m_state = State::Idle;
    m_hasHit = false;
    // An attack cut short after the strike may never reach its "lift" event, so the height is put
    // back here too.
    SetHeight(kHoverHeight);
    m_aiAnimator->EndAnimationIf(TellAnim);  // a hand that was stunned in it would never go
    // After a catch the controller stays in its attacking state, as this hand is about to be
    // destroyed.
    if (m_graspMasterController && !m_sentPlayerBack) m_graspMasterController->SetIsAttacking(false);
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void GraspMasterBehavior::AnimationEventTriggered(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    const std::string& event = clip->GetFrame(frame).eventInfo;
    // m_hasHit lets one grab strike once, even if the clip holds the event in several frames.
    if (event == "hit" && m_state == State::Grab && !m_hasHit) AniEvent();
    if (event == "lift") UseSkill4();
}

// --- Steps ---

void GraspMasterBehavior::UseSkill() {
    TellPeer<&GraspMasterBehavior::UseSkill>();
    m_state = State::Tell;
    m_timer = TellTime;
    m_startPos = GroundCenter(*m_aiActor->specRigidbody());
    m_aiAnimator->PlayUntilCancelled(TellAnim);
    m_aiActor->ClearPath();
    Audio::Post("Play_ENM_Grasp_Master_Lockon_01", m_gameObject);
    // Tracking starts right on the target; UpdateTargetPosition moves on from this point.
    if (SpeculativeRigidbody* target = m_behaviorSpeculator->TargetRigidbody())
        m_targetPosition = GroundCenter(*target);
    if (m_graspMasterController) m_graspMasterController->SetIsAttacking(true);
}

void GraspMasterBehavior::UpdateTargetPosition() {
    constexpr float kTrackSpeed = 10;
    TellPeer<&GraspMasterBehavior::UpdateTargetPosition>();
    // Limited to 10 units per second, so a faster player leaves the point behind. CanReach
    // measures from this point, which is what makes dodging possible.
    if (SpeculativeRigidbody* target = m_behaviorSpeculator->TargetRigidbody())
        m_targetPosition = Vector2::MoveTowards(m_targetPosition, GroundCenter(*target), kTrackSpeed * m_deltaTime);
}

void GraspMasterBehavior::UseSkill3() {
    TellPeer<&GraspMasterBehavior::UseSkill3>();
    GameObject* shadow = m_aiActor->ShadowObject;
    auto* animator = shadow ? shadow->GetComponent<spkSpriteAnimator>() : nullptr;
    if (animator && !ShadowAnim.empty()) animator->Play(ShadowAnim);
}

void GraspMasterBehavior::UseSkill4() {
    TellPeer<&GraspMasterBehavior::UseSkill4>();
    SetHeight(kHoverHeight);
}

void GraspMasterBehavior::AniEvent() {
    constexpr float kSafeSpotTime = 0.5f;
    TellPeer<&GraspMasterBehavior::AniEvent>();
    SetHeight(0);
    m_hasHit = true;
    if (m_graspMasterController) m_graspMasterController->OnAttack();
    EnemyGrip::ForceBlank(*m_aiActor);
    auto* player = As<PlayerController>(m_behaviorSpeculator->PlayerTarget());
    // A target that is not a player, can't be grabbed or stands 1 unit or more from the tracked
    // point counts as a miss.
    if (player && CanReach(*player)) {
        BanishPlayer(*player);
    } else {
        m_state = State::Miss;
        m_aiAnimator->PlayUntilFinished(MissAnim);
    }
    m_aiActor->MoveToSafeSpot(kSafeSpotTime);
}

// --- The hand and the player ---

void GraspMasterBehavior::PlaceAt(Vector2 point) const {
    m_aiActor->transform()->SetPosition(point + m_posOffset);
    // The transform was set directly, so the rigidbody has to take over the new place.
    m_aiActor->specRigidbody()->Reinitialize();
}

void GraspMasterBehavior::SetHeight(float height) const {
    m_aiActor->sprite()->HeightOffGround = height;
    m_aiActor->sprite()->UpdateZDepth();
}

bool GraspMasterBehavior::CanReach(const PlayerController& player) const {
    constexpr float kReach = 1;
    return player.CanBeGrabbed() && Vector2::Distance(GroundCenter(*player.specRigidbody()), m_targetPosition) < kReach;
}

void GraspMasterBehavior::BanishPlayer(PlayerController& player) {
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TIMES_HIT_WITH_THE_GRIPPY, 1);
    // The controller's own number wins only from 1 upwards; with 0, or with no controller,
    // RoomsToSendBackward applies.
    const int ownRooms = m_graspMasterController ? m_graspMasterController->Grip_OverrideRoomsToSendBackward : -1;
    const int rooms = ownRooms >= 1 ? ownRooms : RoomsToSendBackward;
    const std::vector<RoomHandler*> way = WayBack(player.CurrentRoom(), rooms);
    // The way includes the room the player is in, so a size of 1 means that no earlier room was
    // found.
    if (way.size() > 1) {
        player.RespawnInPreviousRoom(false, PlayerController::EscapeSealedRoomStyle::GRASP_MASTER, true, way.back());
        // Resets the rooms passed over, but neither the first nor the last: of four rooms on the
        // way, the second and the third.
        for (size_t i = 1; i + 1 < way.size(); ++i) way[i]->ResetPredefinedRoomLikeDarkSouls();
        Log::Message("Sending the player back {0} rooms (attempted {1})", way.size() - 1, std::max(rooms, 1));
    } else {
        player.RespawnInPreviousRoom(false, PlayerController::EscapeSealedRoomStyle::GRASP_MASTER, true);
        Log::Message("No room leads back from here; sending the player to the previous one");
    }
    // Stops the player's motion and wards off knockback for a moment, so that nothing from the
    // fight pushes them on in the new room.
    player.specRigidbody()->Velocity = Vector2::Zero();
    player.knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
    // The routine is static and holds its own reference to the hand, so it doesn't read this
    // behavior while it runs.
    m_aiActor->StartRoutine(ForceAnimateCR(m_aiActor));
    m_sentPlayerBack = true;
}

// Through rooms that were visited, towards the entrance; it begins with the first room.
std::vector<RoomHandler*> GraspMasterBehavior::WayBack(RoomHandler* start, int rooms) const {
    std::vector<RoomHandler*> way = {start};
    // One more than the rooms to go back, because the start is counted: 3 rooms back make a list
    // of 4. Zero or less leaves just the start.
    while (static_cast<int>(way.size()) < rooms + 1) {
        std::vector<RoomHandler*> candidates;
        for (RoomHandler* room : way.back()->connectedRooms) {
            bool isHallway = room->area->IsProceduralRoom && !room->area->proceduralCells.empty();
            // Each step must come strictly nearer to the entrance, so the way can't turn round.
            // Procedural rooms made of cells are hallways and are no place to arrive in.
            if (room->hasEverBeenVisited && room->distanceFromEntrance < way.back()->distanceFromEntrance &&
                !isHallway && std::ranges::find(way, room) == way.end())
                candidates.push_back(room);
        }
        // A dead end gives a shorter way than asked for, and the caller uses what there is.
        if (candidates.empty()) break;
        way.push_back(OrvikUtility::RandomElement(candidates));
    }
    return way;
}

// The hand finishes its work while time stands still, and goes.
FreeRoutine GraspMasterBehavior::ForceAnimateCR(Ref<AIActor> hand) {
    constexpr float kDuration = 3.9f;
    co_await During(kDuration, InvariantTime, [&] {
        // Hand and shadow are advanced by the same fixed step, which keeps their clips together.
        hand->spriteAnimator()->UpdateAnimation(GameManager::INVARIANT_DELTA_TIME);
        GameObject* shadow = hand->ShadowObject;
        if (auto* animator = shadow ? shadow->GetComponent<spkSpriteAnimator>() : nullptr)
            animator->UpdateAnimation(GameManager::INVARIANT_DELTA_TIME);
    });
    // The behaviors are interrupted while the hand still exists, and only then is its object
    // destroyed.
    hand->behaviorSpeculator()->InterruptAndDisable();
    hand->gameObject()->Destroy();
}

/*
 * Lets a creature call enemies into its room unless the room is too full. Update has UseSkill3
 * choose a layer, work out how many to spawn and start the animation; the enemies then come at
 * once through UseSkill, or one by one through SpawnOneDude while ContinuousUpdate runs. An
 * optional delay follows, and EndContinuousUpdate brings back the gun and starts the cooldowns. A
 * static cooldown shared by all instances spaces out their calls.
 */
#include "ai/SpawnReinforcementsBehavior.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "core/OrvikUtility.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"

CLASS(SpawnReinforcementsBehavior, BasicAttackBehavior, MaxRoomOccupancy, OverrideMaxOccupancyToSpawn,
      ReinforcementIndices, indexType, StaggerSpawns, staggerMode, staggerDelay, StopDuringAnimation, DisableDrops,
      DelayAfterSpawn, DelayAfterSpawnMinOccupancy, DirectionalAnimation, HideGun, StaticCooldown);

bool SpawnReinforcementsBehavior::IsReady() { return BasicAttackBehavior::IsReady() && s_staticCooldown <= 0; }

// The cooldown of all is lowered by whoever comes first in a frame.
void SpawnReinforcementsBehavior::Upkeep() {
    BasicAttackBehavior::Upkeep();
    // The exchange stores this frame's number and yields the one before, so the test holds for one
    // instance a frame. Otherwise three creatures would run the shared cooldown down three times
    // as fast.
    if (s_staticCooldown > 0 && std::exchange(s_lastStaticUpdateFrameNum, Time::FrameCount()) != Time::FrameCount())
        DecrementTimer(s_staticCooldown);
    DecrementTimer(m_staggerTimer);
}

int SpawnReinforcementsBehavior::Occupancy() const {
    return m_aiActor->parentRoom->GetActiveEnemiesCount(RoomHandler::ActiveEnemyType::All);
}

BehaviorResult SpawnReinforcementsBehavior::Update() {
    BehaviorResult result = BasicAttackBehavior::Update();
    if (result != BehaviorResult::Continue || !IsReady()) return result;
    // UseSkill3 has already started the cooldowns when it answers Continue, so nothing is left to
    // do here.
    if (UseSkill3() == BehaviorResult::Continue) return BehaviorResult::Continue;
    if (StaggerSpawns) {
        m_reinforceSubIndex = 0;
        if (staggerMode == StaggerMode::Timer)
            m_staggerTimer = staggerDelay;
        else
            m_aiAnimator->spriteAnimator()
                ->AnimationEventTriggered.Add<&SpawnReinforcementsBehavior::HandleAnimationEvent>(this);
    } else if (m_thingsToSpawn > 0) {
        UseSkill();
    }
    // With no animation to wait for and nobody to stagger, the attack is over within this call,
    // and the cooldowns start here instead of in EndContinuousUpdate.
    if (StopDuringAnimation || StaggerSpawns) {
        m_updateEveryFrame = true;
        m_state = State::Spawning;
        return BehaviorResult::RunContinuous;
    }
    UpdateCooldowns();
    return BehaviorResult::SkipRemainingClassBehaviors;
}

ContinuousBehaviorResult SpawnReinforcementsBehavior::ContinuousUpdate() {
    if (m_state == State::Spawning) {
        if (!HasReleasedAll()) return ContinuousBehaviorResult::Continue;
        if (DelayAfterSpawn <= 0) return ContinuousBehaviorResult::Finished;
        m_timer = DelayAfterSpawn;
        m_state = State::PostSpawnDelay;
        return ContinuousBehaviorResult::Continue;
    }
    DecrementTimer(m_timer);
    // The wait ends early once the room has emptied enough: with a minimum of 2, as soon as fewer
    // than 2 enemies are active. A minimum of 0 turns this off.
    bool isCalm = DelayAfterSpawnMinOccupancy > 0 && Occupancy() < DelayAfterSpawnMinOccupancy;
    return isCalm || m_timer <= 0 ? ContinuousBehaviorResult::Finished : ContinuousBehaviorResult::Continue;
}

bool SpawnReinforcementsBehavior::HasReleasedAll() {
    if (StaggerSpawns && staggerMode == StaggerMode::Timer) {
        // Update has set the timer, so the first enemy also waits a full delay: three enemies with
        // a delay of 1 come at about 1, 2 and 3, and the third ends the spawning.
        if (m_staggerTimer > 0) return false;
        SpawnOneDude();
        m_staggerTimer = staggerDelay;
        return m_thingsToSpawn <= 0;
    }
    if (m_aiAnimator->IsPlaying(DirectionalAnimation)) return false;
    // The animation may have fewer "spawn" events than there are enemies to come; those left over
    // come together now.
    if (StaggerSpawns && m_thingsToSpawn > 0) UseSkill2();
    return true;
}

void SpawnReinforcementsBehavior::EndContinuousUpdate() {
    BasicAttackBehavior::EndContinuousUpdate();
    ToggleGun(true);
    // Mirrors the condition under which Update added the handler, which would otherwise pile up
    // with each attack.
    if (StaggerSpawns && staggerMode == StaggerMode::Animation)
        m_aiAnimator->spriteAnimator()
            ->AnimationEventTriggered.Remove<&SpawnReinforcementsBehavior::HandleAnimationEvent>(this);
    m_updateEveryFrame = false;
    UpdateCooldowns();
}

void SpawnReinforcementsBehavior::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frame) {
    if (m_thingsToSpawn > 0 && clip->GetFrame(frame).eventInfo == "spawn") SpawnOneDude();
}

void SpawnReinforcementsBehavior::ToggleGun(bool value) const {
    if (HideGun && m_aiShooter) m_aiShooter->ToggleGunAndHandRenderers(value, "SpawnReinforcementBehavior");
}

// --- Steps ---

// Continue when the room is full.
BehaviorResult SpawnReinforcementsBehavior::UseSkill3() {
    TellPeer<&SpawnReinforcementsBehavior::UseSkill3>();
    m_reinforceIndex = indexType == IndexType::Ordered ? ReinforcementIndices.at(m_timesReinforced)
                                                       : OrvikUtility::RandomElement(ReinforcementIndices);
    ++m_timesReinforced;
    const auto& layers = m_aiActor->parentRoom->remainingReinforcementLayers;
    bool isKnown = m_reinforceIndex >= 0 && m_reinforceIndex < std::ssize(layers);
    m_thingsToSpawn = isKnown ? static_cast<int>(layers[m_reinforceIndex]->placedObjects.size()) : 0;
    // A positive override decides only whether to spawn, while the number still comes from
    // MaxRoomOccupancy: with an override of 3, a maximum of 6 and 2 enemies present, 4 are asked
    // for. A negative limit means no limit, and the count stays that of the layer.
    int limit = OverrideMaxOccupancyToSpawn > 0 ? OverrideMaxOccupancyToSpawn : MaxRoomOccupancy;
    if (limit >= 0) {
        if (Occupancy() >= limit) {
            UpdateCooldowns();
            return BehaviorResult::Continue;
        }
        m_thingsToSpawn = MaxRoomOccupancy - Occupancy();
    }
    s_staticCooldown += StaticCooldown;
    if (!DirectionalAnimation.empty()) m_aiAnimator->PlayUntilFinished(DirectionalAnimation, true);
    // The same condition makes Update run on continuously, which matters because the gun comes
    // back in EndContinuousUpdate.
    if (StopDuringAnimation || StaggerSpawns) ToggleGun(false);  // until the attack ends
    if (StopDuringAnimation) m_aiActor->ClearPath();
    return BehaviorResult::RunContinuous;
}

void SpawnReinforcementsBehavior::UseSkill() {
    TellPeer<&SpawnReinforcementsBehavior::UseSkill>();
    Release(0, m_thingsToSpawn);
}

void SpawnReinforcementsBehavior::UseSkill2() {
    TellPeer<&SpawnReinforcementsBehavior::UseSkill2>();
    Release(m_reinforceSubIndex, m_thingsToSpawn);
}

void SpawnReinforcementsBehavior::SpawnOneDude() {
    TellPeer<&SpawnReinforcementsBehavior::SpawnOneDude>();
    // The index moves on with each enemy, so that UseSkill2 can continue where the single spawns
    // stopped.
    Release(m_reinforceSubIndex++, 1);
    --m_thingsToSpawn;
}

void SpawnReinforcementsBehavior::Release(int firstObject, int count) const {
    m_aiActor->parentRoom->TriggerReinforcementLayer(m_reinforceIndex, false, DisableDrops, firstObject, count, false);
}

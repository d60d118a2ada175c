/*
 * Carries an enemy from its placement in a room, through the start of its fight, to the work of
 * each frame. Placement registers it with the room and holds back a boss whose room the player
 * isn't in yet. OnEngaged then picks State and m_awakenAnimation, and UpdateAwakening and
 * UpdateInvisibility read them in later frames until the enemy is Normal, visible and solid.
 * EachFrame runs these steps in a fixed order, and a dead enemy leaves it early with nothing but
 * its knockback. Moving, health overrides and a boss's growing resistances come after that point.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/Befriending.h"
#include "actors/CustomDoers.h"
#include "actors/Doorways.h"
#include "actors/GameActorFireEffect.h"
#include "actors/GameActorFreezeEffect.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "core/OrvikTime.h"
#include "core/Rules.h"
#include "core/shown/BossBars.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/cells/CellVisualData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/audio/HeldSound.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/net/Network.h"
#include "engine/scene/Members.h"
#include "items/synergies/CustomSynergyType.h"
#include "net/GameNetPortal.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "text/StringTableManager.h"
#include "world/SpawnManager.h"

// --- In its room ---

void AIActor::ConfigureOnPlacement(RoomHandler* room) {
    // WaitForIntro writes to parentRoom, so this has to be set before the boss check below.
    parentRoom = room;
    room->RegisterEnemy(this);
    room->Entered.Add<&AIActor::OnPlayerEntered>(this);
    GameManager* game = GameManager::Instance();
    const PlayerController* player = game->BestActivePlayer();
    // With no active player, or with the player already in this room, a boss is left solid from
    // the start.
    if (healthHaver()->IsBoss() && !game->InTutorial && player && player->CurrentRoom() != room) WaitForIntro();
}

// A boss that can't drop items hands its own loot table to the room as the reward. The bodies of
// its children stop colliding too, not just its main one.
void AIActor::WaitForIntro() {
    if (!CanDropItems && CustomLootTable) parentRoom->OverrideBossRewardTable = CustomLootTable;
    for (auto* body : gameObject()->GetComponentsInChildren<SpeculativeRigidbody>()) body->CollideWithOthers = false;
    IsGone = true;
}

// --- The beginning of its fight ---

void AIActor::SetHasBeenEngaged(bool value) {
    // False does nothing: an engagement can't be taken back through here.
    if (value) OnEngaged();
}

// A Charm resistance of 1 or more rules it out, while 0.9 still lets it through. An enemy without
// a HealthHaver counts as no boss.
bool Befriending::IsPossible(const AIActor& enemy) {
    const HealthHaver* health = enemy.healthHaver();
    return !enemy.ImmuneToAllEffects && enemy.GetResistanceForEffectType(EffectResistanceType::Charm) < 1 &&
           !(health && health->IsBoss());
}

// The check comes first, so an enemy that can't be charmed keeps its place in the room's clearing
// and leaves the room's HP percentage alone.
void Befriending::Do(AIActor& enemy, GameActorEffect* charm) {
    if (!IsPossible(enemy)) return;
    enemy.IgnoreForRoomClear = true;
    if (enemy.parentRoom) enemy.parentRoom->ResetEnemyHPPercentage();
    enemy.ApplyEffect(charm);
}

// Does its work once, as m_hasBeenEngaged turns later calls away. Reinforcements skip the custom
// engagement and go straight to the awakening.
void AIActor::OnEngaged(bool isReinforcement) {
    if (m_hasBeenEngaged) return;
    if (SetsFlagOnActivation) GameStatsManager::Instance()->SetFlag(FlagToSetOnActivation, true);
    // This returns before m_hasBeenEngaged is set. A later call therefore gets past the first
    // check, finds the doer finished and goes on to the steps below.
    if (!isReinforcement && m_customEngageDoer && !m_customEngageDoer->IsFinished()) {
        StartRoutine(PlayCustomEngagement());
        return;
    }
    if (invisibleUntilAwaken) ToggleRenderers(true);
    if (aiAnimator() && m_awakenAnimation.empty())
        m_awakenAnimation = AwakenAnimType == AwakenAnimationType::Spawn ? aiAnimator()->PlayDefaultAwakenedState()
                                                                         : aiAnimator()->PlayDefaultSpawnState();
    // Without an animation name there is nothing to wait for, so the enemy skips Awakening and can
    // act at once.
    State = m_awakenAnimation.empty() ? ActorState::Normal : ActorState::Awakening;
    // Has to follow ToggleRenderers(true), which switches the gun and hands on with everything
    // else. UpdateAwakening lifts this again under the same "Awaken" key.
    if (invisibleUntilAwaken && State == ActorState::Awakening && aiShooter())
        aiShooter()->ToggleGunAndHandRenderers(false, "Awaken");
    if (healthHaver()->HasHealthBar()) ShowHealthBar();
    if (OnEngagedVFX) ShowEngagement();
    // Needed for the call's last parameter; the number itself isn't used.
    int count;
    if (IdentifierForEffects == EnemyTypeIdentifier::SNIPER_TYPE &&
        PlayerController::AnyoneHasActiveBonusSynergy(CustomSynergyType::SNIPER_VARE, count))
        Befriending::Do(*this, GameManager::Instance()->Dungeon()->sharedSettingsPrefab->DefaultPermanentCharmEffect);
    m_hasBeenEngaged = true;
}

// The next one who engages the enemy completes it.
Routine AIActor::PlayCustomEngagement() {
    // Looks once a frame whether the intro is over, and cleans up after that. It doesn't engage
    // the enemy itself.
    m_customEngageDoer->StartIntro();
    while (!m_customEngageDoer->IsFinished()) co_await NextFrame();
    m_customEngageDoer->OnCleanup();
}

void AIActor::ShowHealthBar() {
    // An empty override name falls back to the actor's own name; otherwise it is a key into the
    // enemies' string table.
    const std::string& key = healthHaver()->overrideBossName;
    BossBars::OnFightBegun(healthHaver(), key.empty() ? GetActorName() : StringTableManager::GetEnemiesString(key));
}

void AIActor::ShowEngagement() {
    GameObject* vfx = SpawnManager::SpawnVFX(OnEngagedVFX);
    spkBaseSprite* vfxSprite = vfx ? vfx->GetComponent<spkBaseSprite>() : nullptr;
    if (!vfxSprite) return;
    Vector2 place = sprite()->GetRelativePositionFromAnchor(OnEngagedVFXAnchor);
    // The parent comes first, so that the position below counts from the enemy and the effect
    // moves along with it.
    vfx->transform()->SetParent(transform());
    vfx->transform()->SetLocalPosition({place.x, place.y, -0.1f});
    // Keeps the sprite from working out its own depth in place of the -0.1 given above.
    vfxSprite->automaticallyManagesDepth = false;
    sprite()->AttachRenderer(vfxSprite);
}

// Ends the awakening in the first frame in which its animation no longer plays. An enemy without
// an animator passes at once.
void AIActor::UpdateAwakening() {
    if (State != ActorState::Awakening) return;
    if (!m_awakenAnimation.empty() && aiAnimator() && aiAnimator()->IsPlaying(m_awakenAnimation)) return;
    if (aiShooter()) {
        // The gun and hands can be held back under either key, so both are released.
        aiShooter()->ToggleGunAndHandRenderers(true, "Reinforce");
        aiShooter()->ToggleGunAndHandRenderers(true, "Awaken");
    }
    State = ActorState::Normal;
    if (aiAnimator() && m_awakenAnimation == "spawn") aiAnimator()->OnSpawnCompleted();
}

// While the enemy is inactive, this hides it again if its renderer has been switched on. Once it
// is Normal it becomes solid, and clearing the flag ends this work for good.
void AIActor::UpdateInvisibility() {
    if (!invisibleUntilAwaken) return;
    if (State == ActorState::Inactive && renderer() && renderer()->IsEnabled()) ToggleRenderers(false);
    if (State != ActorState::Normal) return;
    SetIsPresent(true);
    invisibleUntilAwaken = false;
}

// --- What happens to it ---

void AIActor::Damaged(float, float, CoreDamageTypes, DamageCategory damageCategory, Vector2 damageDirection) {
    // Any hurt starts the fight, even damage over time, which is kept from playing the hit
    // animation below.
    if (!m_hasBeenEngaged) OnEngaged();
    if (damageCategory != DamageCategory::DamageOverTime && aiAnimator()) aiAnimator()->PlayHitState(damageDirection);
}

void AIActor::HandleAnimationEvent(spkSpriteAnimator*, spkSpriteAnimationClip* clip, int frameNumber) {
    using OutlineModifier = spkSpriteAnimationFrameOutlineModifier;
    const spkSpriteAnimationFrame& frame = clip->GetFrame(frameNumber);
    for (const ActorAudioEvent& sound : animationAudioEvents)
        if (sound.eventTag == frame.eventInfo) Audio::Post(sound.eventName, gameObject());
    // Unspecified leaves the outlines as they are; the other values switch them on or off.
    if (frame.eventOutline != OutlineModifier::Unspecified) SetOutlines(frame.eventOutline == OutlineModifier::TurnOn);
    // A frame marked finishedSpawning makes the enemy solid and vulnerable while its animation
    // still runs. Once it is Normal, such marks are ignored.
    if (State == ActorState::Normal || !frame.finishedSpawning) return;
    SetIsPresent(true);
    healthHaver()->vulnerable = true;
}

void AIActor::ProcessHealthOverrides() {
    for (HealthOverride& change : HealthOverrides) {
        // Fires at the threshold or below it: with a HealthPercentage of 0.5, a reading of 0.51
        // waits and 0.5 applies the change.
        if (change.HasBeenUsed || healthHaver()->GetCurrentHealthPercentage() > change.HealthPercentage) continue;
        // Marked before the field is looked up, so a wrong name is logged once and not in every
        // frame.
        change.HasBeenUsed = true;
        if (DataMember field = DataMember::Find(GetClass(), change.Stat))
            field.Set(this, change.Value);
        else
            Log::Error("Failed to find the field {0} on AIActor.", change.Stat);
    }
}

// --- Frame ---

// A gate has shut over him or before him, and no shot reaches him there.
static void ComeBackFromDoorway(AIActor& enemy) {
    // Checked in frames 0, 90, 180 and so on, which at 60 frames a second is every 1.5 seconds.
    // Bosses and mimics are left out, and the room must be sealed.
    constexpr int kFramesBetweenChecks = 90;
    if (Time::FrameCount() % kFramesBetweenChecks != 0 || GameNetPortal::IsViceClient()) return;
    const bool isFighting = enemy.IsNormalEnemy && enemy.State == AIActor::ActorState::Normal && enemy.isPassable &&
                            !enemy.healthHaver()->IsBoss() && !enemy.IsMimicEnemy();
    if (isFighting && enemy.parentRoom && enemy.parentRoom->IsSealed() && HasRunOut(enemy)) enemy.TeleportSomewhere();
}

void AIActor::EachFrame() {
    GameActor::EachFrame();
    FollowRooms();
    ComeBackFromDoorway(*this);
    // Set anew each frame from the animation, so reflecting stops by itself when the invulnerable
    // frames end.
    if (ReflectsProjectilesWhileInvulnerable && specRigidbody() && spriteAnimator())
        specRigidbody()->ReflectProjectiles = specRigidbody()->ReflectBeams =
            spriteAnimator()->QueryInvulnerabilityFrame();
    // Runs before UpdateInvisibility, so an enemy whose awakening ends here can become solid in
    // the same frame.
    UpdateAwakening();
    Rules::EnemyActs(*this);
    UpdateInvisibility();
    const bool isInAir = specRigidbody() && !specRigidbody()->IsEnabled();  // it leaps
    // Enemies that may path over pits are spared the check, and so is one in mid-leap.
    if ((PathableTiles & CellTypes::PIT) == CellTypes{} && !isInAir) HandlePitChecks();
    // A dead enemy keeps sliding from its last knockback, or stops if that is prevented. Aiming,
    // steering and health overrides are skipped.
    if (healthHaver()->IsDead()) {
        specRigidbody()->Velocity = PreventDeathKnockback ? Vector2() : KnockbackVelocity;
        return;
    }
    TellFloorType();
    if (aiShooter()) aiShooter()->AimAtTarget();
    Move();
    UpdateBlackPhantomShaders();
    UpdateBlackPhantomParticles();
    ProcessHealthOverrides();
    if (healthHaver()->IsBoss()) GetUsedToEffects();
}

// A mimic belongs to the room in which it is.
void AIActor::FollowRooms() {
    if (!IsMimicEnemy()) return;
    RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(GridPosition());
    // Where no room is found, it stays registered with the one it had.
    if (!room || room == parentRoom) return;
    if (parentRoom) parentRoom->DeregisterEnemy(this, true);  // which wins nothing
    parentRoom = room;
    room->RegisterEnemy(this);
}

void AIActor::TellFloorType() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (!dungeon || !dungeon->data) return;
    CellVisualDataCellFloorType type = dungeon->GetFloorTypeFromPosition(specRigidbody()->UnitBottomCenter());
    // The audio switch is set when the floor type changes, not in every frame.
    if (m_prevFloorType == type) return;
    m_prevFloorType = type;
    Audio::SetSwitch("FS_Surfaces", ToText(type), gameObject());
}

void AIActor::Move() {
    Vector2 voluntary = VoluntaryMovementVelocity();
    bool isMoving = voluntary != Vector2();
    // The exchange stores this frame's answer and returns the last one, so an event begins on a
    // change between standing and moving and not on each step.
    if (UseMovementAudio && isMoving != std::exchange(m_audioMovedLastFrame, isMoving))
        HeldSound::Begin(this, isMoving ? StartMovingEvent : StopMovingEvent);
    // In multiplayer the server alone sets an enemy's velocity; in single player, or for an actor
    // that is no enemy, it is set here too.
    if (!GameNetPortal::IsMultiplayerMode() || Network::IsServer() || !IsEnemy())
        specRigidbody()->Velocity =
            ApplyMovementModifiers(voluntary, KnockbackVelocity) * LocalTimeScale + ImpartedVelocity;
    // An imparted velocity lasts one frame and isn't slowed by LocalTimeScale. With a modified
    // velocity of 4, a scale of 0.5 and 1 imparted, the body gets 4 * 0.5 + 1 = 3.
    ImpartedVelocity = {};
    if (m_isSafeMoving) SlideToSafeSpot();
    m_lastPosition = specRigidbody()->UnitCenter();
}

// A boss can't be frozen or burnt for ever.
void AIActor::GetUsedToEffects() {
    // Resistance grows with the time the effect lasts and isn't lowered here afterwards. The clamp
    // lifts it to the minimum in the first frame: with a minimum of 0.2, a boss at 0 jumps to 0.2
    // and climbs from there up to the maximum.
    auto raise = [this](EffectResistanceType type, float perSecond, float min, float max) {
        float resistance = GetResistanceForEffectType(type) + perSecond * OrvikTime::DeltaTime();
        SetResistance(type, Mathf::Clamp(resistance, min, max));
    };
    using Fire = GameActorFireEffect;
    using Freeze = GameActorFreezeEffect;
    if (FreezeAmount > 0)
        raise(EffectResistanceType::Freeze, Freeze::BossResistanceDelta, Freeze::BossMinResistance,
              Freeze::BossMaxResistance);
    if (GetEffect(EffectResistanceType::Fire))
        raise(EffectResistanceType::Fire, Fire::BossResistanceDelta, Fire::BossMinResistance, Fire::BossMaxResistance);
}

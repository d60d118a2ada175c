/*
 * Moves an enemy into play and out of it: falls into pits, late arrivals, the check when a player
 * enters, and the pace of turbo mode. Fall starts the routine FallDown, which hides the sprite and
 * ends in DieInPit, while RecoverFromFall switches back on what the fall switched off.
 * HandleReinforcementFallIntoRoom starts Arrive, which keeps the enemy hidden until Appear. The
 * gun is hidden and shown under a reason, so both calls of a pair must pass the same string.
 */
#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/CustomDoers.h"
#include "actors/Doorways.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "ai/Pathfinder.h"
#include "ai/TargetPlayerBehavior.h"
#include "bosses/enemies/DuzEvudirManController.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Over.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/ResourceCache.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "world/SpawnManager.h"
#include "world/effects/TileSpriteClipper.h"
#include "world/games/TurboModeController.h"

static const std::string kReinforce = "Reinforce";

void AIActor::ToggleGun(bool value, const std::string& reason) {
    if (aiShooter()) aiShooter()->ToggleGunAndHandRenderers(value, reason);
}

// --- Pits ---

bool AIActor::IsOverPit() const {
    // Uses the centre of the ground collider, or that of the whole actor when it has no body or no
    // such collider.
    const PixelCollider* ground = specRigidbody() ? specRigidbody()->GroundPixelCollider() : nullptr;
    return GameManager::Instance()->Dungeon()->CellSupportsFalling(ground ? ground->UnitCenter() : CenterPosition());
}

void AIActor::Fall() {
    // A second call during a fall would start a second FallDown and save the wrong height.
    if (m_isFalling) return;
    GameActor::Fall();
    if (behaviorSpeculator()) behaviorSpeculator()->InterruptAndDisable();
    ToggleGun(false, "Pitfall");
    if (aiAnimator()) {
        // Turbo mode may have sped up the awakening clip. The pace goes back to 1 before the pit
        // clip starts.
        ResetAnimationPace();
        auto isKnown = [this](const char* clip) { return spriteAnimator() && spriteAnimator()->GetClipByName(clip); };
        // The override wins, then "pitfall" as a directional animation or plain clip, then
        // "pitfall_right". With none of them nothing is played, and FallDown hides the sprite
        // after its shortest time.
        if (!OverridePitfallAnim.empty())
            aiAnimator()->PlayUntilCancelled(OverridePitfallAnim);
        else if (aiAnimator()->HasDirectionalAnimation("pitfall") || isKnown("pitfall"))
            aiAnimator()->PlayUntilCancelled("pitfall");
        else if (isKnown("pitfall_right"))
            aiAnimator()->PlayUntilCancelled("pitfall_right");
    }
    // SinkBelowEdge overwrites the height, and FallDown puts this value back before the enemy
    // dies.
    m_heightBeforeFall = sprite()->HeightOffGround;
    specRigidbody()->MovementRestrictor.Add<&AIActor::StayInPit>(this);
    StartRoutine(FallDown());
}

// FallDown polls this to learn when the sprite may vanish. Without an animator the answer is
// false, so the fall lasts little longer than its minimum.
bool AIActor::IsPitfallAnimationPlaying() const {
    if (!aiAnimator()) return false;
    return aiAnimator()->IsPlaying("pitfall") || aiAnimator()->IsPlaying("pitfall_down") ||
           aiAnimator()->IsPlaying("pitfall_right") ||
           (!OverridePitfallAnim.empty() && aiAnimator()->IsPlaying(OverridePitfallAnim));
}

// Works as a one-way gate for each corner of the hitbox: a corner over floor may move over the
// pit, but a step that would take a corner from pit to floor is refused.
void AIActor::StayInPit(SpeculativeRigidbody* body, IntVector2 previousPixelOffset, IntVector2 pixelOffset,
                        bool& validLocation) {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const PixelCollider* hitbox = body->HitboxPixelCollider();
    for (IntVector2 corner : {hitbox->LowerLeft(), hitbox->LowerRight(), hitbox->UpperLeft(), hitbox->UpperRight()}) {
        auto isPit = [&](IntVector2 offset) {
            return dungeon->CellSupportsFalling(PhysicsEngine::PixelToUnitMidpoint(corner + offset));
        };
        // The flag is only ever cleared here, so a refusal that came in with the call stays.
        if (validLocation && isPit(previousPixelOffset) && !isPit(pixelOffset)) validLocation = false;
    }
}

// Speeds the body downwards each frame until the renderer is off. After 0.1 seconds at 80 units
// per second squared it moves at 8 units per second and has sunk about 0.4 units.
Routine AIActor::FallDown() {
    constexpr float kGravity = 80;
    constexpr float kLeastTime = 0.1f;
    SpeculativeRigidbody* body = specRigidbody();
    Renderer* picture = sprite()->GetComponent<Renderer>();
    // Tiles and other bodies must not stop the fall. RecoverFromFall turns both back on.
    body->CollideWithTileMap = body->CollideWithOthers = false;
    IsGone = true;
    HasSplashed = false;
    bool isBelowEdge = false, isReady = false;
    Vector2 velocity;
    float elapsed = 0;
    do {
        velocity.y -= kGravity * LocalDeltaTime();
        // Both must hold: 0.1 seconds have passed and no pit clip is playing. An enemy with a clip
        // therefore stays visible to the clip's end.
        if (elapsed > kLeastTime && !IsPitfallAnimationPlaying()) {
            picture->SetEnabled(false);
            SpriteOutlineManager::ToggleOutlineRenderers(sprite(), false);
            velocity = {};
            // If other code enables the renderer again, the loop goes on and hides it once more,
            // but the splash isn't repeated.
            if (!std::exchange(HasSplashed, true))
                GameManager::Instance()->Dungeon()->tileIndices.DoSplashAtPosition(sprite()->WorldCenter());
        }
        // isReady is tested before it is updated, so the sinking comes one frame after the top of
        // the sprite is first over the pit. isBelowEdge keeps it to a single time, or clippers
        // would be added each frame.
        if (isReady && !std::exchange(isBelowEdge, true)) SinkBelowEdge();
        isReady = isReady || GameManager::Instance()->Dungeon()->CellSupportsFalling(sprite()->WorldTopCenter());
        body->Velocity = velocity;
        sprite()->UpdateZDepth();
        elapsed += LocalDeltaTime();
        co_await NextFrame();
    } while (picture->IsEnabled());
    sprite()->HeightOffGround = m_heightBeforeFall;
    // Matches the Add in Fall. The height and the restrictor are put back before DieInPit, which
    // may leave the enemy alive.
    body->MovementRestrictor.Remove<&AIActor::StayInPit>(this);
    DieInPit();
}

// The floor before the pit hides it from now on.
void AIActor::SinkBelowEdge() {
    sprite()->HeightOffGround = -4;
    // Other enemies are only lowered. Normal ones also get a clipper on the sprite and on each of
    // its outlines.
    if (!IsNormalEnemy) return;
    std::vector<spkBaseSprite*> parts = SpriteOutlineManager::GetOutlineSprites(sprite());
    parts.push_back(sprite());
    for (const spkBaseSprite* part : parts) {
        if (!part) continue;
        auto* clipper = part->gameObject()->AddComponent<TileSpriteClipper>();
        clipper->doOptimize = false;
        clipper->updateEveryFrame = true;
        clipper->clipMode = TileSpriteClipper::ClipMode::PitBounds;
    }
}

// A handler can set suppressDamage to take over. The enemy then keeps its health, and the kill
// isn't counted.
void AIActor::DieInPit() {
    bool suppressDamage = false;
    CustomPitDeathHandling(this, suppressDamage);
    if (suppressDamage) return;
    // Invulnerability and the minimum health go first, as either could keep the enemy alive
    // through the damage below.
    healthHaver()->EndAllInvulnerability();
    healthHaver()->minimumHealth = 0;
    healthHaver()->ApplyDamage(std::numeric_limits<float>::max(), {}, "enemy pit", CoreDamageTypes::None,
                               DamageCategory::Unstoppable, true);
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::ENEMIES_KILLED_WITH_PITS, 1);
}

// The counterpart of Fall and of the first lines of FallDown. Anything more that those switch off
// has to be switched on here.
void AIActor::RecoverFromFall() {
    GameActor::RecoverFromFall();
    if (behaviorSpeculator()) behaviorSpeculator()->SetEnabled(true);
    ToggleGun(true, "Pitfall");
    SetLayerRecursively(gameObject(), Layers::FG_Reflection);
    // The pit clip was started with PlayUntilCancelled, so it must be ended by hand.
    if (aiAnimator()) aiAnimator()->EndAnimation();
    specRigidbody()->CollideWithTileMap = specRigidbody()->CollideWithOthers = true;
    IsGone = false;
    sprite()->GetComponent<Renderer>()->SetEnabled(true);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), true);
}

// --- Reinforcements ---

void AIActor::HandleReinforcementFallIntoRoom(float delay) {
    // OnPlayerEntered then skips its first check of the place and moves this enemy only if it has
    // run out of a sealed room.
    HasDonePlayerEnterCheck = true;
    IsInReinforcementLayer = true;
    if (GameNetPortal::IsMultiplayerMode())
        GameNetPortal::Instance()->NetProcessMgr->SendReinforcementFallIntoRoom(NetObjID, delay);
    // On an inactive object the flags are set and the partner is told, but no arrival starts.
    if (gameObject()->IsActive()) StartRoutine(Arrive(delay));
}

// Takes one of three ways. A custom doer runs its whole intro, an instant arrival shows the enemy
// at once, and otherwise it hides, waits and appears. The delay counts only for the third.
Routine AIActor::Arrive(float delay) {
    if (m_customReinforceDoer) {
        m_customReinforceDoer->StartIntro();
        while (!m_customReinforceDoer->IsFinished()) co_await NextFrame();
        m_customReinforceDoer->OnCleanup();
        SearchEverywhere();
        co_return;
    }
    if (reinforceType == ReinforceType::Instant) {
        ToggleRenderers(true);
        OnEngaged(true);
        co_return;
    }
    ToggleRenderers(false);
    invisibleUntilAwaken = true;
    SetIsPresent(false);
    if (behaviorSpeculator()) behaviorSpeculator()->SetEnabled(false);
    // Vulnerability and gun are both blocked under kReinforce, and Appear lifts them under the
    // same key.
    healthHaver()->SetIsVulnerable(false, kReinforce);
    ToggleGun(false, kReinforce);
    OnPostStartInitialization.Add<&AIActor::DisableOutlinesPostStart>(this);
    co_await GameSeconds(delay);

    // Only FullVfx shows the reticle and the flash. Other types wait unseen for kReticleTime and
    // the same 0.125 seconds after it.
    bool isSeen = reinforceType == ReinforceType::FullVfx;
    co_await StayHidden(isSeen ? ShowReticle() : kReticleTime);
    if (isSeen) ShowAppearance();
    co_await StayHidden(0.125f);
    Appear();
    SearchEverywhere();
}

// Hides renderers and gun again at each step of the wait, so that nothing that switches them on
// meanwhile gives the enemy away. The time is the enemy's own, from LocalDeltaTime.
Routine AIActor::StayHidden(float seconds) {
    co_await During(
        seconds, [this] { return LocalDeltaTime(); },
        [&] {
            ToggleRenderers(false);
            ToggleGun(false, kReinforce);
        });
}

// Gives the time that it takes.
float AIActor::ShowReticle() {
    // Puts the reticle at the feet, the lower centre of the sprite.
    Vector2 offset = sprite()->GetRelativePositionFromAnchor(spkBaseSprite::Anchor::LowerCenter);
    GameObject* reticle = SpawnManager::SpawnVFX(ResourceCache::Acquire("Global VFX/VFX_SpawnEnemy_Reticle"),
                                                 transform()->Position() + Vector3(offset));
    Audio::Post(OverrideSpawnReticleAudio.empty() ? "Play_ENM_spawn_reticle_01" : OverrideSpawnReticleAudio,
                gameObject());
    // Without a reticle, or below without a clip to measure, the caller still gets a usable
    // waiting time.
    if (!reticle) return kReticleTime;
    if (auto* picture = reticle->GetComponent<spkBaseSprite>()) {
        picture->HeightOffGround = -1.5f;
        picture->UpdateZDepth();
    }
    const spkSpriteAnimator* animator = reticle->GetComponent<spkSpriteAnimator>();
    return animator && animator->DefaultClip() ? animator->DefaultClip()->BaseClipLength() : kReticleTime;
}

void AIActor::ShowAppearance() {
    GameObject* vfx = SpawnManager::SpawnVFX(ResourceCache::Acquire("Global VFX/VFX_Bullet_Spawn"));
    Audio::Post(OverrideSpawnAppearAudio.empty() ? "Play_ENM_spawn_appear_01" : OverrideSpawnAppearAudio, gameObject());
    spkBaseSprite* picture = vfx ? vfx->GetComponent<spkBaseSprite>() : nullptr;
    if (!picture) return;
    // Two separate coin tosses give four ways to show the same effect.
    picture->SetFlipX(OrvikUtility::RandomBool());
    picture->SetFlipY(OrvikUtility::RandomBool());
    picture->HeightOffGround = 0.5f;
    picture->PlaceAtPositionByAnchor(specRigidbody()->UnitCenter(), spkBaseSprite::Anchor::MiddleCenter);
    picture->UpdateZDepth();
}

// Takes back what Arrive hid and chooses the state: Awakening when the animator names a spawn
// animation, or else Normal.
void AIActor::Appear() {
    if (!invisibleUntilAwaken) SetIsPresent(true);
    if (behaviorSpeculator()) behaviorSpeculator()->SetEnabled(true);
    healthHaver()->vulnerable = true;
    healthHaver()->SetIsVulnerable(true, kReinforce);
    SetOutlines(true);
    ToggleRenderers(true);  // also the outlines of what it holds
    bool isPlayingAwaken = false;
    if (aiAnimator()) m_awakenAnimation = aiAnimator()->PlayDefaultSpawnState(isPlayingAwaken);
    State = m_awakenAnimation.empty() ? ActorState::Normal : ActorState::Awakening;
    // The gun stays hidden only when a spawn animation was named but isPlayingAwaken came back
    // false.
    ToggleGun(isPlayingAwaken || State == ActorState::Normal, kReinforce);
    OnEngaged(true);
}

// Lets a reinforcement find players from anywhere: a radius of 1000, no need to see them, and no
// forgetting. The former values aren't kept, so the change is lasting.
void AIActor::SearchEverywhere() {
    constexpr float kAnywhere = 1000;
    if (!behaviorSpeculator()) return;
    for (TargetBehaviorBase* behavior : behaviorSpeculator()->TargetBehaviors) {
        auto* search = As<TargetPlayerBehavior>(behavior);
        if (!search) continue;
        search->Radius = kAnywhere;
        search->LineOfSight = false;
        search->ObjectPermanence = true;
    }
}

// --- When a player comes ---

bool HasRunOut(const AIActor& enemy) {
    const CellData* cell = GameManager::Instance()->Dungeon()->data->GetCellSafe(enemy.GridPosition());
    // A place outside the grid has no cell and doesn't count as having run out.
    if (!cell) return false;
    // Walls are left out here, since a wall cell without a grid connection says nothing about the
    // enemy's way back.
    const bool isCutOff = cell->type != CellType::WALL && !cell->isGridConnected;
    return cell->isDoorFrameCell || isCutOff ||
           (cell->parentRoom && (cell->isExitCell || cell->parentRoom != enemy.parentRoom));
}

// Checks the enemy's place the first time a player enters and moves it if needed. Later calls only
// bring back those who left a sealed room.
void AIActor::OnPlayerEntered(PlayerController*) {
    constexpr float kMinDistance = 8;
    if (!isPassable) return;
    if (HasDonePlayerEnterCheck) {  // he may have followed a player who left, and comes back
        if (parentRoom->IsSealed() && HasRunOut(*this)) TeleportSomewhere();
        return;
    }
    // The body must be ready before its centre is read below.
    specRigidbody()->Initialize();
    bool isPlaceGood = Pathfinder::Instance()->IsPassable(PathTile(), Clearance(), PathableTiles);
    if (!isPlaceGood)
        Log::Warning("Tried to spawn a {0} in an invalid location in room {1}.", Name(), parentRoom->GetRoomName());
    // At 7.5 units from a player the enemy is too near, at 8 it isn't. Harmless enemies may stay
    // close, but not in a bad place.
    bool isTooNear = DistanceToPlayers(specRigidbody()->UnitCenter()) < kMinDistance;
    if (GetComponent<DuzEvudirManController>())
        TeleportSomewhere({}, true);
    else if (!isPlaceGood || HasRunOut(*this) || (!IsHarmlessEnemy && isTooNear))
        TeleportSomewhere();
    HasDonePlayerEnterCheck = true;
}

void AIActor::ResetAnimationPace() {
    if (aiAnimator()) aiAnimator()->SetFpsScale(1);
    m_turboWake = false;
}

// Applies each factor only when its cached flag changes, because a factor applied on every call
// would pile up. With a multiplier of 1.5, a speed of 4 becomes 6 and later 4 again, provided the
// multiplier is the same both times.
void AIActor::UpdateTurboMode() {
    using Turbo = TurboModeController;
    if (CompanionOwner) return;
    bool isTurbo = GameManager::IsTurboMode();
    if (isTurbo != std::exchange(m_cachedTurboness, isTurbo)) {
        MovementSpeed = isTurbo ? MovementSpeed * Turbo::sEnemyMovementSpeedMultiplier
                                : MovementSpeed / Turbo::sEnemyMovementSpeedMultiplier;
        if (BehaviorSpeculator* speculator = behaviorSpeculator())
            speculator->MultiplyCooldownScale(isTurbo ? Turbo::sEnemyCooldownMultiplier
                                                      : 1 / Turbo::sEnemyCooldownMultiplier);
    }
    // The faster awakening ends with the state, and also with a fall, with death or when turbo
    // mode is turned off.
    bool isWaking = isTurbo && State == ActorState::Awakening && !IsFalling() && healthHaver()->IsAlive();
    if (isWaking == std::exchange(m_turboWake, isWaking) || !aiAnimator()) return;
    // Multiplies and divides instead of setting a value, so a scale that was there before
    // survives.
    aiAnimator()->SetFpsScale(isWaking ? aiAnimator()->FpsScale() * Turbo::sEnemyWakeTimeMultiplier
                                       : aiAnimator()->FpsScale() / Turbo::sEnemyWakeTimeMultiplier);
}

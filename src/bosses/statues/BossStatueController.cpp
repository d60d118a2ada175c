/*
 * Moves one statue in hops towards a target, fires a queued bullet script where it lands, and
 * changes its looks as it grows. EachFrame works out a height and a point on the ground from the
 * time in the air, then turns both into a velocity instead of placing the statue itself. The
 * patterns steer it through State, Target and the queue, while the speeds, gravity and pauses come
 * from the group's controller on the parent. Growth is a routine that runs beside the hops: it
 * makes the statue stand still and waits for it to land before its effects begin.
 */
#include "bosses/statues/BossStatueController.h"

#include "actors/AIActor.h"
#include "actors/AIBulletBank.h"
#include "actors/HealthHaver.h"
#include "bosses/statues/BossStatuesController.h"
#include "bulletscript/BulletScriptSource.h"
#include "core/CollisionLayer.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/TrailRenderer.h"
#include "engine/math/Mathf.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"
#include "world/effects/SpriteAnimatorKiller.h"

RECORD(BossStatueControllerLevelData, idleSprite, idleAnim, fireAnim, deathAnim, EyeTrailVFX);
CLASS(BossStatueController, OrvikBehaviour, shadowSprite, landVfx, attackVfx, shootPoint, levelData, transformVfx,
      transformPoints, transformDelay, transformMidDelay, transformBulletScript, duvoTransformAnim,
      duvoExplosionTransform, duvoExplosionVfx, duvoFireworksTransform, duvoFireworkdsVfx, duvoBulletScript,
      duvoPostTransformDelay);

// With the statue's middle at (10, 5) and the effect at (10, 3) the offset is (0, 2), so Play at
// (20, 8) puts the effect at (20, 6). Without an effect the animator stays null and Play does
// nothing.
void BossStatueController::GroundEffect::Detach(spkSpriteAnimator* effect, Vector2 middle) {
    if (!effect) return;
    animator = effect;
    offset = middle - Vector2(effect->transform()->Position());
    effect->transform()->SetParent(SpawnManager::Instance()->VFX);
}

void BossStatueController::GroundEffect::Play(Vector2 ground) const {
    if (!animator) return;
    animator->gameObject()->SetActive(true);
    // The same object is shown again at every landing, so its killer has to start over each time.
    if (auto* killer = animator->GetComponent<SpriteAnimatorKiller>()) killer->Restart();
    animator->transform()->SetPosition(ToVector3ZisY(ground - offset));
    animator->Sprite()->UpdateZDepth();
}

void BossStatueController::WhenCreated() {
    aiActor()->BehaviorOverridesVelocity = true;
    IsGrounded = true;
    specRigidbody()->HitboxPixelCollider()->CollisionLayerIgnoreOverride |= CollisionMask::LayerToMask(
        CollisionLayer::PlayerCollider, CollisionLayer::PlayerHitBox, CollisionLayer::PlayerBlocker);
}

void BossStatueController::WhenStarted() {
    m_statuesController = transform()->Parent()->GetComponent<BossStatuesController>();
    // The top of an attack hop, from speed squared over twice the gravity. A speed of 20 and a
    // gravity of -50 give 400 * -0.5 / -50 = 4. Gravity has to be negative for this to be a
    // height.
    m_maxJumpHeight = m_statuesController->AttackHopSpeed * m_statuesController->AttackHopSpeed * -0.5f /
                      m_statuesController->AttackGravity;
    SetEncounterTrackable(m_statuesController->encounterTrackable());
    m_shadowLocalPos = shadowSprite->transform()->LocalPosition();
    // Measured while m_height is still zero, so the offsets contain no part of a hop.
    m_landEffect.Detach(landVfx, Position());
    m_attackEffect.Detach(attackVfx, Position());
    specRigidbody()->MovementRestrictor.Add<&BossStatueController::KeepOffWalls>(this);
    bulletBank()->CollidesWithEnemies = false;
    aiActor()->PreventAutoAimVelocity = true;  // it hops on the spot
}

// --- Where it is ---

Vector2 BossStatueController::Position() const { return specRigidbody()->UnitCenter(); }
Vector2 BossStatueController::GroundPosition() const { return Position() - Vector2(0, m_height); }
float BossStatueController::DistancetoTarget() const {
    return Target ? Vector2::Distance(GroundPosition(), *Target) : 0;
}

void BossStatueController::KeepOffWalls(SpeculativeRigidbody* body, IntVector2, IntVector2 pixelOffset,
                                        bool& validLocation) {
    // A refusal by somebody else stands, as this method only ever turns the answer to false. It
    // tests two opposite corners of the shape at the place where it would go, and a corner outside
    // the map counts as a wall.
    if (!validLocation) return;
    const PixelCollider& shape = *body->PrimaryPixelCollider();
    const DungeonData& floor = *GameManager::Instance()->Dungeon()->data;
    for (IntVector2 corner : {shape.LowerLeft(), shape.UpperRight()}) {
        const CellData* cell =
            floor.GetCellSafe(ToIntVector2(PhysicsEngine::PixelToUnitMidpoint(corner + pixelOffset)));
        if (!cell || cell->type == CellType::WALL || cell->isExitCell) validLocation = false;
    }
}

// --- Hops ---

void BossStatueController::EachFrame() {
    // Neither the timers nor a hop go on without a target, and the methods called below read
    // Target without asking again.
    if (!Target) return;
    AimAtNearestPlayer();
    specRigidbody()->PixelColliders[0]->Enabled = m_height < c_maxHeightToBeGrounded;  // players pass below it
    if (IsGrounded) {
        if (m_landTimer > 0) {
            // When the pause runs out here, the statue leaves the ground on the next frame at the
            // earliest.
            m_landTimer = std::max(0.0f, m_landTimer - aiActor()->LocalDeltaTime());
            aiActor()->BehaviorVelocity = {};
            return;
        }
        if (!TakeOff()) return;
    }
    m_airTimer += aiActor()->LocalDeltaTime();
    // Has to be read before m_height changes, because GroundPosition subtracts the height from
    // where the body is now.
    const Vector2 ground = NextGroundPosition();
    const float time = TimeOfFlight();
    // With a speed of 20 and a gravity of -50, 0.4 seconds give 8 - 4 = 4 units, and 0.8 seconds
    // give 16 - 16 = 0, which lands.
    m_height = m_hop.speed * time + m_hop.gravity * time * time / 2;
    // Land sets the height to exactly zero, so it comes before the velocity, which would otherwise
    // carry the statue below the ground.
    if (m_height <= 0) Land(ground);
    UpdateShadow();
    // The velocity that covers the remaining way in this one frame: 0.5 units in 0.02 seconds make
    // 25 a second. When time stands still there is nothing to divide by, and the old velocity
    // stays.
    if (aiActor()->LocalDeltaTime() > 0)
        aiActor()->BehaviorVelocity = (ground + Vector2(0, m_height) - Position()) / aiActor()->LocalDeltaTime();
    sprite()->HeightOffGround = m_height;
    sprite()->UpdateZDepth();
}

// Chooses the player nearest to the target, not to the statue. If there is none, the bank keeps
// the position it had.
void BossStatueController::AimAtNearestPlayer() {
    if (!bulletBank()) return;
    if (const PlayerController* player = GameManager::Instance()->GetActivePlayerClosestToPoint(*Target))
        bulletBank()->FixedPlayerPosition = player->specRigidbody()->GetUnitCenter(ColliderType::HitBox);
}

bool BossStatueController::TakeOff() {
    if (State == StatueState::StandStill) return false;
    // One queued attack is enough to end the waiting: State becomes HopToTarget and stays so after
    // the landing, until somebody sets it again.
    if (State == StatueState::WaitForAttack) {
        if (QueuedBulletScript.empty()) return false;
        State = StatueState::HopToTarget;
    }
    const BossStatuesController& group = *m_statuesController;
    // Decided once for the whole hop. An attack queued while the statue is in the air after a
    // plain hop waits for the next one.
    m_isAttacking = !QueuedBulletScript.empty();
    m_hop = m_isAttacking ? Hop{group.AttackHopSpeed, group.AttackGravity, group.attackHopTime}
                          : Hop{group.MoveHopSpeed, group.MoveGravity, group.moveHopTime};
    IsGrounded = false;
    m_airTimer = 0;
    m_launchGroundPosition = GroundPosition();
    Audio::Post("Play_ENM_statue_jump_01", gameObject());
    return true;
}

// Who stomps is above his target halfway, and falls straight down.
Vector2 BossStatueController::NextGroundPosition() const {
    if (!IsStomping)
        return Vector2::MoveTowards(GroundPosition(), *Target,
                                    m_statuesController->CurrentMoveSpeed() * aiActor()->LocalDeltaTime());
    // With a hop time of 1, a quarter of a second gives 0.25 / 0.5, half the way. After half a
    // second the ground point is held, so a target that moves later no longer draws the statue
    // along.
    const float way = m_airTimer / (m_hop.time / 2);
    return way <= 1 ? Vector2::Lerp(m_launchGroundPosition, *Target, way) : GroundPosition();
}

float BossStatueController::TimeOfFlight() const {
    if (!IsStomping) return m_airTimer;
    return m_airTimer < m_hop.time / 2 ? m_airTimer : std::max(m_hop.time / 2, m_airTimer - HangTime);
}

void BossStatueController::Land(Vector2 ground) {
    m_height = 0;
    m_landEffect.Play(ground);
    IsGrounded = true;
    m_landTimer = m_statuesController->groundedTime;
    if (!std::exchange(m_isAttacking, false) || QueuedBulletScript.empty()) return;
    // Copied, since the erase below would leave a reference pointing at the wrong entry. An empty
    // attack uses up its landing too, but shows and fires nothing.
    const BulletScriptSelector attack = QueuedBulletScript.front();
    QueuedBulletScript.erase(QueuedBulletScript.begin());
    if (attack.IsNull()) return;
    if (!SuppressShootVfx) m_attackEffect.Play(ground);
    ShootBulletScript(attack);
    if (const LevelData* level = CurrentLevel()) spriteAnimator()->Play(level->fireAnim);
}

void BossStatueController::ShowLandVfx() { m_landEffect.Play(GroundPosition()); }

void BossStatueController::UpdateShadow() {
    auto* animator = shadowSprite->GetComponent<spkSpriteAnimator>();
    const float last = static_cast<float>(animator->DefaultClip()->frames.size() - 1);
    // The frame follows the height: in a clip of five frames, 2 units of a possible 4 give 0.5 *
    // 4, frame 2. The clamp holds the last frame if a hop goes higher than an attack hop does.
    animator->SetFrame(Mathf::RoundToInt(Mathf::Clamp01(m_height / m_maxJumpHeight) * last));
    // The shadow hangs on the statue, so it is lowered by the height to stay on the ground.
    shadowSprite->transform()->SetLocalPosition(m_shadowLocalPos - Vector3(0, m_height, 0));
}

// --- Attacks ---

void BossStatueController::ClearQueuedAttacks() {
    const size_t kept = !IsGrounded && m_isAttacking ? 1 : 0;
    // Only ever shortens the queue; without the check, resize could add an empty attack to it.
    if (QueuedBulletScript.size() > kept) QueuedBulletScript.resize(kept);
}

// Reaches only the source that ShootBulletScript stored last.
void BossStatueController::ForceStopBulletScript() {
    if (m_bulletScriptSource) GameObject::Destroy(m_bulletScriptSource);
    m_bulletScriptSource = nullptr;
}

void BossStatueController::ShootBulletScript(const BulletScriptSelector& bulletScript) {
    m_bulletScriptSource = BulletScriptSource::Run(shootPoint->gameObject(), bulletBank(), bulletScript);
}

// --- Growth ---

const BossStatueController::LevelData* BossStatueController::CurrentLevel() const {
    // Levels beyond the end start over: with four entries, level 4 shows entry 0 again.
    return levelData.empty() ? nullptr : &levelData[m_level % levelData.size()];
}

void BossStatueController::SetLevelData(const std::vector<LevelData>& datas) {
    // Data that the statue already has takes precedence.
    if (levelData.empty()) levelData = datas;
}

void BossStatueController::LevelUp() { StartRoutine(GrowToNextLevel()); }

Routine BossStatueController::GrowToNextLevel() {
    // Agrees with IsDuvo when levelData has four entries, as 4 - 1 = 3.
    constexpr int kDuvoLevel = 3;
    IsTransforming = true;
    ++m_level;
    // State is set anew each frame, since a pattern may change it before the statue lands. It is
    // still StandStill when the routine ends, so the patterns have to set the statue hopping
    // again.
    for (State = StatueState::StandStill; !IsGrounded; State = StatueState::StandStill) co_await NextFrame();
    if (m_level < kDuvoLevel)
        co_await ShowGrowing();
    else
        co_await BecomeDuvo();
    ReplaceEyeTrail();
    if (IsDuvo()) {
        if (const LevelData* level = CurrentLevel()) spriteAnimator()->PlayFromFrame(level->idleAnim, 0);
        specRigidbody()->ForceRegenerate();
    }
    IsTransforming = false;
}

Routine BossStatueController::ShowGrowing() {
    constexpr size_t kEyes = 2;
    co_await Seconds(transformDelay);
    // Level 1 lights up to two points, later levels all of them. With six points and a
    // transformMidDelay of 1 that takes two seconds, then six.
    const size_t count = m_level == 1 ? std::min(kEyes, transformPoints.size()) : transformPoints.size();
    for (size_t i = 0; i < count; ++i) {
        if (!transformVfx.empty()) AttachEffect(OrvikUtility::RandomElement(transformVfx), transformPoints[i]);
        co_await Seconds(transformMidDelay);
    }
    ShowIdle();
    if (!transformBulletScript.IsNull()) ShootBulletScript(transformBulletScript);
}

Routine BossStatueController::BecomeDuvo() {
    constexpr float kLeastHealth = 0.75f;
    spriteAnimator()->Play(duvoTransformAnim);
    // Health is only ever raised: 100 of 400 becomes 300, while 350 stays as it is.
    if (healthHaver()->GetCurrentHealthPercentage() < kLeastHealth)
        healthHaver()->ForceSetCurrentHealth(healthHaver()->GetMaxHealth() * kLeastHealth);
    while (spriteAnimator()->IsPlaying(duvoTransformAnim)) co_await NextFrame();
    AttachEffect(duvoExplosionVfx, duvoExplosionTransform);
    AttachEffect(duvoFireworkdsVfx, duvoFireworksTransform);
    if (!duvoBulletScript.IsNull()) ShootBulletScript(duvoBulletScript);
    ShowIdle();
    sprite()->ForceUpdateMaterial();
    co_await Seconds(duvoPostTransformDelay);
}

void BossStatueController::AttachEffect(GameObject* effect, Transform* place) {
    constexpr float kInFront = 0.2f;
    if (!effect || !place) return;
    GameObject* shown = SpawnManager::SpawnVFX(effect, place->Position());
    if (!shown) return;
    // Parented so that the effect goes along with the statue. It is attached to the sprite before
    // UpdateZDepth, so that its depth is brought up to date as well.
    shown->transform()->SetParent(place);
    if (auto* picture = shown->GetComponent<spkBaseSprite>()) {
        picture->HeightOffGround = kInFront;
        sprite()->AttachRenderer(picture);
    }
    sprite()->UpdateZDepth();
}

void BossStatueController::ShowIdle() {
    const LevelData* level = CurrentLevel();
    if (!level) return;
    if (level->idleSprite.empty()) {
        spriteAnimator()->Play(level->idleAnim);
    } else {
        // A running animation would soon replace the single sprite, so it has to stop first.
        spriteAnimator()->Stop();
        sprite()->SetSprite(level->idleSprite);
    }
}

void BossStatueController::ReplaceEyeTrail() {
    // The old trail goes before the new level is looked at, so a level without one leaves the
    // statue with none.
    if (m_currentEyeVfx) m_currentEyeVfx->Destroy();
    const LevelData* level = CurrentLevel();
    if (!level || !level->EyeTrailVFX) return;
    m_currentEyeVfx = GameObject::Instantiate(level->EyeTrailVFX, transform());
    m_currentEyeVfx->transform()->SetLocalPosition({0, 0, -20});
    for (TrailRenderer* trail : m_currentEyeVfx->GetComponentsInChildren<TrailRenderer>())
        trail->sortingLayer = SortingLayer::Foreground;
}

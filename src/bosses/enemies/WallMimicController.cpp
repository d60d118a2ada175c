/*
 * Hides an enemy inside a false piece of wall until a player stands before it or a shot or beam
 * hits it. Placement finds the wall and the cells, the start builds the meshes and the solid
 * colliders, and Hide switches the actor off. Awaken then runs BecomeMimic, which plays the spawn,
 * gives the body back and slides it out by one cell. The flag m_isHidden ties these together: once
 * it is false, no second waking begins and a late Hide stops halfway. Placement must come before
 * the building, so the start does it itself if nobody has.
 */
#include "bosses/enemies/WallMimicController.h"

#include "actors/AIActor.h"
#include "actors/AIAnimator.h"
#include "actors/AIShooter.h"
#include "actors/GunHandController.h"
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "actors/ObjectVisibilityManager.h"
#include "ai/BehaviorSpeculator.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/AnimationCurve.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/PickupObject.h"
#include "items/loot/LootEngine.h"
#include "items/loot/RewardManager.h"
#include "items/passive/MimicItems.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/StaticReferenceManager.h"
#include "world/SpawnManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDoer.h"
#include "world/secrets/SecretRoomBuilder.h"

CLASS(WallMimicController, CustomEngageDoer, WallDisappearVFX);

using enum DungeonDataDirection;

// The key under which immobility, invulnerability and hidden guns are set. They must be lifted
// with the same one.
static const std::string kReason = "WallMimicController";
static constexpr int kDisguiseCollider = 2;  // the first one of the disguise, after the two of the body

static DungeonData& Floor() { return *GameManager::Instance()->Dungeon()->data; }

bool WallMimicController::CanAwaken() const {
    // While the flag of the ring is set, neither players nor hits wake it.
    return m_isHidden && !PassiveItem::IsFlagSetAtAll(ClassInfoOf<MimicRingItem>);
}

void WallMimicController::WhenCreated() {
    visibilityManager()->OnToggleRenderers.Add<&WallMimicController::OnToggleRenderers>(this);
    // Stays so until ShowAtOnce or StandUp takes it back.
    aiActor()->IsGone = true;
}

void WallMimicController::WhenDestroyed() {
    // The false wall and ceiling are objects of their own, not children of this one, so they have
    // to be removed here.
    RemoveDisguise();
    CustomEngageDoer::WhenDestroyed();
}

// --- Disguise ---

void WallMimicController::ConfigureOnPlacement(RoomHandler*) {
    const PixelCollider* ground = specRigidbody()->GroundPixelCollider();
    Vector2 corner =
        Vector2(transform()->Position()) + PhysicsEngine::PixelToUnit({ground->ManualOffsetX, ground->ManualOffsetY});
    pos1 = ToIntVector2(corner, VectorConversions::Round);
    pos2 = pos1 + IntVector2::Right();
    // Moves the body so that the corner of its ground collider falls on a whole cell: a corner at
    // x 10.3 gives cell 10 and a shift of -0.3.
    transform()->SetPosition(transform()->Position() + Vector3(pos1.ToVector2() - corner));
    m_startingPos = transform()->Position();
    m_configured = true;
    const std::optional<DungeonDataDirection> direction = GetFacingDirection(pos1, pos2);
    if (!direction) return ShowAtOnce();
    m_facingDirection = *direction;
    // In a side wall it takes up one cell instead of two. Facing east that is the left one; facing
    // west it is the right one, and the start moves along with it.
    if (m_facingDirection == EAST) {
        pos2 = pos1;
    } else if (m_facingDirection == WEST) {
        pos1 = pos2;
        m_startingPos += Vector3(1, 0, 0);
    } else {
        m_startingPos += Vector3(0.5f, 0, 0);
    }
    HideCell(pos1);
    HideCell(pos2);
    // A side wall also needs the cell above marked; in the other directions the two hidden cells
    // are enough.
    CellData* above = Floor()[pos1 + IntVector2::Up()];
    if (above && (m_facingDirection == EAST || m_facingDirection == WEST)) above->isSecretRoomCell = true;
}

// Away from all walls it has nothing to hide behind.
void WallMimicController::ShowAtOnce() {
    m_isHidden = false;
    // Taken as hidden already, so that StartIntro doesn't switch off an enemy that stands in plain
    // view.
    m_hasHidden = m_isFinished = true;
    aiActor()->IsGone = false;
    CountForRoom();
}

void WallMimicController::CountForRoom() const {
    // Only in a sealed room does it count for the clearing; elsewhere the setting stays as it was.
    if (aiActor()->parentRoom && aiActor()->parentRoom->IsSealed()) aiActor()->IgnoreForRoomClear = false;
}

IntVector2 WallMimicController::PlacedAt() const {
    // Undoes the step to the right made for the west: placed at (10, 5), pos1 becomes (11, 5), and
    // this gives (10, 5) again.
    return m_facingDirection == WEST ? pos1 - IntVector2::Right() : pos1;
}

std::optional<DungeonDataDirection> WallMimicController::GetFacingDirection(IntVector2 pos1, IntVector2 pos2) {
    const DungeonData& floor = Floor();
    auto hasWallBelow = [&](IntVector2 cell) { return floor.isWall(cell + IntVector2::Down()); };
    auto hasWallAbove = [&](IntVector2 cell) { return floor.isWall(cell + IntVector2::Up()); };
    // The side walls are tested first. If pos1 is (4, 7) with walls at (4, 6) and (4, 8), the
    // answer is east, even if both cells have a wall below and would pass for north.
    if (hasWallBelow(pos1) && hasWallAbove(pos1)) return EAST;
    if (hasWallBelow(pos2) && hasWallAbove(pos2)) return WEST;
    if (hasWallBelow(pos1) && hasWallBelow(pos2)) return NORTH;
    if (hasWallAbove(pos1) && hasWallAbove(pos2)) return SOUTH;
    return {};
}

void WallMimicController::HideCell(IntVector2 position) const {
    CellData* cell = Floor()[position];
    if (!cell) return;
    cell->isSecretRoomCell = true;
    cell->forceDisallowGoop = true;
    cell->cellVisualData.preventFloorStamping = true;
    cell->isWallMimicHideout = true;
}

void WallMimicController::WhenStarted() {
    if (!m_configured) ConfigureOnPlacement(nullptr);
    // Placement found no wall, so there is nothing to build.
    if (!m_isHidden) return;
    transform()->SetPosition(m_startingPos);
    specRigidbody()->Reinitialize();
    aiAnimator()->LockFacingDirection = true;
    aiAnimator()->SetFacingDirection(DungeonData::GetAngleFromDirection(m_facingDirection));
    BuildWall();
    BuildCeiling();
    BecomeSolid();
    aiActor()->HasDonePlayerEnterCheck = true;
    // Touching the wall must not hurt or push. The strength is kept for BecomeMimic to put back,
    // whereas the damage gets a fixed value there.
    m_collisionKnockbackStrength = aiActor()->CollisionKnockbackStrength;
    aiActor()->CollisionKnockbackStrength = 0;
    aiActor()->CollisionDamage = 0;
    m_goopDoer = GetComponent<GoopDoer>();
}

void WallMimicController::BuildWall() {
    constexpr float kWestShift = 0.1875f;
    m_fakeWall = SecretRoomBuilder::GenerateWallMesh(m_facingDirection, pos1, "Mimic Wall", nullptr, true);
    Transform* wall = m_fakeWall->transform();
    if (aiActor()->parentRoom) wall->SetParent(aiActor()->parentRoom->hierarchyParent);
    Vector2 corner = pos1.ToVector2();
    wall->SetPosition({corner.x - (m_facingDirection == WEST ? kWestShift : 0), corner.y - 1, corner.y - 2});
    // Only a wall facing south is entered here; RemoveDisguise takes it out of the list again.
    if (m_facingDirection == SOUTH) StaticReferenceManager::AllShadowSystemDepthHavers.emplace_back(wall);
}

void WallMimicController::BuildCeiling() {
    struct Reach {
        IntVector2 before, after;
        Vector2 shift;
    };
    // Both bounds are inclusive, counted from pos1 and pos2. Facing north from (10, 5) and (11, 5)
    // this covers x 9 to 12 and y 5 to 6, eight cells. The shift equals the lower bound in all
    // four cases, so the mesh starts at its lowest cell; a change to one needs the other.
    const Reach reach = m_facingDirection == NORTH   ? Reach{{-1, 0}, {1, 1}, {-1, 0}}
                        : m_facingDirection == EAST  ? Reach{{-1, 0}, {0, 3}, {-1, 0}}
                        : m_facingDirection == SOUTH ? Reach{{-1, 2}, {1, 3}, {-1, 2}}
                                                     : Reach{{0, 0}, {1, 3}, {}};
    HashSet<IntVector2> cells;
    for (int x = pos1.x + reach.before.x; x <= pos2.x + reach.after.x; ++x)
        for (int y = pos1.y + reach.before.y; y <= pos2.y + reach.after.y; ++y) cells.Add({x, y});
    m_fakeCeiling = SecretRoomBuilder::GenerateRoomCeilingMesh(cells, "Mimic Ceiling", nullptr, true);
    Transform* ceiling = m_fakeCeiling->transform();
    if (aiActor()->parentRoom) ceiling->SetParent(aiActor()->parentRoom->hierarchyParent);
    Vector2 place = pos1.ToVector2() + reach.shift;
    ceiling->SetPosition({place.x, place.y, place.y - 5});
}

// As the wall is, in place of the body.
void WallMimicController::BecomeSolid() {
    SpeculativeRigidbody* body = specRigidbody();
    // Switched off but left in the list, so that StandUp can turn them on again.
    for (PixelCollider* collider : body->PixelColliders) collider->Enabled = false;
    // Each branch below must add exactly two at the end: StandUp cuts off the last two, and
    // kDisguiseCollider points to the first of them.
    auto add = [body](CollisionLayer layer, int x, int y, int width, int height) {
        body->PixelColliders.push_back(PixelCollider::CreateRectangle(layer, x, y, width, height));
    };
    if (m_facingDirection == EAST || m_facingDirection == WEST) {
        add(CollisionLayer::LowObstacle, 46, 38, 16, 32);
        add(CollisionLayer::HighObstacle, 46, 38, 16, 32);
    } else {
        int height = m_facingDirection == NORTH ? 8 : 16;
        add(CollisionLayer::LowObstacle, 38, 38, 32, height);
        add(CollisionLayer::HighObstacle, 38, 54, 32, height);
    }
    body->ForceRegenerate();
}

void WallMimicController::RemoveDisguise() {
    // Runs on waking and again on destruction, so either piece may be missing by then.
    if (m_fakeWall) {
        // Out of the list before the wall is destroyed, or the list would keep a pointer to a dead
        // transform.
        std::erase(StaticReferenceManager::AllShadowSystemDepthHavers, m_fakeWall->transform());
        m_fakeWall->Destroy();
    }
    if (m_fakeCeiling) m_fakeCeiling->Destroy();
}

void WallMimicController::OnToggleRenderers() {
    // Other code may toggle the renderers while it hides; sprite and shadow are then put out
    // again.
    if (!m_isHidden || !aiActor()) return;
    if (sprite()) sprite()->renderer()->SetEnabled(false);
    Renderer* shadow = aiActor()->ShadowObject ? aiActor()->ShadowObject->GetComponent<Renderer>() : nullptr;
    if (shadow) shadow->SetEnabled(false);
}

void WallMimicController::StartIntro() {
    // Awaken calls this as well, so that one woken before its intro still goes through Hide, but
    // only once.
    if (!m_hasHidden) StartRoutine(Hide());
}

Routine WallMimicController::Hide() {
    m_hasHidden = true;
    aiActor()->SetEnabled(false);
    behaviorSpeculator()->SetEnabled(false);
    aiActor()->ToggleRenderers(false);
    aiActor()->IsGone = true;
    healthHaver()->SetIsVulnerable(false, kReason);
    knockbackDoer()->SetImmobile(true, kReason);
    // Kept in a list, so that the later steps reach the same hands without a new search.
    for (auto* hand : gameObject()->GetComponentsInChildren<GunHandController>()) m_hands.emplace_back(hand);
    SetHandsActive(false);
    co_await NextFrame();
    // It may have been woken during that frame. Going on would hide it again and add handlers that
    // BecomeMimic has already removed.
    if (!m_isHidden) co_return;
    aiActor()->ToggleRenderers(false);
    ToggleGunAndHands(false);
    specRigidbody()->OnRigidbodyCollision.Add<&WallMimicController::HandleRigidbodyCollision>(this);
    specRigidbody()->OnBeamCollision.Add<&WallMimicController::HandleBeamCollision>(this);
    SetHandsActive(false);
}

void WallMimicController::SetHandsActive(bool value) {
    for (GunHandController* hand : m_hands)
        if (hand) hand->gameObject()->SetActive(value);
}

void WallMimicController::ToggleGunAndHands(bool value) {
    if (aiShooter()) aiShooter()->ToggleGunAndHandRenderers(value, kReason);
}

// --- Waking ---

void WallMimicController::EachFrame() {
    if (CanAwaken()) LookForPlayers();
}

void WallMimicController::LookForPlayers() {
    bool isSeen = false;
    for (PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        if (player->CanDetectHiddenEnemies()) {
            isSeen = true;
            // The exchange makes this happen only on the change: the first frame in which a player
            // can see it shows it, and the following ones do nothing.
            if (!std::exchange(m_playerTrueSight, true)) aiActor()->ToggleRenderers(true);
        }
        // Awaken clears the flag at once, so a second player in front in the same frame doesn't
        // wake it twice.
        if (!m_isHidden || !IsInFront(player)) continue;
        SprayGoop();
        Awaken();
    }
    // Once no player can detect it any more, the renderers go off again, a single time.
    if (!m_isHidden || isSeen || !std::exchange(m_playerTrueSight, false)) return;
    aiActor()->ToggleRenderers(false);
}

bool WallMimicController::IsInFront(const PlayerController* player) const {
    if (player->healthHaver()->IsDead() || player->IsGhost) return false;
    // Needs the colliders of the disguise, so it may be asked only while they are there.
    Vector2 corner = specRigidbody()->PixelColliders[kDisguiseCollider]->UnitBottomLeft();
    // A box before the wall, measured from the lower left corner of the disguise. With the corner
    // at (10, 5) and facing east, it spans x 11 to 12.5 and y 5 to 7.
    auto [min, max] = m_facingDirection == NORTH   ? std::pair(Vector2(0, 1), Vector2(2, 3))
                      : m_facingDirection == EAST  ? std::pair(Vector2(1, 0), Vector2(2.5f, 2))
                      : m_facingDirection == SOUTH ? std::pair(Vector2(0, -1.5f), Vector2(2, 0))
                                                   : std::pair(Vector2(-1.5f, 0), Vector2(0, 2));
    return IsWithin(player->specRigidbody()->GetUnitCenter(ColliderType::Ground), corner + min, corner + max);
}

void WallMimicController::SprayGoop() const {
    constexpr float kRadius = 3, kArc = 90, kSeconds = 0.2f;
    // Goop is optional, and it comes only when a player walks up, not when a shot or beam wakes
    // it.
    if (!m_goopDoer) return;
    Vector2 origin = specRigidbody()->PixelColliders[kDisguiseCollider]->UnitCenter();
    if (m_facingDirection == NORTH) origin += Vector2::Up();
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(m_goopDoer->goopDefinition)
        ->TimedAddGoopArc(origin, kRadius, kArc, DungeonData::GetIntVector2FromDirection(m_facingDirection).ToVector2(),
                          kSeconds, {});
}

void WallMimicController::HandleRigidbodyCollision(CollisionData* collision) {
    // Only projectiles count here; a body that merely bumps into the wall leaves it asleep.
    if (CanAwaken() && collision->OtherRigidbody && collision->OtherRigidbody->projectile()) Awaken();
}

void WallMimicController::HandleBeamCollision(BeamController*) {
    if (CanAwaken()) Awaken();
}

void WallMimicController::Awaken() {
    // The order matters: Hide has to store the hands and set the locks that waking lifts later,
    // and the cleared flag then keeps further hits from waking it again.
    StartIntro();
    m_isHidden = false;
    StartRoutine(BecomeMimic());
}

Routine WallMimicController::BecomeMimic() {
    constexpr float kPuffTime = 0.1f, kSlideStart = 0.42f, kSlideEnd = 0.58f, kContactDamage = 0.5f;
    specRigidbody()->OnRigidbodyCollision.Remove<&WallMimicController::HandleRigidbodyCollision>(this);
    specRigidbody()->OnBeamCollision.Remove<&WallMimicController::HandleBeamCollision>(this);
    const float duration = PlaySpawn();
    bool hasPuffed = false;
    // With a duration of 0 the loop is skipped, and the wall goes without a puff.
    for (float elapsed = 0; elapsed < duration;) {
        co_await NextFrame();
        elapsed += OrvikTime::DeltaTime();
        // Fires once in the last tenth of a second: for a spawn of 1 second, after 0.9. A long
        // frame that jumps past the end still sets it off.
        if (duration - elapsed < kPuffTime && !std::exchange(hasPuffed, true)) PuffWall();
    }

    AddDrop();
    StandUp();
    m_isFinished = true;
    Vector3 target = m_startingPos + Vector3(DungeonData::GetIntVector2FromDirection(m_facingDirection).ToVector2());
    for (float elapsed = 0; elapsed < kSlideEnd;) {
        co_await NextFrame();
        // StandUp has already switched the behaviour on, so the direction is locked anew each
        // frame until the slide is over.
        aiAnimator()->LockFacingDirection = true;
        aiAnimator()->SetFacingDirection(DungeonData::GetAngleFromDirection(m_facingDirection));
        elapsed += OrvikTime::DeltaTime();
        // Stands still up to 0.42 seconds, is halfway at 0.5 and done at 0.58. The loop ends only
        // after a pass at or beyond that time, so the last share is exactly 1.
        float share = Mathf::Clamp01((elapsed - kSlideStart) / (kSlideEnd - kSlideStart));
        transform()->SetPosition(Vector3::Lerp(m_startingPos, target, share));
        specRigidbody()->Reinitialize();
    }
    // Turning, knockback and contact damage come back only here, so that nothing pushes it off its
    // line during the slide.
    aiAnimator()->LockFacingDirection = false;
    knockbackDoer()->SetImmobile(false, kReason);
    aiActor()->CollisionDamage = kContactDamage;
    aiActor()->CollisionKnockbackStrength = m_collisionKnockbackStrength;
}

// Gives the seconds that it takes.
float WallMimicController::PlaySpawn() {
    AIAnimator* child = aiAnimator()->ChildAnimator;
    // Without a child animator there is no spawn to wait for, and it stands up at once.
    if (!child) return 0;
    for (AIAnimator* part : {child, child->ChildAnimator.Get()}) {
        if (!part) continue;
        part->renderer()->SetEnabled(true);
        part->spriteAnimator()->SetEnabled(true);
    }
    child->PlayUntilFinished("spawn");
    // The clip must be started first, since the length is that of the current one.
    return child->CurrentClipLength();
}

void WallMimicController::PuffWall() const {
    constexpr int kPuffs = 5;
    constexpr float kMargin = 0.25f, kHeight = 8;
    if (!WallDisappearVFX) return;
    // Facing north the puffs keep to the row of the cells; otherwise the area grows by one row
    // below and one above. The margin keeps them off the rim.
    Vector2 rows(0, m_facingDirection == NORTH ? 0.0f : -1.0f), margin(kMargin, kMargin);
    Vector2 min = IntVector2::Min(pos1, pos2).ToVector2() + rows + margin;
    Vector2 max = IntVector2::Max(pos1, pos2).ToVector2(1, 1) - rows - margin;
    for (int i = 0; i < kPuffs; ++i) {
        Vector2 place(Random::Range(min.x, max.x), Random::Range(min.y, max.y));
        GameObject* puff = SpawnManager::SpawnVFX(WallDisappearVFX, place + Vector2::Up());
        auto* picture = puff ? puff->GetComponent<spkBaseSprite>() : nullptr;
        if (!picture) continue;
        picture->HeightOffGround = kHeight;
        picture->UpdateZDepth();
    }
}

void WallMimicController::AddDrop() const {
    using enum PickupObjectItemQuality;
    constexpr float kGoodChance = 0.2f, kHalf = 0.5f;
    const RewardManager* rewards = GameManager::Instance()->RewardManager();
    if (!rewards) return;
    // Good comes up in 20 percent of cases. The rest is split evenly by a second roll, so C and D
    // have 40 percent each.
    auto quality = Random::Value() < kGoodChance ? B : Random::Value() >= kHalf ? D : C;
    GenericLootTable* table = Random::Value() >= kHalf ? rewards->ItemsLootTable : rewards->GunsLootTable;
    // If the table has nothing of that quality, it drops nothing extra.
    if (auto* item = LootEngine::GetItemOfTypeAndQuality<PickupObject>(quality, table))
        aiActor()->AdditionalSafeItemDrops.emplace_back(item);
}

void WallMimicController::StandUp() {
    aiActor()->SetEnabled(true);
    behaviorSpeculator()->SetEnabled(true);
    CountForRoom();
    std::vector<Ref<PixelCollider>>& colliders = specRigidbody()->PixelColliders;
    // Cuts off the two colliders of the disguise, which BecomeSolid added last, before the others
    // are switched on; otherwise the false wall would stay solid around the body.
    colliders.resize(colliders.size() - 2);
    for (PixelCollider* collider : colliders) collider->Enabled = true;
    specRigidbody()->ForceRegenerate();
    RemoveDisguise();

    // The hands are active while the renderers are switched on, and inactive again at the end.
    SetHandsActive(true);
    aiActor()->ToggleRenderers(true);
    ToggleGunAndHands(true);
    aiActor()->IsGone = false;
    healthHaver()->SetIsVulnerable(true, kReason);
    aiActor()->State = AIActor::ActorState::Normal;
    SetHandsActive(false);
}

/*
 * Works out what an actor stands on and what follows from it: dust, goop and falling into pits.
 * HandleGoopChecks leaves its finding in m_currentGoop, and the dust methods read that to choose
 * the effect and its pace. HandlePitChecks probes five points of the feet and either starts a fall
 * or has RememberSafePosition store a place to come back to. While m_isFalling is set, pits aren't
 * checked and only a ghost or a sliding player still leaves dust.
 */
#include "actors/AIAnimator.h"
#include "actors/HealthHaver.h"
#include "actors/LastingEffects.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/SharedDungeonSettings.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Rect.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/ResourceCache.h"
#include "world/SpawnManager.h"
#include "world/carts/MovingPlatform.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

using FloorType = CellVisualDataCellFloorType;

// --- Dust under the feet ---

void GameActor::HandleDustUps() {
    // At most one kind of dust is tried per call, because each advances the same timer. If none
    // is, the timer stands still and the wait goes on from there later.
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (GameManager::Instance()->IsLoadingLevel() || !specRigidbody() || !dungeon) return;
    Vector2 feet = specRigidbody()->UnitBottomCenter();
    const CellData* cell = dungeon->data->GetCellSafe(Mathf::FloorToInt(feet.x), Mathf::FloorToInt(feet.y));
    if (!cell) return;
    FloorType floorType = cell->cellVisualData.floorType;
    const bool isLed = aiAnimator() && aiAnimator()->NeedMove;  // by the host, without a speed of its own
    bool isMoving = (isLed || specRigidbody()->Velocity != Vector2()) && !m_isFalling && !IsFlying();

    const PlayerController* player = As<PlayerController>(this);
    if (player && player->IsGhost) return HandleTimedDustUp(feet, floorType);
    if (player) {
        bool isOnGround = IsFlying() || QueryGroundedFrame();
        // Ice is ruled out here for players. Other actors get as far as HandleTimedDustUp, where
        // an OverrideDustUp still works on ice.
        isMoving &= isOnGround && !dungeon->CellIsPit(specRigidbody()->UnitCenter()) && floorType != FloorType::Ice &&
                    player->IsVisible();
        // Sliding makes dust whatever isMoving says.
        if (player->IsSlidingOverSurface()) return DoTableDustUp(feet);
    }
    if (isMoving) HandleTimedDustUp(feet, floorType);
}

// Advances the timer as well as testing it, so it must be called only once a frame. With an
// interval of 0.5 and a multiplier of 2, dust is due after 0.25 seconds. Resetting is left to the
// caller.
bool GameActor::IsDustUpDue() {
    m_dustUpTimer += OrvikTime::DeltaTime();
    return m_dustUpTimer >= DustUpInterval / DustUpMultiplier();
}

void GameActor::DoTableDustUp(Vector3 position) {
    if (!IsDustUpDue()) return;
    GameObject* dust =
        SpawnManager::SpawnVFX(GameManager::Instance()->Dungeon()->sharedSettingsPrefab->additionalTableDustup,
                               position + Vector3(1 / 16.0f, 0.25f));
    if (spkBaseSprite* dustSprite = dust ? dust->GetComponent<spkBaseSprite>() : nullptr) {
        dustSprite->HeightOffGround = 0;
        dustSprite->UpdateZDepth();
    }
    m_dustUpTimer = 0;
}

void GameActor::HandleTimedDustUp(Vector3 position, FloorType floorType) {
    if (!IsDustUpDue()) return;
    const PlayerController* player = As<PlayerController>(this);
    if (OverrideDustUp)
        SpawnManager::SpawnVFX(OverrideDustUp, position);
    else if (player && player->IsGhost)
        SpawnManager::SpawnVFX(ResourceCache::Acquire("Global VFX/GhostDustUp"), position);
    else
        DoDustUp(position, floorType);
    // Webs double the wait: with a threshold of 0.25 the timer starts at -0.25 and needs 0.5
    // seconds to come due.
    m_dustUpTimer = !OverrideDustUp && IsInWebs() ? -DustUpInterval / DustUpMultiplier() : 0;
}

bool GameActor::IsInWebs() const {
    return m_currentGoop && m_currentGoop->AppliesSpeedModifierContinuously &&
           m_currentGoop->playerStepsChangeLifetime && m_currentGoop->SpeedModifierEffect &&
           m_currentGoop->SpeedModifierEffect->effectIdentifier.starts_with("phase web");
}

void GameActor::DoDustUp(Vector3 position, FloorType floorType) {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // Goop hides the floor beneath it, and frozen outranks water: a frozen goop with usesWaterVfx
    // counts as ice and gives no dust.
    if (m_currentGoop)
        floorType = m_currentGoopFrozen           ? FloorType::Ice
                    : m_currentGoop->usesWaterVfx ? FloorType::Water
                                                  : FloorType::ThickGoop;
    if (floorType == FloorType::Ice) return;
    if (floorType == FloorType::Water)
        return DoWaterDustUp(position, m_currentGoop ? Color(m_currentGoop->baseColor32) : Color::Clear());
    if (floorType != FloorType::ThickGoop) {
        SpawnManager::SpawnVFX(dungeon->dungeonDustups.runDustup, position);
        return;
    }
    // Thick goop that is neither cheese nor web leaves this null and gives no dust.
    GameObject* dust = m_currentGoop && m_currentGoop->AppliesCheese
                           ? dungeon->sharedSettingsPrefab->additionalCheeseDustup.Get()
                       : IsInWebs() ? dungeon->sharedSettingsPrefab->additionalWebDustup.Get()
                                    : nullptr;
    if (dust) SpawnManager::SpawnVFX(dust, position + Vector3(1 / 16.0f, -0.25f), {}, true);
}

void GameActor::DoWaterDustUp(Vector3 position, Color tint) {
    const DustUpVFX& dust = GameManager::Instance()->Dungeon()->dungeonDustups;
    if (!dust.waterDustup) {
        SpawnManager::SpawnVFX(dust.runDustup, position);
        return;
    }
    dust.InstantiateWaterDustup(position, tint);
}

// --- Goop ---

void GameActor::HandleGoopChecks() {
    // Cleared first, so that each early return below leaves the actor in no goop.
    m_currentGoop = nullptr;
    m_currentGoopFrozen = false;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (!dungeon || !dungeon->data || !specRigidbody()) return;
    Vector2 center = specRigidbody()->UnitCenter();
    const RoomHandler* room = dungeon->GetRoomFromPosition({Mathf::RoundToInt(center.x), Mathf::RoundToInt(center.y)});
    if (!room) return;
    for (size_t i = 0; i < room->RoomGoops().size(); ++i) {  // what one does to the actor may pour another
        DeadlyDeadlyGoopManager* manager = room->RoomGoops()[i];
        // Each goop may act on the actor, but only the last to return true is remembered, together
        // with its frozen state.
        if (!manager || !manager->ProcessGameActor(this)) continue;
        m_currentGoop = manager->goopDefinition;
        m_currentGoopFrozen = manager->IsPositionFrozen(center);
    }
}

// --- Pits ---

bool GameActor::QueryGroundedFrame() const { return !spriteAnimator() || spriteAnimator()->QueryGroundedFrame(); }
bool GameActor::IsGrounded() const {
    return QueryGroundedFrame() && !IsFlying() && !FallingProhibited && !IsCarriedOverPits.Value();
}

Rect GameActor::FeetRect() const {
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    const Vector2 min = PhysicsEngine::PixelToUnitMidpoint(collider->LowerLeft());
    const Vector2 max = PhysicsEngine::PixelToUnitMidpoint(collider->UpperRight());
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

// The corners and the middle.
std::array<Vector2, 5> GameActor::ProbesOf(const Rect& rect) const {
    return {Vector2(rect.x, rect.y), Vector2(rect.XMax(), rect.y), Vector2(rect.x, rect.YMax()),
            Vector2(rect.XMax(), rect.YMax()), Vector2(rect.x + rect.width / 2, rect.y + rect.height / 2)};
}

void GameActor::HandlePitChecks() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    if (!dungeon || !dungeon->data || m_isFalling) return;
    const PlayerController* player = As<PlayerController>(this);
    // A player who isn't a ghost counts as grounded in such a room even while flying or in an
    // airborne frame.
    bool isGrounded = IsGrounded() || (player && !player->IsGhost && player->CurrentRoom() &&
                                       player->CurrentRoom()->RoomFallValidForMaintenance());

    // ModifyPitVectors may change the rectangle that decides the fall, while the safe position is
    // judged by the feet as they are.
    const Rect safetyRect = FeetRect();
    Rect fallRect = safetyRect;
    ModifyPitVectors(fallRect);

    bool isAllOverPit = true;
    IsOverPitAtAll = false;
    // A wall counts as pit for isAllOverPit only. With three probes over a pit and two in a wall
    // the actor falls, where otherwise the wall would hold him up. With all five in walls
    // IsOverPitAtAll stays false and nothing happens.
    for (Vector2 probe : ProbesOf(fallRect)) {
        bool isOverPit = dungeon->ShouldReallyFall(probe);
        IsOverPitAtAll |= isOverPit;
        isAllOverPit &= isOverPit || dungeon->data->isWall(IntVector2(probe));
    }
    if (IsOverPitAtAll) {
        // Asked whenever a probe is over a pit, even if no fall can follow. The argument is true
        // while the actor is only partly over it, and without listeners the fall is allowed.
        bool isAllowed = OnAboutToFall.IsEmpty() || OnAboutToFall(!isAllOverPit);
        // Returning here leaves m_cachedPosition as it was before the fall.
        if (isAllOverPit && isGrounded && isAllowed) return Fall();
    }
    RememberSafePosition(safetyRect);
}

// Where one who has fallen comes back to.
void GameActor::RememberSafePosition(const Rect& safetyRect) {
    constexpr float kFar = 3;  // then the edge of a pit will do
    // Platforms that are gone must go first, since the lines below use the rest without a test.
    std::erase_if(m_supportingPlatforms, [](const Ref<MovingPlatform>& platform) { return !platform; });
    for (const MovingPlatform* platform : m_supportingPlatforms)
        if (!platform->StaticForPitfall) return;
    if (!m_supportingPlatforms.empty()) {
        m_cachedPosition = m_supportingPlatforms[0]->specRigidbody()->UnitCenter();
        return;
    }
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    Vector2 position = specRigidbody()->Position().UnitPosition();
    // Normally no probe may be near a pit. With (10, 10) stored and the actor at (14, 10), the
    // distance of 4 exceeds kFar, and only cells that themselves support falling are refused, so
    // that the stored place doesn't lag too far behind.
    bool isFar = Vector2::Distance(m_cachedPosition, position) > kFar;
    for (Vector2 probe : ProbesOf(safetyRect)) {
        bool isNearPit = isFar ? dungeon->CellSupportsFalling(probe) : dungeon->CellIsNearPit(probe);
        if (isNearPit || dungeon->PositionInCustomPitSRB(probe)) return;
    }
    const CellData* cell = dungeon->data->GetCellSafe(Mathf::FloorToInt(safetyRect.x), Mathf::FloorToInt(safetyRect.y));
    if (cell && cell->type == CellType::FLOOR) m_cachedPosition = position;
}

// Shifts the probes without moving the actor: with the body at (5, 5) and a position of (7, 4),
// each moves by (2, -1).
std::array<Vector2, 5> GameActor::FeetAt(Vector2 position) const {
    const Vector2 way = position - specRigidbody()->Position().UnitPosition();
    Rect feet = FeetRect();
    feet.x += way.x;
    feet.y += way.y;
    return ProbesOf(feet);
}

// One probe over a cell that supports falling is enough for false, whereas HandlePitChecks wants
// all five over pit or wall. IsCarriedAt is as strict, but asks ShouldReallyFall, as
// HandlePitChecks does.
bool GameActor::HasGroundAt(Vector2 position) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    return std::ranges::none_of(FeetAt(position), [&](Vector2 foot) { return dungeon->CellSupportsFalling(foot); });
}

bool GameActor::IsCarriedAt(Vector2 position) const {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    return std::ranges::none_of(FeetAt(position), [&](Vector2 foot) { return dungeon->ShouldReallyFall(foot); });
}

void GameActor::Fall() {
    if (healthHaver()) healthHaver()->EndFlashEffects();
    m_isFalling = true;
    if (HasShadow) ToggleShadowVisiblity(false);
}
// Doesn't move the actor. He must be on firm ground by the next HandlePitChecks, or that may start
// the fall again.
void GameActor::RecoverFromFall() {
    m_isFalling = false;
    if (HasShadow) ToggleShadowVisiblity(true);
}

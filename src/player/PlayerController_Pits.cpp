#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "app/CoroutineComponent.h"
#include "app/GameEntry.h"
#include "combat/Gun.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikTime.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/core/Members.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Rect.h"
#include "engine/scene/Messages.h"
#include "input/CameraController.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/PlayerStateNbe.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/Pixelator.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/FoyerPreloader.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "ui/GameUIRoot.h"
#include "world/SpawnManager.h"
#include "world/TileSpriteClipper.h"
#include "world/UsableBasicWarp.h"

METHODS(PlayerController, Fun, WarpToSyncFun);

using LevelState = GameManager::LevelOverrideState;

static constexpr float kFadeTime = 0.5f;

static LevelState CurrentLevel() { return GameManager::Instance()->CurrentLevelOverrideState(); }
static void Fade(bool reverse) {
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFadeTime, reverse, 0);
}
// Whoever joined a game of another peer stays where it is until that one moves it.
static bool MayLeaveRoom() { return !GameNetPortal::IsMultiplayerMode() || !GameNetPortal::IsViceClient(); }

// --- What leads into a pit ---

// A larger rectangle needs more pit under it.
void PlayerController::ModifyPitVectors(Rect& rect) {
    GameActor::ModifyPitVectors(rect);
    auto growX = [&](float way, int pixels) {
        if (std::abs(way) <= 0.01f) return;
        float units = PhysicsEngine::PixelToUnit(pixels);
        if (way < 0) rect.x -= units;
        rect.width += units;
    };
    auto growY = [&](float way, int pixels) {
        if (std::abs(way) <= 0.01f) return;
        float units = PhysicsEngine::PixelToUnit(pixels);
        if (way < 0) rect.y -= units;
        rect.height += units;
    };
    if (m_rizovOrivState == RizovOrivState::OnGround) {
        growX(lockedBrindlecrestDirection.x, pitHelpers.Landing.x);
        growY(lockedBrindlecrestDirection.y, pitHelpers.Landing.y);
        return;
    }
    Vector2 behind = -m_playerCommandedDirection;
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    growX(behind.x, pitHelpers.PreJump.x);
    growY(behind.y, pitHelpers.PreJump.y + (behind.y > 0 ? collider->Width() - collider->Height() : 0));
}

RoomHandler* PlayerController::GetCurrentCellPitfallTarget() const {
    const DungeonData* cells = PhysicsEngine::CurrentCells();
    Vector2 center = CenterPosition();
    const CellData* cell =
        cells ? cells->GetCellSafe(Mathf::FloorToInt(center.x), Mathf::FloorToInt(center.y)) : nullptr;
    return cell ? cell->targetPitfallRoom.Get() : nullptr;
}

RoomHandler* PlayerController::PitfallRoom() const {
    RoomHandler* room = GetCurrentCellPitfallTarget();
    return room || !m_currentRoom ? room : m_currentRoom->TargetPitfallRoom.Get();
}

bool PlayerController::FallsIntoMaintenance() const {
    return m_currentRoom && m_currentRoom->RoomFallValidForMaintenance();
}

void PlayerController::Fall() {
    if (m_isFalling || (BrindlecrestIsBlink() && IsRizovOriving()) ||
        (IsRemotePlayer() && GameNetPortal::IsMultiplayerMode()))
        return;
    GameActor::Fall();
    OnPitfall();
    GameManager* manager = GameManager::Instance();
    if (CurrentLevel() == LevelState::END_TIMES && manager->platformInterface)
        manager->platformInterface->AchievementUnlock(Achievement::FALL_IN_END_TIMES);
    if (CurrentLevel() == LevelState::TUTORIAL) {
        GameManager::BroadcastRoomTalkDoerFsmEvent("playerFellInPit");
        bool isEarly = m_rizovOrivState == RizovOrivState::OnGround;
        GameManager::BroadcastRoomTalkDoerFsmEvent(isEarly ? "playerFellInPitEarly" : "playerFellInPitLate");
    }
    if (GameStatsManager::HasInstance())
        GameStatsManager::Instance()->RegisterStatChange(TrackedStats::PITS_FALLEN_INTO, 1);
    m_inputState = PlayerInputState::NoInput;
    healthHaver()->SetIsVulnerable(false, "pitfall");
    healthHaver()->EndFlashEffects();
    ChooseLevelBelow();
    StartRoutine(FallDownCR());
}

void PlayerController::ChooseLevelBelow() {
    using SubCategory = PrototypeDungeonRoomRoomSpecialSubCategory;
    GameManager* manager = GameManager::Instance();
    if (m_currentRoom && manager->GetTileSetId() == GlobalDungeonDataValidTilesets::CATACOMBVREL &&
        m_currentRoom->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SPECIAL) {
        SubCategory kind = m_currentRoom->area->PrototypeRoomSpecialSubcategory;
        if (kind == SubCategory::STANDARD_SHOP || kind == SubCategory::WEIRD_SHOP) LevelToLoadOnPitfall = "tt_zivirovi";
    }
    m_cachedLevelToLoadOnPitfall = std::exchange(LevelToLoadOnPitfall, "");
    if (m_cachedLevelToLoadOnPitfall.empty()) return;
    if (PlayerController* partner = Partner()) partner->m_inputState = PlayerInputState::NoInput;
    if (!MayLeaveRoom()) return;
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFadeTime, false, kFadeTime);
    if (!GameUIRoot::HasInstance()) return;
    GameUIRoot::Instance()->HideCoreUI();
    GameUIRoot::Instance()->ToggleLowerPanels(false);
}

// --- The fall ---

void PlayerController::SetCollides(bool isSolid) {
    specRigidbody()->CollideWithTileMap = specRigidbody()->CollideWithOthers = isSolid;
}

void PlayerController::ToggleBody(bool isShown) {
    SelfRenderer()->SetEnabled(isShown);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), isShown);
}

Routine PlayerController::FallDownCR() {
    constexpr float kDuration = 2, kGravity = 22;
    if (PlayerStateNbe* synced = SyncedState()) synced->SendPlayerFallDownSyncInfo("");
    SetCollides(false);
    specRigidbody()->Velocity = {};
    bool isRolling = IsRizovOriving();
    if (!isRolling) co_await Seconds(0.2f);
    std::string clip = ArmorClip(isRolling ? "pitfall_down" : "pitfall");
    spriteAnimator()->Play(clip);
    ToggleGunRenderers(false, "pitfall");
    ToggleHandRenderers(false, "pitfall");

    const float height = sprite()->HeightOffGround, startY = CenterPosition().y;
    Vector2 splashPoint;
    bool hasSplashed = false, isBelowFloor = false;
    for (float elapsed = 0; elapsed < kDuration; elapsed += OrvikTime::DeltaTime()) {
        if (!hasSplashed) specRigidbody()->Velocity.y -= kGravity * OrvikTime::DeltaTime();
        if (!hasSplashed && elapsed > 0.1f && !spriteAnimator()->IsPlaying(clip)) {
            hasSplashed = true;
            ToggleBody(false);
            specRigidbody()->Velocity = {};
            splashPoint = sprite()->WorldCenter();
            const Dungeon* dungeon = GameManager::Instance()->Dungeon();
            if (!PitfallRoom() && dungeon) dungeon->tileIndices.DoSplashAtPosition(splashPoint);
            DoVibration(Vibration::Time::Normal, Vibration::Strength::Medium);
        }
        if (!isBelowFloor) isBelowFloor = SinkBelowFloor(elapsed);
        actorReflectionAdditionalOffset = (startY - CenterPosition().y) * 1.25f;
        sprite()->UpdateZDepth();
        co_await NextFrame();
    }
    sprite()->HeightOffGround = height;
    StartRoutine(PitRespawn(splashPoint));
}

// As soon as the body, from the head downwards, is over the pit.
bool PlayerController::SinkBelowFloor(float elapsed) {
    constexpr float kDepth = -5;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    bool isHub = CurrentLevel() == LevelState::FOYER || GameManager::PVP_ENABLED;
    Bounds bounds = sprite()->GetBounds();
    Vector2 point = Vector2(sprite()->transform()->Position() + bounds.center) +
                    Vector2(0, bounds.extents.y * (1 - Mathf::Clamp01(elapsed / 0.2f)));
    if (!isHub && !(dungeon && dungeon->CellSupportsFalling(point))) return false;

    sprite()->HeightOffGround = kDepth;
    if (m_currentRoom && !m_currentRoom->RoomMovingPlatforms.empty()) {
        SetStencilVal(147);
        SpriteOutlineManager::ToggleOutlineRenderers(sprite(), false);
    }
    if (isHub || FallsIntoMaintenance() || PitfallRoom()) {
        SetLayerRecursively(gameObject(), Layers::BG_Critical);
        SpriteOutlineManager::ToggleOutlineRenderers(sprite(), false);
    }
    if (!isHub) {
        TogglePitClipping(true);
        for (spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(sprite()))
            if (outline) outline->gameObject()->SetLayer(Layers::BG_Critical);
    }
    return true;
}

void PlayerController::TogglePitClipping(bool doClip) {
    auto toggle = [&](spkBaseSprite* part) {
        if (!part || (!doClip && !part->GetComponent<TileSpriteClipper>())) return;
        auto* clipper = GetOrAddComponent<TileSpriteClipper>(part->gameObject());
        clipper->doOptimize = false;
        clipper->updateEveryFrame = true;
        clipper->clipMode = TileSpriteClipper::ClipMode::PitBounds;
        clipper->SetEnabled(doClip);
    };
    toggle(sprite());
    for (spkBaseSprite* outline : SpriteOutlineManager::GetOutlineSprites(sprite())) toggle(outline);
}

// --- The way back ---

Routine PlayerController::PitRespawn(Vector2 splashPoint) {
    m_interruptingPitRespawn = false;
    healthHaver()->SetIsVulnerable(true, "pitfall");
    actorReflectionAdditionalOffset = 0;
    bool isHub = CurrentLevel() == LevelState::FOYER || GameManager::PVP_ENABLED;
    bool leadsElsewhere = PitfallRoom() != nullptr;
    if (isHub || leadsElsewhere || FallsIntoMaintenance()) {
        SetLayerRecursively(gameObject(), Layers::FG_Reflection);
        SpriteOutlineManager::ToggleOutlineRenderers(sprite(), true);
    }
    TogglePitClipping(false);
    ToggleShadowVisiblity(false);
    SetStencilVal(146);
    Log::Message("{0} clos", ToText(CurrentLevel()));
    if (!MayLeaveRoom() && m_currentRoom && m_currentRoom->GetRoomName() == "RedudizaruzIvuRoom01") {
        Log::Message("[重生坑]老鼠一阶段Boss房间");
        leadsElsewhere = true;
    }

    if (std::exchange(m_skipPitRespawn, false)) {  // the partner brings this player along
        m_interruptingPitRespawn = true;
        co_await Seconds(kFadeTime);
    } else if (!m_cachedLevelToLoadOnPitfall.empty()) {
        if (MayLeaveRoom()) co_await FadeBeforeLevel();
    } else if (leadsElsewhere) {
        if (MayLeaveRoom() && PitfallRoom()) co_await ArriveInRoom(PitfallRoom());
    } else if (FallsIntoMaintenance()) {
        GameObject* room = MayLeaveRoom() ? FindObject("MaintenanceRoom(Clone)") : nullptr;
        if (room) co_await ArriveInMaintenance(room);
    } else {
        TakePitDamage();
    }
    if (!m_interruptingPitRespawn) {
        co_await ReturnFromPit();
        co_return;
    }
    PitOut();
    if (MayLeaveRoom() && !m_cachedLevelToLoadOnPitfall.empty())
        LoadLevelBelow();
    else if (MayLeaveRoom() && leadsElsewhere)
        GameManager::Instance()->MainCameraController()->ForceToPlayerPosition(this);
}

void PlayerController::TakePitDamage() {
    bool isSafe = CurrentLevel() == LevelState::FOYER || GameManager::PVP_ENABLED ||
                  CurrentLevel() == LevelState::END_TIMES || ImmuneToPits.Value() ||
                  (CurrentGun() && CurrentGun()->gunName == "Mermaid Gun");
    if (!isSafe)
        healthHaver()->ApplyDamage(0.5f, {}, StringTableManager::GetEnemiesString("#PIT"), CoreDamageTypes::None,
                                   DamageCategory::Environment);
}

// Both players arrive together; only the first one fades and warps.
Routine PlayerController::BeginInterruption() {
    m_interruptingPitRespawn = true;
    PlayerController* partner = Partner();
    if (partner && partner->m_isFalling) partner->m_skipPitRespawn = true;
    TogglePitClipping(true);
    if (!m_skipPitRespawn) Fade(false);
    co_await Seconds(kFadeTime);
    TogglePitClipping(false);
}

void PlayerController::EndInterruption() {
    if (!std::exchange(m_skipPitRespawn, false)) Fade(true);
}

Routine PlayerController::ArriveInRoom(Ref<RoomHandler> room) {
    co_await BeginInterruption();
    std::optional<Vector2> arrival;
    if (room->hierarchyParent)
        for (Transform* place : room->hierarchyParent->gameObject()->GetComponentsInChildren<Transform>(true))
            if (place->gameObject()->Name() == "Arrival") arrival = place->Position();
    if (!arrival)
        if (std::optional<IntVector2> cell = room->GetRandomAvailableCell({2, 2}, CellTypes::FLOOR))
            arrival = cell->ToVector2() + Vector2(1, 1);
    if (arrival && !m_skipPitRespawn) WarpToPoint(*arrival);
    if (PlayerController* partner = Partner()) {
        partner->ReuniteWithOtherPlayer(this);
        SetLayerRecursively(partner->gameObject(), Layers::FG_Reflection);
        SpriteOutlineManager::ToggleOutlineRenderers(partner->sprite(), true);
    }
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsHostClient() && IsPrimaryPlayer() &&
        ClientBaseNbe::HasPlayerNbe())
        Messages::CallLater(this, "Fun", 0.2f);
    EndInterruption();
    if (m_currentRoom) m_currentRoom->OnTargetPitfallRoom();
}

Routine PlayerController::ArriveInMaintenance(Ref<GameObject> room) {
    co_await BeginInterruption();
    const auto* warp = room->GetComponentInChildren<UsableBasicWarp>();
    if (warp && !m_skipPitRespawn) WarpToPoint(warp->sprite()->WorldBottomCenter());
    if (PlayerController* partner = Partner()) partner->ReuniteWithOtherPlayer(this);
    if (GameNetPortal::IsMultiplayerMode()) Messages::CallLater(this, "WarpToSyncFun", 0.3f);
    EndInterruption();
}

Routine PlayerController::FadeBeforeLevel() {
    m_interruptingPitRespawn = true;
    if (PlayerController* partner = Partner()) {
        partner->m_inputState = PlayerInputState::NoInput;
        partner->m_interruptingPitRespawn = true;
    }
    Fade(false);
    co_await Seconds(kFadeTime);
}

void PlayerController::LoadLevelBelow() {
    using Tilesets = GlobalDungeonDataValidTilesets;
    if (PlayerController* partner = Partner()) {
        partner->LevelToLoadOnPitfall.clear();
        partner->m_cachedLevelToLoadOnPitfall.clear();
    }
    ToggleShadowVisiblity(false);
    ToggleGunRenderers(false, "pitfall");
    ToggleHandRenderers(false, "pitfall");
    std::string level = std::exchange(m_cachedLevelToLoadOnPitfall, "");
    if (level == "midgamesave") return;
    if (level == "ss_redudizaruzivu") {
        FoyerPreloader::IsRatLoad = true;
        GameManager::DoMidgameSave(Tilesets::RATVREL);
    } else if (level == "tt_zivirovi") {
        GameManager::DoMidgameSave(Tilesets::OFFICEVREL);
    }
    GameManager::Instance()->LoadCustomLevel(level);
}

void PlayerController::PitOut() {
    if (!m_isFalling) return;
    m_isFalling = false;
    ClearBrindlecrestState();
    previousMineCart = nullptr;
    m_handlingQueuedAnimation = false;
    ToggleBody(true);
    ToggleShadowVisiblity(true);
    ToggleGunRenderers(true, "pitfall");
    ToggleHandRenderers(true, "pitfall");
    SetCollides(true);
    m_inputState = PlayerInputState::AllInput;
    m_interruptingPitRespawn = false;
}

// To where the player stood last.
Routine PlayerController::ReturnFromPit() {
    m_cachedLevelToLoadOnPitfall.clear();
    if (!GameManager::IsLocalCoop() && healthHaver()->IsDead()) {
        ToggleBody(true);
        co_return;
    }
    co_await WaitForPartnerInCart();
    if (CurrentLevel() != LevelState::END_TIMES) CorrectSafePosition();

    SpeculativeRigidbody* body = specRigidbody();
    transform()->SetPosition({m_cachedPosition.x, m_cachedPosition.y, transform()->Position().z});
    body->Velocity = {};
    body->Reinitialize();
    WarpFollowersToPlayer();
    m_isFalling = false;
    ClearBrindlecrestState();
    previousMineCart = nullptr;
    m_handlingQueuedAnimation = true;
    ToggleBody(true);
    ToggleShadowVisiblity(true);
    co_await PlayToEnd("pitfall_return");
    m_handlingQueuedAnimation = false;
    SetCollides(true);
    if (healthHaver()->IsAlive()) {
        ToggleGunRenderers(true, "pitfall");
        ToggleHandRenderers(true, "pitfall");
    }
    if (!GameManager::Instance()->IsLoadingLevel()) {
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
        if (knockbackDoer()) knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
        if (m_currentRoom) m_currentRoom->OnPlayerReturnedFromPit(this);
    }
    m_inputState = PlayerInputState::AllInput;
}

Routine PlayerController::PlayToEnd(std::string clip) {
    clip = ArmorClip(clip);
    spriteAnimator()->Play(clip);
    while (spriteAnimator()->IsPlaying(clip)) co_await NextFrame();
}

// Nobody is put onto the rails beside a partner who rides there.
Routine PlayerController::WaitForPartnerInCart() {
    Ref<PlayerController> partner = Partner();
    auto isRiding = [&] { return partner && partner->healthHaver()->IsAlive() && partner->IsInMinecart(); };
    if (!isRiding()) co_return;
    TogglePitClipping(true);
    IgnoredByCamera = true;
    while (isRiding()) {
        while (isRiding() || (partner && !partner->IsGrounded())) co_await NextFrame();
        co_await Seconds(0.25f);
        while (partner && partner->m_isFalling) co_await NextFrame();
    }
    IgnoredByCamera = false;
    TogglePitClipping(false);
}

void PlayerController::CorrectSafePosition() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const PlayerController* partner = Partner();
    bool isUnseen = partner && camera && !camera->PointIsVisible(m_cachedPosition);
    if (!dungeon || (m_cachedPosition.x > 0 && m_cachedPosition.y > 0 && !isUnseen &&
                     !IsPositionObscuredByTopWall(m_cachedPosition) && !dungeon->CellSupportsFalling(m_cachedPosition)))
        return;
    if (partner && partner->healthHaver()->IsAlive() && !dungeon->CellSupportsFalling(partner->SpriteBottomCenter())) {
        m_cachedPosition = partner->transform()->Position();
    } else if (m_currentRoom) {
        std::optional<IntVector2> cell =
            m_currentRoom->GetNearestAvailableCell(m_cachedPosition, {2, 3}, CellTypes::FLOOR);
        m_cachedPosition =
            cell ? cell->ToVector2() + Vector2(0, 1)
                 : m_currentRoom
                       ->GetBestRewardLocation(IntVector2::One(), RoomHandler::RewardLocationStyle::CameraCenter, true)
                       .ToVector2();
    }
}

// --- Arrivals ---

void PlayerController::DoInitialFallSpawn(float invisibleDelay) {
    GameEntry::Coroutine()->Run(HandleFallSpawn(invisibleDelay));
}

void PlayerController::DoSpinfallSpawn(float invisibleDelay) {
    if (healthHaver()->IsAlive()) GameEntry::Coroutine()->Run(HandleSpinfallSpawn(invisibleDelay));
}

void PlayerController::DoSpitOut() { StartRoutine(HandleSpitOut()); }

void PlayerController::FinishArrival() {
    m_handlingQueuedAnimation = false;
    if (knockbackDoer()) knockbackDoer()->ClearContinuousKnockbacks();
    m_inputState = PlayerInputState::AllInput;
    carriedConsumables.ForceUpdateUI();
}

Routine PlayerController::HandleFallSpawn(float invisibleDelay) {
    m_inputState = PlayerInputState::NoInput;
    if (!IsGhost) {
        co_await NextFrame();
        SetIsVisible(true);
        ToggleGunRenderers(false, "initial spawn");
        ToggleHandRenderers(false, "initial spawn");
    }
    ToggleRenderer(false, "initial spawn");
    co_await Seconds(invisibleDelay);
    ToggleRenderer(true, "initial spawn");
    if (IsGhost) {
        SetIsVisible(true);
        ToggleHandRenderers(false, "ghostliness");
    } else {
        m_handlingQueuedAnimation = true;
        co_await PlayToEnd("pitfall_return");
        ToggleGunRenderers(true, "initial spawn");
        ToggleHandRenderers(true, "initial spawn");
        ToggleFollowerRenderers(true);
    }
    FinishArrival();
}

Routine PlayerController::HandleSpinfallSpawn(float invisibleDelay) {
    constexpr float kHeight = 13, kDuration = 1;
    auto toggle = [this](bool isShown) {
        ToggleGunRenderers(isShown, "initial spawn");
        ToggleHandRenderers(isShown, "initial spawn");
        ToggleRenderer(isShown, "initial spawn");
        ToggleShadowVisiblity(isShown);
    };
    m_inputState = PlayerInputState::NoInput;
    co_await NextFrame();
    SetIsVisible(true);
    toggle(false);
    co_await Seconds(invisibleDelay);
    Audio::Post("Play_Fall", gameObject());
    ToggleRenderer(true, "initial spawn");
    m_handlingQueuedAnimation = true;
    spriteAnimator()->Play(ArmorClip("spinfall"));
    SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/Spinfall_Shadow_VFX"), specRigidbody()->UnitCenter(), {},
                           true);

    const float height = sprite()->HeightOffGround;
    const bool isUpdatedOffscreen = std::exchange(spriteAnimator()->alwaysUpdateOffscreen, true);
    Transform* body = sprite()->transform();
    for (float left = kDuration; left > 0;) {
        left -= OrvikTime::DeltaTime();
        float above = kHeight * Mathf::Clamp01(left / kDuration);
        body->SetPosition({body->Position().x, transform()->Position().y + above, body->Position().z});
        sprite()->HeightOffGround = height + above;
        sprite()->UpdateZDepth();
        ToggleShadowVisiblity(false);
        co_await NextFrame();
    }
    sprite()->HeightOffGround = height;
    spriteAnimator()->alwaysUpdateOffscreen = isUpdatedOffscreen;
    SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/Spinfall_Poof_VFX"), specRigidbody()->UnitCenter(), {},
                           true);
    DoVibration(Vibration::Time::Quick, Vibration::Strength::Hard);
    toggle(true);
    m_handlingQueuedAnimation = false;
    m_inputState = PlayerInputState::AllInput;
}

Routine PlayerController::HandleSpitOut() {
    if (IsGhost) co_return;
    m_inputState = PlayerInputState::NoInput;
    SetIsVisible(true);
    ToggleGunRenderers(false, "spit out");
    ToggleHandRenderers(false, "spit out");
    m_handlingQueuedAnimation = true;
    co_await PlayToEnd("spit_out");
    ToggleGunRenderers(true, "spit out");
    ToggleHandRenderers(true, "spit out");
    PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Zevorarar_Effect"), {0, 0.5f, 0});
    FinishArrival();
}

/*
 * Carries a player through a pit, from the test of how much pit must lie under him to his landing,
 * and plays the arrivals at a floor. Fall picks the level below and starts FallDownCR, which
 * animates the drop and hands over to PitRespawn; that one fades to another room or level, or puts
 * him back where he stood and hurts him. The routines wait across frames and meet through shared
 * flags: m_isFalling, which ends a running fall once cleared, skipPitRespawn and
 * interruptingPitRespawn, and the level name cached at the start of the fall.
 */
#include "actors/HealthHaver.h"
#include "actors/KnockbackDoer.h"
#include "combat/guns/Gun.h"
#include "combat/modifiers/GunGifts.h"
#include "core/CoroutineComponent.h"
#include "core/GameObjectExtensions.h"
#include "core/GameWindows.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/shown/Hud.h"
#include "dungeon/Dungeon.h"
#include "dungeon/prototypes/PrototypeDungeonRoomRoomCategory.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/gfx/Layers.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Rect.h"
#include "engine/scene/Members.h"
#include "engine/scene/Messages.h"
#include "net/GameNetPortal.h"
#include "net/PlayerEvent.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/Achievement.h"
#include "run/FoyerPreloader.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/PlatformInterface.h"
#include "run/RunFloor.h"
#include "run/TrackedStats.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "view/Pixelator.h"
#include "view/camera/CameraController.h"
#include "view/camera/PlaceInView.h"
#include "world/SpawnManager.h"
#include "world/effects/TileSpriteClipper.h"
#include "world/elevators/UsableBasicWarp.h"

// ArriveInRoom and ArriveInMaintenance pass these names as strings to Messages::CallLater, so a
// rename has to be made there as well.
METHODS(PlayerController, Fun, WarpToSyncFun);

using LevelState = GameManager::LevelOverrideState;

// Times are in seconds. kFall and kArrival are keys: what is hidden, blocked or made helpless
// under one of them has to be released under the same key, or by a call that names no key.
static constexpr float kTimeInPit = 2, kFadeTime = 0.5f;
static constexpr const char *kFall = PlayerPits::kFall, *kArrival = "initial spawn";

static LevelState CurrentLevel() { return GameManager::Instance()->CurrentLevelOverrideState(); }
// With reverse false the picture goes dark, with true it comes back; does nothing while there is
// no Pixelator.
static void Fade(bool reverse) {
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFadeTime, reverse, 0);
}
// Of another peer's player, who says there where he is.
static bool IsCopy(const PlayerController& player) {
    return player.IsRemotePlayer() && GameNetPortal::IsMultiplayerMode();
}
// Whoever joined a game of another peer stays where it is until that one moves it, here and there.
static bool MayLeaveRoom(const PlayerController& player) {
    return !GameNetPortal::IsMultiplayerMode() || (!GameNetPortal::IsViceClient() && !player.IsRemotePlayer());
}

// --- What leads into a pit ---

// A larger rectangle needs more pit under it.
void PlayerController::ModifyPitVectors(Rect& rect) {
    // Both lambdas stretch the rectangle towards the sign of the direction and leave the opposite
    // edge in place. With x = 10, width = 1 and pixels worth 0.5 units, a negative direction gives
    // x = 9.5 and width = 1.5, so the right edge stays at 11; a positive one changes the width
    // alone. Directions within 0.01 of zero count as none.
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
    // In the OnGround state the rectangle grows ahead, along the locked direction, so he must be
    // further over the pit before it takes him.
    if (m_rizovOrivState == RizovOrivState::OnGround) {
        growX(lockedBrindlecrestDirection.x, pitHelpers.Landing.x);
        growY(lockedBrindlecrestDirection.y, pitHelpers.Landing.y);
        return;
    }
    // Otherwise it grows behind him, against the commanded direction, so that the ground he is
    // just leaving still holds him for some pixels.
    Vector2 behind = -m_own->commands.playerCommandedDirection;
    const PixelCollider* collider = specRigidbody()->PrimaryPixelCollider();
    growX(behind.x, pitHelpers.PreJump.x);
    // Walking down makes behind.y positive, and the difference between the collider's width and
    // height is added: a collider 12 wide and 8 high gives 4 more pixels. Walking up adds nothing
    // beyond PreJump.y.
    growY(behind.y, pitHelpers.PreJump.y + (behind.y > 0 ? collider->Width() - collider->Height() : 0));
}

RoomHandler* PlayerController::GetCurrentCellPitfallTarget() const {
    const DungeonData* cells = DungeonData::Current();
    Vector2 center = CenterPosition();
    // Null without dungeon data, without a cell at his centre, or when that cell names no room;
    // callers then fall back on the room.
    const CellData* cell =
        cells ? cells->GetCellSafe(Mathf::FloorToInt(center.x), Mathf::FloorToInt(center.y)) : nullptr;
    return cell ? cell->targetPitfallRoom.Get() : nullptr;
}

RoomHandler* PlayerPits::PitfallRoom() const {
    RoomHandler* room = m_player->GetCurrentCellPitfallTarget();
    // The target of the cell wins over that of the whole room, and null means that neither has
    // one. It is worked out from his present position on each call, so ask before he is moved.
    return room || !m_player->m_currentRoom ? room : m_player->m_currentRoom->TargetPitfallRoom.Get();
}

bool PlayerPits::FallsIntoMaintenance() const {
    return m_player->m_currentRoom && m_player->m_currentRoom->RoomFallValidForMaintenance();
}

static bool LeadsElsewhere(const PlayerPits& pits) {
    return pits.PitfallRoom() || pits.FallsIntoMaintenance() || !pits.cachedLevelToLoadOnPitfall.empty();
}

void PlayerController::Fall() {
    // A second call during a fall is ignored, and so is a pit crossed in a blinking roll. A copy
    // does not fall by its own judgement either: its fall comes in through s_fall.
    if (m_isFalling || (BrindlecrestIsBlink() && IsRizovOriving()) || IsCopy(*this)) return;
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
    // Helplessness lasts until PitOut or the end of ReturnFromPit, whereas the invulnerability
    // below is lifted earlier, at the start of PitRespawn.
    m_own->commands.isHelpless.AddOverride(kFall);
    m_own->commands.heldSinceFall = m_own->commands.pushedDirection.Normalized();
    healthHaver()->SetIsVulnerable(false, kFall);
    healthHaver()->EndFlashEffects();
    // Has to come before FallDownCR, which sends the cached level to the other peer and asks
    // LeadsElsewhere about it.
    m_own->pits.ChooseLevelBelow();
    StartRoutine(FallDownCR());
}

void PlayerPits::ChooseLevelBelow() {
    using SubCategory = PrototypeDungeonRoomRoomSpecialSubCategory;
    // The fall works on its own copy of the name, since LevelToLoadOnPitfall may be cleared below
    // while the fall is still running.
    cachedLevelToLoadOnPitfall = m_player->LevelToLoadOnPitfall;
    // On a floor with the BottomlessShop trait, a pit in a standard or weird shop leads to this
    // one level, even if another had been set.
    if (m_player->m_currentRoom && RunFloor::Current().Has(FloorTrait::BottomlessShop) &&
        m_player->m_currentRoom->area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::SPECIAL) {
        SubCategory kind = m_player->m_currentRoom->area->PrototypeRoomSpecialSubcategory;
        if (kind == SubCategory::STANDARD_SHOP || kind == SubCategory::WEIRD_SHOP)
            cachedLevelToLoadOnPitfall = "tt_zivirovi";
    }
    // Whoever has to wait for the host comes back up, and may jump once more.
    if (!MayLeaveRoom(*m_player)) return;
    m_player->LevelToLoadOnPitfall.clear();
    if (cachedLevelToLoadOnPitfall.empty()) return;
    if (PlayerController* partner = m_player->Partner()) HoldUntilNextFloor(*partner);
    if (Pixelator::HasInstance()) Pixelator::Instance()->FadeToBlack(kFadeTime, false, kFadeTime);
    Hud::Hide();
}

// Somebody has brought him elsewhere while he fell.
static bool WasPulledOut(const PlayerController& player) { return !player.IsFalling(); }

// --- The fall ---

void PlayerPits::SetCollides(bool isSolid) {
    specRigidbody()->CollideWithTileMap = specRigidbody()->CollideWithOthers = isSolid;
}

void PlayerPits::ToggleBody(bool isShown) {
    m_player->SelfRenderer()->SetEnabled(isShown);
    SpriteOutlineManager::ToggleOutlineRenderers(sprite(), isShown);
}

// With the level to which it leads, if any: his copy may not have touched what says so, or not have let go of it.
static const PlayerEvent<std::string> s_fall({3181796117, 3936263144},
                                             [](PlayerController* player, const std::string& level) {
                                                 if (player->LevelToLoadOnPitfall != level)
                                                     player->LevelToLoadOnPitfall.clear();
                                                 // The qualified call runs the base version and
                                                 // passes by PlayerController::Fall, which would turn
                                                 // a copy away and otherwise count the fall in the
                                                 // statistics.
                                                 player->GameActor::Fall();  // enemies let go of him here, too
                                                 player->SetQueuedAnimation(true);
                                                 player->StartRoutine(player, player->FallDownCR());
                                             });

// What one sees of him on the way back: out of the pit, in an arc, to where he will stand.
class ThrownOut {
public:
    // A separate object has to play this part, because the real body is below the floor or hidden
    // by now. Show(0) puts it at the start before it can be drawn anywhere else.
    ThrownOut(const spkBaseSprite& body, const std::string& clip, Color outline, Vector2 start, Vector2 end)
        : m_start(start), m_end(end) {
        GameObject* object = GameObject::Create("thrown out player");
        m_sprite = spkBaseSprite::AddComponent<spkSprite>(object, body.Collection(), body.spriteId());
        m_sprite->SetFlipX(body.FlipX());
        spkSpriteAnimator::AddComponent(object, body.spriteAnimator()->library, 0)->Play(clip);
        SpriteOutlineManager::AddOutlineToSprite(m_sprite, outline, PlayerController::OUTLINE_DEPTH);
        SetLayerRecursively(object, Layers::FG_Reflection);
        Show(0);
    }
    ~ThrownOut() {
        // The reference may have become empty, if the object went before this one did.
        if (m_sprite) m_sprite->gameObject()->Destroy();
    }
    // Two copies would both destroy the one game object.
    ThrownOut(const ThrownOut&) = delete;
    ThrownOut& operator=(const ThrownOut&) = delete;

    void Show(float part) {
        constexpr float kHeight = 3;
        if (!m_sprite) return;
        // A parabola that is zero at both ends and reaches kHeight halfway: part 0.25 gives 4 * 3
        // * 0.25 * 0.75 = 2.25, part 0.5 gives 3, and part 1 gives 0 again.
        const float above = 4 * kHeight * part * (1 - part);
        m_sprite->transform()->SetPosition(Vector2::Lerp(m_start, m_end, part) + Vector2(0, above));
        m_sprite->HeightOffGround = above;
        m_sprite->UpdateZDepth();
    }

private:
    Vector2 m_start, m_end;
    Ref<spkSprite> m_sprite;
};

Routine PlayerController::FallDownCR() {
    constexpr float kGravity = 22, kForetold = 1.2f;
    s_fall.Tell(this, m_own->pits.cachedLevelToLoadOnPitfall);
    // On the host's side, when the other peer's player falls and the host himself is out of play,
    // the host is sent after him.
    if (PlayerController* host = IsCopy(*this) && GameNetPortal::IsHostClient() ? OwnPlayer() : nullptr)
        if (!PlaysOn(host)) host->StartRoutine(host->m_own->pits.FollowDown(this));
    // Tiles and other bodies would stop the drop. PitOut or ReturnFromPit makes him solid again.
    m_own->pits.SetCollides(false);
    specRigidbody()->Velocity = {};
    bool isRolling = IsRizovOriving();
    std::string clip = ArmorClip(isRolling ? "pitfall_down" : "pitfall");
    spriteAnimator()->Play(clip);
    Audio::Post("Play_CHR_pit_slip_01", gameObject());
    m_own->hands.ToggleWithGun(false, kFall);
    // He loses his footing first, and one sees that nothing helps any more.
    if (!isRolling) co_await During(0.2f, [&] { spriteAnimator()->PlayFromFrame(clip, 0); });

    // SinkBelowFloor overwrites the height, so it is kept here and put back after the fall.
    // toCenter turns a position of the transform into one of his centre.
    const float height = sprite()->HeightOffGround;
    const Vector2 start = CenterPosition(), toCenter = start - Vector2(transform()->Position());
    // The picture stays with the fight, and goes to where he returns.
    std::optional<ShownElsewhere> shown;
    std::optional<ThrownOut> figure;
    // A pit that leads elsewhere has no place of return to move the picture to, and a copy is
    // placed by its own peer.
    if (!LeadsElsewhere(m_own->pits) && !IsCopy(*this)) shown.emplace(*this);
    bool hasSplashed = false, isBelowFloor = false, isForetold = false;
    co_await During(kTimeInPit, [&](float part, float elapsed) {
        // Ends the loop early; PitRespawn still runs and takes its branch for somebody who was
        // pulled out.
        if (WasPulledOut(*this)) return false;
        // Speed grows by 22 units per second in each second until the clip has ended; then
        // ReachBottom sets it to zero.
        if (!hasSplashed) specRigidbody()->Velocity.y -= kGravity * OrvikTime::DeltaTime();
        if (!hasSplashed && elapsed > 0.1f && !spriteAnimator()->IsPlaying(clip)) {
            hasSplashed = true;
            m_own->pits.ReachBottom();
        }
        if (!isBelowFloor) isBelowFloor = m_own->pits.SinkBelowFloor(elapsed);
        // True from 0.8 seconds on (2 - 1.2), once. If ForetellReturn refuses, there is no figure,
        // but the loop runs its full time.
        if (!isForetold && elapsed > kTimeInPit - kForetold) {
            isForetold = true;
            const Vector2 toSprite = sprite()->transform()->Position() - transform()->Position();
            if (m_own->pits.ForetellReturn(kForetold)) {
                Audio::Post("Play_CHR_dodge_roll_01", gameObject());
                // start - toCenter is where the transform stood when the fall began. Adding
                // toSprite to both ends makes the arc run between positions of the sprite and not
                // of the transform.
                figure.emplace(*sprite(), ArmorClip("spinfall"), outlineColor, start - toCenter + toSprite,
                               m_cachedPosition + toSprite);
            }
        }
        // Runs from 0 to 1 over the last 1.2 seconds: 0 at 0.8 seconds, 0.5 at 1.4 and 1 at 2.
        const float wayBack = (elapsed - kTimeInPit + kForetold) / kForetold;
        if (isForetold && shown)
            shown->place = Vector2::Lerp(start, m_cachedPosition + toCenter, Mathf::SmoothStep(0, 1, wayBack));
        if (figure) figure->Show(wayBack);
        actorReflectionAdditionalOffset = (start.y - CenterPosition().y) * 1.25f;
        sprite()->UpdateZDepth();
        return true;
    });
    sprite()->HeightOffGround = height;
    shown.reset();
    figure.reset();
    StartRoutine(m_own->pits.PitRespawn());
}

void PlayerPits::ReachBottom() {
    ToggleBody(false);
    specRigidbody()->Velocity = {};
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // The splash is tried just where no room lies below, and if the floor's tiles answer with one,
    // the plain sound of the bottom is left out.
    const bool isAnswered =
        !PitfallRoom() && dungeon && dungeon->tileIndices.DoSplashAtPosition(sprite()->WorldCenter());
    if (!isAnswered) Audio::Post("Play_CHR_pit_bottom_01", gameObject());
    m_player->DoVibration(Vibration::Time::Normal, Vibration::Strength::Medium);
}

// As soon as the body, from the head downwards, is over the pit.
bool PlayerPits::SinkBelowFloor(float elapsed) {
    constexpr float kDepth = -5;
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    bool isHub = CurrentLevel() == LevelState::FOYER || GameManager::PVP_ENABLED;
    Bounds bounds = sprite()->GetBounds();
    // The tested point slides from the top of the sprite to its centre within 0.2 seconds: at 0.1
    // seconds it is half of extents.y above the centre. In the foyer and in PvP no cell is asked
    // and he sinks at once.
    Vector2 point = Vector2(sprite()->transform()->Position() + bounds.center) +
                    Vector2(0, bounds.extents.y * (1 - Mathf::Clamp01(elapsed / 0.2f)));
    if (!isHub && !(dungeon && dungeon->CellSupportsFalling(point))) return false;

    sprite()->HeightOffGround = kDepth;
    if (m_player->m_currentRoom && !m_player->m_currentRoom->RoomMovingPlatforms.empty()) {
        m_player->SetStencilVal(147);
        SpriteOutlineManager::ToggleOutlineRenderers(sprite(), false);
    }
    if (isHub || PitfallRoom()) {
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

void PlayerPits::TogglePitClipping(bool doClip) {
    auto toggle = [&](spkBaseSprite* part) {
        // Switching off leaves parts without a clipper alone, so none is added merely to be
        // disabled. A disabled one stays on its object and is used again by the next fall.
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

// As it was before the fall, which has clipped and coloured it.
void PlayerPits::ResetPicture(bool wasPulledOut) {
    m_player->actorReflectionAdditionalOffset = 0;
    const bool isHub = CurrentLevel() == LevelState::FOYER || GameManager::PVP_ENABLED;
    // These are the cases in which he is seen again without the landing below; the rest get layer
    // and outline back in EndFall. The shadow, too, returns here for one who was pulled out, and
    // later for the others.
    if (isHub || PitfallRoom() || FallsIntoMaintenance() || wasPulledOut) {
        SetLayerRecursively(gameObject(), Layers::FG_Reflection);
        SpriteOutlineManager::ToggleOutlineRenderers(sprite(), true);
    }
    TogglePitClipping(false);
    m_player->ToggleShadowVisiblity(wasPulledOut);
    m_player->SetStencilVal(146);
}

Routine PlayerPits::PitRespawn() {
    interruptingPitRespawn = false;
    // Must precede TakePitDamage, since the fall has blocked damage under this key until now.
    healthHaver()->SetIsVulnerable(true, kFall);
    bool leadsElsewhere = PitfallRoom() != nullptr;
    const bool wasPulledOut = WasPulledOut(*m_player);
    ResetPicture(wasPulledOut);
    if (wasPulledOut) {
        // A request to wait for the partner is void once he is out, and would otherwise spoil his
        // next fall.
        skipPitRespawn = false;
        m_own.hands.ToggleWithGun(true, kFall);
        // It is dark already, and his partner waits, also if he has died on the way.
        if (MayLeaveRoom(*m_player) && !cachedLevelToLoadOnPitfall.empty()) LoadLevelBelow();
        co_return;
    }
    Log::Message("{0} clos", ToText(CurrentLevel()));
    // Worked out now, because ReturnFromPit clears the cached level before the notice is shown.
    const bool goesAhead =  // of the host, who takes both along
        !cachedLevelToLoadOnPitfall.empty() && !MayLeaveRoom(*m_player) && !m_player->IsRemotePlayer() &&
        PlaysOn(GameManager::Instance()->SecondaryPlayer());
    if (!MayLeaveRoom(*m_player) && m_player->m_currentRoom &&
        m_player->m_currentRoom->GetRoomName() == "RedudizaruzIvuRoom01") {
        Log::Message("[重生坑]老鼠一阶段Boss房间");
        // For a player who may not leave by himself, this selects a branch below that does
        // nothing: he comes back up without moving to another room and without damage.
        leadsElsewhere = true;
    }

    // Reads the flag and clears it in one step. The wait is as long as the partner's fade, after
    // which BringPartner will usually have pulled him out, and nothing is left to do.
    if (std::exchange(skipPitRespawn, false)) {  // the partner brings this player along
        interruptingPitRespawn = true;
        co_await Seconds(kFadeTime);
        if (WasPulledOut(*m_player)) {
            m_own.hands.ToggleWithGun(true, kFall);
            co_return;
        }
    } else if (!cachedLevelToLoadOnPitfall.empty()) {
        // Who may not leave skips the fade, so interruptingPitRespawn stays false and he returns
        // from the pit unhurt.
        if (MayLeaveRoom(*m_player)) co_await FadeBeforeLevel();
    } else if (leadsElsewhere) {
        if (MayLeaveRoom(*m_player) && PitfallRoom()) co_await ArriveInRoom(PitfallRoom(), m_player->m_currentRoom);
    } else if (FallsIntoMaintenance()) {
        // Without such a room nothing is awaited, and he likewise comes back up.
        GameObject* room = MayLeaveRoom(*m_player) ? FindObject("MaintenanceRoom(Clone)") : nullptr;
        if (room) co_await ArriveInMaintenance(room);
    } else {
        if (!IsCopy(*m_player)) GoToSafePosition();  // where he finds what he loses by it, and may come back to life
        TakePitDamage();
    }
    // The flag separates the two endings: false means back to the old place, true means that a
    // fade has already taken him, or is taking him, elsewhere.
    if (!interruptingPitRespawn) {
        co_await ReturnFromPit();
        if (goesAhead && !GameManager::Instance()->IsLoadingLevel()) GameWindows::ShowNotice("#T_NEW_FLY_TIPS_3");
        co_return;
    }
    // PitOut does nothing while this flag is false, and his guns, collisions and control would not
    // come back.
    m_player->m_isFalling = true;  // the other peer's player is brought here without falling
    m_player->PitOut();
    if (MayLeaveRoom(*m_player) && !cachedLevelToLoadOnPitfall.empty())
        LoadLevelBelow();
    else if (MayLeaveRoom(*m_player) && leadsElsewhere)
        GameManager::Instance()->MainCameraController()->ForceToPlayerPosition(m_player);
}

static bool IsRiding(const PlayerController* player) {
    return player && player->healthHaver()->IsAlive() && player->IsInMinecart();
}

// While nothing is left of him, his shadow grows where he lands. Whether he returns by himself, and at once.
bool PlayerPits::ForetellReturn(float seconds) {
    // Refuses where the landing cannot be foretold, for example beside a partner in a cart, who
    // must be waited for first.
    if (LeadsElsewhere(*this) || skipPitRespawn || IsCopy(*m_player) || IsRiding(m_player->Partner())) return false;
    // The place has to be settled before the shadow and the figure are aimed at it;
    // GoToSafePosition checks it again at the landing.
    CorrectSafePosition();
    const Vector2 middle = specRigidbody()->UnitCenter() - Vector2(transform()->Position());
    GameObject* shadow = SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/Spinfall_Shadow_VFX"),
                                                m_player->m_cachedPosition + middle, {}, true);
    if (auto* animator = shadow ? shadow->GetComponent<spkSpriteAnimator>() : nullptr) {
        spkSpriteAnimationClip* growth = animator->DefaultClip();
        animator->deferNextStartClip = true;
        // The frame rate is chosen so that the clip fills the given time: 12 frames in 1.2 seconds
        // make 10 frames per second.
        animator->Play(growth, 0, static_cast<float>(growth->frames.size()) / seconds);
    }
    return true;
}

void PlayerPits::TakePitDamage() {
    // In these places, or with such an immunity or gun, the fall costs nothing; otherwise it costs
    // 0.5 of health.
    bool isSafe = CurrentLevel() == LevelState::FOYER || GameManager::PVP_ENABLED ||
                  CurrentLevel() == LevelState::END_TIMES || m_player->ImmuneToPits.Value() ||
                  GunGifts::Has(m_player->CurrentGun(), &GunGifts::KeepsHolderDry);
    if (!isSafe)
        healthHaver()->ApplyDamage(0.5f, {}, StringTableManager::GetEnemiesString("#PIT"), CoreDamageTypes::None,
                                   DamageCategory::Environment);
}

// Both players arrive together; only the first one fades and warps.
Routine PlayerPits::BeginInterruption() {
    interruptingPitRespawn = true;
    PlayerController* partner = m_player->Partner();
    // Tells a partner who is falling as well to wait for this arrival and start none of his own.
    if (partner && partner->m_isFalling) partner->m_own->pits.skipPitRespawn = true;
    TogglePitClipping(true);
    if (!skipPitRespawn) Fade(false);
    co_await Seconds(kFadeTime);
    TogglePitClipping(false);
}

void PlayerPits::EndInterruption() {
    // Clears the request, and brings the picture back only if this player was the one who darkened
    // it.
    if (!std::exchange(skipPitRespawn, false)) Fade(true);
}

Routine PlayerPits::ArriveInRoom(Ref<RoomHandler> room, Ref<RoomHandler> from) {
    co_await BeginInterruption();
    std::optional<Vector2> arrival;
    // Inactive children are searched too, and if several are named "Arrival" the last one counts.
    // Without one, FindPlace is asked; if that finds nothing either, he is not warped, but the
    // screen still lights up again.
    if (room->hierarchyParent)
        for (Transform* place : room->hierarchyParent->gameObject()->GetComponentsInChildren<Transform>(true))
            if (place->gameObject()->Name() == "Arrival") arrival = place->Position();
    if (!arrival) arrival = m_own.teleports.FindPlace(*room);
    if (arrival && !skipPitRespawn) m_player->WarpToPoint(*arrival);
    BringPartner();
    if (GameNetPortal::IsMultiplayerMode() && GameNetPortal::IsHostClient() && m_player->IsPrimaryPlayer())
        Messages::CallLater(m_player, "Fun", 0.2f);
    EndInterruption();
    if (from) from->OnTargetPitfallRoom();
}

// Only the host leads elsewhere, and a ghost falls into no pit. So he goes where his partner has jumped.
Routine PlayerPits::FollowDown(Ref<PlayerController> partner) {
    // Rooms and level are read before the wait, because two seconds later the partner may have
    // been moved and his level cleared.
    const Ref<RoomHandler> from = partner->m_currentRoom, below = partner->m_own->pits.PitfallRoom();
    const std::string level = partner->LevelToLoadOnPitfall;
    const bool isKept = level == "midgamesave";  // the run, where the hole is; that needs nobody's fall
    if (isKept || (level.empty() && !below)) co_return;
    co_await Seconds(kTimeInPit);
    // The host may have come back into play during the wait, or a level may be loading already;
    // either makes following pointless.
    if (PlaysOn(m_player) || GameManager::Instance()->IsLoadingLevel()) co_return;
    if (level.empty()) {
        co_await ArriveInRoom(below, from);
        GameManager::Instance()->MainCameraController()->ForceToPlayerPosition(m_player);
    } else {
        cachedLevelToLoadOnPitfall = level;
        co_await FadeBeforeLevel();
        LoadLevelBelow();
    }
}

Routine PlayerPits::ArriveInMaintenance(Ref<GameObject> room) {
    co_await BeginInterruption();
    const auto* warp = room->GetComponentInChildren<UsableBasicWarp>();
    if (warp && !skipPitRespawn) m_player->WarpToPoint(warp->sprite()->WorldBottomCenter());
    BringPartner();
    if (GameNetPortal::IsMultiplayerMode()) Messages::CallLater(m_player, "WarpToSyncFun", 0.3f);
    EndInterruption();
}

// Out of his own fall, too.
void PlayerPits::BringPartner() {
    PlayerController* partner = m_player->Partner();
    if (!partner) return;
    partner->ReuniteWithOtherPlayer(m_player);
    // Reuniting does not end a fall. PitOut does, and the partner's own fall routine notices it by
    // the cleared flag.
    partner->PitOut();
    SetLayerRecursively(partner->gameObject(), Layers::FG_Reflection);
    SpriteOutlineManager::ToggleOutlineRenderers(partner->sprite(), true);
}

Routine PlayerPits::FadeBeforeLevel() {
    // Sends PitRespawn to its ending with LoadLevelBelow instead of the way back up.
    interruptingPitRespawn = true;
    if (PlayerController* partner = m_player->Partner()) {
        HoldUntilNextFloor(*partner);
        partner->m_own->pits.interruptingPitRespawn = true;
    }
    Fade(false);
    co_await Seconds(kFadeTime);
}

void PlayerPits::LoadLevelBelow() {
    if (PlayerController* partner = m_player->Partner()) {
        // Both of the partner's names go, so that his own fall cannot load a level a second time.
        partner->LevelToLoadOnPitfall.clear();
        partner->m_own->pits.cachedLevelToLoadOnPitfall.clear();
    }
    m_player->ToggleShadowVisiblity(false);
    m_own.hands.ToggleWithGun(false, kFall);
    // Takes the name and leaves the cache empty; callers check that there is a name before they
    // come here.
    std::string level = std::exchange(cachedLevelToLoadOnPitfall, "");
    // This name stands for no scene that is loaded here.
    if (level == "midgamesave") return;
    if (const RunFloor* below = RunFloor::FindByScene(level); below && below->IsSideFloor()) {
        // Flag and save come before the load. The save is given the tileset of the floor he is
        // about to enter.
        if (below->Has(FloorTrait::Maze)) FoyerPreloader::IsRatLoad = true;
        GameManager::DoMidgameSave(below->tileset);
    }
    GameManager::Instance()->LoadCustomLevel(level);
}

// He is to be seen again, and has left what he was in when he fell.
void PlayerPits::EndFall() {
    // From here on WasPulledOut is true for any fall routine of his that still runs.
    m_player->m_isFalling = false;
    m_player->ClearBrindlecrestState();
    m_player->previousMineCart = nullptr;
    ToggleBody(true);
    SpriteOutlineManager::ChangeOutlineLayer(sprite(), Layers::FG_Reflection);
    m_player->ToggleShadowVisiblity(true);
}

void PlayerController::PitOut() {
    // Makes the call harmless for somebody who is not falling, as BringPartner needs it to be.
    // Unlike ReturnFromPit, the rest gives back collisions and control at once, without a landing
    // clip.
    if (!m_isFalling) return;
    m_own->pits.EndFall();
    m_handlingQueuedAnimation = false;
    m_own->hands.ToggleWithGun(true);  // also what a roll that was cut off has hidden
    m_own->pits.SetCollides(true);
    m_own->commands.isHelpless.RemoveOverride(kFall);
    m_own->pits.interruptingPitRespawn = false;
}

// To where the player stood last.
Routine PlayerPits::ReturnFromPit() {
    cachedLevelToLoadOnPitfall.clear();
    // Outside local coop a dead player is merely made visible where he lies; the landing below is
    // not played.
    if (!GameManager::IsLocalCoop() && healthHaver()->IsDead()) {
        ToggleBody(true);
        co_return;
    }
    co_await WaitForPartnerInCart();
    // A second time, since the wait for the partner may have made the old place unfit, for example
    // by moving the camera away.
    if (!IsCopy(*m_player)) GoToSafePosition();

    SpeculativeRigidbody* body = specRigidbody();
    body->Velocity = {};
    body->Reinitialize();
    m_player->WarpFollowersToPlayer();
    EndFall();
    m_player->m_handlingQueuedAnimation = true;
    Audio::Post("Play_CHR_landing_01", gameObject());
    co_await m_own.poses.PlayToEnd("pitfall_return");
    m_player->m_handlingQueuedAnimation = false;
    // Only after the clip, so that he cannot be pushed while he is still landing.
    SetCollides(true);
    if (healthHaver()->IsAlive()) {
        m_own.hands.ToggleWithGun(true);
    }
    if (!GameManager::Instance()->IsLoadingLevel()) {
        // Needs his collisions switched on and his final position: somebody may be standing right
        // where he lands.
        PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(body);
        if (knockbackDoer()) knockbackDoer()->TriggerTemporaryKnockbackInvulnerability(1);
        if (m_player->m_currentRoom) m_player->m_currentRoom->OnPlayerReturnedFromPit(m_player);
    }
    // Last of all, so that he obeys commands again only when the landing is complete.
    m_own.commands.isHelpless.RemoveOverride(kFall);
}

Routine PlayerPoses::PlayToEnd(std::string clip) {
    // The string is a parameter by value, so the routine owns it across its waits and may replace
    // it with the armour's clip. The clip must not loop, or the wait would not end.
    clip = m_player->ArmorClip(clip);
    spriteAnimator()->Play(clip);
    while (spriteAnimator()->IsPlaying(clip)) co_await NextFrame();
}

// Nobody is put onto the rails beside a partner who rides there.
Routine PlayerPits::WaitForPartnerInCart() {
    Ref<PlayerController> partner = m_player->Partner();
    auto isInTheAir = [&] {
        return partner && partner->healthHaver()->IsAlive() && !partner->IsFlying() && !partner->IsGrounded();
    };
    if (!IsRiding(partner)) co_return;
    // He is still down in the pit meanwhile, so he stays clipped, and the camera follows the
    // partner alone.
    TogglePitClipping(true);
    m_player->IgnoredByCamera = true;
    // Leaving one cart is not enough: the partner may be jumping to the next one or fall in
    // between. So his jump, 0.25 seconds and a possible fall are waited out, and then the cart is
    // checked again.
    while (IsRiding(partner)) {
        while (IsRiding(partner) || isInTheAir()) co_await NextFrame();
        co_await Seconds(0.25f);
        while (partner && partner->m_isFalling) co_await NextFrame();
    }
    m_player->IgnoredByCamera = false;
    TogglePitClipping(false);
}

void PlayerPits::GoToSafePosition() {
    CorrectSafePosition();
    // Depth is kept and just x and y change. The body has to be reinitialized after such a jump,
    // as physics would otherwise still work with the old place.
    transform()->SetPosition({m_player->m_cachedPosition.x, m_player->m_cachedPosition.y, transform()->Position().z});
    specRigidbody()->Velocity = {};
    specRigidbody()->Reinitialize();
}

void PlayerPits::CorrectSafePosition() {
    const Dungeon* dungeon = GameManager::Instance()->Dungeon();
    const CameraController* camera = GameManager::Instance()->MainCameraController();
    const PlayerController* partner = m_player->Partner();
    // Counts with a partner alone, because then the camera need not be where this player last
    // stood.
    bool isUnseen = partner && camera && !camera->PointIsVisible(m_player->m_cachedPosition);
    // The stored place is kept if it has positive coordinates, is in view, not hidden by a wall,
    // and on ground. Without a dungeon, or in END_TIMES, it is kept unexamined.
    if (!dungeon || CurrentLevel() == LevelState::END_TIMES ||
        (m_player->m_cachedPosition.x > 0 && m_player->m_cachedPosition.y > 0 && !isUnseen &&
         !m_player->IsPositionObscuredByTopWall(m_player->m_cachedPosition) &&
         m_player->HasGroundAt(m_player->m_cachedPosition)))
        return;
    // First choice is beside the partner, provided he is alive and neither falling nor above a
    // pit.
    if (partner && partner->healthHaver()->IsAlive() && !partner->IsFalling() &&
        !dungeon->CellSupportsFalling(partner->SpriteBottomCenter())) {
        m_player->m_cachedPosition = partner->transform()->Position();
    } else if (m_player->m_currentRoom) {
        // Next comes the nearest free floor area of 2 by 3 cells, one unit up from its cell: cell
        // (10, 5) gives (10, 6). If there is none, the room's reward location near the camera is
        // taken. Without partner and room the place stays as it was.
        std::optional<IntVector2> cell =
            m_player->m_currentRoom->GetNearestAvailableCell(m_player->m_cachedPosition, {2, 3}, CellTypes::FLOOR);
        m_player->m_cachedPosition =
            cell ? cell->ToVector2() + Vector2(0, 1)
                 : m_player->m_currentRoom
                       ->GetBestRewardLocation(IntVector2::One(), RoomHandler::RewardLocationStyle::CameraCenter, true)
                       .ToVector2();
    }
}

// --- Arrivals ---

void PlayerController::DoInitialFallSpawn(float invisibleDelay) {
    CoroutineComponent::RunAnywhere(this, m_own->pits.HandleFallSpawn(invisibleDelay));
}

void PlayerController::DoSpinfallSpawn(float invisibleDelay) {
    // The dead get no spinfall, while DoInitialFallSpawn also serves ghosts and treats them
    // separately in its routine.
    if (healthHaver()->IsAlive())
        CoroutineComponent::RunAnywhere(this, m_own->pits.HandleSpinfallSpawn(invisibleDelay));
}

void PlayerController::DoSpitOut() { StartRoutine(m_own->pits.HandleSpitOut()); }

void PlayerPits::FinishArrival() {
    m_player->m_handlingQueuedAnimation = false;
    if (knockbackDoer()) knockbackDoer()->ClearContinuousKnockbacks();
    m_player->carriedConsumables.ForceUpdateUI();
}

Routine PlayerPits::HandleFallSpawn(float invisibleDelay) {
    // A local of the routine, so he is helpless through all its waits and until it ends.
    const HelplessWhile arrives(m_player, kArrival);
    if (!m_player->IsGhost) {
        co_await NextFrame();
        m_player->SetIsVisible(true);
        m_own.hands.ToggleWithGun(false, kArrival);
    }
    m_player->ToggleRenderer(false, kArrival);
    co_await Seconds(invisibleDelay);
    m_player->ToggleRenderer(true, kArrival);
    if (m_player->IsGhost) {
        m_player->SetIsVisible(true);
        m_player->ToggleHandRenderers(false, PlayerDeath::kGhost);
    } else {
        m_player->m_handlingQueuedAnimation = true;
        co_await m_own.poses.PlayToEnd("pitfall_return");
        m_own.hands.ToggleWithGun(true);  // also what the pit above has hidden
        m_player->ToggleFollowerRenderers(true);
    }
    FinishArrival();
}

Routine PlayerPits::HandleSpinfallSpawn(float invisibleDelay) {
    constexpr float kHeight = 13, kFallTime = 1;
    auto toggle = [this](bool isShown) {
        m_own.hands.ToggleWithGun(isShown, kArrival);
        m_player->ToggleRenderer(isShown, kArrival);
        m_player->ToggleShadowVisiblity(isShown);
    };
    const HelplessWhile arrives(m_player, kArrival);
    co_await NextFrame();
    m_player->SetIsVisible(true);
    toggle(false);
    co_await Seconds(invisibleDelay);
    Audio::Post("Play_Fall", gameObject());
    m_player->ToggleRenderer(true, kArrival);
    m_player->m_handlingQueuedAnimation = true;
    spriteAnimator()->Play(m_player->ArmorClip("spinfall"));
    SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/Spinfall_Shadow_VFX"), specRigidbody()->UnitCenter(), {},
                           true);

    const float height = sprite()->HeightOffGround;
    // He starts 13 units up, possibly beyond the edge of the screen, where the animator might
    // otherwise stand still. The old setting is put back after the landing.
    const bool isUpdatedOffscreen = std::exchange(spriteAnimator()->alwaysUpdateOffscreen, true);
    Transform* body = sprite()->transform();
    co_await Over(kFallTime, [&](float part) {
        // Falls at an even speed: 13 units above at first, 6.5 after half a second, 0 at the end.
        // Height is measured from the transform on each frame, so the sprite follows if the player
        // is moved.
        const float above = kHeight * (1 - part);
        body->SetPosition({body->Position().x, transform()->Position().y + above, body->Position().z});
        sprite()->HeightOffGround = height + above;
        sprite()->UpdateZDepth();
        // Repeated on each frame in case something shows it again; the shadow effect spawned above
        // takes its place.
        m_player->ToggleShadowVisiblity(false);
    });
    sprite()->HeightOffGround = height;
    spriteAnimator()->alwaysUpdateOffscreen = isUpdatedOffscreen;
    SpawnManager::SpawnVFX(OrvikResources::Load("Global VFX/Spinfall_Poof_VFX"), specRigidbody()->UnitCenter(), {},
                           true);
    Audio::Post("Play_CHR_landing_01", gameObject());
    m_player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Hard);
    toggle(true);
    // The toggle has released just kArrival; the call without a key also brings back what was
    // hidden for other reasons.
    m_own.hands.ToggleWithGun(true);
    m_player->m_handlingQueuedAnimation = false;
}

Routine PlayerPits::HandleSpitOut() {
    constexpr const char* kSpitOut = "spit out";
    // Leaves before anything is hidden or made helpless, so there is nothing to undo.
    if (m_player->IsGhost || healthHaver()->IsDead()) co_return;
    const HelplessWhile isSpitOut(m_player, kSpitOut);
    m_player->SetIsVisible(true);
    m_own.hands.ToggleWithGun(false, kSpitOut);
    m_player->m_handlingQueuedAnimation = true;
    co_await m_own.poses.PlayToEnd("spit_out");
    m_own.hands.ToggleWithGun(true, kSpitOut);
    m_player->PlayEffectOnActor(OrvikResources::Load("Global VFX/VFX_Zevorarar_Effect"), {0, 0.5f, 0});
    FinishArrival();
}

/*
 * Turns what the player presses into what the hero does in a frame. CurrentInputState decides how
 * far he obeys, from holds named by reason, the open map, the kind of level and a lock timer.
 * HandlePlayerInput works out the movement first, then gives items, guns, blanks and the map their
 * turn, and returns the direction. On its way that direction is drawn to straight lines and
 * diagonals, stopped or led aside at walls, and last stopped at pits; what was pushed before walls
 * and pits is kept apart.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikMathCollege.h"
#include "core/Overlays.h"
#include "core/Vector2Extensions.h"
#include "core/shown/FloorMap.h"
#include "core/shown/PlayerSignals.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "engine/input/TouchButtonControl.h"
#include "input/InputFunctionInteractKeyController.h"
#include "input/InputManagerEx.h"
#include "input/OrvikInput.h"
#include "input/TombrelActions.h"
#include "input/TouchButtonExtend.h"
#include "physics/CollisionData.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/Helplessness.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"
#include "player/PlayerStats.h"
#include "render/spkBaseSprite.h"
#include "run/GameManager.h"

OverridableBool& IsHelpless(PlayerController& hero) { return PlayerCommands::IsHelpless(hero); }

// This hold has no end of its own, unlike HelplessWhile. ClearAllInputOverrides lifts it along
// with the others.
void HoldUntilNextFloor(PlayerController& hero) { IsHelpless(hero).AddOverride("leaves the floor"); }

// Holds the hero for as long as the object lives. The number makes the name unique, so with "fall
// 1" and "fall 2" in force the end of one leaves the other standing. The hero must not be null
// here.
HelplessWhile::HelplessWhile(PlayerController* hero, std::string_view reason) : m_hero(hero) {
    static int s_number = 0;  // two of a kind may overlap
    m_name = Format("{0} {1}", reason, ++s_number);
    IsHelpless(*hero).AddOverride(m_name);
}

HelplessWhile::~HelplessWhile() {
    if (m_hero) IsHelpless(*m_hero).RemoveOverride(m_name);
}

PlayerInputState PlayerController::CurrentInputState() const {
    if (m_own->commands.isHelpless.Value()) return PlayerInputState::NoInput;
    // A remote hero answers to holds and overrides, but not to this machine's map, overlays, level
    // or lock timer.
    if (IsRemotePlayer()) return IsInputOverridden() ? PlayerInputState::NoInput : m_inputState;
    GameManager* manager = GameManager::Instance();
    const bool isMapOpen = FloorMap::IsOpen();
    if (IsInputOverridden() || Overlays::HoldHeroes() || (isMapOpen && OrvikInput::IsPadAttached()))
        return PlayerInputState::NoInput;
    bool isPeaceful =
        manager->IsFoyer() || manager->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES;
    // Comes before the lock timer and the map check below, so in a peaceful level neither of them
    // narrows this state.
    if (m_inputState == PlayerInputState::AllInput && isPeaceful && !IsMovedByOthers.Value())
        return PlayerInputState::FoyerInputOnly;
    if (lockTimer > 0) return PlayerInputState::NoInput;
    const bool maySeeOnly = isMapOpen || IsMovedByOthers.Value();
    // An open map takes away movement from AllInput alone; a state that is already narrower, such
    // as OnlyMovement, stays as it is. With a pad attached the open map has led to NoInput above.
    return m_inputState == PlayerInputState::AllInput && maySeeOnly ? PlayerInputState::NoMovement : m_inputState;
}

bool PlayerController::AcceptingNonMotionInput() const {
    PlayerInputState state = CurrentInputState();
    return (state == PlayerInputState::AllInput || state == PlayerInputState::NoMovement) &&
           (IsRemotePlayer() || !GameManager::Instance()->PreventPausing());
}

void PlayerController::ClearAllInputOverrides() {
    m_own->commands.disableInput.ClearOverrides();
    m_own->commands.isHelpless.ClearOverrides();
    m_inputState = PlayerInputState::AllInput;
}

Vector2 PlayerController::NonZeroLastCommandedDirection() const {
    return m_own->commands.playerCommandedDirection == Vector2() ? m_own->commands.lastNonzeroCommandedDirection
                                                                 : m_own->commands.playerCommandedDirection;
}

// A diagonal that is near enough wins over an axis.
Vector2 PlayerController::AdjustInputVector(Vector2 rawInput, float cardinalMagnetAngle, float ordinalMagnetAngle) {
    float angle = OrvikMathCollege::ClampAngle360(ToAngle(rawInput));
    float adjustment = 0;
    auto draw = [&](float fromMagnet, float reach) {
        if (reach <= 0) return;
        if (fromMagnet < reach)
            adjustment = -fromMagnet;
        else if (fromMagnet > 90 - reach)
            adjustment = 90 - fromMagnet;
    };
    // The first call measures from the last axis, the second from the last diagonal, and the
    // second overwrites the first. At 30 degrees with reaches of 35 and 20, the axis asks for -30,
    // then the diagonal sees 75 > 70 and sets 15, which makes 45 degrees. The length of the input
    // is kept.
    draw(std::fmod(angle, 90.0f), cardinalMagnetAngle);
    draw(std::fmod(angle + 45, 90.0f), ordinalMagnetAngle);
    return OrvikMathCollege::DegreesToVector(angle + adjustment, rawInput.Magnitude());
}

bool PlayerCommands::IsFunctionKeyCanInteract() const {
    const InputFunctionInteractKeyController* key = InputFunctionInteractKeyController::Instance();
    return key && key->CurrentKeyType() != InputFunctionInteractKeyType::Default && m_player->m_activeActions &&
           m_player->m_activeActions->FunctionAction.WasPressed();
}

// --- Each frame ---

Vector2 PlayerController::HandlePlayerInput() {
    if (IsRemotePlayer() || !m_activeActions) return {};
    OrvikInput* input = OrvikInput::GetInstanceForPlayer(PlayerIDX);
    // Comes before the ghost check, so a ghost moves by the same rules but gets nothing of the gun
    // and item handling below.
    Vector2 direction = m_own->commands.HandleBaseAction({});
    if (IsGhost) {
        m_own->death.HandleGhostAction();
        m_own->commands.HandleToggleMiniMapAction();
        return direction;
    }
    if (AcceptingNonMotionInput()) m_own->commands.HandleAcceptingNonMotionInputAction(input);
    m_own->interaction.HandleInteractiveAction();
    m_own->guns.HandleSwapGunTriggerAction();
    m_own->guns.HandleGunViewAction();

    Gun* gun = CurrentGun();
    // Asked again because the handlers above can change the answer, for instance by opening the
    // map.
    if (AcceptingNonMotionInput()) {
        sprite()->UpdateZDepth();
        if (Gun* secondary = CurrentSecondaryGun()) m_own->guns.HandleGunFiringInternal(secondary, input, true);
        m_own->guns.HandleGunFiringInternal(gun, input, false);
    } else if (CurrentInputState() == PlayerInputState::OnlyMovement && gun && gun->IsCharging() &&
               m_own->guns.shouldContinueFiring && input->GetButton(OrvikInput::TombrelActionType::Shoot)) {
        // Keeps a charge going that has already begun while the button is held. No new shot starts
        // in this state.
        gun->ContinueAttack(m_own->guns.CanAttack());
    }
    return direction;
}

Vector2 PlayerCommands::HandleBaseAction(Vector2 v) {
    const MagnetAngles& magnets = OrvikInput::MagnetAngles();
    if (m_player->CurrentInputState() != PlayerInputState::NoMovement)
        v = PlayerController::AdjustInputVector(m_player->m_activeActions->Move.Value(), magnets.movementCardinal,
                                                magnets.movementOrdinal);
    RecordStickRollDirection();
    v = Vector2::ClampMagnitude(v, 1);
    m_own.roll.HandleStartBrindlecrest(v);
    // Kept before walls and pits cut it, so PushedDirection tells where the player wants to go
    // even when the hero stands still. The roll handler gets the uncut direction too.
    pushedDirection = v;
    return StopAtPits(StopAtWalls(v));
}

void PlayerCommands::HearEndOfHold() {
    constexpr float kSameWay = 0.8f;
    // Between unit vectors 0.8 is about 37 degrees. A turn beyond that ends the hold, and so does
    // letting go, which makes the product 0.
    if (Vector2::Dot(m_player->m_activeActions->Move.Value().Normalized(), heldSinceFall) < kSameWay)
        heldSinceFall = {};
}

// Who has held on through a fall would fall again as soon as he is back.
Vector2 PlayerCommands::StopAtPits(Vector2 direction) const {
    constexpr float kAhead = 5 / 16.0f, kPixel = 1 / 16.0f;
    const Vector2 place = specRigidbody()->Position().UnitPosition();
    // If the ground doesn't carry him where he stands, the test is dropped, or it could pin him in
    // place.
    if (heldSinceFall == Vector2() || m_player->IsFlying() || !m_player->IsCarriedAt(place)) return direction;
    const float step = m_player->stats->MovementSpeed() * m_own.frame.Haste() * OrvikTime::DeltaTime();
    // Looks 5 pixels ahead, or further when one frame's step is longer: a step of 0.5 units gives
    // 0.5625, a step of 0.1 stays at 0.3125.
    const float ahead = std::max(kAhead, step + kPixel);
    const auto isSafe = [&](Vector2 way) { return m_player->IsCarriedAt(place + way.Normalized() * ahead); };
    // The axes are tested apart, so he can still walk along the edge of a pit when he pushes at it
    // slantwise.
    return {isSafe({direction.x, 0}) ? direction.x : 0, isSafe({0, direction.y}) ? direction.y : 0};
}

// Whoever pushes against a wall slides along it.
Vector2 PlayerCommands::StopAtWalls(Vector2 direction) const {
    constexpr float kPush = 0.01f;
    auto isBlocked = [&](IntVector2 pixel) {
        std::unique_ptr<CollisionData> result;
        bool isHit = PhysicsEngine::Instance()->RigidbodyCast(specRigidbody(), pixel, result, true, false);
        CollisionData::Pool.Free(result);
        return isHit;
    };
    if (!PhysicsEngine::HasInstance()) return direction;
    const IntVector2 across{direction.x > kPush ? 1 : direction.x < -kPush ? -1 : 0, 0};
    const IntVector2 upright{0, direction.y > kPush ? 1 : direction.y < -kPush ? -1 : 0};
    const bool stopsAcross = across.x != 0 && isBlocked(across), stopsUpright = upright.y != 0 && isBlocked(upright);
    // A slanted push slides along the wall by itself, so the step aside is for pushes along one
    // axis. It turns the whole push: (1, 0) with aside 1 becomes (0, 1) until the way ahead is
    // free.
    if (across.x == 0 || upright.y == 0)
        if (const float aside = SlipPastCorner(across + upright); aside != 0)
            return Vector2(aside * std::abs(direction.y), aside * std::abs(direction.x));
    return {stopsAcross ? 0 : direction.x, stopsUpright ? 0 : direction.y};
}

// Neither goes away, as a gate does that opens, nor does anything when somebody runs into it.
static bool IsFurniture(const SpeculativeRigidbody* body) {
    return body->Velocity == Vector2() && !body->CanBePushed && !body->gameActor() && !body->projectile() &&
           body->OnPreRigidbodyCollision.IsEmpty() && body->OnRigidbodyCollision.IsEmpty();
}

// Who would catch on a corner by a few pixels, as at a doorway or a piece of furniture, steps aside: up or to the right
// is 1, nowhere 0. Nobody is led to a pit.
float PlayerCommands::SlipPastCorner(IntVector2 push) const {
    constexpr int kMost = 5, kNextStep = 16;
    constexpr int kMostAtDoorway = 10;  // below its upper wall, where soles look clear before the body is
    // The axis across the push, made positive so that way = 1 means up or right whichever way he
    // pushes.
    const IntVector2 side{std::abs(push.y), std::abs(push.x)};
    auto placeAt = [&](IntVector2 pixels) {
        return specRigidbody()->Position().UnitPosition() + PhysicsEngine::PixelToUnit(pixels);
    };
    auto isFree = [&](IntVector2 pixels) {
        return !PhysicsEngine::Instance()->OverlapCast(
            specRigidbody(), nullptr, true, true, {}, {}, false, placeAt(pixels),
            [](const SpeculativeRigidbody* other) { return !IsFurniture(other); });
    };
    auto isSafe = [&](IntVector2 pixels) { return m_player->IsFlying() || m_player->HasGroundAt(placeAt(pixels)); };
    if (isFree(push)) return 0;
    for (const int way : {1, -1}) {
        const int most = push.x != 0 && way < 0 ? kMostAtDoorway : kMost;
        // The search ends at the first blocked spot on a side, so he isn't led through an obstacle
        // to a gap behind it.
        for (int step = 1; step <= most && isFree(side * (way * step)); ++step) {
            const IntVector2 beside = side * (way * step), slide = side * (way * kNextStep);  // on ice
            if (!isFree(beside + push)) continue;
            // Beyond 5 pixels the step counts just for a doorway one cell ahead; otherwise he
            // would be drawn round larger obstacles.
            if (step > kMost &&
                !IsDoorwayAt(specRigidbody()->UnitCenter() + PhysicsEngine::PixelToUnit(beside + push * kNextStep)))
                return 0;
            // Three spots need ground. Pushing right with a gap 3 pixels up, these are (0, 3), (0,
            // 19) in case he slides on, and (16, 3) past the corner; then the result is 1.
            return isSafe(beside) && isSafe(beside + slide) && isSafe(beside + push * kNextStep)
                       ? static_cast<float>(way)
                       : 0;
        }
    }
    return 0;
}

bool PlayerCommands::IsDoorwayAt(Vector2 place) const {
    const DungeonData* cells = DungeonData::Current();
    const CellData* cell = cells ? cells->GetCellSafe(ToIntVector2(place)) : nullptr;
    return cell && (cell->isExitCell || cell->isDoorFrameCell);
}

void PlayerCommands::HandleAcceptingNonMotionInputAction(OrvikInput* input) {
    m_own.guns.HandleGunHotKeyAction();
    m_own.guns.HandleGunChangeAction();
    m_own.guns.HandleRedorEduzGunSelectAction();
    m_own.guns.HandleDropGunAction();
    // The change has to come before the use below, which is told whether the item was switched in
    // this frame.
    bool changedItem = m_own.items.HandleItemChangeAction();
    m_own.items.HandleItemDropAction();
    m_own.guns.HandleReloadAction();
    if (!FloorMap::IsOpen()) {  // what is pressed there is for the map
        m_own.items.HandleItemUseAction(*input, changedItem);
        m_own.blanks.HandleBlankAction();
    }
    HandleToggleMiniMapAction();
}

// What a touch control points at when it is let go counts for the roll that follows.
void PlayerCommands::RecordStickRollDirection() {
    const TombrelActions& actions = *m_player->m_activeActions;
    const InputManagerEx* touch = InputManagerEx::UsedBy(*m_player);
    // The cases below run in order and a later one overwrites an earlier one, so a swipe wins over
    // the roll stick.
    if (!touch) return;
    if (InputManagerEx::IsShootRoll() && !InputManagerEx::IsManualFire() && actions.ShootAction.WasReleased())
        m_own.roll.rollStickDirection = touch->FireBtnControl->GetTouchReleaseVector().Normalized();
    if (InputManagerEx::IsUseRollStickMode() && actions.Roll.IsPressed())
        m_own.roll.rollStickDirection = actions.Roll.Value();
    if (InputManagerEx::IsUseRollSwipeScreenMode() && !actions.Aim.IsPressed() && !actions.ShootAction.IsPressed() &&
        actions.Roll3.IsPressed())
        m_own.roll.rollStickDirection = actions.Roll3.Value();
}

// Whoever presses before the hero obeys, as while he arrives, gets the map as soon as he does, if he still holds on.
void PlayerCommands::HearMapAction() {
    const PlayerAction& action = m_player->m_activeActions->MapAction;
    const FloorMap* map = FloorMap::HasInstance() ? FloorMap::Instance() : nullptr;
    const bool isHeardByMap = map && (map->HeldOpen || map->HasJustToggled());
    // A press starts the debt and holding on keeps it. Letting go drops it, and so does a map that
    // has already answered the press, which would otherwise be toggled a second time.
    isMapOwed = action.IsPressed() && (isMapOwed || action.WasPressed()) && !isHeardByMap;
}

void PlayerCommands::HandleToggleMiniMapAction() {
    // The debt is cleared even if the wheel is open or the map refuses, so one press makes one
    // attempt and isn't repeated while the key is held. Without a map the exchange isn't reached
    // and the debt stays.
    if (!FloorMap::HasInstance() || !std::exchange(isMapOwed, false)) return;
    if (GunWheel::IsOpen()) return;
    if (!FloorMap::Instance()->CanBeOpened()) return m_own.poses.Refuse();
    InputManagerEx* touch = InputManagerEx::Instance();
    PlayerController::isLastTouchOpen = touch && touch->MapBtn && touch->MapBtn->IsPressed();
    // The button's touch is ended by hand before the map opens, and the flag remembers that this
    // opening came from touch.
    if (PlayerController::isLastTouchOpen) touch->MapBtnTouchEnded();
    FloorMap::Instance()->ToggleMinimap(true, PlayerController::isLastTouchOpen);
}

// --- What others ask ---

void PlayerController::SetInputOverride(const std::string& reason) { m_own->commands.disableInput.AddOverride(reason); }
void PlayerController::ClearInputOverride(const std::string& reason) {
    m_own->commands.disableInput.RemoveOverride(reason);
}
bool PlayerController::IsInputOverridden() const { return m_own->commands.disableInput.Value(); }
Vector2 PlayerController::LastCommandedDirection() const { return m_own->commands.playerCommandedDirection; }
Vector2 PlayerController::PushedDirection() const { return m_own->commands.pushedDirection; }
Vector2 PlayerController::LastNonzeroCommandedDirection() const {
    return m_own->commands.lastNonzeroCommandedDirection;
}

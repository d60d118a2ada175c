/*
 * Tips a standing table away from whoever flips it and makes cover of it. The Flip that takes a
 * body works out the direction, and for a table shared in a session it just sends a request;
 * Flip_Net takes a direction and a client id instead. Both local paths lead to the Flip that takes
 * a direction, which starts the animation or does without, sets off the things on the table and
 * lets it be pushed. FlipCompleted ends the flip once the table has landed. m_flipped, set late in
 * the flip, turns away further attempts.
 */
#include "actors/HealthHaver.h"
#include "core/OrvikMathCollege.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "engine/text/Utf8.h"
#include "items/active/SilencerInstance.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/PlayerStateNbe.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteAnimationClip.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "world/OccupiedCells.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/FlippableSubElement.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/breakables/SurfaceDecorator.h"
#include "world/debris/DebrisObject.h"
#include "world/traps/SlideSurface.h"

using Direction = DungeonDataDirection;

// Measured from rectangle to rectangle rather than between centres, so the size of either body
// doesn't count.
static float DistanceBetween(const SpeculativeRigidbody& a, const SpeculativeRigidbody& b) {
    return OrvikMathCollege::DistBetweenRectangles(a.UnitBottomLeft(), a.UnitDimensions(), b.UnitBottomLeft(),
                                                   b.UnitDimensions());
}

bool FlippableCover::IsShotOverBy(const GameActor* shooter) const {
    constexpr float kArmsLength = 2.5f;  // so far away stands at most who has flipped it
    // Just the distance counts, not the side on which the player stands.
    return m_flipped && Is<PlayerController>(shooter) &&
           DistanceBetween(*shooter->specRigidbody(), *specRigidbody()) <= kArmsLength;
}

std::string FlippableCover::GetAnimName(const std::string& name, Direction dir) {
    // A name like "table_flip_{0}" becomes "table_flip_east" for EAST. The first "{0}" is
    // replaced, and a name without one comes back unchanged.
    const size_t at = name.find("{0}");
    std::string result = name;
    return at == std::string::npos ? name : result.replace(at, 3, Utf8::LowerCase(ToText(dir)));
}

// --- The direction: away from who flips it ---

// From the table's corner to that of the flipper that faces it; from its middle for who slides or stands on it.
Vector2 FlippableCover::CornerOffset(const SpeculativeRigidbody* flipper) const {
    const SpeculativeRigidbody* table = specRigidbody();
    // Touching edges count as being outside, here and in GetFlipDirection.
    const bool isLeft = flipper->UnitRight() <= table->UnitLeft(), isRight = flipper->UnitLeft() >= table->UnitRight();
    const bool isAbove = flipper->UnitBottom() >= table->UnitTop(), isBelow = flipper->UnitTop() <= table->UnitBottom();
    // With the table from (0, 0) to (2, 1) and the flipper's lower right corner at (-0.5, 1.2),
    // the offset is (-0.5, 0.2). Its x part is the longer one and negative, so the table falls
    // EAST.
    if (isLeft && isAbove) return flipper->UnitBottomRight() - table->UnitTopLeft();
    if (isRight && isAbove) return flipper->UnitBottomLeft() - table->UnitTopRight();
    if (isLeft && isBelow) return flipper->UnitTopRight() - table->UnitBottomLeft();
    if (isRight && isBelow) return flipper->UnitTopLeft() - table->UnitBottomRight();
    return flipper->UnitCenter() - table->UnitCenter();
}

// Whoever slides over it pushes it along, which harms it once.
Vector2 FlippableCover::SlideOver(PlayerController* player) const {
    player->SetIsSlidingOverSurface(true);
    // The player's list holds references that aren't const, so the const has to go even though
    // this method changes no field itself.
    Ref<FlippableCover> table(const_cast<FlippableCover*>(this));
    auto& damaged = player->TablesDamagedThisSlide;
    // The list belongs to the player and his present slide, so asking for the direction again
    // doesn't harm the table again.
    if (std::ranges::find(damaged, table) == damaged.end()) {
        damaged.push_back(table);
        const bool isTutorial =
            GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::TUTORIAL;
        if (m_breakable && !isTutorial) m_breakable->ApplyDamage(DamageReceivedOnSlide, {}, false);
    }
    // An offset points from the table to the flipper, so the velocity is turned round: sliding at
    // (6, 1) gives (-6, -1), and the table falls EAST, the way he moves.
    return -player->specRigidbody()->Velocity;
}

// More than a query: for a player who slides on the table it can go through SlideOver, which marks
// him as sliding and may damage the table.
Direction FlippableCover::GetFlipDirection(SpeculativeRigidbody* flipper) const {
    constexpr float kTiny = 1e-10f;
    const SpeculativeRigidbody* table = specRigidbody();
    const bool isLevel = flipper->UnitBottom() < table->UnitTop() && flipper->UnitTop() > table->UnitBottom();
    const bool isInColumn = flipper->UnitLeft() < table->UnitRight() && flipper->UnitRight() > table->UnitLeft();
    const bool isAbove = flipper->UnitBottom() >= table->UnitTop(), isBelow = flipper->UnitTop() <= table->UnitBottom();
    // A flipper who faces one side squarely settles it here. Diagonal positions and overlaps go on
    // to the offset below.
    if (isLevel && flipper->UnitRight() <= table->UnitLeft()) return Direction::EAST;
    if (isLevel && flipper->UnitLeft() >= table->UnitRight()) return Direction::WEST;
    if (isInColumn && isAbove) return Direction::SOUTH;
    if (isInColumn && isBelow) return Direction::NORTH;

    Vector2 offset = CornerOffset(flipper);
    // Corners that touch give an offset of nearly zero, whose sign means nothing, so above or
    // below decides.
    if (offset.SqrMagnitude() < kTiny && (isAbove || isBelow)) return isBelow ? Direction::NORTH : Direction::SOUTH;
    auto* player = As<PlayerController>(flipper->gameActor());
    if (m_slide && player && player->IsSlidingOverSurface()) offset = SlideOver(player);
    // The longer part of the offset wins. Equal parts go to the vertical, and an offset of zero
    // ends as SOUTH.
    if (std::abs(offset.x) > std::abs(offset.y)) return offset.x < 0 ? Direction::EAST : Direction::WEST;
    return offset.y < 0 ? Direction::NORTH : Direction::SOUTH;
}

bool FlippableCover::Allows(Direction direction) const {
    const bool isUpright = direction == Direction::NORTH || direction == Direction::SOUTH;
    const bool isSideways = direction == Direction::EAST || direction == Direction::WEST;
    switch (flipStyle) {
        case FlipStyle::NO_FLIPS: return false;
        // Each limited style rules out the other axis, so a direction on neither axis passes both.
        case FlipStyle::ONLY_FLIPS_UP_DOWN: return !isSideways;
        case FlipStyle::ONLY_FLIPS_LEFT_RIGHT: return !isUpright;
        default: return true;
    }
}

// --- Who flips it ---

void FlippableCover::ForceSetFlipper(PlayerController* flipper) { m_flipperPlayer = flipper; }

// One that somebody has set up each peer has for itself.
static bool IsShared(const FlippableCover& table) {
    return table.NetObjectId != 0 && GameNetPortal::IsMultiplayerMode();
}

void FlippableCover::Flip(SpeculativeRigidbody* flipperRigidbody) {
    if (m_flipped) return;
    auto* player = As<PlayerController>(flipperRigidbody->gameActor());
    // A shared table stays standing here. The request carries the direction as this peer sees it,
    // with -1 for a flipper who is no player; without a session nothing is sent.
    if (IsShared(*this)) {
        NetProcessMgr* session = GameNetPortal::Instance()->NetProcessMgr;
        if (session)
            session->SendFlipTable(NetObjectId, player ? static_cast<int64_t>(player->ClientId) : -1,
                                   GetFlipDirection(flipperRigidbody));
        return;
    }
    MakeWayForFlip();
    const Direction direction = GetFlipDirection(flipperRigidbody);
    if (!Allows(direction)) return;
    MakeNoise();
    // Comes before the flip itself, which reports to m_flipperPlayer and makes his controller
    // vibrate.
    if (player) CoverFlipper(player);
    // Sharing has been dealt with above; with needSync left true the call would ask that question
    // again.
    Flip(direction, false);
    if (player) GameStatsManager::Instance()->RegisterStatChange(TrackedStats::TABLES_FLIPPED, 1);
}

void FlippableCover::Flip_Net(std::optional<int64_t> clientId, Direction flipDirection) {
    if (m_flipped) return;
    MakeWayForFlip();
    if (!Allows(flipDirection)) return;
    MakeNoise();
    // With no id, -1 or a client that can't be found, the table still flips, but nobody is covered
    // by a blank or made invulnerable.
    ClientBaseNbe* client = clientId && *clientId != -1 ? ClientBaseNbe::GetClientBaseNbe(*clientId) : nullptr;
    PlayerController* player = client && client->PlayerStateNbe ? client->PlayerStateNbe->HoldPlayer() : nullptr;
    if (player) CoverFlipper(player);
    Flip(flipDirection, false);
}

void FlippableCover::MakeWayForFlip() {
    const auto& colliders = specRigidbody()->PixelColliders;
    // A table with a single collider has nothing to switch on.
    if (colliders.size() > 1) colliders[1]->Enabled = true;
    RemoveFromRoomHierarchy();
}

void FlippableCover::MakeNoise() {
    Audio::Post("Play_OBJ_table_flip_01", gameObject());
    if (m_breakable) m_breakable->TriggerTemporaryDestructibleVFXClear();
}

void FlippableCover::CoverFlipper(PlayerController* player) {
    m_flipperPlayer = player;
    ForceBlank(2, 0.5f);
    player->healthHaver()->TriggerInvulnerabilityPeriod();
}

void FlippableCover::ForceBlank(float overrideRadius, float overrideTimeAtMaxRadius) const {
    constexpr float kSpeed = 50;
    // The blank has an object of its own, so it can go on after DestroyCover has destroyed the
    // table.
    auto* blank = GameObject::Create("silencer")->AddComponent<SilencerInstance>();
    blank->ForceNoDamage = true;
    blank->TriggerSilencer(specRigidbody()->UnitCenter(), kSpeed, overrideRadius, nullptr, 0, 0, 0, 0, 0, 0,
                           overrideTimeAtMaxRadius, nullptr, false, true);
}

// --- The flip ---

void FlippableCover::Flip(Direction flipDirection, bool needSync) {
    if (m_flipped) return;
    // No flipper is known at this point, so the request carries -1.
    if (needSync && IsShared(*this)) {
        if (NetProcessMgr* session = GameNetPortal::Instance()->NetProcessMgr)
            session->SendFlipTable(NetObjectId, -1, flipDirection);
        return;
    }
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::TUTORIAL)
        GameManager::BroadcastRoomTalkDoerFsmEvent("playerFlippedTable");
    MakeNoise();
    Deregister();
    // Must be set before what follows: the clip names, the heights and the things on the table are
    // all chosen by it.
    m_flipDirection = flipDirection;
    // Without a clip name or an animator the flip completes within this call, while m_flipped is
    // still false. With both, HandleFlipped completes it when the clip ends.
    if (flipAnimation.empty() || !spriteAnimator())
        FlipWithoutAnimation();
    else
        PlayFlip();
    if (m_flipperPlayer) m_flipperPlayer->OnTableFlipped(this);
    auto* shadowAnimator = shadowSprite ? shadowSprite->GetComponent<spkSpriteAnimator>() : nullptr;
    if (shadowAnimator && !shadowFlipAnimation.empty())
        shadowAnimator->Play(GetAnimName(shadowFlipAnimation, m_flipDirection));
    TriggerSubElements();

    UpdateCells();
    if (DelayMoveable)
        StartRoutine(MakeMoveableLater());
    else
        specRigidbody()->CanBePushed = true;
    if (m_flipperPlayer) StartRoutine(VibrateLater(m_flipperPlayer));
    // Repeated from MakeWayForFlip, because callers can come here with a direction alone.
    const auto& colliders = specRigidbody()->PixelColliders;
    if (colliders.size() > 1) colliders[1]->Enabled = true;
    // What runs above still sees a standing table. From here on further flips are turned away, and
    // shots of players close by may pass.
    m_flipped = true;
    sprite()->UpdateZDepth();
    if (shadowSprite) shadowSprite->UpdateZDepth();
    // What still lies on the table is thrown the way it falls.
    if (auto* surface = GetComponent<SurfaceDecorator>())
        surface->Destabilize(DungeonData::GetIntVector2FromDirection(m_flipDirection).ToVector2());
}

void FlippableCover::FlipWithoutAnimation() {
    sprite()->SetIsPerpendicular(true);
    // Just north and south change the height here; the depth follows in FlipCompleted.
    if (m_flipDirection == Direction::NORTH)
        sprite()->HeightOffGround = UsesCustomHeightsOffGround ? CustomNorthFlippedHeightOffGround : -1.5f;
    if (m_flipDirection == Direction::SOUTH)
        sprite()->HeightOffGround = UsesCustomHeightsOffGround ? CustomSouthFlippedHeightOffGround : -1.5f;
    BreakBreakablesFlippedUpon();
    FlipCompleted();
}

void FlippableCover::PlayFlip() {
    spkSpriteAnimator* animator = spriteAnimator();
    const std::string clipName = GetAnimName(flipAnimation, m_flipDirection);
    // Added before the clip starts, so that its end can't be missed.
    animator->AnimationCompleted.Add<&FlippableCover::HandleFlipped>(this);
    animator->Play(clipName);
    const spkSpriteAnimationClip* clip = animator->GetClipByName(clipName);
    // An unknown clip gives a length of 0, so the later steps come without a delay instead of
    // failing.
    const float length = clip ? clip->BaseClipLength() : 0;
    // Flipped north, it gets its upright depth at once; otherwise this waits until the table is
    // partly up. For a clip of 0.9 seconds that is after 0.4 seconds, and things near it break
    // after 0.45.
    if (m_flipDirection == Direction::NORTH)
        MakePerpendicularOnFlipped();
    else
        StartRoutine(MakePerpendicularLater(length / 2.25f));
    StartRoutine(BreakBreakablesLater(length / 2));
    // Flipped south, it counts as upright from the start, while its height still waits for the
    // delayed call.
    if (m_flipDirection == Direction::SOUTH) sprite()->SetIsPerpendicular(true);
}

void FlippableCover::MakePerpendicularOnFlipped() {
    const bool isCustom = UsesCustomHeightsOffGround;
    sprite()->SetIsPerpendicular(true);
    // West is the starting case, and the others replace it. Without custom heights the table gets
    // -1 when flipped sideways and -1.5 when flipped up or down.
    float height = isCustom ? CustomWestFlippedHeightOffGround : -1, shadowHeight = -1.5f;
    if (m_flipDirection == Direction::EAST && isCustom) height = CustomEastFlippedHeightOffGround;
    if (m_flipDirection == Direction::NORTH || m_flipDirection == Direction::SOUTH) {
        const bool isNorth = m_flipDirection == Direction::NORTH;
        height = isNorth ? CustomNorthFlippedHeightOffGround : CustomSouthFlippedHeightOffGround;
        if (!isCustom) height = -1.5f;
        // Custom heights lower the shadow to -1.75, a quarter below the default of -1.5 for the
        // table itself.
        shadowHeight = isCustom ? -1.75f : -1.5f;
    }
    sprite()->HeightOffGround = height;
    sprite()->UpdateZDepth();
    if (!shadowSprite) return;
    shadowSprite->HeightOffGround = shadowHeight;
    shadowSprite->UpdateZDepth();
}

void FlippableCover::BreakBreakablesFlippedUpon() {
    constexpr float kReach = 0.5f;
    const RoomHandler* room = RoomHere();
    // Goes through a copy, since breaking a thing may change the list of those that exist.
    for (MinorBreakable* thing : std::vector(StaticReferenceManager::AllMinorBreakables)) {
        if (!thing || thing->IsBroken() || thing->debris() || !thing->specRigidbody()) continue;
        Dungeon* dungeon = GameManager::Instance()->Dungeon();
        // The reach goes through walls, so what stands in another room is left out.
        if (dungeon->GetRoomFromPosition(ToIntVector2(thing->specRigidbody()->UnitCenter())) != room) continue;
        if (DistanceBetween(*thing->specRigidbody(), *specRigidbody()) < kReach) thing->Break();
    }
}

Routine FlippableCover::MakePerpendicularLater(float delay) {
    co_await Seconds(delay);
    MakePerpendicularOnFlipped();
}
Routine FlippableCover::BreakBreakablesLater(float delay) {
    co_await Seconds(delay);
    BreakBreakablesFlippedUpon();
}
Routine FlippableCover::MakeMoveableLater() {
    co_await Seconds(MoveableDelay);
    specRigidbody()->CanBePushed = true;
}
Routine FlippableCover::VibrateLater(Ref<PlayerController> player) const {
    co_await Seconds(VibrationDelay);
    // The player may be gone after the wait.
    if (player) player->DoVibration(Vibration::Time::Quick, Vibration::Strength::Light);
}

void FlippableCover::HandleFlipped(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // The same animator later plays the break animation, whose end would otherwise complete the
    // flip a second time.
    animator->AnimationCompleted.Remove<&FlippableCover::HandleFlipped>(this);
    FlipCompleted();
}

void FlippableCover::FlipCompleted() {
    UpdateCells();
    sprite()->UpdateZDepth();
    // A table can be flipped without a player, and then nobody is told.
    if (m_flipperPlayer) m_flipperPlayer->OnTableFlipCompleted(this);
    PayGilding();
}

// --- What was on it ---

void FlippableCover::TriggerSubElements() {
    bool hasTheOne = false;
    for (FlippableSubElement* element : flipSubElements) {
        // Mandatory elements skip the roll. With a chance of 0.3, a roll of 0.29 lets the element
        // through and one of 0.3 doesn't.
        if (!element->isMandatory && Random::Value() >= element->spawnChance) continue;
        if (element->requiresDirection && element->requiredDirection != m_flipDirection) continue;
        // The exchange returns the old value and sets the flag, so the first such element passes
        // and later ones don't. It stands last so that an element that failed its roll or
        // direction doesn't use up the place.
        if (element->onlyOneOfThese && std::exchange(hasTheOne, true)) continue;
        StartRoutine(TriggerLater(element, m_flipDirection, this));
    }
}

// Both references are taken by value, so the coroutine keeps its own copies during the wait;
// references to the caller's variables would dangle.
Routine FlippableCover::TriggerLater(Ref<FlippableSubElement> element, Direction direction, Ref<FlippableCover> table) {
    co_await Seconds(element->flipDelay);
    element->Trigger(direction, table);
}

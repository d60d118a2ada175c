/*
 * Places the hero's guns and hands, sets how deep the guns are drawn, and hides or shows both.
 * Hands take their attach points from the guns, while the guns are placed from the body's flip and
 * the gun angle. The main gun has to be placed before the second one, which is measured from the
 * main attach point. Reasons to hide are kept by name, apart for guns and hands, so a gun equipped
 * later still obeys an earlier reason.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "engine/math/Mathf.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerHandController.h"
#include "player/PlayerParts.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"
#include "world/pasts/ArkController.h"

// A gun that leaves a hand free shows it on the body.
bool PlayerHands::RenderBodyHand() const {
    const Gun* gun = m_player->CurrentGun();
    return !m_player->ForceHandless && !m_player->CurrentSecondaryGun() &&
           (!gun || gun->Handedness() != GunHandedness::TwoHanded);
}

// --- Which hand holds what ---

static Transform* HoldPointOf(Gun* gun) {
    return gun->IsPreppedForThrow() ? gun->ThrowPrepTransform() : gun->PrimaryHandAttachPoint();
}

void PlayerController::ProcessHandAttachment() {
    if (!primaryHand || !secondaryHand) return;
    Gun* gun = CurrentGun();
    if (!gun) {
        primaryHand->attachPoint = nullptr;
        return;
    }
    GunHandedness handedness = gun->Handedness();
    Transform *first = HoldPointOf(gun), *second = nullptr;
    // With two guns both hands go to hold points and the first gun's handedness counts for
    // nothing. With one gun, second stays null unless that gun is two-handed.
    if (Gun* secondary = CurrentSecondaryGun()) {
        second = HoldPointOf(secondary);
    } else {
        if (handedness == GunHandedness::NoHanded || handedness == GunHandedness::HiddenOneHanded) first = nullptr;
        if (handedness == GunHandedness::TwoHanded) second = gun->SecondaryHandAttachPoint();
    }
    bool hidesBoth = gun->additionalHandState == AdditionalHandState::HideBoth;
    if (hidesBoth || gun->additionalHandState == AdditionalHandState::HidePrimary) first = nullptr;
    if (hidesBoth || gun->additionalHandState == AdditionalHandState::HideSecondary) second = nullptr;
    primaryHand->attachPoint = first;
    secondaryHand->attachPoint = second;
}

// Undoes HandleGunEquipInternal. It isn't told which hand held the gun, so it detaches whichever
// of the two hands exist from the gun's sprite.
void PlayerHands::HandleGunUnequipInternal(Gun* gun) {
    if (!gun) return;
    spkBaseSprite* gunSprite = gun->GetSprite();
    sprite()->DetachRenderer(gunSprite);
    for (PlayerHandController* hand : {m_player->primaryHand.Get(), m_player->secondaryHand.Get()})
        if (hand) gunSprite->DetachRenderer(hand->sprite());
    SpriteOutlineManager::RemoveOutlineFromSprite(gunSprite);
}

void PlayerHands::HandleGunEquipInternal(Gun* gun, PlayerHandController* hand) {
    if (!gun) return;
    spkBaseSprite* gunSprite = gun->GetSprite();
    sprite()->AttachRenderer(gunSprite);
    if (hand) gunSprite->AttachRenderer(hand->sprite());
    if (!m_player->inventory->DualWielding() && (!RenderBodyHand() || gun->IsTrickGun) && m_player->secondaryHand)
        gunSprite->AttachRenderer(m_player->secondaryHand->sprite());
    if (!gun->PreventOutlines) SpriteOutlineManager::AddOutlineToSprite(gunSprite, m_player->outlineColor, 0.2f, 0.05f);
    // A reason to hide guns may be in force already, so a new gun takes over that state instead of
    // showing at once.
    gun->ToggleRenderers(!hideGunRenderers.Value());
}

// --- Where the guns are ---

void PlayerController::HandleGunAttachPoint() {
    if (Gun* gun = CurrentGun()) m_own->hands.HandleGunAttachPointInternal(gun, false);
    if (Gun* gun = CurrentSecondaryGun()) m_own->hands.HandleGunAttachPointInternal(gun, true);
}

// Turns the direction while the length changes evenly. From (2, 0, 0) to (0, 4, 0) at t = 0.5 the
// length is 3 at 45 degrees, about (2.12, 2.12, 0), where a straight blend gives (1, 2, 0).
Vector3 PlayerHands::Swing(Vector3 from, Vector3 to, float t) {
    t = Mathf::Clamp01(t);
    float length = Mathf::Lerp(from.Magnitude(), to.Magnitude(), t);
    float angle = Mathf::Acos(Mathf::Clamp(Vector3::Dot(from.Normalized(), to.Normalized()), -1.0f, 1.0f));
    // A zero vector has no direction to turn, and for parallel vectors both sines below would be
    // 0, so these cases blend straight.
    if (from == Vector3() || to == Vector3() || angle < 0.001f) return Vector3::Lerp(from, to, t);
    Vector3 direction = from.Normalized() * Mathf::Sin((1 - t) * angle) + to.Normalized() * Mathf::Sin(t * angle);
    return direction.Normalized() * length;
}

void PlayerHands::HandleGunAttachPointInternal(Gun* targetGun, bool isSecondary) {
    bool isFlipped = m_player->SpriteFlipped();
    Transform* pivot = isSecondary ? m_player->SecondaryGunPivot() : m_player->gunAttachPoint.Get();
    if (targetGun->transform()->Parent() != pivot) {
        targetGun->transform()->SetParent(pivot);
        targetGun->transform()->SetLocalRotation({});
        targetGun->HandleSpriteFlip(isFlipped);
        targetGun->UpdateAttachTransform();
    }
    if (isSecondary) {
        constexpr float kDistance = 0.75f;
        // The second gun hangs on the side away from where the body looks. It skips the offsets
        // below but follows them through gunAttachPoint, which HandleGunAttachPoint has moved just
        // before.
        pivot->SetPosition(m_player->gunAttachPoint->Position() + Vector3(isFlipped ? kDistance : -kDistance, 0, 0));
        return;
    }

    // In pixels, to the side to which the body looks.
    auto shift = [&](IntVector2 pixels) {
        return Vector3(static_cast<float>(isFlipped ? -pixels.x : pixels.x) / 16, static_cast<float>(pixels.y) / 16, 0);
    };
    Vector3 offset = shift(targetGun->GetCarryPixelOffset(m_player->characterIdentity));
    if (targetGun->Handedness() == GunHandedness::NoHanded && isFlipped)
        offset += shift(targetGun->leftFacingPixelOffset);
    if (m_player->IsFlying()) offset.y += 0.1875f;
    auto place = [&](Vector3 point) {
        // Mirrors the point across the sprite's width when just one of the two conditions holds;
        // both together cancel out. With a width of 1.5, x = 0.5 becomes 1. The offset comes
        // afterwards, since shift has already turned it to the right side.
        if (targetGun->IsForwardPosition() != isFlipped) point.x = m_own.setUp.spriteDimensions.x - point.x;
        return point + offset;
    };
    Vector3 level = place(startingAttachPointPosition), down = place(m_player->downwardAttachPointPosition);

    Vector3 position = level;
    if (targetGun->IsHeroSword) {
        // At 90 degrees the weight is 1 and the result is down; at 0 or 180 it is 0 and the result
        // is level. At -90 it is -1, which Swing clamps to 0.
        position = Swing(level, down, 1 - std::abs(m_player->m_currentGunAngle - 90) / 90);
    } else if (targetGun->Handedness() == GunHandedness::TwoHanded) {
        // This is 0 for a level gun and 1 for one straight up or down. 45 degrees gives 0.5; 180
        // gives 2, which PingPong folds back to 0.
        float steepness = Mathf::PingPong(std::abs(1 - std::abs(m_player->m_currentGunAngle + 90) / 90), 1);
        bool isUp = m_player->m_currentGunAngle > 0;
        Vector3 carry = shift(isUp ? targetGun->carryPixelUpOffset : targetGun->carryPixelDownOffset);
        if (targetGun->LockedHorizontalOnCharge) carry = Swing(carry, {}, targetGun->GetChargeFraction());
        position = Swing(level, (m_player->m_currentGunAngle < 0 ? down : level) + carry, steepness);
    }
    m_player->gunAttachPoint->SetLocalPosition(OrvikUtility::QuantizeVector(position));
}

static IntVector2 BarrelCell(const Gun& gun) { return ToIntVector2(Vector2(gun.barrelOffset->Position())); }

// Floor and barrel are tested first because BarrelCell dereferences barrelOffset. WouldWallHide
// relies on the same check for its floor.
bool PlayerHands::IsBarrelInWall(const Gun& gun) {
    const DungeonData* floor = DungeonData::Current();
    return floor && gun.barrelOffset && floor->isWall(BarrelCell(gun));
}

// By its top, or by a face that stands further down than he.
static bool WouldWallHide(const Gun& gun, float feet) {
    if (!PlayerHands::IsBarrelInWall(gun)) return false;
    const DungeonData& floor = *DungeonData::Current();
    IntVector2 cell = BarrelCell(gun);
    // A wall cell without a face is a top and hides the barrel wherever he stands. Otherwise the
    // walk ends in the first cell below the face: with a face in rows 10 and 11 it stops at 9, and
    // feet at 10.5 count as hidden behind it, feet at 9.5 don't.
    if (!floor.isAnyFaceWall(cell.x, cell.y)) return true;
    while (floor.isAnyFaceWall(cell.x, cell.y)) --cell.y;
    return static_cast<float>(cell.y + 1) < feet;
}

// That of a door south of him, when he doesn't stand behind it himself.
static bool WouldArchHide(const Gun& gun, float feet) {
    constexpr int kHeight = 3, kBehind = 2;
    const DungeonData* floor = DungeonData::Current();
    if (!floor || !gun.barrelOffset) return false;
    const IntVector2 barrel = BarrelCell(gun);
    // Looks at the barrel's cell and the two below it; the first north-south door on the way down
    // decides alone. With a door in row 10 the gun would be hidden from feet at 12 upwards.
    for (IntVector2 cell = barrel; cell.y > barrel.y - kHeight; --cell.y)
        if (const DungeonDoorController* door = floor->GetDoorAtPosition(cell); door && door->northSouth)
            return static_cast<float>(cell.y + kBehind) <= feet;
    return false;
}

void PlayerHands::HandleGunDepthInternal(Gun* targetGun, float gunAngle, bool isSecondary) {
    constexpr float kAboveWalls = 6;
    const float feet = specRigidbody()->UnitBottomCenter().y;
    bool isUp =
        gunAngle >= PlayerController::BACKFACING_ANGLE_MIN && gunAngle <= PlayerController::BACKFACING_ANGLE_MAX;
    bool isDown = gunAngle >= PlayerController::FORWARDS_ANGLE_MIN && gunAngle <= PlayerController::FORWARDS_ANGLE_MAX;
    bool isBefore = targetGun->usesDirectionalIdleAnimations
                        ? isUp || isDown
                        : !isUp && (isSecondary || targetGun->Handedness() == GunHandedness::TwoHanded);
    spkBaseSprite* gunSprite = targetGun->GetSprite();
    const bool wouldBeHidden = WouldWallHide(*targetGun, feet) || WouldArchHide(*targetGun, feet);
    // The order of cases matters: a gun that doesn't rotate keeps its fixed height even in a wall,
    // and being hidden outranks the place before or behind the body.
    gunSprite->HeightOffGround = targetGun->preventRotation ? 0.4f
                                 : wouldBeHidden            ? kAboveWalls
                                 : isBefore                 ? PlayerController::GUN_DEPTH
                                                            : -PlayerController::GUN_DEPTH;
    gunSprite->UpdateZDepth();
}

// --- Hiding them ---

// Where the past is settled, nobody carries anything.
static bool IsUnarmedLevel() {
    return GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::END_TIMES &&
           !ArkController::IsResettingPlayers;
}

void PlayerController::ToggleGunRenderers(bool value, const std::string& reason) {
    PlayerLooks::ChangeHideReasons(m_own->hands.hideGunRenderers, value, reason);
    // One remaining reason keeps the guns hidden even if value is true. On an unarmed level a call
    // to show them updates the reasons but shows nothing.
    bool isShown = !m_own->hands.hideGunRenderers.Value() && !(value && IsUnarmedLevel());
    for (Gun* gun : {CurrentGun(), CurrentSecondaryGun()})
        if (gun) gun->ToggleRenderers(isShown);
    // Comes after the loop to have the last word: a ghost's inventory gun is hidden whatever the
    // reasons say.
    if (IsGhost && inventory && inventory->CurrentGun()) inventory->CurrentGun()->ToggleRenderers(false);
}

void PlayerController::ToggleHandRenderers(bool value, const std::string& reason) {
    PlayerLooks::ChangeHideReasons(m_own->hands.hideHandRenderers, value, reason);
    if (!primaryHand || !secondaryHand) return;
    bool isHidden = m_own->hands.hideHandRenderers.Value() || (value && IsUnarmedLevel());
    AdditionalHandState state = CurrentGun() ? CurrentGun()->additionalHandState : AdditionalHandState::None;
    bool hidesBoth = state == AdditionalHandState::HideBoth;
    primaryHand->ForceRenderersOff = isHidden || hidesBoth || state == AdditionalHandState::HidePrimary;
    secondaryHand->ForceRenderersOff = isHidden || hidesBoth || state == AdditionalHandState::HideSecondary;
}

void PlayerHands::ToggleWithGun(bool value, const std::string& reason) {
    m_player->ToggleGunRenderers(value, reason);
    m_player->ToggleHandRenderers(value, reason);
}

// --- What the hands look like ---

void PlayerHands::ShowHands(spkSpriteCollectionData* collection, int spriteId) {
    for (PlayerHandController* hand : {m_player->primaryHand.Get(), m_player->secondaryHand.Get()})
        if (hand) hand->sprite()->SetSprite(collection, spriteId);
}

void PlayerController::ChangeHandsToCustomType(spkSpriteCollectionData* handCollection, int handId) {
    // The base look is saved on the first change alone. Going from A to B and then to C leaves A
    // saved, so RevertHandsToBaseType returns to A.
    if (!m_own->hands.usingCustomHandType && primaryHand) {
        m_own->hands.baseHandId = primaryHand->sprite()->spriteId();
        m_own->hands.baseHandCollection = primaryHand->sprite()->Collection();
    }
    m_own->hands.usingCustomHandType = true;
    m_own->hands.ShowHands(handCollection, handId);
}

void PlayerController::RevertHandsToBaseType() {
    if (!m_own->hands.usingCustomHandType) return;
    m_own->hands.usingCustomHandType = false;
    m_own->hands.ShowHands(m_own->hands.baseHandCollection, m_own->hands.baseHandId);
    m_own->hands.baseHandCollection = nullptr;
}

/*
 * Handles what surrounds a kicked barrel's roll: its use by players, the outline on the side they
 * stand at, the goop trail and the fireplace. Interact takes it out of its room's list, kicks it
 * and tells the other peer; when the roll ends, StopRolling_Net lists it for use again. EachFrame
 * does its work only on the peer in control, which UnderMyCtl finds from who operated the barrel
 * last.
 */
#include "world/breakables/KickableObject.h"

#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "net/ClientBaseNbe.h"
#include "net/GameNetPortal.h"
#include "net/KickableNbe.h"
#include "net/NetProcessMgr.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "world/breakables/MinorBreakable.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(KickableObject, DungeonPlaceableBehaviour, rollSpeed, rollAnimations, impactAnimations, leavesGoopTrail, goopType,
      goopFrequency, goopRadius, triggersBreakTimer, breakTimerLength, timerVFX, RollingDestroysSafely,
      RollingBreakAnim, AllowTopWallTraversal);

void KickableObject::ConfigureOnPlacement(RoomHandler* room) { m_room = room; }

void KickableObject::WhenStarted() {
    // Stays for the barrel's whole life: PrepareToRoll clears OnCollision, which is a different
    // event.
    specRigidbody()->OnRigidbodyCollision.Add<&KickableObject::OnPlayerCollision>(this);
}

void KickableObject::EachFrame() {
    constexpr float kSlowestRoll = 0.1f;
    // In a session, trail and fireplace are left to one peer, so that neither happens twice.
    if (GameNetPortal::IsMultiplayerMode() && !UnderMyCtl()) return;
    if (m_shouldDisplayOutline && m_lastInteractingPlayer) UpdateOutline();
    if (specRigidbody()->Velocity.Magnitude() <= kSlowestRoll) return;
    if (leavesGoopTrail) LeaveTrail();
    if (AllowTopWallTraversal) CheckForFireplace();
}

bool KickableObject::UnderMyCtl() const {
    if (!GameManager::Instance()->SecondaryPlayer()) return true;
    KickableNbe* nbe = nullptr;
    const ClientBaseNbe* me = ClientBaseNbe::OwnerInstance;
    // With a second player present, a missing network object or owner means no control.
    return me && KickableNbe::GetBlueDrumNbe(NetObjectId, nbe) && nbe->lastOperationClientId == me->OwnerClientId();
}

RoomHandler* KickableObject::RoomHere() const {
    Dungeon* dungeon = GameManager::Instance()->Dungeon();
    // Null without a dungeon. The barrel may have rolled far from m_room, so Interact asks for the
    // room it is in now.
    return dungeon ? dungeon->GetRoomFromPosition(ToIntVector2(specRigidbody()->UnitCenter(), VectorConversions::Round))
                   : nullptr;
}

void KickableObject::ForceDeregister() {
    if (m_room) m_room->DeregisterInteractable(this);
    CeaseToLieAbout();
}

// --- Interaction ---

void KickableObject::OnEnteredRange(PlayerController* interactor) {
    m_lastInteractingPlayer = interactor;
    // The player is remembered even after leaving; this flag alone decides whether an outline is
    // kept up to date.
    m_shouldDisplayOutline = true;
}

void KickableObject::OnExitRange(PlayerController*) {
    ClearOutlines();
    m_shouldDisplayOutline = false;
}

void KickableObject::Interact(PlayerController* interactor) {
    if (RoomHandler* room = RoomHere()) room->DeregisterInteractable(this);
    CeaseToLieAbout();
    // Must come before the message, because Roll stores the direction that is sent. If the body is
    // disabled, no kick takes place and the stored direction is unchanged.
    Kick(interactor->specRigidbody());
    NetProcessMgr* session = GameNetPortal::IsMultiplayerMode() ? GameNetPortal::Instance()->NetProcessMgr : nullptr;
    if (session && m_lastDirectionKicked) session->SendKickBlueDrum(NetObjectId, m_lastDirectionKicked->ToVector2());
    Audio::Post("Play_OBJ_table_flip_01", interactor->gameObject());
    ClearOutlines();
    m_shouldDisplayOutline = false;
    if (GameManager::Instance()->CurrentLevelOverrideState() == GameManagerLevelOverrideState::TUTORIAL)
        GameManager::BroadcastRoomTalkDoerFsmEvent("playerRolledBarrel");
}

std::string KickableObject::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    const Vector2 offset = interactor->specRigidbody()->UnitCenter() - specRigidbody()->UnitCenter();
    // Measured from barrel to player, the reverse of GetFlipDirection. A player at (6, 3) beside a
    // barrel at (4, 3) gives (2, 0), side 1, and so the right kick flipped to point left.
    const int side = OrvikMathCollege::VectorToQuadrant(offset);  // where the player stands
    shouldBeFlipped = side == 1;
    return side == 0 ? "tablekick_down" : side == 2 ? "tablekick_up" : "tablekick_right";
}

// --- The side that would be kicked ---

void KickableObject::ClearOutlines() {
    // Forgetting side and sprite makes the next UpdateOutline draw again, even if both are the
    // same as before.
    m_lastOutlineDirection.reset();
    m_lastSpriteId = -1;
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
}

void KickableObject::UpdateOutline() {
    int quadrant = 0;
    const IntVector2 direction = GetFlipDirection(m_lastInteractingPlayer->specRigidbody(), quadrant);
    // The kick points away from the player, so its inverse is the side that faces them.
    const auto side = DungeonData::GetInverseDirection(DungeonData::GetDirectionFromIntVector2(direction));
    // Called each frame, but the outline is rebuilt only when the side or the rolling sprite's
    // picture changes.
    if (side == m_lastOutlineDirection && sprite()->spriteId() == m_lastSpriteId) return;
    m_lastOutlineDirection = side;
    m_lastSpriteId = sprite()->spriteId();
    SpriteOutlineManager::RemoveOutlineFromSprite(sprite());
    SpriteOutlineManager::AddSingleOutlineToSprite(sprite(), DungeonData::GetIntVector2FromDirection(side),
                                                   Color::White(), 0.25f, 0);
}

// --- What it leaves and meets on its way ---

void KickableObject::LeaveTrail() {
    // Looked up on first need and then kept; without a goop type there is no trail.
    if (!m_goopManager && goopType) m_goopManager = DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopType);
    if (!m_goopManager) return;
    m_goopElapsed += OrvikTime::DeltaTime();
    if (m_goopElapsed <= goopFrequency) return;
    m_goopElapsed -= OrvikTime::DeltaTime();
    m_goopManager->AddGoopCircle(sprite()->WorldCenter(), goopRadius + 0.1f);
}

void KickableObject::CheckForFireplace() {
    const IntVector2 cell = ToIntVector2(sprite()->WorldCenter());
    const DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    // The bounds test comes first because the cell is read straight after it.
    const bool isFireplace = data.CheckInBoundsAndValid(cell) && data[cell]->IsFireplaceCell;
    // A barrel that has already broken is passed over, so one barrel is burnt and announced once.
    if (!isFireplace || !minorBreakable() || minorBreakable()->IsBroken()) return;
    AttachFirePlace();
    NetProcessMgr* session = GameNetPortal::IsMultiplayerMode() ? GameNetPortal::Instance()->NetProcessMgr : nullptr;
    if (session) session->SendAttachFirePlace(NetObjectId);
}

// To be called before the kick: Roll reads the speed and PrepareToRoll the wall setting, which
// also turns on the search for a fireplace in EachFrame.
void KickableObject::PrepareForFire() {
    rollSpeed = 3;
    AllowTopWallTraversal = true;
}

void KickableObject::AttachFirePlace() {
    // Checked again because this can be called without CheckForFireplace. A barrel broken earlier
    // earns no flag.
    if (!minorBreakable() || minorBreakable()->IsBroken()) return;
    minorBreakable()->Break(Vector2());
    GameStatsManager::Instance()->SetFlag(TombrelFlags::FLAG_ROLLED_BARREL_INTO_FIREPLACE, true);
}

/*
 * Runs a brazier from standing, through kicked over, to broken. While it stands it gives off
 * embers; Interact kicks it away from the player, lays a line of goop on that side and lights its
 * near end. A local kick is also told to the other peer, whose handler enters the same
 * InteractInside without telling it back. Collisions with players can then break it, which
 * disables the rigidbody and so ends embers, interaction and collisions together.
 */
#include "world/breakables/BrazierController.h"

#include "core/OrvikTime.h"
#include "core/OrvikUtility.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "net/GameNetPortal.h"
#include "net/NearestThing.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "world/effects/GlobalSparksDoer.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"

CLASS(BrazierController, DungeonPlaceableBehaviour, directionalAnimationInfo, goop, goopLength, goopWidth, goopTime,
      BreakAnimName, directionalBreakAnims);

void BrazierController::ConfigureOnPlacement(RoomHandler*) {
    // Has to be set before the loop, which counts from it: a brazier at (4, 7) occupies (4, 7),
    // (5, 7), (4, 8) and (5, 8). Places without a cell are skipped.
    SetPlacedPosition(IntXY(transform()->Position()));
    DungeonData& data = *GameManager::Instance()->Dungeon()->data;
    for (int x = 0; x < 2; ++x)
        for (int y = 0; y < 2; ++y)
            if (CellData* cell = data[PlacedPosition() + IntVector2(x, y)]) cell->isOccupied = true;
}

void BrazierController::WhenStarted() {
    specRigidbody()->OnPreRigidbodyCollision.Add<&BrazierController::HandlePreCollision>(this);
}

// --- Embers ---

void BrazierController::EmitEmbers(int count) const {
    const SpeculativeRigidbody& body = *specRigidbody();
    GlobalSparksDoer::DoRandomParticleBurst(count, body.UnitBottomLeft(), body.UnitTopRight(), Vector3::Up(), 120, 0.5f,
                                            {}, {}, {}, GlobalSparksDoer::SparksType::EMBERS_SWIRLING);
}

static bool HasEmbers() {
    using enum GameOptionsGenericHighMedLowOption;
    const auto quality = GameManager::Options()->m_shaderQuality;
    return quality != LOW && quality != VERY_LOW;
}

void BrazierController::EachFrame() {
    constexpr float kEmbersPerSecond = 10;
    if (m_flipped || !specRigidbody()->IsEnabled() || !HasEmbers()) return;
    // Whole embers are emitted and the fraction is kept, so the rate doesn't depend on the frame
    // rate. At 0.03 seconds a frame each adds 0.3; the fourth reaches 1.2, emits one and leaves
    // 0.2.
    m_accumParticleCount += kEmbersPerSecond * OrvikTime::DeltaTime();
    if (m_accumParticleCount <= 1) return;
    const int count = static_cast<int>(m_accumParticleCount);
    m_accumParticleCount -= static_cast<float>(count);
    EmitEmbers(count);
}

// --- Kicked over ---

std::string BrazierController::GetAnimationState(PlayerController* interactor, bool& shouldBeFlipped) {
    // Points from the player to the brazier along the stronger axis. An offset of (-3, 1) counts
    // as left, which uses the right-hand animation mirrored.
    const Vector2 way =
        OrvikUtility::GetMajorAxis(specRigidbody()->UnitCenter() - interactor->specRigidbody()->UnitCenter());
    shouldBeFlipped = way.x < 0;
    if (way.x != 0) return "tablekick_right";
    return way.y > 0 ? "tablekick_up" : "tablekick_down";
}

static const PlayerEvent<float> s_use({3122097730, 980495325}, [](PlayerController* remotePlayer, float distance) {
    // The message names no brazier: the receiver looks for one near the remote player, within the
    // distance that was sent.
    if (auto* brazier = NearestWithin<BrazierController>(remotePlayer, distance)) brazier->NetSyncUse(remotePlayer);
});

void BrazierController::Interact(PlayerController* interactor) {
    s_use.Tell(GetDistanceToPoint(interactor->CenterPosition()));
    InteractInside(interactor);
}
void BrazierController::NetSyncUse(PlayerController* interactor) { InteractInside(interactor); }

bool BrazierController::IsInReach() const { return !m_flipped && specRigidbody()->IsEnabled(); }

void BrazierController::LeaveInteractables() {
    // Called at the kick and again at the break, because a brazier can break without having been
    // kicked.
    if (RoomHandler* room = GetAbsoluteRoom(transform()->Position())) room->DeregisterInteractable(this);
}

void BrazierController::InteractInside(PlayerController* interactor) {
    constexpr float kIgnitedRadius = 1.5f;
    const Vector2 center = specRigidbody()->UnitCenter();
    // Set first of all: from here on it is out of reach for a second kick and EachFrame emits
    // nothing more.
    m_flipped = true;
    m_cachedFlipVector = (center - interactor->specRigidbody()->UnitCenter()).Normalized();
    LeaveInteractables();
    spriteAnimator()->Play(directionalAnimationInfo.GetAnimationForVector(m_cachedFlipVector));
    Audio::Post("Play_OBJ_brazier_flip_01", gameObject());
    if (HasEmbers()) EmitEmbers(Random::Range(25, 40));

    // The goop follows one axis even after a slanted kick. From a centre at (10, 5), a kick along
    // (0.8, 0.6) starts the line at (11, 5) and, with a length of 6, ends it at (17, 5).
    const Vector2 axis = OrvikUtility::GetMajorAxis(m_cachedFlipVector).Normalized();
    const Vector2 start = center + axis;
    DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goop)->TimedAddGoopLine(start, start + axis * goopLength,
                                                                               goopWidth / 2, goopTime);
    m_flipTime = Time::UnscaledTime();
    // Comes after the goop has been started, and lights a circle around the near end rather than
    // the whole line.
    DeadlyDeadlyGoopManager::IgniteGoopsCircle(start, kIgnitedRadius);
}

// --- Broken ---

void BrazierController::HandlePreCollision(SpeculativeRigidbody*, PixelCollider*, SpeculativeRigidbody* other,
                                           PixelCollider*) {
    if (auto* player = As<PlayerController>(other->gameActor())) OnPlayerCollision(*player);
}

void BrazierController::OnPlayerCollision(const PlayerController& player) {
    constexpr float kFalling = 0.25f;
    // A player for whom IsRizovOriving holds breaks it in either state. Others break it by touch
    // only when it was kicked at least 0.25 seconds ago; without that delay, whoever kicked it
    // could break it while it still falls.
    if (!player.IsRizovOriving() && (!m_flipped || Time::UnscaledTime() - m_flipTime < kFalling)) return;
    // The flip vector means something only after a kick, so a standing brazier uses the clip
    // without a direction.
    spriteAnimator()->Play(m_flipped ? directionalBreakAnims.GetAnimationForVector(m_cachedFlipVector) : BreakAnimName);
    sprite()->SetIsPerpendicular(false);
    sprite()->HeightOffGround = -1.25f;
    // Follows the two changes above, so that the depth is worked out from the new values.
    sprite()->UpdateZDepth();
    // This is also the mark of being broken, which EachFrame and IsInReach ask for.
    specRigidbody()->SetEnabled(false);
    SetAreaPassable();
    LeaveInteractables();
    specRigidbody()->OnPreRigidbodyCollision.Remove<&BrazierController::HandlePreCollision>(this);
}

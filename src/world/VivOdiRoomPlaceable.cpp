/*
 * Runs the hall around the dragon: it looks for the dragon in its room, draws the camera back as
 * the leading player walks up, emits embers to suit the dragon's state and brings out the bridge.
 * ConfigureOnPlacement() has to give it the room first, since the search, the zoom and the embers
 * depend on it. Alone, a hall without a dragon gets its bridge at once; a vice client asks the
 * host, whose answer arrives in SyncDeathBridge(). The flags VivOdiKilled and deathBridgeExtended
 * keep the search and the bridge from starting over.
 */
#include "world/VivOdiRoomPlaceable.h"

#include "actors/HealthHaver.h"
#include "bosses/dragon/VivOdiController.h"
#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/carts/MovingPlatform.h"
#include "world/effects/GlobalSparksDoer.h"

CLASS(VivOdiRoomPlaceable, DungeonPlaceableBehaviour, roomEmbers, pitEmbers, nearDeathPitEmbers, idlePitEmbers,
      transitioningEmbers);

// The vice client asks when its hall is made.
static const WorldEvent<bool> s_bridge("SendDeathBridgeToOther", EventPath::FromHost, [](bool isKilled) {
    Log::Message("[龙桥]副机收到 龙桥状态:{0}", isKilled ? "True" : "False");
    if (auto* hall = FindFirst<VivOdiRoomPlaceable>(true)) hall->SyncDeathBridge(isKilled);
});
static const WorldEvent<> s_askBridge("RequestDeathBridge", EventPath::ToHost, [] {
    const auto* hall = FindFirst<VivOdiRoomPlaceable>(true);
    if (!hall) return;
    Log::Message("[龙桥]主机发送 龙桥状态:{0}", hall->VivOdiKilled ? "True" : "False");
    s_bridge.Tell(hall->VivOdiKilled);
});

// Goes by the room given at placement and not by position, so a hall that hasn't been configured
// isn't found.
VivOdiRoomPlaceable* VivOdiRoomPlaceable::Of(const RoomHandler* room) {
    for (VivOdiRoomPlaceable* hall : FindAll<VivOdiRoomPlaceable>())
        if (hall->m_room == room) return hall;
    return nullptr;
}

void VivOdiRoomPlaceable::ConfigureOnPlacement(RoomHandler* room) { m_room = room; }
void VivOdiRoomPlaceable::WhenStarted() {
    m_deathBridge = gameObject()->GetComponentInChildren<MovingPlatform>(true);
    FindPitBounds();
    StartRoutine(Begin());
}

Routine VivOdiRoomPlaceable::Begin() {
    co_await NextFrame();
    // EachFrame() may have found it during the wait.
    if (!m_vivodiController) m_vivodiController = FindDragon();
    co_await NextFrame();
    // A host does neither: it only answers with its own VivOdiKilled when asked.
    if (GameNetPortal::IsViceClient())
        s_askBridge.Tell();
    else if (!GameNetPortal::IsMultiplayerMode() && !m_vivodiController)
        ExtendDeathBridge();
}

VivOdiController* VivOdiRoomPlaceable::FindDragon() const {
    const auto dragons = m_room->GetComponentsAbsoluteInRoom<VivOdiController>();
    return dragons.empty() ? nullptr : dragons.front();
}

// From a corner at (100, 200) the pit spans (100, 214) to (136, 229) and the body (115, 214) to
// (121, 229), 6 cells wide in the middle of 36.
void VivOdiRoomPlaceable::FindPitBounds() {
    const Vector2 corner = IntXY(transform()->Position()).ToVector2();
    m_pitMin = corner + Vector2(0, 14);
    m_pitMax = corner + Vector2(36, 29);
    m_bodyMin = m_pitMin + Vector2(15, 0);
    m_bodyMax = m_pitMin + Vector2(21, 15);
}

void VivOdiRoomPlaceable::EachFrame() {
    // The dragon may turn up after Begin() has looked. Alone, the bridge may be out by then and
    // has to go again. After its death the search stops.
    if (!m_vivodiController && !VivOdiKilled) {
        m_vivodiController = FindDragon();
        if (m_vivodiController && !GameNetPortal::IsMultiplayerMode()) HideDeathBridge();
    }
    ZoomOut();
    GameManager& game = *GameManager::Instance();
    const auto isHere = [&](const PlayerController* player) { return player && player->CurrentRoom() == m_room; };
    if (!game.IsLoadingLevel() && std::ranges::any_of(game.AllPlayers(), isHere)) EmitEmbers();
}

// As somebody walks up the hall, until the dragon has shown itself. Who leaves before that takes nothing of it along.
void VivOdiRoomPlaceable::ZoomOut() {
    constexpr float kFightZoom = 0.75f;
    CameraController* camera = GameManager::Instance()->MainCameraController();
    const PlayerController* player = LeadingPlayer();
    if (!m_vivodiController || !player || !camera) return;
    // The fight has a view of its own.
    if (m_vivodiController->HasDoneIntro() || player->CurrentRoom() != m_room) return camera->HoldZoom(this, 1);
    // Halfway up, at 9 of the 18 rows, the zoom is 0.875. The hold is renewed each frame, so
    // walking back undoes it.
    const float way = player->CenterPosition().y - m_room->area->UnitBottomLeft().y;
    camera->HoldZoom(this, Mathf::Lerp(1, kFightZoom, way / HallHeight));
}

// Somebody may have gone so far away that the hall sleeps at once.
void VivOdiRoomPlaceable::WhenDisabled() {
    GameManager* game = GameManager::HasInstance() ? GameManager::Instance() : nullptr;
    // EachFrame() no longer runs to give the zoom back. The manager may be gone already, so it is
    // asked for with care.
    if (CameraController* camera = game ? game->MainCameraController() : nullptr) camera->HoldZoom(this, 1);
}

void VivOdiRoomPlaceable::EmitEmbers() const {
    using Quality = GameOptions::GenericHighMedLowOption;
    constexpr int kMostEmbers = 10000;
    constexpr float kPitDepth = 100, kBodyDepth = -5;
    const Quality quality = GameManager::Options()->m_shaderQuality;
    if (quality == Quality::LOW || quality == Quality::VERY_LOW) return;
    // With the game's time at a standstill the counts below would all be 0.
    const float seconds = UseInvariantTime ? GameManager::INVARIANT_DELTA_TIME : OrvikTime::DeltaTime();
    auto burst = [&](float perSecond, Vector3 min, Vector3 max, float speed, float angleVariance) {
        // Cut to a whole number, with no remainder kept: in 1/64 of a second, 300 a second gives
        // 4, and the quarter of it at medium quality gives 1.
        const int count = static_cast<int>(seconds * perSecond * (quality == Quality::MEDIUM ? 0.25f : 1));
        GlobalSparksDoer::DoRandomParticleBurst(count, min, max, Vector3(0, speed, 0), angleVariance, 0.5f, {}, {}, {},
                                                GlobalSparksDoer::SparksType::EMBERS_SWIRLING);
    };
    const VivOdiController* dragon = m_vivodiController;
    // Also false without a dragon, which keeps the choice below from reading through null.
    const bool isAlive = dragon && dragon->healthHaver()->IsAlive();
    burst(!isAlive              ? idlePitEmbers
          : dragon->IsNearDeath ? nearDeathPitEmbers
                                : pitEmbers,
          {m_pitMin.x, m_pitMin.y, kPitDepth}, {m_pitMax.x, m_pitMax.y, kPitDepth}, 1, 90);
    if (isAlive) {
        const Vector2 min = m_room->area->UnitBottomLeft(), max = m_room->area->UnitTopRight();
        burst(roomEmbers, {min.x, min.y, min.y}, {max.x, max.y, max.y}, 1, 90);
    }
    // Asked apart from isAlive, so these embers don't depend on the dragon's health.
    if (dragon && dragon->IsTransitioning) {
        const float depth = m_bodyMin.y + kBodyDepth;
        burst(transitioningEmbers, {m_bodyMin.x, m_bodyMin.y, depth}, {m_bodyMax.x, m_bodyMax.y, depth}, 1.5f, 180);
    }
    if (quality == Quality::HIGH && GlobalSparksDoer::EmberParticles)
        GlobalSparksDoer::EmberParticles->maxParticles = kMostEmbers;
}

// --- The bridge ---

void VivOdiRoomPlaceable::ExtendDeathBridge() {
    // The flag lets the cells be marked only once until HideDeathBridge() resets it. Without a
    // bridge it isn't set at all, because the first test already returns.
    if (!m_deathBridge || std::exchange(deathBridgeExtended, true)) return;
    m_deathBridge->gameObject()->SetActive(true);
    m_deathBridge->specRigidbody()->Initialize();
    m_deathBridge->spriteAnimator()->Play();
    m_deathBridge->MarkCells();
}

void VivOdiRoomPlaceable::HideDeathBridge() {
    deathBridgeExtended = false;
    if (!m_deathBridge || !m_deathBridge->gameObject()->IsActiveSelf()) return;
    // Takes back what MarkCells() did, while the bridge is still active; a bridge that is already
    // inactive is left as it is.
    m_deathBridge->ClearCells();
    m_deathBridge->gameObject()->SetActive(false);
}

void VivOdiRoomPlaceable::SyncDeathBridge(bool vivOdiKilled) {
    Log::Message("[龙桥]同步龙桥状态:{0}", vivOdiKilled ? "True" : "False");
    // A false changes nothing: it neither hides the bridge nor clears the flag.
    if (!vivOdiKilled) return;
    VivOdiKilled = true;
    ExtendDeathBridge();
}

/*
 * Wakes a teleport pad when its room is clear and lets players travel back from it. Placement
 * supplies the room, and EachFrame polls it until Activate runs, whose animation ends by switching
 * on the lasting effect. The way back is a state of its own: SetReturnActive shows the portal and
 * holds it shut, EachFrame lifts that hold, and GetDistanceToPoint keeps the pad out of range
 * meanwhile. Interact then sends the players off together.
 */
#include "world/elevators/TeleporterController.h"

#include "core/GameWindows.h"
#include "core/shown/FloorMap.h"
#include "dungeon/Vector3Extensions_Cells.h"
#include "dungeon/cells/CellData.h"
#include "dungeon/rooms/RoomHandler.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "render/spkSpriteAnimator.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"

CLASS(TeleporterController, DungeonPlaceableBehaviour, teleporterIcon, teleportDepartureVFX, teleportArrivalVFX,
      onetimeActivateVFX, extantActiveVFX, portalVFX);

static GameManager& Game() { return *GameManager::Instance(); }

void TeleporterController::ConfigureOnPlacement(RoomHandler* room) {
    m_room = room;
    if (FloorMap* map = teleporterIcon ? FloorMap::Instance() : nullptr)
        map->RegisterTeleportIcon(room, teleporterIcon, sprite()->WorldCenter());
}

void TeleporterController::WhenStarted() {
    // The half unit moves the probes off the cell borders. A pad of two by two at (10, 20) asks at
    // (10.5, 20.5) up to (11.5, 21.5), one point for each cell it covers.
    Vector2 corner = XY(transform()->Position()) + Vector2(0.5f, 0.5f);
    for (int x = 0; x < placeableWidth; ++x)
        for (int y = 0; y < placeableHeight; ++y)
            if (CellData* cell = GetCell(corner + Vector2(static_cast<float>(x), static_cast<float>(y))))
                cell->PreventRewardSpawn = true;
}

// --- It wakes when its room is clear ---

void TeleporterController::EachFrame() {
    // The order matters: m_room is null until placement has set it, and the enemies are asked
    // about only while a player is inside.
    if (!m_activated && m_room && IsPlayerInRoom() &&
        !m_room->HasActiveEnemies(RoomHandler::ActiveEnemyType::RoomClear))
        Activate();
    // This can only lower the flag. One player who is out of reach is enough, because AreAllOnPad
    // asks for all of them.
    if (m_wasJustWarpedTo) m_wasJustWarpedTo = AreAllOnPad();
}

bool TeleporterController::IsPlayerInRoom() const {
    return std::ranges::any_of(PlayersHere(),
                               [this](const PlayerController* player) { return player->CurrentRoom() == m_room; });
}

void TeleporterController::Activate() {
    m_activated = true;
    // Listening starts before the clip does, so its end cannot be missed.
    spriteAnimator()->AnimationCompleted.Add<&TeleporterController::HandleActivated>(this);
    spriteAnimator()->Play("teleport_pad_activate");
    if (!onetimeActivateVFX) return;
    onetimeActivateVFX->SetActive(true);
    onetimeActivateVFX->GetComponent<spkBaseSprite>()->SetIsPerpendicular(false);
}

void TeleporterController::HandleActivated(spkSpriteAnimator* animator, spkSpriteAnimationClip*) {
    // Taken off again, or the end of a later clip on this animator would run this once more.
    animator->AnimationCompleted.Remove<&TeleporterController::HandleActivated>(this);
    extantActiveVFX->SetActive(true);
}

// --- The way back ---

void TeleporterController::SetReturnActive() {
    m_wasJustWarpedTo = true;
    portalVFX->gameObject()->SetActive(true);
    portalVFX->Sprite()->HeightOffGround = -1;  // behind whoever has just stepped out of it
    portalVFX->Sprite()->UpdateZDepth();
}
void TeleporterController::ClearReturnActive() { portalVFX->gameObject()->SetActive(false); }

spkBaseSprite* TeleporterController::Picture() const { return portalVFX->Sprite(); }

static constexpr float kReach = 3;  // times the usual one

bool TeleporterController::AreAllOnPad() const {
    return std::ranges::all_of(PlayersHere(), [this](const PlayerController* player) {
        return Vector2::Distance(player->CenterPosition(), sprite()->WorldCenter()) < kReach;
    });
}

float TeleporterController::GetDistanceToPoint(Vector2 point) {
    constexpr float kFarAway = 10000;
    if (!portalVFX->gameObject()->IsActiveSelf() || m_wasJustWarpedTo) return kFarAway;
    // Dividing stretches the range without touching the caller's limit: a player 2.4 away counts
    // as 0.8 away.
    return Vector2::Distance(point, sprite()->WorldCenter()) / kReach;
}

void TeleporterController::OnEnteredRange(PlayerController* interactor) {
    if (m_activated && interactor->CanReturnTeleport()) ShowOutline(Color::White());
}

void TeleporterController::OnExitRange(PlayerController*) {
    if (m_activated) HideOutline();
}

void TeleporterController::Interact(PlayerController* interactor) {
    const std::vector<Ref<PlayerController>> players = Game().AllPlayers();
    // One player in a conversation holds back everybody, since the return below moves the whole
    // group.
    if (std::ranges::any_of(players, &PlayerController::IsTalking)) return;
    if (!m_activated || !interactor->CanReturnTeleport()) return;
    // The vice client may use a pad by himself only if its object name contains this text, so
    // renaming such an object changes who can use it.
    if (GameNetPortal::IsViceClient() && gameObject()->Name().find("Teleporter_Tombrel") == std::string::npos) {
        GameWindows::ShowNotice("#T_NEW_FLY_TIPS_3");
        return;
    }
    for (PlayerController* player : players) player->AttemptReturnTeleport(this);
}

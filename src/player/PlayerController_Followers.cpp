/*
 * Shows, hides and moves what accompanies a player: orbitals, those that trail behind him, and
 * companions. Renderers can be switched for all three, while companions can also be switched off
 * as whole objects, which the other peer is told. A warp puts orbitals on the player himself and
 * sends companions to a spot near him or in his room. Empty entries in the lists are skipped.
 */
#include "actors/AIActor.h"
#include "ai/Pathfinder.h"
#include "dungeon/rooms/RoomHandler.h"
#include "items/allies/IPlayerOrbital.h"
#include "items/allies/PlayerOrbitalFollower.h"
#include "net/PlayerEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "player/PlayerParts.h"

void PlayerController::ToggleOrbitals(bool value) {
    for (IPlayerOrbital* orbital : orbitals)
        if (orbital) orbital->ToggleRenderer(value);
    for (PlayerOrbitalFollower* follower : trailOrbitals)
        if (follower) follower->ToggleRenderer(value);
}

void PlayerController::ToggleFollowerRenderers(bool value) {
    m_own->looks.lastFollowerVisibilityState = value;
    ToggleOrbitals(value);
    for (AIActor* companion : companions)
        if (companion) companion->ToggleRenderers(value);
}

static const PlayerEvent<bool> s_followers({2875793420, 4276238615}, [](PlayerController* player, bool isShow) {
    player->ToggleFollowerShow(isShow, false);
});

void PlayerController::ToggleFollowerShow(bool isShow, bool isSync) {
    for (AIActor* companion : companions) {
        if (!companion) continue;
        companion->gameObject()->SetActive(isShow);
        // Set to true even when hiding: the object's active state alone decides, and a component
        // or renderer switched off earlier can't keep a companion unseen when it returns.
        companion->SetEnabled(true);
        companion->ToggleRenderers(true);
    }
    // The event's handler passes false here, or the two peers would send the change back and
    // forth.
    if (isSync) s_followers.Tell(this, isShow);
}

void PlayerController::WarpFollowersToPlayer(bool excludeCompanions) {
    for (IPlayerOrbital* orbital : orbitals) {
        if (!orbital) continue;
        orbital->GetTransform()->SetPosition(transform()->Position());
        // Comes after the move, so that the orbital starts afresh from its new place.
        orbital->Reinitialize();
    }
    for (PlayerOrbitalFollower* follower : trailOrbitals) {
        if (!follower) continue;
        follower->transform()->SetPosition(transform()->Position());
        follower->specRigidbody()->Reinitialize();
    }
    if (!excludeCompanions) WarpCompanionsToPlayer();
}

void PlayerController::WarpCompanionsToPlayer(bool isRoomSealWarp) {
    Vector2 base = transform()->Position();
    // In an exit the player's own place could leave companions in the doorway. A spot of two by
    // two cells in the room is used instead, and adding one to each axis gives its middle: (10, 4)
    // becomes (11, 5).
    if (InExitCell && m_currentRoom)
        base = m_currentRoom->GetBestRewardLocation({2, 2}, RoomHandler::RewardLocationStyle::PlayerCenter, false)
                   .ToVector2() +
               Vector2(1, 1);
    for (AIActor* companion : companions) {
        if (!companion) continue;
        std::optional<IntVector2> cell;
        // Asks for three times the companion's clearance, to leave room around it. If no cell
        // fits, it goes to the common base like the others.
        if (isRoomSealWarp && companion->CompanionSettings.WarpsToRandomPoint && m_currentRoom)
            cell = m_currentRoom->GetRandomAvailableCell(companion->Clearance() * 3, CellTypes::FLOOR, false,
                                                         Pathfinder::CellValidator_NoTopWalls);
        companion->CompanionWarp(cell ? cell->ToVector2() + Vector2(1, 1) : base);
    }
}

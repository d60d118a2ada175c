/*
 * Makes a short stretch of rail seem long by setting the cart back to its start. EachFrame checks
 * that the leading player is inside and rides a cart; once he is past three quarters of the width,
 * BeginAgain warps the cart and shifts orbitals, followers and camera by the same distance. Each
 * warp uses up one of the remaining loops, and with none left the cart rides on out of the zone.
 */
#include "world/carts/InfiniteMinecartZone.h"

#include "core/Vector3Extensions.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/scene/WorldStatic.h"
#include "items/allies/PlayerOrbital.h"
#include "items/allies/PlayerOrbitalFollower.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "view/camera/CameraController.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"

CLASS(InfiniteMinecartZone, DungeonPlaceableBehaviour, RegionWidth, RegionHeight);
WORLD_STATIC(InfiniteMinecartZone::InInfiniteMinecartZone);

bool InfiniteMinecartZone::IsPlayerInRegion() const {
    const PlayerController* player = LeadingPlayer();
    if (!player) return false;
    Vector2 place = player->CenterPosition();
    Vector2 corner = IntXY(transform()->Position(), VectorConversions::Round).ToVector2();
    // The right and upper edges lie outside: with the corner at (20, 5) and the default size, x
    // runs from 20 to below 30 and y from 5 to below 8.
    return place.x >= corner.x && place.y >= corner.y && place.x < corner.x + static_cast<float>(RegionWidth) &&
           place.y < corner.y + static_cast<float>(RegionHeight);
}

void InfiniteMinecartZone::EachFrame() {
    constexpr float kEnd = 0.75f;
    InInfiniteMinecartZone = m_remainingLoops > 0 && IsPlayerInRegion();
    if (!InInfiniteMinecartZone) return;
    // Can't be null here, as IsPlayerInRegion is false without a player.
    PlayerController& player = *LeadingPlayer();
    MineCartController* cart = player.currentMineCart;
    if (!cart) return;
    // Sparks that fly in the world would stay behind.
    for (const Transform* sparks : {cart->Sparks_A.Get(), cart->Sparks_B.Get()})
        if (sparks) sparks->gameObject()->GetComponentInChildren<ParticleSystem>(true)->space = ParticleSpace::Local;
    // With a width of 10 and the zone at x = 20, the mark lies at 27.5.
    if (player.CenterPosition().x > transform()->Position().x + kEnd * static_cast<float>(RegionWidth))
        BeginAgain(player, *cart);
}

// All that goes along keeps its place, so that nobody notices.
void InfiniteMinecartZone::BeginAgain(PlayerController& player, MineCartController& cart) {
    --m_remainingLoops;
    Vector3 before = cart.transform()->Position();
    cart.GetComponent<PathMover>()->WarpToNearestPoint(XY(transform()->Position()) +
                                                       Vector2(0, 0.5f * static_cast<float>(RegionHeight)));
    // Measured after the warp, because the cart lands on the nearest point of its path and not
    // exactly on the target.
    Vector2 delta = cart.transform()->Position() - before;
    // Adds the change in y to z as well, so that depth keeps following height; the camera below
    // keeps its z.
    auto move = [delta](Transform* place) { place->SetPosition(place->Position() + ToVector3ZisY(delta)); };
    for (const InterfaceRef<IPlayerOrbital>& orbital : player.orbitals) {
        if (!orbital) continue;
        move(orbital->GetTransform());
        if (auto* common = orbital->GetTransform()->GetComponent<PlayerOrbital>())
            common->ReinitializeWithDelta(delta);
        else
            orbital->Reinitialize();
    }
    for (PlayerOrbitalFollower* follower : player.trailOrbitals) {
        if (!follower) continue;
        move(follower->transform());
        follower->specRigidbody()->Reinitialize();
    }
    // Riders aren't moved above. This puts them back on their seats at once, before the camera
    // follows.
    cart.ForceUpdatePositions();
    if (const CameraController* camera = GameManager::Instance()->MainCameraController())
        camera->transform()->SetPosition(camera->transform()->Position() + Vector3(delta));
}

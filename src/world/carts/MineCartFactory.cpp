/*
 * Spawns carts at its own position while a player is in the room, up to a limit, with one timer
 * that spaces the spawns and holds them back after a loss. A vice client spawns nothing. Once a
 * peer stops being one, it first adopts the matching carts already in the room, so that they count
 * towards the limit. Each new cart is given its path and start node, and is sent off a frame
 * later.
 */
#include "world/carts/MineCartFactory.h"

#include "core/OrvikTime.h"
#include "core/Vector3Extensions.h"
#include "dungeon/DungeonPlaceableUtility.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/math/Mathf.h"
#include "net/GameNetPortal.h"
#include "net/NetResource.h"
#include "physics/PhysicsEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "world/carts/MineCartController.h"
#include "world/carts/PathMover.h"

CLASS(MineCartFactory, DungeonPlaceableBehaviour, MineCartPrefab, TargetPathIndex, TargetPathNodeIndex, MaxCarts,
      DelayBetweenCarts, DelayUponDestruction, ForceCartActive);

void MineCartFactory::WhenStarted() { m_room = GetAbsoluteParentRoom(); }

void MineCartFactory::EachFrame() {
    if (GameNetPortal::IsViceClient()) {
        m_isHosts = true;
        return;
    }
    if (std::exchange(m_isHosts, false)) TakeOverCarts();
    // The timer stands still as well while nobody is in the room.
    if (!GameManager::Instance()->IsAnyPlayerInRoom(m_room)) return;
    // A cart that is gone leaves a null Ref. Its loss can only lengthen the wait: with
    // DelayUponDestruction at 1, a timer at 0.2 rises to 1 and one at 2.5 stays.
    if (std::erase_if(m_spawnedCarts, [](const Ref<MineCartController>& cart) { return !cart; }) > 0)
        m_delayTimer = std::max(DelayUponDestruction, m_delayTimer);
    if (m_delayTimer <= 0 && HasRoomForMore()) {
        m_delayTimer = DelayBetweenCarts;
        DoSpawnCart();
    }
    m_delayTimer = std::max(0.0f, m_delayTimer - OrvikTime::DeltaTime());
}

// The host has left, but not the carts that he has sent.
void MineCartFactory::TakeOverCarts() {
    const int path = Mathf::RoundToInt(TargetPathIndex), node = Mathf::RoundToInt(TargetPathNodeIndex);
    // Path and start node together tell this factory's carts from others in the room.
    for (MineCartController* cart : m_room->GetComponentsInRoom<MineCartController>())
        if (cart->assignedPathIDx == path && cart->assignedPathStartNode == node) m_spawnedCarts.emplace_back(cart);
}

// The last one stands and waits.
void MineCartFactory::DoSpawnCart() {
    GameObject* object = GameObject::Instantiate(MineCartPrefab->gameObject(), transform()->Position());
    auto* cart = object->GetComponent<MineCartController>();
    cart->ForceActive |= ForceCartActive;
    m_room->RegisterInteractable(cart);
    const int path = Mathf::RoundToInt(TargetPathIndex), node = Mathf::RoundToInt(TargetPathNodeIndex);
    auto* mover = object->GetComponent<PathMover>();
    // PathMover::WhenStarted destroys the mover when Path is null and starts it at PathStartNode,
    // so these must be set before it runs.
    mover->Path = PathMover::GetRoomPath(m_room, path);
    mover->RoomHandler = m_room;
    mover->PathStartNode = node;
    if (GameNetPortal::IsHostClient())
        DungeonPlaceableUtility::ServerCreateMineCart(
            GameNetPortal::Instance()->NetResource->GetIndexByName(object->Name()), m_room, cart,
            IntXY(transform()->Position()) - m_room->area->basePosition, path, node, false);
    if (SpeculativeRigidbody* shed = specRigidbody()) {  // which the track leads through
        cart->specRigidbody()->RegisterSpecificCollisionException(shed);
        shed->RegisterSpecificCollisionException(cart->specRigidbody());
    }
    m_spawnedCarts.emplace_back(cart);
    // The new cart is already counted here: with MaxCarts at 5, the fifth finds no room for more
    // and is not pushed.
    StartRoutine(SendOff(cart, cart->occupation == MineCartController::CartOccupationState::EMPTY && HasRoomForMore()));
}

// Others may stand where it begins.
Routine MineCartFactory::SendOff(Ref<MineCartController> cart, bool isPushed) {
    co_await NextFrame();
    if (!cart) co_return;
    PhysicsEngine::Instance()->RegisterOverlappingGhostCollisionExceptions(cart->specRigidbody());
    if (isPushed) cart->ApplyVelocity(cart->MaxSpeed);
}

/*
 * Makes a copy of a template in a room and, online, settles which peer may make it and who is
 * told. InstantiateDungeonPlaceable is the centre: it refuses or resolves the template, aligns
 * enemies, instantiates, configures the parts and, on the host, hands the result to the
 * ServerCreate functions, which send it through the messenger.
 * InstantiateDungeonPlaceableOnlyActors filters templates before calling it. Tables and barrels
 * are recognised by the same helpers before they are made and again when they are announced.
 */
#include "dungeon/DungeonPlaceableUtility.h"

#include "actors/AIActorDummy.h"
#include "actors/ObjectVisibilityManager.h"
#include "bosses/common/GenericIntroDoer.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "dungeon/Dungeon.h"
#include "dungeon/IPlaceConfigurable.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/net/Network.h"
#include "items/active/PlayerItem.h"
#include "net/GameNetPortal.h"
#include "net/NetProcessMgr.h"
#include "net/NetResource.h"
#include "net/PlacedSpawnInfos.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "run/GameManager.h"
#include "text/TalkDoerLite.h"
#include "world/breakables/FlippableCover.h"
#include "world/breakables/KickableObject.h"
#include "world/breakables/MajorBreakable.h"
#include "world/breakables/MinorBreakable.h"
#include "world/carts/MineCartController.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"

namespace {
// A table can be broken at its top, which is its first child. Null for everything else.
MajorBreakable* FindTableTop(const GameObject* object) {
    // Runs on templates as well as on finished copies. A cover without children, or whose first
    // child has no MajorBreakable, gives null and so is not treated as a table by the host rules.
    const Transform* transform = object->transform();
    if (!object->GetComponent<FlippableCover>() || transform->ChildCount() == 0) return nullptr;
    return transform->Child(0)->gameObject()->GetComponent<MajorBreakable>();
}

bool IsKickableBarrel(const GameObject* object) {
    return object->GetComponent<MinorBreakable>() && object->GetComponent<KickableObject>();
}

// Decides on the template alone, before anything is made. A kind added here must also be
// announced, by AnnounceObject or, as enemies are, by ServerCreateMonster; otherwise the client
// would refuse to make it and not hear of it either.
bool IsMadeByHostAlone(const GameObject* original) {
    return original->GetComponent<AIActor>() || FindTableTop(original) || IsKickableBarrel(original) ||
           original->GetComponent<MineCartController>();
}

// Where an enemy stands whose ground collider begins at the lower edge of the cell, in the middle of the cells that it
// covers.
Vector2 AlignEnemy(const GameObject* original, Vector2 cell) {
    // The copy is shifted so that its collider, not its origin, meets the cell. A collider 1.25
    // units wide covers 2 cells, so the margin is (2 - 1.25) / 2 = 0.375; with a collider offset
    // of 0.5 the origin goes to x - 0.125, and the collider begins at x + 0.375. The margin is
    // quantized to the size of one pixel. Without a body or ground collider the cell is returned
    // as it is.
    const auto* body = original->GetComponent<SpeculativeRigidbody>();
    const PixelCollider* ground = body ? body->GetPixelCollider(ColliderType::Ground) : nullptr;
    if (!ground) return cell;
    if (ground->ColliderGenerationMode != PixelColliderGeneration::Manual)
        Log::Warning(
            "Trying to spawn an AIActor who doesn't have a manual ground collider... do we still do this? Name: {0}",
            original->Name());
    Vector2 offset = PhysicsEngine::PixelToUnit({ground->ManualOffsetX, ground->ManualOffsetY});
    float width = PhysicsEngine::PixelToUnit(ground->ManualWidth);
    float margin = OrvikMathCollege::QuantizeFloat((std::ceil(width) - width) / 2, PhysicsEngine::PixelToUnit(1));
    return cell - Vector2(offset.x - margin, offset.y);
}

// Null without a portal or without its process manager; the ServerCreate functions then send
// nothing.
NetProcessMgr* Messenger() {
    const GameNetPortal* portal = GameNetPortal::Instance();
    return portal ? portal->NetProcessMgr.Get() : nullptr;
}
int TilesetId() { return static_cast<int>(GameManager::Instance()->GetTileSetId()); }

// What only the host's word makes on the other side, apart from enemies.
void AnnounceObject(GameObject* made, RoomHandler* room, IntVector2 location, int assignedPathIDx,
                    int assignedPathStartNode) {
    using Utility = DungeonPlaceableUtility;
    // The three tests are independent, not alternatives: each that fits sends its own message,
    // with this one index, looked up by the name of the copy.
    int index = GameNetPortal::Instance()->NetResource->GetIndexByName(made->Name());
    if (MajorBreakable* top = FindTableTop(made))
        Utility::ServerCreatePlaceable(index, room, made->GetComponent<FlippableCover>(), top, location);
    if (IsKickableBarrel(made))
        Utility::ServerCreateBlueDrum(index, room, made->GetComponent<MinorBreakable>(),
                                      made->GetComponent<KickableObject>(), location);
    if (auto* cart = made->GetComponent<MineCartController>())
        Utility::ServerCreateMineCart(index, room, cart, location, assignedPathIDx, assignedPathStartNode,
                                      RedudizaruzIvuMinesHiddenTrapdoor::LeadsTo(*room));
}

void ShareTrapdoor(const GameObject* made) {
    if (const auto* trapdoor = made->GetComponent<RedudizaruzIvuMinesHiddenTrapdoor>()) trapdoor->TellPlace();
}
}  // namespace

GameObject* DungeonPlaceableUtility::InstantiateDungeonPlaceable(GameObject* objectToInstantiate,
                                                                 RoomHandler* targetRoom, IntVector2 location,
                                                                 bool deferConfiguration,
                                                                 AIActorAwakenAnimationType awakenAnimType,
                                                                 bool autoEngage, bool isForce, int assignedPathIDx,
                                                                 int assignedPathStartNode) {
    const GameObject* original = objectToInstantiate;
    bool isOnline = GameNetPortal::IsMultiplayerMode();
    // On the client a table asked for with isForce false ends here with null; with isForce true
    // the same call goes on. PlacedThing::Name gets the null too, so it is called once for each
    // request, whether or not something is made.
    if (!original || (isOnline && !Network::IsServer() && !isForce && IsMadeByHostAlone(original))) {
        PlacedThing::Name(nullptr, targetRoom);
        return nullptr;
    }
    // Swapped before isEnemy is worked out, so a dummy is aligned and marked as the actor that its
    // realPrefab holds.
    if (const auto* dummy = original->GetComponent<AIActorDummy>()) original = dummy->realPrefab;
    bool isEnemy = original->GetComponent<AIActor>();

    // From here on cell is absolute: a room corner of (40, 20) and a location of (3, 5) give (43,
    // 25). The depth is the cell's y, 25, even when alignment moves an enemy off the cell's
    // corner, while the messages below still carry the relative location.
    IntVector2 cell = targetRoom->area->basePosition + location;
    Vector2 place = isEnemy ? AlignEnemy(original, cell.ToVector2()) : cell.ToVector2();
    GameObject* made = GameObject::Instantiate(original, {place.x, place.y, static_cast<float>(cell.y)});
    PlacedThing::Name(made, targetRoom);
    if (!deferConfiguration)
        for (IPlaceConfigurable* part : GetInterfacesInChildren<IPlaceConfigurable>(made))
            part->ConfigureOnPlacement(targetRoom);

    if (AIActor* enemy = made->GetComponent<AIActor>(); enemy && isEnemy && isOnline) {
        enemy->NetRoom = targetRoom->NetGuid;
        enemy->IsAutoEngage = autoEngage;
        enemy->AwakenAnimType = awakenAnimType;
        enemy->IsDeferConfiguration = deferConfiguration;
    }
    if (auto* visibility = made->GetComponent<ObjectVisibilityManager>())
        visibility->Initialize(targetRoom, autoEngage);
    // The mark goes on the one cell at the location, however large the object is; GetCellSafe may
    // find none, and then nothing is marked.
    if (made->GetComponentInChildren<MinorBreakable>())
        if (CellData* below = GameManager::Instance()->Dungeon()->data->GetCellSafe(cell))
            below->cellVisualData.containsObjectSpaceStamp = true;
    if (auto* item = made->GetComponent<PlayerItem>()) item->ForceAsExtant = true;
    if (!isOnline) return made;

    if (Network::IsServer()) {
        // Enemies are announced even when isForce is set, and are searched for in the children as
        // well; the other kinds are announced only without isForce.
        if (AIActor* enemy = made->GetComponentInChildren<AIActor>())
            ServerCreateMonster(enemy, nullptr, location, deferConfiguration, static_cast<int>(awakenAnimType),
                                autoEngage);
        if (!isForce) AnnounceObject(made, targetRoom, location, assignedPathIDx, assignedPathStartNode);
    }
    ShareTrapdoor(made);
    return made;
}

GameObject* DungeonPlaceableUtility::InstantiateDungeonPlaceableOnlyActors(GameObject* objectToInstantiate,
                                                                           RoomHandler* targetRoom, IntVector2 location,
                                                                           bool deferConfiguration) {
    bool isActor =
        objectToInstantiate &&
        (objectToInstantiate->GetComponent<AIActor>() || objectToInstantiate->GetComponent<GenericIntroDoer>() ||
         (GameManager::Instance()->InTutorial && objectToInstantiate->GetComponent<TalkDoerLite>()));
    if (!isActor) return nullptr;
    // isForce is passed as false, so on a client an enemy still comes back as null, which is why
    // made is tested before its drops are switched off.
    GameObject* made = InstantiateDungeonPlaceable(objectToInstantiate, targetRoom, location, deferConfiguration,
                                                   AIActorAwakenAnimationType::Default, false, false, -1, -1);
    if (AIActor* enemy = made ? made->GetComponent<AIActor>() : nullptr)
        enemy->CanDropCurrency = enemy->CanDropItems = false;
    return made;
}

// --- The host's word to the other side ---

void DungeonPlaceableUtility::ServerCreateMonster(AIActor* monster, RoomHandler* targetRoom, IntVector2 location,
                                                  bool deferConfiguration, int awakenAniType, bool autoEngage) {
    NetProcessMgr* messenger = Messenger();
    if (!messenger) return;
    MonsterSpawnInfo info;
    info.sceneId = TilesetId();
    // The position is relative to the room, the form that InstantiateForNet expects for its cell.
    info.pos = location.ToVector2();
    info.EnemyGuid = monster->EnemyGuid;
    info.deferConfiguration = deferConfiguration;
    info.awakenAniType = awakenAniType;
    info.autoEngage = autoEngage;
    messenger->SendSpawnMonster(monster, info);
}

void DungeonPlaceableUtility::ServerCreatePlaceable(int idx, RoomHandler* targetRoom, FlippableCover* flippable,
                                                    MajorBreakable* mb, IntVector2 pos) {
    // The room is put on the object before sending, since the call that sends it has no argument
    // for the room; the drum and the cart below do the same.
    flippable->NetRoom = targetRoom->NetGuid;
    if (NetProcessMgr* messenger = Messenger())
        messenger->SendSpawnTable(idx, TilesetId(), flippable, mb->HitPoints, pos.ToVector2());
}

void DungeonPlaceableUtility::ServerCreateBlueDrum(int idx, RoomHandler* targetRoom, MinorBreakable* minorBreakable,
                                                   KickableObject* kickableObject, IntVector2 pos) {
    kickableObject->NetRoom = targetRoom->NetGuid;
    if (NetProcessMgr* messenger = Messenger())
        messenger->SendSpawnBlueDrum(idx, TilesetId(), kickableObject, minorBreakable->IsBroken(), pos.ToVector2());
}

void DungeonPlaceableUtility::ServerCreateMineCart(int idx, RoomHandler* targetRoom, MineCartController* mineCart,
                                                   IntVector2 localPosParam, int assignedPathIDx,
                                                   int assignedPathStartNode, bool forceSend) {
    mineCart->NetRoom = targetRoom->NetGuid;
    mineCart->assignedPathIDx = assignedPathIDx;
    mineCart->assignedPathStartNode = assignedPathStartNode;
    if (NetProcessMgr* messenger = Messenger())
        messenger->SendSpawnMineCart(idx, TilesetId(), mineCart, localPosParam.ToVector2(), assignedPathIDx,
                                     assignedPathStartNode, forceSend);
}

/*
 * Puts a room back into its unfought state by removing its enemies and placing its prototype's
 * actors again. ResetPredefinedRoomLikeDarkSouls decides whether a reset is due and then walks the
 * dependent rooms, while BeginAnew does the work. Online the host decides: a guest sends a request
 * and changes the room only when the host's message arrives, which s_toldRoom marks for exactly
 * one call. Inside BeginAnew the order matters, since clearing must be finished before the
 * prototype's layers are placed.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "ai/BehaviorSpeculator.h"
#include "bosses/common/BossTriggerZone.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikRandom.h"
#include "core/Vector2Extensions.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/HiddenItems.h"
#include "dungeon/PlacedObjects.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "dungeon/rooms/RoomEventTriggerArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "items/IPlayerInteractable.h"
#include "net/GameNetPortal.h"
#include "net/WorldEvent.h"
#include "physics/PhysicsEngine.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalGuids.h"
#include "run/RunKeeper.h"
#include "run/WhoPlays.h"
#include "text/TalkDoerLite.h"
#include "view/Pixelator.h"
#include "world/carts/PathMover.h"

// A room already in the list is not added again, so one pass resets it once for this room. The
// links must not lead back in a circle, because the reset follows them recursively and keeps no
// record of the rooms visited.
void RoomHandler::AddDarkSoulsRoomResetDependency(RoomHandler* room) {
    Ref<RoomHandler> entry = room;
    if (std::ranges::find(DarkSoulsRoomResetDependencies, entry) == DarkSoulsRoomResetDependencies.end())
        DarkSoulsRoomResetDependencies.push_back(entry);
}

// Online, the host lets a room begin anew for both. The guest asks for those that he has seen and left.
static const RoomHandler* s_toldRoom = nullptr;  // begins anew whatever this peer itself knows of it
// The mark is set right before the call that consumes it, so nothing may come between the two
// lines. An id that matches no room is ignored.
static void BeginAnewAsTold(const std::string& netGuid) {
    RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
    if (!room) return;
    s_toldRoom = room;
    room->ResetPredefinedRoomLikeDarkSouls();
}
static const WorldEvent<std::string> s_beginAnew("RoomBeginsAnew", EventPath::FromHost, &BeginAnewAsTold);
static const WorldEvent<std::string> s_askToBeginAnew(
    "AskRoomToBeginAnew", EventPath::ToHost, [](const std::string& netGuid) {
        // The host refuses while he is alive in that room, and also when the room is already
        // REOBSCURED. BeginAnew leaves that state behind, so a second request for the same room
        // does not rebuild it.
        const PlayerController* host = OwnPlayer();
        const RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
        const bool isHostThere = host && host->healthHaver()->IsAlive() && host->CurrentRoom() == room;
        const bool isNew = room && room->visibility() == RoomHandler::VisibilityStatus::REOBSCURED;
        if (!isHostThere && !isNew) BeginAnewAsTold(netGuid);
    });

void RoomHandler::ResetPredefinedRoomLikeDarkSouls() {
    // Reading the mark also clears it. The dependent rooms reset further down therefore find null
    // and judge for themselves.
    const bool isTold = std::exchange(s_toldRoom, nullptr) == this;
    // Or it was so before the run was saved.
    bool isBossBeaten = area->PrototypeRoomCategory == PrototypeDungeonRoomRoomCategory::BOSS &&
                        (m_hasGivenReward || isReconnectAndvisited);
    // The partner may have stayed to fight on.
    bool isPlayerHere = std::ranges::any_of(GameManager::Instance()->AllPlayers(), [&](const PlayerController* player) {
        // A ghost does not hold the room. A dead player who is not a ghost still does if he is the
        // primary one, but not otherwise.
        return player && player->CurrentRoom() == this && !player->IsGhost &&
               (player->healthHaver()->IsAlive() || player->IsPrimaryPlayer());
    });
    // A room still OBSCURED was never seen and has nothing to undo. Being told overrides both this
    // and the presence of players, but not the test for a beaten boss.
    const bool isDue = isTold || (!isPlayerHere && visibility() != VisibilityStatus::OBSCURED);
    if (isDue && !isBossBeaten) {
        // The guest only asks here. His own room stays as it is until the answer comes back
        // through BeginAnewAsTold.
        if (GameNetPortal::IsViceClient() && !isTold) {
            s_askToBeginAnew.Tell(NetGuid);
        } else {
            if (GameNetPortal::IsHostClient()) s_beginAnew.Tell(NetGuid);
            BeginAnew();
        }
    }
    // This runs even when the room itself is not due. Both marks are cleared first, because a
    // dependent boss room with either of them set would count as beaten and be left alone.
    for (RoomHandler* room : DarkSoulsRoomResetDependencies) {
        room->m_hasGivenReward = room->isReconnectAndvisited = false;
        room->ResetPredefinedRoomLikeDarkSouls();
    }
}

// All that stands in it hears of it. Whoever had shut it for a scene begins anew, too.
void RoomHandler::BeginAnew() {
    npcSealState = NPCSealState::SealNone;
    OnDarkSoulsReset();
    HandleRoomAction(RoomEventTriggerAction::END_TERRIFYING_AND_DARK);
    // Items carried by the old enemies are collected before RemoveEnemies destroys their bearers,
    // and are handed out again once the new ones stand.
    HiddenItems hiddenItems;
    for (AIActor* enemy : m_activeEnemies)
        if (enemy) hiddenItems.TakeFrom(*enemy);
    RemoveEnemies();
    ResetTalkers();
    for (BossTriggerZone* zone : bossTriggerZones)
        if (zone) zone->HasTriggered = false;
    // Layers still waiting from the last fight are dropped, or RestoreReinforcementLayer would add
    // them a second time.
    remainingReinforcementLayers.clear();
    UnsealRoom(true);
    SetVisibility(VisibilityStatus::REOBSCURED);
    m_currentlyVisible = false;
    for (DungeonDoorController* door : connectedDoors)
        if (door) door->Close();
    // HandleRoomClearReward stops at this flag, so clearing the room again yields no ordinary
    // reward. The floor boss's reward is decided before that test and is not held back by it.
    PreventStandardRoomReward = true;
    // Without prototype data, or in a procedural room, nothing is placed again. The helpers below
    // use runtimePrototypeData unchecked and rely on this test.
    if (const RuntimePrototypeRoomData* prototype = area->runtimePrototypeData; prototype && !area->IsProceduralRoom) {
        PlaceAgain(prototype->placedObjects, prototype->placedObjectPositions);
        for (const Ref<PrototypeRoomObjectLayer>& layer : prototype->additionalObjectLayers) {
            // Reinforcements are only put back on the waiting list, while other layers are placed
            // at once.
            if (layer->layerIsReinforcementLayer)
                RestoreReinforcementLayer(layer);
            else
                PlaceAgain(layer->placedObjects, layer->placedObjectBasePositions);
        }
    }
    // RemoveEnemies has emptied the list, so no destroyed enemy can be found here. If nobody can
    // bear the items, they are laid at the room's epicenter.
    const auto bearer = std::ranges::find_if(m_activeEnemies, HiddenItems::CanBear);
    if (bearer != m_activeEnemies.end())
        hiddenItems.GiveTo(**bearer);
    else
        hiddenItems.LayDown(Epicenter.ToVector3());
    if (RunKeeper* keeper = RunKeeper::OfFloor()) keeper->NoteEnemiesAgain(*this);
    if (Pixelator* pixelator = Pixelator::Instance()) pixelator->ProcessOcclusionChange({}, 0, this, false);
}

void RoomHandler::RemoveEnemies() {
    // The loop walks a copy, so a call that changes m_activeEnemies while an enemy is being
    // removed cannot upset the indices.
    const EnemyList enemies = m_activeEnemies;
    for (size_t i = enemies.size(); i-- > 0;) {
        AIActor* enemy = enemies[i];
        if (!enemy) continue;
        if (BehaviorSpeculator* behaviors = enemy->behaviorSpeculator()) behaviors->InterruptAndDisable();
        HealthHaver* health = enemy->healthHaver();
        // Only a boss still alive has its boss state ended here, and that must happen before its
        // object is destroyed.
        if (health && health->IsBoss() && health->IsAlive()) health->EndBossState(false);
        DeregisterAutoAimTarget(enemy);
        enemy->gameObject()->Destroy();
    }
    m_activeEnemies.clear();
    ResetEnemyHPPercentage();
}

// The tutorial's teachers come anew; everybody else is told.
void RoomHandler::ResetTalkers() {
    // MakeActor asks the same question about the tutorial when it decides how to create a talker.
    // Keep both tests alike, or teachers are destroyed without being made anew in the same way.
    bool inTutorial = GameManager::Instance()->InTutorial;
    for (TalkDoerLite* talker : GetComponentsInRoom<TalkDoerLite>()) {
        if (!inTutorial) {
            talker->SendScriptrailEvent("resetRoomLikeDarkSouls");
            continue;
        }
        DeregisterInteractable(talker);
        // Trigger areas hold entries for parts of the talker. They are taken out before he is
        // destroyed, so that no area goes on to call a part that is gone.
        for (const IEventTriggerable* part : GetInterfacesInChildren<IEventTriggerable>(talker->gameObject()))
            for (RoomEventTriggerArea* triggerArea : eventTriggerAreas)
                std::erase_if(triggerArea->events, [&](const auto& entry) { return entry == part; });
        talker->gameObject()->Destroy();
    }
}

void RoomHandler::RestoreReinforcementLayer(const Ref<PrototypeRoomObjectLayer>& layer) {
    // A requirement of 0 or less means no condition. With 3 required, a room encountered twice
    // leaves the layer out.
    int requiredEncounters = layer->numberTimesEncounteredRequired;
    if (requiredEncounters > 0 &&
        GameStatsManager::Instance()->QueryRoomEncountered(area->runtimePrototypeData->GUID) < requiredEncounters)
        return;
    // With a probability of 0.3 a roll of 0.5 drops the layer. At 1 no random number is drawn at
    // all.
    if (layer->probability < 1 && OrvikRandom::GenerationRandomValue() > layer->probability) return;
    if (!layer->placedObjects.empty()) remainingReinforcementLayers.push_back(layer);
}

void RoomHandler::PlaceAgain(std::span<const Ref<PrototypePlacedObjectData>> objects,
                             std::span<const Vector2> positions) {
    // The two spans run in parallel, so positions needs at least as many entries as objects. The
    // chance is rolled again here: at 0.25 a roll of 0.6 leaves the object out.
    for (size_t i = 0; i < objects.size(); ++i) {
        const PrototypePlacedObjectData& data = *objects[i];
        if (data.spawnChance < 1 && OrvikRandom::GenerationRandomValue() > data.spawnChance) continue;
        GameObject* made = MakeActor(data, ToIntVector2(positions[i], VectorConversions::Round));
        if (made) SetUpAgain(data, made);
    }
}

// The sources are tried in turn, and a later one that applies determines what is returned. Null
// means that nothing was made, and PlaceAgain then skips the set-up.
GameObject* RoomHandler::MakeActor(const PrototypePlacedObjectData& data, IntVector2 cell) {
    GameObject* made = nullptr;
    if (data.placeableContents) made = data.placeableContents->InstantiateObject(this, cell, true, false);
    if (DungeonPlaceableBehaviour* behaviour = data.nonenemyBehaviour) {
        bool isTeacher = GameManager::Instance()->InTutorial && behaviour->GetComponent<TalkDoerLite>();
        made =
            isTeacher ? behaviour->InstantiateObject(this, cell) : behaviour->InstantiateObjectOnlyActors(this, cell);
    }
    if (!data.enemyBehaviourGuid.empty())
        if (AIActor* enemy = EnemyDatabase::GetOrLoadByGuid(data.enemyBehaviourGuid))
            made = enemy->InstantiateObjectOnlyActors(this, cell);
    return made;
}

void RoomHandler::SetUpAgain(const PrototypePlacedObjectData& data, GameObject* made) {
    PlacedThing::NameLikeFirst(data, *made);
    if (AIActor* enemy = made->GetComponent<AIActor>()) {
        if (enemy->healthHaver() && enemy->healthHaver()->IsBoss()) enemy->HasDonePlayerEnterCheck = true;
        // This one is removed before it enters any list or trigger area, so nothing has to be
        // unregistered.
        if (enemy->EnemyGuid == GlobalEnemyGuids::GraspMaster) {
            made->Destroy();
            return;
        }
    }
    Transform* transform = made->transform();
    // The prototype stores the offset in pixels. It is converted to world units and added to the
    // position the object got from its cell.
    Vector2 offset = PhysicsEngine::PixelToUnit(IntVector2(data.xMPxOffset, data.yMPxOffset));
    transform->SetPosition(transform->Position() + Vector3(offset));
    for (IPlayerInteractable* thing : GetInterfacesInChildren<IPlayerInteractable>(made))
        m_interactableObjects.push_back(thing);
    HandleFields(&data, made);
    transform->SetParent(hierarchyParent);
    // Ids without an area in this room's map are passed over.
    for (int id : data.linkedTriggerAreaIDs)
        if (const Ref<RoomEventTriggerArea>* triggerArea = eventTriggerMap.Find(id))
            (*triggerArea)->AddGameObject(made);
    // An index of -1 means no path. Any other must lie within the prototype's list of paths.
    if (auto* mover = data.assignedPathIDx != -1 ? made->GetComponent<PathMover>() : nullptr) {
        mover->Path = area->runtimePrototypeData->paths.at(data.assignedPathIDx);
        mover->PathStartNode = data.assignedPathStartNode;
        mover->RoomHandler = this;
    }
}

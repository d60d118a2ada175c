#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikRandom.h"
#include "core/Vector3Extensions.h"
#include "dungeon/ChanceOfPlace.h"
#include "dungeon/Dungeon.h"
#include "dungeon/PlacedThing.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/prototypes/SerializedPath.h"
#include "dungeon/rooms/RoomEventTriggerArea.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "engine/scene/Members.h"
#include "items/IPlayerInteractable.h"
#include "net/GameNetPortal.h"
#include "net/MonsterEvent.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"
#include "run/WhoPlays.h"
#include "world/breakables/SurfaceDecorator.h"
#include "world/carts/PathMover.h"
#include "world/traps/ConveyorBelt.h"
#include "world/traps/ForgeHammerController.h"

using namespace GameObjectExtensions;

static DungeonData& Grid() { return *GameManager::Instance()->Dungeon()->data; }

// --- Objects of a layer ---

static void ShufflePositions(std::vector<Vector2>& positions) {
    for (int i = static_cast<int>(positions.size()) - 1; i > 0; --i)
        std::swap(positions[i], positions[OrvikRandom::GenerationRandomRange(0, i + 1)]);
}

static bool IsChosen(const PrototypePlacedObjectData& data) {
    return (data.spawnChance >= 1 || OrvikRandom::GenerationRandomValue() <= data.spawnChance) &&
           DungeonPrerequisite::CheckConditionsFulfilled(data.instancePrerequisites);
}

static void Reinitialize(GameObject* object) {
    if (auto* body = object->GetComponentInChildren<SpeculativeRigidbody>()) body->Reinitialize();
}

std::vector<GameObject*> RoomHandler::PlaceObjectsFromLayer(const LayerPlacement& placement) {
    std::vector<Vector2> positions(placement.positions.begin(), placement.positions.end());
    if (placement.shuffleSpawns) ShufflePositions(positions);
    Ref<PrototypeRoomObjectLayer> layer = const_cast<PrototypeRoomObjectLayer*>(placement.sourceLayer);
    ObjectsByPlacement readyObjects;
    if (const ObjectsByPlacement* known = m_preloadedReinforcementLayerData.Find(layer)) readyObjects = *known;

    std::vector<GameObject*> made;
    size_t first = std::max(placement.specifyObjectIndex, 0), end = placement.objects.size();
    if (placement.specifyObjectCount >= 0) end = std::min(end, first + placement.specifyObjectCount);
    for (size_t i = first; i < end; ++i) {
        const PrototypePlacedObjectData& data = *placement.objects[i];
        const Ref<GameObject>* ready = readyObjects.Find(placement.objects[i]);
        if (ready ? !*ready : !IsChosen(data)) continue;
        if (i >= positions.size()) {
            Log::Message("i > modifiedPlacedObjectPositions.Count, this is very bad!");
            break;
        }
        IntVector2 cell = ToIntVector2(positions[i], VectorConversions::Round);
        PlacedObject placed = ready ? WakeObject(data, *ready) : MakeObject(data, cell);
        if (!placed.object) continue;
        made.push_back(placed.object);
        SetUpObject(placed, data, placement, static_cast<int>(i));
        if (!ready) {
            HandleFields(&data, placed.object);
            placed.object->transform()->SetParent(hierarchyParent);
        }
        LinkObject(data, placed.object);
    }
    if (layer) m_preloadedReinforcementLayerData.Remove(layer);
    return made;
}

// Who doesn't fall in, but is there at once.
static const MonsterEvent<> s_standsThere("StandsInRoom", &MonsterStateNbe::Wake);

void RoomHandler::SetUpObject(PlacedObject& placed, const PrototypePlacedObjectData& data,
                              const LayerPlacement& placement, int index) {
    GameObject* object = placed.object;
    AIActor* enemy = object->GetComponent<AIActor>();
    if (enemy) SetUpEnemy(*enemy, placed, placement);
    if (placement.randomizeSpawns > 0) MoveToRandomCell(placed, placement.randomizeSpawns);
    if (placement.spawnPoofs && enemy) {
        constexpr float kDelayBetween = 0.25f;
        bool isWholeWave = placement.sourceLayer && placement.specifyObjectIndex == -1;
        enemy->HandleReinforcementFallIntoRoom(isWholeWave ? index * kDelayBetween : 0);
    } else if (enemy) {
        s_standsThere.Tell(enemy);
    }
    if (data.xMPxOffset != 0 || data.yMPxOffset != 0) {
        Transform* transform = object->transform();
        transform->SetPosition(transform->Position() + Vector3(data.xMPxOffset, data.yMPxOffset, 0) / 16.0f);
        Reinitialize(object);
    }
    for (int x = 0; x < placed.size.x; ++x)
        for (int y = 0; y < placed.size.y; ++y)
            if (CellData* below = Grid()[area->basePosition + placed.cell + IntVector2(x, y)])
                below->isOccupied = !placed.isPassable;
    for (IPlayerInteractable* interactable : GetInterfacesInChildren<IPlayerInteractable>(object))
        m_interactableObjects.push_back(interactable);
    if (auto* surface = object->GetComponent<SurfaceDecorator>()) surface->Decorate(this);
}

void RoomHandler::SetUpEnemy(AIActor& enemy, PlacedObject& placed, const LayerPlacement& placement) {
    const HealthHaver* health = enemy.healthHaver();
    if (placement.suppressPlayerChecks || (health && health->IsBoss())) enemy.HasDonePlayerEnterCheck = true;
    if (placement.disableDrops) enemy.CanDropCurrency = enemy.CanDropItems = false;
    enemy.SetPlacedPosition(placed.cell + area->basePosition);
    if (SpeculativeRigidbody* body = enemy.specRigidbody()) {
        body->Initialize();
        placed.size = enemy.Clearance();
    }
}

// --- One object ---

// It was made before and waits switched off.
RoomHandler::PlacedObject RoomHandler::WakeObject(const PrototypePlacedObjectData& data, GameObject* object) {
    const AIActor* enemy = object->GetComponent<AIActor>();
    IntVector2 place =
        enemy ? enemy->PlacedPosition() : ToIntVector2(XY(object->transform()->Position()), VectorConversions::Round);
    PlacedObject placed{object, place - area->basePosition};
    object->SetActive(true);
    if (const DungeonPlaceable* table = data.placeableContents) {
        placed.size = {table->width, table->height};
        placed.isPassable = table->isPassable;
    }
    const DungeonPlaceableBehaviour* original = data.nonenemyBehaviour;
    if (!data.enemyBehaviourGuid.empty())
        if (const AIActor* known = EnemyDatabase::GetOrLoadByGuid(data.enemyBehaviourGuid)) original = known;
    if (original) {
        placed.size = {original->placeableWidth, original->placeableHeight};
        placed.isPassable = original->isPassable;
    }
    ForceConfigure(object);
    return placed;
}

// Some things only the host makes, who may come back as the guest: what he draws for them changes no other thing.
RoomHandler::PlacedObject RoomHandler::MakeObject(const PrototypePlacedObjectData& data, IntVector2 cell) {
    std::optional<ChanceOfPlace> chance;
    if (GameNetPortal::IsMultiplayerMode())
        chance.emplace(Format("thing at {0}", (area->basePosition + cell).ToString()), ChanceOnline::Shared);
    PlacedObject placed{nullptr, cell};
    if (DungeonPlaceable* table = data.placeableContents) {
        placed.size = {table->width, table->height};
        placed.isPassable = table->isPassable;
        placed.object = table->InstantiateObject(this, cell, false, false);
    }
    auto make = [&](DungeonPlaceableBehaviour& original, int path, int startNode) {
        placed.size = {original.placeableWidth, original.placeableHeight};
        placed.isPassable = original.isPassable;
        placed.object = original.InstantiateObject(this, cell, false, path, startNode);
    };
    if (data.nonenemyBehaviour) {
        make(*data.nonenemyBehaviour, data.assignedPathIDx, data.assignedPathStartNode);
        auto* behaviour = placed.object ? placed.object->GetComponent<DungeonPlaceableBehaviour>() : nullptr;
        if (behaviour) behaviour->SetPlacedPosition(cell + area->basePosition);
    }
    if (!data.enemyBehaviourGuid.empty()) {
        AIActor* enemy = EnemyDatabase::GetOrLoadByGuid(data.enemyBehaviourGuid);
        if (!enemy) {
            Log::Message("{0}|{1}", data.enemyBehaviourGuid, area->PrototypeRoomName);
            return {};
        }
        make(*enemy, -1, -1);
    }
    if (placed.object) PlacedThing::NoteFirst(data, *placed.object);
    return placed;
}

void RoomHandler::MoveToRandomCell(const PlacedObject& placed, int reach) {
    constexpr float kMinSqrDistanceToPlayer = 8;
    const std::vector<PlayerController*> players = PlayersHere();
    if (players.empty()) return;
    const AIActor* enemy = placed.object->GetComponent<AIActor>();
    IntVector2 place = placed.cell + area->basePosition;
    auto isGood = [&](IntVector2 cell) {
        const CellData* below = Grid()[cell + IntVector2::Down()];
        if ((below && below->isExitCell) || std::abs(cell.x - place.x) > reach || std::abs(cell.y - place.y) > reach)
            return false;
        Vector2 center = cell.ToVector2() + placed.size.ToVector2() * 0.5f;
        const auto isNear = [center](const PlayerController* player) {
            return SqrDistance(center, player->CenterPosition()) <= kMinSqrDistanceToPlayer;
        };
        if (std::ranges::any_of(players, isNear)) return false;
        for (int x = cell.x; x < cell.x + placed.size.x; ++x) {
            for (int y = cell.y; y < cell.y + placed.size.y; ++y) {
                const CellData* covered = Grid().GetCellSafe(x, y);
                if (!covered || Grid().isTopWall(x, y) || !covered->isGridConnected) return false;
            }
        }
        return true;
    };
    CellTypes passable = enemy ? enemy->PathableTiles : CellTypes::FLOOR;
    std::optional<IntVector2> cell = GetRandomAvailableCell(placed.size, passable, false, isGood);
    if (!cell) return;
    Transform* transform = placed.object->transform();
    transform->SetPosition(transform->Position() + (*cell - place).ToVector3());
    Reinitialize(placed.object);
}

void RoomHandler::LinkObject(const PrototypePlacedObjectData& data, GameObject* object) {
    for (int id : data.linkedTriggerAreaIDs)
        if (const Ref<RoomEventTriggerArea>* trigger = eventTriggerMap.Find(id)) (*trigger)->AddGameObject(object);
    auto* mover = data.assignedPathIDx == -1 ? nullptr : object->GetComponent<PathMover>();
    if (!mover) return;
    const auto& paths = area->prototypeRoom() ? area->prototypeRoom()->paths : area->runtimePrototypeData->paths;
    if (data.assignedPathIDx < 0 || data.assignedPathIDx >= std::ssize(paths)) return;
    mover->Path = paths[data.assignedPathIDx];
    mover->RoomHandler = this;
    mover->PathStartNode = data.assignedPathStartNode;
}

// The first component that knows any of the fields gets them all.
void RoomHandler::HandleFields(const PrototypePlacedObjectData* objectData, GameObject* instantiated) {
    if (!objectData->nonenemyBehaviour && objectData->enemyBehaviourGuid.empty()) return;
    for (IHasZavirConfigurables* configurable : GetInterfaces<IHasZavirConfigurables>(instantiated)) {
        auto* component = dynamic_cast<Component*>(configurable);
        bool isSet = false;
        for (const PrototypePlacedObjectFieldData& field : objectData->fieldData) {
            DataMember member = DataMember::Find(component->GetClass(), field.fieldName);
            if (!member) continue;
            bool isBool = field.fieldType == PrototypePlacedObjectFieldData::FieldType::BOOL;
            if (isBool)
                member.Set(component, field.boolValue);
            else if (&member.Type() == &FieldTypeOf<int>)
                member.Set(component, static_cast<int>(field.floatValue));
            else
                member.Set(component, field.floatValue);
            isSet = true;
        }
        if (auto* belt = As<ConveyorBelt>(component)) belt->PostFieldConfiguration(this);
        if (isSet) return;
    }
}

// --- Waves: what waits, and what stands there from the beginning ---

static bool NonenemyPlaceableBehaviorIsEnemylike(DungeonPlaceableBehaviour* behaviour) {
    return As<ForgeHammerController>(behaviour);
}

static bool IsEnemylike(const PrototypePlacedObjectData& data) {
    const DungeonPlaceable* table = data.placeableContents;
    return (table && (table->ContainsEnemy() || table->ContainsEnemylikeObjectForReinforcement())) ||
           (data.nonenemyBehaviour && NonenemyPlaceableBehaviorIsEnemylike(data.nonenemyBehaviour)) ||
           !data.enemyBehaviourGuid.empty();
}

static Ref<PrototypeRoomObjectLayer> EmptyCopy(const PrototypeRoomObjectLayer& source, bool isReinforcement) {
    auto copy = New<PrototypeRoomObjectLayer>();
    copy->layerIsReinforcementLayer = isReinforcement;
    copy->shuffle = source.shuffle;
    copy->randomize = source.randomize;
    copy->suppressPlayerChecks = source.suppressPlayerChecks;
    copy->delayTime = source.delayTime;
    copy->reinforcementTriggerCondition = source.reinforcementTriggerCondition;
    copy->probability = source.probability;
    copy->numberTimesEncounteredRequired = source.numberTimesEncounteredRequired;
    return copy;
}

void RoomHandler::CleanupPrototypeRoomLayers() {
    PrototypeDungeonRoom* prototype = area->prototypeRoom();
    std::vector<Ref<PrototypeRoomObjectLayer>>& layers = prototype->runtimeAdditionalObjectLayers.emplace();
    for (PrototypeRoomObjectLayer* source : prototype->additionalObjectLayers) {
        if (!source->layerIsReinforcementLayer) {
            layers.push_back(source);
            continue;
        }
        Ref<PrototypeRoomObjectLayer> enemies = EmptyCopy(*source, true), others = EmptyCopy(*source, false);
        for (size_t i = 0; i < source->placedObjects.size() && i < source->placedObjectBasePositions.size(); ++i) {
            const PrototypePlacedObjectData& data = *source->placedObjects[i];
            bool isEnemy = IsEnemylike(data);
            if (!isEnemy && !data.placeableContents && !data.nonenemyBehaviour) continue;
            PrototypeRoomObjectLayer& layer = isEnemy ? *enemies : *others;
            layer.placedObjects.push_back(source->placedObjects[i]);
            layer.placedObjectBasePositions.push_back(source->placedObjectBasePositions[i]);
        }
        if (others->placedObjects.empty()) {
            layers.push_back(source);
            continue;
        }
        if (!enemies->placedObjects.empty()) layers.push_back(enemies);
        layers.push_back(others);
    }
}

void RoomHandler::RegisterExternalReinforcementLayer(PrototypeDungeonRoom* source, int layerIndex) {
    auto layerOf = [layerIndex](const PrototypeDungeonRoom* room) -> PrototypeRoomObjectLayer* {
        if (!room || !room->runtimeAdditionalObjectLayers) return nullptr;
        const auto& layers = *room->runtimeAdditionalObjectLayers;
        return layerIndex >= 0 && layerIndex < std::ssize(layers) ? layers[layerIndex].Get() : nullptr;
    };
    const PrototypeRoomObjectLayer* wanted = layerOf(source);
    PrototypeRoomObjectLayer* own = layerOf(area->prototypeRoom());
    if (wanted && !wanted->placedObjects.empty() && own) remainingReinforcementLayers.push_back(own);
}

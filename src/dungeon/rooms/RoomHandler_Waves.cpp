/*
 * Brings the later waves of a room into play and makes their objects ahead of time. Layers wait in
 * remainingReinforcementLayers; an event, a timer or the host's message to a joining peer picks
 * one there, and TriggerReinforcementLayer takes it out and has its objects placed. An index into
 * that list holds only until the next removal, so code that waits or loops keeps the layer itself
 * and looks its index up right before use. While the floor loads, PreLoadReinforcements makes the
 * objects, inactive, and files them by layer and placed object.
 */
#include "actors/AIActor.h"
#include "actors/HealthHaver.h"
#include "core/Listen.h"
#include "core/OrvikRandom.h"
#include "core/OrvikTime.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonPlaceableBehaviour.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/prototypes/DungeonPlaceable.h"
#include "dungeon/prototypes/PrototypePlacedObjectData.h"
#include "dungeon/prototypes/PrototypeRoomObjectLayer.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimePrototypeRoomData.h"
#include "net/GameNetPortal.h"
#include "net/NetLevelSyncProcess.h"
#include "net/WorldEvent.h"
#include "run/DungeonFloorMusicController.h"
#include "run/EnemyDatabase.h"
#include "run/GameManager.h"

// --- In online co-op one level leaves out half of some enemies ---

bool RoomHandler::IsNetRatRoom() {
    return GameNetPortal::IsMultiplayerMode() && GameManager::CurrentLevelName == "ss_redudizaruzivu";
}

bool RoomHandler::IsRatRoomEnemy(std::string_view enemyGuid) {
    return enemyGuid == "14ea47ff46b54bb4a98f91ffcffb656d" || enemyGuid == "be0683affb0e41bbb699cb7125fdded6" ||
           enemyGuid == "249db525a9464e5282d02162c88e0357";
}

// The index is that in the whole layer, not among the matching enemies: of four matching ones at 0
// to 3, those at 1 and 3 stay out. Loading and triggering both ask here with the unfiltered index,
// so they agree on who comes.
bool RoomHandler::IsLeftOut(const PrototypeRoomObjectLayer& layer, size_t index) {
    return IsNetRatRoom() && index % 2 == 1 && IsRatRoomEnemy(layer.placedObjects[index]->enemyBehaviourGuid);
}

// --- Bringing them in ---

bool RoomHandler::TriggerReinforcementLayer(int index, bool removeLayer, bool disableDrops, int specifyObjectIndex,
                                            int specifyObjectCount, bool instant) {
    // This also covers an empty list, so TriggerNextReinforcementLayer may pass 0 without looking.
    if (index < 0 || index >= std::ssize(remainingReinforcementLayers)) return false;
    // Holds the layer through the erase below, after which the same index means the layer that
    // followed.
    const Ref<PrototypeRoomObjectLayer> layer = remainingReinforcementLayers[index];
    if (removeLayer) remainingReinforcementLayers.erase(remainingReinforcementLayers.begin() + index);
    const int countBefore = GetActiveEnemiesCount(ActiveEnemyType::All);

    std::vector<Ref<PrototypePlacedObjectData>> objects;
    std::vector<Vector2> positions;
    // An object and its position are left out together, so the two lists stay paired. There may be
    // fewer positions than objects; those at the end then go without one.
    for (size_t i = 0; i < layer->placedObjects.size(); ++i) {
        if (IsLeftOut(*layer, i)) continue;
        objects.push_back(layer->placedObjects[i]);
        if (i < layer->placedObjectBasePositions.size()) positions.push_back(layer->placedObjectBasePositions[i]);
    }
    if (IsNetRatRoom())
        Log::Message("[触发增员部队] 原数量:{0}  减少后数量:{1}", layer->placedObjects.size(), objects.size());
    PlaceObjectsFromLayer({.objects = objects,
                           .positions = positions,
                           .sourceLayer = layer,
                           .spawnPoofs = !instant,
                           .shuffleSpawns = layer->shuffle,
                           .randomizeSpawns = layer->randomize,
                           .suppressPlayerChecks = layer->suppressPlayerChecks,
                           .disableDrops = disableDrops,
                           .specifyObjectIndex = specifyObjectIndex,
                           .specifyObjectCount = specifyObjectCount});
    const int countAfter = GetActiveEnemiesCount(ActiveEnemyType::All);

    using enum DungeonFloorMusicControllerDungeonMusicState;
    DungeonFloorMusicController* music = GameManager::Instance()->DungeonMusicController();
    // Music that already plays an active side, or is overridden, is left as it is.
    if (music && music->CurrentState() != ACTIVE_SIDE_A && music->CurrentState() != ACTIVE_SIDE_B &&
        !music->MusicOverridden())
        music->NotifyRoomSuddenlyHasEnemies(this);
    ResetEnemyHPPercentage();
    // True only if the number of active enemies grew. A layer of mere objects gives false, though
    // it was placed.
    return countBefore < countAfter;
}

// All of a layer, which is gone then.
bool RoomHandler::TriggerWholeLayer(int index, bool instant) {
    return TriggerReinforcementLayer(index, true, false, -1, -1, instant);
}

// Brings the first match only, so three layers with the same condition need three calls, in the
// order of the list. False means that none was found or that the one found added no active enemy.
bool RoomHandler::TriggerReinforcementLayersOnEvent(RoomEventTriggerCondition condition, bool instant) {
    auto layer = std::ranges::find_if(remainingReinforcementLayers, [&](const PrototypeRoomObjectLayer* candidate) {
        return candidate->reinforcementTriggerCondition == condition;
    });
    if (layer == remainingReinforcementLayers.end()) return false;
    return TriggerWholeLayer(static_cast<int>(layer - remainingReinforcementLayers.begin()), instant);
}

void RoomHandler::TriggerNextReinforcementLayer() { TriggerWholeLayer(0, false); }

bool RoomHandler::SpawnSequentialReinforcementWaves() {
    // A shrine drives the waves of its room itself.
    bool isShrineRoom = std::ranges::any_of(remainingReinforcementLayers, [](const PrototypeRoomObjectLayer* layer) {
        return layer->reinforcementTriggerCondition == RoomEventTriggerCondition::SHRINE_WAVE_A;
    });
    return !isShrineRoom &&
           TriggerReinforcementLayersOnEvent(RoomEventTriggerCondition::SEQUENTIAL_WAVE_TRIGGER, false);
}

// When nobody is left to fight, the next one doesn't wait for its time, so that the fight is still the same.
bool RoomHandler::BringTimedWaveNow() {
    // The count is above zero while a HandleTimedReinforcementLayer waits; with no countdown
    // running, nothing is brought early. The routine whose layer is taken here finds it gone from
    // the list and doesn't bring it again.
    return m_numberOfTimedWavesOnDeck > 0 && GameManager::Instance()->IsAnyPlayerInRoom(this) &&
           TriggerReinforcementLayersOnEvent(RoomEventTriggerCondition::TIMER, false);
}

// The game runs it, so the room may be gone with its floor before it ends.
Routine RoomHandler::HandleTimedReinforcementLayer(Ref<PrototypeRoomObjectLayer> layer) {
    // Lives as long as the routine, so the members stay valid after each co_await. The layer is
    // taken by value for the same reason.
    const Ref<RoomHandler> heldRoom = this;
    GameManager* game = GameManager::Instance();
    ++m_numberOfTimedWavesOnDeck;
    co_await NextFrame();
    const auto isWaiting = [&] { return std::ranges::count(remainingReinforcementLayers, layer) > 0; };
    float elapsed = 0;
    // Whichever comes first ends the wait: the time, another trigger taking the layer, the last
    // player leaving or the last enemy that counts falling. With a delay of 10 seconds and the
    // last such enemy gone after 4, the wave comes after about 4.
    while (elapsed < layer->delayTime && isWaiting() && game->IsAnyPlayerInRoom(this) &&
           HasActiveEnemies(ActiveEnemyType::RoomClear)) {
        elapsed += OrvikTime::DeltaTime();
        co_await NextFrame();
    }
    // Lowered before the early return, so that a wave given up isn't counted on, and before the
    // check for the end, which needs zero.
    --m_numberOfTimedWavesOnDeck;
    // With nobody there the layer stays in the list, unplaced.
    if (!game->IsAnyPlayerInRoom(this)) co_return;
    // Searched anew, since layers before it may have left the list during the wait.
    auto entry = std::ranges::find(remainingReinforcementLayers, layer);
    if (entry != remainingReinforcementLayers.end())
        TriggerWholeLayer(static_cast<int>(entry - remainingReinforcementLayers.begin()), false);
    // Another player's coming may have brought the wave before, and the room has waited for nobody.
    const bool isOver = m_numberOfTimedWavesOnDeck == 0 && !HasActiveEnemies(ActiveEnemyType::RoomClear);
    // If the wave added nobody who counts, no further death would end the fight, so it is ended
    // here. With two countdowns running, the first to finish still sees a count of 1 and leaves
    // this to the second.
    if (isOver && !GameNetPortal::IsViceClient()) HandleLastEnemyGone();
}

// They don't come by themselves.
static bool WaitsForCall(const PrototypeRoomObjectLayer* layer) {
    using enum RoomEventTriggerCondition;
    const RoomEventTriggerCondition condition = layer->reinforcementTriggerCondition;
    // A range over the enum: whatever is declared between these two counts as well, so the order
    // of its values matters here.
    return condition >= SHRINE_WAVE_A && condition <= ENEMY_BEHAVIOR;
}

void RoomHandler::GoOnAsWon() {
    if (EverHadEnemies) {
        // The layers that would come by themselves are dropped and the reward is marked as given
        // before OnEnemiesCleared runs. A room that never had enemies keeps both as they were.
        std::erase_if(remainingReinforcementLayers,
                      [](const PrototypeRoomObjectLayer* layer) { return !WaitsForCall(layer); });
        m_hasGivenReward = true;
    }
    OnEnemiesCleared();
    GameManager::BroadcastRoomFsmEvent("roomCleared", this);  // whoever stands there and waits for it
}

// --- Whoever joins in the midst of a fight ---

// Of a fight that goes on, those that have come already: whoever joins then may have to lead it to its end as the host.
// What isn't an enemy comes with them for each peer.
static const WorldEvent<std::string, std::vector<int>> s_wavesThatCame(
    "WavesThatCame", EventPath::FromHost, [](const std::string& netGuid, const std::vector<int>& waves) {
        RoomHandler* room = GameManager::GetRoomForNetID(netGuid);
        if (!room || !room->area->runtimePrototypeData) return;
        const auto& layers = room->area->runtimePrototypeData->additionalObjectLayers;
        // The numbers index additionalObjectLayers, not the waiting list, which shrinks as waves
        // come. For waves 0 and 2 of three waiting layers, the first leaves from index 0, and
        // layer 2 is then found at index 1.
        for (const int wave : waves) {
            if (wave < 0 || wave >= std::ssize(layers)) continue;
            const auto& waiting = room->remainingReinforcementLayers;
            const auto found = std::ranges::find(waiting, layers[wave]);
            // A wave that has already come here is no longer waiting, so hearing of it twice
            // places nothing twice.
            if (found != waiting.end())
                room->TriggerReinforcementLayer(static_cast<int>(found - waiting.begin()), true, false, -1, -1, true);
        }
    });

static void TellWaves(uint64_t clientId) {
    GameManager* game = GameManager::Instance();
    if (!game->Dungeon()) return;
    for (const Ref<RoomHandler>& room : game->Dungeon()->data->rooms) {
        if (!room->area->runtimePrototypeData || !game->IsAnyPlayerInRoom(room)) continue;
        const auto& layers = room->area->runtimePrototypeData->additionalObjectLayers;
        std::vector<int> waves;
        // A reinforcement layer counts as come once it has left the waiting list. Other layers are
        // passed over, since their absence there says nothing of a wave.
        for (size_t i = 0; i < layers.size(); ++i)
            if (layers[i]->layerIsReinforcementLayer &&
                !std::ranges::count(room->remainingReinforcementLayers, layers[i]))
                waves.push_back(static_cast<int>(i));
        if (!waves.empty()) s_wavesThatCame.TellOnly(clientId, room->NetGuid, waves);
    }
}
LISTEN(NetLevelSyncProcess::OnFloorTold, &TellWaves);

// Counts every placed object of the layer, enemy or not, including those IsLeftOut would drop. An
// index out of range gives 0.
int RoomHandler::GetEnemiesInReinforcementLayer(int index) const {
    if (index < 0 || index >= std::ssize(remainingReinforcementLayers)) return 0;
    return static_cast<int>(remainingReinforcementLayers[index]->placedObjects.size());
}

// --- Making their objects while the floor loads ---

void RoomHandler::PreLoadReinforcements() {
    if (!area->runtimePrototypeData) return;
    for (const Ref<PrototypeRoomObjectLayer>& layer : area->runtimePrototypeData->additionalObjectLayers) {
        if (!layer->layerIsReinforcementLayer) continue;
        // A copy, so the shuffle leaves the layer's own positions untouched.
        std::vector<Vector2> positions = layer->placedObjectBasePositions;
        if (layer->shuffle)
            for (int i = static_cast<int>(positions.size()) - 1; i > 0; --i)
                std::swap(positions[i], positions[OrvikRandom::GenerationRandomRange(0, i + 1)]);
        // Asked only after the shuffle, so its random draws are made whether or not the layer
        // still waits.
        if (std::ranges::find(remainingReinforcementLayers, layer) == remainingReinforcementLayers.end()) continue;
        for (size_t i = 0; i < std::min(layer->placedObjects.size(), positions.size()); ++i) {
            if (IsLeftOut(*layer, i)) continue;
            const Ref<PrototypePlacedObjectData>& data = layer->placedObjects[i];
            GameObject* made = PreloadReinforcementObject(data, ToIntVector2(positions[i], VectorConversions::Round),
                                                          layer->suppressPlayerChecks);
            // The host makes the enemies; if he leaves, this peer makes them when they come.
            if (GameNetPortal::IsViceClient() && !data->enemyBehaviourGuid.empty()) continue;
            // Null is stored too, for an object that lost its spawn chance or whose prerequisites
            // failed.
            m_preloadedReinforcementLayerData[layer][data] = made;
        }
    }
}

GameObject* RoomHandler::PreloadReinforcementObject(const PrototypePlacedObjectData* objectData, IntVector2 pos,
                                                    bool suppressPlayerChecks) {
    // A chance of 0.25 lets a draw of 0.1 pass and turns 0.4 away; from 1 upwards nothing is
    // drawn. The draw precedes the prerequisites, so they don't change how many draws are made.
    if (objectData->spawnChance < 1 && OrvikRandom::GenerationRandomValue() > objectData->spawnChance) return nullptr;
    if (!DungeonPrerequisite::CheckConditionsFulfilled(objectData->instancePrerequisites)) return nullptr;

    // pos counts from the room's corner, cell from the floor's: with the corner at (40, 20), pos
    // (3, 5) is cell (43, 25). InstantiateObject takes the first, SetPlacedPosition the second.
    const IntVector2 cell = pos + area->basePosition;
    GameObject* made = nullptr;
    if (objectData->placeableContents) made = objectData->placeableContents->InstantiateObject(this, pos, false, true);
    if (objectData->nonenemyBehaviour) {
        made = objectData->nonenemyBehaviour->InstantiateObject(this, pos, true);
        if (auto* behaviour = made ? made->GetComponent<DungeonPlaceableBehaviour>() : nullptr)
            behaviour->SetPlacedPosition(cell);
    }
    if (!objectData->enemyBehaviourGuid.empty())
        if (AIActor* enemy = EnemyDatabase::GetOrLoadByGuid(objectData->enemyBehaviourGuid))
            made = enemy->InstantiateObject(this, pos, true);
    if (!made) return nullptr;

    // Asked of the made object and not of the guid, so an actor that came from placeableContents
    // is set up as well.
    if (auto* enemy = made->GetComponent<AIActor>()) {
        enemy->IsInReinforcementLayer = true;
        if (suppressPlayerChecks || (enemy->healthHaver() && enemy->healthHaver()->IsBoss()))
            enemy->HasDonePlayerEnterCheck = true;
        enemy->SetPlacedPosition(cell);
    }
    HandleFields(objectData, made);
    made->transform()->SetParent(hierarchyParent);
    made->SetActive(false);
    return made;
}

/*
 * Lights the floor room by room. GenerateLights walks the rooms and hands those whose material
 * uses lighting to a short-lived RoomLights, which gathers places, thins them out, adds lights for
 * pits and passages and creates the objects. What was hung is noted in the visual data of the
 * cells, where ReplicateLighting can later pick it up to copy a light to another cell. Places are
 * relative to the room until Hang adds the room's base position. PostprocessLightPositions fills
 * dark spots while the places are still being gathered.
 */
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "dungeon/cells/CellArea.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/rooms/RoomHandler.h"
#include "dungeon/rooms/RuntimeExitDefinition.h"
#include "dungeon/rooms/RuntimeRoomExitData.h"
#include "dungeon/tiles/DungeonMaterial.h"
#include "dungeon/tiles/StampData.h"
#include "engine/gfx/Light.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/RunFloor.h"
#include "view/lights/SceneLightManager.h"
#include "view/lights/ShadowSystem.h"

using Category = PrototypeDungeonRoomRoomCategory;

static Dungeon& Floor() { return *GameManager::Instance()->Dungeon(); }

Routine DungeonData::GenerateLights(TilemapDecoSettings decoSettings) {
    constexpr size_t kRoomsPerFrame = 5;
    Ref<Transform> parent = GameObject::Create("_Lights")->transform();
    for (size_t i = 0; i < rooms.size(); ++i) {
        GenerateLightsForRoom(decoSettings, rooms[i], parent, LightGenerationStyle::STANDARD);
        // Waits after the rooms with index 4, 9, 14 and so on, so creating the lights of a large
        // floor is spread over several frames.
        if (i % kRoomsPerFrame == kRoomsPerFrame - 1) co_await NextFrame();
    }
}

namespace {
// Chooses the places of one room's lights, then hangs them up.
class RoomLights {
public:
    RoomLights(DungeonData& data, const TilemapDecoSettings& deco, RoomHandler& room, Transform* parent,
               DungeonDataLightGenerationStyle style)
        : m_data(data), m_deco(deco), m_room(room), m_parent(parent), m_style(style) {}

    void Place() {
        // The order matters. Culling must see only the gathered places, so pit lights are added
        // after it and are not thinned out, and they are chosen with the remaining places in view.
        // The count taken in between tells Hang where the wall lights end and the pit lights
        // begin.
        Gather();
        Cull();
        size_t wallCount = m_places.size();
        AddPitLights();
        for (size_t i = 0; i < m_places.size(); ++i)
            Hang(m_places[i], i < wallCount ? Kind::Wall : Kind::Pit, i < m_gatheredCount);
        for (size_t i = 0; i < m_exitPlaces.size(); ++i)
            Hang(m_exitPlaces[i], Kind::Exit, m_places.size() + i < m_gatheredCount);
    }

private:
    enum class Kind { Wall, Pit, Exit };

    // What one place needs of the material's lists.
    struct Choice {
        DungeonMaterial& material;
        int index;
    };

    void Gather() {
        const PrototypeDungeonRoom* prototype = m_room.area->prototypeRoom();
        // Places set by hand are used only when the room has a prototype that does not ask for
        // procedural lighting. A room without a prototype gets neither the extra lights nor those
        // of its exits.
        m_isOptimal = m_room.area->IsProceduralRoom || !prototype || prototype->usesProceduralLighting;
        m_places = m_isOptimal ? m_room.GatherOptimalLightPositions(m_deco) : m_room.GatherManualLightPositions();
        m_gatheredCount = m_places.size();
        if (!prototype) return;
        if (m_isOptimal) m_data.PostprocessLightPositions(m_places, &m_room);
        for (PrototypeRoomExit* exit : m_room.area->instanceUsedExits) AddExitLight(exit);
    }

    // The first of the two rooms lights a long passage.
    void AddExitLight(PrototypeRoomExit* exit) {
        constexpr int kMinLength = 5;
        RuntimeRoomExitData& data = *m_room.area->exitToLocalDataMap[exit];
        const Ref<RuntimeExitDefinition>* found = m_room.exitDefinitionsByExit.Find(&data);
        // Both rooms reach the same definition, so the flag set below keeps the second one from
        // lighting the passage again. Passages shorter than 5 stay dark.
        if (data.TotalExitLength() < kMinLength || !found || (*found)->containsLight) return;
        RuntimeExitDefinition& definition = **found;
        m_exitPlaces.push_back(data.jointedExit ? data.ExitOrigin() - IntVector2::One()
                                                : definition.GetLinearMidpoint(&m_room));
        definition.containsLight = true;
    }

    void Cull() {
        constexpr float kMinInDarkFloors = 0.4f;
        constexpr size_t kMaxUnculled = 4;
        const RunFloor& floor = RunFloor::Current();
        float part = m_deco.lightCullingPercentage;
        if (floor.Has(FloorTrait::Dark)) part = std::max(part, kMinInDarkFloors);
        if (floor.Has(FloorTrait::Maze) && m_room.area->PrototypeLostWoodsRoom &&
            m_room.area->PrototypeRoomName.find("RAT_EMPTY") != std::string::npos) {
            m_places.clear();
            m_exitPlaces.clear();
        }
        // Hand-placed lights are not thinned out by percentage; the clearing above applies to them
        // all the same.
        if (!m_isOptimal || part <= 0) return;
        // Rounded down for each list by itself: with 0.4, 7 places lose 2 and 3 exits lose 1.
        // Small lists may round to nothing: with 0.1, 4 places and 1 exit both give 0, but as 5
        // lights are more than 4, one place is removed after all.
        int count = Mathf::FloorToInt(part * m_places.size()),
            exitCount = Mathf::FloorToInt(part * m_exitPlaces.size());
        if (count == 0 && exitCount == 0 && m_places.size() + m_exitPlaces.size() > kMaxUnculled) count = 1;
        RemoveSome(m_places, count);
        RemoveSome(m_exitPlaces, exitCount);
    }

    static void RemoveSome(std::vector<IntVector2>& places, int count) {
        for (; count > 0 && !places.empty(); --count)
            places.erase(places.begin() + Random::Range(0, static_cast<int>(places.size())));
    }

    void AddPitLights() {
        if (GameManager::Instance()->CurrentLevelOverrideState() != GameManagerLevelOverrideState::NONE) return;
        if (RunFloor::Current().pitLightRange <= 0) return;
        // In rooms lit by hand, pits get their own lights only if the room is a standard one.
        if (!m_isOptimal && !m_room.IsStandardRoom()) return;
        for (IntVector2 place : m_room.GatherPitLighting(m_deco, m_places)) m_places.push_back(place);
    }

    // The wall that the light hangs on; -1 when it stands free.
    DungeonDataDirection FindWall(IntVector2 place) const {
        using enum DungeonDataDirection;
        // The order decides in corners: a place with walls to the north and east counts as hanging
        // on the north wall.
        for (DungeonDataDirection side : {NORTH, EAST, WEST, SOUTH}) {
            const CellData* cell = m_data[place + DungeonData::GetIntVector2FromDirection(side)];
            if (cell && cell->type == CellType::WALL) return side;
        }
        return DungeonDataDirection(-1);
    }

    std::optional<Choice> Choose(int visualType, bool isAtBottom, bool isGathered) const {
        const auto& materials = Floor().roomMaterialDefinitions;
        if (visualType < 0 || visualType >= std::ssize(materials)) visualType = 0;
        DungeonMaterial& material = *materials[visualType];
        if (material.lightPrefabs.elements.empty()) return {};
        int index = 0;
        // Other styles keep index 0, so that all their lights come from the first prefab of the
        // material.
        if (m_style == DungeonDataLightGenerationStyle::STANDARD) material.lightPrefabs.SelectByWeight(index);
        const auto& stamps = material.facewallLightStamps;
        if (stamps.empty()) return Choice{material, index};
        // Stamps and prefabs share one index. When there are fewer stamps than prefabs, the first
        // stamp decides whether the light fits this place; if it does not, its fallback index is
        // used, and the range check below turns an unusable one into 0.
        const LightStampData& stamp = *stamps[index < std::ssize(stamps) ? index : 0];
        if ((isAtBottom && !stamp.CanBeTopWallLight) || (!isGathered && !stamp.CanBeCenterLight))
            index = stamp.FallbackIndex;
        bool isKnown = index >= 0 && index < std::ssize(material.lightPrefabs.elements);
        return Choice{material, isKnown ? index : 0};
    }

    void Hang(IntVector2 local, Kind kind, bool isGathered) {
        using enum DungeonDataDirection;
        IntVector2 place = m_room.area->basePosition + local, above = place + IntVector2::Up();
        DungeonDataDirection wall = FindWall(place);
        int visualType = m_room.RoomVisualSubtype;
        float rise = 0;
        if (PrototypeDungeonRoom* prototype = m_room.area->prototypeRoom()) {
            const PrototypeDungeonRoomCellData* source = prototype->ForceGetCellDataAtPoint(local.x, local.y);
            // A light placed by hand brings its own material index, which replaces that of the
            // room, and an offset in pixels, 16 to a cell: 12 pixels raise it by 0.75.
            if (source && source->containsManuallyPlacedLight) {
                visualType = source->lightStampIndex;
                rise = source->lightPixelsOffsetY / 16.0f;
            }
        }
        std::optional<Choice> choice = Choose(visualType, wall == SOUTH, isGathered);
        if (!choice) return;

        // The object sits in the middle of the cell above the place, and z grows with the row. In
        // a room at (10, 20), the local place (3, 4) becomes (13, 24), so the light goes to (13.5,
        // 25.5), or to (13.5, 24.5) under a north wall.
        Vector3 position(above.x + 0.5f, above.y + 0.5f + rise, m_deco.lightHeight + above.y);
        if (wall == NORTH) position.y -= 1;
        GameObject* light = GameObject::Instantiate(choice->material.lightPrefabs.elements[choice->index].gameObject(),
                                                    position, {}, m_parent);
        bool isCenter = m_isOptimal && !m_deco.lightCookies.empty() && place == m_room.GetCenterCell();
        Tune(*light, kind, isCenter);
        if (wall == NORTH) AddWallCookie(*light, above);
        // The record goes to the cell above as well, moved by the rise in whole cells: a rise of
        // 0.75 counts as one row, 0.25 as none.
        Record(above + IntVector2(0, Mathf::RoundToInt(rise)), light, *choice, wall);
    }

    void Tune(GameObject& object, Kind kind, bool isCenter) const {
        constexpr float kPitIntensity = 0.6f, kExitIntensity = 0.5f, kCenterIntensity = 1.5f, kFullTurn = 6.28f;
        auto* light = object.GetComponentInChildren<Light>();
        // The factors multiply the intensity set in the prefab, and the one for the center comes
        // on top: a pit light in the center ends at 0.6 * 1.5 = 0.9 of it.
        if (light) light->intensity *= kind == Kind::Wall ? 1 : kind == Kind::Pit ? kPitIntensity : kExitIntensity;
        if (m_style != DungeonDataLightGenerationStyle::STANDARD)
            if (auto* colors = object.GetComponentInChildren<SceneLightManager>();
                colors && !colors->validColors.empty())
                colors->validColors.resize(1);
        auto* shadows = object.GetComponentInChildren<ShadowSystem>();
        if (!shadows || !light) return;
        if (kind == Kind::Pit) {
            light->range += RunFloor::Current().pitLightRange;
            shadows->ignoreCustomFloorLight = true;
        }
        if (!isCenter) return;
        shadows->uLightCookie = m_deco.GetRandomLightCookie();
        shadows->uLightCookieAngle = Random::Range(0.0f, kFullTurn);
        light->intensity *= kCenterIntensity;
    }

    // On long walls the light falls on the wall too.
    void AddWallCookie(GameObject& object, IntVector2 above) const {
        constexpr int kReach = 2;
        auto* shadows = object.GetComponentInChildren<ShadowSystem>();
        if (!shadows) return;
        // The five cells from two left to two right of the light must be free of floor. Cells
        // outside the grid count as wall, so they do not prevent the cookie.
        for (int x = -kReach; x <= kReach; ++x)
            if (m_data.GetCellTypeSafe(above + IntVector2(x, 0)) == CellType::FLOOR) return;
        GameObject* original = OrvikResources::Load("Global VFX/Wall_Light_Cookie");
        if (!original) return;
        GameObject* cookie = GameObject::Instantiate(original, object.transform());
        cookie->transform()->SetLocalPosition({});
        shadows->PersonalCookies.push_back(cookie->GetComponentInChildren<Renderer>());
    }

    // For the tile assembler, which decorates the wall with what the light hangs on.
    void Record(IntVector2 position, GameObject* light, const Choice& choice, DungeonDataDirection wall) const {
        CellData* cell = m_data[position];
        if (!cell) return;
        if (RunFloor::Current().Has(FloorTrait::LowLamps))
            if (CellData* below = m_data[position + IntVector2::Down()])
                below->cellVisualData.containsObjectSpaceStamp = true;
        // A list too short for the index gives null, so the cell then records no stamp, while
        // Choose judges by the first stamp in that case.
        auto stampOf = [&choice](const std::vector<Ref<LightStampData>>& stamps) {
            return choice.index < std::ssize(stamps) ? stamps[choice.index] : nullptr;
        };
        CellVisualData& visual = cell->cellVisualData;
        visual.lightObject = light;
        visual.containsLight = true;
        visual.lightDirection = wall;
        visual.facewallLightStampData = stampOf(choice.material.facewallLightStamps);
        visual.sidewallLightStampData = stampOf(choice.material.sidewallLightStamps);
    }

    DungeonData& m_data;
    // Only a reference, which is enough because Place runs to its end without waiting, while the
    // caller's settings are still alive.
    const TilemapDecoSettings& m_deco;
    RoomHandler& m_room;
    Transform* m_parent;
    DungeonDataLightGenerationStyle m_style;

    bool m_isOptimal = false;  // chosen here, not by the room's author
    size_t m_gatheredCount = 0;
    std::vector<IntVector2> m_places;  // relative to the room, as those of its exits
    std::vector<IntVector2> m_exitPlaces;
};
}  // namespace

void DungeonData::GenerateLightsForRoom(const TilemapDecoSettings& decoSettings, RoomHandler* rh,
                                        Transform* lightParent, LightGenerationStyle style) {
    const DungeonMaterial* material = rh->RoomMaterial();
    if (material && material->useLighting) RoomLights(*this, decoSettings, *rh, lightParent, style).Place();
}

void DungeonData::PostprocessLightPositions(std::vector<IntVector2>& positions, RoomHandler* room) {
    // The center is tried first, so a room without lights gets one in its middle. Lights added
    // here count for the cells that follow, which keeps the new ones apart.
    CheckCellNeedsAdditionalLight(positions, room, GetCellSafe(room->GetCenterCell()));
    for (IntVector2 cell : room->roomCells) CheckCellNeedsAdditionalLight(positions, room, GetCellSafe(cell));
}

bool DungeonData::CheckCellNeedsAdditionalLight(std::vector<IntVector2>& positions, RoomHandler* room,
                                                CellData* currentCell) {
    if (!currentCell || currentCell->isExitCell || currentCell->type == CellType::WALL) return false;
    int reach = room->area->IsProceduralRoom ? 20 : 10;
    IntVector2 local = currentCell->position - room->area->basePosition;
    // With a reach of 10, a light at (5, 5) still serves the cell (12, 8), at 7 + 3 = 10 steps.
    // The cell (12, 9) is 11 away and gets a light of its own, unless another one is near enough.
    for (IntVector2 light : positions)
        if (IntVector2::ManhattanDistance(light, local) <= reach) return false;
    positions.push_back(local);
    return true;
}

void DungeonData::ReplicateLighting(CellData* sourceCell, CellData* targetCell) {
    const CellVisualData& source = sourceCell->cellVisualData;
    // The source cell must already have a light object, as its transform is read straight away.
    const Transform* original = source.lightObject->transform();
    Vector2 shift = (targetCell->position - sourceCell->position).ToVector2();
    // The shift in y goes into z too, because Hang puts the row into the depth. A target 3 to the
    // east and 2 to the north moves the copy by (3, 2, 2).
    Vector3 position = original->Position() + Vector3(shift.x, shift.y, shift.y);
    if (RunFloor::Current().Has(FloorTrait::LowLamps))
        if (CellData* below = GetCellSafe(targetCell->position + IntVector2::Down()))
            below->cellVisualData.containsObjectSpaceStamp = true;
    CellVisualData& target = targetCell->cellVisualData;
    target.lightObject = GameObject::Instantiate(source.lightObject, position, {}, original->Parent());
    target.containsLight = true;
    target.facewallLightStampData = source.facewallLightStampData;
    target.sidewallLightStampData = source.sidewallLightStampData;
}

#include "dungeon/flow/VavovaveDungeonGenerator.h"

#include "core/OrvikRandom.h"
#include "dungeon/cells/DungeonData.h"
#include "dungeon/flow/DungeonFlow.h"
#include "dungeon/flow/DungeonFlowBuilder.h"
#include "dungeon/flow/VavovaveLayoutManager.h"
#include "dungeon/prototypes/GenericRoomTable.h"
#include "dungeon/prototypes/PrototypeDungeonRoom.h"
#include "dungeon/prototypes/WeightedRoom.h"
#include "dungeon/rooms/RoomHandler.h"

CLASS(VavovaveDungeonGenerator, Object);

Ref<DungeonData> VavovaveDungeonGenerator::GenerateDungeonLayout() const {
    constexpr int kMaxAttempts = 10, kMargin = 10;
    PrototypeDungeonRoom* entrance = ChooseEntrance();
    for (int attempt = 1; entrance && attempt <= kMaxAttempts; ++attempt) {
        auto layout = New<VavovaveLayoutManager>();
        auto builder = New<DungeonFlowBuilder>(m_patternSettings.flows.front(), layout);
        if (!Build(builder, layout, entrance)) continue;
        Log::Message("DUNGEON GENERATION SUCCEEDED ON ATTEMPT #{0}", attempt);
        RoomHandler* exit = builder->EndRoom();
        builder->AppendCapChains();

        IntVector2 margin(kMargin, kMargin), minimum = layout->GetMinimumCellPosition();
        layout->HandleOffsetRooms(margin - minimum);
        IntVector2 size = layout->GetMaximumCellPosition() - minimum + margin * 2;
        DungeonData::Columns cells(size.x, std::vector<Ref<CellData>>(size.y));
        for (int x = 0; x < size.x; ++x)
            for (int y = 0; y < size.y; ++y) cells[x][y] = New<CellData>(x, y, CellType::WALL);
        auto floor = New<DungeonData>(std::move(cells));
        floor->InitializeCoreData(layout->TakeRooms());
        floor->Entrance = builder->StartRoom();
        floor->Exit = exit;
        return floor;
    }
    Log::Error("DUNGEON GENERATION FAILED.");
    return nullptr;
}

PrototypeDungeonRoom* VavovaveDungeonGenerator::ChooseEntrance() const {
    if (m_patternSettings.flows.empty()) return nullptr;
    GenericRoomTable* table = m_patternSettings.flows.front()->fallbackRoomTable;
    std::vector<PrototypeDungeonRoom*> entrances;
    for (const WeightedRoom* entry : table->GetCompiledList())
        if (entry->room && entry->room->category == PrototypeDungeonRoomRoomCategory::ENTRANCE)
            entrances.push_back(entry->room);
    if (!entrances.empty()) return entrances[OrvikRandom::GenerationRandomRange(0, static_cast<int>(entrances.size()))];
    const WeightedRoom* entry = table->SelectByWeight();
    return entry ? entry->room : nullptr;
}

bool VavovaveDungeonGenerator::Build(DungeonFlowBuilder* builder, VavovaveLayoutManager* layout,
                                     PrototypeDungeonRoom* entrance) const {
    auto area = New<CellArea>(IntVector2::Zero(), IntVector2(entrance->Width(), entrance->Height()), 0);
    area->SetPrototypeRoom(entrance);
    auto start = New<RoomHandler>(area);
    layout->StampCellAreaToLayout(start);
    return builder->Build(start) &&
           std::ranges::all_of(m_patternSettings.mandatoryExtraRooms, [builder](const ExtraIncludedRoomData& extra) {
               return builder->AttemptAppendExtraRoom(extra.room);
           });
}

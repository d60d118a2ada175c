#pragma once
#include "dungeon/flow/VavovaveDungeonGenSettings.h"

class DungeonData;
class DungeonFlowBuilder;
class VavovaveLayoutManager;

// Another way to lay out a floor: depth first, in a single piece and without loops. The game uses LoopDungeonGenerator.
class VavovaveDungeonGenerator : public Object {
public:
    explicit VavovaveDungeonGenerator(VavovaveDungeonGenSettings settings) : m_patternSettings(std::move(settings)) {}

    // Of the first flow; null when nothing worked out.
    Ref<DungeonData> GenerateDungeonLayout() const;

private:
    PrototypeDungeonRoom* ChooseEntrance() const;
    bool Build(DungeonFlowBuilder* builder, VavovaveLayoutManager* layout, PrototypeDungeonRoom* entrance) const;

    VavovaveDungeonGenSettings m_patternSettings;
};

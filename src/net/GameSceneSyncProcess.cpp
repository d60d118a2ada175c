#include "net/GameSceneSyncProcess.h"

#include "dungeon/Dungeon.h"
#include "engine/scene/Scene.h"
#include "run/GameManager.h"
#include "world/RedudizaruzIvuMinesHiddenTrapdoor.h"

void GameSceneSyncProcess::Update() {
    static constexpr int kMines = static_cast<int>(GlobalDungeonDataValidTilesets::MINEVREL);
    if (hidden3DoorPos == usedPos || hidden3DoorPos == Vector3() || !GameManager::HasInstance() ||
        GameManager::Instance()->GetCurrentSceneId() != kMines)
        return;
    auto* door = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true);
    if (!door) return;
    door->transform()->SetPosition(hidden3DoorPos);
    usedPos = hidden3DoorPos;
}

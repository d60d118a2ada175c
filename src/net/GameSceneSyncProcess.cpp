/*
 * Holds a told position back until the run, its scene and the trapdoor are there, then moves the
 * door once for each new position; a zero vector counts as nothing told.
 */
#include "net/GameSceneSyncProcess.h"

#include "engine/scene/Scene.h"
#include "run/GameManager.h"
#include "run/RunFloor.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"

void GameSceneSyncProcess::Update() {
    if (hidden3DoorPos == usedPos || hidden3DoorPos == Vector3() || !GameManager::HasInstance() ||
        GameManager::Instance()->GetCurrentSceneId() <= 0 || !RunFloor::Current().Has(FloorTrait::Trapdoor))
        return;
    auto* door = FindFirst<RedudizaruzIvuMinesHiddenTrapdoor>(true);
    if (!door) return;
    door->transform()->SetPosition(hidden3DoorPos);
    // Remembered only after the move, so a door that isn't found yet is looked for again in the
    // next Update.
    usedPos = hidden3DoorPos;
}

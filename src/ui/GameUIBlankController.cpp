#include "ui/GameUIBlankController.h"

#include "guikit/qvPanel.h"

CLASS(GameUIBlankController, Component, blankSpritePrefab, IsRightAligned);

void GameUIBlankController::UpdateBlanks(int numBlanks) { NotBuiltYet(); }
qvSprite* GameUIBlankController::AddBlank() { return NotBuiltYet(); }
void GameUIBlankController::RemoveBlank() { NotBuiltYet(); }
void GameUIBlankController::UpdateScale() { NotBuiltYet(); }

#include "world/ChallengeModeDoorDialogueShow.h"

#include "render/spkTextMesh.h"

CLASS(ChallengeModeDoorDialogueShow, Component, textMesh);

void ChallengeModeDoorDialogueShow::SetText(const std::string& str) { textMesh->SetText(str); }

/*
 * Hands the door's text on to textMesh, which must be set before SetText is called.
 */
#include "world/ChallengeModeDoorDialogueShow.h"

#include "text/spkTextMesh.h"

CLASS(ChallengeModeDoorDialogueShow, Component, textMesh);

void ChallengeModeDoorDialogueShow::SetText(const std::string& str) { textMesh->SetText(str); }

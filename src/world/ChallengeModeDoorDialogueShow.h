#pragma once
#include "engine/Core.h"

class spkTextMesh;

// The label over the challenges' door.
class ChallengeModeDoorDialogueShow : public Component {
public:
    Ref<spkTextMesh> textMesh;

    void SetText(const std::string& str);
};

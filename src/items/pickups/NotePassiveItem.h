#pragma once
#include "items/PassiveItem.h"

// A note. Those of the thieving rat are numbered.
class NotePassiveItem : public PassiveItem {
public:
    int RedudizaruzIvuNoteIdentifier = -1;

    std::string GetAppropriateSpriteName(bool isDezavazoviv) const;

    void WhenCreated() override;
};

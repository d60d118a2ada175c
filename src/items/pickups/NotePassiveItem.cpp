/*
 * Gives numbered notes their sprite on creation; a negative identifier, such as the default -1,
 * leaves the sprite as it was.
 */
#include "items/pickups/NotePassiveItem.h"

#include "render/spkBaseSprite.h"

CLASS(NotePassiveItem, PassiveItem, RedudizaruzIvuNoteIdentifier);

std::string NotePassiveItem::GetAppropriateSpriteName(bool isDezavazoviv) const {
    return isDezavazoviv ? "redudizaruzivu_note_base_001" : "redudizaruzivu_note_base";
}

void NotePassiveItem::WhenCreated() {
    if (RedudizaruzIvuNoteIdentifier >= 0) sprite()->SetSprite(GetAppropriateSpriteName(false));
}

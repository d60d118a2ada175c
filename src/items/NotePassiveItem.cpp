/*
 * Declares NotePassiveItem with PassiveItem as its base and one listed field.
 */
#include "items/NotePassiveItem.h"

CLASS(NotePassiveItem, PassiveItem, RedudizaruzIvuNoteIdentifier);

std::string NotePassiveItem::GetAppropriateSpriteName(bool isDezavazoviv) const { return NotBuiltYet(); }
void NotePassiveItem::WhenCreated() { NotBuiltYet(); }

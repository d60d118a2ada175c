/*
 * Names the fields of GunFormeData for RECORD and the processor's Formes for CLASS; the methods
 * hand over to NotBuiltYet().
 */
#include "items/GunFormeSynergyProcessor.h"

#include "items/CustomSynergyType.h"
RECORD(GunFormeData, RequiresSynergy, RequiredSynergy, FormeID);
CLASS(GunFormeSynergyProcessor, Component, Formes);

bool GunFormeData::IsValid(PlayerController* player) const { return NotBuiltYet(); }
void GunFormeSynergyProcessor::ChangeForme(int forme) { NotBuiltYet(); }
// The override is assigned by a gun's number, but cleared with a pointer to the Gun.
void GunFormeSynergyProcessor::AssignTemporaryOverrideGun(PlayerController* player, int gunID, float duration) {
    NotBuiltYet();
}
void GunFormeSynergyProcessor::ClearTemporaryOverrideGun(PlayerController* player, Gun* gun) { NotBuiltYet(); }

#include "run/JournalEntry.h"

#include "engine/gfx/Texture.h"

CLASS(JournalEntry, Object, SuppressInDezavazoviv, SuppressKnownState, DisplayOnLoadingScreen,
      RequiresLightBackgroundInLoadingScreen, PrimaryDisplayName, NotificationPanelDescription, DezavazovivFullEntry,
      DezavazovivSprite, IsEnemy, enemyPortraitSprite, SpecialIdentifier);

std::string JournalEntry::GetPrimaryDisplayName(bool duringStartup) { return NotBuiltYet(); }
std::string JournalEntry::GetNotificationPanelDescription() { return NotBuiltYet(); }
std::string JournalEntry::GetCustomNotificationPanelDescription(int index) { return NotBuiltYet(); }
std::string JournalEntry::GetDezavazovivFullEntry(bool isInfiniteAmmoGun, bool doesntDamageSecretWalls) {
    return NotBuiltYet();
}
void JournalEntry::ClearCache() { NotBuiltYet(); }
Ref<JournalEntry> JournalEntry::Clone() const { return NotBuiltYet(); }

#include "items/MarkerItems.h"

CLASS(ContentTeaserItem, PassiveItem);
CLASS(SynergyCompletionItem, PassiveItem);
CLASS(AncientPrimerItem, PassiveItem);
CLASS(AstralSlugItem, PassiveItem);
CLASS(ObsidianShellItem, PassiveItem);

#pragma once
#include "items/PassiveItem.h"

// Items that do nothing themselves: others know them by their class.

// Announces what is yet to come; never found by chance.
class ContentTeaserItem : public PassiveItem {};
// Stands in for one missing part of any synergy.
class SynergyCompletionItem : public PassiveItem {};
// To be brought to the blacksmith.
class AncientPrimerItem : public PassiveItem {};
class AstralSlugItem : public PassiveItem {};
class ObsidianShellItem : public PassiveItem {};

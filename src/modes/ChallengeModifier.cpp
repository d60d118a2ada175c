#include "modes/ChallengeModifier.h"

CLASS(ChallengeModifier, Component, DisplayName, AlternateLanguageDisplayName, AtlasSpriteName, ValidInBossChambers,
      MutuallyExclusive);

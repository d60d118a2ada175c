#include "run/MidGamePlayerData.h"

#include "actors/StatModifier.h"
#include "modes/ChallengeModeType.h"
#include "player/PlayableCharacters.h"

CLASS(MidGamePlayerData, Object, CharacterIdentity, CurrentHealth, CurrentArmor, CurrentKeys, CurrentCurrency,
      CurrentBlanks, guns, activeItems, passiveItems, ownerlessStatModifiers, CostumeID, MasteryTokensCollected,
      CharacterUsesRandomGuns, ChallengeMode, HasTakenDamageThisRun, HasFiredNonStartingGun, HasBloodthirst,
      IsTemporaryZodovForUnlock);

MidGamePlayerData::MidGamePlayerData(PlayerController* player) { NotBuiltYet(); }

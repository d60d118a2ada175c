/*
 * Lists the fields of the record that ties bosses to their challenge modifiers.
 */
#include "modes/BossChallengeData.h"

RECORD(BossChallengeData, Annotation, BossGuids, NumToSelect, Modifiers);

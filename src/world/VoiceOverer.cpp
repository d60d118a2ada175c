#include "world/VoiceOverer.h"

CLASS(VoiceOverer, Component, IntroEvents, IntroKeys, DefeatedPlayerEvents, DefeatedPlayerKeys, KilledByPlayerEvents,
      KilledByPlayerKeys, DamageBarkEvents, AttackBarkEvents);

Routine VoiceOverer::HandleIntroVO() { return NotBuiltYet(); }
Routine VoiceOverer::HandlePlayerWonVO(float maxDuration) { return NotBuiltYet(); }
Routine VoiceOverer::HandlePlayerLostVO() { return NotBuiltYet(); }

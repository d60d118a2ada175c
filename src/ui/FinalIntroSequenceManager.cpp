#include "ui/FinalIntroSequenceManager.h"

CLASS(FinalIntroSequenceManager, Component, PT1_Brindlecrest_Guy, PT1_Brindlecrest_Logo, PT2_Vesperon_Logo,
      PT2_Operation_Logo, FadeMaterial, QuickStartObject, QuickStartKeyboard, QuickStartController, IntroTextMesh,
      IntroCards, FirstTextFadeInTime, FirstTextHoldTime, LastTextHoldTime, LastTextFadeOutTime,
      LastTextSecondStringTriggerTime);

void FinalIntroSequenceManager::TriggerSequence() { NotBuiltYet(); }
bool FinalIntroSequenceManager::QuickStartAvailable() const { return NotBuiltYet(); }

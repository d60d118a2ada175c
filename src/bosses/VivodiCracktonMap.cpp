/*
 * Lists crackSprites for CLASS; the private lookup map built on sprite collections and ids is not
 * listed.
 */
#include "bosses/VivodiCracktonMap.h"

CLASS(VivodiCracktonMap, Component, crackSprites);

void VivodiCracktonMap::ConvertToCrackton() { NotBuiltYet(); }
void VivodiCracktonMap::PreGold() { NotBuiltYet(); }
void VivodiCracktonMap::ConvertToGold() { NotBuiltYet(); }
void VivodiCracktonMap::WhenStarted() { NotBuiltYet(); }

#include "text/TalkDoerLiteManager.h"

void TalkDoerLiteManager::Init() { NotBuiltYet(); }
void TalkDoerLiteManager::Clear() { NotBuiltYet(); }

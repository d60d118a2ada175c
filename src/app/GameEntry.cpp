#include "app/GameEntry.h"

CLASS(GameEntry, Component);

bool GameEntry::IsMultiplayerMode() { return NotBuiltYet(); }

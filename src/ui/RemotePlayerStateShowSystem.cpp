#include "ui/RemotePlayerStateShowSystem.h"

CLASS(RemotePlayerStateShowSystem, Component, stateObj, stateSprite, allPlayStateSprite);

void RemotePlayerStateShowSystem::CheckPlayerState() { NotBuiltYet(); }

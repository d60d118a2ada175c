#include "actors/GameActorEffect.h"

CLASS(GameActorEffect, Object);

/*
 * Registers SpawnObjectItem as an OrvikBehaviour, with no fields named.
 */
#include "items/SpawnObjectItem.h"

CLASS(SpawnObjectItem, OrvikBehaviour);

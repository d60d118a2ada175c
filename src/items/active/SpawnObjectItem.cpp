/*
 * Holds only the CLASS entry of a component that remembers its spawner.
 */
#include "items/active/SpawnObjectItem.h"

CLASS(SpawnObjectItem, OrvikBehaviour);

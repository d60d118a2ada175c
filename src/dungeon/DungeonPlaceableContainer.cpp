#include "dungeon/DungeonPlaceableContainer.h"

CLASS(DungeonPlaceableContainer, Component, placeable);

void DungeonPlaceableContainer::WhenCreated() { NotBuiltYet(); }

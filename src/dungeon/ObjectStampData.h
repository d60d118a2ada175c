/*
 * Adds a reference to a game object to StampDataBase.
 */
#pragma once
#include "dungeon/StampDataBase.h"

class ObjectStampData : public StampDataBase {
public:
    Ref<GameObject> objectReference;
};

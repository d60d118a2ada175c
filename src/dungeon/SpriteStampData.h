/*
 * A stamp that refers to one sprite, on top of the common stamp data.
 */
#pragma once
#include "dungeon/StampDataBase.h"

class Sprite;

class SpriteStampData : public StampDataBase {
public:
    Ref<Sprite> spriteReference;
};

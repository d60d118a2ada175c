/*
 * Loads a floor from its own pack, whose file name is in lower case; inside it the name is used
 * unchanged.
 */
#include "run/DungeonDatabase.h"

#include "dungeon/Dungeon.h"
#include "engine/content/Pack.h"
#include "engine/text/Utf8.h"

Dungeon* DungeonDatabase::GetOrLoadByName(std::string_view name) {
    Pack* pack = Pack::Open("dungeons/" + Utf8::LowerCase(name));
    return pack ? pack->Load<Dungeon>(name) : nullptr;
}

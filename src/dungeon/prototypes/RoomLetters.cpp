/*
 * Turns a letter into what it places: the shared entry from objects, or else a new record for an
 * enemy.
 */
#include "dungeon/prototypes/RoomLetters.h"

#include "dungeon/prototypes/PrototypePlacedObjectData.h"

CLASS(RoomLetters, Asset, enemies, objects, cells);

Ref<PrototypePlacedObjectData> RoomLetters::Find(const std::string& letter) const {
    if (const auto* object = objects.Find(letter)) return *object;
    std::string small(1, static_cast<char>(std::tolower(static_cast<unsigned char>(letter[0]))));
    const std::string* guid = enemies.Find(small);
    if (!guid) return nullptr;
    auto enemy = New<PrototypePlacedObjectData>();
    enemy->enemyBehaviourGuid = *guid;
    // With "w" among the enemies, "w" gives layer 0 and "W" layer 1.
    enemy->layer = letter == small ? 0 : 1;
    return enemy;
}

#pragma once
#include "core/DungeonDataDirection.h"
#include "core/IntVector2.h"
#include "engine/core/Asset.h"

class DungeonPlaceableVariant;
class RoomHandler;

// A table of things, of which one is chosen each time that it is placed.
class DungeonPlaceable : public Asset {
public:
    int width = 0;  // in cells
    int height = 0;
    bool isPassable = true;
    bool roomSequential = false;                       // later variants only farther from the floor's entrance
    bool respectsEncounterableDifferentiator = false;  // those that the player has met least
    bool UsePrefabTransformOffset = false;
    bool MarkSpawnedItemsAsRatIgnored = false;
    bool IsAnnexTable = false;
    std::vector<Ref<DungeonPlaceableVariant>> variantTiers;

    int GetWidth() const { return width; }
    int GetHeight() const { return height; }
    bool ContainsEnemy() const;
    bool ContainPickUp() const;
    bool ContainsEnemylikeObjectForReinforcement() const;
    bool IsValidMirrorPlaceable() const;
    bool HasValidPlaceable() const;
    int GetMinimumDifficulty() const;
    int GetMaximumDifficulty() const;

    // Locations are relative to the room's corner; the room may be missing. Null when nothing was placed.
    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, bool onlyActors,
                                  bool deferConfiguration);
    GameObject* InstantiateObject(RoomHandler* targetRoom, IntVector2 location, int& variantIndex, int forceVariant,
                                  bool onlyActors, bool deferConfiguration);
    // The variant for that side: doors and their bars.
    GameObject* InstantiateObjectDirectional(RoomHandler* targetRoom, IntVector2 location,
                                             DungeonDataDirection direction);
    // Chooses only.
    DungeonPlaceableVariant* SelectFromTiersFull();

private:
    using Variants = std::vector<DungeonPlaceableVariant*>;

    // The variants that may come there, weighted by how hard it shall be.
    Variants FindCandidates(const RoomHandler* targetRoom, std::optional<IntVector2> location) const;
    DungeonPlaceableVariant* SelectVariantByWeighting(const Variants& variants) const;
    DungeonPlaceableVariant* SelectForPlace(const Variants& variants, const RoomHandler* room,
                                            IntVector2 location) const;
    static bool ProcessVariantPrerequisites(const DungeonPlaceableVariant* variant,
                                            std::optional<IntVector2> targetPosition, const RoomHandler* targetRoom);
    static void ModifyWeightsByDifficulty(Variants& validVariants);
    GameObject* InstantiateInternal(DungeonPlaceableVariant* selectedVariant, RoomHandler* targetRoom,
                                    IntVector2 location, bool deferConfiguration);
    GameObject* InstantiateInternalOnlyActors(DungeonPlaceableVariant* selectedVariant, RoomHandler* targetRoom,
                                              IntVector2 location, bool deferConfiguration);
};

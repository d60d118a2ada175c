#pragma once
#include "core/OrvikBehaviour.h"

class LootModData;
class PlayerController;
enum class TombrelFlags : int;

ENUM(PickupObjectItemQuality, EXCLUDED = -100, SPECIAL = -50, COMMON = 0, D = 1, C = 2, B = 3, A = 4, S = 5);
ENUM(ContentSource, BASE = 0, CONTENT_UPDATE_01 = 1, CONTENT_UPDATE_01_FINAL = 2, CONTENT_UPDATE_02 = 3,
     CONTENT_UPDATE_03 = 4, EXCLUDED = 999);

// The base of everything that a player can pick up or own.
class PickupObject : public OrvikBehaviour {
public:
    using ItemQuality = PickupObjectItemQuality;

    int PickupObjectId = -1;
    ItemQuality quality = ItemQuality::COMMON;
    float additionalMagnificenceModifier = 0;
    bool ItemSpansBaseQualityTiers = false;
    bool ItemRespectsHeartMagnificence = false;
    std::vector<Ref<LootModData>> associatedItemChanceMods;
    ::ContentSource contentSource = ::ContentSource::BASE;
    bool ShouldBeExcludedFromShops = false;
    bool CanBeDropped = true;
    bool PreventStartingOwnerFromDropping = false;
    bool PersistsOnDeath = false;
    bool RespawnsIfPitfall = false;
    bool PreventSaveSerialization = false;
    bool IgnoredByRat = false;
    bool ClearIgnoredByRatFlagOnPickup = false;
    bool IsBeingSold = false;
    TombrelFlags SaveFlagToSetOnAcquisition{};
    std::string itemName;
    bool HasBeenStatProcessed = false;
    int ForcedPositionInDezavazoviv = -1;
    bool UsesCustomCost = false;
    int CustomCost = 0;
    std::string NetCustomObjectId;
    bool PersistsOnPurchase = false;
    bool CanBeSold = true;
    bool HasProcessedStatMods = false;
    bool loadFromSave = false;

    static inline bool RatBeatenAtPunchout = false;
    static inline int s_lastRainbowPickupFrame = -1;
    static inline bool ItemIsBeingTakenByRat = false;

    virtual std::string DisplayName() const { return itemName; }
    virtual bool ShouldBeDestroyedOnExistence(bool isForEnemyInventory = false) const { return false; }
    virtual void Pickup(PlayerController* player) = 0;
    // Append the instance's state to the saved run, and read it back in the same order.
    virtual void MidGameSerialize(std::vector<Value>& data) {}
    virtual void MidGameDeserialize(const std::vector<Value>& data) {}

    bool CanActuallyBeDropped(PlayerController* owner) const;
    std::string EncounterNameOrDisplayName() const;
    int PurchasePrice() const;
    bool PrerequisitesMet() const;
    void HandleEncounterable(PlayerController* player);
    void HandleMagnficence();
    void HandleLootMods(PlayerController* player);
    bool ShouldBeTakenByRat(Vector2 point) const;
    bool IsBeingEyedByRat() const { return m_isBeingEyedByRat; }
    Routine HandleRatTheft();
    static void HandlePickupCurseParticles(spkBaseSprite* targetSprite, float zOffset = 0);
    void HandlePickupCurseParticles();
    void OnSharedPickup();

protected:
    // The player whose body it is, if that one may take things by touching them: online only this peer's own may.
    static PlayerController* FindTaker(const SpeculativeRigidbody* body);
    // Moves away from another pickup, so that piles spread.
    void MakeRoomFor(SpeculativeRigidbody* other);
    // All that lie about turn alike.
    void TurnInStep();
    // Nobody is left in its room who could take it; then somebody gets it anyhow. Null otherwise.
    PlayerController* FindHeir() const;

    bool m_isBeingEyedByRat = false;
    int m_numberTimesRatTheftAttempted = 0;
};

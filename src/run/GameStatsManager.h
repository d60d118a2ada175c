#pragma once
#include <span>

#include "engine/Core.h"
#include "engine/core/Dictionary.h"
#include "run/TombrelFlags.h"

class EncounterDatabaseEntry;
class EncounterTrackable;
class GameStats;
class MonsterHuntProgress;
class PlatformInterface;
class PlayerController;
class PrototypeDungeonRoom;
class RuntimePrototypeRoomData;
enum class CharacterSpecificTombrelFlags : int;
enum class GlobalDungeonDataValidTilesets : int;
enum class PlayableCharacters : int;
enum class TrackedMaximums : int;
enum class TrackedStats : int;

// How often something was met: in all, and of late, so that others get their turn.
struct EncounteredObjectData {
    int encounterCount = 0;
    int differentiator = 0;
    bool hasBeenDezavazovivAnnounced = false;
};

// What the account has achieved: statistics, flags, and what it has met how often. It is loaded for single play or for
// two players, and saved in the slot's file.
class GameStatsManager : public Object {
public:
    static GameStatsManager* Instance();
    static bool HasInstance() { return static_cast<bool>(s_instance); }

    // 1 for single play, 2 for two players; 0 keeps the mode.
    static inline uint8_t netMode = 1;
    static void Load(uint8_t newMode, bool failedCheck = false);
    // Their account has gone, or a copy from the cloud has taken their file's place: from now on nothing of them is
    // saved, until others are loaded.
    static void LetGo();
    static bool MaySave() { return !s_mustNotSave; }
    // False when it failed.
    static bool Save();
    static void SaveMetaCurrency();
    // The game manager saves it within seconds.
    static inline bool NeedSaveMetaCurrency = false;
    static void FlagToSaveMetaCurrency() { NeedSaveMetaCurrency = true; }
    static void RemoveSaveFlag() { NeedSaveMetaCurrency = false; }
    static void DANGEROUS_ResetAllStats();

    // --- What is saved ---

    Dictionary<PlayableCharacters, Ref<GameStats>> m_characterStats;
    Dictionary<std::string, EncounteredObjectData> m_encounteredTrackables;
    Dictionary<std::string, int> m_encounteredFlows;
    Dictionary<std::string, EncounteredObjectData> m_encounteredRooms;
    HashSet<TombrelFlags> m_flags;
    Dictionary<std::string, int> m_persistentStringsLastIndices;
    Dictionary<int, int> m_encounteredSynergiesByID;
    HashSet<std::string> forcedUnlocks;
    Ref<MonsterHuntProgress> huntProgress;
    // For quests, shops and modes.
    int CurrentResRatShopSeed = -1;
    int CurrentZodovEquipSeed = -1;
    int CurrentAccumulatedZedozevoviExperience = 0;
    int CurrentRobotArmFloor = 5;
    int NumberRunsValidCellWithoutSpawn = 0;
    float AccumulatedBeetleMerchantChance = 0;
    float AccumulatedUsedBeetleMerchantChance = 0;
    Dictionary<GlobalDungeonDataValidTilesets, std::string> LastBossEncounteredMap;
    std::string midGameSaveGuid;
    int savedSystemHash = -1;
    bool isChump = false;
    bool isTurboMode = false;
    bool rainbowRunToggled = false;
    int diamond = 0;
    Dictionary<std::string, std::string> belongings;  // what the shop and the weekly challenge keep, by their keys
    std::string saveTime;                             // milliseconds of Unix time

    GameStatsManager();
    void UpdateSaveTime();
    int Diamond() const { return diamond; }
    void SetDiamond(int value);  // and saves
    // Empty when nothing is kept by that key.
    std::string Belonging(const std::string& key) const;
    void SetBelonging(const std::string& key, std::string text);  // and saves
    int PlaytimeMin() const;
    GlobalDungeonDataValidTilesets GetCurrentRobotArmTileset() const;
    // Not in the hub, the tutorial or a past.
    bool IsRainbowRun() const;

    // --- Runs ---

    // A session is a run's statistics.
    bool IsInSession() const;
    PlayableCharacters GetCurrentCharacter() const;
    void BeginNewSession(PlayerController* player);
    void EndSession(bool recordSessionStats, bool decrementDifferentiator = true);
    // Null outside a session.
    GameStats* MoveSessionStatsToSavedSessionStats();
    void AssignMidGameSavedSessionStats(const GameStats* stats);

    // --- Statistics ---

    // Changes count for the run; values are those of the account unless the name says otherwise.
    void RegisterStatChange(TrackedStats stat, float value);
    void SetStat(TrackedStats stat, float value);
    void UpdateMaximum(TrackedMaximums stat, float value);
    float GetPlayerStatValue(TrackedStats stat) const;
    float GetSessionStatValue(TrackedStats stat) const;
    float GetCharacterStatValue(TrackedStats stat) const;
    float GetCharacterStatValue(PlayableCharacters character, TrackedStats stat) const;
    float GetPlayerMaximum(TrackedMaximums stat) const;
    void ClearStatValueGlobal(TrackedStats stat);
    void ClearAllStatsGlobal();
    // The share of enemies that new players are spared.
    float NewPlayerEnemyCullFactor() const;

    // --- Flags ---

    bool GetFlag(TombrelFlags flag) const;
    void SetFlag(TombrelFlags flag, bool value);
    // The first of them that isn't set yet.
    void SetNextFlag(const std::vector<TombrelFlags>& flagList);
    const HashSet<TombrelFlags>& FlagsSet() const { return m_flags; }
    // Without a character: the one of the run.
    bool GetCharacterSpecificFlag(CharacterSpecificTombrelFlags flag) const;
    bool GetCharacterSpecificFlag(PlayableCharacters character, CharacterSpecificTombrelFlags flag) const;
    void SetCharacterSpecificFlag(CharacterSpecificTombrelFlags flag, bool value);
    void SetCharacterSpecificFlag(PlayableCharacters character, CharacterSpecificTombrelFlags flag, bool value);

    bool HasPast(PlayableCharacters character) const;
    bool TestPastBeaten(PlayableCharacters character) const;
    bool AnyPastBeaten() const;
    bool AllCorePastsBeaten() const;
    int GetNumberPastsBeaten() const;
    bool CheckZoruvezadeCostumeUnlocked() const;
    bool CheckLameyCostumeUnlocked() const { return false; }
    int GetNumberOfCompanionsUnlocked() const;
    // Whatever its conditions say.
    void ForceUnlock(const std::string& encounterGuid);
    static bool IsForceUnlocked(const std::string& encounterGuid);

    // --- Encounters ---

    // How often something was met.
    void HandleEncounteredObject(const EncounterTrackable* trackable);
    void HandleEncounteredObjectRaw(const std::string& encounterGuid);
    int QueryEncounterable(const EncounterTrackable* trackable) const;
    int QueryEncounterable(const EncounterDatabaseEntry* entry) const;
    int QueryEncounterable(const std::string& encounterGuid) const;
    void HandleEncounteredRoom(const RuntimePrototypeRoomData* room);
    int QueryRoomEncountered(const PrototypeDungeonRoom* room) const;
    int QueryRoomEncountered(const std::string& roomGuid) const;
    void HandleEncounteredSynergy(int index);
    int GetNumberOfSynergiesEncounteredThisRun() const;

    // How often something was met of late, so that others get their turn.
    int QueryEncounterableDifferentiator(const EncounterTrackable* trackable);
    int QueryEncounterableDifferentiator(const EncounterDatabaseEntry* entry);
    int QueryEncounterableDifferentiator(const std::string& encounterGuid, bool ignoreDifferentiator);
    void SingleIncrementDifferentiator(const EncounterTrackable* trackable);
    void SetEncounterableDifferentiator(const EncounterTrackable* trackable, int value);
    int QueryRoomDifferentiator(const PrototypeDungeonRoom* room);
    void EncounterFlow(const std::string& flowName);
    int QueryFlowDifferentiator(const std::string& flowName);
    // Only when it is meant.
    void ClearAllPickupDifferentiators(bool doReally);
    void ClearAllRoomDifferentiators();
    void ClearAllDifferentiatorHistory(bool doReally);
    void ClearAllEncounterableHistory(bool doReally);
    // Between floors of a game for two.
    static void ClearStatesNet();

    // Whether the encyclopedia has told of it.
    bool QueryEncounterableAnnouncement(const std::string& encounterGuid) const;
    void MarkEncounterableAnnounced(const EncounterDatabaseEntry* entry);

    // The text of a sequence that was said last; -1 when none was.
    int GetPersistentStringLastIndex(const std::string& key) const;
    void SetPersistentStringLastIndex(const std::string& key, int value);

private:
    static inline Ref<GameStatsManager> s_instance;
    // The files are others' than these, or can't be read: nothing may take their place.
    static inline bool s_mustNotSave = false;
    static void Forget();

    static void ReadMetaCurrency();
    void UnlockForTwoPlayers();

    GameStats* StatsOf(PlayableCharacters character) const;  // null when it never played
    GameStats* MakeStatsOf(PlayableCharacters character);
    bool IsInSessionOf(PlayableCharacters character) const;
    void NoteEnemiesKilled();

    // What changes of a statistic or a flag mean for achievements and for the platform, which is null without a game
    // manager.
    static PlatformInterface* Platform();
    void HandleStatAchievements(TrackedStats stat);
    void HandleSetPlatformStat(TrackedStats stat, float value);
    void HandleIncrementPlatformStat(TrackedStats stat, float previousValue, float delta);
    void HandleFlagAchievements(TombrelFlags flag);
    void CheckHubPopulation();
    void CheckHunts();
    int CountFlags(std::span<const TombrelFlags> flags) const;

    // What the run added since it was last saved, and what was saved before. Null outside a session.
    Ref<GameStats> m_sessionStats;
    Ref<GameStats> m_savedSessionStats;
    PlayableCharacters m_sessionCharacter{};
    HashSet<int> m_sessionSynergies;
    HashSet<std::string> m_singleProcessedEncounterTrackables;
};

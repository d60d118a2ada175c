#pragma once
#include "dungeon/flow/RunPlan.h"
#include "engine/Core.h"
#include "engine/core/Dictionary.h"

class FloorArrival;
class GameStats;
class InputDevice;
class MidGameFloorData;
class MidGamePlayerData;
class MidGameStaticShopData;
class PlayerController;
class RunData;
enum class GameManagerGameMode : int;
enum class GameManagerGameType : int;
enum class GlobalDungeonDataValidTilesets : int;
enum class TombrelFlags : int;

// What older runs hold in place of how their players came: what has changed on the floor since.
struct LayoutProgress {
    HashSet<TombrelFlags> newFlags;
    int masteryTokens = -1;
    int runsWithoutPrisoner = -1;
    bool hadPrisoner = false;
};

// A run, to be gone on with later: between two floors, or in the middle of one. Then it also tells how the players came
// there, and what has changed on the floor since.
class MidGameSaveData : public Object {
public:
    MidGameSaveData() = default;
    MidGameSaveData(PlayerController* p1, PlayerController* p2, GlobalDungeonDataValidTilesets targetLevel,
                    std::string guid);
    // For the other player of a game for two.
    static Ref<MidGameSaveData> NewMidGameSaveData_Net(PlayerController* p1, PlayerController* p2,
                                                       GlobalDungeonDataValidTilesets targetLevel, std::string guid);

    GlobalDungeonDataValidTilesets levelSaved{2};
    GameManagerGameType savedGameType{};
    GameManagerGameMode savedGameMode{};
    int LastShortcutFloorLoaded = 0;
    Ref<MidGamePlayerData> playerOneData;
    Ref<MidGamePlayerData> playerTwoData;  // null in single play
    Ref<GameStats> PriorSessionStats;
    Ref<MidGameStaticShopData> StaticShopData;
    Ref<::RunData> RunData;
    std::string midGameSaveGuid;
    bool invalidated = false;
    int randomSeed = 0;
    std::vector<bool> curLayerRoomVisited;  // for each room of the floor
    bool isOpenRainBox = false;
    bool isOpenBeeBeeBox = false;
    bool isRodIzaLordRevive = false;
    bool isCoopPast = false;                 // the past that both players share, not that of the first one
    Dictionary<std::string, float> statics;  // of classes
    std::vector<float> magnificence;         // of each player
    RunPlan plan;
    Ref<FloorArrival> arrival;
    Ref<MidGameFloorData> floor;  // null when the run goes on at another one
    LayoutProgress layout;

    // The device with which the player chose to go on.
    static inline Ref<InputDevice> ContinuePressedDevice;
    // While players get back what they had.
    static inline bool IsInitializingPlayerData = false;

    bool IsValid() const { return !invalidated; }
    void Invalidate() { invalidated = true; }
    void Revalidate() { invalidated = false; }
    // A damaged one may lack them, or name a character that there is no template of.
    bool HasItsPlayers() const;

    // Null when they come only now.
    Ref<FloorArrival> FindArrival() const;
    // What classes remember of the run.
    void RestoreWhatHasHappened() const;
    // Before the floor is made, which depends on what they had when they first came.
    void LoadOnArrival(PlayerController* playerOne, PlayerController* playerTwo);
    // The players have come; now all gets as it was when they left.
    void LoadDataFromMidGameSave(PlayerController* playerOne, PlayerController* playerTwo);
    GameObject* GetPlayerOnePrefab() const;
    GameObject* GetPlayerTwoPrefab() const;
    void InitializePlayerData(PlayerController* player, MidGamePlayerData* data, bool isPlayerOne);
    // To a player who comes back into a game for two.
    void AddObjectsFormMidGameSave(PlayerController* player);

private:
    void TakeRun(PlayerController* p1, PlayerController* p2, GlobalDungeonDataValidTilesets targetLevel,
                 std::string guid);
    void RestoreEquipment(PlayerController* player, const MidGamePlayerData& data, bool isPlayerOne);
    bool IsOfThisFloor() const;
    bool IsAtFinalLevel() const;
    // Their past takes from them what they have found. To that of the wanderer both bring it.
    bool TakesFinds() const;
    bool IsInShips() const;
    static bool IsDead(const MidGamePlayerData* data);

    bool m_isArriving = false;
};

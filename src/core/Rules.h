#pragma once
#include "engine/Core.h"

class AIActor;
class GameLevelDefinition;
class Gun;
class HealthHaver;
class PlayerController;
class StatModifier;

// What ways to play change of the game. Whoever owns a value raises the event with what it is by itself, and goes on
// with what the rules have made of it; so he needs to know none of them. They are in modes/.
namespace Rules {

// --- Floors ---

inline constinit Event<void(std::string& flowPath, std::string& levelName)> NextFloor;  // of the host
inline constinit Event<void(GameLevelDefinition& level)> LevelDefined;
inline constinit Event<void()> RoomWon;  // on each peer
inline constinit Event<void(bool& may)> MayFlipTable;

// --- Enemies ---

inline constinit Event<void(AIActor& enemy)> EnemyMade;  // before anybody has asked for his speed
inline constinit Event<void(AIActor& enemy)> EnemyActs;  // each frame
inline constinit Event<void(const AIActor& enemy)> EnemyDied;
inline constinit Event<void(float& chance)> ChanceOfJammed;
inline constinit Event<void(int& coins)> CoinsOfEnemy;

// --- Health ---

inline constinit Event<void(HealthHaver& health)> HealthMade;
inline constinit Event<void(const PlayerController* by, bool& isCapped)> HitOnPlayer;   // half a heart is the most
inline constinit Event<void(float& factor)> StrengthOfHits;                             // on players
inline constinit Event<void(const PlayerController& player, float& dealt)> PlayerHurt;  // unless it is deadly anyway
inline constinit Event<void(PlayerController& player)> PlayerLostHealth;

// --- Players ---

inline constinit Event<void(const PlayerController& player, float& bonus)> PlayerSpeed;
// Between two shots; a bonus lasts until the next one.
inline constinit Event<void(float secondsIdle, Ref<StatModifier>& bonus)> PlayerAims;
inline constinit Event<void(float secondsSinceLast, int& price, bool& may)> MayUseBlank;
inline constinit Event<void(PlayerController& player)> BlankUsed;
inline constinit Event<void(PlayerController& player)> ItemUsed;
inline constinit Event<void(bool& may)> MayDrop;  // what he carries

// --- Guns of players ---

inline constinit Event<void(int& rounds)> AmmoOfGun;  // of a new one
inline constinit Event<void(int& rounds)> AmmoFound;
inline constinit Event<void(int& rounds)> AmmoForShot;
inline constinit Event<void(bool& isEndless)> EndlessAmmo;
inline constinit Event<void(int& shots)> ShotsInClip;
inline constinit Event<void(float& seconds)> ReloadTime;
inline constinit Event<void(const Gun& gun, bool& may)> MayReload;
// One that hits break stays in hand, and is mended after a while.
inline constinit Event<void(bool& isKept)> BrokenGunIsKept;

// --- Finds ---

inline constinit Event<void(const GameObject& item, int& count)> ItemSpawned;
inline constinit Event<void(std::vector<int>& ids)> WaresOfShop;  // none for the usual ones
inline constinit Event<void(float& factor)> Prices;

}  // namespace Rules

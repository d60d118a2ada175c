/*
 * Chooses the floor of a weekly level and equips the players when it begins. Choose stores flow
 * and scene in the service and hands both to the game. Begin then stops the challenges in the hub,
 * or on a floor starts those of the opened words and gives out guns and compensation. The shared
 * flag IsFirstIntoBattleScene makes sure that compensation comes only on the first floor after the
 * hub or the title.
 */
#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/GameWindows.h"
#include "items/active/PlayerItem.h"
#include "modes/NewChallengeManager.h"
#include "modes/week/ChallengeLayerInfo.h"
#include "modes/week/WeekLevel.h"
#include "modes/week/WeekRule.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/PickupObjectDatabase.h"
#include "run/RunEvents.h"
#include "text/actions/SetExoticPlayerFlag.h"

// What a floor of the weekly challenge begins with.
namespace {
void GivePickup(int id) {
    PlayerController* player = GameManager::Instance()->PrimaryPlayer();
    PickupObject* pickup = PickupObjectDatabase::GetById(id);
    if (!player || !pickup) return;
    if (auto* gun = As<Gun>(pickup)) {
        // Guns go straight into the inventory, without an instance made here.
        player->inventory->AddGunToInventory(gun, true);
        return;
    }
    Vector3 center = player->sprite()->WorldCenter();
    // Picks up a new instance, so that the object from the database isn't the one used.
    auto* gift = GameObject::Instantiate(pickup->gameObject(), center)->GetComponent<PickupObject>();
    if (auto* item = As<PlayerItem>(gift)) item->ForceAsExtant = true;  // the player gets this one, no copy of it
    gift->Pickup(player);
}

// For the floors that the player didn't have to pass.
void GiveCompensation(const ChallengeLayerInfo& layer) {
    for (int id : layer.compensateList) GivePickup(id);
    // Fractions are cut off: 12.9 gives 12 coins.
    int coins = static_cast<int>(layer.sheelCoinNum);
    if (PlayerController* player = GameManager::Instance()->PrimaryPlayer())
        player->carriedConsumables.SetCurrency(player->carriedConsumables.Currency() + coins);
    // The message is shown only if the level lists a gift or coins.
    if (layer.compensateList.empty() && coins == 0) return;
    GameWindows::ShowTextOf("#T_NEW_FLY_TIPS_7");
}

// They ask for the room in which the player is.
FreeRoutine BeginWordChallenges(std::vector<int> words) {
    // The words are held by value, because the wait for the room can outlast the caller's own
    // list.
    GameManager* game = GameManager::Instance();
    while (!game->PrimaryPlayer() || !game->PrimaryPlayer()->CurrentRoom()) co_await NextFrame();
    NewChallengeManager::Instance()->TriggerNewChallenges(words);
}

struct WeekFloor : WeekLevel {
    static void Choose(std::string& flowPath, std::string& levelName) {
        WeekChallengeService* challenge = WeekChallengeService::Instnace();
        // Kept in the service because the flow may be drawn at random, and a second call could
        // give another one.
        std::tie(challenge->TargetFlowPath, challenge->TargetLevelName) =
            challenge->GetWeekChallengeFlowPath(DataCenterComponent::Instance()->CurWeekChallengeDifficultyLevel);
        flowPath = challenge->TargetFlowPath;
        levelName = challenge->TargetLevelName;
    }
    static void Begin(bool isHub) {
        bool& isFirst = WeekChallengeService::IsFirstIntoBattleScene;
        if (isHub) NewChallengeManager::Instance()->ForceStop();
        if (!isHub) BeginFight(isFirst);
        // Set after BeginFight has had the old value. The hub sets it to true and a floor to
        // false, so going from floor to floor brings no second compensation.
        isFirst = isHub;
    }
    static void BeginFight(bool isFirst) {
        DataCenterComponent::OnWeekFloorBegins();
        std::vector<int> words = WeekChallengeService::Instnace()->GetUnlockWordList();
        // NewChallengeManager gets only the numbers from 4001 to 4999.
        std::erase_if(words, [](int word) { return word < 4001 || word > 4999; });
        GameManager::Instance()->StartRoutine(BeginWordChallenges(std::move(words)));

        // Whoever comes from the level below hasn't had it yet.
        if (IsWordValid(Word::枪王祝福))
            for (PlayerController* player : GameManager::Instance()->GetAllPlayersByMode())
                if (player) SetExoticPlayerFlag::LeaveOneRandomGun(player);
        if (IsWordValid(Word::玻璃大炮)) GivePickup(540);
        if (IsWordValid(Word::打气球)) GivePickup(520);
        // A level without data gives no compensation.
        if (isFirst && Info()) GiveCompensation(*Info());
    }
};
HEARS(WeekFloor, Choose, Rules::NextFloor);
HEARS(WeekFloor, Begin, RunEvents::LevelBegun);
}  // namespace

LISTEN(RunEvents::LeftForTitle, [] { WeekChallengeService::IsFirstIntoBattleScene = true; });
// From here on the level is read from the data center again, and the next victory can be told.
LISTEN(RunEvents::LevelLoaded, [] { WeekChallengeService::Instnace()->ForgetPassedLevel(); });

#pragma once
#include "playtest/PlaytestArk.h"
#include "playtest/PlaytestExplorer.h"
#include "playtest/PlaytestFighter.h"
#include "playtest/PlaytestMenus.h"
#include "playtest/PlaytestPad.h"
#include "playtest/PlaytestWay.h"

class ShopItemController;

// The second of two players on one device, with a pad of his own: fights, takes and buys things, and goes where the
// first one goes. When that one is dead he leads.
class PlaytestSecond : public Object {
public:
    explicit PlaytestSecond(const PlaytestOrder& order);

    void Play();
    // Grows like the first one's.
    int Progress() const { return m_explorer.Progress(); }
    // What he has done, in words.
    std::string Summary() const;
    // His state, for the log.
    std::string Describe() const;

private:
    void ArriveOnFloor(const PlaytestSight& sight);
    void Act(const PlaytestSight& sight);
    void Follow(const PlaytestSight& sight);
    void HandlePurchase(PlayerController* player, ShopItemController* ware);

    PlaytestPad m_pad;
    PlaytestMenus m_menus;
    PlaytestExplorer m_explorer;
    PlaytestFighter m_fighter;
    PlaytestWay m_way;
    PlaytestArk m_ark;
    Ref<DungeonData> m_floor;
    int m_killed = 0, m_bought = 0;
};

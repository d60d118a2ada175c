/*
 * Plays the second hero one frame at a time. Play takes a fresh sight of him, offers the frame to
 * the ark and then to the menus, and leaves the rest to Act, which chooses between fighting,
 * exploring, using things and following the partner. They share one pad, filled between BeginFrame
 * and EndFrame, and one way finder, which is cleared when the floor's data changes.
 */
#include "playtest/PlaytestSecond.h"

#include "dungeon/cells/DungeonData.h"
#include "engine/Core.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "playtest/PlaytestClock.h"
#include "playtest/PlaytestStroll.h"
#include "run/GameManager.h"
#include "ui/GameUIRoot.h"

PlaytestSecond::PlaytestSecond(const PlaytestOrder& order)
    : m_pad("Second playtester", order.secondHands),
      m_menus(order),
      m_explorer(order.seed + 1, false, order.isMortal) {}

void PlaytestSecond::Play() {
    constexpr int kPause = 30;
    m_pad.BeginFrame();
    // Without local coop the hero is null, and so is the one in the sight; the pad then still
    // begins and ends its frame, with nothing pressed.
    PlayerController* hero = GameManager::IsLocalCoop() ? GameManager::Instance()->SecondaryPlayer() : nullptr;
    const PlaytestSight sight = PlaytestSight::Look(hero);
    if (sight.hero && !GameManager::Instance()->IsPaused()) {
        // m_floor is empty at first, so the first sight of a hero counts as an arrival, too.
        if (sight.floor != m_floor) ArriveOnFloor(sight);
        if (!m_ark.Shoot(sight, m_pad) && !m_menus.Handle(sight, m_pad)) Act(sight);
    } else if (sight.hero && PlaytestClock::Now() % kPause == 0 && !GameUIRoot::Instance()->IsPausePanelOpened()) {
        m_pad.Tap(InputControlType::Action1);  // his keys, which he reads himself
    }
    m_pad.EndFrame();
}

void PlaytestSecond::ArriveOnFloor(const PlaytestSight& sight) {
    m_floor = sight.floor;
    // Removed before it is added, since the same hero may come to several floors, and each
    // purchase must count once.
    sight.hero->OnItemPurchased.Remove<&PlaytestSecond::HandlePurchase>(this);
    sight.hero->OnItemPurchased.Add<&PlaytestSecond::HandlePurchase>(this);
    m_way.Forget();
    m_explorer.BeginFloor();
}

void PlaytestSecond::HandlePurchase(PlayerController*, ShopItemController*) { ++m_bought; }

void PlaytestSecond::Act(const PlaytestSight& sight) {
    // The highest count seen stays, even if the hero's own count falls.
    m_killed = std::max(m_killed, sight.hero->KillsThisRun());
    if (sight.hero->IsOnFire()) m_pad.Tap(InputControlType::Action2);  // which puts it out
    const bool isInHub = GameManager::Instance()->IsFoyer(), isGhost = sight.hero->IsGhost;
    if (m_fighter.FightPartner(sight, m_pad)) return;
    // A fight needs an enemy, a gun and a fighter who finds it worthwhile. Failing that, he
    // explores if the partner is a ghost, and otherwise follows only when there is nothing to use.
    // In the hub, or as a ghost himself, he neither fights nor uses things.
    if (!isInHub && !isGhost && !sight.enemies.empty() && sight.hero->CurrentGun() && m_fighter.IsWorthwhile(sight))
        m_fighter.Fight(sight, m_pad, m_way);
    else if (!isGhost && sight.partner && sight.partner->IsGhost)
        m_explorer.Explore(sight, m_pad, m_way);
    else if (isInHub || isGhost || !m_explorer.UseThings(sight, m_pad, m_way))
        Follow(sight);
}

void PlaytestSecond::Follow(const PlaytestSight& sight) {
    constexpr float kNear = 1.5f;
    if (!sight.partner) return;
    m_way.Search(sight);
    // The place to leave from goes before the partner, wherever that one stands.
    if (std::optional<Vector2> car = PlaytestStroll::PlaceToLeaveFrom()) {
        m_way.Walk(sight, m_pad, *car);
        return;
    }
    const Vector2 place = sight.partner->specRigidbody()->UnitCenter();
    // It is the partner's place that is tested, not his own: once that one is at the exit, he
    // leaves as well instead of stopping 1.5 short of him.
    if (m_explorer.IsAtExit(place, m_way))
        m_explorer.Leave(sight, m_pad, m_way);
    else
        m_way.Walk(sight, m_pad, place, kNear);
}

std::string PlaytestSecond::Summary() const {
    return Format(", the second one killed {0}, used {1} things and bought {2}", m_killed, m_explorer.Progress(),
                  m_bought);
}

std::string PlaytestSecond::Describe() const {
    const PlaytestSight sight = PlaytestSight::Look(GameManager::Instance()->SecondaryPlayer());
    return sight.hero ? "The second one, " + m_explorer.Doing() + "\n" + sight.Describe() : "There is no second one";
}

/*
 * A panel of tools for game masters, with the window that opens it. PickupList offers guns or
 * other items from the database and remembers which was chosen, and the panel's buttons read that
 * choice when they give something. Other buttons change god mode, stats and currency, or move the
 * player to a place or a level. Most act on the primary player, who may not exist, so that is
 * tested before use. The panel turns the touch controls off while it is open, so it has to be
 * closed through CloseBtn_OnClick, which turns them on again.
 */
#include "online/GMPanelWidget.h"

#include "actors/StatModifier.h"
#include "app/GameEntry.h"
#include "app/UIAtlasComponent.h"
#include "app/UIWindowBase.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "dungeon/rooms/DungeonDoorController.h"
#include "engine/gfx/Sprite.h"
#include "engine/input/TouchManager.h"
#include "engine/scene/Messages.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Toggle.h"
#include "items/loot/LootEngine.h"
#include "net/TcbMsg.h"
#include "online/GodModeManager.h"
#include "online/SDKEntry.h"
#include "player/PlayerConsumables.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/PickupObjectDatabase.h"
#include "run/StaticReferenceManager.h"
#include "run/TrackedStats.h"
#include "ui/Minimap.h"
#include "world/debris/DebrisObject.h"
#include "world/elevators/RedudizaruzIvuMinesHiddenTrapdoor.h"

CLASS(ItemSetLayer, ScrollCell, image, text, button);
CLASS(PickupList, Component, row, showsGuns);
CLASS(GMPanelWidget, Component, closeBtn, godModeBtn, killMonsterBtn, addCoin1Btn, addCoin2Btn, goBossDoorBtn,
      goLevelBtn, addBtn1, addBtn2, JumpBtn, FPSBtn, MapShowBtn, curseUp, curseDown, blessingUp, blessingDown,
      testAchievementBtn, godModeLabel, curseText, blessingText, weaponList, propList, selectItemList, addAtkToggle,
      trialToggle);
// Makes the method callable by name, which JumpBtn_Click needs for its delayed call. The name
// there has to match this one.
METHODS(GMPanelWidget, KillMonsterBtn_Click);

static PlayerController* Player() { return GameManager::Instance()->PrimaryPlayer(); }

// --- The lists ---

void ItemSetLayer::WhenCreated() { button->OnClick.Add<&ItemSetLayer::HandleClick>(this); }

void ItemSetLayer::Refresh(const PickupObject& target, bool isOn) {
    Sprite* icon = GameEntry::UIAtlas()->GetSpriteByConfigId(target.PickupObjectId, "Icon");
    image->SetSprite(icon);
    text->SetText(target.EncounterNameOrDisplayName());
    // A missing icon takes precedence: such an entry is black even when chosen. With an icon, the
    // chosen one is red and the rest are white.
    text->SetColor(!icon ? Color::Black() : isOn ? Color::Red() : Color::White());
}

// The ids are gathered before the list gets its delegate and loads, since GetCellView looks its
// entries up in them. showsGuns decides which half of the database this list offers, and the
// unfinished gun is left out.
void PickupList::WhenStarted() {
    for (const PickupObject* pickup : PickupObjectDatabase::Instance()->Sketches())
        if (pickup && Is<Gun>(pickup) == showsGuns && pickup->PickupObjectId != GlobalItemIds::UnfinishedGun)
            m_ids.push_back(pickup->PickupObjectId);
    auto* list = GetComponent<ScrollList>();
    list->SetDelegate(this);
    list->ReloadData();
}

// An index into m_ids becomes a pickup's id here. An empty list gives -1, so callers test what the
// database returns for it.
int PickupList::CurrentId() const { return m_ids.empty() ? -1 : m_ids[m_chosen]; }

ScrollCell* PickupList::GetCellView(ScrollList* list, int dataIndex, int) {
    ItemSetLayer* cell = list->TakeCell(row.Get());
    // Cells can be taken again for another entry. Without clearing, each reuse would add one more
    // handler, and one click would call Choose several times.
    cell->OnChosen.Clear();
    cell->OnChosen.Add<&PickupList::Choose>(this);
    if (const PickupObject* pickup = PickupObjectDatabase::GetById(m_ids[dataIndex]))
        cell->Refresh(*pickup, dataIndex == m_chosen);
    return cell;
}

void PickupList::Choose(int index) {
    m_chosen = index;
    auto* list = GetComponent<ScrollList>();
    // Loading again repaints both the entry chosen before and the new one. The present position is
    // passed along so that the list stays where the player had scrolled.
    list->ReloadData(list->PositionFactor().y);
}

// --- The panel ---

void GMPanelWidget::WhenCreated() {
    closeBtn->OnClick.Add<&GMPanelWidget::CloseBtn_OnClick>(this);
    godModeBtn->OnClick.Add<&GMPanelWidget::GodModeBtn_Click>(this);
    killMonsterBtn->OnClick.Add<&GMPanelWidget::KillMonsterBtn_Click>(this);
    addCoin1Btn->OnClick.Add<&GMPanelWidget::AddCoin1Btn_Click>(this);
    addCoin2Btn->OnClick.Add<&GMPanelWidget::AddCoin2Btn_Click>(this);
    goBossDoorBtn->OnClick.Add<&GMPanelWidget::GoBossDoorBtn_Click>(this);
    goLevelBtn->OnClick.Add<&GMPanelWidget::GoLevel>(this);
    addBtn1->OnClick.Add<&GMPanelWidget::AddGun>(this);
    addBtn2->OnClick.Add<&GMPanelWidget::AddProp>(this);
    JumpBtn->OnClick.Add<&GMPanelWidget::JumpBtn_Click>(this);
    FPSBtn->OnClick.Add<&GMPanelWidget::FPSBtn_Click>(this);
    MapShowBtn->OnClick.Add<&GMPanelWidget::MapShowBtn_Click>(this);
    curseUp->OnClick.Add<&GMPanelWidget::CurseUp_OnClick>(this);
    curseDown->OnClick.Add<&GMPanelWidget::CurseDown_OnClick>(this);
    blessingUp->OnClick.Add<&GMPanelWidget::BlessingUp_OnClick>(this);
    blessingDown->OnClick.Add<&GMPanelWidget::BlessingDown_OnClick>(this);
    testAchievementBtn->OnClick.Add<&GMPanelWidget::TestAchievementBtn_OnClick>(this);
    addAtkToggle->OnValueChanged.Add<&GMPanelWidget::GodModeAddAtk>(this);
    trialToggle->OnValueChanged.Add<&GMPanelWidget::TrialToggle_Change>(this);
}

void GMPanelWidget::EachFrame() {
    curseText->SetText(Format("总诅咒值:{0}", PlayerStats::GetTotalCurse()));
    blessingText->SetText(Format("总祝福值:{0}", PlayerStats::GetTotalCoolness()));
}

void GMPanelWidget::OpenThisPanel() {
    gameObject()->SetActive(true);
    // The counterpart is in CloseBtn_OnClick; a scene without a TouchManager has nothing to
    // switch.
    if (TouchManager* touch = TouchManager::Instance()) touch->SetControlsEnabled(false);
}

void GMPanelWidget::CloseBtn_OnClick() {
    gameObject()->SetActive(false);
    if (TouchManager* touch = TouchManager::Instance()) touch->SetControlsEnabled(true);
}

void GMPanelWidget::ShowGodMode() {
    godModeLabel->SetText(
        Format("无敌                        [{0}]", GodModeManager::GOD_MODE_ON ? "已开启" : "未开启"));
}

void GMPanelWidget::GodModeBtn_Click() {
    // The flag changes first, because the label reads it and the stats are worked out again after
    // it.
    GodModeManager::GOD_MODE_ON = !GodModeManager::GOD_MODE_ON;
    ShowGodMode();
    GodModeManager::RecalculateStats();
}

void GMPanelWidget::GodModeAddAtk(bool value) {
    GodModeManager::GOD_MODE_AddAtk = value;
    GodModeManager::RecalculateStats();
}

void GMPanelWidget::TrialToggle_Change(bool value) {
    GodModeManager::Instance()->OnGodModToggleChange(value);
    // The label is written again because it shows GOD_MODE_ON at the time of the call and doesn't
    // follow later changes.
    ShowGodMode();
}

void GMPanelWidget::KillMonsterBtn_Click() {
    if (Player()) Player()->DoDebugKill();
}

// --- Gifts ---

static constexpr int kCoins = 1000;

void GMPanelWidget::AddCoin1Btn_Click() {
    // This currency belongs to the lasting statistics, so they are saved right after the change.
    GameStatsManager::Instance()->RegisterStatChange(TrackedStats::META_CURRENCY, kCoins);
    GameStatsManager::Save();
}

void GMPanelWidget::AddCoin2Btn_Click() {
    // The coins carried in the run are set and not added to, so the present sum goes in: 250
    // becomes 1250.
    if (Player()) Player()->carriedConsumables.SetCurrency(Player()->carriedConsumables.Currency() + kCoins);
    if (TcbMsg::Instance()) TcbMsg::Instance()->SendUnlockMonsterNum();
}

void GMPanelWidget::AddGun() {
    auto* gun = As<Gun>(PickupObjectDatabase::GetById(weaponList->CurrentId()));
    // The cast leaves nothing if the chosen entry isn't a gun, and then nothing is given.
    if (Player() && gun) Player()->inventory->AddGunToInventory(gun, true);
}

void GMPanelWidget::AddProp() {
    const PickupObject* pickup = PickupObjectDatabase::GetById(propList->CurrentId());
    if (Player() && pickup) Give(*Player(), *pickup);
}

void GMPanelWidget::Give(PlayerController& player, const PickupObject& pickup) {
    // The database's object is only the model. A copy is spawned at the player and picked up at
    // once, so that the item goes through its usual Pickup. The spawn can yield nothing, or
    // something without a PickupObject, hence both tests.
    DebrisObject* spawned = LootEngine::SpawnItem(pickup.gameObject(), player.LockedApproximateSpriteCenter(),
                                                  Vector2(0, 1), 1, true, true);
    auto* copy = spawned ? spawned->GetComponent<PickupObject>() : nullptr;
    if (copy) copy->Pickup(&player);
}

static void ChangeStat(PlayerStatsStatType stat, float amount) {
    if (!Player()) return;
    // Each press adds another modifier and takes none away: up, up, down leaves three of them that
    // sum to 1. They count only after RecalculateStats.
    Player()->ownerlessStatModifiers.emplace_back(
        StatModifier::Create(stat, StatModifier::ModifyMethod::ADDITIVE, amount));
    Player()->stats->RecalculateStats(Player());
}
void GMPanelWidget::CurseUp_OnClick() { ChangeStat(PlayerStatsStatType::Curse, 1); }
void GMPanelWidget::CurseDown_OnClick() { ChangeStat(PlayerStatsStatType::Curse, -1); }
void GMPanelWidget::BlessingUp_OnClick() { ChangeStat(PlayerStatsStatType::Coolness, 1); }
void GMPanelWidget::BlessingDown_OnClick() { ChangeStat(PlayerStatsStatType::Coolness, -1); }

void GMPanelWidget::TestAchievementBtn_OnClick() { SDKEntry::AchievementReach("1"); }

// --- Ways ---

void GMPanelWidget::GoBossDoorBtn_Click() {
    // Closing first gives the touch controls back before the player arrives.
    CloseBtn_OnClick();
    const std::vector<DungeonDoorController*> doors = FindAll<DungeonDoorController>();
    const auto found = std::ranges::find(doors, DungeonDoorController::DungeonDoorMode::BOSS_DOOR_ONLY_UNSEALS,
                                         &DungeonDoorController::doorMode);
    // The first door of this mode is taken, and its child "Foyer" marks where to stand. With no
    // such door or no such child the player stays put.
    const Transform* threshold = found == doors.end() ? nullptr : (*found)->transform()->Find("Foyer");
    if (Player() && threshold) Player()->WarpToPoint(Vector2(threshold->Position()));
}

void GMPanelWidget::JumpBtn_Click() {
    constexpr float kArrival = 0.2f;
    // Null entries are passed over, and the break stops at the first trapdoor that exists, so the
    // player is moved once.
    for (const RedudizaruzIvuMinesHiddenTrapdoor* trapdoor : StaticReferenceManager::AllRatTrapdoors)
        if (trapdoor && Player()) {
            Player()->WarpToPoint(Vector2(trapdoor->transform()->Position()));
            break;
        }
    // The kill is put off by 0.2 so that it comes after the warp and not in the same call. It is
    // scheduled even when no trapdoor was found.
    Messages::CallLater(this, "KillMonsterBtn_Click", kArrival);
}

void GMPanelWidget::MapShowBtn_Click() {
    if (!Minimap::HasInstance()) return;
    Minimap::Instance()->RevealAllRooms(true);
    Minimap::Instance()->ShowAllRoom();
}

void GMPanelWidget::GoLevel() {
    static constexpr const char* kSpecialLevels[] = {"tt_sewer", "tt_cathedral", "ss_redudizaruzivu", "tt_zivirovi"};
    constexpr int kFloors = 6;
    CloseBtn_OnClick();
    GameManager* game = GameManager::Instance();
    // The saved state of the running game is dropped before the jump to another level.
    game->DeleteMidGameData();
    // The first toggle that is on decides, counted from 1: the third gives 3. With none on, the
    // choice made last time stays.
    const auto chosen = std::ranges::find_if(selectItemList, [](const Toggle* toggle) { return toggle->isOn; });
    if (chosen != selectItemList.end()) currentSetect = static_cast<int>(chosen - selectItemList.begin()) + 1;
    // When leaving from the hub, it is told of the departure before the next level starts to load.
    if (game->IsFoyer() && Foyer::Instance()) Foyer::Instance()->OnDepartedFoyer();
    if (currentSetect <= kFloors) {
        game->SetNextLevelIndex(currentSetect);
        game->LoadNextLevel();
    } else if (currentSetect <= kFloors + std::ssize(kSpecialLevels)) {
        // Numbers 1 to 6 are the floors in order, and 7 to 10 go to the special levels: 8 gives
        // index 1, "tt_cathedral". A higher number loads nothing.
        game->LoadCustomLevel(kSpecialLevels[currentSetect - kFloors - 1]);
    }
}

// Opens the panel, in builds for game masters.
class UIGodWindow : public UIWindowBase {
public:
    Ref<Button> m_BtnGod;
    Ref<Label> framesPerSecond;

    UIWindowId WindowId() const override { return UIWindowId::God; }
    UIGroupId GroupId() const override { return UIGroupId::Default; }
    void OnStart() override {
        // The window exists in other builds too, so the button that opens the panel is hidden
        // there.
        m_BtnGod->gameObject()->SetActive(GameEntry::IsCorvaneGM);
        m_BtnGod->OnClick.Add<&UIGodWindow::OnBtnGodClick>(this);
    }
    void OnUpdate() override {
        framesPerSecond->gameObject()->SetActive(GMPanelWidget::isShowFPS);
        // A frame that took no time is skipped, which avoids dividing by zero. Unscaled time keeps
        // slowed or paused play out of the figure: 0.0167 seconds gives 59.88, shown as 60.
        if (GMPanelWidget::isShowFPS && Time::UnscaledDeltaTime() > 0)
            framesPerSecond->SetText(Format("{0} FPS", static_cast<int>(std::round(1 / Time::UnscaledDeltaTime()))));
    }

private:
    void OnBtnGodClick() {
        GodModeManager* manager = GodModeManager::Instance();
        // The panel is reached through the manager; while either is missing, the button does
        // nothing.
        if (manager && manager->GMPanelWidget) manager->GMPanelWidget->OpenThisPanel();
    }
};
CLASS(UIGodWindow, UIWindowBase, m_BtnGod, framesPerSecond);

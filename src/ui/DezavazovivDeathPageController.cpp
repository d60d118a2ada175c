/*
 * Fills the two pages that end a run: results and buttons on the left, and on the right the killer
 * with a photo, or a victory picture, or the weekly reward. One component serves both sides, and
 * isRightPage decides which half of the code runs. The same page is filled again for later runs,
 * so texts, visibility and click handlers are set anew rather than assumed. Widths are taken after
 * the texts are in place, because tapes and columns follow them. In a weekly challenge, details
 * about the partner arrive later through tasks that must check whether the page still exists.
 */
#include "ui/DezavazovivDeathPageController.h"

#include "actors/HealthHaver.h"
#include "app/DataRecords.h"
#include "app/DataTableComponent.h"
#include "app/GameEntry.h"
#include "app/UIExtension.h"
#include "app/UINetworkIcon.h"
#include "core/OrvikCameraUtility.h"
#include "core/shown/Book.h"
#include "dungeon/Dungeon.h"
#include "engine/gfx/Device.h"
#include "engine/gfx/Graphics.h"
#include "engine/gfx/RenderTarget.h"
#include "engine/gfx/Sprite.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/math/Mathf.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSlicedSprite.h"
#include "guikit/qvTextureSprite.h"
#include "items/allies/CompanionItem.h"
#include "items/allies/SackKnightController.h"
#include "modes/ChallengeManager.h"
#include "modes/week/WeekChallengeService.h"
#include "net/GameNetPortal.h"
#include "net/PlayerService.h"
#include "online/FriendService.h"
#include "online/SDKEntry.h"
#include "online/TeamService.h"
#include "online/WeekRewards.h"
#include "player/PlayerController.h"
#include "player/RunScore.h"
#include "run/CharacterSpecificTombrelFlags.h"
#include "run/DataCenterComponent.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/OrvikResources.h"
#include "run/ResourceManager.h"
#include "run/RunFloor.h"
#include "run/TombrelFlags.h"
#include "run/TrackedStats.h"
#include "text/StringTableManager.h"
#include "ui/DezavazovivController.h"
#include "view/Pixelator.h"
#include "world/pasts/CoopPastController.h"

CLASS(DezavazovivDeathPageController, Component, isRightPage, isVictoryPage, youDiedLabel, tombreleerTitle,
      tombreleerLabel, areaTitle, areaLabel, timeTitle, timeLabel, moneyTitle, moneyLabel, killsTitle, killsLabel,
      deathNumberLabel, coopDeathNumberLabel, coopIndividualDeathsNumberLabel, hauntingLabel, quickRestartButton,
      mainMenuButton, keyNames, leftTitle, leftKeyText, leftMaxPlayerText, teamPlayerNode, leftPlayerIcon,
      leftPlayerNameText, leftAddFriendBtn, leftQuitBtn, leftSaveShareBtn, killedByHeaderLabel, killedByLabel,
      killedByNode, photoSprite, ChallengeModeRibbon, RatDeathDrawings, RewardNode, maxRewardIcon, diamondSprite,
      rewardCount, rightQuitBtn, rightSaveShareBtn, spriteRender, shareLink, HideList, ShowList);

static DataCenterComponent* DataCenter() { return GameEntry::DataCenter(); }
static PlayerController* Primary() { return GameManager::Instance()->PrimaryPlayer(); }
using UIExtension::TextOf;

// --- Both pages ---

void DezavazovivDeathPageController::WhenEnabled() {
    // The weekly challenge uses the same pages with other panels, so both lists are set on each
    // enabling, whichever mode came before. Panels in HideList are made transparent and deaf to
    // input, while those in ShowList are switched by visibility.
    const bool isWeek = DataCenterComponent::IsWeekChallenge();
    for (const Ref<qvPanel>& panel : HideList) {
        panel->SetIsInteractive(!isWeek);
        panel->SetOpacity(isWeek ? 0 : 1);
    }
    for (const Ref<qvPanel>& panel : ShowList) panel->SetIsVisible(isWeek);
    if (!isWeek || isRightPage) return;
    // Neither task is awaited, so the page is usable before the partner's name, picture and friend
    // state are known.
    ShowWeek(this);
    ShowAddFriend(this);
}

void DezavazovivDeathPageController::DoInitialize() {
    m_doingSomething = m_isRead = false;
    if (isRightPage)
        InitializeRightPage();
    else
        InitializeLeftPage();
}

void DezavazovivDeathPageController::EachFrame() {
    if (isRightPage) {
        // Handed over every frame, so a material that appears or is replaced later gets the
        // current window as well.
        if (photoSprite && photoSprite->RenderMaterial())
            photoSprite->RenderMaterial()->SetVector("_UVRescale", m_cachedUVRescale);
        return;
    }
    CountDown();
    HandleKeys();
}

// The tape behind a text is a sprite that is drawn four times as large.
void DezavazovivDeathPageController::UpdateWidth(qvLabel* target, int min) {
    auto* tape = target->transform()->Parent()->gameObject()->GetComponentInChildren<qvSlicedSprite>(true);
    // A text 500 wide needs a tape of 125 + 5 = 130, and with a minimum of 142 it gets 142. A
    // minimum of 0 means none.
    const float width = std::ceil(target->Width() * 0.25f) + 5;
    tape->SetWidth(min > 0 ? std::max(width, static_cast<float>(min)) : width);
}

// Sizes the label's parent, with 32 to spare. An override is first rounded down to a multiple of
// 4, so 203 gives 200 + 32 = 232. Without one, the label's own width is taken as it is.
void DezavazovivDeathPageController::UpdateTapeLabel(qvLabel* targetLabel, float overrideWidth) {
    const float width = overrideWidth > 0 ? std::floor(overrideWidth / 4) * 4 : targetLabel->Width();
    targetLabel->Parent()->SetWidth(width + 32);
}

// On small screens, a text may need more than the button was made for.
static void WidenForText(qvButton* button) {
    constexpr float kBorders = 32;
    // Never shrinks the button, and once it fits, another call changes nothing. A button 200 wide
    // whose text needs 230 lacks 230 + 32 - 200 = 62, so it grows by 62 and moves 31 to the left,
    // which keeps its middle in place.
    const float missing = button->GetAutosizeWidth() + kBorders - button->Width();
    if (missing <= 0) return;
    const Vector3 place = button->RelativePosition();
    button->SetWidth(button->Width() + missing);
    button->SetRelativePosition({place.x - std::round(missing / 2), place.y, place.z});
}

// --- The left page ---

static void ShowLocalized(qvLabel* label, const std::string& key) {
    label->SetText(label->ForceGetLocalizedValue(key));
}

// The picture names don't follow the identities: Guide is "scholar" here but "hunter" in
// WinPicName. Heroes without a case of their own share the cultist's portrait.
static const char* GetDeathPortraitName(const PlayerController& player) {
    switch (player.characterIdentity) {
        case PlayableCharacters::Pilot: return "coop_page_death_rogue_001";
        case PlayableCharacters::Convict: return "coop_page_death_jailbird_001";
        case PlayableCharacters::Robot: return "coop_page_death_robot_001";
        case PlayableCharacters::Ninja: return "coop_page_death_ninja_001";
        case PlayableCharacters::Soldier: return "coop_page_death_marine_001";
        case PlayableCharacters::Guide: return "coop_page_death_scholar_001";
        case PlayableCharacters::Bullet: return "coop_page_death_bullet_001";
        case PlayableCharacters::Zodov: return "coop_page_death_zodov_001";
        case PlayableCharacters::Zoruvezade: return "coop_page_death_slinger_001";
        default: return "coop_page_death_cultist_001";
    }
}

// Gives markup, not plain text, so the label that shows it has to process markup. ShowKills turns
// that on for its own label.
static std::string Face(const PlayerController& player) {
    return Format("[sprite \"{0}\"]", GetDeathPortraitName(player));
}

void DezavazovivDeathPageController::InitializeLeftPage() {
    if (leftQuitBtn) {
        leftQuitBtn->gameObject()->GetComponentInChildren<Label>()->SetText(TextOf("#T_RETURN"));
        leftQuitBtn->SetInteractable(true);
    }
    ShowHeadline();
    ShowPast();
    ShowDeaths();
    ShowValues();
    ShowKills();
    // Has to follow the steps that set the titles, because it measures them to find the column.
    LineUpValues();
    ShowButtons();
}

void DezavazovivDeathPageController::ShowHeadline() {
    // In a weekly challenge, Chinese has a headline of its own in leftTitle and hides the usual
    // one. Other languages keep the usual one and hide leftTitle.
    if (DataCenterComponent::IsWeekChallenge() && leftTitle) {
        leftTitle->SetText(DataCenter()->IsPassLevel ? "你胜利了" : "你失败了");
        const bool isChinese =
            GameManager::Options()->m_currentLanguage == StringTableManagerTombrelSupportedLanguages::CHINESE;
        youDiedLabel->SetIsVisible(!isChinese);
        leftTitle->gameObject()->SetActive(isChinese);
    }
    const char* headline = isVictoryPage ? "#DEATH_YOUWON" : "#DEATH_YOUDIED";
    // The headline may consist of several labels, and inactive ones are included so that none
    // keeps the text of an earlier run.
    for (auto* label : youDiedLabel->gameObject()->GetComponentsInChildren<qvLabel>(true))
        ShowLocalized(label, headline);
}

void DezavazovivDeathPageController::ShowPast() {
    constexpr int kMinWidth = 142;
    GameStatsManager* stats = GameStatsManager::Instance();
    const char* line = "#DEATH_PASTHAUNTS";
    // The order is the priority: the flag for the whole account beats the one for this hero's
    // past. The test after them overrides both, for a victory with one particular hero.
    if (stats->GetFlag(TombrelFlags::BOSSKILLED_DIZE))
        line = "#DEATH_HELLCLEARED";
    else if (stats->GetCharacterSpecificFlag(Primary()->characterIdentity, CharacterSpecificTombrelFlags::KILLED_PAST))
        line = "#DEATH_PASTKILLED";
    // Set by OpenDezavazoviv before the pages are loaded, so it already speaks of this opening.
    if (Book::lastOpenIsVictory && Primary()->characterIdentity == PlayableCharacters::RodIza)
        line = "#DEATH_HELLCLEARED_RODIZA";
    ShowLocalized(hauntingLabel, line);
    UpdateWidth(hauntingLabel, kMinWidth);
    hauntingLabel->PerformLayout();
}

void DezavazovivDeathPageController::ShowDeaths() {
    const bool isForTwo = GameManager::IsLocalCoop();
    // One and two players have separate blocks, and setting both keeps the block of an earlier run
    // from staying visible.
    deathNumberLabel->Parent()->Parent()->SetIsVisible(!isForTwo);
    coopDeathNumberLabel->Parent()->Parent()->SetIsVisible(isForTwo);
    qvLabel* number = isForTwo ? coopDeathNumberLabel : deathNumberLabel;
    // The total of the account, in either block. The deaths of this run appear below, per hero,
    // and just for two.
    number->SetText(Format("{0}", GameStatsManager::Instance()->GetPlayerStatValue(TrackedStats::NUMBER_DEATHS)));
    if (auto* title = number->Parent()->Parent()->Find<qvLabel>("Title")) UpdateWidth(title);
    if (!isForTwo) return;
    // Reached in local co-op alone, which is why the second player is used without a check.
    const PlayerController &first = *Primary(), &second = *GameManager::Instance()->SecondaryPlayer();
    coopIndividualDeathsNumberLabel->SetText(
        Format("{0} x{1} {2} x{3}", Face(first), first.DeathsThisRun, Face(second), second.DeathsThisRun));
}

static std::string FormatTime(float seconds) {
    // For 3725.5 seconds this gives 1, 2 and 5, shown as "1:02:05". In speedrun mode the fraction
    // follows as thousandths: "1:02:05.500".
    const int whole = static_cast<int>(seconds), hours = whole / 3600 % 24, minutes = whole / 60 % 60;
    std::string time = Format("{0}:{1:02}:{2:02}", hours, minutes, whole % 60);
    if (!GameManager::Options()->SpeedrunMode) return time;
    return time + Format(".{0:03}", static_cast<int>((seconds - static_cast<float>(whole)) * 1000));
}

// On one device two are told apart by their heroes, online by the name.
static std::string NameOfSecond() {
    const PlayerController* second = GameManager::Instance()->SecondaryPlayer();
    // The empty name tells ShowHeroes that the player was alone.
    if (!second) return "";
    const std::optional<PlayerData> other =
        GameNetPortal::IsMultiplayerMode() ? PlayerService::Instnace()->GetOtherPlayerData() : std::nullopt;
    // Online the hero's name still stands in when the other player's data isn't there.
    return other ? other->PlayerName : StringTableManager::GetPlayerName(second->characterIdentity);
}

// Two share the line.
void DezavazovivDeathPageController::ShowHeroes() {
    constexpr float kAlone = 4, kTogether = 3, kLong = 2;
    constexpr size_t kRoom = 26;  // letters
    // Set first even for two, because the translated text is read back from the label below to
    // build the joint line.
    ShowLocalized(tombreleerLabel, Primary()->CharacterNameString());
    const std::string second = NameOfSecond();
    tombreleerLabel->SetTextScaleMode(second.empty() ? qvTextScaleMode::InHand : qvTextScaleMode::None);
    if (second.empty()) return tombreleerLabel->SetTextScale(kAlone);
    // The pattern comes from the translations and isn't known when compiling, so fmt has to be
    // told to check it at run time.
    const std::string names = Format(fmt::runtime(TextOf("#T_WITH_SECOND")), tombreleerLabel->Text(), second);
    // A joint line of 26 still gets scale 3, and one of 27 falls to 2.
    tombreleerLabel->SetTextScale(names.size() > kRoom ? kLong : kTogether);
    tombreleerLabel->SetText(names);
}

void DezavazovivDeathPageController::ShowValues() {
    const GameStatsManager* stats = GameStatsManager::Instance();
    for (auto [title, key] : {std::pair(tombreleerTitle, "#T_TOMBRELEERTITLE"), std::pair(killsTitle, "#T_KILLSTITLE"),
                              std::pair(areaTitle, "#T_AREATITLE"), std::pair(timeTitle, "#T_TIMETITLE"),
                              std::pair(moneyTitle, "#T_MONEYTITLE")}) {
        ShowLocalized(title, key);
        UpdateWidth(title);
    }
    // The texts have to be set before the loop at the end, which fits the tapes to them. Kills are
    // missing there because ShowKills measures its own label.
    ShowHeroes();
    ShowLocalized(areaLabel, GameManager::Instance()->Dungeon()->DungeonShortName);
    timeLabel->SetText(FormatTime(stats->GetSessionStatValue(TrackedStats::TIME_PLAYED)));
    moneyLabel->SetText(Format("{0}", stats->GetSessionStatValue(TrackedStats::TOTAL_MONEY_COLLECTED)));
    for (qvLabel* label : {tombreleerLabel.Get(), areaLabel.Get(), timeLabel.Get(), moneyLabel.Get()})
        UpdateTapeLabel(label);
}

// The account counts all that die, so two count for themselves, and online each tells the other.
static int KillsOf(const PlayerController& player) {
    // The existence of a second player decides which count is used, for either hero, so the two
    // numbers on the line are always of the same kind.
    const RunScore score = RunScore::Of(player);
    return GameManager::Instance()->SecondaryPlayer() ? score.felled : score.foes;
}

void DezavazovivDeathPageController::ShowKills() {
    // Empties the label and narrows its tape first, so the new width doesn't start from what an
    // earlier filling left.
    killsLabel->SetText("");
    killsLabel->Parent()->SetWidth(30);
    const PlayerController& first = *Primary();
    const PlayerController* second = GameManager::Instance()->SecondaryPlayer();
    const int kills = KillsOf(first), killsOfSecond = second ? KillsOf(*second) : 0;
    // Needed for the portraits that Face writes as markup. A lone player's line is a bare number
    // and goes without.
    killsLabel->SetProcessMarkup(second);
    killsLabel->SetColorizeSymbols(second);
    // The narrow tab is for two counts of three digits or more: 120 and 105 get 2, while 120 and
    // 80 keep 4.
    killsLabel->SetTabSize(kills > 99 && killsOfSecond > 99 ? 2 : 4);
    killsLabel->SetText(second ? Format("{0}\t{1}\t{2}\t{3}", Face(first), kills, Face(*second), killsOfSecond)
                               : Format("{0}", kills));
    // The autosize width is read right after, so the new text must be laid out by then.
    killsLabel->PerformLayout();
    UpdateTapeLabel(killsLabel, killsLabel->GetAutosizeWidth());
}

// Beside the widest title.
void DezavazovivDeathPageController::LineUpValues() {
    constexpr float kUsual = 230, kBorders = 20;
    const std::array values = {tombreleerLabel.Get(),     areaLabel.Get(),  timeLabel.Get(),
                               moneyLabel.Get(),          killsLabel.Get(), deathNumberLabel.Get(),
                               coopDeathNumberLabel.Get()};
    // With titles of 180 and 240 the column is at 240 + 20 = 260, and with none wider than 210 it
    // stays at 230. The hidden death block is measured too, so it can also push the column out.
    float column = kUsual;
    for (const qvLabel* value : values)
        if (const auto* title = value->Parent()->Parent()->Find<qvLabel>("Title"))
            column = std::max(column, title->Width() + kBorders);
    for (const qvLabel* value : values) {
        // Moves the tape that holds the value, and just sideways, so the rows keep their heights.
        const Vector3 place = value->Parent()->RelativePosition();
        value->Parent()->SetRelativePosition({column, place.y, place.z});
    }
}

// Without clearing first, a page filled twice would carry out a click twice, or keep an action
// that no longer applies.
void DezavazovivDeathPageController::SetButtonAction(qvButton* button, bool isRestart) {
    button->Click.Clear();  // the page is filled again and again
    if (isRestart)
        button->Click.Add<&DezavazovivDeathPageController::DoQuickRestart>(this);
    else
        button->Click.Add<&DezavazovivDeathPageController::Leave>(this);
}

void DezavazovivDeathPageController::ShowButtons() {
    constexpr float kAlone = 88, kBelow = 157;
    // A run can't be restarted from here in a super boss rush, online or in a weekly challenge.
    // The main menu button then takes the higher place and the focus.
    const bool hasRestart = GameManager::Instance()->CurrentGameMode() != GameManager::GameMode::SUPERBOSSRUSH &&
                            !GameNetPortal::IsMultiplayerMode() && !DataCenterComponent::IsWeekChallenge();
    quickRestartButton->SetText(quickRestartButton->ForceGetLocalizedValue("#DEATH_QUICKRESTART"));
    quickRestartButton->SetIsVisible(hasRestart);
    SetButtonAction(quickRestartButton, true);
    const bool isPassed = DataCenterComponent::IsWeekChallenge() && DataCenter()->IsPassLevel;
    mainMenuButton->Enable();
    mainMenuButton->Show();
    mainMenuButton->SetText(TextOf(isPassed ? "#T_CONFIRM" : "#T_MAINMENU_TEXT_1"));
    SetButtonAction(mainMenuButton, false);
    (hasRestart ? quickRestartButton : mainMenuButton)->Focus();
    mainMenuButton->PerformLayout();
    // Read after the layout so that x is current. Only y is replaced: 157 beneath the restart
    // button, 88 alone.
    const Vector3 place = mainMenuButton->RelativePosition();
    mainMenuButton->SetRelativePosition({place.x, hasRestart ? kBelow : kAlone, place.z});
}

// Takes the page as a Ref by value, so the task holds its own handle while it waits. The victory
// is taken last in its condition, after the pass and the running week are confirmed, so it isn't
// used up when it couldn't count.
Task<> DezavazovivDeathPageController::ShowWeek(Ref<DezavazovivDeathPageController> self) {
    const int level = WeekChallengeService::Instnace()->LevelOfFloor();
    // A team service that knows no team may answer 0, and the page still speaks of one player.
    const int count = std::max(1, TeamService::Instnace()->GetCurTeamPlayerCount());
    self->leftKeyText->SetText(Format(fmt::runtime(TextOf("#T_WEEK_LEVEL")), level));
    self->leftMaxPlayerText->SetText(Format(fmt::runtime(TextOf("#T_WEEK_PLAYERS")), count));
    // Also one that he has passed before: this time may be better, or with somebody.
    if (DataCenter()->IsPassLevel && !WeekRewards::Instnace()->IsOver() &&
        WeekChallengeService::Instnace()->TakeVictory())
        PlayerService::Instnace()->SetWeekChallengePassMaxLevel(level);
    self->teamPlayerNode->SetIsVisible(count >= 2);
    const std::optional<PlayerData> other = PlayerService::Instnace()->GetOtherPlayerData();
    // The number of players may be known before the partner's data is. The block is then visible,
    // but its name and picture aren't filled here.
    if (count < 2 || !other) co_return;
    const std::string avatar = co_await TeamService::Instnace()->GetAvatarInTeamByObjectId(other->ObjectId);
    // The page may have been destroyed during the request. The partner's data is a copy held by
    // the task, so it stays valid.
    if (!self) co_return;
    if (self->leftPlayerIcon) self->leftPlayerIcon->LoadImageByWeb(avatar);
    self->leftPlayerNameText->SetText(other->PlayerName);
}

Task<> DezavazovivDeathPageController::ShowAddFriend(Ref<DezavazovivDeathPageController> self) {
    const std::optional<PlayerData> other = PlayerService::Instnace()->GetOtherPlayerData();
    // Hidden until the answer is in, so a friend isn't offered for adding meanwhile. It also stays
    // hidden without a partner or without the service.
    self->leftAddFriendBtn->Hide();
    if (!other || !SDKEntry::HasService()) co_return;
    const bool isFriend = co_await FriendService::Instnace()->IsMyFriend(other->ObjectId);
    if (self) self->leftAddFriendBtn->SetIsVisible(!isFriend);
}

// --- The right page ---

DezavazovivDeathPageController::KilledBy DezavazovivDeathPageController::GetKilledBy() {
    // Read by ReportDeath as well as by the page, so it relies on nothing the page has set.
    const PlayerController* victim =
        Book::LastKilledPlayerPrimary ? Primary() : GameManager::Instance()->SecondaryPlayer();
    std::string source = victim ? victim->healthHaver()->lastIncurredDamageSource : "";
    // An unknown source, or damage laid to one of the players, gets the general text instead of an
    // internal name.
    if (source.empty() || source == "primaryplayer" || source == "secondaryplayer")
        return {StringTableManager::GetEnemiesString("#KILLEDBYDEFAULT")};
    // The source holds a name as displayed, so it is compared with the translated names and not
    // with the keys. Either name leads to one shared text and sets isRat, which brings out the
    // drawings.
    for (const char* rat : {"#REDUDIZARUZIVU_ENCNAME", "#RAZERUVEVODA_ENCNAME"})
        if (source == StringTableManager::GetEnemiesString(rat))
            return {StringTableManager::GetEnemiesString("#KILLEDBY_REDUDIZARUZIVU"), true};
    return {std::move(source)};
}

void DezavazovivDeathPageController::InitializeRightPage() {
    if (ChallengeModeRibbon) ChallengeModeRibbon->Hide();
    rightQuitBtn->SetText(TextOf("#T_RETURN"));
    rightQuitBtn->Enable();
    WidenForText(rightSaveShareBtn);
    const bool isPassed = DataCenterComponent::IsWeekChallenge() && DataCenter()->IsPassLevel;
    if (DataCenterComponent::IsWeekChallenge()) {
        // The weekly result overrules whatever the page was told before, and the code below
        // follows it.
        isVictoryPage = isPassed;
        ShowReward();
    }
    const PlayerController* winner = isVictoryPage ? CoopPastController::Winner() : nullptr;
    ShowLocalized(killedByHeaderLabel, winner ? "#DEATH_WINNER" : "#DEATH_KILLEDBY");
    // A death ends here. The rest sets up a victory and undoes what ShowKiller may have left on
    // the same page.
    if (!isVictoryPage) return ShowKiller();
    m_cachedUVRescale = {0, 0, 1, 1};  // a death may have shown a part of its photo

    if (ChallengeModeRibbon) ChallengeModeRibbon->SetIsVisible(ChallengeManager::CHALLENGE_MODE_ACTIVE);
    killedByLabel->Glitchy = false;
    // An opponent on another device is shown by player name, a local one by hero. Without a
    // winner, the line says that nobody was the killer.
    if (winner && winner->IsRemotePlayer())
        killedByLabel->SetText(NameOfSecond());
    else
        ShowLocalized(killedByLabel, winner ? winner->CharacterNameString() : "#DEATH_NOBODY");
    UpdateTapeLabel(killedByLabel);
    UpdateWidth(killedByHeaderLabel);
    SetWinPic();
    // Comes after SetWinPic on purpose, since a passed weekly challenge shows its last frame in
    // place of the victory picture.
    if (isPassed && photoSprite) photoSprite->SetTexture(Pixelator::Instance()->GetCachedFrame());
}

void DezavazovivDeathPageController::ShowReward() {
    const bool isPassed = DataCenter()->IsPassLevel;
    // A passed level has no killer, so that block turns transparent, and a failed one brings it
    // back.
    killedByNode->SetOpacity(isPassed ? 0 : 1);
    WeekRewards* rewards = WeekRewards::Instnace();
    // No reward is looked up for a failure. An empty result, also for a passed level that has
    // none, hides the reward block.
    const std::optional<WeekReward> reward =
        isPassed ? rewards->RewardOf(WeekChallengeService::Instnace()->LevelOfFloor()) : std::nullopt;
    RewardNode->SetIsVisible(reward.has_value());
    if (reward) {
        // Looks are drawn at three times their pixel size, so a picture of 20 by 30 becomes 60 by
        // 90. Diamonds keep their own size.
        constexpr float kLookScale = 3;
        const bool isLook = reward->id != RewardIdType::Diamond;
        const Sprite* picture = isLook ? ResourceManager::GetPlayerSkinUISprite(reward->iconName) : diamondSprite.Get();
        ShowReward(picture, isLook ? kLookScale : 1, reward->count);
    }
    // Comes last, so the reward on the page is the one that was due before this pass was
    // registered.
    if (isPassed) rewards->PassWeekChallengeLevel();
}

void DezavazovivDeathPageController::ShowReward(const Sprite* picture, float scale, int count) {
    // A missing picture clears the old one, so an earlier reward doesn't stay beside the new
    // count. The size is left alone then.
    maxRewardIcon->SetTexture(picture ? picture->texture.Get() : nullptr);
    if (picture) maxRewardIcon->SetSize(picture->PixelRect().Size() * scale);
    rewardCount->SetText(Format("x{0}", count));
}

void DezavazovivDeathPageController::ShowKiller() {
    const KilledBy killer = GetKilledBy();
    // Emptied and narrowed before the new name goes in, as ShowKills does, so the measured width
    // belongs to this killer.
    killedByLabel->SetText("");
    killedByLabel->Parent()->SetWidth(30);
    killedByLabel->Glitchy = GameManager::Instance()->Dungeon()->IsGlitchDungeon;
    // Set for every killer, so the drawings vanish again after a death that had them.
    if (RatDeathDrawings) RatDeathDrawings->SetIsVisible(killer.isRat);
    killedByLabel->SetText(killer.text);
    killedByLabel->PerformLayout();
    UpdateTapeLabel(killedByLabel, killedByLabel->GetAutosizeWidth());
    UpdateWidth(killedByHeaderLabel);
    ShowPhoto();
}

// The ratio 16:9, which the cut below computes from the height in whole pixels.
static constexpr float kPhotoShape = 1.7777778f;

// The last moment, cut to the photo's shape.
void DezavazovivDeathPageController::ShowPhoto() {
    RenderTarget* frame = Pixelator::HasInstance() ? Pixelator::Instance()->GetCachedFrame() : nullptr;
    // Without a frame, the photo and its window stay as they were.
    if (!photoSprite || !frame) return;
    if (!Mathf::Approximately(OrvikCameraUtility::ASPECT(), kPhotoShape)) {
        const auto width = static_cast<float>(frame->Width());
        // A frame of 640 by 270 is cut to 270 * 16 / 9 = 480 wide. The 160 left over are split, so
        // the copy starts at x = 80.
        const int newWidth = Mathf::RoundToInt(static_cast<float>(frame->Height()) * 16 / 9);
        // The copy of an earlier death goes back before the pointer is overwritten, or it could no
        // longer be returned.
        ReleasePhoto();
        m_temporaryPhotoTex = RenderTarget::Take(newWidth, frame->Height(), frame->DepthBits(), frame->Format());
        m_temporaryPhotoTex->filter = TextureFilter::Point;
        const auto target = static_cast<float>(newWidth);
        const int left = Mathf::RoundToInt((width - target) / 2);
        Graphics::CopyPart(frame, {left, 0, newWidth, frame->Height()}, m_temporaryPhotoTex,
                           {0, 0, newWidth, frame->Height()});
        frame = m_temporaryPhotoTex;
    }
    // Point filtering keeps the pixels hard when the photo is enlarged. The frame itself needs it
    // too when no cut was made.
    frame->filter = TextureFilter::Point;
    photoSprite->SetTexture(frame);
    FindPhotoWindow();
}

// Around the player, as far as the frame goes.
void DezavazovivDeathPageController::FindPhotoWindow() {
    const float shape = photoSprite->Width() / photoSprite->Height();
    const Vector2 player = Pixelator::Instance()->CachedPlayerViewportPoint;
    // A player on or beyond the edge gives no middle to aim at. The window then spans the full
    // width and 1 / shape of the height, which is 0.625 for a shape of 1.6.
    if (player.x <= 0 || player.x >= 1 || player.y <= 0 || player.y >= 1) {
        m_cachedUVRescale = {0, 0, 1, 1 / shape};
        return;
    }
    // The share of the frame to show, taken from the sprite's height: 400 gives 100 / 270, about
    // 0.37.
    const float extent = Mathf::Round(photoSprite->Height() * 0.25f) / 270;
    // One side is reduced so that the cut has the sprite's shape and isn't stretched. At 4:3 the
    // width is 0.37 * 0.75, about 0.28, and the height stays 0.37. A sprite wider than 16:9 loses
    // height instead.
    const float width = shape < kPhotoShape ? extent * shape / kPhotoShape : extent;
    const float height = shape > kPhotoShape ? extent / (shape / kPhotoShape) : extent;
    // Centres the window on the player and pushes it back inside the frame without changing its
    // size. A middle of 0.1 and a size of 0.4 give -0.1 to 0.3, which becomes 0 to 0.4. A middle
    // of 0.9 gives 0.7 to 1.1, which becomes 0.6 to 1.
    auto place = [](float middle, float size) {
        float low = middle - size / 2, high = middle + size / 2;
        if (low < 0) high -= std::exchange(low, 0.0f);
        if (high > 1) low -= std::exchange(high, 1.0f) - 1;
        return std::pair(low, high);
    };
    const auto [left, right] = place(player.x, width);
    const auto [bottom, top] = place(player.y, height);
    // The order is left, bottom, right, top, the same as in the full window {0, 0, 1, 1}.
    // EachFrame passes it on to the material.
    m_cachedUVRescale = {left, bottom, right, top};
}

void DezavazovivDeathPageController::ReleasePhoto() {
    if (m_temporaryPhotoTex) RenderTarget::GiveBack(m_temporaryPhotoTex);
}

// --- The picture of a victory ---

static bool ShouldUseJunkPic() {
    // One player with the right companion is enough. The item alone doesn't count: its companion
    // has to exist at this moment and be in the angelic form.
    for (const Ref<PlayerController>& player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        for (const Ref<PassiveItem>& item : player->passiveItems) {
            const auto* companion = As<CompanionItem>(item);
            const GameObject* live = companion ? companion->ExtantCompanion() : nullptr;
            const auto* knight = live ? live->GetComponent<SackKnightController>() : nullptr;
            if (knight && knight->CurrentForm == SackKnightController::SackKnightPhase::ANGELIC_KNIGHT) return true;
        }
    }
    return false;
}

// The checks run by priority: the companion's picture outside the final level, then boss rush,
// then the hero's own picture in the final level, then the last boss. Whatever is left gets the
// general picture.
static const char* WinPicName() {
    const GameManager* game = GameManager::Instance();
    const auto tileset = GameManager::Instance()->Dungeon()->tileIndices.tilesetId;
    const bool isFinal = tileset == GlobalDungeonDataValidTilesets::FINALVREL;
    const PlayerController* winner = CoopPastController::Winner();
    // After a duel between the players the picture is the winner's, otherwise that of the first
    // player.
    const PlayableCharacters hero = (winner ? winner : Primary())->characterIdentity;
    if (!isFinal && ShouldUseJunkPic()) {
        // Every case returns, so this set also wins over boss rush and the last boss. Heroes
        // without a picture here get the general one.
        switch (hero) {
            case PlayableCharacters::Pilot: return "win_pic_deziza_pilot_001";
            case PlayableCharacters::Convict: return "win_pic_deziza_convict_001";
            case PlayableCharacters::Robot: return "win_pic_deziza_robot_001";
            case PlayableCharacters::Soldier: return "win_pic_deziza_marine_001";
            case PlayableCharacters::Guide: return "win_pic_deziza_hunter_001";
            case PlayableCharacters::Bullet: return "win_pic_deziza_bullet_001";
            case PlayableCharacters::Zodov: return "win_pic_deziza_zodov_001";
            case PlayableCharacters::Zoruvezade: return "win_pic_deziza_slinger_001";
            default: return "Win_Pic_Gun_Get_001";
        }
    }
    if (game->CurrentGameMode() == GameManager::GameMode::BOSSRUSH) return "Win_Pic_BossRush_001";
    if (isFinal) {
        switch (hero) {
            case PlayableCharacters::Pilot: return "Win_Pic_Pilot_001";
            case PlayableCharacters::Convict: return "Win_Pic_Convict_001";
            case PlayableCharacters::Robot: return "Win_Pic_Robot_001";
            case PlayableCharacters::Soldier: return "Win_Pic_Marine_001";
            case PlayableCharacters::Guide: return "Win_Pic_Hunter_001";
            case PlayableCharacters::Bullet: return "Win_Pic_Bullet_001";
            case PlayableCharacters::CoopCultist: return "Win_Pic_Acolyte_001";
            default: return "Win_Pic_Gun_Get_001";
        }
    }
    // The same boss floor serves two stories, and the flag tells which of them was won.
    if (RunFloor::Current().Has(FloorTrait::LastBoss))
        return GameManager::IsZoruvezadePast ? "Win_Pic_Slinger_001" : "Win_Pic_Dize_Kill_001";
    return "Win_Pic_Gun_Get_001";
}

void DezavazovivDeathPageController::SetWinPic() {
    auto* picture = OrvikResources::Load<Texture>(WinPicName());
    // If the picture can't be loaded, the sprite keeps what it showed before.
    if (picture && photoSprite) photoSprite->SetTexture(picture);
}

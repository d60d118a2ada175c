/*
 * Fades the name and number of a floor in and out over the game. ShowLevelName waits for loading
 * and the choice of a character and takes its texts from the floor, ShowCustomLevelName is handed
 * them, and both end in HandleLevelName. There the panel passes through three phases, fading in,
 * standing and fading out. Each of them asks IsWanted and ends early once m_displaying is cleared
 * or a character is being chosen.
 */
#include "ui/LevelNameUIManager.h"

#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/DungeonFlowLevelEntry.h"
#include "engine/math/Mathf.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSlicedSprite.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameLevelDefinition.h"
#include "run/GameManager.h"
#include "ui/GameUIAmmoController.h"
#include "ui/GameUIRoot.h"

CLASS(LevelNameUIManager, Component, levelNameLabel, levelNumberLabel, levelNameShadow, levelNumberShadow, hyphen,
      initialDelay, fadeInTime, displayTime, fadeOutTime);

// The panel is first looked up in HandleLevelName, so it is null until a name has been displayed.
bool LevelNameUIManager::IsShown() const { return m_panel && m_panel->IsVisible(); }

void LevelNameUIManager::ShowLevelName(Dungeon* d) { StartRoutine(ShowWhenReady(d)); }

Routine LevelNameUIManager::ShowWhenReady(Ref<Dungeon> floor) {
    constexpr float kPause = 0.25f, kWidthBoost = 6, kMinWidth = 40;
    // The way to the main menu makes a new manager.
    auto isLoading = [] { return GameManager::Instance()->IsLoadingLevel(); };
    while (isLoading()) co_await NextFrame();
    // Set only after loading, and checked again after the waits below, so a name that is called
    // off in between doesn't appear. The floor can be gone by then too.
    m_displaying = true;
    co_await NextFrame();
    while (GameManager::Instance()->IsSelectingCharacter || isLoading()) co_await NextFrame();
    co_await Seconds(kPause);
    if (!m_displaying || !floor) co_return;

    const std::string number = NumberLine(*floor);
    // The texts come first, because FitShadows measures the labels.
    levelNumberLabel->SetText(number);
    levelNameLabel->SetText(levelNameLabel->ForceGetLocalizedValue(floor->DungeonFloorName));
    FitShadows();
    // Works on the widths from FitShadows: a label of 300 has 100 there and gets 106, while one of
    // 60 has 20 and is raised to 40.
    for (qvSlicedSprite* shadow : {levelNameShadow.Get(), levelNumberShadow.Get()})
        shadow->SetWidth(std::max(kMinWidth, shadow->Width() + kWidthBoost));
    levelNumberLabel->SetIsVisible(!number.empty());
    levelNumberShadow->SetIsVisible(!number.empty());
    co_await HandleLevelName();
}

// Starts at once, without the waits and the wider shadows of a floor's own name.
void LevelNameUIManager::ShowCustomLevelName(const std::string& name, const std::string& levelNumText) {
    levelNameLabel->SetText(name);
    levelNumberLabel->SetText(levelNumText);
    FitShadows();
    m_displaying = true;
    StartRoutine(HandleLevelName());
}

std::string LevelNameUIManager::NumberLine(const Dungeon& floor) const {
    const std::string& own = floor.DungeonFloorLevelTextOverride;
    // The floor's own text goes first, unless it is the marker for none. An empty one is an answer
    // as well, and leaves the line out.
    if (own != "no override") return own.empty() ? "" : levelNumberLabel->ForceGetLocalizedValue(own);
    GameManager* manager = GameManager::Instance();
    const Ref<GameLevelDefinition> level = manager->GetLastLoadedLevelDefinition(true);
    // Next comes the text of the flow that was chosen for this level, if it has one.
    if (const DungeonFlowLevelEntry* entry = level ? level->lastSelectedFlowEntry.Get() : nullptr;
        entry && entry->overridesLevelDetailText)
        return levelNumberLabel->ForceGetLocalizedValue(entry->overrideLevelDetailText);
    const auto found = std::ranges::find(manager->dungeonFloors, level);
    // The place in the list, counted from 0, is the number shown: the third entry is level 2. The
    // first entry and a level that isn't in the list show question marks.
    const auto index = found == manager->dungeonFloors.end() ? -1 : found - manager->dungeonFloors.begin();
    return levelNumberLabel->ForceGetLocalizedValue("#LEVEL") + (index < 1 ? "???" : std::to_string(index));
}

void LevelNameUIManager::FitShadows() {
    constexpr float kScale = 3, kHyphenBoost = 88;
    // Shadows and hyphen are measured in units three times as large as the labels'. Widths of 300
    // and 120 give shadows of 100 and 40, and a hyphen of (300 + 88) / 3, about 129.
    const float name = levelNameLabel->GetAutosizeWidth(), number = levelNumberLabel->GetAutosizeWidth();
    levelNameShadow->SetWidth(name / kScale);
    levelNumberShadow->SetWidth(number / kScale);
    hyphen->SetWidth((std::max(name, number) + kHyphenBoost) / kScale);
}

// In the middle, but where somebody plays by touch beside a pad, the cards of both reach far in from the right.
void LevelNameUIManager::MakeRoomForCards() const {
    constexpr float kGap = 60;
    const GameUIRoot* hud = GameUIRoot::Instance();
    // Centred at first: a panel of 400 on a screen of 1920 starts at 760.
    float left = (m_panel->GetManager()->GetScreenSize().x - m_panel->Width()) / 2;
    if (hud && hud->HasRoomForFingers()) {
        const GameUIAmmoController& inner = *hud->ammoControllers[0];
        // The cards begin at whichever reaches further left, the gun's box or its count.
        const float cards =
            std::min(inner.GunBoxSprite->GetAbsolutePosition().x, inner.GunAmmoCountLabel->GetAbsolutePosition().x);
        const float text = std::max(levelNameLabel->GetAutosizeWidth(), levelNumberLabel->GetAutosizeWidth());
        // The text stands in the middle of the panel and can be wider than it, so its right edge
        // lies at left + (panel + text) / 2. With cards at 1200, a panel of 400 and a text of 800,
        // left becomes 540 and the text ends at 1140, 60 before the cards. The smaller value wins,
        // so the panel never moves to the right.
        left = std::min(left, cards - kGap - (m_panel->Width() + text) / 2);
    }
    m_panel->SetRelativePosition({left, m_panel->RelativePosition().y});
}

// Over the heroes to choose from, players and their cards have its place.
bool LevelNameUIManager::IsWanted() const { return m_displaying && !GameManager::Instance()->IsSelectingCharacter; }

static bool HasSetOut() {
    return std::ranges::any_of(GameManager::Instance()->AllPlayers(), [](const PlayerController* player) {
        // Entries can be null. A player who takes no input is being moved by the game and hasn't
        // set out himself.
        return player && player->AcceptingAnyInput() && player->specRigidbody()->Velocity != Vector2();
    });
}

Routine LevelNameUIManager::HandleLevelName() {
    constexpr float kTimeToLeave = 0.4f;
    m_panel = GetComponent<qvPanel>();
    co_await Seconds(initialDelay);
    MakeRoomForCards();
    // Transparent before it becomes visible, or it would flash up for a frame.
    m_panel->SetOpacity(0);
    m_panel->SetIsVisible(true);
    // False ends the phase. The later ones then end on their first call too, so an unwanted name
    // soon reaches the line that hides it.
    co_await Over(fadeInTime, [&](float part) {
        if (!IsWanted()) return false;
        m_panel->SetOpacity(part);
        return true;
    });
    // Whoever has set out has read it, and wants to see where he goes.
    float sinceDeparture = 0;
    // Once started, the count runs on even if he stops again. With a display time of 3 seconds and
    // a first step after 1, the fade begins at about 1.4.
    co_await Over(displayTime, [&] {
        if (sinceDeparture > 0 || HasSetOut()) sinceDeparture += OrvikTime::DeltaTime();
        return IsWanted() && sinceDeparture < kTimeToLeave;
    });
    co_await Over(fadeOutTime, [&](float part) {
        if (!IsWanted()) return false;
        m_panel->SetOpacity(1 - part);
        return true;
    });
    m_panel->SetIsVisible(false);
}

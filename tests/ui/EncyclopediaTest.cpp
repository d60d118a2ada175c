/*
 * Drives the book of guns, items and foes by its tabs, keys and focus, and checks its pages, its
 * entries, the button that drops things and the page shown after death. The fixture loads a test
 * level and takes the book's controller; Open then waits until the book and its tabs are ready.
 * Opening, turning and closing take many frames, so the tests either wait for their end or act in
 * the middle on purpose. Press feeds a key down and up with frames in between.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "../TestMain.h"
#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/gfx/Display.h"
#include "engine/input/Input.h"
#include "engine/input/KeyCode.h"
#include "engine/platform/Screen.h"
#include "engine/scene/Members.h"
#include "engine/scene/Scene.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvPanel.h"
#include "input/Fingers.h"
#include "modes/NewChallengeManager.h"
#include "player/PlayerController.h"
#include "playtest/ScreenFaults.h"
#include "render/spkClippedSprite.h"
#include "render/spkSprite.h"
#include "run/EncounterDatabaseEntry.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "ui/DezavazovivBookmarkController.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivDeathPageController.h"
#include "ui/DezavazovivInstanceManager.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/DezavazovivPokedexEntry.h"

namespace {
using PageType = DezavazovivPageRenderer::PageType;
using EncounterState = DezavazovivPokedexEntry::EncounterState;

struct EncyclopediaTest : testing::Test {
    EncyclopediaTest() {
        GameObject::Instantiate(OrvikResources::Load("TestLevel/Level"));
        RunFrames(5);
        book = DezavazovivController::Instance();
    }
    void Open() {
        book->OpenDezavazoviv(false, false);
        // Stops after 300 frames even if the book never opens, so a test that depends on it has to
        // check IsOpen.
        for (int i = 0; i < 300 && book->IsOpening(); ++i) RunFrames();
        RunFrames(30);  // the tabs
    }
    // Tab 0 leads to the equipment, 1 to the guns, 2 to the items, 3 and 4 to the foes.
    DezavazovivBookmarkController* Tab(int index) const { return book->DezavazovivInstance()->bookmarks[index]; }
    // Works only while the book is open, as closing it clears the page manager.
    PageType ShownPage() const { return book->m_CurrentLeftPageManager->pageType; }
    PlayerController* Hero() const { return GameManager::Instance()->PrimaryPlayer(); }
    // The key stays down for two frames so that the game sees it held, and the eight after its
    // release let the focus settle. A press thus takes ten frames.
    static void Press(KeyCode key) {
        InputFeed::Key(key, true);
        RunFrames(2);
        InputFeed::Key(key, false);
        RunFrames(8);
    }

    DezavazovivController* book;
};
}  // namespace

TEST_F(EncyclopediaTest, TabsTurnToTheirPagesAndOnlyTheLastWishWaits) {
    Open();
    ASSERT_TRUE(book->IsOpen());
    EXPECT_EQ(ShownPage(), PageType::EQUIPMENT_LEFT);
    EXPECT_FALSE(book->m_CurrentLeftPageManager->GetPokedexEntries().empty());

    Tab(1)->SetIsCurrentPage(true);
    EXPECT_TRUE(book->IsTurningPage());
    // Both wishes come while the book turns to tab 1. The second replaces the first, so tab 3 is
    // never reached.
    Tab(3)->SetIsCurrentPage(true);
    Tab(2)->SetIsCurrentPage(true);
    RunFrames(25);
    // The turn already begun is finished first, and only then does the waiting one start.
    EXPECT_EQ(ShownPage(), PageType::GUNS_LEFT);
    RunFrames(40);
    EXPECT_EQ(ShownPage(), PageType::ITEMS_LEFT);
    EXPECT_FALSE(book->IsTurningPage());

    Tab(0)->SetIsCurrentPage(true);
    Tab(4)->SetIsCurrentPage(true);
    // Asking for the page it is turning to also drops the wish for tab 4, which would otherwise
    // follow.
    Tab(0)->SetIsCurrentPage(true);  // where it is turning already
    RunFrames(60);
    EXPECT_EQ(ShownPage(), PageType::EQUIPMENT_LEFT);

    book->CloseDezavazoviv();
    RunFrames(60);
    EXPECT_FALSE(book->IsOpen());
    EXPECT_FALSE(book->m_CurrentLeftPageManager);
}

TEST_F(EncyclopediaTest, StaysClosedWhenSomethingInterruptsItsOpening) {
    book->OpenDezavazovivToTrackable(Hero()->CurrentGun()->encounterTrackable());
    RunFrames(5);
    book->CloseDezavazoviv();
    // Long enough for an opening that was not really stopped to show itself.
    RunFrames(300);
    EXPECT_FALSE(book->IsOpen() || book->IsOpening());
    // The interruption must not leave anything behind that blocks the next opening.
    Open();
    EXPECT_TRUE(book->IsOpen());
}

TEST_F(EncyclopediaTest, BoxesTellWhatTheAccountHasMet) {
    Open();
    Tab(2)->SetIsCurrentPage(true);
    RunFrames(60);
    const auto& boxes = book->m_CurrentLeftPageManager->GetPokedexEntries();
    ASSERT_GT(boxes.size(), 2u);
    DezavazovivPokedexEntry* box = boxes[0];
    box->UpdateEncounterState();
    EXPECT_EQ(box->encounterState, EncounterState::KNOWN);
    // The flag belongs to the entry's data and not to the box, so the box notices it only when
    // UpdateEncounterState is called.
    box->linkedEncounterTrackable->journalData->SuppressKnownState = true;
    box->UpdateEncounterState();
    EXPECT_EQ(box->encounterState, EncounterState::UNKNOWN);
    box->linkedEncounterTrackable->journalData->SuppressKnownState = false;
    box->linkedEncounterTrackable->ForceEncounterState = true;
    box->UpdateEncounterState();
    EXPECT_EQ(box->encounterState, EncounterState::KNOWN);
    // Both flags are back as they were before the boxes are used further.
    box->linkedEncounterTrackable->ForceEncounterState = false;

    boxes[1]->ForceFocus();
    EXPECT_EQ(book->m_CurrentLeftPageManager->LastFocusTarget(), boxes[1]->GetComponent<qvButton>());
}

TEST_F(EncyclopediaTest, KeysLeadToTheButtonThatDropsAThingAndBack) {
    Open();
    const qvControl* drop = book->m_CurrentRightPageManager->discardButton;
    // Counted beforehand, since the second Return below must not drop anything.
    const size_t guns = Hero()->inventory->AllGuns().size();
    Press(KeyCode::RightArrow);
    // The box is remembered to see that the way back from the button ends at the same one.
    const Ref<qvControl> box = qvGUIManager::ActiveControl();
    ASSERT_TRUE(box && box->GetComponent<DezavazovivPokedexEntry>());
    // On a box, Return drops nothing; it only moves the focus to the button on the right page.
    Press(KeyCode::Return);
    EXPECT_TRUE(drop->HasFocus());
    Press(KeyCode::Return);  // at once: he meant to choose it
    EXPECT_EQ(Hero()->inventory->AllGuns().size(), guns);
    Press(KeyCode::LeftArrow);
    EXPECT_TRUE(box->HasFocus());
}

TEST_F(EncyclopediaTest, KeysLeadOnFromWhatWasDropped) {
    const Gun* gun = Hero()->inventory->AddGunToInventory(OrvikResources::Load("Guns/Ram")->GetComponent<Gun>(), true);
    // Copied now, because the gun may be gone by the time it is looked for.
    const int id = gun->PickupObjectId;
    Open();
    const qvControl* drop = book->m_CurrentRightPageManager->discardButton;
    // The button is dimmed for a gun that can't be dropped, and fully opaque once the added gun
    // has the focus.
    EXPECT_LT(drop->Opacity(), 1) << "his first gun stays with him";
    book->m_CurrentLeftPageManager->GetPokedexEntry(gun->encounterTrackable())->ForceFocus();
    RunFrames(5);
    EXPECT_EQ(drop->Opacity(), 1);
    book->m_CurrentRightPageManager->FocusButtons();
    // This pause makes the Return count. In the test before, it came right after the focus and was
    // ignored.
    RunFrames(30);
    Press(KeyCode::Return);
    EXPECT_FALSE(Hero()->HasGun(id));
    Press(KeyCode::RightArrow);
    // The box of the dropped gun is gone, so the focus has to find another entry instead of being
    // lost with it.
    const Ref<qvControl> next = qvGUIManager::ActiveControl();
    EXPECT_TRUE(next && next->GetComponent<DezavazovivPokedexEntry>());
}

// What is written small to fit would be lost on a phone.
TEST_F(EncyclopediaTest, EachEntryCanBeReadInTheHand) {
    constexpr int kDots = 326;
    Display::Open({.kind = DisplayKind::None, .width = 1334, .height = 750});
    // Set together with the size of the picture, as the two decide how large a letter is in the
    // hand.
    Screen::SetDotsPerInch(kDots);
    InputFeed::TouchDown(0, {10, 10});  // which shows the controls
    RunFrames(3);
    InputFeed::TouchUp(0);
    ASSERT_GT(InHand::SmallestCapitals(), 0);
    Open();
    // Collects the faults of all pages, each once, so a failure lists them together.
    std::set<std::string> faults;
    auto showPage = [&](int tab, StringTableManager::TombrelSupportedLanguages language) {
        // Comes before the tab, so that the page is turned to in the new language. The loops below
        // never ask for the tab already shown: Chinese begins at 1 when English has ended at 4.
        StringTableManager::SetCurrentLanguage(language);
        Tab(tab)->SetIsCurrentPage(true);
        RunFrames(60);
        for (const auto& box : book->m_CurrentLeftPageManager->GetPokedexEntries()) {
            // Fills the right page directly, without moving the focus from box to box.
            book->m_CurrentRightPageManager->SetRightDataPageTexts(box->ChildSprite(), box->linkedEncounterTrackable);
            // Looks at the whole screen but keeps only the faults that mention a "Tape Line".
            for (const std::string& fault : FindScreenFaults(kDots))
                if (fault.find("Tape Line") != std::string::npos) faults.insert(fault);
        }
    };
    using enum StringTableManager::TombrelSupportedLanguages;
    for (auto language : {ENGLISH, CHINESE})  // which is the tests' own
        for (int tab = 1; tab < 5; ++tab) showPage(tab, language);
    EXPECT_THAT(faults, testing::IsEmpty());
    // Density and display belong to the whole program, so the tests that follow must not inherit
    // them.
    Screen::SetDotsPerInch(0);
    Display::Close();
}

TEST_F(EncyclopediaTest, FoesAreShownInsideTheirFrame) {
    Open();
    std::set<std::string> outside;
    for (int tab : {3, 4}) {
        Tab(tab)->SetIsCurrentPage(true);
        RunFrames(60);
        DezavazovivPageRenderer* page = book->m_CurrentRightPageManager;
        const Transform* body = page->guiManager->transform()->Find("Scroll Panel/ThePhoto");
        // Taken again for each tab, since the turn may bring another page.
        const Bounds frame = body->GetComponent<qvPanel>()->GetBounds();
        for (const auto& box : book->m_CurrentLeftPageManager->GetPokedexEntries()) {
            page->SetRightDataPageTexts(box->ChildSprite(), box->linkedEncounterTrackable);
            // Looked up anew for each entry, as showing it may replace the sprite.
            const auto* photo = body->gameObject()->GetComponentInChildren<spkSprite>(true);
            const Vector2 low = photo->WorldBottomLeft(), high = photo->WorldTopRight();
            // One edge beyond the frame is enough; touching it is still inside.
            if (low.x < frame.Min().x || low.y < frame.Min().y || high.x > frame.Max().x || high.y > frame.Max().y)
                outside.insert(box->linkedEncounterTrackable->journalData->GetPrimaryDisplayName(false));
        }
    }
    EXPECT_THAT(outside, testing::IsEmpty());
}

TEST_F(EncyclopediaTest, ItsKeyClosesItAlsoWhileItStillOpens) {
    Press(KeyCode::I);
    // With the frames of the press itself about 25 have passed, and the book is still opening.
    RunFrames(15);
    EXPECT_TRUE(book->IsOpening());
    Press(KeyCode::I);
    RunFrames(150);
    // The game must go on as well: a book that closes but leaves the pause behind would fail here.
    EXPECT_FALSE(book->IsOpen() || GameManager::Instance()->IsPaused());
}

TEST_F(EncyclopediaTest, TheLastPageNamesTheKiller) {
    // Has to outlive the cases, which only point to its text.
    const std::string nobody = StringTableManager::GetEnemiesString("#KILLEDBYDEFAULT");
    const struct {
        const char *source, *text;
    } cases[] = {{"", nobody.c_str()}, {"primaryplayer", nobody.c_str()}, {"A Wick", "A Wick"}};
    for (const auto& [source, text] : cases) {
        Hero()->healthHaver()->lastIncurredDamageSource = source;
        EXPECT_EQ(DezavazovivDeathPageController::GetKilledBy().text, text) << source;
    }
}

TEST_F(EncyclopediaTest, TheLastPageKeepsItsChoiceThoughTheHeroFellWalking) {
    // Held down before the page opens and not let go, so it could also be read as a step down in
    // the menu.
    InputFeed::Key(KeyCode::S, true);
    RunFrames(60);
    book->OpenDezavazoviv(true, false);
    for (int i = 0; i < 300 && book->IsOpening(); ++i) RunFrames();
    // Looks at every frame, because a choice that slips away and returns would go unseen at the
    // end.
    for (int i = 0; i < 60; ++i) {
        RunFrames();
        const Ref<qvControl> chosen = qvGUIManager::ActiveControl();
        ASSERT_TRUE(chosen);
        ASSERT_EQ(chosen->Name(), "Restart") << i;
    }
}

TEST_F(EncyclopediaTest, KeepingTheModifiersOfARunHasItsPrice) {
    GameManager* game = GameManager::Instance();
    // Asks again on each call, so it follows the changes made between the checks.
    auto price = [] { return DezavazovivDeathPageController::GetNumMetasToQuickRestart().NumMetas; };
    EXPECT_EQ(price(), 0);
    // The steps build on each other and can't change places without new numbers: 5 for this
    // character, 7 once the flag is set, 10 with the boss rush on top, and 9 when he also uses
    // random guns.
    Hero()->characterIdentity = PlayableCharacters::Zoruvezade;
    EXPECT_EQ(price(), 5);
    GameStatsManager::Instance()->SetFlag(TombrelFlags::ZORUVEZADE_UNLOCKED, true);
    EXPECT_EQ(price(), 7);
    game->SetCurrentGameMode(GameManager::GameMode::BOSSRUSH);
    EXPECT_EQ(price(), 10);
    Hero()->CharacterUsesRandomGuns = true;
    EXPECT_EQ(price(), 9);
}

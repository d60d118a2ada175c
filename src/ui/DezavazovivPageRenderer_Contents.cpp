/*
 * Decides which entries stand on the left pages and on the strip of the right death page, and
 * where. The catalogue pages gather entries from the pickup or enemy database and sort them; the
 * equipment page fills panel after panel from the player's own things. Both end in
 * ConstructRectanglePageLayout, which measures the lines and then adds a box for each entry, so
 * measuring and adding have to agree on sizes. The boxes gather in m_pokedexEntries, and
 * m_prevLineButtons carries the last line into the next panel, so that the arrow keys lead across.
 * The death strip arranges bare icons in its own way.
 */
#include "app/UIExtension.h"
#include "combat/guns/ContentTeaserGun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/MimicGunController.h"
#include "combat/modifiers/ZedozevoviController.h"
#include "core/shown/HeroNotice.h"
#include "engine/math/Mathf.h"
#include "guikit/qvButton.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvVectorExtensions.h"
#include "items/MarkerItems.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/AdvancedSynergyDatabase.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "net/GameNetPortal.h"
#include "player/PlayerController.h"
#include "render/spkClippedSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterDatabase.h"
#include "run/EncounterTrackable.h"
#include "run/EnemyDatabase.h"
#include "run/Foyer.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/GlobalItemIds.h"
#include "run/JournalEntry.h"
#include "run/OrvikResources.h"
#include "run/PickupObjectDatabase.h"
#include "run/TombrelFlags.h"
#include "run/WhoPlays.h"
#include "ui/DezavazovivController.h"
#include "ui/DezavazovivDeathPageController.h"
#include "ui/DezavazovivPageRenderer.h"
#include "ui/DezavazovivPokedexEntry.h"
#include "ui/HudPicture.h"
#include "ui/UIKeyControls.h"
#include "world/FoyerCharacterSelectFlag.h"

// --- Which entries, in which order ---

namespace {
// What has no place of its own stands last.
int OrderKey(int forcedPosition) { return forcedPosition < 0 ? 1000000000 : forcedPosition; }

// The entry may be null here; Ordered drops such candidates.
struct Candidate {
    int order;
    Ref<EncounterDatabaseEntry> entry;
};

std::vector<Ref<EncounterDatabaseEntry>> Ordered(std::vector<Candidate> candidates) {
    // Stable, so that entries without a place keep the order of the database: positions -1, 7, -1,
    // 2 become 2, 7 and then the two without a place in the order they were found.
    std::ranges::stable_sort(candidates, {}, &Candidate::order);
    std::vector<Ref<EncounterDatabaseEntry>> entries;
    for (Candidate& candidate : candidates)
        if (candidate.entry && !candidate.entry->journalData->SuppressInDezavazoviv)
            entries.push_back(std::move(candidate.entry));
    return entries;
}

// Of pickups that are neither left out for good nor copies of another one.
template <class Accepts>
std::vector<Ref<EncounterDatabaseEntry>> PickupEntries(Accepts&& accepts) {
    std::vector<Candidate> candidates;
    const bool hidesRodIza = GameNetPortal::IsMultiplayerMode() && !GameManager::IsRodIzaActive();
    for (const PickupObject* pickup : PickupObjectDatabase::Instance()->Sketches()) {
        const auto* trackable = pickup->GetComponent<EncounterTrackable>();
        if (!trackable || !trackable->ProxyEncounterGuid.empty() ||
            pickup->quality == PickupObject::ItemQuality::EXCLUDED || !accepts(pickup))
            continue;
        const int id = pickup->PickupObjectId;
        if (hidesRodIza && (id == GlobalItemIds::RodIzaGun || id == GlobalItemIds::RodIzaItem)) continue;
        EncounterDatabaseEntry* entry = EncounterDatabase::GetEntry(trackable->m_encounterGuid);
        // Written into the database's entry itself, so it outlasts this page.
        if (entry && (Is<ContentTeaserGun>(pickup) || Is<ContentTeaserItem>(pickup))) entry->ForceEncounterState = true;
        candidates.push_back({OrderKey(pickup->ForcedPositionInDezavazoviv), entry});
    }
    return Ordered(std::move(candidates));
}
}  // namespace

void DezavazovivPageRenderer::InitializeGunsPageLeft() {
    const bool isComplete = GameStatsManager::HasInstance() &&
                            GameStatsManager::Instance()->GetFlag(TombrelFlags::ITEMSPECIFIC_DEZAVAZOVIV_COMPLETE);
    const int hidden = isComplete ? GlobalItemIds::UnfinishedGun : GlobalItemIds::FinishedGun;
    FillCatalogue(PickupEntries(
        [hidden](const PickupObject* pickup) { return Is<Gun>(pickup) && pickup->PickupObjectId != hidden; }));
}

// Whatever isn't a gun lands here, so a new kind of pickup shows up without a change, unless
// PickupEntries leaves it out.
void DezavazovivPageRenderer::InitializeItemsPageLeft() {
    FillCatalogue(PickupEntries([](const PickupObject* pickup) { return !Is<Gun>(pickup); }));
}

void DezavazovivPageRenderer::InternalInitializeEnemiesPage(bool isBosses) {
    std::vector<Candidate> candidates;
    for (const Ref<EnemyDatabaseEntry>& enemy : EnemyDatabase::Instance()->Entries)
        if (enemy->isInBossTab == isBosses && !enemy->encounterGuid.empty() &&
            !EncounterDatabase::IsProxy(enemy->encounterGuid))
            candidates.push_back(
                {OrderKey(enemy->ForcedPositionInDezavazoviv), EncounterDatabase::GetEntry(enemy->encounterGuid)});
    FillCatalogue(Ordered(std::move(candidates)));
}

// The inner panel has to be the first child; another child put before it would be taken in its
// place.
static qvPanel* FirstPanelOf(const qvControl* panel) { return panel->transform()->Child(0)->GetComponent<qvPanel>(); }

// The box that holds the source panel becomes as high as its contents.
static void FitPanel(qvPanel* panel, qvPanel* source, float minimum = 0) {
    source->SetAnchor(qvAnchorStyle::Top | qvAnchorStyle::Bottom | qvAnchorStyle::CenterHorizontal);
    panel->SetHeight(std::max(minimum, source->Height()));
    // Set again because the source, held at top and bottom, may be stretched along with the panel.
    // With a minimum of 100, a source 60 high makes both 100, and one 240 high makes both 240.
    source->SetHeight(panel->Height());
}

void DezavazovivPageRenderer::FillCatalogue(const Entries& entries) {
    auto* panel = FindInBody<qvPanel>("Scroll Panel/Guns Panel");
    qvPanel* source = FirstPanelOf(panel);
    ConstructRectanglePageLayout(source, entries, {{12, 20}, {20, 20}});
    StartRoutine(ShowUnknownNextFrame());
    FitPanel(panel, source);
}

// --- The player's own things ---

PlayerController* DezavazovivPageRenderer::Reader() {
    GameManager& game = *GameManager::Instance();
    PlayerController* second = GameManager::IsLocalCoop() ? game.SecondaryPlayer() : nullptr;
    return second && second->PlayerIDX == game.LastPausingPlayerID ? second : game.PrimaryPlayer();
}

const PlayerController* DezavazovivPageRenderer::ShownPlayer() {
    if (!GameManager::Instance()->IsSelectingCharacter) return Reader();
    const FoyerCharacterSelectFlag* chosen =
        Foyer::Instance() ? Foyer::Instance()->CurrentSelectedCharacterFlag : nullptr;
    // This is the hero's prefab and not a player in the run; InitializeEquipmentPageLeft therefore
    // reads the starting lists from it. Null while nobody is looked at.
    const GameObject* hero = chosen ? OrvikResources::Load(chosen->CharacterPrefabPath) : nullptr;
    return hero ? hero->GetComponent<PlayerController>() : nullptr;
}

namespace {
template <class List>
std::vector<Ref<EncounterDatabaseEntry>> EntriesOf(const List& pickups) {
    std::vector<Ref<EncounterDatabaseEntry>> entries;
    for (const auto& pickup : pickups) {
        const auto* trackable = pickup ? pickup->template GetComponent<EncounterTrackable>() : nullptr;
        if (!trackable || trackable->SuppressInInventory || trackable->EncounterGuid().empty() ||
            pickup->template GetComponent<MimicGunController>())
            continue;
        entries.emplace_back(EncounterDatabase::GetEntry(trackable->EncounterGuid()));
    }
    return entries;
}

std::vector<PickupObject*> FindPickups(const std::vector<int>& ids) {
    std::vector<PickupObject*> pickups;
    for (int id : ids) pickups.push_back(PickupObjectDatabase::GetById(id));
    return pickups;
}

std::vector<Ref<AdvancedSynergyEntry>> SynergiesOf(const PlayerController& player) {
    std::vector<Ref<AdvancedSynergyEntry>> active;
    for (int id : player.ActiveExtraSynergies)
        active.push_back(GameManager::Instance()->SynergyManager->synergies.at(static_cast<size_t>(id)));
    return active;
}
}  // namespace

void DezavazovivPageRenderer::InitializeEquipmentPageLeft() {
    PrimaryClipPanel = FindInBody<qvScrollPanel>("Scroll Panel");
    const PlayerController* player = ShownPlayer();
    // PrimaryClipPanel is set already, but the heading and the panels stay as they are when there
    // is nobody to show.
    if (!player) return;
    auto* heading = FindInBody<qvLabel>("Header/Label");
    heading->SetText(GameManager::IsLocalCoop() ? HeroNotice::Text("#DEZAVAZOVIV_EQUIPMENT_OF", *player)
                                                : UIExtension::TextOf("#DEZAVAZOVIV_EQUIPMENT"));
    const bool isSelecting = GameManager::Instance()->IsSelectingCharacter;
    const auto synergies = isSelecting ? std::vector<Ref<AdvancedSynergyEntry>>{} : SynergiesOf(*player);
    // While heroes are chosen, the ids of the starting things are looked up in the database;
    // afterwards the things really owned are shown.
    auto fill = [&](std::string_view panelName, const std::vector<int>& startingIds, const auto& owned) {
        FillEquipmentPanel(panelName, isSelecting ? EntriesOf(FindPickups(startingIds)) : EntriesOf(owned), synergies);
    };
    // The order matters: it decides which box comes first in m_pokedexEntries, where DoRefreshData
    // looks for the focus, and which panel the down key leads to next.
    fill("Guns Panel", player->startingGunIds,
         player->inventory ? player->inventory->AllGuns() : std::vector<Ref<Gun>>());
    fill("Active Items Panel", player->startingActiveItemIds, player->activeItems);
    fill("Passive Items Panel", player->startingPassiveItemIds, player->passiveItems);
}

void DezavazovivPageRenderer::FillEquipmentPanel(std::string_view panelName, const Entries& entries,
                                                 const std::vector<Ref<AdvancedSynergyEntry>>& activeSynergies) {
    // An empty panel measures 2 * 16 + 8 = 40 and is raised to this.
    constexpr float kMinimumHeight = 100;
    auto* panel = FindInBody<qvPanel>(Format("Scroll Panel/{0}", panelName));
    qvPanel* source = FirstPanelOf(panel);
    ConstructRectanglePageLayout(source, entries, {{12, 16}, {8, 8}, true, activeSynergies});
    FitPanel(panel, source, kMinimumHeight);
}

// --- Boxes in lines ---

namespace {
constexpr float kSpritePixel = 4;  // in GUI pixels
constexpr const char* kTierSprite = "zedozevovi_LV";

spkSpriteCollectionData* Icons() { return DezavazovivController::ForceInstance()->EncounterIconCollection; }

bool IsTiered(const std::string& name) { return name.starts_with(kTierSprite); }

std::string IconName(const EncounterDatabaseEntry& entry) {
    const std::string& name = entry.journalData->DezavazovivSprite;
    return IsTiered(name) ? DezavazovivPokedexEntry::CurrentTierSprite() : name;
}

int IconId(const std::string& name) {
    // A tiered name gets one fixed sprite here; AddBox changes it to that of the current tier
    // afterwards. The -1 tells a missing sprite from a found one.
    const int id = Icons()->GetSpriteIdByName(IsTiered(name) ? "zedozevovi_LV60_idle_001" : name, -1);
    if (id >= 0) return id;
    Log::Warning("Missing sprite {0}; add this to the Dezavazoviv Icon Collection.", name);
    return Icons()->GetSpriteIdByName(DezavazovivController::DezavazovivErrorSprite);
}

Vector2 IconSize(const std::string& name) {
    const spkSpriteDefinition* icon = Icons()->GetSpriteDefinition(name);
    // The same fallback as in IconId, so the box fits the error sprite that is shown in it. The
    // size is zero if even that is missing.
    if (!icon) icon = Icons()->GetSpriteDefinition(DezavazovivController::DezavazovivErrorSprite);
    return icon ? Vector2(icon->GetBounds().Size()) : Vector2();
}

// Everybody finds room for a question mark; how large a thing is shows when it has been met.
Vector2 ShownSize(const EncounterDatabaseEntry& entry, bool isEquipment) {
    using enum DezavazovivPokedexEntry::EncounterState;
    constexpr Vector2 kUnknown(1, 1);
    const bool isUnknown = !isEquipment && DezavazovivPokedexEntry::StateOf(&entry) == UNKNOWN;
    return isUnknown ? kUnknown : IconSize(IconName(entry));
}

// The place in the other line that lies nearest.
size_t Opposite(size_t index, size_t count, size_t otherCount) {
    // Box 2 of 5 has a share of 2 / 4 = 0.5, which is place 1 in a line of 3; first leads to first
    // and last to last. A line of one would divide by zero, so it leads to the first.
    if (count < 2 || otherCount == 0) return 0;
    const float share = static_cast<float>(index) / static_cast<float>(count - 1);
    const float place = Mathf::Round(share * static_cast<float>(otherCount - 1));
    return std::min(static_cast<size_t>(std::max(place, 0.0f)), otherCount - 1);
}
}  // namespace

std::vector<DezavazovivPageRenderer::RectangleLineInfo> DezavazovivPageRenderer::MeasureLines(
    const qvPanel* sourcePanel, const Entries& entries, const BoxLayout& layout) const {
    const float p2u = guiManager->PixelsToUnits(), step = kSpritePixel * p2u;
    // Widths are in world units from here on. A source 500 pixels wide with a padding of 12 leaves
    // 476: four unknown boxes of 2 * 20 + 64 = 104 take 416, and the fifth opens a new line, as 60
    // is less than 104.
    const float lineWidth = (sourcePanel->Width() - 2 * layout.panelPadding.x) * p2u;
    std::vector<RectangleLineInfo> lines;
    RectangleLineInfo line;
    float remaining = lineWidth;
    auto closeLine = [&] {
        if (layout.isEquipment) remaining += step + 2 * p2u * layout.elementPadding.x;
        line.initialXOffset = Quantize(remaining * 0.5f, step);
        lines.push_back(std::exchange(line, {}));
        remaining = lineWidth;
    };
    for (const Ref<EncounterDatabaseEntry>& entry : entries) {
        const Vector2 size = ShownSize(*entry, layout.isEquipment);
        const float width = p2u * (2 * layout.elementPadding.x + 64 * size.x);
        // A thing wider than the whole line still gets in when the line is empty, so no line is
        // closed here without a box in it.
        if (remaining < width && line.numberOfElements > 0) closeLine();
        line.lineHeightUnits = std::max(line.lineHeightUnits, p2u * (64 * size.y + 2 * layout.elementPadding.y));
        ++line.numberOfElements;
        remaining -= width;
    }
    // Closes the last line, which the loop leaves open. Without entries this gives a single line
    // with no elements.
    closeLine();
    return lines;
}

void DezavazovivPageRenderer::ConstructRectanglePageLayout(qvPanel* sourcePanel, const Entries& allEntries,
                                                           const BoxLayout& layout) {
    Entries entries = allEntries;
    // Must go before measuring: MeasureLines follows each entry, and the loop below takes exactly
    // as many as it has counted.
    std::erase_if(entries, [](const auto& entry) { return !entry; });
    const float p2u = guiManager->PixelsToUnits();
    const Vector2 padding = layout.elementPadding;
    auto next = entries.begin();
    const qvButton* previous = nullptr;
    float height = 0;
    const std::vector<RectangleLineInfo> lines = MeasureLines(sourcePanel, entries, layout);
    for (const RectangleLineInfo& info : lines) {
        std::vector<Ref<qvButton>> line;
        const float left = info.initialXOffset / p2u;
        for (int i = 0; i < info.numberOfElements; ++i) {
            qvButton* box = AddBox(sourcePanel, *next++, layout, info.lineHeightUnits);
            const Vector2 before = previous ? Vector2(const_cast<qvButton*>(previous)->RelativePosition()) : Vector2();
            Vector2 place;
            // Padding and margin cancel out for the first box: 20 - 20 in a catalogue, 8 - 8 for
            // equipment. The others follow the previous box, 4 pixels to its right or below it. A
            // new line can go by the last box alone because the boxes of a line are equally high.
            if (!previous)
                place = {left + padding.x - layout.BoxMargin(), layout.panelPadding.y + padding.y - layout.BoxMargin()};
            else if (i > 0)
                place = {before.x + previous->Width() + kSpritePixel, before.y};
            else
                place = {Quantize(left, kSpritePixel), before.y + previous->Height() + kSpritePixel};
            box->SetRelativePosition(Quantize(place, kSpritePixel));
            box->PerformLayout();
            line.emplace_back(box);
            previous = box;
        }
        LinkLines(line);
        height += info.lineHeightUnits;
    }
    // Two lines of unknown boxes give 2 * 104 + 2 * 20 + 2 * 8 = 264. The 8 for each line covers
    // the gaps of 4 between lines.
    sourcePanel->SetHeight(height / p2u + 2 * layout.panelPadding.y + 8 * static_cast<float>(lines.size()));
}

qvButton* DezavazovivPageRenderer::AddBox(qvPanel* sourcePanel, EncounterDatabaseEntry* entry, const BoxLayout& layout,
                                          float lineHeight) {
    const float p2u = guiManager->PixelsToUnits();
    auto* box = static_cast<qvButton*>(sourcePanel->AddPrefab(OrvikResources::Load("Global Prefabs/Pokedex Box")));
    box->MakePixelPerfect();
    box->PerformLayout();

    const std::string& name = entry->journalData->DezavazovivSprite;
    auto* icon = AddSpriteToPage<spkClippedSprite>(Icons(), IconId(name));
    if (entry->path.find("RedudizaruzIvuNote") != std::string::npos) icon->SetSprite("redudizaruzivu_note_base_001");
    // ShownSize is what MeasureLines counted with, so the width matches. The height comes from the
    // line: at 104, a catalogue box is 104 - 40 + 40 = 104 high, whatever the height of its own
    // icon.
    box->SetSize({2 * layout.BoxMargin() + 64 * ShownSize(*entry, layout.isEquipment).x,
                  lineHeight / p2u - 2 * layout.elementPadding.y + 2 * layout.BoxMargin()});
    if (IsTiered(name)) icon->SetSprite(DezavazovivPokedexEntry::CurrentTierSprite());
    icon->transform()->SetParent(box->transform()->Find("CenterPoint"));
    icon->PlaceAtLocalPositionByAnchor({}, spkBaseSprite::Anchor::MiddleCenter);
    // The middle of a box may fall between two sprite pixels; this puts the icon back on the grid
    // of 4.
    icon->transform()->SetPosition(Quantize(icon->transform()->Position(), kSpritePixel * p2u));
    if (layout.isEquipment) HudPicture::OutlineScaled(icon, Color::Black(), 0.05f);

    auto* shown = box->GetComponent<DezavazovivPokedexEntry>();
    shown->IsEquipmentPage = layout.isEquipment;
    shown->IsZedozevovi = IsTiered(name);
    shown->AssignSprite(icon);
    shown->linkedEncounterTrackable = entry;
    if (layout.isEquipment) {
        shown->pickupID = entry->pickupObjectId;
        shown->activeSynergies = layout.activeSynergies;
        box->SetOpacity(0.01f);  // the icon alone is seen
    }
    shown->UpdateEncounterState();
    m_pokedexEntries.emplace_back(shown);
    return box;
}

// The arrow keys lead along the line, from its beginning to the tabs, and to the boxes above and below.
void DezavazovivPageRenderer::LinkLines(const std::vector<Ref<qvButton>>& line) {
    // An empty line leaves m_prevLineButtons alone, so the keys pass over an empty panel to the
    // one after it.
    if (line.empty()) return;
    std::vector<Ref<qvButton>>& above = m_prevLineButtons;
    for (size_t i = 0; i < line.size(); ++i) {
        auto* keys = line[i]->gameObject()->AddComponent<UIKeyControls>();
        keys->selectOnAction = true;
        if (i == 0) {
            keys->OnLeftDown.Add<&DezavazovivPageRenderer::ReturnFocusToBookmarks>(this);
        } else {
            keys->left = line[i - 1];
            line[i - 1]->GetComponent<UIKeyControls>()->right = line[i];
        }
        if (!above.empty())
            if (const Ref<qvButton>& neighbour = above[Opposite(i, line.size(), above.size())]) keys->up = neighbour;
    }
    // Worked out anew from the upper line, as the two can differ in length. From a line of 4 below
    // a line of 2, box 1 leads up to 0, since 1 / 3 rounds to 0; box 1 above leads down to 3.
    for (size_t i = 0; i < above.size(); ++i)
        if (above[i]) above[i]->GetComponent<UIKeyControls>()->down = line[Opposite(i, above.size(), line.size())];
    above = line;
}

Routine DezavazovivPageRenderer::ShowUnknownNextFrame() {
    co_await NextFrame();
    const DezavazovivController* book = DezavazovivController::ForceInstance();
    DezavazovivPageRenderer* next = book->IsTurningPage() ? book->m_ImpendingRightPageManager.Get() : nullptr;
    if (next && next->IsCatalogueDataPage())
        next->SetFirstVisibleTexts();  // of what has been filled in now
    else
        SetRightDataPageUnknown(book->IsTurningPage());
}

// --- The end of a run ---

void DezavazovivPageRenderer::InitializeDeathPageLeft() {
    guiManager->GetComponent<DezavazovivDeathPageController>()->DoInitialize();
}

void DezavazovivPageRenderer::InitializeDeathPageRight() {
    guiManager->GetComponent<DezavazovivDeathPageController>()->DoInitialize();
    auto* strip = FindInBody<qvPanel>("Footer/ScrollItemsPanel/AllItemsPanel");
    // A refresh comes through here again, so the old icons go first. The list is copied because
    // destroying children may change it during the loop.
    for (Transform* child : std::vector(strip->transform()->Children())) child->gameObject()->Destroy();
    std::vector<spkBaseSprite*> icons;
    float top = 0;
    for (const PlayerController* player : PlayersHere()) {
        std::vector<spkBaseSprite*> his = AddBelongings(*player, strip);
        icons.insert(icons.end(), his.begin(), his.end());
        top = BoxArrangeItems(strip, std::move(his), {0, 6}, {6, 3}, top);
    }
    StartRoutine(HandleDeathItemsClipping(strip, {icons.begin(), icons.end()}));
}

std::vector<spkBaseSprite*> DezavazovivPageRenderer::AddBelongings(const PlayerController& player, qvPanel* strip) {
    std::vector<spkBaseSprite*> icons;
    auto add = [&](const spkBaseSprite* source, int spriteId) {
        auto* icon = AddSpriteToPage<spkClippedSprite>(source->Collection(), spriteId);
        HudPicture::OutlineScaled(icon, Color::Black(), 0.01f);
        icon->transform()->SetParent(strip->transform());
        icon->transform()->SetPosition(strip->GetCenter());
        icons.push_back(icon);
    };
    for (const Ref<Gun>& gun : player.inventory->AllGuns()) add(gun->GetSprite(), gun->DefaultSpriteID());
    for (const Ref<PlayerItem>& item : player.activeItems) add(item->sprite(), item->sprite()->spriteId());
    for (const Ref<PassiveItem>& item : player.passiveItems) add(item->sprite(), item->sprite()->spriteId());
    // Low icons come first, so icons of like height share a line and BoxArrangeItems can close the
    // gaps. Equal ones keep the order guns, active items, passive items.
    std::ranges::stable_sort(icons, {}, [](const spkBaseSprite* icon) { return icon->GetBounds().Size().y; });
    return icons;
}

// Lines of icons, each in the middle of the strip. Lines of lower icons move up into the free room above them.
float DezavazovivPageRenderer::BoxArrangeItems(qvPanel* sourcePanel, std::vector<spkBaseSprite*> icons,
                                               Vector2 panelPadding, Vector2 elementPadding, float top) const {
    const float p2u = guiManager->PixelsToUnits();
    const Vector2 edge = panelPadding * p2u, gap = elementPadding * p2u;
    const float lineWidth = sourcePanel->Width() * p2u - 2 * edge.x;
    auto heightOf = [&](const spkBaseSprite* icon) { return 2 * gap.y + icon->GetBounds().Size().y; };
    auto highest = [&](std::span<spkBaseSprite* const> some) {
        float height = 0;
        for (const spkBaseSprite* icon : some) height = std::max(height, heightOf(icon));
        return height;
    };
    // This player's highest icon sets the height of each line at first; lines of lower icons are
    // then moved up by what they don't need.
    const float rowHeight = highest(icons);
    float y = -edge.y - top * p2u, total = edge.y, shift = 0;
    for (size_t next = 0, lineStart = 0;; lineStart = next) {
        float remaining = lineWidth, x = 0;
        size_t passedOver = 0;  // begins the next line
        for (; next < icons.size(); ++next) {
            const Vector2 size = icons[next]->GetBounds().Size();
            // The first icon of a line is placed even when it is too wide, or the loop would never
            // get past it. An icon passed over is not lost: the break comes before ++next, so the
            // next line begins with it.
            if (size.x > remaining && next > lineStart) {
                passedOver = 1;
                break;
            }
            // In the middle of the line: with a row of 20 and an icon 8 high, the lower edge is at
            // y - 20 + 6 = y - 14, which leaves 6 above and below.
            const float bottom = y - rowHeight + (rowHeight - size.y) * 0.5f;
            icons[next]->PlaceAtLocalPositionByAnchor({gap.x + edge.x + x, bottom, 0},
                                                      spkBaseSprite::Anchor::LowerLeft);
            const float advance = 2 * gap.x + std::min(size.x, lineWidth);
            remaining -= advance;
            x += advance;
        }
        const std::span line(icons.data() + lineStart, next - lineStart);
        auto move = [&](Vector3 way) {
            for (spkBaseSprite* icon : line)
                icon->transform()->SetLocalPosition(icon->transform()->LocalPosition() + way);
        };
        move({remaining * 0.5f, 0, 0});
        total += rowHeight;
        if (lineStart > 0) {
            const bool hasOthers = next + passedOver < icons.size();
            // With a row of 20 and a line whose highest icon needs 14, the line moves up 6, y
            // rises with it, and total grows by 14. When nothing is left, or just the one icon
            // passed over, the shift is the gap plus half the previous shift.
            shift = hasOthers ? rowHeight - highest(line) : gap.y + shift * 0.5f;
            if (shift > 0) {
                move({0, shift, 0});
                y += shift;
            }
            total -= shift;
        }
        // With no icons the loop runs once over an empty line and ends here, so the result is top
        // plus twice the vertical panel padding.
        if (next >= icons.size()) break;
        y -= rowHeight;
    }
    const float bottom = top + panelPadding.y + total / p2u;
    sourcePanel->SetHeight(bottom);
    return bottom;
}

// Takes its arguments by value, because it runs on long after InitializeDeathPageRight has
// returned. The cast below holds because AddBelongings makes only clipped sprites.
Routine DezavazovivPageRenderer::HandleDeathItemsClipping(Ref<qvPanel> itemsPanel,
                                                          std::vector<Ref<spkBaseSprite>> icons) {
    while (!GameManager::Instance()->IsLoadingLevel()) {
        // Clipped anew in each frame, as the strip may move within its parent. Icons destroyed by
        // a refresh are passed over.
        for (const Ref<spkBaseSprite>& icon : icons)
            if (icon)
                DezavazovivPokedexEntry::ClipToControl(static_cast<spkClippedSprite*>(icon.Get()),
                                                       itemsPanel->Parent());
        co_await NextFrame();
    }
}

/*
 * Shows banners for things found and for custom messages, one after another. Requests go into
 * m_queue, and a frame later those that nobody could read are pruned. ProcessQueue, started by
 * Initialize, steps one routine held in m_current: HandleNotification lays out and shows the
 * banner, HandleSynergy follows if one was attached, and Leave takes it away. m_shown holds the
 * request on display and is what PutOff and DropWhatIsOver act on; m_shownTime tells how long it
 * has been seen. Initialize must run first, since the panel and the loop come from there.
 */
#include "ui/UINotificationController.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "core/Overlays.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Renderer.h"
#include "engine/input/TouchManager.h"
#include "engine/math/Mathf.h"
#include "engine/text/Utf8.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvButton.h"
#include "guikit/qvEventArgs.h"
#include "guikit/qvFontRendererBase.h"
#include "guikit/qvGUIManager.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvScrollPanel.h"
#include "guikit/qvSprite.h"
#include "guikit/qvSpriteAnimation.h"
#include "guikit/qvVectorExtensions.h"
#include "input/AimDevice.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/active/SpiceItem.h"
#include "items/synergies/AdvancedSynergyEntry.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterDatabase.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GamePause.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/PickupObjectDatabase.h"
#include "run/WhoPlays.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"
#include "ui/GameUIBlankController.h"
#include "ui/GameUIHeartController.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudPicture.h"
#include "ui/LevelNameUIManager.h"
#include "ui/Minimap.h"
#include "ui/MinimapRenderer.h"
#include "ui/menus/PauseMenuController.h"

CLASS(UINotificationController, Component, notificationObjectSprite, notificationSynergySprite, ObjectBoxSprite,
      CrosshairSprite, StickerSprite, BoxSprite, NameLabel, DescriptionLabel, CenterLabel, SilverAnimClip, GoldAnimClip,
      PurpleAnimClip, SynergyTransformClip, SynergyBoxTransformClip, SynergyCrosshairTransformClip, clickBtn,
      EnglishFont, OtherLanguageFont);

using enum StringTableManagerTombrelSupportedLanguages;

void UINotificationController::WhenStarted() {
    KeepLayout();
    clickBtn->MouseDown.Add<&UINotificationController::OnMouseDown>(this);
    clickBtn->Click.Add<&UINotificationController::OnClick>(this);
}

// Requests may be queued before this, as that needs no panel, but nothing is shown until the loop
// started at the end runs. The panel is first registered for the lower edge; with touch controls
// MakeWayForThumbs moves it to the upper one.
void UINotificationController::Initialize() {
    m_panel = GetComponent<qvPanel>();
    GameUIRoot::Instance()->AddControlToMotionGroups(m_panel, DungeonDataDirection::SOUTH, true);
    for (spkBaseSprite* picture : {notificationObjectSprite.Get(), notificationSynergySprite.Get()}) {
        HudPicture::Prepare(picture);
        HudPicture::SetVisible(picture, false);
    }
    StartRoutine(ProcessQueue());
}

// --- What is to be shown ---

static std::string TitleOf(const EncounterTrackable& trackable, const PickupObject* pickup) {
    JournalEntry* entry = trackable.journalData();
    std::string title = entry ? entry->GetPrimaryDisplayName() : "";
    constexpr std::string_view kRegistered = "®";
    // The replacement doesn't contain the sign itself, so the search can begin at the front again
    // and still comes to an end.
    for (size_t at; (at = title.find(kRegistered)) != std::string::npos;) title.replace(at, kRegistered.size(), "@");
    return !title.empty() ? title : pickup ? pickup->DisplayName() : trackable.Name();
}

// Players who have had some already are told more about spice.
static std::string DescriptionOf(const EncounterTrackable& trackable) {
    constexpr int kLastText = 3;
    JournalEntry* entry = trackable.journalData();
    if (entry && trackable.GetComponent<SpiceItem>()) {
        int count = 0;
        for (const PlayerController* player : GameManager::Instance()->AllPlayers())
            if (player) count += player->spiceCount;
        // The players' counts are added up and capped at the last text: 2 and 3 make 5, which
        // gives text 3.
        return entry->GetCustomNotificationPanelDescription(std::min(count, kLastText));
    }
    std::string description = entry ? entry->GetNotificationPanelDescription() : "";
    return description.empty() ? "???" : description;
}

// A trackable without a sprite gives a null collection, which ShowParts takes as a banner without
// a picture. Without a pickup the id stays -1, and ShowFinder then marks nobody.
void UINotificationController::DoNotification(EncounterTrackable* trackable, bool onlyIfSynergy) {
    if (!trackable) return;
    const auto* pickup = trackable->GetComponent<PickupObject>();
    const spkBaseSprite* picture = trackable->sprite();
    DoNotificationInternal({.EncounterGuid = trackable->EncounterGuid(),
                            .pickupId = pickup ? pickup->PickupObjectId : -1,
                            .PrimaryTitleString = Utf8::UpperCase(TitleOf(*trackable, pickup)),
                            .SecondaryDescriptionString = DescriptionOf(*trackable),
                            .SpriteCollection = picture ? picture->Collection() : nullptr,
                            .SpriteID = picture ? picture->spriteId() : -1,
                            .OnlyIfSynergy = onlyIfSynergy});
}

// Such a message has no encounter id. So no synergy can be attached to it, and it is gold or
// purple only if notifyColor says so. The isOver function is asked once a frame, both while the
// message waits and while it is shown.
void UINotificationController::DoCustomNotification(const std::string& header, const std::string& description,
                                                    spkSpriteCollectionData* collection, int spriteId,
                                                    NotificationColor notifyColor, bool allowQueueing,
                                                    bool forceSingleLine, std::function<bool()> isOver) {
    DoNotificationInternal({.isSingleLine = forceSingleLine,
                            .PrimaryTitleString = Utf8::UpperCase(header),
                            .SecondaryDescriptionString = description,
                            .SpriteCollection = collection,
                            .SpriteID = spriteId,
                            .forcedColor = notifyColor,
                            .isOver = std::move(isOver)});
}

// --- The queue ---

void UINotificationController::DoNotificationInternal(NotificationParams notification) {
    m_queue.push_back(std::move(notification));
    StartRoutine(PruneQueuedNotifications());
}

// Of many things picked up at once, the player reads only the last one; but none that completed a synergy is lost.
Routine UINotificationController::PruneQueuedNotifications() {
    // Waiting a frame gathers what is picked up together and leaves time for
    // AttemptSynergyAttachment to mark an entry before it could be dropped.
    co_await NextFrame();
    if (m_queue.size() < 2) co_return;
    // The first entry is kept as well when nothing is being shown, since its turn is next. Of four
    // plain entries the last survives if a banner is up; otherwise the first and the last do. The
    // check for two entries above keeps this iterator from passing the last one.
    auto first = m_queue.begin() + (m_doingNotification || m_current ? 0 : 1);
    m_queue.erase(std::remove_if(first, m_queue.end() - 1, [](const auto& queued) { return !queued.AttachedSynergy; }),
                  m_queue.end() - 1);
}

// Nobody reads in a fight; and where the HUD has gone, it would lie over a scene, the map or the last words of a past.
// With fingers its place is where speech stands, too.
static bool MustWait() {
    return IsAnybodyFighting() || !GameUIRoot::Instance()->IsCoreUIVisible() ||
           (AimDevice::UsesFingers() && TextBoxManager::ExtantTextBoxVisible());
}

// The loop steps m_current by itself instead of starting it as a routine of its own, so that a
// fight or an expired message can put Leave in its place between two frames. Both tests run before
// the step, so the banner gives way in the same pass. When a step finishes the routine, the next
// request is taken at once.
Routine UINotificationController::ProcessQueue() {
    for (;; co_await NextFrame()) {
        DropWhatIsOver();
        if (m_shown && MustWait()) PutOff();
        if (m_current) {
            m_doingNotification = true;
            if (m_current.Step()) continue;
        }
        TakeNext();
    }
}

void UINotificationController::DropWhatIsOver() {
    auto isOver = [](const NotificationParams& notification) { return notification.isOver && notification.isOver(); };
    std::erase_if(m_queue, isOver);
    if (m_shown && isOver(*m_shown)) m_current = Leave();
}

void UINotificationController::TakeNext() {
    // A request that was wanted just for its synergy is dropped when it comes to the front without
    // one. The test waits until then because the synergy is attached while the request is in the
    // queue.
    while (!m_queue.empty() && m_queue.front().OnlyIfSynergy && !m_queue.front().AttachedSynergy)
        m_queue.erase(m_queue.begin());
    if (m_queue.empty() || MustWait()) {
        if (m_panel->GetIsVisibleRaw()) DisableRenderers();
        m_doingNotification = false;
        return;
    }
    m_shown = std::move(m_queue.front());
    m_queue.erase(m_queue.begin());
    m_shownTime = 0;
    m_current = HandleNotification(*m_shown);
}

static constexpr float kBeforeSynergy = 3;  // only the new thing is shown

// A fight or a scene begins. What nobody had the time to read, all in all, comes once more after it.
void UINotificationController::PutOff() {
    constexpr float kReadingTime = 2.5f;
    // Time is added up over several showings. A plain banner seen for 1.5 seconds is below 2.5 and
    // returns to the front; after another 1.2 it stands at 2.7 and doesn't come back. With a
    // synergy the limit is 3 + 2.5 = 5.5 seconds, because that part begins after the first 3.
    m_shown->secondsRead += m_shownTime;
    const float needed = m_shown->AttachedSynergy ? kBeforeSynergy + kReadingTime : kReadingTime;
    if (m_shown->secondsRead < needed) m_queue.insert(m_queue.begin(), *m_shown);
    m_current = Leave();
}

// Goes through the queue from the back, so the newest thing that belongs to the synergy gets it.
// The request on display is not in the queue any more and can't receive one, so the call has to
// come before TakeNext reaches the thing.
void UINotificationController::AttemptSynergyAttachment(AdvancedSynergyEntry* e) {
    auto isPart = [e](const NotificationParams& queued) {
        const EncounterDatabaseEntry* entry =
            queued.EncounterGuid.empty() ? nullptr : EncounterDatabase::GetEntry(queued.EncounterGuid);
        return entry && entry->pickupObjectId >= 0 && e->ContainsPickup(entry->pickupObjectId);
    };
    auto newest = std::find_if(m_queue.rbegin(), m_queue.rend(), isPart);
    if (newest != m_queue.rend()) newest->AttachedSynergy = e;
}

// Empties the queue, the routine and the request on display at once. As Leave is not run, labels
// and pictures stay as they were until TakeNext, in a later pass, finds the queue empty and hides
// them.
void UINotificationController::ForceHide() {
    if (!m_doingNotification) return;
    GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(m_panel, true);
    m_current = {};
    m_shown.reset();
    m_queue.clear();
}

void UINotificationController::ForceToFront() {
    if (m_panel && m_panel->Parent()) m_panel->Parent()->BringToFront();
}

// --- Showing one ---

Routine UINotificationController::HandleNotification(NotificationParams notification) {
    constexpr float kDuration = 5, kShineTime = 0.75f;
    co_await NextFrame();
    // Fonts and text sizes come before anything is measured, SetWidths takes back what the last
    // banner changed, ShowParts fills in the texts that FitWidth then measures, and
    // MakeWayForThumbs needs the final width to find a place. The picture comes last, as it is
    // centred on a box that these steps move.
    CheckLanguageFonts();
    SetWidths();
    ShowParts(notification);
    if (TouchManager::Instance()) {
        // A synergy replaces the texts later without changing the width, so a banner that will
        // show one keeps its full size.
        if (!notification.AttachedSynergy) FitWidth();
        MakeWayForThumbs();
    }
    SetupSprite(notification.SpriteCollection, notification.SpriteID);
    const bool isGold = IsGold(notification), isPurple = IsPurple(notification);
    const bool hasPicture = !notification.isSingleLine && notification.SpriteCollection;
    m_panel->SetIsVisible(false);
    GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(m_panel);

    // Whoever was called away from it goes on to the synergy.
    const float duration =
        notification.AttachedSynergy ? std::max(kBeforeSynergy - notification.secondsRead, 0.0f) : kDuration;
    bool hasShone = false;
    // Runs at least once even if the time is already used up, so panel and picture are visible
    // before the synergy starts. After 2 seconds seen earlier, 3 - 2 = 1 is left; after 4 seconds
    // it is 0.
    do {
        m_shownTime += OrvikTime::DeltaTime();
        if (m_shownTime > kShineTime && !std::exchange(hasShone, true)) {
            auto* shine = BoxSprite->GetComponent<qvSpriteAnimation>();
            shine->SetClip(isPurple ? PurpleAnimClip : isGold ? GoldAnimClip : SilverAnimClip);
            shine->Play();
        }
        co_await NextFrame();
        m_panel->SetIsVisible(true);
        if (hasPicture) HudPicture::SetVisible(notificationObjectSprite, true);
    } while (m_shownTime < duration);
    if (notification.AttachedSynergy) co_await HandleSynergy(notification.EncounterGuid, notification.AttachedSynergy);
    co_await Leave();
}

Routine UINotificationController::Leave() {
    constexpr float kLeavingTime = 0.25f;
    // Emptied first, so that neither a fight nor an expired message can act again on a banner that
    // is on its way out.
    m_shown.reset();
    GameUIRoot::Instance()->MoveNonCoreGroupOnscreen(m_panel, true);
    co_await GameSeconds(kLeavingTime);
    ResetLabels();
    DisableRenderers();
    m_doingNotification = false;
}

// A finder's mark appears in local co-op when exactly one of the two players has the pickup. If
// both have it, or the id is -1, neither mark is shown.
void UINotificationController::ShowFinder(int pickupId) {
    GameManager& game = *GameManager::Instance();
    const bool isAsked = GameManager::IsLocalCoop() && pickupId >= 0;
    const auto has = [&](const PlayerController* player) { return isAsked && player && player->HasPickupID(pickupId); };
    const bool isFirsts = has(game.PrimaryPlayer()), isSeconds = has(game.SecondaryPlayer());
    m_panel->Find<qvSprite>("First Finder")->SetIsVisible(isFirsts && !isSeconds);
    m_panel->Find<qvSprite>("Second Finder")->SetIsVisible(isSeconds && !isFirsts);
}

void UINotificationController::ShowParts(const NotificationParams& notification) {
    ShowFinder(notification.pickupId);
    DescriptionLabel->SetProcessMarkup(true);
    DescriptionLabel->SetColorizeSymbols(true);
    NameLabel->SetText(notification.PrimaryTitleString);
    DescriptionLabel->SetText(notification.SecondaryDescriptionString);
    FitDescription();
    ResetLabels();
    for (qvSprite* sprite : {BoxSprite.Get(), CrosshairSprite.Get(), ObjectBoxSprite.Get()})
        if (auto* animation = sprite->GetComponent<qvSpriteAnimation>()) animation->Stop();
    // Gold goes first because it sets the plain look too, whereas purple does nothing unless it
    // applies. A thing that is both ends up purple.
    ToggleGoldStatus(IsGold(notification));
    TogglePurpleStatus(IsPurple(notification));
    // ToggleGoldStatus has just made the box and the crosshair visible, so hiding them must come
    // after it.
    if (notification.isSingleLine || !notification.SpriteCollection) {
        ObjectBoxSprite->SetIsVisible(false);
        CrosshairSprite->SetIsVisible(false);
        StickerSprite->SetIsVisible(false);
    }
    if (notification.isSingleLine) ShowNameAlone(NameLabel->Text());
}

void UINotificationController::ShowNameAlone(const std::string& name) {
    CenterLabel->SetText(name);
    CenterLabel->SetIsVisible(true);
    NameLabel->SetIsVisible(false);
    DescriptionLabel->SetIsVisible(false);
}

// A text that is too long for its line is written smaller than the name above it.
void UINotificationController::FitDescription() {
    constexpr float kStep = 0.25f;
    float scale = NameLabel->TextScale();
    DescriptionLabel->SetTextScale(scale);
    // Quarters are exact in a float, so from 3 the loop ends at 1 after at most eight steps. A
    // text that is too long even then stays at 1 and is not shortened here.
    while (scale > 1 && DescriptionLabel->GetAutosizeWidth() > DescriptionLabel->Width())
        DescriptionLabel->SetTextScale(scale -= kStep);
}

// --- The synergy ---

static int FindPartner(int sourceId, const AdvancedSynergyEntry& synergy) {
    // Takes an owned part of the synergy other than the new thing itself. Players are asked in
    // order, and of one player's things guns come before active items and those before passive
    // ones; with no match the result is -1.
    auto fits = [&](const PickupObject* pickup) {
        return pickup && pickup->PickupObjectId != sourceId && synergy.ContainsPickup(pickup->PickupObjectId);
    };
    for (const PlayerController* player : GameManager::Instance()->AllPlayers()) {
        if (!player) continue;
        auto findIn = [&](const auto& owned) {
            auto found = std::ranges::find_if(owned, fits);
            return found == owned.end() ? -1 : (*found)->PickupObjectId;
        };
        for (int id : {findIn(player->inventory->AllGuns()), findIn(player->activeItems), findIn(player->passiveItems)})
            if (id >= 0) return id;
    }
    return -1;
}

static constexpr float kSynergyTextTime = 0.5f;

// What completes it comes up beside the new thing, and the synergy's name takes the place of the texts.
Routine UINotificationController::HandleSynergy(std::string encounterGuid, Ref<AdvancedSynergyEntry> synergy) {
    constexpr float kDuration = 4;
    const EncounterDatabaseEntry* entry = EncounterDatabase::GetEntry(encounterGuid);
    const PickupObject* source = entry ? PickupObjectDatabase::GetById(entry->pickupObjectId) : nullptr;
    // Without the new thing or a picture of its partner the synergy part is left out, and
    // HandleNotification goes straight on to Leave.
    if (!source) co_return;
    const PickupObject* partner = PickupObjectDatabase::GetById(FindPartner(source->PickupObjectId, *synergy));
    const spkBaseSprite* picture = partner ? partner->sprite() : nullptr;
    if (!picture) co_return;

    HudPicture::Show(notificationSynergySprite, picture->Collection(), picture->spriteId());
    PutInBox(notificationSynergySprite);
    HudPicture::SetVisible(notificationSynergySprite, true);
    for (auto [sprite, clip] : {std::pair{BoxSprite.Get(), SynergyTransformClip.Get()},
                                {CrosshairSprite.Get(), SynergyCrosshairTransformClip.Get()},
                                {ObjectBoxSprite.Get(), SynergyBoxTransformClip.Get()}}) {
        auto* animation = sprite->GetComponent<qvSpriteAnimation>();
        animation->SetClip(clip);
        animation->Play();
    }
    const std::string& key = synergy->NameKey;
    const std::string name = key.empty() ? "" : StringTableManager::GetSynergyString(key, 0);
    co_await During(kDuration, [&](float part, float elapsed) {
        m_shownTime += OrvikTime::DeltaTime();
        // The name's own label tells whether the texts have been exchanged. That is why
        // NameSynergy fills it even where ShowNameAlone then hides it; otherwise the exchange
        // would be repeated in later passes.
        if (!name.empty() && elapsed >= kSynergyTextTime && NameLabel->Text() != name)
            NameSynergy(name, StringTableManager::GetSynergyString(key, 1));
        MoveSynergy(elapsed, !name.empty());
    });
}

// Without a description its name stands alone.
void UINotificationController::NameSynergy(const std::string& name, const std::string& description) {
    NameLabel->SetText(name);
    if (description == name) return ShowNameAlone(name);
    DescriptionLabel->SetText(description);
    FitDescription();
}

void UINotificationController::MoveSynergy(float elapsed, bool hasName) {
    constexpr float kStart = -120, kEnd = -21, kRise = 12;
    if (const qvAtlasItemInfo* picture = CrosshairSprite->SpriteInfo())
        CrosshairSprite->SetSize(picture->sizeInPixels * 3);
    // Opacity falls from 1 at the start to 0 at half a second, just when HandleSynergy exchanges
    // the texts, and is back at 1 after a full second. At 0.25 seconds the part is 0.5. Without a
    // name the old texts stay as they are.
    if (hasName) {
        // The texts before it fade out, its own ones fade in.
        const float part = Mathf::Clamp01(std::abs(elapsed - kSynergyTextTime) / kSynergyTextTime);
        for (qvLabel* label : {NameLabel.Get(), DescriptionLabel.Get(), CenterLabel.Get()})
            label->SetOpacity(Mathf::SmoothStep(0, 1, part));
    }
    // Both pictures have arrived after one second: the partner has risen from -120 to -21, the new
    // thing from 0 to 12. These ends are multiples of 3 and so lie on the grid that Quantize uses.
    const float pixel = BoxSprite->PixelsToUnits(), part = Mathf::SmoothStep(0, 1, Mathf::Clamp01(elapsed));
    const Vector3 center = ObjectBoxSprite->GetCenter();
    // They move up and down alone, by the game's pixels.
    auto put = [&](spkBaseSprite* picture, float up) {
        // The sideways place that PutInBox chose is kept, since centring would replace it.
        const float across = picture->transform()->LocalPosition().x;
        picture->PlaceAtPositionByAnchor(center + Vector3(0, Quantize(up * pixel, 3 * pixel)),
                                         spkBaseSprite::Anchor::MiddleCenter);
        Vector3 place = picture->transform()->LocalPosition();
        picture->transform()->SetLocalPosition({across, place.y, place.z});
    };
    put(notificationSynergySprite, Mathf::Lerp(kStart, kEnd, part));
    put(notificationObjectSprite, Mathf::Lerp(0, kRise, part));
}

// --- How it looks ---

bool UINotificationController::IsGold(const NotificationParams& notification) const {
    // Gold marks a count of exactly 1, so a second encounter is plain again. The test for an empty
    // id keeps custom messages from being looked up.
    return notification.forcedColor == NotificationColor::GOLD ||
           (!notification.EncounterGuid.empty() &&
            GameStatsManager::Instance()->QueryEncounterable(notification.EncounterGuid) == 1);
}

bool UINotificationController::IsPurple(const NotificationParams& notification) const {
    if (notification.forcedColor == NotificationColor::PURPLE) return true;
    const EncounterDatabaseEntry* entry =
        notification.EncounterGuid.empty() ? nullptr : EncounterDatabase::GetEntry(notification.EncounterGuid);
    return entry && entry->usesPurpleNotifications;
}

void UINotificationController::ShowCrosshair(const std::string& spriteName) {
    // The name is set before the measurements are read, since these belong to the new sprite. A
    // picture of 10 by 10 pixels becomes 30 by 30.
    CrosshairSprite->SetSpriteName(spriteName);
    CrosshairSprite->SetIsVisible(true);
    if (const qvAtlasItemInfo* picture = CrosshairSprite->SpriteInfo())
        CrosshairSprite->SetSize(picture->sizeInPixels * 3);
}

void UINotificationController::ToggleGoldStatus(bool gold) {
    ShowCrosshair(gold ? "crosshair_gold" : "crosshair");
    BoxSprite->SetSpriteName(gold ? "notification_box_gold_001" : "notification_box");
    ObjectBoxSprite->SetIsVisible(true);
    ObjectBoxSprite->SetSpriteName(gold ? "object_box_gold_001" : "object_box");
    StickerSprite->SetIsVisible(gold);
}

void UINotificationController::TogglePurpleStatus(bool purple) {
    if (!purple) return;
    ShowCrosshair("crosshair_gold");
    BoxSprite->SetSpriteName("notification_box_purp_001");
    ObjectBoxSprite->SetIsVisible(true);
    ObjectBoxSprite->SetSpriteName("object_box_purp_001");
    StickerSprite->SetIsVisible(false);
}

void UINotificationController::SetupSprite(spkSpriteCollectionData* collection, int spriteId) {
    for (spkBaseSprite* picture : {notificationObjectSprite.Get(), notificationSynergySprite.Get()})
        HudPicture::SetVisible(picture, false);
    if (!collection || spriteId < 0) return;
    HudPicture::Show(notificationObjectSprite, collection, spriteId);
    PutInBox(notificationObjectSprite);
}

void UINotificationController::PutInBox(spkBaseSprite* picture) {
    // Scaled before it is centred, as the size decides where its edges lie. The result is then
    // snapped to steps of 3 pixels, so the picture shares the grid of the box.
    picture->SetScale(Vector3::One() * GameUIUtility::GetCurrentSPK_QVScale(m_panel->GetManager()));
    picture->PlaceAtPositionByAnchor(ObjectBoxSprite->GetCenter(), spkBaseSprite::Anchor::MiddleCenter);
    Vector3 place = picture->transform()->LocalPosition();
    place = Quantize(Vector2(place), 3 * BoxSprite->PixelsToUnits());
    picture->transform()->SetLocalPosition(place);
}

void UINotificationController::ResetLabels() {
    // Opacity is restored too, since a synergy may have been broken off in the middle of its fade.
    for (qvLabel* label : {NameLabel.Get(), DescriptionLabel.Get(), CenterLabel.Get()}) label->SetOpacity(1);
    NameLabel->SetIsVisible(true);
    DescriptionLabel->SetIsVisible(true);
    CenterLabel->SetIsVisible(false);
}

void UINotificationController::DisableRenderers() {
    for (spkBaseSprite* picture : {notificationObjectSprite.Get(), notificationSynergySprite.Get()})
        HudPicture::SetVisible(picture, false);
    m_panel->SetIsVisible(false);
}

// --- Languages ---

void UINotificationController::KeepLayout() {
    // Runs once, from WhenStarted or the first CheckLanguageFonts, whichever comes first. A second
    // run would take positions that have already been shifted for a language as the base.
    if (std::exchange(m_hasKeptLayout, true)) return;
    m_nameBasePosition = NameLabel->RelativePosition();
    m_descriptionBasePosition = DescriptionLabel->RelativePosition();
    if (!EnglishFont) EnglishFont = DescriptionLabel->Font();
    if (!OtherLanguageFont) OtherLanguageFont = NameLabel->GetManager()->DefaultFont();
}

void UINotificationController::CheckLanguageFonts() {
    KeepLayout();
    const auto language = StringTableManager::CurrentLanguage();
    struct {
        float nameUp, descriptionUp, scale;  // without a scale it stays
        qvFontBase* font;
    } shown;
    switch (language) {
        case ENGLISH: shown = {0, 0, 3, EnglishFont}; break;
        case JAPANESE: shown = {9, 6, 3, nullptr}; break;
        case KOREAN: shown = {9, 6, 0, nullptr}; break;
        case RUSSIAN: shown = {12, 9, 3, nullptr}; break;
        case CHINESE: shown = {16, 8, 2, nullptr}; break;
        default: shown = {12, 9, 3, OtherLanguageFont};
    }
    // A larger shift stays and a smaller one is raised: Chinese has 16 and 8 and gets 16 and 12.
    if (HasGrown()) {
        shown.nameUp = std::max(shown.nameUp, 15.0f);
        shown.descriptionUp = std::max(shown.descriptionUp, 12.0f);
    }
    NameLabel->SetRelativePosition(m_nameBasePosition - Vector3(0, shown.nameUp));
    DescriptionLabel->SetRelativePosition(m_descriptionBasePosition - Vector3(0, shown.descriptionUp));
    for (qvLabel* label : {NameLabel.Get(), DescriptionLabel.Get()}) {
        if (shown.font) label->SetFont(shown.font);
        if (shown.scale > 0) label->SetTextScale(shown.scale);
    }
}

// On a small screen, letters are larger.
bool UINotificationController::HasGrown() const {
    return qvFontRendererBase::ScaleOf(NameLabel, NameLabel->textScaleMode, 0) > 1;
}

// Languages of long words get a wider banner, and so do texts that have grown.
void UINotificationController::SetWidths() {
    constexpr float kMore = 126;
    const auto language = GameManager::Options()->m_currentLanguage;
    const bool hasLongWords = language != ENGLISH && language != JAPANESE && language != KOREAN && language != CHINESE;
    // What is passed is the difference to the width added so far. If the last banner was narrowed
    // by 81, m_addedWidth is -81, and 126 + 81 = 207 brings this one to the wide layout.
    Widen((hasLongWords || HasGrown() ? kMore : 0) - m_addedWidth);
}

// No wider than its texts need.
void UINotificationController::FitWidth() {
    constexpr float kMargin = 18;
    float spare = m_panel->Width();
    // The label with the least room decides. With 100 and 140 to spare, 100 - 18 = 82 is handed to
    // Widen as -82, which takes off 81. A text wider than its label gives a negative number, and
    // the banner keeps its width.
    for (qvLabel* label : {NameLabel.Get(), DescriptionLabel.Get(), CenterLabel.Get()})
        if (label->GetIsVisibleRaw()) spare = std::min(spare, label->Width() - label->GetAutosizeWidth());
    Widen(-std::max(spare - kMargin, 0.0f));
}

void UINotificationController::Widen(float more) {
    constexpr float kPixel = 3;  // the box is drawn in the game's pixels
    // Rounds up, so 50 becomes 51, but -50 becomes -48: a banner is never cut by more than was
    // asked for.
    more = std::ceil(more / kPixel) * kPixel;
    if (more == 0) return;
    m_addedWidth += more;
    for (qvControl* part : std::initializer_list<qvControl*>{m_panel, NameLabel, DescriptionLabel, clickBtn})
        part->SetWidth(part->Width() + more);
    BoxSprite->SetWidth(BoxSprite->Width() + more / kPixel);
    m_panel->PerformLayout();
    RenewWay();
}

// From the panel's place on the screen to beyond its edge.
void UINotificationController::RenewWay() {
    GameUIRoot& root = *GameUIRoot::Instance();
    // The way is renewed while the panel stands at its place on the screen, from which it is to
    // start. Afterwards the panel is left beyond the edge, ready to come in.
    root.MoveNonCoreGroupImmediately(m_panel, false);
    root.UpdateControlMotionGroup(m_panel);
    root.MoveNonCoreGroupImmediately(m_panel, true);
}

// The lower right corner of a group of the HUD, be it on the screen or on its way there.
static Vector2 EndOf(qvControl* group) {
    qvPanel* way = GameUIRoot::Instance()->GetMotionGroupParent(group);
    return way ? way->GetAbsolutePosition() + way->size : Vector2();
}

// Where the map in the corner begins, or else the screen ends.
static float StartOfMap(qvGUIManager& screen) {
    const float width = screen.GetScreenSize().x;
    if (!Minimap::HasInstance() || Minimap::Instance()->IsFaded()) return width;
    const Transform* map = Minimap::Instance()->cameraRef->GetComponent<MinimapRenderer>()->QuadTransform;
    // Half the scale is taken off the centre to get the map's left edge. The viewport counts from
    // 0 to 1, so 0.8 on a screen 1920 wide gives 1536.
    const Vector3 corner = map->Position() - map->LocalScale() / 2;
    return screen.RenderCamera()->WorldToViewport(corner).x * width;
}

static constexpr float kGap = 12;

// The second player's hearts may stand to the left of the map.
static float StartOfCorner(qvGUIManager& screen) {
    GameUIRoot& hud = *GameUIRoot::Instance();
    float start = StartOfMap(screen);
    if (!hud.HasRoomForFingers()) return start;
    GameUIHeartController& hearts = *hud.heartControllers[1];
    for (const auto* row : {&hearts.extantHearts, &hearts.extantArmors, &hud.blankControllers[1]->extantBlanks})
        if (qvPanel* way = row->empty() ? nullptr : hud.GetMotionGroupParent(row->front()))
            start = std::min(start, way->GetAbsolutePosition().x);  // from there it leads off the screen
    return start - kGap;
}

static constexpr float kTop = 9;

// In the middle of the upper edge, or beside it, so that hearts, coins and the map can be seen; below them where they
// leave too little room.
Vector2 UINotificationController::FindPlace() const {
    const GameUIRoot& hud = *GameUIRoot::Instance();
    qvLabel& coins = *hud.p_playerCoinLabel;
    const Vector2 counters = EndOf(coins.Parent());
    // The right end of the coin label: the group's right edge less its width is its left edge, and
    // the label's offset and width are added to that. With 300, 120, 40 and 50 this gives 270.
    float start = counters.x - coins.Parent()->Width() + coins.RelativePosition().x + coins.Width();
    if (const std::optional<Vector2> hearts = hud.heartControllers[0]->InnerCorner())
        start = std::max(start, hearts->x);
    start += kGap;
    const float end = StartOfCorner(*m_panel->GetManager()) - m_panel->Width();
    const float middle = (m_panel->GetManager()->GetScreenSize().x - m_panel->Width()) / 2;
    // On a screen 1920 wide, with hearts up to 410 and the corner from 1500, a panel of 600 may
    // start between 422 and 900, and the middle, 660, fits. A panel of 1100 would have to start at
    // 400 or before, so it goes below the counters. This case is sorted out first, since
    // std::clamp needs a lower bound that doesn't exceed the upper one.
    if (start > end) return {middle, counters.y + kGap};
    return {std::clamp(middle, start, end), kTop};
}

// With touch controls, which come with the first finger, thumbs and the boxes of gun and item take the lower part of
// the screen, and the fight its middle.
void UINotificationController::MakeWayForThumbs() {
    GameUIRoot& root = *GameUIRoot::Instance();
    // The panel is brought back and taken out of its motion group before it is moved, then entered
    // again with the upper edge as its way out. HandleNotification repeats this for later banners,
    // because hearts, coins, map and width may have changed.
    root.MoveNonCoreGroupImmediately(m_panel, false);
    root.RemoveControlFromMotionGroups(m_panel);
    m_panel->SetAnchor(qvAnchorStyle::Top | qvAnchorStyle::Left);
    const Vector2 place = FindPlace();
    if (place.y != kTop) root.levelNameUI->BanishLevelNameText();  // which stands there, too
    m_panel->SetRelativePosition(place);
    root.AddControlToMotionGroups(m_panel, DungeonDataDirection::NORTH, true);
    root.MoveNonCoreGroupImmediately(m_panel, true);
}

// The banner may lie over something that a player has moved there, and a thumb on it wants that.
static bool IsOnControls(const qvMouseEventArgs* click) {
    const TouchManager* manager = TouchManager::Instance();
    const auto* finger = As<qvTouchEventArgs>(click);
    if (!manager || !finger) return false;
    const Vector2 place = manager->ScreenToWorld(finger->Touch.position);
    return std::ranges::any_of(TouchManager::TouchControls(), [&](const TouchControl* control) {
        return control->IsActive() && control->WorldRect().Contains(place);
    });
}

// What goes down on a window above it is meant for that one, which may be gone when the finger is lifted.
void UINotificationController::OnMouseDown(qvControl* control, qvMouseEventArgs* mouseEvent) {
    m_isPressed = Overlays::Hears(OverlayPlace::Speech);
}

// For fingers it leads to the encyclopedia. A mouse that is over it aims at what lies behind.
void UINotificationController::OnClick(qvControl* control, qvMouseEventArgs* mouseEvent) {
    if (!m_isPressed || !m_doingNotification || !AimDevice::UsesFingers() || IsOnControls(mouseEvent)) return;
    // Asked before Pause is called, so a click at a moment that allows no pause changes nothing.
    if (!GamePause::MayBegin()) return;
    GameManager::Instance()->Pause();
    GameUIRoot::Instance()->PauseMenuPanel->GetComponent<PauseMenuController>()->DoShowBestiary();
}

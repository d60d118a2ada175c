/*
 * Keeps the card of a gun in step with the inventory. UpdateUIGun is the way in: it sets up on its
 * first call, matches the cards behind to the number of guns, updates picture, ammunition and
 * columns of shots, and at last notes the gun in m_shownGun, against which the next call finds a
 * change. EachFrame works beside it and moves, fades and hides the card, but leaves it alone until
 * Initialize has found the panel. While a card flip runs, it may hold on to the old picture, and
 * the new one is drawn later.
 */
#include "ui/GameUIAmmoController.h"

#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "combat/modifiers/GunWeaponPanelSpriteOverride.h"
#include "engine/gfx/Display.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "guikit/qvAtlas.h"
#include "guikit/qvButton.h"
#include "guikit/qvLabel.h"
#include "guikit/qvPanel.h"
#include "guikit/qvSpriteAnimation.h"
#include "guikit/qvTiledSprite.h"
#include "guikit/qvVectorExtensions.h"
#include "input/AimDevice.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkClippedSprite.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/GameManager.h"
#include "run/OrvikResources.h"
#include "run/WhoPlays.h"
#include "ui/GameUIRoot.h"
#include "ui/GameUIUtility.h"
#include "ui/HudCardFade.h"
#include "ui/HudPicture.h"
#include "ui/HudRow.h"
#include "ui/Minimap.h"
#include "ui/QVGuiPositionLink.h"

CLASS(GameUIAmmoController, OrvikBehaviour, ammoTypes, InitialBottomCapSprite, InitialTopCapSprite, GunBoxSprite,
      GunQuickSwitchIcon, ExtraGunCardPrefab, GunClipCountLabel, GunAmmoCountLabel, CurrentAmmoLeftCount,
      GunCooldownForegroundSprite, GunCooldownFillSprite, AmmoBurstVFX, gunSprites, IsLeftAligned, BtnLeftArrow,
      BtnRightArrow);
RECORD(GameUIAmmoType, ammoType, customAmmoType, ammoBarFG, ammoBarBG);

// --- Its life ---

// On wide screens it is as wide as they are.
void GameUIAmmoController::WhenEnabled() {
    constexpr float kWide = 1.7f, kHeight = 810;
    float aspect = static_cast<float>(Display::Width()) / static_cast<float>(Display::Height());
    // A screen of 1920 by 1080 has 1.78 and gets a width of 1440; one of 16 to 10 has 1.6 and
    // keeps the width it came with.
    if (aspect > kWide) GetComponent<qvPanel>()->SetWidth(kHeight * aspect);
}

void GameUIAmmoController::WhenStarted() {
    if (CurrentAmmoLeftCount) CurrentAmmoLeftCount->SetText("");
    if (BtnLeftArrow) BtnLeftArrow->Click.Add<&GameUIAmmoController::OnBtnLeftArrowClick>(this);
    if (BtnRightArrow) BtnRightArrow->Click.Add<&GameUIAmmoController::OnBtnRightArrowClick>(this);
}

// In fights the map in the corner above it is gone, and leaves it its place. Thumbs and two players have a fixed one.
// A player may have hung the card higher already; it stays in the picture.
static void TakePlaceOfMap(qvPanel& panel, qvLabel& highest) {
    constexpr float kMap = 126, kEdge = 38, kSpeed = 500;  // a second
    const bool isFixed = AimDevice::UsesFingers() || GameManager::Instance()->IsFoyer() || !Minimap::HasInstance();
    const bool isFree = !isFixed && Minimap::Instance()->IsFaded() && !Minimap::IsOpen();
    const Vector3 place = panel.RelativePosition();
    // The card rises until its highest label would be 38 below the panel's resting top, and by 126
    // at most: a label 200 below the top leaves 162 and gives 126, one at 100 gives 62, and one at
    // 30 gives 0.
    const float room = highest.GetAbsolutePosition().y - panel.GetAbsolutePosition().y - kEdge;
    const float goal = isFree ? -std::clamp(room, 0.0f, kMap) : 0;
    const float y = Mathf::MoveTowards(place.y, goal, kSpeed * GameManager::INVARIANT_DELTA_TIME);
    // MoveTowards ends exactly on the goal, so this equality holds once the card has arrived and
    // spares the links below.
    if (y == place.y) return;
    panel.SetRelativePosition({place.x, y, place.z});
    if (AimDevice::UsesFingers()) QVGuiPositionLink::SyncAllPositions();  // the card stays below its button
}

void GameUIAmmoController::EachFrame() {
    // Comes before the return below, so that the arrows follow the selection even while a level
    // loads.
    if (GameUIRoot::HasInstance())
        for (qvButton* arrow : {BtnLeftArrow.Get(), BtnRightArrow.Get()})
            if (arrow) arrow->SetIsVisible(GameUIRoot::Instance()->m_redorEduzGunSelectActive && m_isDimmed);
    if (!m_panel || !GameManager::HasInstance() || GameManager::Instance()->IsLoadingLevel()) return;
    const PlayerController* player = LeadingPlayer();
    bool isShown = !(Minimap::IsOpen() && player && player->CurrentGun());
    m_panel->SetIsVisible(isShown && !temporarilyPreventVisible);
    if (!GameManager::IsLocalCoop()) TakePlaceOfMap(*m_panel, *GunAmmoCountLabel);
    HudCardFade::StepAside(*m_panel, *GunBoxSprite);
    // The gun's pictures are sprites and not controls, so the panel's visibility and opacity have
    // to be handed on to them.
    const bool hasPicture = isShown && !m_isDimmed;
    for (spkClippedSprite* picture : gunSprites) {
        picture->gameObject()->SetActive(hasPicture);
        HudPicture::Fade(picture, m_panel->Opacity(), IsShownSpent(picture));
    }
    if (!m_noAmmoIcon) return;
    m_noAmmoIcon->gameObject()->SetActive(hasPicture);
    HudPicture::Fade(m_noAmmoIcon, m_panel->Opacity());
}

void GameUIAmmoController::Initialize() {
    // The panel doubles as the mark that this is done; a second run would add another first
    // column.
    if (m_panel) return;
    m_panel = GetComponent<qvPanel>();
    for (spkClippedSprite* picture : gunSprites) HudPicture::Prepare(picture);
    m_columns.push_back({.topCap = InitialTopCapSprite, .bottomCap = InitialBottomCapSprite});
    m_panel->SendToBack();
}

void GameUIAmmoController::UpdateScale() {
    HudRow::FitSize(GunBoxSprite);
    float pixel = HudRow::Pixel();
    for (const Column& column : m_columns) {
        // The first column starts with caps alone, and final tiles are there only for special last
        // shots, so tiles can be null; the caps are taken as present.
        for (qvTiledSprite* tiles :
             {column.left.Get(), column.capacity.Get(), column.finalLeft.Get(), column.finalCapacity.Get()})
            if (tiles) tiles->SetTileScale({pixel, pixel});
        HudRow::FitSize(column.topCap);
        HudRow::FitSize(column.bottomCap);
    }
    for (qvLabel* label : {GunClipCountLabel.Get(), GunAmmoCountLabel.Get()}) label->SetTextScale(pixel);
}

static bool HasGauge(const Gun& gun) { return gun.UsesRechargeLikeActiveItem || gun.IsUndertaleGun; }

void GameUIAmmoController::ToggleRenderers(bool value) {
    if (!m_panel) return;
    GunBoxSprite->SetIsVisible(value);
    if (!value && GunQuickSwitchIcon) GunQuickSwitchIcon->SetIsVisible(false);
    for (const Column& column : m_columns)
        for (qvControl* part : PartsOf(column)) part->SetIsVisible(value);
    for (qvControl* part :
         std::initializer_list<qvControl*>{GunAmmoCountLabel, CurrentAmmoLeftCount, GunClipCountLabel})
        if (part) part->SetIsVisible(value);
    for (qvControl* part : {GunCooldownForegroundSprite.Get(), GunCooldownFillSprite.Get()})
        if (part) part->SetIsVisible(value && m_shownGun && HasGauge(*m_shownGun));
    if (m_noAmmoIcon) m_noAmmoIcon->renderer()->SetEnabled(value);
    for (spkClippedSprite* picture : gunSprites) {
        if (picture->renderer()->IsEnabled() == value) continue;
        picture->renderer()->SetEnabled(value);
        SpriteOutlineManager::ToggleOutlineRenderers(picture, value);
    }
}

void GameUIAmmoController::TriggerUIDisabled() {
    // Only hides; the card returns when ShowGuns finds a picture's renderer off and the guns
    // folded.
    if (GameUIRoot::Instance()->ForceHideGunPanel()) ToggleRenderers(false);
}

// --- The gun ---

void GameUIAmmoController::UpdateUIGun(GunInventory* guns, int inventoryShift) {
    Initialize();
    // Comes before the picture, because a flip needs a card behind: when a second gun arrives,
    // this makes that card and the same call can already flip.
    RebuildExtraGunCards(*guns);
    Gun *gun = guns->CurrentGun(), *second = guns->CurrentSecondaryGun();
    if (!gun || GameUIRoot::Instance()->ForceHideGunPanel() || temporarilyPreventVisible || forceInvisiblePermanent) {
        // m_shownGun stays as it was while the card is hidden, so the next visible update still
        // notices that the gun has changed since.
        ToggleRenderers(false);
        return;
    }
    if (GunQuickSwitchIcon) GunQuickSwitchIcon->SetIsVisible(false);
    // Must be asked before m_shownGun is renewed below. Reading the flag clears it, so that one
    // transformation isn't reported again and again.
    bool didChangeGun = m_shownGun != gun || std::exchange(gun->DidTransformGunThisFrame, false);
    UpdateGunSprite(gun, inventoryShift, second);
    ShowAmmo(*gun);

    std::vector<ProjectileModule*> modules = ShownModules(gun);
    const size_t ofFirst = modules.size();
    for (ProjectileModule* module : ShownModules(second)) modules.push_back(module);
    FitColumns(modules.size());
    // With two modules of the first gun and one of the second, indices 0 and 1 belong to the first
    // and 2 to the second, with 2, 1 and 0 columns to their right. A null second gun must have
    // added no modules, since it is dereferenced here for the indices from ofFirst on.
    for (size_t i = 0; i < modules.size(); ++i)
        UpdateAmmoUIForModule(m_columns[i], *modules[i], i < ofFirst ? *gun : *second, didChangeGun,
                              modules.size() - i - 1);

    CurrentAmmoLeftCount->SetIsVisible(!gun->IsHeroSword && GameUIRoot::Instance()->GunventoryFolded);
    for (const Column& column : m_columns)
        for (qvControl* part : PartsOf(column)) part->SetIsVisible(!gun->IsHeroSword);
    GunClipCountLabel->SetIsVisible(false);
    m_shownGun = gun;
    // Done last, because the icons start from the ammunition label, whose width can change with
    // its text.
    PlaceRegisteredSprites();
}

void GameUIAmmoController::RebuildExtraGunCards(const GunInventory& guns) {
    constexpr size_t kMostCards = 3;
    // The size is unsigned, so an empty inventory must be caught before 1 is taken off. One gun
    // gives no card behind, three give two, and six stop at 3.
    size_t count = guns.AllGuns().empty() ? 0 : std::min(guns.AllGuns().size() - 1, kMostCards);
    if (count == AdditionalGunBoxSprites.size() || !GameUIRoot::Instance()->GunventoryFolded || m_flip.IsRunning())
        return;
    DropExtraGunCards();
    qvControl* parent = GunBoxSprite;
    while (AdditionalGunBoxSprites.size() < count) {
        qvControl* card = parent->AddPrefab(ExtraGunCardPrefab);
        HudRow::PutBehind(card, IsLeftAligned);
        AdditionalGunBoxSprites.push_back(card);
        // Each card hangs from the one before, so destroying the first takes the whole pile away.
        parent = card;
    }
}

// Its cards and shots go to the other side.
void GameUIAmmoController::SetIsLeftAligned(bool value) {
    IsLeftAligned = value;
    // With none left the next update finds the count wrong and builds them anew on the other side.
    DropExtraGunCards();
}

// Each lies below the one before.
void GameUIAmmoController::DropExtraGunCards() {
    if (!AdditionalGunBoxSprites.empty()) AdditionalGunBoxSprites[0]->gameObject()->Destroy();
    AdditionalGunBoxSprites.clear();
}

void GameUIAmmoController::ShowAmmo(const Gun& gun) {
    std::array<int, 3> ammo = {gun.CurrentAmmo(), gun.AdjustedMaxAmmo(), gun.IsUndertaleGun};
    // Equal numbers aren't enough: of two guns with the same counts one may have infinite
    // ammunition and need the other text.
    if (m_shownAmmo == ammo && m_shownGun == &gun) return;
    m_shownAmmo = ammo;
    if (gun.IsUndertaleGun) {
        GunAmmoCountLabel->SetText("0/0");
    } else if (gun.InfiniteAmmo()) {
        GunAmmoCountLabel->SetProcessMarkup(true);
        GunAmmoCountLabel->SetColorizeSymbols(false);
        GunAmmoCountLabel->SetText("[sprite \"infinite-big\"]");
    } else {
        // A gun without a maximum shows its count alone: 12 of 90 reads 12/90, 12 of 0 reads 12.
        GunAmmoCountLabel->SetText(ammo[1] >= 1 ? Format("{0}/{1}", ammo[0], ammo[1]) : std::to_string(ammo[0]));
    }
}

static int PictureOf(const Gun& gun) {
    if (gun.OnlyUsesIdleInWeaponBox) return gun.DefaultSpriteID();
    // Takes the present frame, so that the picture on the card moves with the gun in hand.
    int id = gun.sprite()->spriteId();
    return gun.weaponPanelSpriteOverride ? gun.weaponPanelSpriteOverride->GetMatch(id) : id;
}

void GameUIAmmoController::UpdateGunSprite(Gun* newGun, int change, Gun* secondaryGun) {
    // The exchange stands first so that the flag lasts for one call, whether the gun has changed
    // or not. Before the first gun there is nothing to flip away.
    if (!std::exchange(SuppressNextGunFlip, false) && m_shownGun && newGun != m_shownGun) DoGunCardFlip(newGun, change);
    if (!m_flip.KeepsPicture()) {
        ShowNoAmmoIcon(newGun->CurrentAmmo() == 0);
        ShowGuns(newGun, secondaryGun);
    }
    ShowGauge(*newGun);
}

void GameUIAmmoController::ShowGuns(Gun* newGun, Gun* secondaryGun) {
    const float scale = GameUIUtility::GetCurrentSPK_QVScale(GunBoxSprite->GetManager());
    const float pixel = GunBoxSprite->PixelsToUnits();
    for (size_t i = 0; i < gunSprites.size(); ++i) {
        spkClippedSprite* picture = gunSprites[i];
        Gun* gun = i > 0 ? secondaryGun : newGun;
        if (!gun) {
            HudPicture::SetVisible(picture, false);
            continue;
        }
        picture->SetScale(Vector3::One() * scale);
        if (!picture->renderer()->IsEnabled())  // while the guns are spread out, the card itself is hidden
            GameUIRoot::Instance()->GunventoryFolded ? ToggleRenderers(true) : HudPicture::SetVisible(picture, true);
        HudPicture::Show(picture, gun->sprite()->Collection(), PictureOf(*gun));
        Vector3 place = GunBoxSprite->GetCenter() + GetOffsetVectorForGun(gun, m_flip.IsRunning());
        if (secondaryGun) {
            // The two stand towards opposite corners.
            constexpr float kEdge = 8;
            Vector3 half = gun->sprite()->GetBounds().extents;
            // Keeps the gun's outer edge 8 pixels inside the card: with a card 100 wide, one unit
            // to a pixel and a gun reaching 10 from its middle at scale 2, across is 50 - 8 - 20 =
            // 22. The first gun goes right and down, the second left and up.
            float across = pixel * (GunBoxSprite->Width() / 2 - kEdge) - half.x * scale,
                  up = pixel * (GunBoxSprite->Height() / 2 - kEdge) - half.y * scale;
            place += i == 0 ? Vector3(across, -up) : Vector3(-across, up);
        }
        picture->transform()->SetPosition(Quantize(place, 3 * pixel));
    }
}

Vector3 GameUIAmmoController::GetOffsetVectorForGun(Gun* newGun, bool isFlippingGun) const {
    // Measured on the default sprite and not the present one, so that the gun doesn't wander as
    // its animation changes frames.
    Vector3 offset = HudPicture::ToMiddle(newGun->sprite(), newGun->DefaultSpriteID(), gunSprites[0]->scale());
    return isFlippingGun ? offset + Vector3(m_flip.PictureShift(), 0) : offset;
}

void GameUIAmmoController::DoGunCardFlip(Gun* newGun, int change) {
    constexpr float kLift = 24, kTilt = 20;
    if (AdditionalGunBoxSprites.empty() || m_flip.IsRunning() || !GameUIRoot::Instance()->GunventoryFolded) return;
    const float side = IsLeftAligned ? -1 : 1;
    HudCardFlip::Cards cards{.front = GunBoxSprite,
                             .countBehind = AdditionalGunBoxSprites.size(),
                             .side = side,
                             .lift = kLift,
                             .tilt = -side * kTilt,
                             .toFront = HudCardFlip::IsToFront(change)};
    const Vector3 scale = gunSprites[0]->scale();
    // A card that comes to the front already carries the new gun.
    if (cards.toFront) {
        cards.pictures = {{.collection = newGun->sprite()->Collection(),
                           .spriteId = newGun->DefaultSpriteID(),
                           .offset = GetOffsetVectorForGun(newGun, false),
                           .scale = scale,
                           .isSpent = newGun->CurrentAmmo() == 0}};
    } else {
        // A card that goes to the back takes the old pictures along, so this has to read them
        // before ShowGuns puts the new gun in.
        for (const spkClippedSprite* picture : gunSprites) {
            if (!picture->renderer()->IsEnabled()) continue;
            cards.pictures.push_back({.collection = picture->Collection(),
                                      .spriteId = picture->spriteId(),
                                      .offset = picture->transform()->Position() - GunBoxSprite->GetCenter(),
                                      .scale = scale,
                                      .isSpent = IsShownSpent(picture)});
        }
    }
    StartRoutine(m_flip.Run(std::move(cards)));
}

Vector2 GameUIAmmoController::GetOffsetVectorForSpecificSprite(spkBaseSprite* targetSprite, bool isFlippingGun) const {
    return HudPicture::ToMiddle(targetSprite, targetSprite->spriteId(), gunSprites[0]->scale());
}

bool GameUIAmmoController::IsShownSpent(const spkClippedSprite* picture) const {
    // The icon's existence is the state, and only the first picture can be spent.
    return m_noAmmoIcon && picture == gunSprites[0];
}

void GameUIAmmoController::ShowNoAmmoIcon(bool isEmpty) {
    spkClippedSprite* picture = gunSprites[0];
    if (!isEmpty) {
        if (!m_noAmmoIcon) return;
        m_noAmmoIcon->gameObject()->Destroy();
        m_noAmmoIcon = nullptr;
        HudPicture::SetSpent(picture, false);
        return;
    }
    if (!m_noAmmoIcon) {
        HudPicture::SetSpent(picture, true);
        GameObject* icon = GameObject::Instantiate(OrvikResources::Load("Global Prefabs/NoAmmoIcon"), transform());
        m_noAmmoIcon = icon->GetComponent<spkSprite>();
        HudPicture::PutOverCard(m_noAmmoIcon);
        HudPicture::SetPlace(m_noAmmoIcon, HudPicture::Place::BeforeAll);
        // SetDimmed reaches only an icon that exists, so one made while dimmed has to start
        // hidden.
        icon->SetActive(!m_isDimmed);
    }
    // Repeated on each call with an empty gun, as the card may have moved or changed its scale.
    m_noAmmoIcon->SetScale(picture->scale());
    m_noAmmoIcon->PlaceAtPositionByAnchor(GunBoxSprite->GetCenter(), spkBaseSprite::Anchor::MiddleCenter);
}

void GameUIAmmoController::ShowGauge(const Gun& gun) {
    const bool isShown = HasGauge(gun);
    GunCooldownForegroundSprite->SetIsVisible(isShown);
    GunCooldownFillSprite->SetIsVisible(isShown);
    if (!isShown) return;
    Vector3 place = GunBoxSprite->RelativePosition();
    GunCooldownForegroundSprite->SetRelativePosition(place);
    GunCooldownFillSprite->SetRelativePosition(place + Vector3(123, 3));
    // The fill lies over the card and the foreground over the fill: with the card at 5 they get 6
    // and 7.
    GunCooldownFillSprite->SetZOrder(GunBoxSprite->ZOrder() + 1);
    GunCooldownForegroundSprite->SetZOrder(GunCooldownFillSprite->ZOrder() + 1);
    GunCooldownFillSprite->SetFillAmount(gun.CurrentActiveItemChargeAmount());
}

void GameUIAmmoController::DimGunSprite() { SetDimmed(true); }
void GameUIAmmoController::UndimGunSprite() { SetDimmed(false); }

void GameUIAmmoController::SetDimmed(bool isDimmed) {
    // The flag is what lasts, as EachFrame sets the pictures from it; the loop only saves waiting
    // for the next frame.
    m_isDimmed = isDimmed;
    for (spkClippedSprite* picture : gunSprites) picture->gameObject()->SetActive(!isDimmed);
    if (m_noAmmoIcon) m_noAmmoIcon->gameObject()->SetActive(!isDimmed);
}

// --- Beside the number of shots ---

void GameUIAmmoController::SetAmmoCountLabelColor(Color targetcolor) {
    GunAmmoCountLabel->SetColor(targetcolor);
    // The bottom has a colour of its own; without this the text would shade into the old one.
    GunAmmoCountLabel->SetBottomColor(targetcolor);
}

void GameUIAmmoController::SetAdditionalSprites(const std::string& spriteName, size_t count) {
    // Pictures that are there already keep their name; the name counts only for those added.
    if (count == m_registeredSprites.size()) return;
    Initialize();  // that of an online partner has never been shown
    for (; m_registeredSprites.size() > count; m_registeredSprites.pop_back())
        m_registeredSprites.back()->gameObject()->Destroy();
    while (m_registeredSprites.size() < count) {
        GameObject* copy = GameObject::Instantiate(InitialBottomCapSprite->gameObject(),
                                                   InitialBottomCapSprite->transform()->Parent());
        auto* icon = copy->GetComponent<qvSprite>();
        icon->SetSpriteName(spriteName);
        HudRow::FitSize(icon);
        m_registeredSprites.push_back(icon);
    }
    PlaceRegisteredSprites();
}

void GameUIAmmoController::PlaceRegisteredSprites() {
    float pixel = HudRow::Pixel(), distance = 0;
    Vector2 start = GunAmmoCountLabel->GetAbsolutePosition() - m_panel->GetAbsolutePosition() - Vector2(0, 4 * pixel);
    if (!IsLeftAligned) start.x += GunAmmoCountLabel->Width();
    for (qvSprite* icon : m_registeredSprites) {
        // Icons run away from the label: with it at 50 and 40 wide, icons of 12 and a pixel of 3,
        // they stand at 50 and 65 when left-aligned, but otherwise at 78 and 63, where the icon's
        // own width is taken off too.
        icon->SetRelativePosition(start + Vector2(IsLeftAligned ? distance : -(distance + icon->Width()), 0));
        distance += icon->Width() + pixel;
    }
}

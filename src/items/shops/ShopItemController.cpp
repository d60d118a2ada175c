/*
 * Puts one pickup on display in a shop and lets players look at it, reach it and buy it. A shop
 * creates the object at a place and then initializes it with the pickup, which sets the price,
 * copies the picture, adds shadow and collider and may take the item out of stock at once.
 * Afterwards the players' range drives outline, label and hologram, and the distance it reports
 * decides who can reach it. Two kinds of shop can own it, and much of the code asks which one
 * does.
 */
#include "items/shops/ShopItemController.h"

#include "combat/guns/Gun.h"
#include "core/GameObjectExtensions.h"
#include "core/OrvikMathCollege.h"
#include "core/OrvikUtility.h"
#include "core/Vector3Extensions.h"
#include "core/shown/Book.h"
#include "core/shown/WorldLabels.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/gfx/Renderer.h"
#include "engine/text/Utf8.h"
#include "input/InputFunctionInteractKeyType.h"
#include "items/Barter.h"
#include "items/ItemState.h"
#include "items/MarkerItems.h"
#include "items/PickupObject.h"
#include "items/pickups/ItemBlueprintItem.h"
#include "items/shops/BankBagItem.h"
#include "items/shops/BankMaskItem.h"
#include "items/shops/BaseShopController.h"
#include "items/shops/MetaShopController.h"
#include "physics/PhysicsEngine.h"
#include "physics/PixelCollider.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/DepthLookupManager.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkSprite.h"
#include "render/spkSpriteCollectionData.h"
#include "run/EncounterTrackable.h"
#include "run/GameManager.h"
#include "run/GameOptions.h"
#include "run/GameStatsManager.h"
#include "run/JournalEntry.h"
#include "run/OrvikResources.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "world/effects/HologramDoer.h"

CLASS(ShopItemController, OrvikBehaviour);
STATE(ShopItemController, m_seen);

using ShopType = BaseShopController::AdditionalShopType;

// --- Setting up ---

static DungeonDataDirection FacingOf(const std::string& place) {
    // The order counts, as a name can hold several of these words: NORTHWEST gives WEST, since
    // NORTH is asked last. Case matters, and a name with none of them faces south.
    auto has = [&](const char* word) { return place.find(word) != std::string::npos; };
    if (has("SIDE") || has("EAST")) return DungeonDataDirection::EAST;
    if (has("WEST")) return DungeonDataDirection::WEST;
    return has("NORTH") ? DungeonDataDirection::NORTH : DungeonDataDirection::SOUTH;
}

ShopItemController* ShopItemController::Create(const std::string& name, Transform* place, const PickupObject* pickup,
                                               RoomHandler* room) {
    if (const EncounterTrackable* trackable = pickup->encounterTrackable())
        GameManager::Instance()->ExtantShopTrackableGuids.push_back(trackable->EncounterGuid());
    // Created beneath its place, whose position ShowSprite later reads through the parent. Until
    // Initialize is called there is no picture, so GetDistanceToPoint reports it as out of reach.
    auto* item = GameObject::Create(name, place)->AddComponent<ShopItemController>();
    item->itemFacing = FacingOf(place->Name());
    if (!room->IsRegistered(item)) room->RegisterInteractable(item);
    room->Entered.Add<&ShopItemController::BeSeen>(item);
    return item;
}

void ShopItemController::Initialize(PickupObject* i, BaseShopController* parent) {
    // Stored before the rest, because price, picture, shadow and the test for keeping it back all
    // depend on the owner.
    m_baseParentShop = parent;
    InitializeInternal(i);
    // What lies on furniture stays in front of it.
    if (parent->baseShopType == ShopType::NONE || !sprite() || sprite()->attachParent) return;
    sprite()->depthUsesTrimmedBounds = true;
    // Replaces the height that ShowSprite has just set, so it has to follow InitializeInternal,
    // and the depth is computed anew.
    sprite()->HeightOffGround = -1.25f;
    sprite()->UpdateZDepth();
}

void ShopItemController::Initialize(PickupObject* i, ShopController* parent) {
    m_parentShop = parent;
    InitializeInternal(i);
}

void ShopItemController::GoOnAsRemembered() {
    // Nothing to do if no item was remembered or the same one was drawn again. Otherwise the whole
    // setup runs a second time on this object, which is why its steps reuse the sprite, shadow and
    // body that they find.
    if (!m_seen || m_seen == item) return;
    m_baseParentShop ? Initialize(m_seen, m_baseParentShop) : Initialize(m_seen, m_parentShop);
}

bool ShopItemController::IsLockedPaydayItem(const PickupObject* pickup) {
    // False for null and for a payday item without a trackable, as there are no prerequisites to
    // fail then.
    const EncounterTrackable* trackable = pickup ? pickup->encounterTrackable() : nullptr;
    return dynamic_cast<const IPaydayItem*>(pickup) && trackable && !trackable->PrerequisitesMet();
}

// The item comes first, as every later step reads it. ShowSprite has to precede the shadow and the
// body, which are both placed by the sprite and left out without one.
void ShopItemController::InitializeInternal(PickupObject* i) {
    item = i;
    const auto* key = As<SpecialKeyItem>(i);
    IsRedudizaruzIvuKey = key && key->keyType == SpecialKeyItem::SpecialKeyType::THIEVING_RAT_LAIR;
    if (i->encounterTrackable()) GameStatsManager::Instance()->SingleIncrementDifferentiator(i->encounterTrackable());
    SetPrice();
    ShowSprite();
    ShowShadow();
    MakeBody();
    RegenerateCache();
    if (IsKeptBack()) ForceOutOfStock();
}

// Who gets his guns by chance can't buy any. What can only be stolen, and the rat's presents, are there in every run.
bool ShopItemController::IsKeptBack() const {
    GameManager* game = GameManager::Instance();
    if (game->IsFoyer()) return false;
    const PlayerController* player = game->PrimaryPlayer();
    // Stands before the exceptions below, so a gun is withheld from such a player even among the
    // rat's presents.
    if (Is<Gun>(item) && player && player->CharacterUsesRandomGuns) return true;
    const bool isPresent = m_baseParentShop && m_baseParentShop->baseShopType == ShopType::THIEFRAT_SHORTCUT;
    return !isPresent && !IsLockedPaydayItem(item) && Barter::IsKeptBack(*item);
}

static int PriceInKeys(PickupObjectItemQuality quality) {
    // A grade A item costs 2 keys and an S item 3; whatever else there is, ungraded things
    // included, costs 1.
    switch (quality) {
        case PickupObjectItemQuality::A: return 2;
        case PickupObjectItemQuality::S: return 3;
        default: return 1;
    }
}

static TombrelFlags FlagOfTheft(const PickupObject* pickup) {
    // Meant for payday items that IsLockedPaydayItem has accepted: what is neither mask nor bag is
    // taken for the drill.
    if (Is<BankMaskItem>(pickup)) return TombrelFlags::ITEMSPECIFIC_STOLE_BANKMASK;
    return Is<BankBagItem>(pickup) ? TombrelFlags::ITEMSPECIFIC_STOLE_BANKBAG : TombrelFlags::ITEMSPECIFIC_STOLE_DRILL;
}

void ShopItemController::SetPrice() {
    constexpr int kUnaffordable = 9999;
    CurrentPrice = item->PurchasePrice();
    // Goods of a ShopController keep the plain purchase price; keys and theft are matters of the
    // other kind of shop.
    if (!m_baseParentShop) return;
    if (m_baseParentShop->baseShopType == ShopType::KEY) CurrentPrice = PriceInKeys(item->quality);
    // A payday item that isn't unlocked yet can be stolen but hardly paid for: it is priced at
    // 9999, and its theft sets a flag. This holds in shops of type NONE only.
    if (m_baseParentShop->baseShopType != ShopType::NONE || !IsLockedPaydayItem(item)) return;
    SetsFlagOnSteal = true;
    FlagToSetOnSteal = FlagOfTheft(item);
    OverridePrice = kUnaffordable;
}

void ShopItemController::ShowOutline(Color color) {
    SpriteOutlineManager::AddOutlineToSprite(sprite(), color, 0.1f, color == Color::Black() ? 0.05f : 0);
}

static bool LiesFlat(const BaseShopController* shop) {
    // ShowSprite turns this into UseOmnidirectionalItemFacing, so a new shop type lies flat and is
    // reachable from all sides unless it is listed here.
    switch (shop->baseShopType) {
        case ShopType::NONE:
        case ShopType::FOYER_META: return false;
        default: return true;
    }
}

void ShopItemController::ShowSprite() {
    const spkBaseSprite* picture = item->sprite();
    if (!picture) picture = item->gameObject()->GetComponentInChildren<spkBaseSprite>(true);
    // Without a picture this object gets no sprite, and shadow, collider, outline and label are
    // left out as well.
    if (!picture) return;
    spkBaseSprite* shown = GetComponent<spkBaseSprite>();
    // A second setup finds the sprite of the first and only changes its image.
    if (shown)
        shown->SetSprite(picture->Collection(), picture->spriteId());
    else
        shown = spkBaseSprite::AddComponent<spkSprite>(gameObject(), picture->Collection(), picture->spriteId());
    SetSprite(shown);
    if (Is<MetaShopController>(m_parentShop) || (m_baseParentShop && LiesFlat(m_baseParentShop)))
        UseOmnidirectionalItemFacing = true;
    shown->SetIsPerpendicular(!UseOmnidirectionalItemFacing);
    // A modifier of -0.5 gives a height of 0.5. Goods of a BaseShopController start at 1 and may
    // be lowered afterwards by their Initialize.
    shown->HeightOffGround = 1 + (m_parentShop ? m_parentShop->ItemHeightOffGroundModifier : 0);
    shown->PlaceAtPositionByAnchor(transform()->Parent()->Position(), spkBaseSprite::Anchor::MiddleCenter);
    // Centring moves the object by the size of its picture, so the position is quantized after
    // that and not before.
    transform()->SetPosition(OrvikUtility::QuantizeVector(transform()->Position()));
    DepthLookupManager::ProcessRenderer(shown->renderer());
    // Looks upwards from the place for a sprite to attach to. Initialize checks for such an
    // attachment before it changes the height.
    if (auto* furniture = transform()->Parent()->gameObject()->GetComponentInParent<spkBaseSprite>())
        furniture->AttachRenderer(shown);
    ShowOutline(Color::Black());
}

void ShopItemController::ShowShadow() {
    // The prefab of a BaseShopController goes first, then that of a ShopController. With neither
    // there is no shadow.
    GameObject* original = m_baseParentShop ? m_baseParentShop->shopItemShadowPrefab : nullptr;
    if (!original && m_parentShop) original = m_parentShop->shopItemShadowPrefab;
    if (!original || !sprite()) return;
    // Kept from an earlier setup, so that a changed item doesn't get a second shadow; it is just
    // moved below the new picture.
    if (!m_shadowObject) m_shadowObject = GameObject::Instantiate(original);
    auto* shadow = m_shadowObject->GetComponent<spkBaseSprite>();
    shadow->PlaceAtPositionByAnchor(sprite()->WorldBottomCenter(), spkBaseSprite::Anchor::MiddleCenter);
    shadow->transform()->SetPosition(OrvikUtility::QuantizeVector(shadow->transform()->Position()));
    sprite()->AttachRenderer(shadow);
    shadow->transform()->SetParent(sprite()->transform());
    shadow->HeightOffGround = Is<MetaShopController>(m_parentShop) ? -0.0625f : -0.5f;
}

spkBaseSprite* ShopItemController::PutUpSoldOutSign() const {
    // The sign isn't made a child of the item, so it stays when the shop destroys the item's
    // object. Null if the prefab or the sprite is missing.
    GameObject* original = OrvikResources::Load("Global Prefabs/Sign_SoldOut");
    if (!original || !sprite()) return nullptr;
    auto* sign = GameObject::Instantiate(original)->GetComponent<spkBaseSprite>();
    sign->PlaceAtPositionByAnchor(sprite()->WorldCenter(), spkBaseSprite::Anchor::MiddleCenter);
    sign->transform()->SetPosition(OrvikUtility::QuantizeVector(sign->transform()->Position()));
    sign->HeightOffGround = sprite()->HeightOffGround;
    sign->UpdateZDepth();
    return sign;
}

// --- Bullets stop at it, and nothing else ---

void ShopItemController::MakeBody() {
    constexpr int kDiameter = 14;
    if (!sprite()) return;
    sprite()->UpdateZDepth();
    auto* body = GetOrAddComponent<SpeculativeRigidbody>(gameObject());
    // The sprite's centre in pixels, relative to this object, since the collider's offsets are
    // relative too.
    IntVector2 middle = PhysicsEngine::UnitToPixel(sprite()->WorldCenter() - Vector2(transform()->Position()));
    auto circle = New<PixelCollider>();
    circle->ColliderGenerationMode = PixelCollider::PixelColliderGeneration::Circle;
    circle->CollisionLayer = CollisionLayer::HighObstacle;
    circle->ManualDiameter = kDiameter;
    // The offset is that of a corner, so half the diameter is taken off: a middle of (8, 8) gives
    // an offset of (1, 1).
    circle->ManualOffsetX = middle.x - kDiameter / 2;
    circle->ManualOffsetY = middle.y - kDiameter / 2;
    // Replaces the whole list, so a repeated setup doesn't add a second circle. The handlers are
    // cleared below for the same reason.
    body->PixelColliders = {circle};
    body->Initialize();
    body->Reinitialize();
    body->ForceRegenerate();
    body->OnPreRigidbodyCollision.Clear();
    body->OnPreRigidbodyCollision.Add<&ShopItemController::ItemOnPreRigidbodyCollision>(this);
}

void ShopItemController::ItemOnPreRigidbodyCollision(SpeculativeRigidbody*, PixelCollider*,
                                                     SpeculativeRigidbody* otherBody, PixelCollider*) {
    const PixelCollider* other = otherBody->PrimaryPixelCollider();
    // Judged by the other body's primary collider, whichever of its colliders has touched. A body
    // without one passes through, too.
    if (!other || other->CollisionLayer != CollisionLayer::Projectile) PhysicsEngine::SkipCollision = true;
}

// --- Its life ---

void ShopItemController::EachFrame() {
    if (!pickedUp && sprite() && m_baseParentShop && m_baseParentShop->baseShopType == ShopType::CURSE)
        PickupObject::HandlePickupCurseParticles(sprite(), 1);
}

void ShopItemController::WhenDestroyed() {
    // The projector belongs to the shop and would go on showing the picture of an item that is
    // gone. OnExitRange can't see to it, as it returns early for a destroyed item.
    ToggleHologram(false);
    OrvikBehaviour::WhenDestroyed();
}

// --- The label ---

std::string ShopItemController::DisplayedName() const {
    const EncounterTrackable* trackable = item->encounterTrackable();
    JournalEntry* journal = trackable ? trackable->journalData() : nullptr;
    std::string name = journal ? journal->GetPrimaryDisplayName() : item->EncounterNameOrDisplayName();
    // Lower case serves the comparison only: "Ammo" and "AMMO" both give way to the shop's own
    // text, while other names keep their spelling.
    return Utf8::LowerCase(name) == "ammo" ? StringTableManager::GetString("#SHOP_AMMO") : name;
}

std::string ShopItemController::DisplayedPrice() const {
    constexpr const char *kCoin = "[sprite \"ui_coin\"]", *kKey = "[sprite \"ui_key\"]",
                         *kCredit = "[sprite \"hbux_text_icon\"]";
    const std::string price = std::to_string(ModifiedPrice());
    // Without a BaseShopController, a meta shop shows credits and a plain ShopController the bare
    // number.
    if (!m_baseParentShop) return Is<MetaShopController>(m_parentShop) ? price + kCredit : price;
    switch (m_baseParentShop->baseShopType) {
        case ShopType::KEY: return price + kKey;
        case ShopType::CURSE: return price + kCoin + "?";
        case ShopType::FOYER_META: return price + kCredit;
        // Shows 0 whatever ModifiedPrice says. The question mark appears here and in the curse
        // shop.
        case ShopType::THIEFRAT_SHORTCUT: return "0" + std::string(kCoin) + "?";
        default: return price + kCoin;
    }
}

std::string ShopItemController::LabelFor(const PlayerController* interactor) const {
    std::string text = DisplayedName() + ": " + DisplayedPrice();
    const bool isOpenToTheft = m_baseParentShop && m_baseParentShop->IsCapableOfBeingStolenFrom();
    // Theft goes before poverty: whoever can steal sees red even if he could not pay. Otherwise
    // funds of 30 against a price of 40 turn the text grey, while exactly 40 leaves it as it is.
    if (isOpenToTheft || interactor->IsCapableOfStealing())
        text = "[color red]" + text + " " + StringTableManager::GetString("#STEAL") + "[/color]";
    else if (Funds(interactor) < ModifiedPrice())
        text = "[color #a09ab4]" + text + "[/color]";
    // Added after the colouring, so it stays green beside a red or grey price. A part of 5 reads
    // (-5), and zero or less adds nothing.
    if (int part = NextPartOfKey(interactor); part > 0) text += "[color green] (-" + std::to_string(part) + ")[/color]";
    return text;
}

void ShopItemController::OnEnteredRange(PlayerController* interactor) {
    if (!item || IsDestroyed()) return;
    if (sprite()) ShowOutline(Color::White());
    ToggleHologram(true);
    WorldLabels* labels = WorldLabels::Instance();
    if (!labels || !sprite()) return;
    // Above it, where no other wares are.
    constexpr float kDistance = 0.75f;
    const Bounds bounds = sprite()->GetBounds();
    RemoveLabel();  // the partner may stand here, too
    // The position is relative to the item: its left edge, and 0.75 above its top. Bounds from
    // -0.5 to 0.5 put the label at (-0.5, 1.25).
    labels->RegisterDefaultLabel(transform(), {bounds.Min().x, bounds.Max().y + kDistance, 0}, LabelFor(interactor));
}

void ShopItemController::OnExitRange(PlayerController*) {
    if (IsDestroyed()) return;
    if (sprite()) ShowOutline(Color::Black());
    RemoveLabel();
    ToggleHologram(false);
}

void ShopItemController::RemoveLabel() {
    if (WorldLabels* labels = WorldLabels::Instance()) labels->DeregisterDefaultLabel(transform());
}

// Of the thing that a blueprint unlocks.
void ShopItemController::ToggleHologram(bool isShown) {
    const auto* shop = As<MetaShopController>(m_parentShop);
    HologramDoer* projector = shop ? shop->Hologramophone : nullptr;
    const auto* blueprint = As<ItemBlueprintItem>(item);
    // Needs a meta shop with a projector and a blueprint for sale, so callers needn't ask what
    // kind of item or shop this is.
    if (!projector || !blueprint) return;
    if (!isShown) return projector->HideSprite(gameObject());
    spkSpriteCollectionData* icons = Book::Icons();
    projector->ChangeToSprite(gameObject(), icons, icons->GetSpriteIdByName(blueprint->HologramIconSpriteName));
}

// --- Reach ---

float ShopItemController::GetDistanceToPoint(Vector2 point) {
    if (IsDestroyed() || Locked || !sprite()) return kOutOfReach;
    Bounds bounds = sprite()->GetBounds();
    // The sprite's bounds are relative to the object, while the point is given in the world.
    bounds.center += transform()->Position();
    const float distance = OrvikMathCollege::DistToRectangle(point, XY(bounds.Min()), XY(bounds.Size()));
    // What lies flat is reached from every side, and its real distance counts.
    if (UseOmnidirectionalItemFacing) return distance;
    // How far before the item, and how far to its side.
    const Vector2 offset = Vector2(bounds.center) - point;
    // Positive means that the point lies on the side the item faces. Facing south with its centre
    // at (10, 10), a player at (10.5, 8.5) has an offset of (-0.5, 1.5), so he is 1.5 before it
    // and 0.5 aside.
    float front = 0, aside = offset.x;
    switch (itemFacing) {
        case DungeonDataDirection::NORTH: front = -offset.y; break;
        case DungeonDataDirection::EAST:
            front = -offset.x;
            aside = offset.y;
            break;
        case DungeonDataDirection::WEST:
            front = offset.x;
            aside = offset.y;
            break;
        default: front = offset.y;
    }
    aside = std::abs(aside);
    // A negative front means that he stands behind the item, where it can't be had however near he
    // is.
    if (front < 0 || front > THRESHOLD_CUTOFF_PRIMARY || aside > THRESHOLD_CUTOFF_SECONDARY) return kOutOfReach;
    // It can be had from afar, over a counter, but of several things the nearest one is meant.
    return std::max(aside * aside, distance / THRESHOLD_CUTOFF_PRIMARY);
}

InputFunctionInteractKeyType ShopItemController::GetInteractKeyType() { return InputFunctionInteractKeyType::Buy; }

/*
 * Makes its holder spill part of the purse at every hit, and shows a bag on the holder meanwhile.
 * EnableEffect listens for damage and attaches the bag; EachFrameLate keeps it in place until
 * DisableEffect lets go of it. HandlePlayerDamaged works out the loss, takes it from the purse and
 * drops the same sum as coins.
 */
#include "items/shops/BankBagItem.h"

#include "engine/audio/Audio.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/ItemState.h"
#include "items/loot/LootEngine.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

CLASS(BankBagItem, PassiveItem, CoinLifespan, MinPercentToDrop, MaxPercentToDrop, MaxCoinsToDrop, DropVFX,
      AttachmentObject);
STATE(BankBagItem, HasSetOrder, ID01, ID02, ID03);

// The static copy can be read without an item at hand. The bag created last sets it.
void BankBagItem::WhenCreated() { cachedCoinLifespan = CoinLifespan; }

void BankBagItem::EnableEffect(PlayerController* player) {
    Subscribe<&BankBagItem::HandlePlayerDamaged>(player->OnReceivedDamage);
    // Without a prefab both references stay empty, and EachFrameLate has nothing to move.
    if (!AttachmentObject) return;
    instanceAttachment = player->RegisterAttachedObject(AttachmentObject, "center");
    instanceAttachment->transform()->SetParent(player->sprite()->transform());
    instanceAttachmentSprite = instanceAttachment->GetComponentInChildren<spkBaseSprite>();
}

void BankBagItem::DisableEffect(PlayerController* disablingPlayer) {
    if (disablingPlayer) disablingPlayer->DeregisterAttachedObject(instanceAttachment);
    instanceAttachment = nullptr;
    instanceAttachmentSprite = nullptr;
    PassiveItem::DisableEffect(disablingPlayer);
}

void BankBagItem::HandlePlayerDamaged(PlayerController* player) {
    int money = player->carriedConsumables.Currency();
    if (money <= 0) return;
    int least = Mathf::FloorToInt(MinPercentToDrop * static_cast<float>(money));
    int most = Mathf::CeilToInt(MaxPercentToDrop * static_cast<float>(money));
    // The upper end is left out of the draw, hence the + 1. With 25 coins and shares of 0.5 and 1,
    // least is 12 and most is 25, so 12 to 25 are lost.
    int lost = Random::Range(least, most + 1);
    // A maximum of 10 would turn a loss of 18 into 10. At 0 or below there is no such limit.
    if (MaxCoinsToDrop > 0) lost = std::clamp(lost, 0, MaxCoinsToDrop);
    // Keeps the purse from going below zero if a share above 1 is set.
    lost = std::min(lost, money);
    if (DropVFX) player->PlayEffectOnActor(DropVFX, {}, false, true);
    Audio::Post("Play_OBJ_coin_spill_01", gameObject());
    player->carriedConsumables.SetCurrency(money - lost);
    LootEngine::SpawnCurrencyManual(player->CenterPosition(), lost);
}

void BankBagItem::EachFrameLate() {
    constexpr float kBelowCenter = 0.125f, kAside = 0.5f;
    if (!m_pickedUp || !m_owner || !instanceAttachment || !instanceAttachmentSprite) return;
    instanceAttachment->transform()->SetPosition(m_owner->sprite()->WorldCenter() - Vector2(0, kBelowCenter));
    bool isFlipped = m_owner->sprite()->FlipX();
    instanceAttachmentSprite->SetFlipX(isFlipped);
    // The bag changes sides when the holder's sprite is flipped.
    instanceAttachmentSprite->transform()->SetLocalPosition({isFlipped ? kAside : -kAside, -kAside, 0});
    instanceAttachmentSprite->renderer()->SetEnabled(m_owner->IsVisible() && m_owner->SelfRenderer()->IsEnabled() &&
                                                     !m_owner->IsFalling() && !m_owner->IsRizovOriving());
    instanceAttachmentSprite->UpdateZDepth();
}

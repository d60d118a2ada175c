// Guns break when their holder is hurt, and can be put together again. Only content names these.
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "core/ILevelLoadedListener.h"
#include "engine/core/JsonRecords.h"
#include "engine/math/Random.h"
#include "items/PassiveItem.h"
#include "items/loot/LootEngine.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "render/SpriteOutlineManager.h"
#include "render/spkBaseSprite.h"
#include "run/MidGamePlayerData.h"
#include "run/PickupObjectDatabase.h"
#include "world/debris/DebrisObject.h"

namespace {
// One of the pieces. Whoever has the item takes it by walking over it.
class FragileGunItemPiece : public PickupObject {
public:
    // The id of the gun this is a piece of; -1 until AssignGun has run. AcquirePiece looks the
    // broken gun up by it.
    int AssignedGunId = -1;

    // Takes id and picture from the gun, so the piece looks like what it came from. A gun without
    // a sprite leaves the piece with the picture of its prefab.
    void AssignGun(const Gun* sourceGun) {
        AssignedGunId = sourceGun->PickupObjectId;
        const spkBaseSprite* picture = sourceGun->GetSprite();
        if (picture) sprite()->SetSprite(picture->Collection(), picture->spriteId());
    }
    void Pickup(PlayerController* player) override;

    void WhenStarted() override {
        IgnoredByRat = true;
        SpriteOutlineManager::AddOutlineToSprite(sprite(), Color::Black());
        specRigidbody()->OnEnterTrigger.Add<&FragileGunItemPiece::OnEnter>(this);
        specRigidbody()->OnTriggerCollision.Add<&FragileGunItemPiece::OnStay>(this);
    }

private:
    void OnEnter(SpeculativeRigidbody* other, SpeculativeRigidbody* self, CollisionData* contact) {
        // A taker is passed on to OnStay at once. Anyone else is left to MakeRoomFor, unless the
        // piece is already picked up.
        if (FindTaker(other))
            OnStay(other, self, contact);
        else if (!m_pickedUp)
            MakeRoomFor(other);
    }
    void OnStay(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*);

    bool m_pickedUp = false;
};
CLASS(FragileGunItemPiece, PickupObject, AssignedGunId);

class FragileGunItem : public PassiveItem, public ILevelLoadedListener {
public:
    // Must hold a FragileGunItemPiece on itself or on a child, since Scatter uses the component it
    // finds without asking for null.
    Ref<GameObject> GunPiecePrefab;

    static FragileGunItem* Of(const PlayerController* player) {
        for (PassiveItem* item : player->passiveItems)
            if (auto* fragile = As<FragileGunItem>(item)) return fragile;
        return nullptr;
    }

    void EnableEffect(PlayerController* player) override {
        Subscribe<&FragileGunItem::HandleTookDamage>(player->OnReceivedDamage);
    }

    void OrvikOnLevelWasLoaded() override { m_brokenGuns.clear(); }  // their pieces have stayed behind
    // The pieces that lay about lie around him again.
    void MidGameSerialize(std::vector<Value>& data) override {
        // Two entries for each gun: the pieces still missing, then its state as JSON text.
        // MidGameDeserialize reads them back in the same pairs.
        Value guns = Value::NewList(m_brokenGuns.size() * 2);
        for (const BrokenGun& gun : m_brokenGuns) {
            guns.Add(gun.missingPieces);
            guns.Add(WriteJson(gun.before));
        }
        data.push_back(std::move(guns));
    }
    void MidGameDeserialize(const std::vector<Value>& data) override {
        PassiveItem::MidGameDeserialize(data);
        if (!m_owner || data.empty()) return;
        const std::vector<Value>& guns = data.front().Items();
        for (size_t i = 0; i + 1 < guns.size() && guns[i + 1].IsText(); i += 2) {
            // The count is held between 1 and 5. A record with none missing could never be mended,
            // as no piece would be thrown down for it.
            BrokenGun broken{.missingPieces = std::clamp(static_cast<int>(guns[i].AsInt()), 1, kPieces)};
            ReadJson(guns[i + 1].AsText(), broken.before);
            const auto* gun = As<Gun>(PickupObjectDatabase::GetById(broken.before.PickupID));
            // A gun the database doesn't know is dropped. For the others Scatter throws down just
            // the missing pieces and keeps the record anew: with 2 missing, 2 pieces fall.
            if (gun) Scatter(*m_owner, *gun, std::move(broken));
        }
    }

    void AcquirePiece(const FragileGunItemPiece& piece) {
        // Broken guns of the same id share their pieces, and each piece counts for the older
        // record. With two such guns freshly broken, the first five pieces mend one and the next
        // five the other.
        auto broken = std::ranges::find(m_brokenGuns, piece.AssignedGunId,
                                        [](const BrokenGun& gun) { return gun.before.PickupID; });
        if (broken == m_brokenGuns.end() || --broken->missingPieces > 0) return;
        // Copied out first, because erase ends the life of the record that the iterator points to.
        const MidGameGunData before = broken->before;
        m_brokenGuns.erase(broken);
        const PickupObject* whole = PickupObjectDatabase::GetById(piece.AssignedGunId);
        if (whole) GiveBack(*whole, before);
    }

private:
    static constexpr int kPieces = 5;
    struct BrokenGun {
        MidGameGunData before;
        int missingPieces = kPieces;
    };

    void HandleTookDamage(PlayerController* player) {
        Gun* gun = player->CurrentGun();
        const bool isLent = gun && gun->PreventSaveSerialization;
        // Guns with infinite ammo and those marked PreventSaveSerialization stay whole.
        if (gun && !gun->InfiniteAmmo() && !isLent) BreakGun(player, gun);
    }

    // Nothing is given for it once more.
    void GiveBack(const PickupObject& whole, const MidGameGunData& before) {
        GameObject* again = GameObject::Instantiate(whole.gameObject());
        again->SetName(whole.Name());
        auto* mended = again->GetComponent<Gun>();
        mended->HasBeenPickedUp = true;
        // The player's gun is the one returned here, so the saved state goes to it and not to the
        // instance, which is destroyed next.
        if (Gun* gun = LootEngine::TryGiveGunToPlayer(again, m_owner)) before.ApplyTo(gun);
        again->Destroy();
    }

    void BreakGun(PlayerController* sourcePlayer, Gun* sourceGun) {
        // Scatter must come first, as the pieces take id and picture from the gun that DestroyGun
        // then takes away. The record starts with all five pieces missing.
        Scatter(*sourcePlayer, *sourceGun, {MidGameGunData(sourceGun)});
        sourcePlayer->inventory->DestroyGun(sourceGun);
    }

    void Scatter(const PlayerController& player, const Gun& gun, BrokenGun broken) {
        constexpr float kForce = 10;
        for (int i = 0; i < broken.missingPieces; ++i) {
            DebrisObject* debris = LootEngine::SpawnItem(GunPiecePrefab, player.CenterPosition(),
                                                         Random::InsideUnitCircle().Normalized(), kForce);
            debris->gameObject()->GetComponentInChildren<FragileGunItemPiece>()->AssignGun(&gun);
        }
        m_brokenGuns.push_back(std::move(broken));
    }

    std::vector<BrokenGun> m_brokenGuns;
};
CLASS(FragileGunItem, PassiveItem, GunPiecePrefab);

void FragileGunItemPiece::Pickup(PlayerController* player) {
    if (player->IsGhost) return;
    m_pickedUp = true;
    if (FragileGunItem* item = FragileGunItem::Of(player)) item->AcquirePiece(*this);
}

void FragileGunItemPiece::OnStay(SpeculativeRigidbody* other, SpeculativeRigidbody*, CollisionData*) {
    // Enter and stay can both report the same contact. Once m_pickedUp is set there is no taker
    // any more, so a piece is counted once. Ghosts and players without the item leave it lying.
    PlayerController* player = m_pickedUp ? nullptr : FindTaker(other);
    if (!player || player->IsGhost || !FragileGunItem::Of(player)) return;
    Pickup(player);
    gameObject()->Destroy();
}
}  // namespace

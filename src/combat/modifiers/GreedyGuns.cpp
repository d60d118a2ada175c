// Guns that take something out of the room while they are reloaded.
#include "actors/AIActor.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInterfaces.h"
#include "core/OrvikTime.h"
#include "core/Over.h"
#include "dungeon/Dungeon.h"
#include "dungeon/rooms/RoomHandler.h"
#include "engine/core/Value.h"
#include "engine/gfx/Material.h"
#include "engine/gfx/Renderer.h"
#include "engine/math/Mathf.h"
#include "engine/math/Random.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/LootEngine.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkSprite.h"
#include "run/GameManager.h"
#include "world/SpawnManager.h"

namespace {
// --- Digs, and sometimes finds something ---

class ShovelGunModifier : public Component, public IGunInheritable {
public:
    Ref<GameObject> HoleVFX;
    // A table may be null, in which case the dig brings up nothing.
    Ref<GenericLootTable> GoodDigLootTable, BadDigLootTable;
    Ref<GenericLootTable> SynergyGoodDigLootTable, SynergyBadDigLootTable;
    // For the whole life of the gun: the count of good digs only goes up.
    int NumberOfGoodDigs = 5;
    int NumberOfGoodDigsAddedBySynergy = 5;
    bool WeightedByShotsRemaining = true;  // the fuller the clip, the less there is to be found
    bool OnlyOnEmptyReload = false;

    void WhenStarted() override {
        m_gun = GetComponent<Gun>();
        m_gun->LockedHorizontalOnReload = true;
        if (OnlyOnEmptyReload)
            m_gun->OnAutoReload.Add<&ShovelGunModifier::HandleReloadPressedSimple>(this);
        else
            m_gun->OnReloadPressed.Add<&ShovelGunModifier::HandleReloadPressed>(this);
    }
    void EachFrame() override {
        m_wasReloading &= m_gun->IsReloading();
        // An empty clip gives one roll; the next is possible once a held gun has a shot in its
        // clip again.
        if (m_gun->CurrentOwner() && m_gun->ClipShotsRemaining() > 0) m_alreadyRolledReward = false;
    }

    // Takes the count over from the gun it was before, so that a transformation doesn't give back
    // used digs.
    void InheritData(Gun* sourceGun) override {
        if (const auto* source = sourceGun->GetComponent<ShovelGunModifier>()) m_goodDigsUsed = source->m_goodDigsUsed;
    }
    void MidGameSerialize(std::vector<Value>& data, int) override { data.emplace_back(m_goodDigsUsed); }
    void MidGameDeserialize(const std::vector<Value>& data, int& dataIndex) override {
        // Reads the one value that MidGameSerialize wrote and moves the index past it, so that the
        // next reader finds its own. The two methods must keep the same number and order of
        // values.
        m_goodDigsUsed = static_cast<int>(data[dataIndex++].AsInt());
    }

private:
    // Only fits the handler to the event with two arguments.
    void HandleReloadPressedSimple(PlayerController* ownerPlayer, Gun* sourceGun) {
        HandleReloadPressed(ownerPlayer, sourceGun, false);
    }
    void HandleReloadPressed(PlayerController* ownerPlayer, Gun* sourceGun, bool) {
        // Further presses during the same reload find the flag set and don't dig again.
        bool wasReloading = std::exchange(m_wasReloading, sourceGun->IsReloading());
        if (sourceGun->IsReloading() && !wasReloading) ownerPlayer->StartRoutine(HandleDig(this, sourceGun));
    }

    static FreeRoutine HandleDig(Ref<ShovelGunModifier> shovel, Ref<Gun> gun) {
        constexpr float kSeconds = 0.75f;
        constexpr Vector2 kBelowBarrel(0, -1.125f);
        // Measured before the wait, as the clip may be filled by the end of it. With 3 of 10 shots
        // left the fullness is 0.3, so about three digs in ten find nothing; with an empty clip
        // this check never stops a find.
        float fullness = static_cast<float>(gun->ClipShotsRemaining()) / static_cast<float>(gun->ClipCapacity());
        bool findsNothing = shovel->WeightedByShotsRemaining && Random::Value() < fullness;
        co_await GameSeconds(kSeconds);
        // The gun or this component may have disappeared during the wait.
        if (!shovel || !gun) co_return;
        Vector2 hole = Vector2(gun->barrelOffset->Position()) + kBelowBarrel;
        if (shovel->HoleVFX) SpawnManager::SpawnVFX(shovel->HoleVFX, hole);
        const auto* digger = As<PlayerController>(gun->CurrentOwner());
        findsNothing |= digger && digger->IsRemotePlayer();  // what a partner finds lies where he plays
        // The exchange stands first so that the roll is used up even when nothing is found.
        if (!std::exchange(shovel->m_alreadyRolledReward, true) && !findsNothing) shovel->BringUp(hole);
    }

    void BringUp(Vector2 hole) {
        bool isSynergy = m_gun->OwnerHasSynergy(CustomSynergyType::TWO_KINDS_OF_PEOPLE);
        // With the defaults 5 good digs are allowed, or 10 while the owner has the synergy.
        bool isGood = IsGoodDig(NumberOfGoodDigs + (isSynergy ? NumberOfGoodDigsAddedBySynergy : 0));
        GenericLootTable* table = isSynergy ? (isGood ? SynergyGoodDigLootTable : SynergyBadDigLootTable)
                                            : (isGood ? GoodDigLootTable : BadDigLootTable);
        if (GameObject* item = table ? table->SelectByWeight() : nullptr)
            LootEngine::SpawnItem(item, hole, {}, 0, true, false, true);
    }

    // One in a room.
    bool IsGoodDig(int allowed) {
        // A false here means a bad dig, not an empty one: BringUp then draws from the bad table.
        // Past the limit all digs are bad, before it about half.
        if (m_goodDigsUsed >= allowed || Random::Value() <= 0.5f) return false;
        if (const auto* player = As<PlayerController>(m_gun->CurrentOwner())) {
            // Only the room of the last good dig is remembered, so an earlier room can give again
            // after a good dig elsewhere.
            if (player->CurrentRoom() == m_lastRoomDugGood) return false;
            m_lastRoomDugGood = player->CurrentRoom();
        }
        ++m_goodDigsUsed;
        return true;
    }

    Ref<Gun> m_gun;
    bool m_alreadyRolledReward = false;  // since there was a shot in the clip
    int m_goodDigsUsed = 0;
    bool m_wasReloading = false;
    Ref<RoomHandler> m_lastRoomDugGood;
};
CLASS(ShovelGunModifier, Component, HoleVFX, GoodDigLootTable, BadDigLootTable, SynergyGoodDigLootTable,
      SynergyBadDigLootTable, NumberOfGoodDigs, NumberOfGoodDigsAddedBySynergy, WeightedByShotsRemaining,
      OnlyOnEmptyReload);

// --- Swallows small enemies, which it then fires ---

class BigShotgunController : public Component {
public:
    // Enemies that are not listed here are left alone.
    std::vector<std::string> TargetEnemies;  // by their guids
    float SuckRadius = 8;

    void WhenCreated() override { m_gun = GetComponent<Gun>(); }
    void EachFrameLate() override {
        const auto* player = As<PlayerController>(m_gun->CurrentOwner());
        if (!player || !m_gun->IsReloading() || !player->CurrentRoom()) return;
        // Repeated in each frame of the reload, so an enemy that comes within the radius halfway
        // through is still caught. The distance is taken from the holder, not from the gun.
        player->CurrentRoom()->ApplyActionToNearbyEnemies(player->CenterPosition(), SuckRadius,
                                                          [this](AIActor* enemy, float) { ProcessEnemy(enemy); });
    }

private:
    void ProcessEnemy(AIActor* target) const {
        if (std::ranges::find(TargetEnemies, target->EnemyGuid) == TargetEnemies.end()) return;
        // The picture has to be made before the enemy is erased, because it copies its sprite. The
        // routine runs on the dungeon, so it doesn't depend on the enemy that is about to vanish.
        GameManager::Instance()->Dungeon()->StartRoutine(HandleEnemySuck(m_gun, CreateEmptySprite(target)));
        target->EraseFromExistence(true, true);
    }

    // The picture of the enemy, below an object in its middle, about which it turns.
    static GameObject* CreateEmptySprite(const AIActor* target) {
        GameObject* image = GameObject::Create("suck image", SpawnManager::Instance()->VFX);
        image->SetLayer(target->gameObject()->Layer());
        auto* picture =
            spkBaseSprite::AddComponent<spkSprite>(image, target->sprite()->Collection(), target->sprite()->spriteId());
        image->transform()->SetPosition(target->sprite()->transform()->Position());
        // The collection and sprite id don't include the palette, so it is handed to the picture's
        // material separately.
        if (target->optionalPalette) {
            picture->SetUsesOverrideMaterial(true);
            picture->renderer()->OwnMaterial()->SetTexture("_PaletteTex", target->optionalPalette);
        }
        GameObject* parent = GameObject::Create("image parent");
        // Set in place before the image is attached; moving the parent afterwards would drag the
        // image along.
        parent->transform()->SetPosition(picture->WorldCenter());
        image->transform()->SetParent(parent->transform());
        return parent;
    }

    static FreeRoutine HandleEnemySuck(Ref<Gun> gun, Ref<GameObject> picture) {
        constexpr float kSeconds = 0.5f, kTurn = 360, kSmallest = 0.1f;
        Transform* place = picture->transform();
        Vector3 start = place->Position();
        // The picture may be destroyed on the way, so it is tested before each use of place, a
        // plain pointer that doesn't notice this.
        co_await Over(kSeconds, [&](float part) {
            if (!picture) return false;
            // Squared for a slow start that speeds up: after half the time it has gone a quarter
            // of the way and shrunk to 1 - 0.9 * 0.25 = 0.775.
            float progress = part * part;
            // The hand is looked up at each step, so the picture follows a moving gun. If the gun
            // is gone, it turns and shrinks where it is.
            if (gun) place->SetPosition(Vector3::Lerp(start, gun->PrimaryHandAttachPoint()->Position(), progress));
            place->Rotate(0, 0, OrvikTime::DeltaTime() * kTurn);
            place->SetLocalScale(Vector3::One() * Mathf::Lerp(1, kSmallest, progress));
            return true;
        });
        if (picture) picture->Destroy();
        // Each swallowed enemy is worth one shot, given on arrival and even if the picture was
        // lost on the way.
        if (gun) gun->GainAmmo(1);
    }

    Ref<Gun> m_gun;
};
CLASS(BigShotgunController, Component, TargetEnemies, SuckRadius);
}  // namespace

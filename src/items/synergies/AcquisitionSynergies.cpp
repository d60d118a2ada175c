// What items bring along: goop behind their holder's rolls, and objects that accompany him.
#include "actors/HealthHaver.h"
#include "dungeon/Dungeon.h"
#include "items/PassiveItem.h"
#include "items/active/PlayerItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "items/synergies/SynergyProcessor.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "world/goop/DeadlyDeadlyGoopManager.h"
#include "world/goop/GoopDefinition.h"

namespace {
// Follows whoever holds the item with the required synergy active. EachFrame compares that holder
// with m_player and calls End and Begin on a change, so the roll handler and the damage modifiers
// come and go together.
class GooperSynergyProcessor : public SynergyProcessor {
public:
    CustomSynergyType RequiredSynergy{};
    Ref<GoopDefinition> goopDefinition;
    float goopRadius = 0;
    std::vector<Ref<DamageTypeModifier>> modifiers;  // of the holder

    void EachFrame() override {
        // Until there is a dungeon nothing is changed, and whatever was begun stays in force.
        if (Dungeon::IsGenerating || !GameManager::HasInstance() || !GameManager::Instance()->Dungeon()) return;
        PlayerController* owner = Owner();
        // A holder without the synergy counts as no holder, so losing the synergy ends the effect
        // just like dropping the item.
        if (owner && !owner->HasActiveBonusSynergy(RequiredSynergy)) owner = nullptr;
        if (owner == m_player) return;
        // End comes first because it needs the old m_player: passing from one player to another
        // cleans up the first before the second is set.
        End();
        if (owner) Begin(owner);
    }
    // Without this the player would keep a handler bound to a destroyed object, and the modifiers
    // too.
    void WhenDestroyed() override { End(); }

private:
    void Begin(PlayerController* player) {
        m_player = player;
        player->OnIsRolling.Add<&GooperSynergyProcessor::HandleRollFrame>(this);
        for (const Ref<DamageTypeModifier>& modifier : modifiers)
            player->healthHaver()->damageTypeModifiers.push_back(modifier);
    }
    // Undoes Begin step by step. It does nothing when no player is set, so it can be called at any
    // time.
    void End() {
        if (!m_player) return;
        m_player->OnIsRolling.Remove<&GooperSynergyProcessor::HandleRollFrame>(this);
        for (const Ref<DamageTypeModifier>& modifier : modifiers)
            std::erase(m_player->healthHaver()->damageTypeModifiers, modifier);
        m_player = nullptr;
    }
    void HandleRollFrame(PlayerController* player) {
        if (GameManager::Instance()->IsFoyer() || GameManager::Instance()->Dungeon()->IsEndTimes) return;
        DeadlyDeadlyGoopManager::GetGoopManagerForGoopType(goopDefinition)
            ->AddGoopCircle(player->specRigidbody()->UnitCenter(), goopRadius);
    }

    // The player on whom the effect is in force, or null; only Begin and End change it.
    Ref<PlayerController> m_player;
};
CLASS(GooperSynergyProcessor, SynergyProcessor, RequiredSynergy, goopDefinition, goopRadius, modifiers);

// The first pickup gives the player an object, which stays with him for the whole run.
class SpawnPlayerProcessorOnAcquisition : public Component {
public:
    Ref<GameObject> PrefabToSpawn;
    // The key under which the player keeps the object. Items with the same identifier share one
    // object between them.
    std::string Identifier;

    // The item may be passive or active, so both kinds are looked for and the same handler serves
    // either.
    void WhenCreated() override {
        if (auto* item = GetComponent<PassiveItem>())
            item->OnPickedUp.Add<&SpawnPlayerProcessorOnAcquisition::HandlePickedUp>(this);
        if (auto* item = GetComponent<PlayerItem>())
            item->OnPickedUp.Add<&SpawnPlayerProcessorOnAcquisition::HandlePickedUp>(this);
    }

private:
    void HandlePickedUp(PlayerController* player) {
        // Picking the item up again, or another with this identifier, finds the entry and adds
        // nothing.
        if (!player || player->SpawnedSubobjects.Contains(Identifier)) return;
        GameObject* object = GameObject::Instantiate(PrefabToSpawn, player->transform());
        // As a child of the player at local position zero, the object sits at his origin and moves
        // with him.
        object->transform()->SetLocalPosition({});
        player->SpawnedSubobjects[Identifier] = object;
    }
};
CLASS(SpawnPlayerProcessorOnAcquisition, Component, PrefabToSpawn, Identifier);
}  // namespace

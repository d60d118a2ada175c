/*
 * Ties the life of a companion to a passive item. Picking it up, a new floor or a change of
 * synergy leads to CreateCompanion, which chooses whom to make; DestroyCompanion clears the old
 * one first when there is a replacement. m_extantCompanion holds the one that exists now, and
 * m_lastActiveSynergyTransformation the synergy it was made for. Saving keeps whether he has
 * fallen and whether his body was still there.
 */
#include "items/allies/CompanionItem.h"

#include "actors/HealthHaver.h"
#include "core/Vector2Extensions.h"
#include "dungeon/Dungeon.h"
#include "items/allies/CompanionController.h"
#include "items/allies/PlayerOrbital.h"
#include "items/allies/PlayerOrbitalFollower.h"
#include "items/allies/PlayerOrbitalItem.h"
#include "items/synergies/CustomSynergyType.h"
#include "physics/SpeculativeRigidbody.h"
#include "player/PlayerController.h"
#include "run/GameManager.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"

RECORD(CompanionTransformSynergy, RequiredSynergy, SynergyCompanionGuid);
CLASS(CompanionItem, PassiveItem, CompanionGuid, UsesAlternatePastPrefab, CompanionPastGuid, DiesForHero, Synergies,
      PreventRespawnOnFloorLoad, HasGunTransformationSacrificeSynergy, GunTransformationSacrificeSynergy,
      SacrificeGunID, SacrificeGunDuration);

void CompanionItem::EnableEffect(PlayerController* player) {
    Subscribe<&CompanionItem::HandleNewFloor>(player->OnNewFloorLoaded);
    CreateCompanion(player);
}

void CompanionItem::DisableEffect(PlayerController* disablingPlayer) {
    DestroyCompanion();
    PassiveItem::DisableEffect(disablingPlayer);
}

void CompanionItem::EachFrame() {
    PassiveItem::EachFrame();
    // Compares with the index that CreateCompanion stored, so a synergy won or lost rebuilds the
    // companion once. Nothing is rebuilt while a dungeon is being generated.
    if (Dungeon::IsGenerating || !m_owner || ActiveSynergy(m_owner) == m_lastActiveSynergyTransformation) return;
    HandleNewFloor(m_owner);
}

void CompanionItem::HandleNewFloor(PlayerController* player) {
    DestroyCompanion();
    CreateCompanion(player);
}

bool CompanionItem::UsesPastCompanion() const {
    return UsesAlternatePastPrefab &&
           GameManager::Instance()->CurrentLevelOverrideState() == GameManager::LevelOverrideState::CHARACTER_PAST;
}

// Searches from the end, so with entries 0 and 2 both active the result is 2.
int CompanionItem::ActiveSynergy(const PlayerController* owner) const {
    for (int i = static_cast<int>(Synergies.size()) - 1; i >= 0 && !UsesPastCompanion(); --i)
        if (owner->HasActiveBonusSynergy(Synergies[i].RequiredSynergy)) return i;
    return -1;
}

void CompanionItem::CreateCompanion(PlayerController* owner) {
    // Stored before the early returns. Otherwise an item that may not bring anyone would look
    // changed to EachFrame again and again.
    m_lastActiveSynergyTransformation = ActiveSynergy(owner);
    if (PreventRespawnOnFloorLoad) return;
    // The baby mimic has become an orbital: no guid is used, and a follower prefab goes before a
    // plain orbital one.
    if (BabyGoodMimicOrbitalOverridden) {
        if (!OverridePlayerOrbitalItem) return;
        const PlayerOrbitalItem& item = *OverridePlayerOrbitalItem;
        bool isFollower = static_cast<bool>(item.OrbitalFollowerPrefab);
        m_extantCompanion = PlayerOrbitalItem::CreateOrbital(
            owner, isFollower ? item.OrbitalFollowerPrefab->gameObject() : item.OrbitalPrefab->gameObject(),
            isFollower);
        return;
    }
    // The past companion comes first, then the one of the active synergy, then the item's own.
    // With index 1 it is the guid in Synergies[1].
    const std::string& guid = UsesPastCompanion() ? CompanionPastGuid
                              : m_lastActiveSynergyTransformation >= 0
                                  ? Synergies[m_lastActiveSynergyTransformation].SynergyCompanionGuid
                                  : CompanionGuid;
    CompanionController* companion = CompanionController::Create(guid, owner, CompanionController::OffsetInHub());
    if (!companion) return;
    m_extantCompanion = companion->gameObject();
    if (companion->companionID == CompanionController::CompanionIdentifier::BABY_GOOD_MIMIC)
        GameStatsManager::Instance()->SetFlag(TombrelFlags::ITEMSPECIFIC_GOT_BABY_MIMIC, true);
}

void CompanionItem::DestroyCompanion() {
    if (m_extantCompanion) m_extantCompanion->Destroy();
    m_extantCompanion = nullptr;
}

// The old companion's place is read before HandleNewFloor destroys it. With neither a given place
// nor an old companion, the new one stays where it was made.
void CompanionItem::ForceCompanionRegeneration(PlayerController* owner, std::optional<Vector2> overridePosition) {
    std::optional<Vector2> place = overridePosition;
    if (!place && m_extantCompanion) place = m_extantCompanion->transform()->Position();
    HandleNewFloor(owner);
    if (!m_extantCompanion || !place) return;
    m_extantCompanion->transform()->SetPosition(Vector2Extensions::ToVector3ZisY(*place));
    // The transform was set directly, so the body has to be set up again at the new place.
    if (auto* body = m_extantCompanion->GetComponent<SpeculativeRigidbody>()) body->Reinitialize();
}

// --- Whoever has fallen doesn't live again when the run goes on ---

void CompanionItem::MidGameSerialize(std::vector<Value>& data) {
    PassiveItem::MidGameSerialize(data);
    // The order is fixed: loading reads the flag at index 0 and the companion at index 1, so the
    // base class must put nothing ahead of them.
    data.emplace_back(PreventRespawnOnFloorLoad);
    data.emplace_back(static_cast<bool>(m_extantCompanion));
}

void CompanionItem::MidGameDeserialize(const std::vector<Value>& data) {
    PassiveItem::MidGameDeserialize(data);
    // For an item whose companion hadn't fallen, there is nothing to undo.
    if (!data[0].AsBool(PreventRespawnOnFloorLoad)) return;
    PreventRespawnOnFloorLoad = true;
    const bool hasLastWords = data[1].AsBool();  // he lay there still
    HealthHaver* health = m_extantCompanion ? m_extantCompanion->GetComponent<HealthHaver>() : nullptr;
    // He dies anew so that his death can play out from the start. Twice the maximum is enough even
    // when halved: with 50 health, 100 becomes 50. If his body was already gone, he is just
    // removed.
    if (hasLastWords && health)
        health->ApplyDamage(health->GetMaxHealth() * 2, {}, "fate", CoreDamageTypes::None, DamageCategory::Unstoppable);
    else
        DestroyCompanion();
}

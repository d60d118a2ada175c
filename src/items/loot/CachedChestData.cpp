/*
 * Keeps what counts about a chest while the chest itself is gone, and builds a new one from it.
 * The record is read from a living chest or from text, can be raised by one quality, and
 * SpawnChest picks the template that fits it. Serialize and Deserialize share a fixed order of six
 * fields split by '|', followed by forced ids and a word for the kind of loot.
 */
#include "items/loot/CachedChestData.h"

#include <sstream>

#include "dungeon/Dungeon.h"
#include "engine/math/Random.h"
#include "items/loot/Chest.h"
#include "items/loot/GenericLootTable.h"
#include "items/loot/RewardManager.h"
#include "run/GameManager.h"

using Quality = PickupObjectItemQuality;

// Deserialize tells these words from the ids that may stand beside them, so they must not be
// numbers.
static constexpr std::string_view kForGuns = "guns", kForItems = "items";

static Chest* TemplateOf(Quality quality) {
    const RewardManager* rewards = GameManager::Instance()->RewardManager();
    switch (quality) {
        case Quality::S: return rewards->S_Chest;
        case Quality::A: return rewards->A_Chest;
        case Quality::B: return rewards->B_Chest;
        case Quality::C: return rewards->C_Chest;
        default: return rewards->D_Chest;
    }
}

// While one of two players is dead, chests that give him back need no key, and remember their locks.
static bool HasLock(const Chest& chest) { return chest.IsLocked || chest.CachedLockedState(); }

CachedChestData::CachedChestData(const Chest* chest)
    : m_glitch(chest->IsGlitched()),
      m_rainbow(chest->IsRainbowChest),
      m_synergy(chest->lootTable.CompletesSynergy),
      m_isLocked(HasLock(*chest)),
      m_isLockBroken(chest->IsLockBroken),
      m_forcedContent(chest->forceContentIds) {
    const RewardManager* rewards = GameManager::Instance()->RewardManager();
    // Without a loot table it stays empty, and SpawnChest draws the kind.
    if (const GenericLootTable* loot = chest->lootTable.lootTable) m_isForGuns = loot == rewards->GunsLootTable;
    // D isn't tried, as it is the default when no name fits. The template's name only has to be
    // contained in the chest's, so additions to it do no harm.
    for (Quality quality : {Quality::S, Quality::A, Quality::B, Quality::C}) {
        const Chest* original = TemplateOf(quality);
        if (!original || chest->Name().find(original->Name()) == std::string::npos) continue;
        chestQuality = quality;
        return;
    }
}

std::string CachedChestData::Serialize() const {
    auto text = [](bool value) { return value ? "True" : "False"; };
    // The lock comes before the synergy here, unlike in the struct. A locked B chest for items
    // with the forced id 12 gives B|False|False|True|False|False|12|items.
    std::string data = Format("{0}|{1}|{2}|{3}|{4}|{5}", ToText(chestQuality), text(m_glitch), text(m_rainbow),
                              text(m_isLocked), text(m_synergy), text(m_isLockBroken));
    for (int id : m_forcedContent) data += Format("|{0}", id);
    if (m_isForGuns) data += Format("|{0}", *m_isForGuns ? kForGuns : kForItems);
    return data;
}

void CachedChestData::Deserialize(const std::string& data) {
    std::istringstream fields(data);
    std::string field;
    if (std::getline(fields, field, '|')) chestQuality = ParseEnum<Quality>(field).value_or(chestQuality);
    // Must name the flags in the order of Serialize. A missing field leaves its flag alone, while
    // any other word than these three makes it false.
    for (bool* flag : {&m_glitch, &m_rainbow, &m_isLocked, &m_synergy, &m_isLockBroken})
        if (std::getline(fields, field, '|')) *flag = field == "True" || field == "true" || field == "TRUE";
    // Ids are added to those already in the list, not put in their place.
    while (std::getline(fields, field, '|'))
        if (field == kForGuns || field == kForItems)
            m_isForGuns = field == kForGuns;
        else
            m_forcedContent.push_back(std::atoi(field.c_str()));
}

// Goes up by one number, such as from B to A. S stays S, and values below COMMON are left alone.
void CachedChestData::Upgrade() {
    if (chestQuality >= Quality::COMMON && chestQuality < Quality::S)
        chestQuality = static_cast<Quality>(static_cast<int>(chestQuality) + 1);
}

Chest* CachedChestData::SpawnChest(IntVector2 cell) const {
    Chest* original =
        m_synergy ? GameManager::Instance()->RewardManager()->Synergy_Chest.Get() : TemplateOf(chestQuality);
    if (!original) return nullptr;
    RoomHandler* room = GameManager::Instance()->Dungeon()->GetRoomFromPosition(cell);
    // It may still become a mimic, but as one that was there before it is spared the chance of
    // turning into a rainbow or glitch chest.
    Chest* chest = Chest::Spawn(original, cell.ToVector3(), room, false, true);
    // The number is drawn even when the kind is known, because value_or gets its argument worked
    // out first.
    GameManager::Instance()->RewardManager()->SetLoot(chest, m_isForGuns.value_or(Random::Value() < 0.5f));
    chest->RegisterChestOnMinimap(room);
    // Starts out locked, whatever the template says, so that both calls below act on a lock. A
    // broken lock goes before an open one.
    chest->IsLocked = true;
    if (m_isLockBroken)
        chest->BreakLock();
    else if (!m_isLocked)
        chest->ForceUnlock();
    if (!m_forcedContent.empty()) chest->forceContentIds = m_forcedContent;
    if (m_glitch) chest->BecomeGlitchChest();
    if (m_rainbow) chest->BecomeRainbowChest();
    return chest;
}

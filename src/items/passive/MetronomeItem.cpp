/*
 * Counts the kills made with one gun and turns them into a multiplier. m_cachedGunReference holds
 * the gun of the streak and m_sequentialKills its length; DoMetronomeUp and DoMetronomeBroken
 * change the count and then have the stats recalculated. The note above the head and its colour
 * derive from the multiplier. Gun and count go into the saved run together.
 */
#include "items/passive/MetronomeItem.h"

#include "actors/HealthHaver.h"
#include "combat/guns/Gun.h"
#include "combat/guns/GunInventory.h"
#include "engine/audio/Audio.h"
#include "engine/math/Mathf.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "render/spkSprite.h"
#include "run/MidGameItemState.h"

CLASS(MetronomeItem, PassiveItem, damageBoostPerKill, damageBoostPerKillSynergy, damageMultiplierCap,
      synergyMultiplierCap, eighthNoteSprite, doubleEighthNoteSprite, colorGradient, synergyColorGradient);

namespace {
constexpr float kMultiplierOfDoubleNote = 2;
}

bool MetronomeItem::HasSynergy() const {
    return m_owner && m_owner->HasActiveBonusSynergy(CustomSynergyType::KEEPING_THE_BEAT);
}

float MetronomeItem::GetCurrentMultiplier() const {
    // With the default 0.05 for each kill, 10 kills give 1.5 and 40 reach the cap of 3. Further
    // kills still count but add nothing.
    return Mathf::Clamp(1 + ModifiedBoost() * static_cast<float>(m_sequentialKills), 0.0f, ModifiedCap());
}

void MetronomeItem::EnableEffect(PlayerController* player) {
    Subscribe<&MetronomeItem::OnKilledEnemy>(player->OnKilledEnemy);
    Subscribe<&MetronomeItem::OnGunChanged>(player->GunChanged);
    Subscribe<&MetronomeItem::OnReceivedDamage>(player->healthHaver()->OnDamaged);
    m_cachedGunReference = player->CurrentGun();
}

// --- The streak ---

void MetronomeItem::OnKilledEnemy(PlayerController* player) {
    // A kill with another gun than the streak's ends that streak first, and then counts as the
    // first kill of the new one.
    if (player->CurrentGun() != m_cachedGunReference.Get()) DoMetronomeBroken(player->CurrentGun());
    DoMetronomeUp();
}

// What isn't the player's doing doesn't break it.
void MetronomeItem::OnGunChanged(Gun* previous, Gun* current, bool newGun) {
    bool isForgiven = newGun || m_owner->CharacterUsesRandomGuns ||
                      (m_owner->inventory && m_owner->inventory->GunChangeForgiveness.Value());
    if (previous != current && !isForgiven) DoMetronomeBroken(current);
    // A forgiven change keeps the count and carries the streak over to the new gun.
    m_cachedGunReference = current;
}

void MetronomeItem::OnReceivedDamage(float, float, CoreDamageTypes, DamageCategory, Vector2) {
    // The streak's own gun is passed back in, so a hit empties the count but doesn't change the
    // gun.
    DoMetronomeBroken(m_cachedGunReference);
}

void MetronomeItem::DoMetronomeUp() {
    ++m_sequentialKills;
    m_owner->stats->RecalculateStats(m_owner);
    Audio::SetParameter("Pitch_Metronome", static_cast<float>(m_sequentialKills));
    Audio::Post("Play_OBJ_metronome_jingle_01", m_owner->gameObject());
    if (spkSprite* note = CurrentNote()) m_owner->BloopItemAboveHead(note, {}, NoteColor());
}

void MetronomeItem::DoMetronomeBroken(Gun* current) {
    constexpr Vector3 kAboveHead(0, 1.5f, 0);
    // Must run before the count is set to zero, since the note and its colour derive from it.
    // Without a streak there is neither sound nor note.
    if (GetCurrentMultiplier() > 1) {
        Audio::Post("Play_OBJ_metronome_fail_01", m_owner->gameObject());
        spkSprite* note = CurrentNote();
        GameObject* shown = note ? m_owner->PlayEffectOnActor(note->gameObject(), kAboveHead) : nullptr;
        if (shown) shown->GetComponent<spkBaseSprite>()->SetColor(NoteColor());
    }
    Audio::SetParameter("Pitch_Metronome", 0);
    m_sequentialKills = 0;
    m_cachedGunReference = current;
    m_owner->stats->RecalculateStats(m_owner);
}

spkSprite* MetronomeItem::CurrentNote() const {
    return GetCurrentMultiplier() >= kMultiplierOfDoubleNote ? doubleEighthNoteSprite : eighthNoteSprite;
}

Color MetronomeItem::NoteColor() const {
    // Runs from 0 at a multiplier of 1 to 1 at the cap: a multiplier of 2 with a cap of 3 gives
    // 0.5.
    return ModifiedGradient().Evaluate(Mathf::InverseLerp(1, ModifiedCap(), GetCurrentMultiplier()));
}

// --- The saved run ---

void MetronomeItem::MidGameSerialize(std::vector<Value>& data) {
    PassiveItem::MidGameSerialize(data);
    if (m_cachedGunReference)
        data.insert(data.end(), {Value(m_cachedGunReference->PickupObjectId), Value(m_sequentialKills)});
}

void MetronomeItem::MidGameDeserialize(const std::vector<Value>& data) {
    PassiveItem::MidGameDeserialize(data);
    if (!m_owner || !m_owner->inventory || MidGameItemState::Count(data) != 2) return;
    m_sequentialKills = static_cast<int>(data[1].AsInt());
    // If no gun of that id is held, the reference stays as it was.
    for (Gun* gun : m_owner->inventory->AllGuns())
        if (gun && gun->PickupObjectId == data[0].AsInt()) m_cachedGunReference = gun;
}

/*
 * Makes a gun's bursts spell words by giving each projectile the sprite of the next letter. When
 * an attack finishes or a burst continues, a word is chosen for the shots to come and the gun's
 * first module is rebuilt to fire as many projectiles as it has letters. The projectile, volley
 * and reload handlers then share one letter counter, and the word's sound is played once per
 * choice.
 */
#include "combat/guns/Gun.h"
#include "combat/guns/ProjectileModule.h"
#include "combat/guns/ProjectileVolleyData.h"
#include "combat/shots/Projectile.h"
#include "engine/audio/Audio.h"
#include "engine/math/Random.h"
#include "items/synergies/CustomSynergyType.h"
#include "player/PlayerController.h"
#include "render/spkBaseSprite.h"

namespace {
struct AlphabetSoupEntry {
    CustomSynergyType RequiredSynergy{};
    std::vector<std::string> Words;
    std::vector<std::string> AudioEvents;  // one for each word
    Ref<Projectile> BaseProjectile;
};
RECORD(AlphabetSoupEntry, RequiredSynergy, Words, AudioEvents, BaseProjectile);

// Lets a gun spell words, a letter with each projectile.
class AlphabetSoupSynergyProcessor : public Component {
public:
    std::vector<AlphabetSoupEntry> Entries;

    void WhenCreated() override;

private:
    // An explosive gun spells nothing.
    bool Spells() const { return m_gun->gunClass != GunClass::EXPLOSIVE; }
    // Starts the same word over from its first letter; choosing another is left to ChooseWord.
    void BeginWord() {
        if (Spells()) m_currentEntryCount = 0;
    }
    void HandlePostProcessVolley(ProjectileVolleyData*) { BeginWord(); }
    void HandleReloadPressed(PlayerController*, Gun*, bool) { BeginWord(); }
    void HandlePostProcessProjectile(Projectile* projectile);
    void HandlePostFired(PlayerController* player, Gun* sourceGun);
    void ChooseWord(PlayerController* player, Gun* sourceGun);
    void ProcessVolley(const ProjectileVolleyData& volley, const AlphabetSoupEntry& entry);

    Ref<Gun> m_gun;
    std::string m_currentEntry = "BULLET";
    int m_currentEntryCount = 0;  // letters that were fired
    std::string m_currentAudioEvent = "Play_WPN_rgun_bullet_01";
    // Cleared only by ChooseWord, so further shots of the same burst stay silent.
    bool m_hasPlayedAudioThisShot = false;
};
CLASS(AlphabetSoupSynergyProcessor, Component, Entries);

void AlphabetSoupSynergyProcessor::WhenCreated() {
    m_gun = GetComponent<Gun>();
    m_gun->PostProcessVolley.Add<&AlphabetSoupSynergyProcessor::HandlePostProcessVolley>(this);
    m_gun->PostProcessProjectile.Add<&AlphabetSoupSynergyProcessor::HandlePostProcessProjectile>(this);
    m_gun->OnReloadPressed.Add<&AlphabetSoupSynergyProcessor::HandleReloadPressed>(this);
    m_gun->OnPostFired.Add<&AlphabetSoupSynergyProcessor::HandlePostFired>(this);
    m_gun->OnFinishAttack.Add<&AlphabetSoupSynergyProcessor::ChooseWord>(this);
    m_gun->OnBurstContinued.Add<&AlphabetSoupSynergyProcessor::ChooseWord>(this);
}

// --- The next word ---

void AlphabetSoupSynergyProcessor::ChooseWord(PlayerController* player, Gun* sourceGun) {
    if (!Spells()) return;
    m_hasPlayedAudioThisShot = false;
    // A random start with a walk around the list gives each entry a chance when several synergies
    // are active. With 3 entries and start 2, the order is 2, 0, 1. An empty list skips the loop
    // and falls back to the usual word.
    int count = static_cast<int>(Entries.size()), start = Random::Range(0, count);
    for (int i = 0; i < count; ++i) {
        const AlphabetSoupEntry& entry = Entries[(start + i) % count];
        if (player->HasActiveBonusSynergy(entry.RequiredSynergy))
            return ProcessVolley(*sourceGun->modifiedVolley, entry);
    }
    m_currentEntryCount = 0;
    m_currentEntry = "BULLET";
    m_currentAudioEvent = "Play_WPN_rgun_bullet_01";
}

void AlphabetSoupSynergyProcessor::ProcessVolley(const ProjectileVolleyData& volley, const AlphabetSoupEntry& entry) {
    // One index picks both the word and its sound, so the two lists must run parallel and hold at
    // least one word.
    int word = Random::Range(0, static_cast<int>(entry.Words.size()));
    m_currentEntry = entry.Words[word];
    m_currentAudioEvent = entry.AudioEvents[word];
    m_currentEntryCount = 0;
    ProjectileModule* module = volley.projectiles[0];
    module->ClearOrderedProjectileData();
    // The burst length and the projectile list must both match the word: a word of 4 letters gives
    // a burst of 4 and 4 copies of the base projectile.
    module->burstShotCount = static_cast<int>(m_currentEntry.size());
    module->projectiles.assign(m_currentEntry.size(), entry.BaseProjectile);
}

// --- Its letters ---

// Those of the usual word have pictures of their own, in its order.
std::string SpriteOfLetter(char letter) {
    constexpr std::string_view kUsual = "BULET", kOthers = "+1ACDFGHIJKMNOPQRSVWXYZ";
    if (letter == 'a') return "word_projectile_alpha_001";
    if (letter == 'o') return "word_projectile_omega_001";
    // These letters stand in their sprite's name themselves, while the usual ones are numbered by
    // place.
    if (kOthers.find(letter) != std::string_view::npos) return std::string("word_projectile_") + letter + "_001";
    // Places count from 1: 'L' is at index 2 and gives B_003, and both L's of BULLET share it. An
    // unknown character gets the picture of 'B'.
    size_t place = kUsual.find(letter);
    return "word_projectile_B_00" + std::to_string(place == std::string_view::npos ? 1 : place + 1);
}

void AlphabetSoupSynergyProcessor::HandlePostProcessProjectile(Projectile* projectile) {
    if (!Spells() || !projectile || !projectile->sprite()) return;
    // The counter moves on even past the end of the word, where the letter is 'B' until a handler
    // starts the word again.
    auto place = static_cast<size_t>(m_currentEntryCount++);
    projectile->sprite()->SetSprite(SpriteOfLetter(place < m_currentEntry.size() ? m_currentEntry[place] : 'B'));
}

void AlphabetSoupSynergyProcessor::HandlePostFired(PlayerController*, Gun* sourceGun) {
    if (Spells() && !std::exchange(m_hasPlayedAudioThisShot, true))
        Audio::Post(m_currentAudioEvent, sourceGun->gameObject());
}
}  // namespace

/*
 * Gives the talking player one stat modifier, picked at random from the songs, and passes the
 * song's line to a dialogue variable. The state finishes at once; when the song has a duration, a
 * routine run by the GameManager takes the modifier away later. Without a player or songs it just
 * finishes.
 */
#include "actors/StatModifier.h"
#include "engine/math/Random.h"
#include "player/PlayerController.h"
#include "player/PlayerStats.h"
#include "run/GameManager.h"
#include "text/actions/NpcAction.h"

ENUM(StartBardSongBardSong, DAMAGE_BOOST = 0, SPEED_BOOST = 1);

namespace {
// A song that makes the talking player stronger or faster for a while.
class StartBardSong : public NpcAction {
public:
    using BardSong = StartBardSongBardSong;

    bool HasDuration = false;
    float Duration = 120;
    bool LimitedToFloor = true;
    std::vector<BardSong> songsToChooseFrom;
    std::vector<ScriptString> songDialogues;  // in step with the songs
    ScriptString targetDialogueVariable;

    void OnEnter() override {
        PlayerController* player = TalkingPlayer();
        if (!player || songsToChooseFrom.empty()) return Finish();
        // The upper bound is left out: three songs give 0, 1 or 2.
        const int index = Random::Range(0, static_cast<int>(songsToChooseFrom.size()));
        Ref<StatModifier> modifier = ModifierOf(songsToChooseFrom[index]);
        modifier->ignoredForSaveData = HasDuration;  // nobody would take it back
        modifier->endsWithFloor = LimitedToFloor;
        player->ownerlessStatModifiers.push_back(modifier);
        player->stats->RecalculateStats(player);
        if (HasDuration)  // the player may be gone for a while, as a ghost
            GameManager::Instance()->StartRoutine(HandleLifetime(player, modifier, Duration));
        // A song without a line leaves the variable as it was.
        if (index < static_cast<int>(songDialogues.size())) targetDialogueVariable = songDialogues[index].Value();
        Finish();
    }

private:
    // Speed gains a flat 1, while damage is multiplied, so 10 becomes 11.
    static Ref<StatModifier> ModifierOf(BardSong song) {
        using enum StatModifier::ModifyMethod;
        if (song == BardSong::SPEED_BOOST) return StatModifier::Create(PlayerStatsStatType::MovementSpeed, ADDITIVE, 1);
        return StatModifier::Create(PlayerStatsStatType::Damage, MULTIPLICATIVE, 1.1f);
    }

    // Holds references of its own because the action finishes long before the wait does. If the
    // player is gone by then, nothing is left to undo; if the modifier is gone, the erase finds
    // nothing.
    static FreeRoutine HandleLifetime(Ref<PlayerController> player, Ref<StatModifier> modifier, float duration) {
        co_await Seconds(duration);
        if (!player) co_return;
        std::erase(player->ownerlessStatModifiers, modifier);
        // The list alone changes nothing that is already computed, so the stats are worked out
        // again, as after adding.
        player->stats->RecalculateStats(player);
    }
};
CLASS(StartBardSong, NpcAction, HasDuration, Duration, LimitedToFloor, songsToChooseFrom, songDialogues,
      targetDialogueVariable);
}  // namespace

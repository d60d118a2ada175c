/*
 * Lets the boss speak before the fight. SelectIntroString picks a text from the player's saved
 * flags and updates them, DoRatTalk goes through its lines, and TalkRaw shows each one until a
 * button is pressed. In a single story the intro waits for the talk and can't be skipped
 * meanwhile; in other modes it counts as finished from the start, and the talk runs on beside the
 * fight.
 */
#include "bosses/common/GenericIntroDoer.h"
#include "bosses/common/SpecificIntroDoer.h"
#include "engine/math/Random.h"
#include "input/OrvikInput.h"
#include "run/DataCenterComponent.h"
#include "run/GameStatsManager.h"
#include "run/TombrelFlags.h"
#include "text/StringTableManager.h"
#include "text/TextBoxManager.h"

// The great rat has a word for everybody. It depends on his letters: on how many of them the player has found.
class RedudizaruzIvuIntroDoer : public SpecificIntroDoer {
public:
    std::optional<Vector2> OverrideIntroPosition() override {
        return Vector2(transform()->Position()) + Vector2(2.4375f, 4);
    }
    // Both must be done: the talk, or its early release in other modes, and whatever the base
    // waits for.
    bool IsIntroFinished() override { return m_isFinished && SpecificIntroDoer::IsIntroFinished(); }

    void StartIntro(Animators& animators) override {
        SpecificIntroDoer::StartIntro(animators);
        StartRoutine(DoIntro());
    }

private:
    static bool IsSingleStory() {
        return DataCenterComponent::Instance()->NetGameMode() == NetGameModeEnum::SingleStory;
    }

    // With others nobody waits for him: he talks on while they fight.
    Routine DoIntro() {
        if (IsSingleStory())
            TextBoxManager::TIME_INVARIANT.Hold(this);
        else
            m_isFinished = true;
        // Stays false unless SelectIntroString picks one of the two texts that are told line by
        // line.
        bool multiline = false;
        const std::string key = SelectIntroString(multiline);
        co_await DoRatTalk(key, multiline);
        // Reached in both modes, though only a single story took the hold.
        TextBoxManager::TIME_INVARIANT.LetGo(this);
        m_isFinished = true;
    }

    // Choosing also writes flags, so a second call could give another answer. Call it once for
    // each intro.
    static std::string SelectIntroString(bool& multiline) {
        using enum TombrelFlags;
        GameStatsManager* stats = GameStatsManager::Instance();
        if (stats->GetFlag(BOSSKILLED_REDUDIZARUZIVU)) return "#RATFIGHTINTRO_START_POSTVICTORY";
        if (stats->GetFlag(HAS_ATTEMPTED_THIEVING_RAT)) {
            // After the first attempt the usual text is the repeated one. The special text comes a
            // single time, once the completion flag is set, and its own flag then bars it.
            if (!stats->GetFlag(THIEVING_RAT_COMPLETE) || stats->GetFlag(THIEVING_RAT_INTRO_SIX_ALT))
                return "#RATFIGHTINTRO_REPEATED_ATTEMPTS";
            stats->SetFlag(THIEVING_RAT_INTRO_SIX_ALT, true);
            return "#RATFIGHTINTRO_6_NOTES_ATTEMPT_002";
        }
        stats->SetFlag(HAS_ATTEMPTED_THIEVING_RAT, true);
        // The tests go from the highest note down, and the first that holds decides, so somebody
        // with notes 4 and 5 gets the text for five.
        if (stats->GetFlag(THIEVING_RAT_NOTE_06)) {
            multiline = true;
            return "#RATFIGHTINTRO_6_NOTES_ATTEMPT_001";
        }
        if (stats->GetFlag(THIEVING_RAT_NOTE_05)) return "#RATFIGHTINTRO_5_NOTES";
        if (stats->GetFlag(THIEVING_RAT_NOTE_04)) return "#RATFIGHTINTRO_4_NOTES";
        if (stats->GetFlag(THIEVING_RAT_NOTE_01)) {
            const float chance = Random::Value();
            // A draw of 0.2 gives the third text, 0.5 the second and 0.9 the first, so each has
            // about a third of the chance.
            return chance < 0.33f   ? "#RATFIGHTINTRO_3_OR_LESS_NOTES_03"
                   : chance < 0.66f ? "#RATFIGHTINTRO_3_OR_LESS_NOTES_02"
                                    : "#RATFIGHTINTRO_3_OR_LESS_NOTES_01";
        }
        multiline = true;
        return "#RATFIGHTINTRO_FOUND_ZERO_NOTES";
    }

    // All lines in turn, or one of them.
    Routine DoRatTalk(std::string stringKey, bool multiline) {
        auto* intro = GetComponent<GenericIntroDoer>();
        intro->SuppressSkipping = IsSingleStory();
        if (multiline) {
            // Each line waits for its own press before the next one is shown.
            for (int i = 0; i < StringTableManager::GetNumStrings(stringKey); ++i)
                co_await TalkRaw(StringTableManager::GetExactString(stringKey, i));
        } else {
            co_await TalkRaw(StringTableManager::GetString(stringKey));
        }
        // A frame passes before skipping is allowed again, so that the press that closed the last
        // line doesn't skip the intro too.
        co_await NextFrame();
        intro->SuppressSkipping = false;
    }

    // Until somebody presses on.
    Routine TalkRaw(std::string plaintext) {
        constexpr Vector3 kMouth(2.25f, 7.5f, 0);
        constexpr float kReadingTime = 5;
        TextBoxManager::ShowTextBox(transform()->Position() + kMouth, transform(), kReadingTime, plaintext, "ratboss",
                                    false);
        // Either player's press will do. The loop doesn't look at the reading time: without a
        // press the routine stays here.
        while (!OrvikInput::GetInstanceForPlayer(0)->WasAdvanceDialoguePressed() &&
               !OrvikInput::GetInstanceForPlayer(1)->WasAdvanceDialoguePressed())
            co_await NextFrame();
        // Without this frame the same press could still count for the next line and close it
        // unread.
        co_await NextFrame();
        TextBoxManager::ClearTextBox(transform());
    }

    bool m_isFinished = false;
};
CLASS(RedudizaruzIvuIntroDoer, SpecificIntroDoer);

#pragma once
#include "cloud/WordChallengeWordType.h"
#include "core/Listen.h"
#include "core/Rules.h"
#include "modes/week/WeekChallengeService.h"

// What a word of the weekly challenge changes on the floors on which it holds: a class for each word, or for several
// that do the same, and a line for each event of core/Rules.h that it hears.
//     struct SlowReloads : WeekRule<Word::长时换弹> {
//         static void Slow(float& seconds) { seconds *= 1 + Parameter(0); }
//     };
//     HEARS(SlowReloads, Slow, Rules::ReloadTime);
using Word = WordChallengeWordType;

template <Word kWord, Word... kOthers>
struct WeekRule {
    static bool Holds() { return IsWordValid(kWord) || (IsWordValid(kOthers) || ...); }
    // As the week has them; 0 for one that it lacks.
    static std::vector<float> Parameters() { return WeekChallengeService::Instnace()->GetSingleWordConfig(kWord); }
    static float Parameter(size_t number) {
        const std::vector<float> parameters = Parameters();
        return number < parameters.size() ? parameters[number] : 0;
    }
};

// Calls the rule only while it holds.
template <class Rule, auto kMethod>
struct WhileRuleHolds;
template <class Rule, class... Args, void (*kMethod)(Args...)>
struct WhileRuleHolds<Rule, kMethod> {
    static void Hear(Args... args) {
        if (Rule::Holds()) kMethod(args...);
    }
};
#define HEARS(Rule, Method, event) LISTEN(event, &WhileRuleHolds<Rule, &Rule::Method>::Hear)

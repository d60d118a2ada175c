#pragma once
#include "engine/Core.h"

// A rule by which a chain of rooms grows: one letter, or a few, become others.
struct ChainRule {
    std::string form;
    std::string target;
    float weight = 0.1f;
    bool mandatory = false;  // applied until nothing changes once the chain is long enough
};

// Chains of rooms, a letter for each. They grow by rules that are drawn from the run's stream, and may become somewhat
// longer than asked for, or stay shorter where no rule fits.
namespace ChainGrammar {
std::string EvolveChainToCompletion(std::string chain, std::span<const ChainRule> rules, int minLength, int maxLength);
// One step. Unchanged when no rule fits.
std::string EvolveChain(const std::string& chain, std::span<const ChainRule> rules, bool onlyMandatory = false);
// Null when there is none.
const ChainRule* SelectRuleByWeighting(std::span<const ChainRule* const> rules);
}  // namespace ChainGrammar
